/*
 * Builds clips and controllers from XML elements. A clip's tracks and events are read and sorted
 * by time first, because its length is then taken from the last key of each track and the last
 * event. A controller goes in passes: the clips inside it, then the states, then what leads from
 * one state to another. The last pass needs the whole list of states, since links are stored as
 * indices into it.
 */
#include "engine/animation/ClipReader.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

namespace {
struct TrackName {
    std::string_view name;
    Track::Kind kind;
    int numbers;  // of a key's value; one may stand for all three
};
}  // namespace
// The 0 of `colour` is not used as a count: ReadValue reads a colour before it looks at the
// numbers.
constexpr TrackName trackNames[] = {
    {"move", Track::move, 3},         {"position", Track::position, 3}, {"turn", Track::turn, 3},
    {"rotation", Track::rotation, 3}, {"grow", Track::grow, 3},         {"scale", Track::scale, 3},
    {"active", Track::active, 1},     {"alpha", Track::alpha, 1},       {"colour", Track::colour, 0},
    {"value", Track::value, 1},
};

static bool ReadValue(std::string_view text, const TrackName& track, Vec4& value)
{
    if (track.kind == Track::colour) {
        Colour colour;
        if (!ReadColour(text, colour)) return false;
        value = {colour.r, colour.g, colour.b, colour.a};
        return true;
    }
    if (ReadFloats(text, &value[0], track.numbers)) return true;
    // A single number is taken for sizes only: "2" becomes 2 on every axis, while a `move` or
    // `turn` with one number makes the track unreadable.
    const bool b_oneForAll = track.kind == Track::grow || track.kind == Track::scale;
    if (!b_oneForAll || !ReadNumber(text, value[0])) return false;
    value = Vec4(value[0]);
    return true;
}

static bool ReadTrack(pugi::xml_node element, const TrackName& name, Track& track)
{
    track.kind = name.kind;
    track.part = element.attribute("part").value();
    track.field = element.attribute("field").value();
    const std::string_view ease = element.attribute("ease").value();
    // Without the attribute the track keeps its default ease; an unknown name refuses the whole
    // track.
    if (!ease.empty() && !ReadEase(ease, track.ease)) return false;

    for (const std::string_view part : ListParts(element.attribute("keys").value())) {
        // Split at the first colon: "0.05: 0 0 -0.3" gives the time 0.05 and leaves the three
        // numbers to ReadValue. One bad pair refuses the whole track, not just that key.
        const size_t colon = part.find(':');
        Key key;
        if (colon == part.npos || !ReadNumber(part.substr(0, colon), key.time)) return false;
        if (!ReadValue(part.substr(colon + 1), name, key.value)) return false;
        track.keys.push_back(key);
    }
    // Stable, so keys of the same time stay as written and make a jump: with "0: 0, 1: 5, 1: 9"
    // the value runs up to 5 and is 9 from time 1 on.
    std::ranges::stable_sort(track.keys, {}, &Key::time);
    // Track::At and the length in ReadClip read a key without asking whether there is one, so a
    // track without keys must not get through.
    return !track.keys.empty();
}

static ClipEvent ReadEvent(pugi::xml_node element, Binder* binder)
{
    ClipEvent event{.time = element.attribute("at").as_float(), .operation = element.attribute("call").value()};
    // Each attribute with a known name replaces the argument, so the last one given counts.
    // Without a binder, `object` and `asset` are passed over.
    for (const pugi::xml_attribute given : element.attributes()) {
        const std::string_view name = given.name();
        if (name == "int") event.argument = given.as_int();
        if (name == "float") event.argument = given.as_float();
        if (name == "bool") event.argument = given.as_bool();
        if (name == "text") event.argument = std::string(given.value());
        if (name == "object" && binder) event.argument = binder->FindObject(given.value());
        if (name == "asset" && binder) event.argument = binder->FindAsset(given.value(), typeid(Asset));
    }
    return event;
}

