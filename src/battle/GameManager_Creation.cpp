// New roles: which one comes, with how many stars, and how it gets onto its slot.
#include <algorithm>
#include <array>
#include <numeric>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/TankStatus.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "ui/lobby/LobbyManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

// Picks a role from the season team, rolls its stars and sets it on a slot. CreatOneTank is the
// way in for a new role: it makes the card, then the model, and claims the slot in the same call.
// CreatOneTankIE then finishes the role a moment later, so a true result means that the slot is
// claimed, not that the role is visible yet. Slots are looked up through FreeSlotFor, which keeps
// bench roles and road roles to their own rows. The last part shows effects for stars and levels.
static bool B_StandsOnBench(int _tankLine) { return SaveManager::me->dataTankM[_tankLine].place == Place::Table; }

// Returns the first empty slot of the role's own row, or null when there is none. A slot counts
// only if its object's name contains '='; the others in the row are passed over even when empty.
static Ref<MapCube> FreeSlotFor(int _tankLine)
{
    const MapCubeParent& slots = *MapCubeParent::me;
    for (const Ref<MapCube>& slot :
         MapCubeParent::SlotsOf(B_StandsOnBench(_tankLine) ? *slots.tableMapCubeParent : *slots.groundMapCubeParent))
        if (slot->B_TankisNULL() && slot->object->GetName().find('=') != std::string::npos) return slot;
    return nullptr;
}

// Returns the role's key, or -1 if the player has no roles or no candidate is left. _outKey is a
// role to leave out; -1 leaves out nobody.
int GameManager::_GetRandomRoleKeyFrmTeam(int _outKey, bool b_withRoom) const
{
    if (SaveManager::me->haveChList.empty()) return -1;
    // A role that the lesson asks for comes first, so neither _outKey nor the question of room is
    // applied to it.
    if (const int taught = FirstStageGuide::me ? FirstStageGuide::me->GetRoleID() : -1; taught >= 0) return taught;

    std::vector<int> candidates;
    for (const int line : TeamDataManager::SeasonTeam())
        if (line != _outKey && !SaveManager::me->B_IsGroundTank(line)) candidates.push_back(line);
    const auto hasNoRoom = [](int line) { return !FreeSlotFor(line); };
    // Roles without room are dropped only if at least one candidate has room. Otherwise the list
    // stays whole, and the caller still gets a role, whose placing then fails with a reason for
    // the player.
    if (b_withRoom && !std::ranges::all_of(candidates, hasNoRoom)) std::erase_if(candidates, hasNoRoom);

    // The upper end of RandomInt is exclusive, so the index stays below size().
    return candidates.empty() ? -1 : candidates[engine::RandomInt(0, int(candidates.size()))];
}

bool GameManager::B_HasRoom()
{
    return std::ranges::any_of(TeamDataManager::SeasonTeam(), [](int line) { return bool(FreeSlotFor(line)); });
}

// A given slot is used as it is, and if it is taken the call just returns false. Without one,
// GetEmptyMapcube searches and tells the player why it found nothing. The stars are rolled only
// once there is a slot.
bool GameManager::CreatNewRoleToPlace(int _tankLine, const Ref<MapCube>& targetMapcube)
{
    const Ref<MapCube> slot = targetMapcube ? targetMapcube : GetEmptyMapcube(_tankLine);
    return slot && CreatOneTank(_tankLine, *slot, _RandomBattleStar());
}

bool GameManager::CreatNew2StarRoleToPlace(int _tankLine, const Ref<MapCube>& targetMapcube)
{
    const Ref<MapCube> slot = targetMapcube ? targetMapcube : GetEmptyMapcube(_tankLine);
    return slot && CreatOneTank(_tankLine, *slot, 2);
}

// More than a lookup: on failure it shows a chat bubble and may start the lesson on changing
// roles. To ask quietly whether there is room, use B_HasRoom.
Ref<MapCube> GameManager::GetEmptyMapcube(int _tankLine) const
{
    if (const Ref<MapCube> slot = FreeSlotFor(_tankLine)) return slot;

    const bool b_bench = B_StandsOnBench(_tankLine), b_merge = CanMergeCount() > 0;
    // A possible merge is the most useful advice, so it goes before the two messages about a full
    // bench or a full road.
    const std::string reason = LG::St(b_merge   ? "L_b_tip_mergeForRoom"
                                      : b_bench ? "L_b_tip_zsnot"
                                                : "L_b_tip_roadFull");
    Refuse(UIManager::ReplaceF1(reason, LG::St(SaveManager::me->dataTankM[_tankLine].name)));
    engine::Log("没有可用MapCube");  // no free slot
    if (b_bench && !b_merge) TeachChangeRole();
    return nullptr;
}

