/*
 * Switches the login scene between the first choice, the e-mail form and the wait. AwakeSet picks
 * the opening view by whether an account is saved, and ShowWaitAni swaps the login panel for the
 * wait and back. The login panel is hidden by its scale while the panels inside it are switched on
 * and off, so both must be right for a form to be seen. In the lobby much of this is skipped,
 * because the panels for waiting are not there.
 */
#include "account/login/LoginCheck.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

// ---- the ways to log in

void LoginCheck::AwakeSet()
{
    if (LobbyManager::me) return;

    StopIdleCheck();
    // The settings belong to the scene, so they are handed to BackendManager, where code outside
    // this panel can read them.
    BackendManager::me->b_needIDCard = b_needIDCard;
    BackendManager::b_usePlatformIAP = b_usePlatformIAP;
    BackendManager::b_closeAD = b_closeAD;
    BackendManager::b_closePurchase = b_closePurchase;

    ShowHideReBackButton(false);
    const auto account = BackendManager::LoadAccount();
    ShowHideGuestButtons(!account);
    // A saved account fills the form but is not sent from here. The guest's buttons stay hidden
    // then.
    if (account) {
        email_id->SetText(account->first);
        email_password->SetText(account->second);
        OpenEmailLogin();
    } else {
        Log("游客登入按钮显示");  // offers the guest's button
        Btn_CloseForms();
    }
    ShowHideLoginPannle(true);
    if (account || Preferences::GetInt("frmSignOut") == 1) btn_clear->object->SetActive(true);
}

void LoginCheck::CheckEmptyActive()
{
    ShowWaitAni(false);
    // ShowWaitAni restores the size of the panel, which does not help if it was switched off.
    loginPannel->SetActive(true);
    OpenEmailLogin();
}

void LoginCheck::OpenEmailLogin()
{
    canEmptyLoginPannel->SetActive(false);
    loginWithEmailPannle->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*loginWithEmailPannle);
    UIManager::uiManager->SetChildOpenPannel(*loginAndRegis);
}

void LoginCheck::Btn_CloseForms()
{
    UIManager::uiManager->SetChildClosePannel(*loginAndRegis);
    canEmptyLoginPannel->SetActive(true);
}

// After a failure the player corrects what was typed.
void LoginCheck::FailureSet()
{
    ShowWaitAni(false);
    loginWithEmailPannle->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*Login);
    // This wait is separate from the one ShowWaitAni controls, so both have to be ended.
    UIManager::openWait = false;
    email_password->SetText("");
}

void LoginCheck::ShowHideGuestButtons(bool b_show)
{
    btn_bigAnonymous->SetActive(b_show);
    btn_anonymous->object->SetActive(b_show);
}

void LoginCheck::ShowHideReBackButton(bool b_show) { btn_reback->object->SetActive(b_show); }

// Hidden by its size: what it runs goes on.
void LoginCheck::ShowHideLoginPannle(bool show)
{
    if (!LobbyManager::me) loginPannel->SetLocalScale(Vec3(show ? 1 : 0));
}

// ---- waiting

void LoginCheck::ShowWaitAni(bool b_show)
{
    if (!loadNetWorkPannel) return Log("---loadNetWorkPannel == null");  // in the lobby

    AudioControl::me->GoGUIAudioFormChild(GuiSound::wait);
    // The login panel goes even when b_postGetOver keeps the wait from appearing.
    ShowHideLoginPannle(!b_show);
    if (!b_show)
        CloseLoadNetPannel(false);
    else if (!b_postGetOver)
        CallLoadNetPannel();
}

void LoginCheck::CallLoadNetPannel() { loadNetWorkPannel->SetActive(true); }

void LoginCheck::CloseLoadNetPannel(bool b_needAni)
{
    // There is no test for a missing panel here, unlike in ShowWaitAni, so a direct caller must be
    // in the login scene.
    if (!loadNetWorkPannel->IsActiveSelf()) return;
    if (b_needAni)
        Delay(0.15f, [this] { loadNetWorkPannel->SetActive(false); });
    else
        loadNetWorkPannel->SetActive(false);
}

Routine LoginCheck::WaitingBar()
{
    checkBarSlider->object->SetActive(true);
    checkBarSlider->SetValue(0.1f);
    // The bar measures no real progress. It starts at 0.1 and gains 0.01 each tenth of a second,
    // so it stands near 0.6 after five seconds. Hiding it ends the loop.
    while (checkBarSlider->object->IsActiveSelf()) {
        co_await Seconds(0.1f);
        checkBarSlider->SetValue(checkBarSlider->Value() + 0.01f);
    }
}

void LoginCheck::StopIdleCheck()
{
    checkBarSlider->object->SetActive(false);
    // Hiding the bar would end its loop only at the next step. Stopping the routine keeps an old
    // one from going on if the bar is shown again before that.
    StopRoutine(co_loadNetWork);
}

// ---- for the panel that brings the downloads up to date

void LoginCheck::ClearLoginPannel(bool b_clear)
{
    if (!b_clear) Log("---ClearLoginPannel");
    // The flag is turned round: clearing means hiding. In the lobby this call does nothing and
    // just the box of tools changes.
    ShowHideLoginPannle(!b_clear);
    btnBox->SetActive(!b_clear);
}

// "2030/01/05 10:12:00" becomes "101200-20300105".
void LoginCheck::SetServerVison(std::string serverVison)
{
    std::erase(serverVison, '/');
    std::erase(serverVison, ':');
    const std::string date = serverVison.substr(0, serverVison.find(' '));
    // The example is "20300105 101200" by now, so the date has 8 characters and the time starts at
    // 9. Without a space the whole text is the date, and the limit keeps substr from throwing,
    // which leaves the time empty.
    const std::string time = serverVison.substr(std::min(date.size() + 1, serverVison.size()));
    tx_serverVersion->text = time + "-" + date;
    BackendManager::clientAndServerVerison = "AB=" + date + " " + time + " Client=" + Device::Application().version;
}

}  // namespace MyGame
