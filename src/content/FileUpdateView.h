#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// The login scene's panel for updates of the bundles: how much there is to fetch, how far it is, what went
// wrong. FileUpdateMgr decides what it shows.
class FileUpdateView : public engine::Component {
public:
    void SetTitle(const std::string& term);  // empty: none

    // Asks for the player's consent, which turns `b_goDownLoad` on.
    void ShowPannel(const std::string& megabytes);
    bool b_goDownLoad = false;

    void ShowProgress(float share, const std::string& files);
    void UpdateComplete();
    void HidePannel();

    // ---- messages with one button each
    void ShowRetry(bool v);              // the check for updates failed
    void ShowReTryDownLoadFile(bool v);  // a download failed
    void ShowGotoAppStore();             // only a new app helps

    // ---- its own buttons
    void BtnOKGoDownLoad();
    void BtnGOStoreDown() { Action_GotoStore(); }

    // The login makes room, or comes back.
    static engine::Callback<bool> Action_ClearLoginPannel;
    // Opens the game's page in the store.
    static engine::Callback<> Action_GotoStore;

    engine::Ref<engine::Slider> load_value;
    engine::Ref<engine::Text> load_txPer, title, tx_des, curFile, msgText;
    engine::Ref<engine::Object> panel, msgPanel, popTip, barTip;
    engine::Ref<engine::Button> retryBtn, gotoAppStoreBtn, retryDownloadFileBtn, btn_okStartDownLoad;

private:
    void OnCreated() override;
    void ShowMessage(const std::string& term, engine::Ref<engine::Button> button);

    static const engine::Class<FileUpdateView> listed;
};

}  // namespace MyGame
