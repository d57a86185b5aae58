#pragma once
#include <optional>
#include <string>

#include "content/VersionFile.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class FileUpdateView;

// Brings the downloaded bundles up to date: it compares the server's list of files with the device's, asks the
// player, and has what has changed fetched by its subclass, FileUpdateMgrMulHeader.
//
// It stands in the login scene, but nothing starts it in this version of the game. Whoever wants to calls
// `view->intit()` and `StartDownLoad(false)`.
class FileUpdateMgr : public engine::Component {
public:
    std::string svrUrl;  // ends in "/"; the region's two servers take turns when one is slow
    engine::Ref<FileUpdateView> view;
    engine::Event<> complete;  // called when the files are current

    // Begins the present step. A retry does not ask the player again.
    void StartDownLoad(bool retryDown);

    // For the panel's buttons: once more, after the list or a file could not be fetched.
    void retryBtnClick();
    void retryDownload();

    static std::string FileSaveDirectory();  // of the downloaded bundles
    static void LoadUpdateRecordCfg();       // tells JAssetBundleMgr which bundles lie there

    static std::string bytes2KbStr(int64_t bytes);  // of one second: "1.50kb/s"

protected:
    VersionFileCfg _needUpdateCfg;  // what this run fetches

    void OnCreated() override;
    // Ends when all of it is there.
    virtual engine::Routine C_DownLoadFiles();

private:
    enum class Step { fetchList, download };
    Step curStep = Step::fetchList;
    std::string markTime;  // when the step began

    // ---- the server's list
    VersionFileCfg svrFileCfg;
    std::string _serverFileCfgPPath;
    int _retry = 0;
    int downFix_changeCount = 0;    // watchdogs that have fired
    engine::RoutineHandle co_load;  // the request that has not been answered yet
    engine::Routine LoadSvrVersion();
    engine::Routine CheckWait();

    // ---- what it asks for
    engine::RoutineHandle tempCor;
    engine::Routine progress(bool retryDown);
    static VersionFileCfg LocalVersion();
    engine::Routine AskForNewApp(std::string localVersion);
    void DownLoadOk_WriteCfg();

    static const engine::Class<FileUpdateMgr> listed;
};

}  // namespace MyGame
