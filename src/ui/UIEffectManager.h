#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Sparks and rays on the UI. Effects are numbered by their place in the scene's list; a missing one shows
// nothing. A life is in game seconds.
class UIEffectManager : public engine::Component {
public:
    static engine::Ref<UIEffectManager> me;

    // On a widget; a life of 99 stays until DestroyAllUIEffect.
    void CallUIEffectFrmChild(int _child, engine::Object& parent, float _life);
    void CallUIEffectFrmChild(int _child, engine::Object& parent, engine::Vec3 fixPos, float _life);

    // Over the main view, at a place in the world. Without a life it stays until DestroyAllUIEffect.
    void CallUIEffectFrmChild(int _child, engine::Vec3 inPos, float _life);
    void CallUIEffectFrmChild(int _child, engine::Vec3 inPos);

    void DestroyAllUIEffect();

private:
    std::vector<engine::Ref<engine::Object>> uiEffects;
    std::vector<engine::Ref<engine::Object>> saveUIEffectList;

    void OnCreated() override;
    engine::Ref<engine::Object> CreatEF(int _child, engine::Object& parent) const;

    static const engine::Class<UIEffectManager> listed;
};

}  // namespace MyGame
