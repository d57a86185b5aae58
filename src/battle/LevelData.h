#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/core/Component.h"

namespace MyGame {

enum class LevelMode : int;
class UI_TeamSetting;
struct LevelDataClass;

// Sets up the level that was chosen to play. A level id is a difficulty and a number, "1|40003": 40000 and the
// layer, counted from 0. Only the loop mode has levels: any other is logged as an error.
class LevelData : public engine::Component {
public:
    static engine::Ref<LevelData> me;

    // Tells SaveManager all about the chosen level: id, row, waves, rewards.
    void SetDataToSaveManager(LevelMode mode);
    static bool b_firstLevel;  // it was never won before
    static bool B_FirstLevel(const std::string& levelID);

    // The tables by layer.
    static const TableRef<LevelDataClass>& GetXunHuanDataObject();
    static const LevelDataClass& GetLevelData(int _dataLine, LevelMode mode);
    static int XunHuanDataLine(const std::string& levelID);
    static int ChosenLayer();

    // Maps are known by their type id, numbered by 100. See OnMaps for what belongs to one.
    static constexpr int firstMap = 40000, lastMap = 40900;
    static int MapTypeID();                // of the chosen level
    static int _GetModeMapcubePosition();  // of a mode that has its own; -1 when the level decides

    void SetLevelPlaneTexture(LevelMode mode);  // ground and objects of the level's map
    void XunHuanGoNextBattleNeedHideGUI();      // the controls that a battle needs

    // Lets the player look over a team, "season", before its mode starts; "Go" runs the action.
    static void BtnCreatTeamSettingPannel(const std::string& teamType, std::function<void()> action);
    static bool TeamSettingIsDoing();  // that panel is open

private:
    static engine::Ref<UI_TeamSetting> teamSetting;
    std::map<int, std::vector<ObjectRef>> levelObjects;  // by map type id
    std::vector<engine::Ref<engine::Object>> modeSeason_HideUI, battleNewLevel_ShowUI;

    void OnCreated() override;
    static const engine::Class<LevelData> listed;
};

}  // namespace MyGame
