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
