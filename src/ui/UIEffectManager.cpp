#include "ui/UIEffectManager.h"

#include <utility>

#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UIEffectManager> UIEffectManager::me;

const Class<UIEffectManager> UIEffectManager::listed = Class<UIEffectManager>("UIEffectManager")
                                                           .Static("me", &UIEffectManager::me)
                                                           .Optional("uiEffects", &UIEffectManager::uiEffects);

constexpr Vec3 inFront{0, 0, 500};

void UIEffectManager::OnCreated() { me = *this; }

void UIEffectManager::CallUIEffectFrmChild(int _child, Object& parent, float _life)
{
    const Ref<Object> effect = CreatEF(_child, parent);
    if (!effect) return;
    effect->SetLocalPosition(inFront);
    if (_life == 99)
        saveUIEffectList.push_back(effect);
    else
        effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChild(int _child, Object& parent, Vec3 fixPos, float _life)
{
    const Ref<Object> effect = CreatEF(_child, parent);
    if (!effect) return;
    effect->SetLocalPosition(inFront + fixPos);
    effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChild(int _child, Vec3 inPos, float _life)
{
    const Ref<Object> effect = CreatEF(_child, *UIManager::uiManager->staticCanvas->object);
    if (!effect) return;
    effect->SetPosition(inPos + inFront);
    effect->DestroyAfter(_life);
}

void UIEffectManager::CallUIEffectFrmChild(int _child, Vec3 inPos)
{
    const Ref<Object> effect = CreatEF(_child, *UIManager::uiManager->staticCanvas->object);
    if (!effect) return;
    effect->SetPosition(inPos + inFront);
    saveUIEffectList.push_back(effect);
}

void UIEffectManager::DestroyAllUIEffect()
{
    for (const Ref<Object>& effect : std::exchange(saveUIEffectList, {}))
        if (effect) effect->Destroy();
}

Ref<Object> UIEffectManager::CreatEF(int _child, Object& parent) const
{
    if (_child < 0 || _child >= int(uiEffects.size()) || !uiEffects[_child]) return nullptr;
    Object& effect = uiEffects[_child]->Copy(&parent);
    effect.SetLocalScale(Vec3(1));
    effect.SetActive(true);
    return effect;
}

}  // namespace MyGame
