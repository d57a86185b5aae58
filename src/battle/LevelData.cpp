#include "battle/LevelData.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/text/Numbers.h"
#include "progression/roles/UI_TeamSetting.h"
#include "ui/UIManager.h"

namespace MyGame {

engine::Ref<LevelData> LevelData::me;
bool LevelData::b_firstLevel = false;

const engine::Class<LevelData> LevelData::listed =
    engine::Class<LevelData>("LevelData")
        .Static("me", &LevelData::me)
        .Static("b_firstLevel", &LevelData::b_firstLevel)
        .Optional("levelObjects", &LevelData::levelObjects)
        .Optional("modeSeason_HideUI", &LevelData::modeSeason_HideUI)
        .Optional("battleNewLevel_ShowUI", &LevelData::battleNewLevel_ShowUI);

static int ChosenLayer() { return std::max(0, SaveManager::me->_xunhuanSelectBattleLine); }

// A reward cell is an item line and a count; equal cells add up.
static engine::OrderedMap<std::string, int> GetLevelItems(const LevelDataClass& row)
{
    engine::OrderedMap<std::string, int> items;
    for (const std::string& cell : SaveManager::me->GetLevelItemsData(row)) {
        const std::vector<int> parts = UIManager::StringToIntList(cell);
        if (parts.size() < 2)
            engine::LogError("Level表格里该掉落物品的格式填写有误");
        else
            items[cell] += parts[1];
    }
    return items;
}

void LevelData::SetDataToSaveManager()
{
    SaveManager& save = *SaveManager::me;
    const LevelDataClass& row = GetLevelData();

    save._getLevelID = "1|" + std::to_string(SaveManager::_xunhuanTypeMinus + ChosenLayer());
    save._difficult = 1;
    save._getLevelData = row;
    save.getWave = UIManager::GetLevelWaveData(row.waveDataChild);
    save.getLevelItems = GetLevelItems(row);
    save.levelMode = LevelMode::XunHuan;
    b_firstLevel = !SaveManager::B_IsWon(save._getLevelID);

    engine::Log("levelID = " + save._getLevelID + " 层数是" + std::to_string(ChosenLayer()) + " 难度是1");
    engine::Log("waveData = " + row.waveDataChild);
}

const TableRef<LevelDataClass>& LevelData::GetXunHuanDataObject() { return SaveManager::me->dataLevelXunHuan; }

const LevelDataClass& LevelData::GetLevelData() { return GetXunHuanDataObject()[ChosenLayer()]; }

int LevelData::XunHuanDataLine(const std::string& levelID)
{
    return UIManager::StringToIntList(levelID).at(1) - SaveManager::_xunhuanTypeMinus;
}

void LevelData::SetLevelPlaneTexture()
{
    const ObjectRef plane = IdleModeManager::me->levelPlane;
    if (!plane) return;

    const int map = GetLevelData().sceneID;
    plane->Get<engine::MeshRenderer>()->OwnMaterial().texture = UIManager::GetMap2D("map_" + std::to_string(map));
    BundleManager::me->BreakAB_Path("battle_map", 0.5f);

    const ObjectRef* scenery = OfMap(levelObjects, map);
    for (const ObjectRef& other : levelObjects) other->SetActive(scenery && other == *scenery);
}

void LevelData::XunHuanGoNextBattleNeedHideGUI()
{
    for (const ObjectRef& control : modeSeason_HideUI) control->SetLocalScale(engine::Vec3(0));
    for (const ObjectRef& control : battleNewLevel_ShowUI) control->SetLocalScale(engine::Vec3(1));
}

void LevelData::BtnCreatTeamSettingPannel(const std::string& teamType, std::function<void()> action)
{
    const ObjectRef panel = UIManager::uiManager->CallOnceUI("M_TeamSetting");
    if (!panel) return;

    const engine::Ref<UI_TeamSetting> setting = panel->Get<UI_TeamSetting>();
    setting->ShowTeam(teamType);
    setting->ShowButtonAndInputAction(std::move(action));
}

}  // namespace MyGame
