#pragma once
#include <functional>
#include <string>
#include <vector>

#include "data/Levels.h"
#include "engine/core/Component.h"

namespace MyGame {

// Sets up the level that was chosen to play. A level id is a difficulty and a number, "1|40003": 40000 and the
// layer, counted from 0.
class LevelData : public engine::Component {
public:
    static engine::Ref<LevelData> me;

    // Tells SaveManager all about the chosen level: id, row, waves, rewards.
    void SetDataToSaveManager();
    static bool b_firstLevel;  // it was never won before

    // The tables by layer.
    static const TableRef<LevelDataClass>& GetXunHuanDataObject();
    static const LevelDataClass& GetLevelData();  // of the chosen layer
    static int XunHuanDataLine(const std::string& levelID);

    // Maps are numbered by 100 from 40000. Scene data gives one entry for each, or one for all.
    template <class Entry>
    static const Entry* OfMap(const std::vector<Entry>& entries, int _typeLevelID)
    {
        const size_t map = size_t(_typeLevelID - firstMap) / 100;
        if (entries.size() == 1) return &entries.front();
        return map < entries.size() ? &entries[map] : nullptr;
    }
    static constexpr int firstMap = 40000;

    void SetLevelPlaneTexture();            // ground and scenery of the level's map
    void XunHuanGoNextBattleNeedHideGUI();  // the controls that a battle needs

    // Lets the player look over a team, "season", before its mode starts; "Go" runs the action.
    static void BtnCreatTeamSettingPannel(const std::string& teamType, std::function<void()> action);

private:
    std::vector<engine::Ref<engine::Object>> levelObjects;  // the scenery of each map
    std::vector<engine::Ref<engine::Object>> modeSeason_HideUI, battleNewLevel_ShowUI;

    void OnCreated() override { me = *this; }
    static const engine::Class<LevelData> listed;
};

}  // namespace MyGame