// A full bench without a pair is the first time that it helps.
void GameManager::TeachChangeRole() const
{
    // The lesson makes sense only if some role on the bench could be changed right now: it has to
    // be mergeable, off the road, and of a star count that the re-roll accepts.
    const bool b_canChange = std::ranges::any_of(list_inBattleTanks, [](const Ref<TankAI>& tank) {
        return B_IsMergeable(*tank) && !tank->myMapCube->B_InGround() &&
               kCreatRandomRoleManager::me->B_CanRadomChangeRole(tank->_battleStar);
    });
    if (b_canChange) LobbyManager::me->ui_Dialogue->Get<UI_DialogueGuide>()->TellOnce(UI_DialogueGuide::changeRole);
}

// The further the battle, the more stars.
int GameManager::_RandomBattleStar()
{
    // The first guide gets plain roles, so that its course does not depend on luck.
    if (EnemyOpen::b_isFirstGuide) return 0;

    const float progress = EnemyOpen::me->WaveOverPercent();
    const float more = 0.05f * progress;
    // What the first weight loses, the others gain, so each row keeps its sum: 1.0 in the first
    // half, 1.05 in the second. At progress 1, more is 0.05 and the weights are 0.65, 0.27, 0.09,
    // 0.03 and 0.01. Four stars cannot be drawn before the half.
    const std::array<float, 5> weights =
        progress < 0.5f ? std::array{0.9f - more, 0.078f + more, 0.0165f, 0.0055f, 0.f}
                        : std::array{0.7f - more, 0.25f + 0.4f * more, 0.07f + 0.4f * more, 0.02f + 0.2f * more, 0.01f};

    // Drawn up to the real sum, because the second row does not add up to 1.
    float left = engine::RandomFloat(0, std::accumulate(weights.begin(), weights.end(), 0.f));
    // Takes off one weight after another until nothing is left. With progress 0 and a draw of
    // 0.95, 0.9 leaves 0.05, and the next weight of 0.078 uses that up, so the result is 1 star.
    for (int star = 0; star < int(weights.size()); ++star)
        if ((left -= weights[star]) <= 0) return star;
    // Reached only if rounding leaves a trace above zero after the last weight.
    return 0;
}

// ---- onto its slot

bool GameManager::CreatOneTank(int _tankLine, MapCube& slot, int _battleStar)
{
    if (!slot.B_TankisNULL()) return false;
    const Ref<TankStatus> card = CreatBattleHead(_tankLine);
    if (!card) return false;

    SetSnapWeaponData(card->dataTank.weaponLine, _tankLine, 1, 0);
    // This fails before it touches the slot, so the card is all that has to be undone.
    if (!CreatDestroyTank(*card, slot)) {
        card->object->Destroy();
        return false;
    }
    StartRoutine(CreatOneTankIE(card, _battleStar));
    return true;
}

Ref<TankStatus> GameManager::CreatBattleHead(int chKey)
{
    if (chKey < 0) {
        engine::LogError("chKey < 0 ");
        return nullptr;
    }
    // No such role: the first battle lends roles that the player does not own.
    if (!SaveManager::me->dic_ChKey_Level.contains(chKey)) engine::Log("ERRO! 找不到chKey " + std::to_string(chKey));

    // The card starts below the manager's own object at scale 0. CreatBackTank moves it to the
    // controls canvas once the role is ready.
    TankStatus& card = *tankHeadButton->Copy(&*object).Get<TankStatus>();
    card._tankLine = chKey;
    card.dataTank = SaveManager::me->dataTankM[chKey];
    card.im_head->sprite = UIManager::GetRoleSmallSprite(card.dataTank.headCath);
    card.tx_level->text = std::to_string(GetChKeyLevel(chKey));
    card.object->SetLocalScale(engine::Vec3(0));
    return card;
}

// The slot is taken at once, so that nobody else gets it while the role makes itself ready.
bool GameManager::CreatDestroyTank(TankStatus& tankButton, MapCube& slot)
{
    // Checked before anything is made or linked, so that a false result leaves card and slot as
    // they were.
    const ObjectRef model = UIManager::GetRolePrefab(tankButton.dataTank.prefabCath);
    if (!model) return false;

    TankAI& tank = *model->CopyAt(slot.object->Position()).Get<TankAI>();
    UIManager::RereshMeshShader_FixOutLine_NoShared(tank.object);
    // Card and role point at each other before the slot receives the card, so whoever goes through
    // the slot finds both.
    tankButton.tankAI = tank;
    tank.myHeadBtn = tankButton;
    slot.SetTank(tankButton);
    tank.SetRole(tankButton._tankLine);
    return true;
}

