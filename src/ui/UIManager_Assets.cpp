/*
 * Turns names, ids and grades into sprites, model templates, pooled copies and wave data, and
 * replaces shaders a device cannot draw. Sprite getters only build a file name and ask
 * BundleManager for it, so BundleManager::me has to be set first. Model getters cut a table cell
 * down to a plain name, derive the bundle from it and, for some kinds, remember the template in
 * static maps. The pool getters take such a template, register it with the battle's pool on first
 * use and then spawn copies from it.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "content/BattlePool.h"
#include "content/BundleManager.h"
#include "data/DataTable.h"
#include "data/Levels.h"
#include "data/Roles.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/pool/ObjectPool.h"
#include "engine/text/Unicode.h"
#include "rules/Cells.h"
#include "ui/UIManager.h"
#include "units/shots/BulletAI.h"

// Bundles find their assets without regard to case, so names are passed on as tables write them. The
// bundles themselves are found by their exact names, and those are in lower case.
namespace MyGame {

using engine::LowerCase;
using engine::ObjectPool;
using engine::ReplaceAll;

// ---- sprites

static SpriteRef SpriteIn(const char* bundle, const std::string& name)
{
    return BundleManager::me->LoadHeadSpriteAB(bundle, name + ".png");
}

// Frames keep their borders when they are stretched.
static SpriteRef Mark(const std::string& name)
{
    return BundleManager::me->LoadHeadSpriteAB_PackingOver("icon_icon_markcom", name + ".png");
}
// Mark("rolea_q", 3) asks for "rolea_q3.png"; the grade is not checked here, so callers limit it
// where needed.
static SpriteRef Mark(const std::string& name, int grade) { return Mark(name + std::to_string(grade)); }

static SpriteRef RoleHead(const char* kind, const std::string& headCath)
{
    // The prefix picks the variant of one head: "UIImage/hero1" with "s_" becomes "s_hero1.png".
    return SpriteIn("icon_head_hero", kind + ReplaceAll(headCath, "UIImage/", ""));
}

SpriteRef UIManager::GetRoleSprite(const std::string& assetName) { return RoleHead("", assetName); }
SpriteRef UIManager::GetRoleSmallSprite(const std::string& assetName) { return RoleHead("s_", assetName); }
SpriteRef UIManager::GetRoleCardSprite(const std::string& assetName) { return RoleHead("c_", assetName); }
SpriteRef UIManager::GetRole3DSprite(const std::string& assetName) { return RoleHead("bt_", assetName); }

// Hands out a reference into the save data, not a copy. The getters below use it up within one
// expression; don't hold on to it while dataTankM may change.
static const std::string& HeadOf(int role) { return SaveManager::me->dataTankM[role].headCath; }
SpriteRef UIManager::GetRoleSprite_ChKey(int _tankLine) { return GetRoleSmallSprite(HeadOf(_tankLine)); }
SpriteRef UIManager::GetRoleSpriteCard_ChKey(int _tankLine) { return GetRoleCardSprite(HeadOf(_tankLine)); }
SpriteRef UIManager::GetRoleSprite3D_ChKey(int _tankLine) { return GetRole3DSprite(HeadOf(_tankLine)); }

SpriteRef UIManager::ReturnRoleDingWeiSprite(DingWei dingWei)
{
    switch (dingWei) {
        case DingWei::Damage:
            return Mark("roleMark_damage");
        case DingWei::Defen:
            return Mark("roleMark_defen");
        case DingWei::Heal:
            return Mark("roleMark_heal");
        case DingWei::Contorl:
            return Mark("roleMark_control");
        case DingWei::Summon:
            return Mark("roleMark_summon");
        // Values outside the five above get the general mark instead of null.
        default:
            return Mark("roleMark_all");
    }
}

SpriteRef UIManager::GetRoleSprite3DBG(int _quality) { return Mark("roleBigCard3D_Q", _quality); }
SpriteRef UIManager::GetRoleCardBG(int _quality) { return Mark("roleBigCard_Q", _quality); }
SpriteRef UIManager::GetRoleShadow_Sprite(int _quality) { return Mark("roleshadow_q", _quality); }
SpriteRef UIManager::GetRoleQuality_A_Sprite(int _quality) { return Mark("rolea_q", _quality); }
SpriteRef UIManager::GetRoleQualityBGSprite(int _quality) { return Mark("roleb_q", _quality); }
SpriteRef UIManager::GetRoleQualityMarkSprite(int _quality) { return Mark("rolemark_q", _quality); }
SpriteRef UIManager::GetRoleQualityBG_Dashbord(int _quality)
{
    return Mark("roleQ" + std::to_string(_quality) + "_dash");
}

// Items and talents have pictures for the grades 0 to 2; higher ones look like 2.
static int ThreeGrades(int quality) { return quality == 0 || quality == 1 ? quality : 2; }

SpriteRef UIManager::GetQualityBg(ItemQuality quality) { return GetQualityBgFrID(int(quality)); }
// Negative ids count as high ones too: 5 and -1 both ask for "itemBg_Q2.png".
SpriteRef UIManager::GetQualityBgFrID(int _qualityID) { return Mark("itemBg_Q", ThreeGrades(_qualityID)); }
SpriteRef UIManager::GetTalentQualityBigBG(int _quality) { return Mark("talentA_Q", ThreeGrades(_quality)); }
SpriteRef UIManager::GetTalentQualityStar(int _quality) { return Mark("talentStar_Q", ThreeGrades(_quality)); }
SpriteRef UIManager::GetTalentQualitySmallMak(int _quality) { return Mark("talentBSmall_Q", ThreeGrades(_quality)); }

// Unlike the item grades, a quality outside 0 to 2 is not drawn as 2 but gives null, so callers
// must be ready for that.
SpriteRef UIManager::GetRandomBox(int _quality)
{
    const bool b_known = _quality >= 0 && _quality <= 2;
    return b_known ? Mark("randombox_Q" + std::to_string(_quality) + "_ON") : nullptr;
}

SpriteRef UIManager::GetMonsterSprite(const std::string& assetName)
{
    return SpriteIn("icon_head_monster", ReplaceAll(assetName, "UIImage/monsterHead/", ""));
}
// Id 3 becomes "lordHead_3"; the overload below adds the extension through SpriteIn.
SpriteRef UIManager::GetLordHeadSprite(int id) { return GetLordHeadSprite("lordHead_" + std::to_string(id)); }
SpriteRef UIManager::GetLordHeadSprite(const std::string& assetName) { return SpriteIn("icon_head_lord", assetName); }

SpriteRef UIManager::GetTSkillSprite(int _skillD)
{
    return SpriteIn("icon_icon_traits", "tf_passID" + std::to_string(_skillD));
}

SpriteRef UIManager::GetTansferSprite(const std::string& iconPach)
{
    // An empty cell or "0" means no icon and returns quietly. Only a name that was really looked
    // up and not found is logged below, and that returns null as well.
    if (iconPach.empty() || iconPach == "0") return nullptr;

    const SpriteRef sprite = SpriteIn("icon_icon_skill", iconPach);
    // No icon: if the table is right, check the picture's mode.
    if (!sprite) engine::LogError("找不到图标，如果表中填写正确那么请确认图片模式是否正确");
    return sprite;
}

SpriteRef UIManager::GetTechSprite(const std::string& iconName)
{
    // No extension is added here, unlike in SpriteIn: the name goes to the bundle exactly as the
    // caller gives it.
    return BundleManager::me->LoadHeadSpriteAB("icon_icon_technology", iconName);
}
SpriteRef UIManager::GetTechActiveBGSprite() { return Mark("bg_techenologyIcon_light"); }

SpriteRef UIManager::GetWeaponSprite(const std::string& assetName)
{
    return BundleManager::me->LoadHeadSpriteAB_PackingOver("icon_icon_weapon", assetName + ".png");
}
SpriteRef UIManager::GetDiamondShowSprite(const std::string& assetName)
{
    return BundleManager::me->LoadHeadSpriteAB_PackingOver("lobby_lobby_ui", assetName + ".png");
}

SpriteRef UIManager::GetRankQiZhiSprite(int _rank) { return _rank > 2 ? nullptr : Mark("rank_qizhi_", _rank); }

SpriteRef UIManager::GetRankTypeSprite(int _type)
{
    const SpriteRef sprite = Mark("rankType_", _type);
    // A type without a picture of its own is shown with picture 7.
    return sprite ? sprite : Mark("rankType_7");
}

// The letter is counted from 'a', which relies on Camp::A being 0 with B and C following. Any
// other camp gives "d".
static std::string LetterOf(Camp camp) { return {camp >= Camp::A && camp <= Camp::C ? char('a' + int(camp)) : 'd'}; }

SpriteRef UIManager::GetCampSprite(Camp camp) { return Mark("camp" + LetterOf(camp)); }
SpriteRef UIManager::GetCampBarSprite(Camp camp, int _star) { return Mark("bar_" + LetterOf(camp) + "_star", _star); }
SpriteRef UIManager::GetSpriteFrmMarkcom(const std::string& pngName) { return Mark(pngName); }
SpriteRef UIManager::GetTraitsSprite(const std::string& iconName) { return SpriteIn("icon_icon_traits", iconName); }

engine::AssetRef<engine::Texture> UIManager::GetMap2D(const std::string& mapName)
{
    return BundleManager::me->LoadHeadTexture2DAB("battle_map", mapName + ".jpg");
}

// ---- models

std::map<std::string, ObjectRef> UIManager::dic_enemyPool, UIManager::dic_effectPool, UIManager::dic_bulletPool,
    UIManager::dic_sunmonPool;

// unloadDelay is handed through to BundleManager; the callers choose between the two constants
// below.
static ObjectRef Template(const std::string& bundle, const std::string& name, float unloadDelay)
{
    return BundleManager::me->LoadPrefabAB(bundle, name + ".prefab", unloadDelay);
}

// Found or not.
static ObjectRef RememberedTemplate(std::map<std::string, ObjectRef>& known, const std::string& bundle,
                                    const std::string& name, float unloadDelay)
{
    // try_emplace leaves an existing entry alone and otherwise adds a null one to be filled. A
    // failed load stays as null, so it is not repeated. The key is the name without the bundle, so
    // one name must always lead to the same bundle; that holds for both callers.
    const auto [entry, b_new] = known.try_emplace(name);
    if (b_new) entry->second = Template(bundle, name, unloadDelay);
    return entry->second;
}

// Bundles made for one role or one group use soon; battle_effect and battle_com, which serve
// effects and bullets of every name, use never.
constexpr float soon = 0.5f, never = 99;  // until the bundle is closed

static std::string WithoutFolder(const std::string& cell, const char* folder)
{
    // The folder is removed while the cell still has the capital letter that folder is spelled
    // with, and only then is the rest lowered: "Character/Mn_01_A" becomes "mn_01_a".
    return LowerCase(ReplaceAll(cell, folder, ""));
}

// Models of one group share a bundle. It is a part of their names: "mn_GROUP_01".
static std::string GroupOf(const std::string& name, size_t part)
{
    // The pieces are views, so the chosen one is copied into a string before it leaves. Parts
    // count from 0: part 1 of "mn_03_02" is "03". Too few parts give an empty string, which
    // callers take as "no such model".
    const std::vector<std::string_view> parts = Rules::Pieces(name, '_');
    return part < parts.size() ? std::string(parts[part]) : "";
}

ObjectRef UIManager::GetRolePrefab(const std::string& roleName)
{
    // Each role has a bundle to itself, named after the role, so no group is needed. The template
    // is not remembered here.
    const std::string name = WithoutFolder(roleName, "Character/");
    return Template("role_" + name, name, soon);
}

ObjectRef UIManager::GetMonsterPrefab(const std::string& roleName)
{
    // "Character/mn_02_01" gives the group "02" and the bundle "monster_mn_02". A name without a
    // group returns null before the map is touched.
    const std::string name = WithoutFolder(roleName, "Character/"), group = GroupOf(name, 1);
    return group.empty() ? nullptr : RememberedTemplate(dic_enemyPool, "monster_mn_" + group, name, soon);
}

ObjectRef UIManager::GetWeaPrefab(const std::string& weaName)
{
    // Weapons carry their group one part later than monsters: "we_a_05" leads to "weapon_we_05".
    const std::string name = WithoutFolder(weaName, "Weapon/"), group = GroupOf(name, 2);
    return group.empty() ? nullptr : Template("weapon_we_" + group, name, soon);
}

ObjectRef UIManager::GetBattleEffectPrefab(const std::string& abName)
{
    std::string name = WithoutFolder(abName, "Effect/");
    // 7 is the length of "effect_". The test for "0" comes after this, so "effect_0" means no
    // effect just as "0" does.
    if (name.starts_with("effect_")) name.erase(0, 7);
    const bool b_none = name.empty() || name == "0";
    return b_none ? nullptr : RememberedTemplate(dic_effectPool, "battle_effect", name, never);
}

ObjectRef UIManager::GetBulletPrefab(const std::string& abName)
{
    // Without a running GameManager even a bullet that is already known gives null.
    if (!GameManager::gameManager || abName.empty()) return nullptr;

    // Stays valid while the effect is fetched below, since that adds to another map. A null entry
    // left by a failed load is tried again, and logged again, on the next call.
    ObjectRef& bullet = dic_bulletPool[abName];
    if (bullet) return bullet;

    bullet = Template("battle_com", WithoutFolder(abName, "Bullet/"), never);
    if (!bullet) {
        engine::LogError("找不到子弹");  // no such bullet
        return nullptr;
    }
    const engine::Ref<BulletAI> flight = bullet->Get<BulletAI>();
    // Done on the remembered template, and only in the call that loads it; later calls return
    // above. A bullet without BulletAI is still returned.
    if (flight && flight->hitEffectName != "0") flight->hitEffect = GetBattleEffectPrefab(flight->hitEffectName);
    return bullet;
}

// ---- copies out of the pool

// Each scene has a pool of its own, so a template may be known and still be new to the pool.
// False when the pool had it.
static bool IsNewTo(ObjectPool& pool, const std::string& name)
{
    // The name is noted at once, so a second call says false. Whoever gets true has to register
    // the template right away.
    if (std::ranges::find(pool.list_saveInPoolNames, name) != pool.list_saveInPoolNames.end()) return false;
    pool.list_saveInPoolNames.push_back(name);
    return true;
}

static ObjectRef Spawn(ObjectPool& pool, const ObjectRef& original, engine::Vec3 pos, int layer)
{
    const ObjectRef copy = pool.Spawn(original, pos);
    // A negative layer means that the copy keeps the layers it came with.
    if (copy && layer >= 0) UIManager::SetGameObjectLayer(*copy, layer);
    return copy;
}

ObjectRef UIManager::GetPoolSumonPrefab(const std::string& path, const std::string& name, engine::Vec3 pos, int _layer,
                                        int _poolCount)
{
    ObjectRef& original = dic_sunmonPool[name];
    // Remembered before the pool is looked at, so a call outside a battle still loads the template
    // for later. A failed load stays null and is tried again next time.
    if (!original) original = Template(path, WithoutFolder(name, "Character/"), soon);
    const engine::Ref<ObjectPool> pool = BattlePool();
    if (!original || !pool) return nullptr;

    // Runs once per pool and path, so _poolCount counts only in the first call. Shaders are seen
    // to before the pool receives the template.
    if (IsNewTo(*pool, path)) {
        RereshMeshShader_FixOutLine_Shared(original);
        pool->Register(original, _poolCount, 0);
    }
    return Spawn(*pool, original, pos, _layer);
}

ObjectRef UIManager::GetPoolEffectPrefab(const ObjectRef& poolPrefab, engine::Vec3 pos, float _life, int _poolCount,
                                         int _limit, int _layer)
{
    const engine::Ref<ObjectPool> pool = BattlePool();
    if (!poolPrefab || !pool) return nullptr;

    // Shares its map with the summoned models, keyed by the object's name. The first template
    // under a name wins: another prefab with the same name passed later is not used.
    ObjectRef& original = dic_sunmonPool[poolPrefab->GetName()];
    if (!original) original = poolPrefab;
    // _poolCount and _limit take effect only here, the first time this pool meets the name.
    if (IsNewTo(*pool, original->GetName())) pool->Register(original, _poolCount, _limit);
    const ObjectRef copy = Spawn(*pool, original, pos, _layer);
    // The return is arranged as soon as the copy exists, with _life passed along, so callers
    // should not count on keeping it longer.
    pool->GiveBack(copy, _life);
    return copy;
}

// The cast keeps eight bits, so a layer has to lie between 0 and 255; 256 would turn into 0.
void UIManager::SetGameObjectLayer(engine::Object& obj, int _layer) { obj.SetLayerRecursively(uint8_t(_layer)); }

// ---- the waves of a level

TableRef<WaveChildDataClass> UIManager::GetLevelWaveData(const std::string& pathAssetName)
{
    if (pathAssetName.empty()) return {};
    // In this mode the whole path is used as written, below "Level/", with no splitting or
    // lowering.
    if (BundleManager::b_lobbyAndDataNotUseBundle)
        return engine::Resources::Get<WaveChildDataClassObject>("Level/" + pathAssetName);

    const std::vector<std::string> path = PathStringToPathStringList(pathAssetName);
    // Bundle and asset need one piece each. "Chapter1" and "Level3" lead to the bundle
    // "data_data_chapter1" and the name "level3"; further pieces are ignored.
    if (path.size() < 2) return {};

    const std::string bundle = "data_data_" + LowerCase(path[0]), name = LowerCase(path[1]);
    engine::Log("addPach:" + bundle + " assetName:" + name + ".asset");
    return BundleManager::me->LoadLevelWaveAB(bundle, name);
}

// ---- what a device cannot draw

static bool NeedsFallback(const engine::Material& material)
{
    // A material without a shader is left alone, and so is one whose shader has "Unlit" in its
    // asset name, even when the device does not support it. The search minds the case.
    const auto& shader = material.shader;
    return shader && !shader->IsSupported() && shader->assetName.find("Unlit") == std::string::npos;
}

static void FixShaders(const ObjectRef& model, bool b_shared)
{
    if (!model) return;
    for (const auto& renderer : model->GetAllBelow<engine::MeshRenderer>(true)) {
        const auto& material = renderer->material;
        // Tested on the shared material first, so OwnMaterial is called only for renderers that
        // need a change. With b_shared the change reaches everything else that uses the same
        // material.
        if (material && NeedsFallback(*material))
            UIManager::SetMaterial_FixOutLine(b_shared ? *material : renderer->OwnMaterial());
    }
}

void UIManager::RereshMeshShader_FixOutLine_Shared(const ObjectRef& model) { FixShaders(model, true); }
void UIManager::RereshMeshShader_FixOutLine_NoShared(const ObjectRef& model) { FixShaders(model, false); }

void UIManager::SetMaterial_FixOutLine(engine::Material& material)
{
    // Tests again because callers may come here directly with any material. A supported shader is
    // never replaced.
    if (NeedsFallback(material)) material.shader = GetSshader_FixOutLine();
}

void UIManager::SetMaterial_PBSOutLine(engine::Material& material)
{
    // Same test as for the plain fallback, only the replacement shader differs.
    if (NeedsFallback(material)) material.shader = engine::Resources::Get<engine::Shader>("OutlineToonShader");
}

// The resources load it once.
engine::AssetRef<engine::Shader> UIManager::GetSshader_FixOutLine()
{
    return engine::Resources::Get<engine::Shader>("RiShader");
}

engine::AssetRef<engine::Shader> UIManager::GetResourceMtShader(const std::string& path)
{
    // path names a material, which is loaded just for the shader it carries; a missing material
    // gives null.
    const auto material = engine::Resources::Get<engine::Material>(path);
    return material ? material->shader : nullptr;
}

}  // namespace MyGame
