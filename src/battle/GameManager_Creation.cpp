// New roles: which one comes, with how many stars, and how it gets onto its slot.
#include <algorithm>
#include <array>
#include <numeric>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "engine/core/Random.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

int GameManager::_GetRandomRoleKeyFrmTeam(int _outKey) const
{
    std::vector<int> candidates;
    for (const int line : TeamDataManager::me->dic_TeamDataOtherMode["season"])
        if (line != _outKey && !SaveManager::me->B_IsGroundTank(line)) candidates.push_back(line);

    return candidates.empty() ? -1 : candidates[engine::RandomInt(0, int(candidates.size()))];
}

bool GameManager::CreatNewRoleToPlace(int _tankLine) { return CreatOnFreeSlot(_tankLine, _RandomBattleStar()); }

bool GameManager::CreatNew2StarRoleToPlace(int _tankLine) { return CreatOnFreeSlot(_tankLine, 2); }

bool GameManager::CreatOnFreeSlot(int _tankLine, int _battleStar)
{
    const Ref<MapCube> slot = GetEmptyMapcube(_tankLine);
    if (!slot) {
        UIManager::uiManager->CallPrompt(LG::St("L_b_tip_zsnot"), Prompt::brief);
        engine::Log("没有可用MapCube");
        return false;
    }
    return CreatOneTank(_tankLine, *slot, _battleStar);
}

Ref<MapCube> GameManager::GetEmptyMapcube(int _tankLine) const
{
    const MapCubeParent& slots = *MapCubeParent::me;
    const bool b_bench = SaveManager::me->dataTankM[_tankLine].place == Place::Table;
    for (const Ref<MapCube>& slot :
         MapCubeParent::SlotsOf(b_bench ? *slots.tableMapCubeParent : *slots.groundMapCubeParent))
        if (slot->B_TankisNULL()) return slot;
    return nullptr;
}

// The further the battle, the more stars.
int GameManager::_RandomBattleStar()
{
    if (EnemyOpen::b_isFirstGuide) return 0;

    const float progress = EnemyOpen::me->WaveOverPercent();
    const float more = 0.05f * progress;
    const std::array<float, 5> weights =
        progress < 0.5f ? std::array{0.9f - more, 0.078f + more, 0.0165f, 0.0055f, 0.f}
                        : std::array{0.7f - more, 0.25f + 0.4f * more, 0.07f + 0.4f * more, 0.02f + 0.2f * more, 0.01f};

    float left = engine::RandomFloat(0, std::accumulate(weights.begin(), weights.end(), 0.f));
    for (int star = 0; star < int(weights.size()); ++star)
        if ((left -= weights[star]) <= 0) return star;
    return 0;
}

// The slot is taken at once, so that nobody else gets it while the role makes itself ready.
bool GameManager::CreatOneTank(int _tankLine, MapCube& slot, int _battleStar)
{
    const TankDataClass& row = SaveManager::me->dataTankM[_tankLine];
    const ObjectRef model = UIManager::GetRolePrefab(row.prefabCath);
    if (!model) return false;

    TankAI& tank = *model->CopyAt(slot.object->Position()).Get<TankAI>();
    UIManager::RereshMeshShader_FixOutLine_NoShared(tank.object);

    tank.receivedTankData = row;
    tank.chKey = tank._myLine = _tankLine;
    tank.myjob = row.job;
    tank.myPlace = row.place;
    tank.b_iAmHideTank = true;
    slot.SetTank(tank);
    tank.GetSetAtt();

    StartRoutine(CreatOneTankIE(tank, _battleStar));
    return true;
}

engine::Routine GameManager::CreatOneTankIE(Ref<TankAI> tank, int _battleStar)
{
    // Unseen until it is ready to jump in.
    const engine::Vec3 scale = tank->object->LocalScale();
    tank->object->SetLocalScale(engine::Vec3(0));
    co_await engine::Seconds(0.1f);
    if (!tank) co_return;

    tank->object->SetLocalScale(scale);
    tank->myMapCube->BuildTank();
    tank->SetBattleStar(_battleStar);
    ShowAllRoleCanMergeMark();
    ShowBattleStarEffect(*tank);
}

void GameManager::ShowBattleStarEffect(const TankAI& tank)
{
    static constexpr const char* effects[] = {"Effect/EF_buff_tiSheng", "Effect/EF_buff_tiSheng",
                                              "Effect/EF_buff_tiSheng3", "Effect/EF_buff_tiSheng4",
                                              "Effect/EF_buff_tiSheng5"};
    const int star = std::min(tank._battleStar, int(std::size(effects)));
    if (star <= 0) return;

    if (star <= 2) AudioControl::me->GoGUIAudio("jibanAwake");
    InstantiateEffect(effects[star - 1], 6, tank.object->Position());
}

void GameManager::CallTankLevelUpEffect(int _chKey)
{
    constexpr float shownFor = 6;
    for (const Ref<TankAI>& tank : list_inBattleTanks) {
        if (tank->chKey != _chKey) continue;

        InstantiateEffect("Effect/EF_buff_starUp", shownFor, tank->object->Position(), tank->object);
        engine::Object& mark = ts_myStarMark->Copy(&*box_tankLevelMark);
        mark.SetAnchored(WorldToUIPosition(tank->object->Position()));
        mark.GetBelow<engine::Text>()->text = "L." + std::to_string(SaveManager::me->Get_ChKey_InBattleLevel(_chKey));
        mark.DestroyAfter(shownFor);
    }
}

int GameManager::InBattleTankCount() const
{
    return int(std::ranges::count_if(list_inBattleTanks, [](const Ref<TankAI>& tank) { return !tank->b_iAmHideTank; }));
}

}  // namespace MyGame
