#pragma once
#include <map>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class cRandomTalentSkill;

// The pick that each level of experience brings: one of three roles of the team rises by 2, 3 or 4 battle
// levels. The battle waits meanwhile.
class cSelectRandomUp : public engine::Component {
public:
    void ShowRoleUpSelect();
    void ClearMe();
    void ClearADCount() { ADCount = 0; }

    // One level for a role, bought from the level box. False: it has all already.
    bool LevelBoxSelectOne(int _chKey);

    std::vector<engine::Ref<engine::Object>> heads;  // the three offers
    engine::Ref<MyGame::cRandomTalentSkill> cRandomTalentSkill;

private:
    engine::Ref<engine::Button> btn_AD;  // draws again
    engine::Ref<engine::Text> tx_ADCount;
    int ADCount = 0;
    std::map<int, int> dic_chKey_getLevel;  // what each offer brings

    std::vector<int> GetWeightedRandomSelection(std::vector<int> lines, int count);
    void SetGetLevel(int _chKey, engine::Object& head, int i);
    void SelectOne(int _chKey);
    void ADClick();
    static int _GetZhanDouLi(int _chKey);
    void SetLevel(int _chKey, int _newLevel);

    static const engine::Class<cSelectRandomUp> listed;
};

}  // namespace MyGame
