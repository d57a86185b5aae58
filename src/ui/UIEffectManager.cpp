/*
 * Shows effects by copying numbered templates that hang below `uiEffects`. Every form goes through
 * CreatEF, either onto a given widget or, by way of CreatInFront, onto the top canvas of
 * UIManager. A copy then either gets a time to live or goes into `saveUIEffectList`, where it
 * stays until DestroyAllUIEffect.
 */
#include "ui/UIEffectManager.h"

#include <utility>

#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UIEffectManager> UIEffectManager::me;

const Class<UIEffectManager> UIEffectManager::listed = Class<UIEffectManager>("UIEffectManager")
                                                           .Static("me", &UIEffectManager::me)
                                                           .Field("uiEffects", &UIEffectManager::uiEffects)
                                                           .Field("pos", &UIEffectManager::pos);

void UIEffectManager::CallUIEffectFrmChild(UIEffect _child, Object& parent, float _life)
{
    constexpr float kept = 99;
    const ObjectRef effect = CreatEF(_child, parent);
    if (!effect) return;
    effect->SetLocalPosition(pos);
    // An exact comparison: 99 means keep, while 98.5 is an ordinary life in seconds.
    if (_life == kept)
        saveUIEffectList.push_back(effect);
    else
        effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChild(UIEffect _child, Object& parent, Vec3 fixPos, float _life)
{
    CallUIEffectFrmChild(_child, parent, fixPos, 1, _life);
}

void UIEffectManager::CallUIEffectFrmChild(UIEffect _child, Object& parent, Vec3 fixPos, float _localScale, float _life)
{
    const ObjectRef effect = CreatEF(_child, parent);
    if (!effect) return;
    effect->SetLocalPosition(pos + fixPos);
    effect->SetLocalScale(Vec3(_localScale));
    effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChildDelay(UIEffect _child, Object& parent, Vec3 fixPos, float _life, float _delay)
{
    // Without a template there is nothing to show later, so no delay is started.
    if (B_IsNull(_child)) return;
    // The widget is held as a reference that can turn empty, because it may be destroyed during
    // the delay; the effect is then dropped.
    Delay(_delay, [=, this, widget = ObjectRef(parent)] {
        if (widget) CallUIEffectFrmChild(_child, *widget, fixPos, _life);
    });
}

void UIEffectManager::CallUIEffectFrmChild(UIEffect _child, Vec3 inPos, float _life)
{
    if (const ObjectRef effect = CreatInFront(_child, inPos)) effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChild(UIEffect _child, Vec3 inPos)
{
    if (const ObjectRef effect = CreatInFront(_child, inPos)) saveUIEffectList.push_back(effect);
}

void UIEffectManager::DestroyAllUIEffect()
{
    // The list is emptied before the first Destroy, so it holds no old entries afterwards. Some
    // may be empty already, such as effects that went away with their widget.
    for (const ObjectRef& effect : std::exchange(saveUIEffectList, {}))
        if (effect) effect->Destroy();
}

ObjectRef UIEffectManager::CreatEF(UIEffect _child, Object& parent) const
{
    const ObjectRef original = Template(_child);
    if (!original) return nullptr;

    Object& effect = original->Copy(&parent);
    // The copy gets its own scale and is switched on, so a template can stay switched off and keep
    // any scale.
    effect.SetLocalScale(Vec3(1));
    effect.SetActive(true);
    return effect;
}

// The template's name is the plain number: cardBest is looked for as "10".
ObjectRef UIEffectManager::Template(UIEffect _child) const { return uiEffects->FindChild(std::to_string(int(_child))); }

// Canvases are drawn by their order, not by depth: only the top one lies in front of the panels.
ObjectRef UIEffectManager::CreatInFront(UIEffect _child, Vec3 inPos) const
{
    const ObjectRef effect = CreatEF(_child, UIManager::uiManager->TopCanvas());
    // Sets a world position, unlike the forms on a widget, which place the effect relative to
    // their parent.
    if (effect) effect->SetPosition(inPos + pos);
    return effect;
}

}  // namespace MyGame
