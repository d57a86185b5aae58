#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class FileUpdateMgr;

// The login scene's panel for updates of the bundles: how much there is to fetch, how far it is, what went
// wrong. FileUpdateMgr decides what it shows.
class FileUpdateView : public engine::Component {
public:
    void intit();  // before all else: wires its buttons and hides it

    // Asks for the player's consent, which turns `b_goDownLoad` on. The size is in megabytes.
    void ShowPannel(const std::string& size) { StartRoutine(ShowPannelIE(size)); }
    void BtnOKGoDownLoad();
    bool b_goDownLoad = false;

    // The downloader writes these.
    engine::Ref<engine::Slider> load_value;
    engine::Ref<engine::Text> load_txPer, title, curFile;
    bool b_downLoadOver = false;

    void UpdateComplete();
    void HidePannel();

    // ---- messages with one button each

    void ShowGotoAppStore() { StartRoutine(ShowGotoAppStoreIE()); }  // only a new app helps
    void BtnGOStoreDown();
    void ShowRetry(bool v);              // the check for updates failed
    void ShowReTryDownLoadFile(bool v);  // a download failed
    // The same, and its button runs the action: once, however often it is given.
    void ShowReTryDownLoadFile(bool v, FileUpdateMgr& owner, void (FileUpdateMgr::*action)());

private:
    engine::Ref<engine::Text> tx_des, msgText;
    engine::Ref<engine::Object> panel, msgPanel, popTip, barTip;
    engine::Ref<engine::Button> retryBtn, gotoAppStoreBtn, retryDownloadFileBtn, btn_okStartDownLoad;
    std::vector<engine::Ref<engine::Button>> btns;

    engine::Routine ShowPannelIE(std::string size);
    engine::Routine ShowGotoAppStoreIE();
    void ShowMessage(bool b_shown, const char* term, engine::Button& button);

    static const engine::Class<FileUpdateView> listed;
};

}  // namespace MyGame
