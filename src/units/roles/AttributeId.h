#pragma once

// The attributes of a role, as the tables of talents and traits number them.
namespace MyGame::AttributeId {

enum OfBoth { hitPoints, damage, defence, attackSpeed, range, crit, critDamage, blastRange = 14 };
enum OfTalents { recovery = 8, skillDamage = 23, damageFromHitPoints = 29, moreAttackers = 51 };
enum OfTraits {
    traitSkillDamage = 8,
    traitMoreAttackers = 10,
    traitTalentLevels = 15,  // one for each of the three slots
    traitSkillsSooner = 24,
    breakBlock = 26,
};

}  // namespace MyGame::AttributeId

// What holds for all roles of a battle, by its names in GameManager::dic_foreverAtt_Float.
namespace MyGame::ForAll {

constexpr const char *hitPoints = "hpUP", *damage = "damage", *defence = "defen", *attackSpeed = "rateTimeP",
                     *crit = "crit", *critDamage = "critDamageP", *skillDamage = "skillDamage",
                     *damageTaken = "offsetDefen", *recovery = "hpRecover";

}  // namespace MyGame::ForAll
