#pragma once
#include <functional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Object.h"

// Plays the running game by a script, through the same pointer events as a finger. The README of this
// folder lists the commands.
namespace engine {

// Why a script stopped, told to its author.
struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Whether a player has it on the screen: a part of the UI, or something in the world.
bool IsSeen(const Object& object);

class Driver {
public:
    virtual ~Driver() = default;

    // Runs the lines one after another. False when one failed, or when the log got a warning or an error
    // that was not announced; the reason and its line went to stderr.
    bool Play(std::string_view script, const std::string& scriptName);

    // For the command `screen`.
    std::string pictureFolder;            // empty: no pictures, and so no contrasts
    std::set<std::string> wantedScreens;  // empty: all
    std::string texts;                    // what they said: the name of each, and lines with four blanks in front

    // For benchmarks: when set, it gets each frame to run, and can draw and time it.
    static inline std::function<void(const std::function<void()>& frame)> aroundFrame;

protected:
    // One command with what follows it on the line. A game adds its own here; false for an unknown one.
    virtual bool Do(std::string_view command, std::string_view rest);

    // ---- the steps that commands are made of. Points are canvas units from the middle of the screen.

    static void Frames(int count);  // of 1/60 real second, whatever the target rate
    static void Tap(Vec2 point);
    void Press(const Ref<Object>& object);  // taps its middle, once it answers a tap there
    static void Drag(Vec2 from, Vec2 to);

    // What a player could put a finger on: "name", "panel/name", "name[2]". None when it is not on screen.
    static Ref<Object> Visible(std::string_view name);
    static Ref<Object> Wanted(std::string_view name);  // the same, or an error
    virtual Vec2 PositionOf(const Object& object) const;
    std::string WhatCovers(const Object& object) const;  // empty when a finger would reach it

    // A listed field, "Class.field" or "Class.field[key]", or the text of a visible object.
    static std::string Read(std::string_view what);
    static void Write(std::string_view what, std::string_view value);

private:
    std::string scriptPlaying;
    std::set<std::string> flaws;  // each is told once

    void PlayFile(std::string_view name);
    void CheckScreen(std::string_view line);
};

}  // namespace engine