AssetRef<Clip> ReadClip(pugi::xml_node element, Binder* binder)
{
    const auto clip = std::make_shared<Clip>();
    clip->assetName = element.attribute("name").value();
    for (const pugi::xml_node child : element.children()) {
        const std::string_view name = child.name();
        if (name == "event") {
            clip->events.push_back(ReadEvent(child, binder));
            continue;
        }
        // XML comments and text match no track name either; not being elements, they are left out
        // without an error.
        const auto found = std::ranges::find(trackNames, name, &TrackName::name);
        Track track;
        if (found != std::end(trackNames) && ReadTrack(child, *found, track))
            clip->tracks.push_back(std::move(track));
        else if (child.type() == pugi::node_element)
            LogError("clip " + clip->assetName + ": cannot read <" + std::string(name) + "> of part \"" +
                     child.attribute("part").value() + "\"");
    }
    // Events of the same time keep the order in which they were written.
    std::ranges::stable_sort(clip->events, {}, &ClipEvent::time);

    for (const Track& track : clip->tracks) clip->length = std::max(clip->length, track.keys.back().time);
    if (!clip->events.empty()) clip->length = std::max(clip->length, clip->events.back().time);
    // A written length wins even when it is shorter: with the last key at 0.4 and length="0.3" the
    // clip lasts 0.3.
    clip->length = element.attribute("length").as_float(clip->length);
    return clip;
}

AssetRef<Controller> ReadController(pugi::xml_node element, Binder* binder)
{
    const auto controller = std::make_shared<Controller>();
    controller->assetName = element.attribute("name").value();

    std::vector<AssetRef<Clip>> inside;
    for (const pugi::xml_node child : element.children("clip")) inside.push_back(ReadClip(child, binder));
    // A clip inside the controller goes before one of the same name that the binder would find.
    const auto findClip = [&](const std::string& name) -> AssetRef<Clip> {
        const auto found = std::ranges::find(inside, name, [](const auto& clip) { return clip->assetName; });
        if (found != inside.end()) return *found;
        return binder ? std::dynamic_pointer_cast<Clip>(binder->FindAsset(name, typeid(Clip))) : nullptr;
    };
    for (const pugi::xml_node child : element.children("state")) {
        const std::string clip = child.attribute("clip").value();
        // A state whose clip is not found is still added, with no clip. The later pass counts
        // along the same elements, so leaving one out would shift every index after it.
        controller->states.push_back({.name = child.attribute("name").value(),
                                      .clip = clip.empty() ? nullptr : findClip(clip),
                                      .b_loop = child.attribute("loop").as_bool(),
                                      .speed = child.attribute("speed").value()});
        if (!clip.empty() && !controller->states.back().clip)
            LogError("controller " + controller->assetName + ": there is no clip " + clip);
    }

    // Logs only a name that was written and leads nowhere; a missing attribute is no error.
    const auto findState = [&](pugi::xml_attribute name) {
        const int state = controller->StateNamed(name.value());
        if (name && state < 0) LogError("controller " + controller->assetName + ": there is no state " + name.value());
        return state;
    };
    // Runs beside the elements in the order in which the states were added. `then` can name a
    // state further down, which is why this is not done in the first loop.
    int index = 0;
    for (const pugi::xml_node child : element.children("state")) {
        controller->states[index].next = findState(child.attribute("then"));
        // As the second state, one with on="Move" gives the transition "Move" from -1, any state,
        // to 1.
        if (const auto trigger = child.attribute("on")) controller->transitions.push_back({trigger.value(), -1, index});
        ++index;
    }
    for (const pugi::xml_node child : element.children("go")) {
        const Transition way{child.attribute("on").value(), findState(child.attribute("from")),
                             findState(child.attribute("to"))};
        // An unknown `from` also comes back as -1, which would mean any state. Such a transition
        // is dropped, and only one without `from` may keep the -1.
        if (way.to >= 0 && (way.from >= 0 || !child.attribute("from"))) controller->transitions.push_back(way);
    }
    return controller;
}

}  // namespace engine
