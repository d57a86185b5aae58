/*
 * Shows the player the state of the update and takes the answers from the buttons. Groups are
 * shown by moving them to the middle and hidden by moving them 8000 units aside, while buttons and
 * the message box are switched on and off. intit has to run first, because it fills btns, the list
 * ShowMessage uses to hide the other buttons. Consent goes back through b_goDownLoad, and the
 * retry button runs whatever action the downloader has attached to it.
 */
#include "content/FileUpdateView.h"

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "content/FileUpdateMgr.h"
#include "engine/core/Class.h"
#include "engine/services/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<FileUpdateView> FileUpdateView::listed =
    engine::Class<FileUpdateView>("FileUpdateView")
        .Field("load_value", &FileUpdateView::load_value)
        .Field("load_txPer", &FileUpdateView::load_txPer)
        .Field("title", &FileUpdateView::title)
        .Field("tx_des", &FileUpdateView::tx_des)
        .Field("curFile", &FileUpdateView::curFile)
        .Field("msgText", &FileUpdateView::msgText)
        .Field("panel", &FileUpdateView::panel)
        .Field("msgPanel", &FileUpdateView::msgPanel)
        .Field("popTip", &FileUpdateView::popTip)
        .Field("barTip", &FileUpdateView::barTip)
        .Field("retryBtn", &FileUpdateView::retryBtn)
        .Field("gotoAppStoreBtn", &FileUpdateView::gotoAppStoreBtn)
        .Field("retryDownloadFileBtn", &FileUpdateView::retryDownloadFileBtn)
        .Field("btn_okStartDownLoad", &FileUpdateView::btn_okStartDownLoad);

// Groups stay on and wait outside the screen.
static void ShowGroup(engine::Object& group, bool b_shown) { group.SetAnchored({b_shown ? 0 : 8000, 0}); }

// Called when the question appears and again when the player agrees. UpdateComplete calls
// ClearLoginPannel with the opposite flag.
static void MakeRoomInLogin()
{
    LoginCheck::me->StopIdleCheck();
    LoginCheck::me->ClearLoginPannel(true);
}

void FileUpdateView::intit()
{
    b_downLoadOver = false;
    btn_okStartDownLoad->pressed.Set(*this, &FileUpdateView::BtnOKGoDownLoad);
    gotoAppStoreBtn->pressed.Set(*this, &FileUpdateView::BtnGOStoreDown);
    // The message box has its own switch, which HidePannel does not touch.
    msgPanel->SetActive(false);
    HidePannel();
    btns = {retryBtn, retryDownloadFileBtn, gotoAppStoreBtn, btn_okStartDownLoad};
}

// The size is taken by value because the routine outlives the call: it may wait many frames for
// the language before it uses the text.
engine::Routine FileUpdateView::ShowPannelIE(std::string size)
{
    co_await engine::Until([] { return LG::b_setLanguageOver; });
    MakeRoomInLogin();
    ShowGroup(*panel, true);
    ShowGroup(*barTip, false);
    ShowGroup(*popTip, true);
    title->text = "";
    // A size of "12.5" is put into the translated sentence as "12.5MB" in green.
    tx_des->text = UIManager::ReplaceF1(LG::St("L_xuyaoupdatef1"), "<color=#69FF5D>" + size + "MB</color>");
    // Needed because both BtnOKGoDownLoad and ShowMessage switch this button off.
    btn_okStartDownLoad->object->SetActive(true);
}

void FileUpdateView::BtnOKGoDownLoad()
{
    MakeRoomInLogin();
    ShowGroup(*popTip, false);
    ShowGroup(*barTip, true);
    // This is only a signal; the download itself is not started here. The button goes off below,
    // so one question is answered once.
    b_goDownLoad = true;
    tx_des->text = "";
    btn_okStartDownLoad->object->SetActive(false);
}

// Neither hides the panel nor sets b_downLoadOver.
void FileUpdateView::UpdateComplete()
{
    LoginCheck::me->ClearLoginPannel(false);
    curFile->text = LG::St("L_up_wancheng");
}

void FileUpdateView::HidePannel()
{
    LoginCheck::me->StopIdleCheck();
    ShowGroup(*panel, false);
}

// ---- messages

engine::Routine FileUpdateView::ShowGotoAppStoreIE()
{
    // The message is looked up once, when it is shown, so the language has to be set by then.
    co_await engine::Until([] { return LG::b_setLanguageOver; });
    ShowGroup(*panel, true);
    ShowMessage(true, "L_up_dangqiandabbgx", *gotoAppStoreBtn);
}

void FileUpdateView::BtnGOStoreDown() { engine::Device::OpenLink(MyGmaeServerPath::StoreURL()); }

void FileUpdateView::ShowRetry(bool v)
{
    if (v)
        ShowGroup(*panel, true);
    else
        HidePannel();
    // With `v` false this still runs, and switches off the message box and all four buttons.
    ShowMessage(v, "L_up_wangluocw", *retryBtn);
}

// Unlike ShowRetry it does not move the panel, so the panel has to be in place already, as it is
// after the player has agreed.
void FileUpdateView::ShowReTryDownLoadFile(bool v) { ShowMessage(v, "L_up_wangluocwretry", *retryDownloadFileBtn); }

void FileUpdateView::ShowReTryDownLoadFile(bool v, FileUpdateMgr& owner, void (FileUpdateMgr::*action)())
{
    ShowReTryDownLoadFile(v);
    // Every failure attaches the action again. Without the removal, a press after the third
    // failure would run it three times.
    retryDownloadFileBtn->pressed.Remove(owner, action);
    retryDownloadFileBtn->pressed.Add(owner, action);
}

void FileUpdateView::ShowMessage(bool b_shown, const char* term, engine::Button& button)
{
    // The wanted button is in btns too, so all are switched off before it is switched on.
    for (const engine::Ref<engine::Button>& each : btns) each->object->SetActive(false);
    button.object->SetActive(b_shown);
    msgText->text = LG::St(term);
    msgPanel->SetActive(b_shown);
}

}  // namespace MyGame
