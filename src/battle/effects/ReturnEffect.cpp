/*
 * Ends effects and panels by time: one counts down frame by frame and stands still in a pause, the
 * other waits in a routine.
 */
#include "battle/effects/ReturnEffect.h"

#include "account/player/SaveManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace MyGame {

const engine::Class<ReturnEffect> ReturnEffect::listed = engine::Class<ReturnEffect>("ReturnEffect");

const engine::Class<SetActiveGoodFalse> SetActiveGoodFalse::listed =
    engine::Class<SetActiveGoodFalse>("SetActiveGoodFalse").Field("_duration", &SetActiveGoodFalse::_duration);

void ReturnEffect::OnFrame()
{
    if (SaveManager::gamePause) return;
    // Infinity less a frame stays infinity, so an effect runs on until StartRetrun gives it a
    // time. Switching off restores that state.
    left -= engine::FrameTime();
    if (left <= 0) object->SetActive(false);
}

engine::Routine SetActiveGoodFalse::RetireIE()
{
    constexpr float stays = 99;
    if (_duration == stays) co_return;

    co_await engine::Seconds(_duration);
    object->SetAnchored({8000, 0});
    if (const engine::Ref<engine::AudioSource> sound = Get<engine::AudioSource>()) sound->SetEnabled(false);
}

}  // namespace MyGame
