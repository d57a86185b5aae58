/*
 * Turns the layer that the player chose into the data SaveManager holds for the battle, and
 * dresses the ground to match. SetDataToSaveManager copies the table row with its waves and
 * rewards; SetLevelPlaneTexture looks up the map again, sets its texture and switches on the
 * objects that OnCreated has sorted by map. Only XunHuan has a table here, while other modes take
 * a map from MapOfMode or leave an error in the log. The rest scales controls for the next battle
 * and opens the team panel.
 */
#include "battle/LevelData.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/OnMaps.h"
#include "content/BundleManager.h"
#include "data/Levels.h"
#include "economy/services/AttributionManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "progression/roles/UI_TeamSetting.h"
#include "rules/LoopLevels.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/widgets/AutoFlipScale.h"

namespace MyGame {

engine::Ref<LevelData> LevelData::me;
bool LevelData::b_firstLevel = false;
engine::Ref<UI_TeamSetting> LevelData::teamSetting;

const engine::Class<LevelData> LevelData::listed =
    engine::Class<LevelData>("LevelData")
        .Static("me", &LevelData::me)
        .Static("b_firstLevel", &LevelData::b_firstLevel)
        .Static("teamSetting", &LevelData::teamSetting)
        .Optional("modeSeason_HideUI", &LevelData::modeSeason_HideUI)
        .Optional("battleNewLevel_ShowUI", &LevelData::battleNewLevel_ShowUI);

void LevelData::OnCreated()
{
    me = *this;
    // An object may name several maps and is then listed under each of them.
    for (const engine::Ref<OnMaps>& only : object->GetAllBelow<OnMaps>(true))
        for (const int map : only->maps) levelObjects[map].push_back(only->object);
}

// ==== the level

static void LogUnknownMode() { engine::LogError("没有对该模式的数据处理"); }  // no data for this mode

// A negative choice counts as layer 0, so -1 never reaches the table as a line.
int LevelData::ChosenLayer() { return std::max(0, SaveManager::me->_xunhuanSelectBattleLine); }

// A reward cell is an item line and a count; equal cells add up.
static engine::OrderedMap<std::string, int> GetLevelItems(const LevelDataClass& row)
{
    engine::OrderedMap<std::string, int> items;
    // The key is the whole text of the cell. A cell with the parts 5 and 20 that occurs twice
    // gives 40 under one key, but the same item with another count has a different text and so an
    // entry of its own.
    for (const std::string& cell : SaveManager::me->GetLevelItemsData(row)) {
        const std::vector<int> parts = UIManager::StringToIntList(cell);
        // A malformed cell is logged and left out; the other rewards still count.
        if (parts.size() < 2)
            engine::LogError("Level表格里该掉落物品的格式填写有误");  // a reward cell of the level table is malformed
        else
            items[cell] += parts[1];
    }
    return items;
}

void LevelData::SetDataToSaveManager(LevelMode mode)
{
    // Another mode leaves everything in SaveManager as it was.
    if (mode != LevelMode::XunHuan) return LogUnknownMode();

    SaveManager& save = *SaveManager::me;
    const LevelDataClass& row = GetLevelData(ChosenLayer(), mode);
    save._getLevelID = Rules::LoopLevelID(ChosenLayer());
    AttributionManager::Attribution_XHLevelStart(save._getLevelID);
    save._difficult = 1;
    // The battle gets its own copy of the row, while row itself only refers into the table.
    save._getLevelData = std::make_shared<LevelDataClass>(row);
    save.getWave = UIManager::GetLevelWaveData(row.waveDataChild);
    save.getLevelItems = GetLevelItems(row);
    save.b_levelHavePerItem = false;
    save.levelMode = mode;
    // Needs the _getLevelID set above, not that of the level before.
    b_firstLevel = B_FirstLevel(save._getLevelID);

    engine::Log("levelID = " + save._getLevelID + " 层数是" + std::to_string(ChosenLayer()) +
                " 难度是1");  // layer, difficulty
    engine::Log("waveData = " + row.waveDataChild);
}

// First means not won yet, whatever the layer: layer 12 counts as first until it has been won.
bool LevelData::B_FirstLevel(const std::string& levelID) { return !SaveManager::B_IsWon(levelID); }

const TableRef<LevelDataClass>& LevelData::GetXunHuanDataObject() { return SaveManager::me->dataLevelXunHuan; }

const LevelDataClass& LevelData::GetLevelData(int _dataLine, LevelMode mode)
{
    // A wrong mode is only logged; the caller still gets the XunHuan row. The line is not checked
    // here, so it must exist in the table. The result refers into the table and is no copy.
    if (mode != LevelMode::XunHuan) LogUnknownMode();
    return GetXunHuanDataObject()[_dataLine];
}

// BtnGoBattle compares this with ChosenLayer to see whether the saved data still belong to the
// chosen layer.
int LevelData::XunHuanDataLine(const std::string& levelID) { return Rules::LayerOf(levelID); }

// ==== its map

// 0 for a mode that has none of its own.
static int MapOfMode(LevelMode mode)
{
    switch (mode) {
        case LevelMode::BossFight:
            return 30000;
        case LevelMode::Challenge:
            // The only map here that depends on the level, so _getLevelData must have been set
            // before.
            return SaveManager::me->_getLevelData->sceneID;
        case LevelMode::Season:
            return 50000;
        default:
            return 0;
    }
}

int LevelData::MapTypeID()
{
    const int ofMode = _GetModeMapcubePosition();
    // The loop mode comes back as -1 and takes its map from the table row of the chosen layer. So
    // does an unknown mode, after its error was logged.
    return ofMode > 0 ? ofMode : GetXunHuanDataObject()[ChosenLayer()].sceneID;
}

int LevelData::_GetModeMapcubePosition()
{
    const LevelMode mode = SaveManager::me->levelMode;
    // Only 0 goes on to the lines below, so a mode with a map returns here without an error.
    if (const int map = MapOfMode(mode)) return map;
    if (mode != LevelMode::XunHuan) LogUnknownMode();
    return -1;
}

void LevelData::SetLevelPlaneTexture(LevelMode mode)
{
    const ObjectRef plane = IdleModeManager::me->levelPlane;
    // Without a ground plane the objects of the maps stay as they are too.
    if (!plane) return;

    // Also those of this map, so that they begin anew.
    for (const auto& [map, objects] : levelObjects)
        for (const ObjectRef& ofMap : objects) ofMap->SetActive(false);

    // Goes by the mode handed in, not by the one saved in SaveManager as MapTypeID does.
    int map = mode == LevelMode::XunHuan ? GetLevelData(ChosenLayer(), mode).sceneID : MapOfMode(mode);
    // Reached by a mode without a map and by a row whose sceneID is 0, so there is always a number
    // for the texture's name.
    if (map == 0) map = firstMap;
    const std::string texture = "map_" + std::to_string(map);
    engine::Log("SaveManager.me._xunhuanSelectBattleLine = " + std::to_string(ChosenLayer()) + ", " + texture);
    plane->Get<engine::MeshRenderer>()->OwnMaterial().texture = UIManager::GetMap2D(texture);
    BundleManager::me->BreakAB_Path("battle_map", 0.5f);

    // Comes after all have been switched off, so an object shared with the last map is switched
    // off and on again. A map without objects switches nothing on.
    for (const ObjectRef& ofMap : levelObjects[map]) ofMap->SetActive(true);
}

// ==== controls

void LevelData::XunHuanGoNextBattleNeedHideGUI()
{
    // Hidden by a scale of 0, so the controls stay active.
    for (const ObjectRef& control : modeSeason_HideUI) control->SetLocalScale(engine::Vec3(0));
    for (const ObjectRef& control : battleNewLevel_ShowUI) {
        // A control at scale 1 is already shown and is passed over, layout included.
        if (control->LocalScale().x == 1) continue;
        control->SetLocalScale(engine::Vec3(1));
        // Setting the scale to 1 has overwritten what the layout had chosen for portrait or
        // landscape, so it is applied again.
        if (const engine::Ref<AutoFlipScale> layout = control->Get<AutoFlipScale>())
            layout->SetScale(UIManager::b_saveFlipIsPortrait);
    }
}

void LevelData::BtnCreatTeamSettingPannel(const std::string& teamType, std::function<void()> action)
{
    // Coming from the guide, the action runs at once and no panel opens. The flag is cleared while
    // it is read, so the next call shows the panel again.
    if (std::exchange(LobbyGuidePoint::b_frmGuideToSeason, false)) return action();

    const ObjectRef panel = UIManager::uiManager->CallOnceUI("M_TeamSetting");
    if (!panel) return;

    teamSetting = panel->Get<UI_TeamSetting>();
    teamSetting->ShowTeam(teamType);
    // The action is not run here but handed to the panel.
    teamSetting->ShowButtonAndInputAction(std::move(action));
}

// Also false before the panel has been opened for the first time.
bool LevelData::TeamSettingIsDoing() { return teamSetting && teamSetting->b_iAmOpen; }

}  // namespace MyGame