engine::Routine GameManager::CreatOneTankIE(Ref<TankStatus> tankButton, int _newBattleStar)
{
    // Unseen until it is ready to jump in.
    const Ref<TankAI> tank = tankButton->tankAI;
    const engine::Vec3 scale = tank->object->LocalScale();
    tank->object->SetLocalScale(engine::Vec3(0));
    co_await engine::Seconds(0.1f);
    // During the wait the role may have been merged away or its slot given to another. The role is
    // tested first, and the rest must not run for one that has lost its slot.
    if (!tank || tankButton->saveMapcube->tankAI != tank) co_return;  // removed, if only in this frame

    tank->object->SetLocalScale(scale);
    CreatBackTank(*tankButton);
    // The stars must be set before the next two calls: merge marks depend on equal stars, and the
    // effect is chosen by the star count.
    tank->SetBattleStar(_newBattleStar);
    ShowAllRoleCanMergeMark();
    CallRoleBattleStarEffect(*tank);
}

void GameManager::CreatBackTank(TankStatus& tankButton)
{
    tankButton.saveMapcube->BuildTank();
    tankButton.object->SetParent(&*MainCanvas(BattleCanvas::controls).object, engine::Keep::local);
}

void GameManager::SetSnapWeaponData(int _weaLine, int chKey, float _level, float _upDamage)
{
    SaveManager& save = *SaveManager::me;
    const std::string key = std::to_string(_weaLine) + "|0|0";
    save.dic_chKey_WeaKey.try_emplace(chKey, key);
    if (save.dic_WeaKey_Att.contains(key)) return;

    // The rate applies to the whole level, not just to the levels above the threshold: without
    // _upDamage, level 19 gives 1.76 and level 20 gives 2.2.
    const float growth = _level < 20 ? 0.04f : _level < 40 ? 0.06f : 0.08f;
    const float stronger = 1 + growth * _level + _upDamage;
    const SaveManager::Attributes plain = save.GetNewWeaAttDic(_weaLine);
    SaveManager::Attributes& snapshot = save.dic_WeaKey_Att[key];
    // Every known attribute gets an entry, so those not filled below read as 0 and are not absent.
    for (const std::string& name : SaveManager::list_weaAttName) snapshot[name] = 0;
    for (const char* name : {"damageWL", "damageYS"}) snapshot[name] = stronger * plain.at(name);
    for (const char* name : {"range", "ratetime", "hitRate"}) snapshot[name] = plain.at(name);
}

// Roles that the player does not own have no entry and count as level 1.
int GameManager::GetChKeyLevel(int chKey) { return ValueOr(SaveManager::me->dic_ChKey_Level, chKey, 1); }

// ---- what shows that it has grown

void GameManager::CallRoleBattleStarEffect(const TankAI& tank)
{
    static constexpr const char* effects[] = {"Effect/EF_buff_tiSheng", "Effect/EF_buff_tiSheng",
                                              "Effect/EF_buff_tiSheng3", "Effect/EF_buff_tiSheng4",
                                              "Effect/EF_buff_tiSheng5"};
    // Stars above the table's end use the last effect, and zero stars show none. One and two stars
    // share an effect, and they alone have the sound.
    const int star = std::min(tank._battleStar, int(std::size(effects)));
    if (star <= 0) return;

    if (star <= 2) AudioControl::me->GoGUIAudio("jibanAwake");
    InstantiateEffect(effects[star - 1], 6, tank.object->Position(), tank.object);
}

void GameManager::CallTankLevelUpEffect(int _chKey)
{
    constexpr float shownFor = 6;
    for (const Ref<TankAI>& tank : list_inBattleTanks) {
        if (tank->chKey != _chKey) continue;

        InstantiateEffect("Effect/EF_buff_starUp", shownFor, tank->object->Position(), tank->object);
        // A second level-up within the six seconds replaces the old mark, so that two texts do not
        // lie on each other.
        if (tank->ts_levelUpMark) tank->ts_levelUpMark->Destroy();
        engine::Object& mark = ts_myStarMark->Copy(&*box_tankLevelMark);
        tank->ts_levelUpMark = mark;
        mark.SetAnchored(WorldToUIPosition(tank->object->Position()));
        mark.GetBelow<engine::Text>()->text = "L." + std::to_string(SaveManager::me->Get_ChKey_InBattleLevel(_chKey));
        mark.DestroyAfter(shownFor);
    }
}

// Hidden roles are in the list too but do not count.
int GameManager::InBattleTankCount() const
{
    return int(std::ranges::count_if(list_inBattleTanks, [](const Ref<TankAI>& tank) { return !tank->b_iAmHideTank; }));
}

}  // namespace MyGame
