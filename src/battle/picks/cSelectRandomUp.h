#pragma once
#include <array>
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class cRandomTalentSkill;

// The pick that each level of experience brings: one of three roles of the team rises by 2, 3 or 4 battle
// levels. The battle waits meanwhile.
class cSelectRandomUp : public engine::Component {
public:
    void ShowRoleUpSelect();
    void ClearMe();
    void ClearADCount() { ADCount = 0; }

    void LevelBoxSelectOne(int _chKey);  // a bought level

    // The next draw. Lines that were offered often come less often, above all at the same place.
    static std::vector<int> GetWeightedRandomSelection(std::vector<int> lines, int count);
    static bool B_CanCallRandomSkill(int _newLevel, int _oldLevel);  // the rise brings a talent
    static bool B_BattleLevelIsMax(int _chKey);

    std::vector<engine::Ref<engine::Object>> heads;  // the three offers
    engine::Ref<MyGame::cRandomTalentSkill> cRandomTalentSkill;

private:
    engine::Ref<engine::Button> btn_AD;  // draws again
    engine::Ref<engine::Text> tx_ADCount;
    int ADCount = 0;

    void ShowOffer(engine::Object& head, int _chKey, int _addLevel);
    void SelectOne(int _chKey, int _addLevel);
    void AddLevel(int _chKey, int _addLevel);
    static int _GetZhanDouLi(int _chKey);

    static const engine::Class<cSelectRandomUp> listed;
};

// The button on both picks that draws anew for a watched ad, three times in a battle.
void ShowRedrawButton(engine::Component& panel, engine::Button& button, engine::Text& tx_count, int& count,
                      std::function<void()> drawAgain);

}  // namespace MyGame
