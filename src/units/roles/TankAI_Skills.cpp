// The three skills of a role: where they come from, what makes them come, what their effects do.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Weapons.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/ui/Slider.h"
#include "ui/UIManager.h"
#include "units/roles/PassiveModes.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- loading

engine::Routine TankAI::InitSkillTriggerDataIE()
{
    co_await engine::Until([this] { return bool(bullet); });  // skills fire it, too
    LoadSkills();
    ActiveAlwaysMeSkill();
}

void TankAI::LoadSkills()
{
    const SaveManager& save = *SaveManager::me;
    // Kept so that ReloadSkillsOfNewTier can tell whether the tier has changed since this load.
    skillTier = save.GetTransferStr(chKey);
    const std::vector<std::string> transfers = save.GetTansferList(chKey, *skillTier);
    const int own[] = {receivedTankData.trigger1_ID, receivedTankData.trigger2_ID, receivedTankData.trigger3_ID};

    for (size_t i = 0; i < slots.size(); ++i) {
        int line = own[i];
        // Transferred skills count only if there is one for every slot; otherwise the whole list
        // is ignored and the role keeps its own. GetDataSkillDataClass also overwrites line, so
        // the slot gets the number of the transferred skill and not own[i].
        const SkillTriggerDataClass& row =
            transfers.size() == slots.size() ? GetDataSkillDataClass(transfers[i], line) : save.dataSkillTriggerM[line];
        LoadSkill(slots[i], row, line);
    }

    if (transfers.size() == slots.size())
        engine::Log("transfer skills of role " + std::to_string(chKey) + ": " + transfers[0] + ", " + transfers[1] +
                    ", " + transfers[2]);

    weaAtkMode = save.dataWeaponM[_weaLine].atkMode;
    // The first slot that wants a slider decides; if none does, the type stays as it was.
    const auto withSlider = std::ranges::find(slots, true, &SkillSlot::needSlider);
    if (withSlider != slots.end()) SetZsSliderType(withSlider->triggerIs);
}

// A breakthrough in the lobby changes the skills of a role that already fights.
void TankAI::ReloadSkillsOfNewTier()
{
    // skillTier is empty until LoadSkills has run once, so an early call does nothing and leaves
    // the first load to InitSkillTriggerDataIE.
    if (skillTier && *skillTier != SaveManager::me->GetTransferStr(chKey)) LoadSkills();
}

// Gives two results: the row itself and, through line, its number in the table that FindSkill
// picked.
const SkillTriggerDataClass& TankAI::GetDataSkillDataClass(const std::string& trigger_ID, int& line)
{
    const auto& [table, found] = SaveManager::me->FindSkill(trigger_ID);
    line = found;
    return table[line];
}

void TankAI::LoadSkill(SkillSlot& slot, const SkillTriggerDataClass& row, int line)
{
    const auto effect = [](const std::string& name) { return UIManager::GetBattleEffectPrefab(name); };

    // The whole slot is assigned anew, so a field not named here, such as atkCout, returns to its
    // default and a reload starts the count afresh. The slot stays in its place, so readySkill may
    // go on pointing to it.
    slot = {._triggerID = line,
            .triggerIs = row.triggerIs,
            ._tiFloat = row._tiFloat,
            ._maxTime = GetEveryTime(row),
            ._atkCMax = GetMaxAtkCount(row),
            .target = row.target,
            .atkMode = row.atkMode,
            .passives = {{{row.pID1, row.pID1duration}, {row.pID2, row.pID2duration}, {row.pID3, row.pID3duration}}},
            .debuffObject = effect(row.debuffEffect),
            .debuff_life = row.debuff_life,
            .hitEffect = effect(row.hitEffect),
            .hitEf_life = row.hitEf_life,
            .readyEffect = effect(row.readyEffect),
            .readyEf_life = row.readyEf_life,
            .noAni = row.noAni,
            .needSlider = row.needSlider};
}

float TankAI::GetEveryTime(const SkillTriggerDataClass& data)
{
    return data.triggerIs == TriggerIs::timeEvery ? data._tiFloat : 0;
}

int TankAI::GetMaxAtkCount(const SkillTriggerDataClass& data)
{
    // The fraction is cut off, so 3.7 means every third attack.
    return data.triggerIs == TriggerIs::atkEvery ? int(data._tiFloat) : notCounted;
}

void TankAI::SetZsSliderType(TriggerIs triggerIs) { zsSliderTypeID = triggerIs; }

// A skill that is none of the first two is the third.
const TankAI::SkillSlot& TankAI::SlotOf(int triggerID) const
{
    for (const SkillSlot& slot : slots)
        if (slot._triggerID == triggerID) return slot;
    // An unknown ID ends here as well, and so would 0 for the plain attack if no slot had it;
    // GetTarget and GetAtkMode therefore check for 0 before they ask.
    return slots.back();
}

TriggerIs TankAI::GetTriggerIs(int triggerID) const { return SlotOf(triggerID).triggerIs; }

// ---- skills that come after so many attacks

void TankAI::StartCounting()
{
    for (SkillSlot& slot : slots) CompareCount(slot);
}

