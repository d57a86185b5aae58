// Buffs that grow in steps: stacks by time, and layers for kills.
#include <algorithm>

#include "battle/GameManager.h"
#include "engine/core/Random.h"
#include "units/Seconds.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- stacks of damage or critical chance

void TankAI::Buff_EveryTimeLayerUp()
{
    // The clock runs only while one of the two shots is on, and it keeps its value in between.
    if (!b_speedShotTrue && !b_critShotTrue) return;
    buff_speedShot_Time += realStep;
    if (buff_speedShot_Time <= 2) return;
    buff_speedShot_Time = 0;
    // With an enemy in range one layer is won. Without one, a negative buff_speedShot_MinusLayer
    // takes that many layers away.
    SetEveryTimeLayer(B_HaveEnemyInMyRange() ? 1 : buff_speedShot_MinusLayer);
}

// No change is one more, too.
void TankAI::SetEveryTimeLayer(int layer)
{
    constexpr int most = 20;
    const int before = buff_speedShot_Layer;
    // Losses can be of any size but stop at 0: 3 layers and -5 give 0. A gain is one layer,
    // whatever the number passed in, and stops at 20.
    SetLayers(layer < 0 ? std::max(before + layer, 0) : std::min(before + 1, most));
}

// Moves the bonus by the difference alone: from 3 to 5 layers at 0.05 each adds 0.1. With both
// shots on, only _upDamageP changes. The flags must stay as they are while layers are held, or the
// bonus is taken from the wrong field.
void TankAI::SetLayers(int layers)
{
    (b_speedShotTrue ? _upDamageP : _crit_Get) += buff_speedShot_Per * float(layers - buff_speedShot_Layer);
    // Stored last, since the difference above needs the old count.
    buff_speedShot_Layer = layers;
}

// ---- layers for kills

constexpr float killBuffLasts = 23;

struct TankAI::KillBuff {
    const char* name;
    int TankAI::*layers;
    Layer spent;
    float TankAI::*field;
    bool b_realSeconds;
    const char* term;
    const char* effect;
};

void TankAI::DeadSetTankSkill()
{
    ToTaunt();  // it has a hand free
    TalentBuffSkill_JiFZT();
    TalentBuffSkill_HuiMZT();
    Call_LayerBuff_TowAtk();
    Call_LayerBuff_BuffDurationUP();
}

void TankAI::TalentBuffSkill_JiFZT()
{
    if (_talentBuff_JiFZT > 0) Call_LayerBuff_Rate(_talentBuff_JiFZT, killBuffLasts);
}

void TankAI::TalentBuffSkill_HuiMZT()
{
    if (_talentBuff_HuiMZT > 0) Call_LayerBuff_Crit(_talentBuff_HuiMZT, killBuffLasts);
}

void TankAI::Call_LayerBuff_Rate(float _float, float duration)
{
    // Static, because the delayed call in Call_LayerBuff keeps a reference to it after this method
    // has returned.
    static const KillBuff faster{.name = "LayerBuff_Rate",
                                 .layers = &TankAI::_jiFZTLayer,
                                 .spent = speedLayer,
                                 .field = &TankAI::_upRatetimeP,
                                 .term = "L_b_gongsu",
                                 .effect = "Effect_EF_buff_jifengZT"};
    Call_LayerBuff(faster, _float, duration);
}

void TankAI::Call_LayerBuff_Crit(float _float, float duration)
{
    static const KillBuff moreCrits{.name = "LayerBuff_Crit",
                                    .layers = &TankAI::_huiMZTLayer,
                                    .spent = critLayer,
                                    .field = &TankAI::_crit,
                                    .b_realSeconds = true,
                                    .term = "L_b_baojilv",
                                    .effect = "Effect_EF_buff_huimieZT"};
    Call_LayerBuff(moreCrits, _float, duration);
}

void TankAI::Call_LayerBuff(const KillBuff& kind, float _float, float duration)
{
    // Takes three layers, and a buff that is still running is not started again.
    if (this->*kind.layers <= 2 || BuffListHaveThis(kind.name)) return;
    Delay(realSecond, [this, &kind, _float, duration] {
        // If the start fails, the layers are kept and nothing is shown.
        if (!StartBuff({.name = kind.name, .field = kind.field, .amount = _float, .b_realSeconds = kind.b_realSeconds},
                       duration))
            return;
        RemoveBuffLayer(kind.spent);
        TextAniTalent(kind.term);
        CreatEffect(kind.effect, kind.b_realSeconds ? duration : duration * GameManager::realPerGame, *object);
    });
}

void TankAI::Call_LayerBuff_TowAtk()
{
    if (_talentBuff_erLianZJ <= 0 || _erLianZLayer < 2) return;
    _heapErLianZJInt += int(_talentBuff_erLianZJ * 1000);
    // The chance heaps up over kills: at 0.25 the heap is 250, 500, 750, and the fourth kill is
    // certain.
    if (engine::RandomInt(1, 1000) + _heapErLianZJInt < 1000) return;
    _heapErLianZJInt = 0;
    AgainAtk("L_b_erlianji", 0.2f);
}

void TankAI::Call_LayerBuff_BuffDurationUP()
{
    if (buff_durationUP_per > 0) _layerUpBuffDuration = buff_durationUP_per * float(_buffDurationLayer);
}

// How much longer a buff lasts that starts now. All that start at about the same time share one layer.
float TankAI::Clear_LayerBuff_BuffDurationUP()
{
    if (_layerUpBuffDuration <= 0) return 1;
    if (!b_spendsLayer) {
        b_spendsLayer = true;
        Delay(0.2f, [this] {
            RemoveBuffLayer(durationLayer);
            _layerUpBuffDuration = 0;
            b_spendsLayer = false;
        });
    }
    // At 0.1 for each of 3 layers this gives 1.3 times the duration.
    return 1 + _layerUpBuffDuration;
}

}  // namespace MyGame
