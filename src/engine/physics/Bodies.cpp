/*
 * Keeps a slot for a collider while it is switched on, and works out from step to step which pairs
 * with a trigger in them began or stopped touching. Colliders switched on wait in `fresh` until
 * Sort gives them a slot; those switched off keep theirs, listed in `gone`, until one more
 * comparison has noticed that they left. FindContacts drives a step: refresh, sort, compare, free
 * the slots, then tell the leaves before the enters. The bytes in `rows` are the memory between
 * steps.
 */
#include "engine/physics/Bodies.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <functional>

#include "engine/core/Log.h"

namespace engine {

BodyGroup Bodies::triggers, Bodies::solids;

// ---- bodies

namespace {
struct BodySlot {
    BodyGroup* group;
    int slot;
    Body& operator*() const { return group->bodies[slot]; }
};
}  // namespace
static std::vector<Collider*> fresh;                      // switched on, still without a slot
// Their slots stay taken meanwhile, so that no new collider inherits the contact bytes of an old
// one.
static std::vector<std::pair<Collider*, BodySlot>> gone;  // switched off since the last step

void Bodies::Add(Collider& collider) { fresh.push_back(&collider); }

// A `body` below 0 means that the collider has no slot and at most waits in `fresh`. The group
// comes from `b_bodyIsTrigger`, noted when the slot was given, because `b_trigger` may have
// changed since.
void Bodies::SwitchOff(Collider& collider)
{
    if (collider.body < 0) {
        std::erase(fresh, &collider);
        return;
    }
    BodyGroup& group = collider.b_bodyIsTrigger ? triggers : solids;
    group.Retire(collider.body);
    gone.push_back({&collider, {&group, collider.body}});
    collider.body = -1;
}

void Bodies::Sort()
{
    for (Collider* collider : std::exchange(fresh, {})) GiveSlot(*collider);
}

// Takes the lowest free number. Free shortens `bodies` but leaves old numbers in the heap, so a
// lowest one at or past the end means that none inside is free, and the heap starts anew. If slots
// 3 and 4 of five bodies are freed, three bodies remain and the next collider gets 3.
void Bodies::GiveSlot(Collider& collider)
{
    BodyGroup& group = collider.b_trigger ? triggers : solids;
    if (group.freeSlots.empty() || group.freeSlots.front() >= int(group.bodies.size())) {
        group.freeSlots = {int(group.bodies.size())};
        group.bodies.emplace_back();
        group.balls.Resize(group.bodies.size());
    }
    std::ranges::pop_heap(group.freeSlots, std::greater());
    collider.body = group.freeSlots.back();
    collider.b_bodyIsTrigger = collider.b_trigger;
    group.freeSlots.pop_back();
    group.bodies[collider.body] = {.collider = &collider,
                                   .object = &*collider.object,
                                   .shape = {.b_sphere = dynamic_cast<SphereCollider*>(&collider) != nullptr}};
    group.Refresh(collider.body);
    // Within a step RefreshAll has already counted when Sort runs, so a new one is added here.
    group.hearers += collider.object->HearsContacts();
}

// The collider pointer stays, so that the next comparison can still name who has left.
void BodyGroup::Retire(int slot)
{
    bodies[slot].b_gone = true;
    balls.Remove(slot);
}

void BodyGroup::Refresh(int slot)
{
    Body& body = bodies[slot];
    const Collider& collider = *body.collider;
    const Vec3 extent = body.shape.b_sphere ? Vec3(static_cast<const SphereCollider&>(collider).radius)
                                            : static_cast<const BoxCollider&>(collider).size;
    const uint32_t moveCount = body.object->MoveCount();
    if (moveCount == body.moveCount && collider.centre == body.centre && extent == body.extent) return;

    const Mat4& world = body.object->World();
    const glm::mat3 turn(world);
    Shape& shape = body.shape;
    shape.centre = Vec3(world[3]) + turn * collider.centre;
    // A mere move keeps the axes and half lengths. An axis scaled to zero would divide by zero, so
    // it gets the unit axis instead. A box of size 2 at scale 3 gets a half length of 3; a sphere
    // of radius 0.5 at scales 1, 2, 1 gets radius 1.
    if (turn != body.turn || extent != body.extent) {
        const Vec3 scale(glm::length(turn[0]), glm::length(turn[1]), glm::length(turn[2]));
        for (int i = 0; i < 3; ++i) shape.axes[i] = scale[i] > 0 ? turn[i] / scale[i] : glm::mat3(1)[i];
        const float largest = std::max({scale.x, scale.y, scale.z});
        shape.half = shape.b_sphere ? extent * largest : glm::abs(extent) * scale * 0.5f;
    }
    body.moveCount = moveCount;
    body.centre = collider.centre;
    body.extent = extent;
    body.turn = turn;

    const Vec3 half = shape.half;
    shape.outer = shape.b_sphere ? half.x : glm::length(half);
    balls.Set(slot, {shape.centre.x, shape.centre.y, shape.centre.z, shape.outer, std::min({half.x, half.y, half.z})});
}

// ---- contacts

namespace {
// For each trigger, whether it touches each solid, and each trigger of a lower slot.
struct ContactRow {
    std::vector<uint8_t> solids, triggers;  // `apart` or `touching`, in whole words
    std::vector<uint8_t>& With(const BodyGroup& group) { return &group == &Bodies::solids ? solids : triggers; }
};
}  // namespace
static std::vector<ContactRow> rows;

namespace {
struct Pair {
    Collider *one, *other;
};

struct Meeting {
    int trigger;
    BodySlot other;
    uint64_t age = 0;  // of its colliders, for sorting
    uint8_t& Contact() const { return rows[trigger].With(*other.group)[other.slot]; }

