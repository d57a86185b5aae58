#pragma once
#include "engine/Names.h"
#include "engine/animation/Tween.h"

namespace MyGame {

// The counter of waves, and the hit points of a boss.
class UI_WaveTips : public engine::Component {
public:
    void SetWaveText(int _nowWave);

    void InitBossSlider(float _allHP);  // a boss appears
    void SetBossSlider(float _allHP, float _hp);
    void ExitBossSlider();

private:
    engine::Ref<engine::Text> tx_waveInBattle;
    engine::Ref<engine::Slider> slider_wave;
    engine::Ref<engine::Object> box_bossSlider;
    engine::Ref<engine::Slider> bossHpSlider;
    engine::Ref<engine::Slider> bossWhiteSlider;  // falls behind it slowly
    engine::Ref<engine::Text> tx_bossSliderHp;

    engine::Tween currentPunchTween;  // a hit

    void OnStep() override;
    void ShowHP(float _allHP, float _hp);
    static const engine::Class<UI_WaveTips> listed;
};

}  // namespace MyGame
