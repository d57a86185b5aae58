#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace MyGame {

// A cannon that some maps have. It loads for a while; then its button hits every enemy in the area before it. A finger
// held on the cannon turns it.
class BattleCanon : public engine::Component {
public:
    void Fire();

private:
    engine::Ref<engine::Button> btn_fire;    // of all cannons, as only one map is played
    engine::Ref<engine::Image> im_coolTime;  // fills while it loads
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::Object> effect;  // at the muzzle; may be missing

    BodyBoxes enemylist;        // before the cannon
    float nowTime = 0;          // game seconds that it has loaded
    bool b_isCoolTime = false;  // loaded

    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void OnFrame() override;
    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;

    void Load();
    void SetReady(bool b_ready);
    void Turn();

    static const engine::Class<BattleCanon> listed;
};

}  // namespace MyGame
