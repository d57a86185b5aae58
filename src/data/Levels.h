#pragma once
#include "data/Texts.h"

namespace MyGame {

// A level of one mode; in the loop mode its line is the layer.
struct LevelDataClass {
    std::string name;           // unused
    int sceneID = 0;            // map layout and ground picture, "map_40000"
    bool reverse = false;       // unused
    bool chaterEnd = false;     // unused
    int _ticketNeed = 0;        // challenges: the kind of challenge
    std::string waveDataChild;  // its table of waves, "Loop/W00"
    std::string diff;           // "enemy level|added damage to the base"
    std::string item1;          // rewards; "0": none
    std::string item2;
    std::string item3;
    std::string item4;
    std::string item5;
    std::string barID;  // unused
    TableRef<DialogueDataClass> dialogueData;
};
TABLE_CLASSES(LevelDataClass);

// A group of enemies in one wave.
struct WaveChildDataClass {
    std::string name;
    int _wave = 0;         // 0 to 30
    float _delayTime = 0;  // real seconds until its first enemy
    int _routeID = 0;
    std::string _enemyLines;  // the kinds to draw from; one is drawn for the whole group
    float _hpUp = 0;          // share added to their hit points
    float _damageUp = 0;      // added to their damage to the base
    int _count = 0;
    float _gapTime = 0;        // game seconds between two enemies
    int _climboutRouteID = 0;  // point of the route onto which they drop from above; 0: they walk in
    int _newEnemyID = 0;       // unused
};
TABLE_CLASSES(WaveChildDataClass);

// A step of a reward track.
struct LevelStageRewardDataClass {
    std::string name;  // unused
    std::string tip;
    int _needStar = 0;          // what unlocks it, counted in the unit of its panel
    std::string previousLevel;  // stage boxes: the level that opens them, "1|40000"
    std::string item1;          // rewards; "0" or empty: none
    std::string item2;
    std::string item3;
    std::string item4;
    std::string item5;
};
TABLE_CLASSES(LevelStageRewardDataClass);

}  // namespace MyGame
