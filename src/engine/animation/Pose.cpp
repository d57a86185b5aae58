/*
 * Lets a clip act on objects and component fields, and undoes it. Begin looks up the target of
 * each track once and notes its value at rest; Write then samples the tracks at a time, combines
 * key and rest into a goal and sets it. When one clip follows another on the same value, the first
 * rest is handed on, so offsets do not add up from clip to clip. The holds point into the clip's
 * tracks, so the clip has to live as long as they are used.
 */
#include "engine/animation/Pose.h"

#include <algorithm>

#include "engine/animation/AnimatedField.h"

namespace engine {

// The limbs of a model mostly have their keys at the same times, and a curve costs a cosine.
static float EasedOnce(Ease ease, float share)
{
    // One result for all callers, which must therefore be on one thread. Its first content is
    // already true: linear at 0 is 0.
    static struct {
        Ease ease = Ease::linear;
        float share = 0, eased = 0;
    } last;
    if (ease != last.ease || share != last.share) last = {ease, share, Eased(ease, share)};
    return last.eased;
}

Vec4 Track::At(float time) const
{
    const auto next = std::ranges::find_if(keys, [=](const Key& key) { return key.time > time; });  // there are few
    // Before the first key its value holds; after the last key that one's does.
    if (next == keys.begin()) return next->value;
    const auto before = std::prev(next);
    // On and off are not blended: with "0: 1, 0.5: 0" the part stays on until 0.5.
    if (next == keys.end() || kind == active) return before->value;
    // The next key is later than `time` and the one before is not, so the divisor is above 0 even
    // where keys share a time. Between keys at 0 and 0.4, time 0.1 is a share of 0.25, which
    // inOutSine makes about 0.15.
    return glm::mix(before->value, next->value, EasedOnce(ease, (time - before->time) / (next->time - before->time)));
}

void Pose::Begin(Object& root, const Clip* clip)
{
    // The old holds are kept aside until the new ones are taken, as their rests are still needed
    // below.
    const auto before = std::exchange(held, {});
    if (clip)
        for (const Track& track : clip->tracks)
            if (const Held hold = TakeHold(root, track); hold.owner) held.push_back(hold);

    for (const Held& old : before) {
        if (old.track->kind == Track::active && old.target == &root) continue;  // it may be going off right now
        // The new hold has just read a value that the old clip may have moved. If a part rested at
        // 0 and now stands at 3, its hold has 3 as rest until the old 0 is put in here.
        const auto same = std::ranges::find_if(held, [&](const Held& hold) { return hold.IsSameAs(old); });
        if (same == held.end())
            old.Write(old.rest);
        else
            same->rest = old.rest;
    }
}

// A third of a late wave is spent here, so all its steps are compiled into it.
[[gnu::flatten]] void Pose::Write(float time)
{
    // By index: a part that is switched off may end this very animation.
    for (size_t i = 0; i < held.size(); ++i) held[i].Write(held[i].Goal(held[i].track->At(time)));
}

Pose::Held Pose::TakeHold(Object& root, const Track& track)
{
    Held hold{.track = &track};
    const Ref<Object> part = track.part.empty() ? Ref<Object>(root) : root.FindPath(track.part);
    // A hold without an owner means that there is nothing to move; Begin leaves it out.
    if (!part) return hold;

    const auto holdField = [&](const auto& shown) {
        hold.target = shown.field;
        hold.owner = shown.owner;
    };
    switch (track.kind) {
        case Track::alpha:
            holdField(FindAlpha(*part));
            break;
        case Track::colour:
            holdField(FindAnimatedField<Colour>(*part, "colour"));
            break;
        case Track::value:
            holdField(FindAnimatedField<float>(*part, track.field));
            break;
        default:
            // Stored as an Object pointer, because Read and Write cast the untyped pointer
            // straight back to Object.
            hold.target = part.Get();
            hold.owner = part;
            break;
    }
    // Only with an owner, since Read follows the target.
    if (hold.owner) hold.rest = hold.Read();
    return hold;
}

// Two kinds of keys can write one value.
static Track::Kind WrittenBy(Track::Kind kind)
{
    switch (kind) {
        case Track::position:
            return Track::move;
        case Track::rotation:
            return Track::turn;
        case Track::scale:
            return Track::grow;
        default:
            return kind;
    }
}

bool Pose::Held::IsSameAs(const Held& other) const
{
    // The address alone is not enough: a `move` and a `turn` of one object share it. The kinds are
    // compared by what they write, so `move` and `position` count as the same.
    return owner == other.owner && target == other.target && WrittenBy(track->kind) == WrittenBy(other.track->kind);
}

Vec4 Pose::Held::Read() const
{
    const auto* part = static_cast<const Object*>(target);  // unless it is a field
    switch (WrittenBy(track->kind)) {
        case Track::move:
            return part->HasRect() ? Vec4(part->Anchored(), 0, 0) : Vec4(part->LocalPosition(), 0);
        case Track::turn: {
            const Quat turn = part->LocalRotation();
            // Kept as x, y, z, w, while the constructor that Write uses takes w first.
            return {turn.x, turn.y, turn.z, turn.w};
        }
        case Track::grow:
            return Vec4(part->LocalScale(), 0);
        case Track::active:
            return Vec4(part->IsActiveSelf());
        case Track::colour: {
            const Colour& colour = *static_cast<const Colour*>(target);
            return {colour.r, colour.g, colour.b, colour.a};
        }
        default:
            return Vec4(*static_cast<const float*>(target));
    }
}

void Pose::Held::Write(Vec4 now) const
{
    // The owner may have gone since Begin, and the bare target pointer cannot tell; it must be
    // asked before the target is touched.
    if (!owner || owner->IsCondemned()) return;
    auto* part = static_cast<Object*>(target);  // unless it is a field
    switch (WrittenBy(track->kind)) {
        case Track::move:
            part->HasRect() ? part->SetAnchored(Vec2(now)) : part->SetLocalPosition(Vec3(now));
            break;
        case Track::turn:
            part->SetLocalRotation(Quat(now.w, now.x, now.y, now.z));
            break;
        case Track::grow:
            part->SetLocalScale(Vec3(now));
            break;
        case Track::active:
            part->SetActive(now.x > 0.5f);
            break;
        case Track::colour:
            *static_cast<Colour*>(target) = {now.r, now.g, now.b, now.a};
            break;
        default:
            *static_cast<float*>(target) = now.x;
            break;
    }
}

Vec4 Pose::Held::Goal(Vec4 key) const
{
    const auto asTurn = [](Quat turn) { return Vec4(turn.x, turn.y, turn.z, turn.w); };
    switch (track->kind) {
        case Track::move:
            return rest + key;
        case Track::turn: {
            const Quat turn = FromEuler(Vec3(key));
            // The key turns about the axes of the part as it rests, hence rest first. Without a
            // turn at rest the product would be the key's turn itself.
            return asTurn(rest == asTurn(noTurn) ? turn : Quat(rest.w, rest.x, rest.y, rest.z) * turn);
        }
        case Track::rotation:
            return asTurn(FromEuler(Vec3(key)));
        case Track::grow:
            // A size of 2 at rest with a key of 1.5 gives 3.
            return rest * key;
        default:
            return key;
    }
}

}  // namespace engine