void TankAI::CompareCount(SkillSlot& slot)
{
    // With _atkCMax 3 the first two attacks only raise the count to 1 and 2; the third sets it
    // back to 0 and marks the slot as ready. A slot that isn't counted returns before the
    // increment.
    if (slot._atkCMax == notCounted || ++slot.atkCout < slot._atkCMax) return;
    slot.atkCout = 0;
    readySkill = &slot;
    b_countIsMaxCallSkill = true;
}

// During a burst no counted skill comes in between; it comes right after.
void TankAI::ResetATKCountNotActive()
{
    for (SkillSlot& slot : slots) {
        // With _atkCMax 5 the count is held at 3 or less, so at least two more attacks are needed
        // before the skill is due. If one had already become due, its mark is dropped and every
        // slot is set to that value. For uncounted slots the number has no effect.
        const int most = slot._atkCMax - 2;
        slot.atkCout = b_countIsMaxCallSkill ? most : std::min(slot.atkCout, most);
    }
    b_countIsMaxCallSkill = false;
}

// ---- skills that come along with every attack

bool TankAI::IsAtkAlwaysAtk() const
{
    return std::ranges::find(slots, TriggerIs::attackingAlwaysAtk, &SkillSlot::triggerIs) != slots.end();
}

void TankAI::SetAtkAlwaysAtk()
{
    // Call this only when IsAtkAlwaysAtk() is true, as the slot is taken to exist.
    const SkillSlot& slot = *std::ranges::find(slots, TriggerIs::attackingAlwaysAtk, &SkillSlot::triggerIs);
    // The skill strikes with the full base damage of the attack: GetAllDamage_B reads these two
    // fields, and SetOneBullet leaves them alone when its flag is true.
    b_damageWL = _damageWL;
    b_damageYS = _damageYS;
    SetOneBullet(slot, true);
    SetTargetAndShoot(slot._triggerID, ShotKind::attack);
    BackAtt();
}

void TankAI::SetAtkBuff()
{
    for (const SkillSlot& slot : slots) {
        if (slot._triggerID == 0 || slot.triggerIs != TriggerIs::attackingAlwaysBuff) continue;
        // The order matters: the passives set the values, the shot copies them into its bullets,
        // and BackAtt clears them so that they don't leak into the next skill or attack.
        SetOneBullet(slot, false);
        SetTargetAndShoot(slot._triggerID, ShotKind::alwaysBuff);
        BackAtt();
    }
}

// ---- skills that are always on: once, whenever the attributes were put together

void TankAI::ResetAlwaysMeSkill()
{
    // The old values go first; otherwise passives that add to a value would pile up with each
    // call.
    ResetBuffVuale();
    ActiveAlwaysMeSkill();
}

void TankAI::ActiveAlwaysMeSkill()
{
    // The slot is copied on purpose: the durations changed below belong to this use alone, and the
    // loaded slot keeps its own.
    for (SkillSlot slot : slots) {
        if (slot._triggerID == 0 || slot.triggerIs != TriggerIs::always) continue;
        for (PassiveUse& passive : slot.passives) passive.duration = forGood;
        SetOneBullet(slot, false);
        SetTargetAndShoot(slot._triggerID, ShotKind::alwaysOn);
        BackAtt();
    }
}

// ---- what a skill does to its shot

// Only a skill that rides on an attack keeps its damage.
void TankAI::SetOneBullet(const SkillSlot& slot, bool b_alwaysAtk)
{
    // The bases stay zero until SetAtkAlwaysAtk or other code fills them again.
    if (!b_alwaysAtk) b_damageWL = b_damageYS = 0;
    for (const PassiveUse& passive : slot.passives) SwitchPassvie(passive.pID, passive.duration);
}

void TankAI::SwitchPassvie(int pID, float duration)
{
    if (pID == 0) return;
    const PassiveSkillDataClass& row = SaveManager::me->dataPassiveSkillM[pID];
    const PassiveMode* mode = PassiveMode::Find(row._typeID);
    // A passive whose type has no mode is left out without a message.
    if (!mode) return;

    auto [value, count] = SaveManager::FromeStarSkillUp(row);
    const float skillDamage = _upSkillDmgPDZBF + _upSkillDmgP;
    // The absolute value makes this bonus push upward even for a negative value: with 0.2, 10
    // becomes 12 and -10 becomes -8. The next line works on that result and keeps its sign, so 12
    // with 0.5 becomes 18.
    if (row.b_getSkillDmg && skillDamage > 0) value += std::abs(value) * skillDamage;
    if (row.b_getSkillZY) value += value * _upSkillZY;
    // forGood is a marker and not a length; adding to it would turn it into an ordinary duration.
    if (duration != forGood) duration += _buff_addBuffDuration;
    mode->apply(*this, {value, count, duration});
}

void TankAI::BackAtt() { static_cast<OneShotValues&>(*this) = {}; }

void TankAI::ResetBuffVuale()
{
    // BackAtt clears just what holds for one shot; the two groups below outlast it and are reset
    // only here.
    BackAtt();
    static_cast<SkillValues&>(*this) = {};
    static_cast<OwnSkillValues&>(*this) = {};
}

// ---- the charge bar of a timed skill

void TankAI::ZsSliderTime(float _now, float _max)
{
    // The bar shows a share, so 3 of 12 seconds sets it to 0.25. A summoned unit never moves it.
    if (zsSliderTypeID == TriggerIs::timeEvery && zsSlider && !iAmSumon) zsSlider->SetValue(_now / _max);
}

}  // namespace MyGame
