#pragma once
#include <map>
#include <string>

#include "data/DataTable.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class EnemyAI;
struct WaveChildDataClass;

// Sends the enemies of a level: 31 waves, 0 to 30, one after the other. A wave is over when all it sent are
// dead, and those that they called too; the next one starts at once.
class EnemyOpen : public engine::Component {
public:
    static engine::Ref<EnemyOpen> me;

    static constexpr int _waveMax = 30;  // the last wave
    static constexpr int waveCount = _waveMax + 1;

    int _waveNow = 0;
    int _waveOver = 0;  // waves that were fought to their end
    int _nowtimer = 0;  // whole game seconds since the wave began
    static bool b_isVictory;
    float WaveOverPercent() const { return float(_waveOver) / waveCount; }
    bool DoingMaxWave() const { return _waveOver > 28; }  // kills bring nothing any more
    bool B_AllWavesOver() const { return _waveOver == waveCount; }
    void XunHuanVictory();  // some seconds later, unless the battle ends sooner

    // ---- starting

    void InitMe();         // AwakeReSet, as soon as the field is set up
    void AwakeReSet();     // shows the chosen level and starts its waves
    void BtnToNextWave();  // "GO!!", then the level from its first wave
    void StopIEnumerator() { StopAllRoutines(); }

    // ---- enemies report

    static int _enemyLife;                               // alive now, also those that were called by others
    void MinusNowWaveEnemyCount() { --_NeedDeadEnmey; }  // one that was not called by others has died
    void IsBossTime(bool isBoss);
    bool b_enemyDeadIsQuickly = false;  // the first of some group has died within twelve game seconds
    void AddInAllEnemysList(EnemyAI& enemy);
    static engine::Callback<int> Action_EnemyMet;  // its line; for each one that comes

    // The model of an enemy, ready for the pool. None when there is no such model.
    ObjectRef GetEnemyPrefab(int _enemyLine);

    // ---- help for new players

    static bool b_isFirstGuide;       // the first battle is being taught, see FirstStageGuide
    static bool b_isHandGuideActive;  // it is the first level

private:
    int _NeedDeadEnmey = 0;      // enemies of this wave that are still to die
    int _creatEnmeyIECount = 0;  // groups that are still coming
    bool b_isBossTime = false;
    bool b_init = false;  // it was reset at least once
    float _timr = 0;      // of the running second
    int _xh_nowLine = 0;  // the layer
    TableRef<WaveChildDataClass> waveData;
    std::map<int, ObjectRef> emeyLine_emeyCach;  // models by enemy line
    engine::RoutineHandle co_init;

    void OnCreated() override;
    void OnFrame() override;

    // ---- starting
    engine::Routine InitMeIE();
    void SetPrefabPool(const std::string& _enemyLines);
    static void CheckFirstGuide();
    static void ShowWaveTip();
    void SetToNextWave();
    engine::Routine NextLevelIE();
    void GoNextLevel();

    // ---- the waves
    engine::Routine OpenEnemy();
    std::vector<WaveChildDataClass> GetWaveChilds() const;
    engine::Routine CreatEnemyPrefab(WaveChildDataClass group);
    bool CreatOneEnemy(const WaveChildDataClass& group, int _enemyLine, bool b_first);  // false: none came
    std::vector<float> DiffLevelData() const;
    void ResetWaveText() const;

    // ---- their end
    bool B_VictoryCheck();

    static const engine::Class<EnemyOpen> listed;
};

}  // namespace MyGame
