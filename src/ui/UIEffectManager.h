#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// The numbers are the names of their templates in assets/panels/lobby/effects.xml.
enum class UIEffect {
    boxOpened = 1,
    talentWorn = 2,
    talentRaised = 3,  // also a talent chosen as the target of the box
    technology = 4,
    card = 8,
    cardBest = 10,
    weaponEntry = 11,
    built = 12,
    builtBest = 13,
};

// Sparks and rays on the UI. A missing effect shows nothing. Lives and delays are game seconds.
class UIEffectManager : public engine::Component {
public:
    static engine::Ref<UIEffectManager> me;

    // On a widget. Only in the first form a life of 99 stays until DestroyAllUIEffect.
    void CallUIEffectFrmChild(UIEffect _child, engine::Object& parent, float _life);
    void CallUIEffectFrmChild(UIEffect _child, engine::Object& parent, engine::Vec3 fixPos, float _life);
    void CallUIEffectFrmChild(UIEffect _child, engine::Object& parent, engine::Vec3 fixPos, float _localScale,
                              float _life);
    void CallUIEffectFrmChildDelay(UIEffect _child, engine::Object& parent, engine::Vec3 fixPos, float _life,
                                   float _delay);

    // In front of all open panels, at a world position. Without a life it stays until DestroyAllUIEffect.
    void CallUIEffectFrmChild(UIEffect _child, engine::Vec3 inPos, float _life);
    void CallUIEffectFrmChild(UIEffect _child, engine::Vec3 inPos);

    void DestroyAllUIEffect();

    bool B_IsNull(UIEffect _child) const { return !Template(_child); }
    ObjectRef CreatEF(UIEffect _child, engine::Object& parent) const;  // a copy that the caller looks after

private:
    ObjectRef uiEffects;  // holds the templates
    std::vector<ObjectRef> saveUIEffectList;
    engine::Vec3 pos{0, 0, 500};  // added to every position

    void OnCreated() override { me = *this; }
    ObjectRef Template(UIEffect _child) const;
    ObjectRef CreatInFront(UIEffect _child, engine::Vec3 inPos) const;

    static const engine::Class<UIEffectManager> listed;
};

}  // namespace MyGame
