/*
 * Keeps the player's session going frame by frame and brings it to an orderly end. Each frame
 * sends held calls that have become free, and about once a minute the lobby asks the backend for
 * its state and the device it knows. A problem goes to TellAndReturn, whose notice leads on OK to
 * ErrorToRetrun, and from there through EndSession to the login scene. Once b_returning is set,
 * the regular work of a frame stops and a second return does not begin.
 */
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Json.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

bool BackendManager::InLobby() { return bool(LobbyManager::me); }

void BackendManager::OnFrame()
{
    // startCheck falls here, so the held waves are handed in once for each time it is raised, not
    // in each frame.
    if (startCheck && B_ServerLoadOver()) {
        loadingServerOver = true;
        startCheck = false;
        SaveManager::me->HandInHeldWaves();
    }
    if (b_returning) return;
    // A notice that came during loading went with the login scene, but the session is over all the same.
    if (!noticeText.empty() && !noticeShownBy && UI_PopCom::me) ShowLastNotice();
    SendHeld([](const HeldCall& call) { return call.b_free(); });

    _serch18AgeGameTime += engine::RealFrameTime();
    if (_serch18AgeGameTime <= 60) return;
    _serch18AgeGameTime = 0;
    CheckLocalDeviceID();
}

// ---- its end

// A phone may end a game in the background without another word.
void BackendManager::OnPause(bool b_paused)
{
    if (b_paused && !b_returning) SendWhatWaits();
}

void BackendManager::OnQuit()
{
    if (!b_returning) EndSession();
}

// Whatever goes wrong on the way, the session ends.
void BackendManager::EndSession()
{
    b_returning = true;  // from now on no answer is heard
    if (SaveManager::me) engine::Guarded("the battle's last waves", [] { Action_SessionEnds(); });
    // Runs after the last waves, so that whatever they queue goes out too.
    engine::Guarded("sending what waits", [this] { SendWhatWaits(); });
}

void BackendManager::NetWorkErroPop() { TellAndReturn(LG::L_tip_networker, LG::St("L_queding")); }
void BackendManager::NetWorkOfflineLongPop() { TellAndReturn(LG::L_tip_longtimenoani, LG::St("L_queding")); }

void BackendManager::TellAndReturn(const std::string& text, const std::string& button, const std::string& title)
{
    UIManager::openWait = false;  // whoever waited gets no answer
    if (UIManager::uiManager) UIManager::uiManager->ForceCloseWaitBuy();
    // With no popup to show the notice, the return begins at once instead of waiting for OK.
    if (!UI_PopCom::me) return ErrorToRetrun(true);
    noticeText = text;
    noticeButton = button;
    noticeTitle = title;
    ShowLastNotice();
}

void BackendManager::ShowLastNotice()
{
    noticeShownBy = UI_PopCom::me;
    UI_PopCom::me->CallLastPopCom(noticeText, noticeButton, noticeTitle);
    UI_PopCom::me->OnOK(*this, [this] { ErrorToRetrun(true); });
}

void BackendManager::ErrorToRetrun(bool frmSignOut)
{
    if (b_returning) return;
    // Must come before the resets below: the last uploads still run with this session's user name
    // and flags.
    EndSession();

    engine::Guarded("saving frmSignOut", [&] { engine::Preferences::SetInt("frmSignOut", frmSignOut); });
    if (saveSceneObject) saveSceneObject->Destroy();
    userName.clear();
    SaveManager::b_upCoinDoing = false;
    SaveManager::saveLevelDataDoing = false;
    SaveManager::b_lordLevelNeedUp = false;
    UIManager::openWait = false;
    IdleModeManager::b_inBattle = false;

    if (InLobby()) {
        UIManager::uiManager->SetOpenPannel_LastSibling(*UI_Loading::me->object);
        UI_Loading::me->LoadLevel(UI_Loading::login);
    } else {
        engine::Scenes::Load(UI_Loading::login);
    }
    // Comes last, because the steps above still use members of this manager.
    object->Destroy();
}

// ---- is it still good?

void BackendManager::CheckLocalDeviceID()
{
    if (!InLobby()) return;
    // A null answer still resets the count of reconnects, but only one with content is judged.
    AskOnce("GetLocalDeviceID", {{"rc_deviceID", 0}}, [this](const engine::Json& answer) {
        _networkReconnectCount = 0;
        if (!answer.is_null()) CheckLocalDeviceID_OverSet(jsonStringToHashtable(answer));
    });
}

void BackendManager::CheckLocalDeviceID_OverSet(const engine::Json& obj)
{
    const std::string now = SaveManager::SlashTimeFixToDashTime(engine::LenientText(obj, "nowTime"));
    if (!now.empty() && SaveManager::me) SaveManager::me->NoteServerTime(now);
    // An answer without severType does not count as closed; 0 or less does, and then the device is
    // not compared.
    if (obj.contains("severType") && engine::LenientInt(obj, "severType") <= 0) {
        engine::Log("关服中...");  // the backend is closed
        NetWorkErroPop();
        return;
    }
    if (!now.empty()) CheckFangChenMi(now);

    const std::string device = engine::LenientText(obj, "cloudDeviceID");
    // An empty id on either side proves nothing. Only two known ids that differ, such as "A" there
    // and "B" here, end the session.
    if (device.empty() || saveLocalDeviceID.empty() || device == saveLocalDeviceID) return;
    engine::LogError("服务器上的ID：" + device + "，本机ID：" + saveLocalDeviceID);  // its id, and ours
    TellAndReturn(LG::L_tip_samedevicein, LG::L_tuichu);
}

}  // namespace MyGame
