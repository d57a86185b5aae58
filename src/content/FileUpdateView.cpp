#include "content/FileUpdateView.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/services/LocalisedString.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace MyGame {

engine::Callback<bool> FileUpdateView::Action_ClearLoginPannel;
engine::Callback<> FileUpdateView::Action_GotoStore;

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
        .Field("btn_okStartDownLoad", &FileUpdateView::btn_okStartDownLoad)
        .Operation("BtnOKGoDownLoad", &FileUpdateView::BtnOKGoDownLoad)
        .Operation("BtnGOStoreDown", &FileUpdateView::BtnGOStoreDown);

static std::string TextOf(const std::string& term) { return engine::LocalisedString{term}; }

// Groups stay on and wait outside the screen.
static void Show(engine::Object& group, bool b_shown) { group.SetAnchored({b_shown ? 0 : 8000, 0}); }

void FileUpdateView::OnCreated()
{
    ShowMessage("", nullptr);
    HidePannel();
}

void FileUpdateView::SetTitle(const std::string& term) { title->text = TextOf(term); }

void FileUpdateView::ShowPannel(const std::string& megabytes)
{
    b_goDownLoad = false;
    Action_ClearLoginPannel(true);
    Show(*panel, true);
    Show(*barTip, false);
    Show(*popTip, true);
    title->text = "";

    std::string question = TextOf("L_xuyaoupdatef1");
    if (const size_t slot = question.find("[f1]"); slot != question.npos)
        question.replace(slot, 4, "<color=#69FF5D>" + megabytes + "MB</color>");
    tx_des->text = question;
    btn_okStartDownLoad->object->SetActive(true);
}

void FileUpdateView::BtnOKGoDownLoad()
{
    Show(*popTip, false);
    Show(*barTip, true);
    tx_des->text = "";
    btn_okStartDownLoad->object->SetActive(false);
    b_goDownLoad = true;
}

void FileUpdateView::ShowProgress(float share, const std::string& files)
{
    load_value->SetValue(share);
    load_txPer->text = share < 1 ? engine::PrintFixed(share * 100, 1) + "%" : "100%";
    curFile->text = files;
}

void FileUpdateView::UpdateComplete()
{
    Action_ClearLoginPannel(false);
    curFile->text = TextOf("L_up_wancheng");
    HidePannel();
}

void FileUpdateView::HidePannel() { Show(*panel, false); }

// ---- messages

void FileUpdateView::ShowRetry(bool v)
{
    Show(*panel, v);
    ShowMessage("L_up_wangluocw", v ? retryBtn : nullptr);
}

void FileUpdateView::ShowReTryDownLoadFile(bool v)
{
    ShowMessage("L_up_wangluocwretry", v ? retryDownloadFileBtn : nullptr);
}

void FileUpdateView::ShowGotoAppStore()
{
    Show(*panel, true);
    ShowMessage("L_up_dangqiandabbgx", gotoAppStoreBtn);
}

// Without a button there is no message.
void FileUpdateView::ShowMessage(const std::string& term, engine::Ref<engine::Button> button)
{
    for (const auto& each : {retryBtn, retryDownloadFileBtn, gotoAppStoreBtn, btn_okStartDownLoad})
        each->object->SetActive(each == button);
    msgText->text = TextOf(term);
    msgPanel->SetActive(bool(button));
}

}  // namespace MyGame