    // A trigger and a solid, or the younger and the older trigger.
    Pair Colliders() const
    {
        Collider *one = Bodies::triggers.bodies[trigger].collider, *two = (*other).collider;
        return other.group == &Bodies::triggers && one->Id() < two->Id() ? Pair{two, one} : Pair{one, two};
    }
};
}  // namespace

// Slots are used again, so their order depends on what went before; that of creation does not.
static void SortByAge(std::vector<Meeting>& meetings)
{
    for (Meeting& meeting : meetings) {
        const auto [one, other] = meeting.Colliders();
        meeting.age = uint64_t(one->Id()) << 32 | uint32_t(other->Id());
    }
    std::ranges::sort(meetings, {}, &Meeting::age);
}

// A hook may remove components while the list is walked. If the second of three removes itself,
// the third moves to its index and is called next, as the index advances only while the same
// component is still there.
template <class Hook>
static void Tell(Collider& collider, Collider& other, Hook hook)
{
    const auto& components = collider.object->Components();
    for (size_t i = 0; i < components.size();) {
        Component* component = components[i];
        Guarded(&*component, "contact", [&] { hook(*component, other); });
        if (i < components.size() && components[i] == component) ++i;  // else the hook has removed one
    }
}

static void TellLeave(Collider& one, Collider& other)
{
    const auto leave = [](Component& component, Collider& from) {
        if (!component.IsCondemned()) component.OnLeave(from);
    };
    Tell(one, other, leave);
    Tell(other, one, leave);
}

static void TellEnter(const Meeting& meeting)
{
    // An earlier call may have taken one of them away.
    const Body& body = Bodies::triggers.bodies[meeting.trigger];
    const Body& otherBody = *meeting.other;
    if (body.b_gone || otherBody.b_gone || body.collider->IsCondemned() || otherBody.collider->IsCondemned()) {
        // Otherwise the next step would report a leave for an enter that nobody heard of.
        meeting.Contact() = apart;
        return;
    }
    const auto enter = [](Component& component, Collider& into) {
        if (component.IsRunning()) component.OnEnter(into);
    };
    const auto [one, other] = meeting.Colliders();
    Tell(*one, *other, enter);
    Tell(*other, *one, enter);
}

static bool BelongTogether(const Object& a, const Object& b) { return a.IsBelow(b) || b.IsBelow(a); }

// Compares who is near the trigger now with who touched it in the last step.
static void Compare(int trigger, BodyGroup& group, int count, std::vector<Meeting>& leaves,
                    std::vector<Meeting>& enters)
{
    // Contacts without anybody to tell are not followed. In a battle most are of this kind: shots meet everything.
    const Body& body = Bodies::triggers.bodies[trigger];
    const bool b_hears = body.object->HearsContacts();
    if (!b_hears && group.hearers == 0) return;

    const size_t padded = WholeBunches(count);
    std::vector<uint8_t>& contacts = rows[trigger].With(group);
    if (contacts.size() < padded) contacts.resize(padded);
    static std::vector<uint8_t> answers;
    if (answers.size() < padded) answers.resize(padded);
    LookAround(Bodies::triggers.balls.At(trigger), group.balls, count, answers.data());
    // For triggers `count` is the slot of this one, so the rest of the bunch holds itself and
    // those of higher slots. Slot 5 gets 16 answers, and those from 5 on must not count as
    // changes.
    std::fill(answers.begin() + count, answers.begin() + padded, apart);

    // An `unsure` never equals a stored byte, so such a pair comes here in each step for the exact
    // test. A pair that belongs together keeps `apart` and is asked again while it is near.
    const auto settle = [&](int slot) {
        const Body& other = group.bodies[slot];
        if (!b_hears && !other.object->HearsContacts()) return;
        const bool b_touch = answers[slot] == touching || (answers[slot] == unsure && Touch(body.shape, other.shape));
        if (b_touch == (contacts[slot] == touching)) return;
        if (b_touch && BelongTogether(*body.object, *other.object)) return;
        contacts[slot] = b_touch ? touching : apart;
        (b_touch ? enters : leaves).push_back({trigger, {&group, slot}});
    };

    // Few change in one step, so eight are compared in one go.
    for (int first = 0; first < count; first += 8) {
        uint64_t now, before;
        std::memcpy(&now, &answers[first], 8);
        std::memcpy(&before, &contacts[first], 8);
        // Bytes that differ leave bits in the XOR. If the lowest set bit is 17, byte 2 and thus
        // slot first + 2 has changed; that whole byte is then cleared. This relies on the lowest
        // byte coming first in memory.
        for (uint64_t changes = now ^ before; changes;) {
            const int byte = std::countr_zero(changes) / 8;
            settle(first + byte);
            changes &= ~(uint64_t(0xff) << byte * 8);
        }
    }
}

// Counts the hearers afresh, the gone ones included, because their leaving must still pass the
// checks in Compare. A collider whose `b_trigger` has changed goes to `gone` and `fresh` together,
// so the same step ends its old contacts and finds those in the new group.
static void RefreshAll(BodyGroup& group)
{
    group.hearers = 0;
    for (int slot = 0; slot < int(group.bodies.size()); ++slot) {
        const Body& body = group.bodies[slot];
        if (!body.collider) continue;
        group.hearers += body.object->HearsContacts();
        if (body.b_gone) continue;
        Collider& collider = *body.collider;
        if (collider.IsCondemned()) {
            group.Retire(slot);
        } else if (collider.b_trigger != (&group == &Bodies::triggers)) {
            Bodies::SwitchOff(collider);
            Bodies::Add(collider);
        } else {
            group.Refresh(slot);
        }
    }
}

static void Free(const BodySlot& body)
{
    BodyGroup& group = *body.group;
    *body = {};
    group.freeSlots.push_back(body.slot);
    std::ranges::push_heap(group.freeSlots, std::greater());
    while (!group.bodies.empty() && !group.bodies.back().collider) group.bodies.pop_back();
}

void Bodies::FindContacts()
{
    RefreshAll(triggers);
    RefreshAll(solids);
    Sort();
    rows.resize(std::max(rows.size(), triggers.bodies.size()));

    // Their memory stays from step to step.
    static std::vector<Meeting> leaves, enters;
    static std::vector<Pair> left;
    leaves.clear();
    enters.clear();
    left.clear();

    for (int trigger = 0; trigger < int(triggers.bodies.size()); ++trigger) {
        if (!triggers.bodies[trigger].collider) continue;
        Compare(trigger, solids, int(solids.bodies.size()), leaves, enters);
        // Only lower slots, so that a pair of triggers is looked at once: 1 with 0, 2 with 0, 2
        // with 1.
        Compare(trigger, triggers, trigger, leaves, enters);
    }
    SortByAge(leaves);
    SortByAge(enters);

    // The colliders stay until the end of the frame, their slots may be taken again meanwhile.
    for (const Meeting& meeting : leaves) left.push_back(meeting.Colliders());
    // After the comparison, which still needs these bodies, and before the hooks, so that what
    // they switch off lands in an empty list for later.
    for (const auto& [collider, body] : std::exchange(gone, {})) Free(body);

    for (const auto& [one, other] : left) TellLeave(*one, *other);
    for (const Meeting& meeting : enters) TellEnter(meeting);
}

// Ends contacts that no step has settled since the switching off; without an entry in `gone`
// nothing happens. The slot is a column in the rows of the triggers, and for a trigger also a row
// of its own. Both are searched, as two triggers share one byte in the row of the higher slot.
void Bodies::TakeAway(Collider& collider)
{
    std::vector<Collider*> touched;
    const auto end = [&](uint8_t& contact, const Body& other) {
        if (std::exchange(contact, apart) == touching) touched.push_back(other.collider);
    };
    std::erase_if(gone, [&](const auto& entry) {
        if (entry.first != &collider) return false;
        const BodySlot& body = entry.second;
        for (size_t trigger = 0; trigger < std::min(rows.size(), triggers.bodies.size()); ++trigger) {
            std::vector<uint8_t>& contacts = rows[trigger].With(*body.group);
            if (body.slot < int(contacts.size())) end(contacts[body.slot], triggers.bodies[trigger]);
        }
        if (body.group == &triggers && body.slot < int(rows.size())) {
            for (BodyGroup* group : {&solids, &triggers}) {
                std::vector<uint8_t>& contacts = rows[body.slot].With(*group);
                const size_t count = std::min(contacts.size(), group->bodies.size());
                for (size_t i = 0; i < count; ++i)
                    if (contacts[i] == touching) end(contacts[i], group->bodies[i]);
            }
        }
        Free(body);
        return true;
    });
    std::ranges::sort(touched, {}, &Collider::Id);
    // Only now, as a hook that switches a collider off adds to `gone`, which must not change while
    // entries are being erased from it.
    for (Collider* other : touched) TellLeave(collider, *other);
}

}  // namespace engine
