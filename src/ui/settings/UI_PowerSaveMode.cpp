/*
 * Covers a running battle with a status panel, and takes the sound and the battle's camera and
 * canvases away until the player returns. CallMe notes what it switches off, and Back restores
 * just that, so the two belong together as a pair. In between, OnFrame turns the spinner and calls
 * Refresh, which reads the clock, stock, battery and battle state anew. OnDestroyed covers the
 * case that the component goes before Back was called.
 */
#include "ui/settings/UI_PowerSaveMode.h"

#include <utility>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/services/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_PowerSaveMode> UI_PowerSaveMode::listed =
    Class<UI_PowerSaveMode>("UI_PowerSaveMode")
        .Field("pannel_powerSaveMode", &UI_PowerSaveMode::pannel_powerSaveMode)
        .Field("tx_nowTime", &UI_PowerSaveMode::tx_nowTime)
        .Field("tx_haveGold", &UI_PowerSaveMode::tx_haveGold)
        .Field("tx_havePiJiu", &UI_PowerSaveMode::tx_havePiJiu)
        .Field("tx_remainPower", &UI_PowerSaveMode::tx_remainPower)
        .Field("tx_battleStatus", &UI_PowerSaveMode::tx_battleStatus)
        .Field("slider_power", &UI_PowerSaveMode::slider_power)
        .Field("obj_doingAction", &UI_PowerSaveMode::obj_doingAction)
        .Field("tx_doing", &UI_PowerSaveMode::tx_doing)
        .Field("spinner", &UI_PowerSaveMode::spinner)
        .Operation("CallMe", &UI_PowerSaveMode::CallMe)
        .Operation("Back", &UI_PowerSaveMode::Back);

void UI_PowerSaveMode::CallMe()
{
    SaveManager::me->b_isPowerSaveMode = true;
    pannel_powerSaveMode->SetActive(true);
    // Filled at once, or the panel would show the values of its last use until the next refresh is
    // due.
    Refresh();

    // The sound setting stays as it is: whoever closes the game now should hear it next time.
    b_saveAudioON = !SaveManager::audioStop;
    if (b_saveAudioON) AudioControl::me->BtnSetAudio(true);

    const GameManager& field = *GameManager::gameManager;
    std::vector<Ref<Component>> drawn{field.battle_Go_Camera};
    drawn.insert(drawn.end(), field.mainCanvas.begin(), field.mainCanvas.end());
    for (const Ref<Component>& part : drawn) {
        // A part that is off already is not noted, or Back would switch on something that was
        // hidden for another reason.
        if (!part->IsEnabled()) continue;
        part->SetEnabled(false);
        switchedOff.push_back(part);
    }
}

void UI_PowerSaveMode::Back()
{
    // The exchange empties the list before the loop starts, so a second Back finds nothing left to
    // switch on. The sound flag below is cleared in the same way.
    for (const Ref<Component>& part : std::exchange(switchedOff, {})) part->SetEnabled(true);
    if (std::exchange(b_saveAudioON, false)) AudioControl::me->BtnSetAudio(false);
    pannel_powerSaveMode->SetActive(false);
    SaveManager::me->b_isPowerSaveMode = false;
}

// The session may end meanwhile, and the scenes to come should be heard.
void UI_PowerSaveMode::OnDestroyed()
{
    if (b_saveAudioON) SaveManager::audioStop = false;
}

constexpr float refreshEvery = 10;
// Ten steps of 36 degrees, four a second, make a full turn in 2.5 seconds. At a RealTime of 3.6,
// 14.4 is cut to 14, 14 % 10 is 4, and the spinner stands at -144 degrees.
constexpr int dotsOfSpinner = 10, dotsASecond = 4;

void UI_PowerSaveMode::OnStarted()
{
    if (!IdleModeManager::me) object->SetActive(false);
}

void UI_PowerSaveMode::OnFrame()
{
    if (!pannel_powerSaveMode->IsActive()) return;
    // From dot to dot, for each new picture takes power.
    spinner->SetLocalEuler({0, 0, -360.f / dotsOfSpinner * float(int64_t(RealTime() * dotsASecond) % dotsOfSpinner)});
    _timer += FrameTime();
    // A change of the pause shows in the next frame instead of up to ten seconds later. Refresh
    // resets both the timer and b_battleWaits, so neither condition holds on.
    if (_timer >= refreshEvery || b_battleWaits != SaveManager::gamePause) Refresh();
}

void UI_PowerSaveMode::Refresh()
{
    _timer = 0;
    // Without a reading the battery counts as full.
    const float power = Device::Battery().value_or(1);
    tx_nowTime->text = SaveManager::GetLocalNowTime_HourMinutes();
    tx_haveGold->text = UIManager::ToThousand(SaveManager::me->Stock(Item::gold));
    tx_havePiJiu->text = UIManager::ToThousand(SaveManager::me->Stock(Item::roleTicket));
    // Cut, not rounded: 0.579 shows as 57%.
    tx_remainPower->text = std::to_string(int(power * 100)) + "%";
    slider_power->SetValue(power);

    const bool b_running = GameManager::_victoryID == 0;
    obj_doingAction->SetActive(b_running);
    b_battleWaits = SaveManager::gamePause;  // for a pick, mostly
    tx_doing->text = LG::St(b_battleWaits ? "L_ui_battleWaits" : "L_ui_battleGoesOn");
    spinner->SetActive(!b_battleWaits);
    // Counts only once _victoryID is no longer 0; until then the status text is empty and its
    // colour can't be seen.
    const bool b_won = EnemyOpen::b_isVictory;
    tx_battleStatus->text = b_running ? "" : LG::St(b_won ? "L_fangschengg" : "L_jinji_shibai");
    tx_battleStatus->colour =
        b_won ? Colour{140 / 255.f, 215 / 255.f, 130 / 255.f} : Colour{250 / 255.f, 132 / 255.f, 145 / 255.f};
}

}  // namespace MyGame
