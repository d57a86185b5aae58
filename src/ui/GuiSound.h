/*
 * Ties each name to the fixed number of its sound file; the numbers have gaps, so every value is
 * written out and adding a name shifts no other.
 */
#pragma once

namespace MyGame {

// The numbered interface sounds: `lift` is gui25_lift.txt of assets/sounds.
enum class GuiSound {
    wait = 0,
    reward = 1,
    panelUp = 3,
    page = 4,
    open = 5,
    fly = 7,
    breakthrough = 8,
    claim = 9,
    cleared = 12,
    target = 13,
    awaken = 14,
    talent = 17,
    cardCrack = 18,
    cardCrackBest = 19,
    card = 21,
    rolling = 22,
    cardGood = 24,
    lift = 25,
    putBack = 27,
    book = 29,
    node = 32,
    wave = 33,
    start = 34,
    barFull = 35,
    move = 36,
    newRole = 38,
    mine = 40,
    bounce = 41,
};

}  // namespace MyGame
