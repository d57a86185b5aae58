/*
 * Plays a script line by line against the running game and judges whether it went well. Play
 * splits off the command word and hands the rest to Do, which turns it into steps: running frames,
 * feeding touches and text, or reading and writing listed fields. Names become objects through a
 * search of the visible tree, and objects become points for the finger. A step that cannot be done
 * throws, and Play reports it and ends the script. Flaws of a screen are gathered instead and
 * count when the outermost script returns.
 */
#include "engine/drive/Driver.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <regex>

#include "engine/assets/AssetKinds.h"
#include "engine/core/Class.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"
#include "engine/drive/Legibility.h"
#include "engine/drive/Reading.h"
#include "engine/drive/Troubles.h"
#include "engine/storage/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"

namespace engine {

constexpr double frameLength = 1 / 60.0;
constexpr float patience = 60;  // real seconds that `until` and `gone` wait by default

// Takes the first word off a line.
static std::string_view Word(std::string_view& line)
{
    line = Trimmed(line);
    const size_t end = std::min(line.find(' '), line.size());
    const std::string_view word = line.substr(0, end);
    line = Trimmed(line.substr(end));
    return word;
}

static float Number(std::string_view text, float otherwise)
{
    float number = otherwise;
    if (!text.empty() && !ReadNumber(text, number)) throw ScriptError("\"" + std::string(text) + "\" is no number");
    return number;
}

bool Driver::Play(std::string_view script, const std::string& scriptName)
{
    // PlayFile looks for scripts next to this one, so the name is kept during the run and the
    // outer one is put back afterwards.
    const std::string outerScript = std::exchange(scriptPlaying, scriptName);
    int number = 0;
    bool b_passed = true;
    const auto fail = [&](const std::string& why) {
        std::fprintf(stderr, "%s:%d: %s\n", scriptName.c_str(), number, why.c_str());
        b_passed = false;
    };
    // Trouble in the log fails the script but lets it go on, and only the first is told. The
    // listener refers to local variables, so it must be taken off before Play returns.
    const int listener = ListenToLog([&](LogKind kind, const std::string& line) {
        if (b_passed && Troubles::IsUnannounced(kind, line)) fail("unannounced trouble in the log: " + line);
    });

    try {
        while (!script.empty()) {
            ++number;
            std::string_view line = script.substr(0, script.find('\n'));
            script.remove_prefix(std::min(line.size() + 1, script.size()));
            const std::string_view command = Word(line);
            if (command.empty() || command.starts_with('#')) continue;
            if (!Do(command, line)) throw ScriptError("there is no command \"" + std::string(command) + "\"");
        }
    } catch (const std::exception& error) {
        fail(error.what());
    }
    StopListeningToLog(listener);
    scriptPlaying = outerScript;
    // A nested script passes in spite of flaws on its screens, so that the outer one plays on; the
    // outermost, with no outer name, fails if there was any flaw.
    return b_passed && (flaws.empty() || !outerScript.empty());
}

// ---- the commands

static void WaitWhile(std::string_view rest, bool b_visible, Ref<Object> (*visible)(std::string_view),
                      void (*frames)(int))
{
    const std::string name(Word(rest));
    // The look comes before the count, so what already holds passes without running a frame. The
    // default of 60 seconds allows about 3600 frames; 0 allows a single look.
    for (int left = int(Number(rest, patience) / frameLength); bool(visible(name)) == b_visible; frames(1))
        if (left-- <= 0) throw ScriptError(name + (b_visible ? " is still there" : " did not appear"));
}

// What is gone may have been destroyed, so all that can be asked is whether there ever was such a thing.
static void RequireKnownNames(std::string_view path)
{
    // `gone` would pass at once on a misspelt name, since that is not visible either. From
    // "menu/close[2]" the number is cut off, then "menu" and "close" are each looked up.
    path = path.substr(0, path.find('['));
    while (!path.empty()) {
        const std::string_view name = path.substr(0, path.find('/'));
        if (!Name::WasUsed(name)) throw ScriptError("nothing has ever been called " + std::string(name));
        path.remove_prefix(std::min(name.size() + 1, path.size()));
    }
}

static void Expect(std::string_view rest, std::string (*read)(std::string_view))
{
    const size_t at = rest.find_first_of("=<>!");
    if (at == rest.npos) throw ScriptError("expect needs =, !=, < or >");
    const bool b_not = rest[at] == '!';
    const char sign = rest[at];
    const std::string is(Trimmed(read(Trimmed(rest.substr(0, at)))));
    const std::string_view wanted = Trimmed(rest.substr(at + (b_not ? 2 : 1)));

    double isNumber = 0, wantedNumber = 0;
    const bool b_numbers = ReadNumber(is, isNumber) && ReadNumber(wanted, wantedNumber);
    // Two numbers are compared by value; if either side is no number, both are compared as text. 9
    // is below 10 as a number, but "9" would come after "10" as text.
    const int order = b_numbers ? (isNumber > wantedNumber) - (isNumber < wantedNumber) : is.compare(wanted);
    const bool b_holds = sign == '=' ? order == 0 : b_not ? order != 0 : sign == '<' ? order < 0 : order > 0;
    if (!b_holds) throw ScriptError("it is \"" + is + "\"");
}

void Driver::PlayFile(std::string_view name)
{
    // From "tests/all.txt", the name "shop.txt" leads to "tests/shop.txt". That path becomes the
    // name of the nested script, so scripts it plays are looked for from there.
    const std::string path = std::filesystem::path(scriptPlaying).replace_filename(name).lexically_normal();
    const std::optional<std::string> script = Files::Read(path);
    if (!script) throw ScriptError("there is no script " + path);
    if (!Play(*script, path)) throw ScriptError(path + " failed");
}

static std::string ListTexts(bool b_onlyFixed)
{
    // Running times such as 1:02:03 would make the lists differ from run to run, so they become
    // h:mm:ss; a shorter 12:34 stays as it is.
    static const std::regex countdown(R"(\d+:\d\d:\d\d)");
    std::string list;
    for (const std::string& text : ReadScreen(b_onlyFixed))
        list += "    " + std::regex_replace(std::string(Trimmed(text)), countdown, "h:mm:ss") + '\n';
    return list;
}

void Driver::CheckScreen(std::string_view line)
{
    const std::string name(Word(line));
    // From "home 2 chance" the name is home, the wait 2 seconds, and only fixed texts are listed.
    // Without a number the wait is 0.75 seconds, about 45 frames.
    const bool b_chance = line.ends_with("chance");
    if (b_chance) line = Trimmed(line.substr(0, line.rfind("chance")));
    Frames(int(Number(line, 0.75f) / frameLength));
    // The frames have run by now, so leaving a screen out does not alter the timing for the
    // commands that follow.
    if (!wantedScreens.empty() && !wantedScreens.contains(name)) return;

    texts += name + '\n' + ListTexts(b_chance);
    std::vector<Legibility::Flaw> found = Legibility::OfLayout();
    if (!pictureFolder.empty()) {
        if (!Display::IsOpen()) throw ScriptError("no picture could be taken");
        const Texture seen = Display::Picture();
        std::ofstream file(pictureFolder + "/" + name + ".png", std::ios::binary);
        if (!(file << EncodePng(seen))) throw ScriptError("cannot write the picture of " + name);
        std::ranges::move(Legibility::OfContrast(seen), std::back_inserter(found));
    }
    // A flaw is known by its path and kind without the text, so one that recurs on later screens
    // is told once. It does not stop the script.
    for (const auto& [path, what, text] : found)
        if (flaws.insert(path + what).second)
            std::fprintf(stderr, "%s: %s: %s: \"%s\"\n", name.c_str(), path.c_str(), what.c_str(), text.c_str());
}

static bool IsNamed(const Object& object, std::string_view path);

static Ref<Object> FindHidden(const std::vector<Object*>& objects, std::string_view path)
{
    for (Object* object : objects) {
        // The object must itself be switched off. One that is on beneath a parent that is off does
        // not count, though its children are still searched.
        if (!object->IsActiveSelf() && IsNamed(*object, path)) return *object;
        if (Ref<Object> found = FindHidden(object->Children(), path)) return found;
    }
    return nullptr;
}

bool Driver::Do(std::string_view command, std::string_view rest)
{
    if (command == "wait") {
        // Adding a half rounds to the nearest frame: 0.1 seconds give 6 frames even if the
        // division comes out slightly below 6.
        Frames(int(Number(rest, 0) / frameLength + 0.5));
    } else if (command == "until") {
        WaitWhile(rest, false, Visible, Frames);
    } else if (command == "gone") {
        RequireKnownNames(rest.substr(0, rest.find(' ')));
        WaitWhile(rest, true, Visible, Frames);
    } else if (command == "trouble") {
        if (rest.empty()) throw ScriptError("trouble wants a part of the line");
        Troubles::Announce(std::string(rest));
    } else if (command == "press") {
        const Ref<Object> object = Wanted(rest);
        if (const std::string above = WhatCovers(*object); !above.empty()) throw ScriptError(above + " lies on top");
        Press(object);
    } else if (command == "drag") {
        const Vec2 from = PositionOf(*Wanted(Word(rest)));
        Drag(from, PositionOf(*Wanted(rest)));
    } else if (command == "tap") {
        const float x = Number(Word(rest), 0);
        Tap({x, Number(rest, 0)});
    } else if (command == "type") {
        const Ref<InputField> field = Wanted(Word(rest))->GetBelow<InputField>();
        if (!field) throw ScriptError("nothing can be typed there");
        Tap(PositionOf(*field->object));
        Input::FeedText(std::string(rest));
        Frames(1);
        Input::FeedKey(TextKey::enter);
        Frames(1);
    } else if (command == "read" || command == "get") {
        std::printf("%s\n", Read(rest).c_str());
    } else if (command == "set") {
        const std::string_view field = Word(rest);
        Write(field, rest);
    } else if (command == "expect") {
        Expect(rest, Read);
    } else if (command == "shot") {
        if (!Display::Shot(std::string(rest))) throw ScriptError("no picture could be taken");
    } else if (command == "screen") {
        CheckScreen(rest);
    } else if (command == "play") {
        PlayFile(rest);
    } else if (command == "show") {
        const Ref<Object> hidden = FindHidden(World::Roots(), rest);
        if (!hidden) throw ScriptError("nothing that is switched off is called " + std::string(rest));
        hidden->SetActive(true);
    } else {
        return false;
    }
    return true;
}

// ---- fingers

void Driver::Frames(int count)
{
    const auto frame = [] { World::Frame(frameLength); };
    for (; count > 0; --count) aroundFrame ? aroundFrame(frame) : frame();
}

void Driver::Tap(Vec2 point)
{
    Input::Feed(0, TouchPhase::began, point);
    Frames(2);
    Input::Feed(0, TouchPhase::ended, point);
    Frames(2);
}

void Driver::Press(const Ref<Object>& object)
{
    // The position is asked for anew before each frame and once more for the tap, since the object
    // may still be moving.
    for (int left = int(patience / frameLength); !Pointer::Answers(PositionOf(*object)); Frames(1))
        if (left-- <= 0) throw ScriptError(object->GetName() + " does not answer");
    Tap(PositionOf(*object));
}

void Driver::Drag(Vec2 from, Vec2 to)
{
    constexpr int steps = 12;
    Input::Feed(0, TouchPhase::began, from);
    Frames(2);
    for (int i = 1; i <= steps; ++i) {
        // Going from x 0 to 120 the finger visits 10, 20 and so on; step 12 lands on the target
        // itself, so it is lifted where it last moved.
        Input::Feed(0, TouchPhase::moved, glm::mix(from, to, float(i) / steps));
        Frames(1);
    }
    Input::Feed(0, TouchPhase::ended, to);
    Frames(3);
}

// ---- finding things

// The camera that shows a thing of the world now.
static Ref<Camera> CameraOn(const Object& object)
{
    for (const Camera* camera : ActiveList<Camera>::all) {
        if (!camera->IsRunning() || !camera->layers.Has(object.layer)) continue;
        const Vec3 position = camera->ToScreen(object.Position());
        // Positions count from the middle, so on a screen 1000 units wide x must lie between -500
        // and 500. The object's position decides, not its extent, and the first camera that fits
        // is taken.
        if (position.z > 0 && std::abs(position.x) < Screen::Size().x / 2 &&
            std::abs(position.y) < Screen::Size().y / 2)
            return const_cast<Camera*>(camera);
    }
    return nullptr;
}

bool IsSeen(const Object& object)
{
    return object.IsActive() && (object.HasRect() ? IsOnScreen(object) : bool(CameraOn(object)));
}

// Whether the object bears the last name and the others stand above it, in this order.
static bool IsNamed(const Object& object, std::string_view path)
{
    // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path is the name.
    const size_t slash = path.rfind('/');
    if (object.GetName() != path.substr(slash + 1)) return false;
    if (slash == path.npos) return true;
    // Levels may be left out: "menu/close" also fits a close that lies in a footer within menu.
    // With more names, each ancestor is tried until the names above it fit too.
    for (Ref<Object> up = object.Parent(); up; up = up->Parent())
        if (IsNamed(*up, path.substr(0, slash))) return true;
    return false;
}

static bool HasCanvasOff(const Object& object)
{
    return std::ranges::any_of(object.Components(), [](const Component* component) {
        return !component->IsEnabled() && IsA<Canvas>(*component);
    });
}

static Ref<Object> FindSeen(const std::vector<Object*>& objects, Name last, std::string_view path, int& skip)
{
    for (Object* object : objects) {
        if (!object->IsActiveSelf()) continue;
        // The number is counted down only for objects that pass the tests before it, and the whole
        // search shares it: for "coin[2]" it starts at 1, the first visible coin lowers it to 0
        // and the second is returned.
        if (object->GetNameKey() == last && IsNamed(*object, path) && IsSeen(*object) && skip-- == 0) return *object;
        if (object->Children().empty() || HasCanvasOff(*object)) continue;  // closed panels are most of the tree
        if (Ref<Object> found = FindSeen(object->Children(), last, path, skip)) return found;
    }
    return nullptr;
}

Ref<Object> Driver::Visible(std::string_view name)
{
    name = Trimmed(name);
    int skip = 0;
    if (const size_t bracket = name.find('['); bracket != name.npos && name.ends_with(']')) {
        // Numbers start at 1 in the script and at 0 here. "coin[2]" has 7 characters with the
        // bracket at 4, so 7 - 4 - 2 = 1 character is read and one match is skipped; empty
        // brackets mean the first.
        skip = int(Number(name.substr(bracket + 1, name.size() - bracket - 2), 1)) - 1;
        name = name.substr(0, bracket);
    }
    const std::string_view last = name.substr(name.rfind('/') + 1);
    return Name::WasUsed(last) ? FindSeen(World::Roots(), Name(last), name, skip) : nullptr;
}

Ref<Object> Driver::Wanted(std::string_view name)
{
    const Ref<Object> found = Visible(name);
    if (!found) throw ScriptError(std::string(name) + " is not on screen");
    return found;
}

Vec2 Driver::PositionOf(const Object& object) const
{
    if (object.HasRect()) return CentreOnScreen(object);
    const Ref<Camera> camera = CameraOn(object);
    if (!camera) throw ScriptError("no camera shows " + object.GetName());
    return Vec2(camera->ToScreen(object.Position()));
}

std::string Driver::WhatCovers(const Object& object) const
{
    const Ref<Object> top = Pointer::TopAt(PositionOf(object));
    // Nothing lies at that point: a part of the UI should have been found there, while a thing in
    // the world is simply uncovered.
    if (!top) return object.HasRect() ? "nothing to touch" : "";
    // A text is touched by its button, and a thing in the world by a part of the screen that bears its name. A button
    // that has been scrolled away leaves the touch to its list.
    const bool b_reached =
        top->IsBelow(object) || (object.IsBelow(*top) && !object.Get<Button>()) || top->GetName() == object.GetName();
    return b_reached ? "" : top->GetName();
}

namespace {
// A listed field, by "Class.field" or "Class.field[key]".
struct NamedField {
    const FieldType* type = nullptr;  // null: the text names no class
    void* value = nullptr;
    std::string_view key;
};
}  // namespace

static NamedField FindField(std::string_view what)
{
    NamedField found;
    std::string_view path = Trimmed(what);
    if (const size_t bracket = path.find('['); bracket != path.npos && path.ends_with(']')) {
        found.key = path.substr(bracket + 1, path.size() - bracket - 2);
        path = path.substr(0, bracket);
    }
    const size_t dot = path.find('.');
    const ClassInfo* type = dot == path.npos ? nullptr : FindClass(path.substr(0, dot));
    // A missing type is no error yet: Read then takes the text for the name of an object on
    // screen, while Write refuses it.
    if (!type) return {};

    const std::string_view fieldName = path.substr(dot + 1);
    // Statics come first and need no object, so one hides a field of the same name.
    for (const StaticInfo& entry : type->statics)
        if (entry.name == fieldName) return {entry.type, entry.value, found.key};
    const FieldInfo* field = type->Field(fieldName);
    if (!field) throw ScriptError(type->name + " lists no field " + std::string(fieldName));
    // Other fields belong to a component, which is reached through the static called `me`. The
    // address holds only while that component exists, so it is looked up anew for each use.
    for (const StaticInfo& entry : type->statics) {
        if (entry.name != "me") continue;
        const Ref<Component> me = entry.component();
        if (!me) throw ScriptError("there is no " + type->name + " now");
        return {field->type, field->In(&*me), found.key};
    }
    throw ScriptError(type->name + " has no `me`");
}

std::string Driver::Read(std::string_view what)
{
    if (const NamedField field = FindField(what); field.type) return field.type->print(field.value, field.key);
    const Ref<Label> label = Wanted(what)->GetBelow<Label>();
    if (!label) throw ScriptError("there is no text");
    return WithoutTags(label->text);
}

void Driver::Write(std::string_view what, std::string_view value)
{
    AssetBinder binder;
    const NamedField field = FindField(what);
    // The field's own reader writes the value in place; when it returns false, the command fails.
    if (!field.type || !field.type->read(field.value, value, binder)) throw ScriptError("that cannot be set");
}

}  // namespace engine
