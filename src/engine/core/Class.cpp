/*
 * Keeps the register of component classes and answers questions about it: by name, by the address
 * of a static, or by kinship between classes. MakeInfo adds an entry and NameClass names it, after
 * which FindClass can find it. Kinship is tested once for a class and then read from a table in
 * its entry. The rest reads lists, numbers and colours from text.
 */
#include "engine/core/Class.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

static std::deque<ClassInfo>& Infos()  // never moves what it holds
{
    // Built on the first call, so classes can register during static initialisation, in whatever
    // order that runs.
    static std::deque<ClassInfo> infos;
    return infos;
}

ClassInfo& MakeInfo(size_t size, Component* (*make)(void* memory), Hooks hooks)
{
    ClassInfo& info = Infos().emplace_back();
    info.size = size;
    info.make = make;
    info.b_step = hooks.b_step;
    info.b_frame = hooks.b_frame;
    info.b_late = hooks.b_late;
    info.b_contacts = hooks.b_contacts;
    return info;
}

void NameClass(ClassInfo& info, std::string name) { info.name = std::move(name); }

const ClassInfo* FindClass(std::string_view name)
{
    const auto found = std::ranges::find(Infos(), name, &ClassInfo::name);
    // An entry has no name until NameClass runs, so an empty name must not match one.
    return found == Infos().end() || name.empty() ? nullptr : &*found;
}

std::string NameOfStatic(const void* value)
{
    // Compares addresses, not contents; an unknown address gives an empty text.
    for (const ClassInfo& info : Infos())
        for (const StaticInfo& entry : info.statics)
            if (entry.value == value) return info.name + "::" + entry.name;
    return "";
}

void ResetStatics()
{
    for (const ClassInfo& info : Infos())
        for (const StaticInfo& entry : info.statics) entry.reset();
}

const FieldInfo* ClassInfo::Field(std::string_view fieldName) const
{
    const auto found = std::ranges::find(fields, fieldName, &FieldInfo::name);
    return found == fields.end() ? nullptr : &*found;
}

const OperationInfo* ClassInfo::Operation(std::string_view operationName) const
{
    const auto found = std::ranges::find(operations, operationName, &OperationInfo::name);
    return found == operations.end() ? nullptr : &*found;
}

int NewClassNumber()
{
    static int count = 0;
    return count++;
}

[[gnu::noinline]] static bool LearnKin(const Component& component, int classNumber, bool (*test)(const Component&))
{
    std::vector<int8_t>& kin = component.GetClass().kin;
    // -1 means not tested yet, 0 no and 1 yes. The answer is kept for the whole class, so `test`
    // must depend on the component's class and not on its state.
    if (size_t(classNumber) >= kin.size()) kin.resize(classNumber + 1, -1);
    return kin[classNumber] = test(component);
}

bool IsA(const Component& component, int classNumber, bool (*test)(const Component&))
{
    const std::vector<int8_t>& kin = component.GetClass().kin;
    const bool b_known = size_t(classNumber) < kin.size() && kin[classNumber] >= 0;
    return b_known ? kin[classNumber] : LearnKin(component, classNumber, test);
}

std::string DescribeThing(const Thing* thing)
{
    if (!thing) return "none";
    if (const auto* object = dynamic_cast<const Object*>(thing)) return object->GetName();
    // Relies on a Thing being either an Object or a Component, and on the component having its
    // object.
    return static_cast<const Component*>(thing)->object->GetName();
}

// The parts point into `text`, which must outlive them. Blank text gives no parts, but "a,,b"
// gives three, the middle one empty.
std::vector<std::string_view> ListParts(std::string_view text)
{
    std::vector<std::string_view> parts;
    if (Trimmed(text).empty()) return parts;
    for (;;) {
        const size_t comma = text.find(',');
        parts.push_back(Trimmed(text.substr(0, comma)));
        if (comma == text.npos) return parts;
        text.remove_prefix(comma + 1);
    }
}

int IndexOfPart(std::string_view list, std::string_view part)
{
    const auto parts = ListParts(list);
    const auto found = std::ranges::find(parts, Trimmed(part));
    return found == parts.end() ? -1 : int(found - parts.begin());
}

// True only if exactly `count` numbers fill the text. On failure, the floats read before the bad
// one have already been overwritten.
bool ReadFloats(std::string_view text, float* floats, int count)
{
    for (int i = 0; i < count; ++i) {
        text = Trimmed(text);
        const size_t end = std::min(text.find(' '), text.size());
        if (!ReadNumber(text.substr(0, end), floats[i])) return false;
        text.remove_prefix(end);
    }
    return Trimmed(text).empty();
}

// Takes #rrggbb or #rrggbbaa: "#ff8000" gives 1, 0.502, 0 and an alpha of 1. On failure `colour`
// is left opaque black.
bool ReadColour(std::string_view text, Colour& colour)
{
    colour = {0, 0, 0, 1};
    text = Trimmed(text);
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;

    float parts[4] = {0, 0, 0, 1};
    for (size_t i = 1; i < text.size(); i += 2) {
        int value = 0;
        const auto [end, error] = std::from_chars(&text[i], &text[i] + 2, value, 16);
        // "1g" reads as 1 without an error, so the end must be checked too.
        if (error != std::errc() || end != &text[i] + 2) return false;
        parts[i / 2] = value / 255.f;
    }
    colour = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

}  // namespace engine
