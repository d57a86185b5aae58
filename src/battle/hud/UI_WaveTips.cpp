/*
 * Shows how far the waves have come and how a boss is doing. InitBossSlider opens the boss bar,
 * SetBossSlider shakes it and updates it at a hit, and both write the hit points through ShowHP.
 * OnStep lets the white bar sink after the real one, until ExitBossSlider hides the box.
 */
#include "battle/hud/UI_WaveTips.h"

#include "battle/field/EnemyOpen.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<UI_WaveTips> UI_WaveTips::listed = engine::Class<UI_WaveTips>("UI_WaveTips")
                                                           .Field("tx_waveInBattle", &UI_WaveTips::tx_waveInBattle)
                                                           .Field("slider_wave", &UI_WaveTips::slider_wave)
                                                           .Field("box_bossSlider", &UI_WaveTips::box_bossSlider)
                                                           .Field("bossHpSlider", &UI_WaveTips::bossHpSlider)
                                                           .Field("bossWhiteSlider", &UI_WaveTips::bossWhiteSlider)
                                                           .Field("tx_bossSliderHp", &UI_WaveTips::tx_bossSliderHp);

// The last of the 31 waves is "31/30".
void UI_WaveTips::SetWaveText(int _nowWave)
{
    tx_waveInBattle->text = std::to_string(_nowWave + 1) + "/" + std::to_string(EnemyOpen::_waveMax);
    // Wave 15 of 30 reads "16/30" with the bar at 0.5; without the cast the whole-number division
    // would give 0.
    slider_wave->SetValue(float(_nowWave) / EnemyOpen::_waveMax);
}

void UI_WaveTips::InitBossSlider(float _allHP)
{
    box_bossSlider->SetActive(true);
    box_bossSlider->SetLocalScale(engine::Vec3(1));
    engine::Animator::Fire(*object, "Awake");
    ShowHP(_allHP, _allHP);
}

void UI_WaveTips::SetBossSlider(float _allHP, float _hp)
{
    // It would hold the size that the shake changes.
    if (const auto animator = Get<engine::Animator>()) animator->SetEnabled(false);
    // The old shake has to end before the size is reset, or it would go on changing the scale
    // under the new one.
    currentPunchTween.Stop(engine::Tween::Kill::completed);
    box_bossSlider->SetLocalScale(engine::Vec3(1));  // a hit may come while the bar still opens
    currentPunchTween =
        engine::Tween::ShakeScale(*box_bossSlider, 0.15f, {.strength = 0.15f}).Ease(engine::Ease::outElastic);
    ShowHP(_allHP, _hp);
}

void UI_WaveTips::ShowHP(float _allHP, float _hp)
{
    // _allHP must not be 0. The text drops fractions, so 0.6 hit points read as 0 while the bar
    // still shows a sliver.
    bossHpSlider->SetValue(_hp / _allHP);
    tx_bossSliderHp->text = UIManager::ToThousand(int64_t(_hp)) + "/" + UIManager::ToThousand(int64_t(_allHP));
}

void UI_WaveTips::ExitBossSlider() { box_bossSlider->SetActive(false); }

void UI_WaveTips::OnStep()
{
    constexpr float fallPerSecond = 0.1f;
    // The speed is a share of the full bar: after a hit from 1.0 to 0.7 the white bar takes three
    // seconds to catch up.
    if (box_bossSlider->IsActive() && bossWhiteSlider->Value() > bossHpSlider->Value())
        bossWhiteSlider->SetValue(bossWhiteSlider->Value() - fallPerSecond * engine::FrameTime());
}

}  // namespace MyGame
