#pragma once
#include <string>

#include "data/DataTable.h"
#include "engine/core/Enum.h"

// What several row types share, and how all of them write their cells:
// - `tip` and `tip_des` are the designers' own notes; players never see them.
// - `name`, `des`, `description` and the like hold keys of the terms in the player's language.
// - A list separates its entries by "|", a pair its halves by "=".
// - A reward is an item line, "|" and a count: "20|50".
// - A model, bullet, effect or picture is a folder word and a name: "Character/Gunner". "0" means none.
// - Fields marked "unused" are columns that the designers keep and no code reads.
namespace MyGame {

// Roles and talents go up to grade 4: read their quality as a number.
NAMED_ENUM(Quality, Q0, Q1, Q2);
NAMED_ENUM(ItemQuality, Q0, Q1, Q2);

NAMED_ENUM(Target, firstEnemy, longDisEnemy, nearDisEnemy, me, partnerMinHp, weaponTarget, partnerAllGround,
           randomOneEnemy, longDisInBattleEnemy, allEnemys);
NAMED_ENUM(AttackMode, one, myRange, targetRange, inLine, sectorRange, allPartner, weaponMode, pingPong, allEnemys);

// How an attribute's value is written: as a percentage (0.1 is "10%") or as it is.
NAMED_ENUM(DesType, isPer, isInt, isNotPer);

}  // namespace MyGame
