#pragma once
#include "data/Texts.h"

namespace MyGame {

NAMED_ENUM(TaskType, assignLevelOver, typeLevelOver, getAutoTimeGold, buyTiLi, loginGame, buyRoleGacha, buyTalentGacha,
           roleUpLevelCount, talentUpLevelCount, ADCount, purchaseCount);

// A task: so many events of one kind.
struct TaskDataClass {
    std::string name;
    std::string tip;
    std::string des;  // [f1] stands for the count
    std::string tip_des;
    TaskType type{};
    std::string id;  // which event of this kind counts
    int _needCoun = 0;
    std::string factorID;  // unused
    std::string item1;     // rewards
    std::string item2;
    std::string item3;
    int _star = 0;                             // unused
    std::string story;                         // unused
    TableRef<DialogueDataClass> dialogueData;  // unused
    int _guideID = 0;                          // unused
};
TABLE_CLASSES(TaskDataClass);

}  // namespace MyGame
