#pragma once
#include <vector>

#include "content/FileUpdateMgr.h"

namespace MyGame {

// The downloader's transfers: two files at a time, each going on where an earlier run had stopped.
// A file counts only once its MD5 is the listed one.
class FileUpdateMgrMulHeader : public FileUpdateMgr {
private:
    static constexpr int max_sameDownLoad = 2;
    std::vector<std::string> waitFiles;  // the last one is next
    int missingFiles = 0;
    int64_t allSize_bytes = 0;
    int64_t download_bytes = 0;  // with what was there before
    int64_t download_Speed = 0;  // bytes since the last sample
    std::string s_donwloadSpeed;
    bool _showReTryDownLoadFileFail = false;  // until the panel has been told
    bool b_failed = false;                    // until the player tries again

    void OnFrame() override;
    engine::Routine C_DownLoadFiles() override;
    void ShowProgress(float share);
    engine::Routine CountSpeed();
    engine::Routine RestartStalled();

    void StartNextFile();
    engine::Routine C_DownLoadFile(FileInFoForUpdate file, std::string file_name);
    void Keep(const std::string& path, std::string_view fresh);
    void SingleFileDwonLoadComplete();
    void Fail(const std::string& error, const std::string& address);

    static const engine::Class<FileUpdateMgrMulHeader> listed;
};

}  // namespace MyGame
