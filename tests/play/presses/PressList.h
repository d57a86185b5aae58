#pragma once
#include <string>

#include "kept_list.h"

// The list is written by many copies of the process, one after another. These marks stay in it until it is complete.
namespace PressList {

constexpr char panelMark = '\1';    // before the name of the panel that a way leads to
constexpr char contentMark = '\2';  // around what a panel shows when a press opens it

// What a panel shows is told by its own ways only, and there once.
std::string WithoutRepeats(const std::string& list);

// What panels show otherwise to somebody who has been to all the others before.
std::string AfterTheOthers(const std::string& list, const std::string& later);

// "btn_tech > Image/btn_help" to what stands behind it, piece by piece.
KeptLines ReadLines(const std::string& list);

}  // namespace PressList
