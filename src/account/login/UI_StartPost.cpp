#include "account/login/UI_StartPost.h"

#include <algorithm>

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "account/session/BackendManager.h"
#include "content/Settings.h"
#include "engine/core/Class.h"
#include "engine/services/Device.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"

namespace MyGame {

using namespace engine;

Ref<UI_StartPost> UI_StartPost::me;

const Class<UI_StartPost> UI_StartPost::listed = Class<UI_StartPost>("UI_StartPost")
                                                     .Static("me", &UI_StartPost::me)
                                                     .Field("postPannel", &UI_StartPost::postPannel)
                                                     .Field("obj_comeBack", &UI_StartPost::obj_comeBack)
                                                     .Field("tx_postContent", &UI_StartPost::tx_postContent)
                                                     .Field("btn_postOK", &UI_StartPost::btn_postOK)
                                                     .Operation("BtnGOStoreDown", &UI_StartPost::BtnGOStoreDown);

// The backend serves clients whose version contains this.
constexpr std::string_view neededVersion = "56";

Routine UI_StartPost::SetPostIE(int _type, std::string content)
{
    co_await Until([] { return LoginCheck::me->AddressOver; });

    if (_type == 0 || _type == -1) {
        LoginCheck::me->CloseLoadNetPannel(true);
        LoginCheck::me->b_postGetOver = true;
        co_await Seconds(0.15f);
        ShowPostPannel(_type == 0 ? content : LG::St("L_ban_des"), false);
        if (_type == 0) {
            constexpr float heightOfCharacter = 3.34f;
            Object& box = *tx_postContent->object;
            box.SetSize({box.Size().x, heightOfCharacter * float(Length16(content))});
        }
        co_return;
    }

    BackendManager::me->StartGetData();
    if (Device::Application().version.find(neededVersion) == std::string::npos) {
        LoginCheck::me->CloseLoadNetPannel(false);
        ShowPostPannel(LG::St("L_up_dangqiandabbgx"), true);
        co_return;
    }
    // Others wait until it opens.
    if (_type >= 1 || IsTester()) StartGame();
}

void UI_StartPost::ShowPostPannel(const std::string& text, bool b_toStore)
{
    tx_postContent->text = text;
    btn_postOK->object->SetActive(b_toStore);
    obj_comeBack->SetActive(!b_toStore);
    postPannel->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*postPannel);
}

void UI_StartPost::BtnGOStoreDown() { Device::OpenLink(MyGmaeServerPath::StoreURL()); }

bool UI_StartPost::IsTester()
{
    const auto account = BackendManager::LoadAccount();
    return LoginCheck::me->b_withEmail && account && IsInWhiteList(account->first);
}

bool UI_StartPost::IsInWhiteList(const std::string& userEmal)
{
    return std::ranges::any_of(Settings::List("testerWords"),
                               [&](const std::string& word) { return userEmal.find(word) != userEmal.npos; });
}

void UI_StartPost::StartGame()
{
    BackendManager::me->object->KeepOverScenes();
    UIManager::uiManager->SetOpenPannel(*UI_Loading::me->object);
    UI_Loading::me->LoadLevel(UI_Loading::lobby);
    LoginCheck::me->CloseLoadNetPannel(false);
}

}  // namespace MyGame
