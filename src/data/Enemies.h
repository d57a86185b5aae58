#pragma once
#include "data/Common.h"

namespace MyGame {

NAMED_ENUM(EnemyType, NormalI, NormalII, NormalIII, JingYing, Boss, Summon, Fly, SuperBoss, BossDamageType);

// A kind of enemy, as the waves call it by its line.
struct EnemyDataClass {
    std::string name;
    std::string prefab;  // model, "Character/…"
    std::string tip;
    float _hp = 0;
    float _defenWL = 0;  // physical defence
    float _defenYS = 0;  // elemental defence
    float _range = 0;
    float _rateTime = 0;   // game seconds between two attacks
    float _moveSpeed = 0;  // the unit moves 1.5 times as fast
    int _skillID1 = 0;     // lines of DataEnemySkill; 0: none
    int _skillID2 = 0;
    int _skillID3 = 0;
    float _levelUpPer = 0;     // share that each enemy level adds to hit points and defences
    std::string bulletPrefab;  // "Bullet/…"; empty: it cannot hurt roles
    std::string icon;          // picture, "UIImage/monsterHead/…"
    std::string des;
    std::string awkHandbookLevel;  // unused
    EnemyType type{};
    bool isInHandBook = false;
};
TABLE_CLASSES(EnemyDataClass);

// Unused: loaded, but nothing reads its rows.
struct TuYangEnemysDataClass {
    std::string name;
    std::string tankIDs;
    int _tankLevel = 0;
};
TABLE_CLASSES(TuYangEnemysDataClass);

}  // namespace MyGame
