#pragma once
#include <string>
#include <vector>

#include "content/VersionFile.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class FileUpdateView;

// Brings the downloaded bundles up to date: it compares the server's list of files with the device's, asks the
// player, and fetches what has changed, two files at a time. An interrupted download goes on where it stopped.
// Nothing starts it in this version of the game.
class FileUpdateMgr : public engine::Component {
public:
    // Set these before the start. Addresses end in "/".
    std::string svrUrl;
    std::string svrUrlBeifen;  // takes over when the first server is slow, and the other way round
    engine::Ref<FileUpdateView> view;

    void StartDownLoad();
    engine::Event<> complete;  // called when the files are current

    // For the panel's buttons: once more, after the list or a file could not be fetched.
    void retryBtnClick();
    void retryDownload();

    static std::string FileSaveDirectory();  // of the downloaded bundles

    // For the report of versions: how the last check and the last download went.
    static std::string downCheckVersionLog;
    static std::string downUpdateLog;
    static engine::Callback<std::string> Action_SetServerVison;  // for who shows the version of the files

private:
    // ---- the list of files (FileUpdateMgr.cpp)
    VersionFileCfg svrFileCfg;
    int _retry = 0;
    int downFix_changeCount = 0;  // times that the servers took turns
    std::string usedUrl;
    engine::RoutineHandle co_load;

    engine::Routine LoadSvrVersion();
    void ChangeServer();
    engine::Routine progress(bool retryDown);
    VersionFileCfg LocalVersion() const;
    void AskForNewApp(const VersionFileCfg& local);
    void Finish(const VersionFileCfg& fetched);
    static void LoadUpdateRecordCfg();

    // ---- the files (FileUpdateMgr_Files.cpp)
    std::vector<std::string> waitFiles;  // the last one is next
    int transfers = 0;                   // on their way now
    int64_t download_bytes = 0;          // done in this run
    int64_t receivedBytes = 0;           // the same without what was there before
    bool b_failed = false;

    engine::Routine C_DownLoadFiles(VersionFileCfg needed);
    engine::Routine C_DownLoadFile(std::string name, FileInFoForUpdate file);
    void RestartStalled();
    engine::Routine CountSpeed();
    static std::string PrintSpeed(double bytesPerSecond);
    std::string s_donwloadSpeed;
    double allSpeeds = 0;  // bytes a second, summed up over the samples
    int speedSamples = 0;

    static const engine::Class<FileUpdateMgr> listed;
};

}  // namespace MyGame
