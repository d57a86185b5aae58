// What lights up on the field for a moment.
#include "battle/EffectAudio.h"
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Particles.h"
#include "engine/pool/ObjectPool.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::ObjectPool;
using engine::Ref;
using engine::Vec3;

constexpr float forGood = 99;

static void PlayObjAudio(const engine::Object& effect)
{
    if (const Ref<EffectAudio> sound = effect.Get<EffectAudio>()) sound->GoAudio();
}

// ---- out of the pool

ObjectRef GameManager::CreatEffect(const std::string& effectName, float _life, Vec3 position, float _scalePer)
{
    const Ref<ObjectPool> pool = ObjectPool::Named("battlePool");
    const ObjectRef effect = pool ? pool->Spawn(UIManager::GetBattleEffectPrefab(effectName), position) : nullptr;
    if (!effect) return nullptr;
    PlayObjAudio(*effect);
    effect->SetLocalScale(Vec3(_scalePer));
    if (_life != forGood) pool->GiveBack(effect, _life);
    return effect;
}

// Its beams are made as long as the way.
ObjectRef GameManager::CreateChainEffect(const std::string& effectName, Vec3 start, Vec3 end, float _life)
{
    const Ref<ObjectPool> pool = ObjectPool::Named("battlePool");
    const ObjectRef beam =
        pool ? pool->Spawn(UIManager::GetBattleEffectPrefab(effectName), (start + end) * 0.5f) : nullptr;
    if (!beam) return nullptr;
    beam->LookAt(end);
    for (const Ref<engine::ParticleSystem>& part : beam->GetAllBelow<engine::ParticleSystem>())
        part->startSize = glm::distance(start, end);
    pool->GiveBack(beam, _life);
    return beam;
}

// ---- a role's own

ObjectRef GameManager::InstantiatePool(std::map<int, ObjectRef>& poolDic, const ObjectRef& effect, Vec3 position,
                                       const ObjectRef& parent)
{
    if (!effect) return nullptr;
    ObjectRef& own = poolDic[effect->Id()];
    if (!own) own = effect->Copy();
    own->SetActive(false);  // its particles start anew
    own->SetParent(parent.Get());
    own->SetPosition(position);
    own->SetActive(true);
    return own;
}

// Switches an effect off when its time is over; shown anew, it has a new time.
class ReturnEffect : public engine::Component {
public:
    void StartRetrun(float lifeTime)
    {
        CancelDelays();
        Delay(lifeTime, [this] { object->SetActive(false); });
    }
};

void GameManager::ReturnPool(const ObjectRef& effect, float _destroyTime)
{
    if (!effect || _destroyTime == forGood) return;
    const Ref<ReturnEffect> before = effect->Get<ReturnEffect>();
    ReturnEffect& timer = before ? *before : effect->Add<ReturnEffect>();
    timer.StartRetrun(_destroyTime);
}

// ---- made and destroyed

ObjectRef GameManager::InstantiateEffectRe(const std::string& effectName, float _life, Vec3 position,
                                           const ObjectRef& parent)
{
    const ObjectRef original = UIManager::GetBattleEffectPrefab(effectName);
    if (!original) return nullptr;
    engine::Object& effect = original->Copy(parent.Get());
    if (parent) {
        effect.SetLocalPosition(Vec3(0));
        effect.SetLocalScale(Vec3(1));
    } else {
        effect.SetPosition(position);
    }
    PlayObjAudio(effect);
    if (_life != forGood) effect.DestroyAfter(_life);
    return effect;
}

void GameManager::InstantiateEffect(const std::string& effectName, float _life, Vec3 position, const ObjectRef& parent)
{
    const ObjectRef effect = InstantiateEffectRe(effectName, forGood, position, parent);
    if (effect) effect->DestroyAfter(_life);
}

// ---- the whole picture

void GameManager::CameraShake()
{
    engine::Object& camera = *mainCamera->object;
    if (const Ref<engine::Animator> animator = camera.Get<engine::Animator>()) animator->SetEnabled(false);
    engine::Tween::ShakePlace(camera, 0.3f, {.strength = 0.38f, .vibrato = 5});
}

}  // namespace MyGame
