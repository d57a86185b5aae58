/*
 * Runs changes of values over game time. A Tween is only an id; the motion behind it stands in one
 * list, and a call on a handle whose motion has left the list does nothing. Tweens::Advance seeks
 * each motion to its time since the start, and the first seek after the delay calls `begin`, so
 * start values are read then and not when the tween is made. A sequence takes motions out of the
 * list and seeks them itself as its parts. A motion that has arrived leaves the list, unless it is
 * kept, and then its callback is called.
 */
#include "engine/animation/Tween.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/animation/AnimatedField.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace engine {

// ---- one running tween, or one part of a sequence

namespace {
struct Motion {
    int id = 0;
    Ref<Thing> target;   // none for a sequence: its parts have theirs
    Ref<Object> object;  // the target, or what the target is on
    bool b_hasTarget = false;

    double start = 0;  // game time; of a part: seconds after its sequence began
    float delay = 0, seconds = 0;
    Ease ease = Ease::outQuad;
    int loops = 1;
    bool b_backAndForth = false;

    // Reads the start value and answers the function that shows a share of the way, from 0 to 1;
    // some eases go past 1 in between.
    std::function<std::function<void(float)>()> begin;
    std::function<void(float)> set;  // empty until the delay is over
    Ref<Thing> owner;
    std::function<void()> then;
    bool b_over = false;    // of a part
    bool b_kept = false;    // rests at its end and can begin anew
    bool b_paused = false;  // or at rest

    std::vector<std::shared_ptr<Motion>> parts;  // by start
    // Where the parts were sought last; an earlier time than this means going backward.
    double partsTime = 0;
    // The round shown last, by which Seek notices that a new one has begun.
    int cycle = 0;
    float lastStart = 0;  // of the part appended last

    // A delay of 0.5 and three loops of 2 seconds make 6.5.
    double Length() const { return delay + double(seconds) * std::max(loops, 1); }
    bool IsOrphan() const;
    bool Concerns(const auto& isMeant) const;
    bool Seek(double time);
    void SeekParts(double time);
    void Tell();
};
}  // namespace

bool Motion::IsOrphan() const
{
    // A sequence has no target from the start, so an empty reference alone does not prove that
    // something has gone; `b_hasTarget` tells the two apart.
    if (b_hasTarget && (!target || target->IsCondemned() || object->IsCondemned())) return true;
    // One lost part makes the whole sequence an orphan.
    return std::ranges::any_of(parts, [](const auto& part) { return part->IsOrphan(); });
}

bool Motion::Concerns(const auto& isMeant) const
{
    if (object && isMeant(*object)) return true;
    return std::ranges::any_of(parts, [&](const auto& part) { return part->Concerns(isMeant); });
}

// Brings the value to where it is after this time; true once it has arrived.
bool Motion::Seek(double time)
{
    time -= delay;
    if (!IsDue(0, time)) return false;
    // Called once and then kept, so later loops and a Restart go from the same start value.
    if (!set && begin) set = begin();

    const bool b_over = loops != Tween::endless && IsDue(double(seconds) * loops, time);
    // With 2 seconds and 3 loops, time 5 is in cycle 2 at a share of 0.5. At 6 it is over and
    // stays in cycle 2, as a cycle 3 would not exist and would turn the direction of a
    // back-and-forth.
    const int newCycle = b_over ? loops - 1 : seconds > 0 ? int(time / seconds) : 0;
    const auto reach = [this](int inCycle, double share) {
        // Odd rounds run back: with 2 seconds a round, time 2.5 is a quarter into cycle 1 and
        // shows 0.75.
        if (b_backAndForth && inCycle % 2) share = 1 - share;
        const float way = Eased(ease, float(share));
        if (set) set(way);
        // The parts get the eased time, so an ease on a sequence bends the time of all its parts.
        SeekParts(way * seconds);
    };
    // A frame can step over the end of a round. The round shown last is finished first, so its
    // parts reach their ends and make their calls; rounds skipped entirely are not played.
    if (newCycle != cycle) reach(cycle, 1);  // no part may miss its end
    cycle = newCycle;
    // Without a duration the goal is shown at once, which also avoids the division by 0.
    reach(cycle, b_over || seconds <= 0 ? 1 : time / seconds - cycle);
    return b_over;
}

void Motion::SeekParts(double time)
{
    const bool b_backward = time < partsTime;
    partsTime = time;
    for (size_t i = 0; i < parts.size(); ++i) {
        // Backward the parts are taken from the last to the first. Where several move the same
        // value, the earlier one then writes last, and its value is the one that stays.
        Motion& part = *parts[b_backward ? parts.size() - 1 - i : i];
        if (!IsDue(part.start, time)) {
            // Going back past its start leaves a part at its start value. It also counts as not
            // over, so that it plays and calls again in the next round.
            if (b_backward && part.set) part.set(0);
            part.b_over = false;
        } else if (part.b_over && IsDue(part.start + part.Length(), time)) {
            continue;  // a later one may move the same value
        } else {
            part.b_over = part.Seek(time - part.start);
            // Only forward: running back over the end of a part makes no call.
            if (part.b_over && !b_backward) part.Tell();
        }
    }
}

void Motion::Tell()
{
    // The call runs on a copy, so it may give this motion another callback meanwhile. Without a
    // living owner nothing is called.
    if (then && owner && !owner->IsCondemned()) Guarded(&*owner, "tween callback", std::function(then));
}

// ---- all of them

static std::vector<std::shared_ptr<Motion>> running;  // by id
// Raised before use, so 0 is left for a handle without a tween. The ids only grow and motions are
// added at the back, which keeps `running` sorted for the search in FindMotion.
static int lastId = 0;

static std::shared_ptr<Motion> FindMotion(int id)
{
    const auto found = std::ranges::lower_bound(running, id, {}, [](const auto& motion) { return motion->id; });
    return found != running.end() && (*found)->id == id ? *found : nullptr;
}

static std::shared_ptr<Motion> TakeMotion(int id)
{
    std::shared_ptr<Motion> motion = FindMotion(id);
    // When nothing was found this looks for null, which the list does not hold between calls, so
    // nothing is erased.
    std::erase(running, motion);
    return motion;
}

void Tweens::Advance()
{
    // Ids instead of places in the list: one that was stopped meanwhile is simply not found, and
    // one started by a callback waits for the next advance.
    static std::vector<int> now;  // callbacks may start and stop others
    now.clear();
    for (const auto& motion : running) now.push_back(motion->id);

    for (const int id : now) {
        // This reference keeps the motion alive when its own callback stops it.
        const std::shared_ptr<Motion> motion = FindMotion(id);
        if (!motion) continue;
        if (motion->IsOrphan()) {
            TakeMotion(id);
            continue;
        }
        if (motion->b_paused) continue;

        // Begins as failed and is cleared by the last statement of the guarded call, so a call
        // that is broken off counts as failed.
        bool b_over = false, b_failed = true;
        Guarded("tween", [&] {
            // Counted from the start time and not added up frame by frame, so no error gathers.
            b_over = motion->Seek(GameTime() - motion->start);
            b_failed = false;
        });
        if (!b_over && !b_failed) continue;
        // A setter or the callback of a part may have stopped this tween; its own callback is then
        // left to that Stop.
        const bool b_stopped = !FindMotion(id);  // from inside
        // Resting and removal come before the callback. A callback that restarts a kept tween
        // clears the pause, and setting it afterwards would undo that.
        motion->b_paused = motion->b_kept;
        // A failed motion goes even if it is kept, or it would fail again in each frame.
        if (!motion->b_kept || b_failed) TakeMotion(id);
        if (!b_stopped && !b_failed) motion->Tell();
    }
}

static void StopWhere(const auto& isMeant, Tween::Kill how)
{
    std::vector<std::shared_ptr<Motion>> stopped;
    // Moving out leaves empty entries in the list. They must be erased before anything below can
    // call back, because FindMotion follows every entry it looks at.
    for (auto& motion : running)
        if (motion->Concerns(isMeant)) stopped.push_back(std::move(motion));
    std::erase(running, nullptr);

    if (how == Tween::Kill::asItIs) return;
    for (const auto& motion : stopped) {
        // An orphan can no longer be brought to its end, so it leaves without a callback.
        if (motion->IsOrphan()) continue;
        Guarded("tween", [&] { motion->Seek(motion->Length()); });
        motion->Tell();
    }
}

void Tweens::StopBelow(const Object& root)
{
    // They go without reaching their ends and without callbacks. One part below the root is enough
    // to take a whole sequence along; kept tweens stay.
    std::erase_if(running, [&](const auto& motion) {
        return !motion->b_kept && motion->Concerns([&](const Object& object) { return object.IsBelow(root); });
    });
}

void Tweens::Clear() { running.clear(); }

// ---- the handle

static Motion& StartMotion()
{
    // The reference is to the motion itself and not to its entry, so it stays good when the list
    // grows.
    Motion& motion = *running.emplace_back(std::make_shared<Motion>());
    motion.id = ++lastId;
    motion.start = GameTime();
    return motion;
}

Tween Tween::Start(Thing& target, float seconds, Begin begin)
{
    Motion& motion = StartMotion();
    motion.target = target;
    auto* component = dynamic_cast<Component*>(&target);
    // What is not a component is taken for an object without a check, so a target must be one of
    // the two.
    motion.object = component ? component->object : Ref<Object>(static_cast<Object&>(target));
    motion.b_hasTarget = true;
    motion.seconds = seconds;
    motion.begin = std::move(begin);
    Tween tween;
    tween.id = motion.id;
    return tween;
}

Tween::operator bool() const
{
    if (id == 0) return false;
    const auto motion = FindMotion(id);
    // A kept tween that rests at its end is paused and counts as not running.
    return motion && !motion->b_paused;
}

Tween& Tween::Keep()
{
    if (const auto motion = FindMotion(id)) motion->b_kept = true;
    return *this;
}

void Tween::Pause()
{
    if (const auto motion = FindMotion(id)) motion->b_paused = true;
}

void Tween::Restart()
{
    const auto motion = FindMotion(id);
    if (!motion) return;
    // Back to the start value that `begin` once read; a motion still in its delay has none to go
    // back to.
    if (motion->set) motion->set(0);
    // Runs the parts backward to the beginning, while `partsTime` still tells how far they had
    // come.
    motion->SeekParts(0);
    // The delay counts from here again.
    motion->start = GameTime();
    motion->cycle = 0;
    motion->b_paused = false;
}

void Tween::Stop(Kill how)
{
    // Taken out before the end is shown, so a callback that stops the same tween finds nothing and
    // cannot run in a circle.
    const std::shared_ptr<Motion> motion = TakeMotion(id);
    if (!motion || how == Kill::asItIs || motion->IsOrphan()) return;
    Guarded("tween", [&] { motion->Seek(motion->Length()); });
    motion->Tell();
}

void Tween::StopAll(const Object& object, Kill how)
{
    // Exactly this object, not those below it. A sequence is stopped as a whole when one of its
    // parts moves the object.
    StopWhere([&](const Object& moved) { return &moved == &object; }, how);
}

// This and the settings below also work on a running tween: Seek works everything out anew from
// the start time, so the value may jump at the next advance.
Tween& Tween::Ease(engine::Ease ease)
{
    if (const auto motion = FindMotion(id)) motion->ease = ease;
    return *this;
}

Tween& Tween::Delay(float seconds)
{
    if (const auto motion = FindMotion(id)) motion->delay = seconds;
    return *this;
}

Tween& Tween::Loop(int times)
{
    if (const auto motion = FindMotion(id)) motion->loops = times;
    return *this;
}

// Each way counts as one: 2 goes there and back and ends at the start, 3 ends at the goal.
Tween& Tween::BackAndForth(int times)
{
    if (const auto motion = FindMotion(id)) motion->b_backAndForth = true;
    return Loop(times);
}

Tween& Tween::Then(Thing& owner, std::function<void()> call)
{
    if (const auto motion = FindMotion(id)) {
        // There is room for one callback; a second Then replaces the first.
        motion->owner = owner;
        motion->then = std::move(call);
    }
    return *this;
}

// ---- sequences

Tween Tween::Sequence()
{
    Motion& motion = StartMotion();
    // Any other ease would let the parts run unevenly, as it acts on their common time.
    motion.ease = engine::Ease::linear;
    Tween tween;
    tween.id = motion.id;
    return tween;
}

static void AddPart(Motion& sequence, std::shared_ptr<Motion> part, float start)
{
    // From here on `start` counts from the beginning of the sequence and no longer in game time.
    part->start = sequence.lastStart = start;
    // After parts of 1 and 2 seconds in a row the sequence lasts 3. Joining one of 0.5 beside the
    // second lets it end at 1.5, and the 3 stays.
    sequence.seconds = std::max(sequence.seconds, start + float(part->Length()));
    if (part->loops == Tween::endless) part->loops = 1;  // or the sequence would never go on
    sequence.parts.push_back(std::move(part));
}

Tween& Tween::Append(Tween next)
{
    // Taken out of the list, the part is moved by the sequence alone, and its old handle finds
    // nothing any more. Settings such as a delay must therefore be made before.
    std::shared_ptr<Motion> part = TakeMotion(next.id);
    // Begins when everything so far has ended, long joined parts and waits included.
    if (const auto motion = FindMotion(id); motion && part) AddPart(*motion, std::move(part), motion->seconds);
    return *this;
}

Tween& Tween::Join(Tween beside)
{
    std::shared_ptr<Motion> part = TakeMotion(beside.id);
    if (const auto motion = FindMotion(id); motion && part) AddPart(*motion, std::move(part), motion->lastStart);
    return *this;
}

Tween& Tween::Wait(float seconds)
{
    // Only the end moves: the next Append comes later, while a Join still goes beside the part
    // before the wait.
    if (const auto motion = FindMotion(id)) motion->seconds += seconds;
    return *this;
}

Tween& Tween::Append(Thing& owner, std::function<void()> call)
{
    // An empty sequence has no length, so it is over as soon as its turn comes and makes its call
    // then.
    return Append(Sequence().Then(owner, std::move(call)));
}

// ---- positions, turns and sizes

Tween Tween::Move(Object& object, Vec3 goal, float seconds)
{
    // The functions run long after this call has returned. Capturing by reference works because
    // `object` is itself a reference; a local value or a parameter passed by value must be
    // captured by copy, as the axis is below.
    return To(
        object, goal, seconds, [&] { return object.Position(); }, [&](Vec3 at) { object.SetPosition(at); });
}

Tween Tween::MoveLocal(Object& object, Vec3 goal, float seconds)
{
    return To(
        object, goal, seconds, [&] { return object.LocalPosition(); }, [&](Vec3 at) { object.SetLocalPosition(at); });
}

Tween Tween::MoveAnchored(Object& object, Vec2 goal, float seconds)
{
    return To(
        object, goal, seconds, [&] { return object.Anchored(); }, [&](Vec2 at) { object.SetAnchored(at); });
}

Tween Tween::Move(Object& object, Axis axis, float goal, float seconds)
{
    return To(
        object, goal, seconds, [&object, axis] { return object.Position()[int(axis)]; },
        [&object, axis](float at) {
            Vec3 position = object.Position();
            // The rest of the position is read anew in each step, so other tweens can move the
            // other axes at the same time.
            position[int(axis)] = at;
            object.SetPosition(position);
        });
}

Tween Tween::MoveLocal(Object& object, Axis axis, float goal, float seconds)
{
    return To(
        object, goal, seconds, [&object, axis] { return object.LocalPosition()[int(axis)]; },
        [&object, axis](float at) {
            Vec3 position = object.LocalPosition();
            position[int(axis)] = at;
            object.SetLocalPosition(position);
        });
}

Tween Tween::TurnTo(Object& object, Vec3 degrees, float seconds)
{
    return Start(object, seconds, [&object, goal = FromEuler(degrees)] {
        return [&object, goal, from = object.LocalRotation()](float share) {
            // Takes the shorter way round: from no turn to 270 degrees it goes 90 degrees back.
            object.SetLocalRotation(glm::slerp(from, goal, share));
        };
    });
}

Tween Tween::TurnBy(Object& object, Vec3 degrees, float seconds)
{
    return Start(object, seconds, [&object, degrees] {
        return [&object, degrees, from = object.LocalRotation()](float share) {
            // The angles are scaled before they become a rotation, so 360 degrees make a full
            // round, where a blend between the two ends would see no difference. The turn is about
            // the object's own axes.
            object.SetLocalRotation(from * FromEuler(degrees * share));
        };
    });
}

Tween Tween::Scale(Object& object, float goal, float seconds) { return Scale(object, Vec3(goal), seconds); }

Tween Tween::Scale(Object& object, Vec3 goal, float seconds)
{
    return To(
        object, goal, seconds, [&] { return object.LocalScale(); }, [&](Vec3 size) { object.SetLocalScale(size); });
}

Tween Tween::Scale(Object& object, Axis axis, float goal, float seconds)
{
    return To(
        object, goal, seconds, [&object, axis] { return object.LocalScale()[int(axis)]; },
        [&object, axis](float size) {
            Vec3 scale = object.LocalScale();
            scale[int(axis)] = size;
            object.SetLocalScale(scale);
        });
}

// ---- paths

namespace {
// A smooth curve through points. It passes them in even speed, measured along ten samples a segment.
struct Curve {
    std::vector<Vec3> points;
    std::vector<float> lengths;  // up to each sample
    static constexpr int samples = 10;

    explicit Curve(std::vector<Vec3> through) : points(std::move(through))
    {
        lengths.push_back(0);
        // Three points make two segments and 20 samples, so 21 lengths with the 0 in front. There
        // must be at least one point; a single one gives just the 0.
        const int count = int(points.size() - 1) * samples;
        for (int i = 1; i <= count; ++i) lengths.push_back(lengths.back() + glm::distance(Sample(i), Sample(i - 1)));
    }

    Vec3 Sample(float position) const  // 0 to the number of samples
    {
        const int last = int(points.size()) - 1;
        // Keeps the very last sample in the last segment: with three points, position 20 stays in
        // segment 1 at t = 1 instead of beginning a segment 2.
        const int i = std::clamp(int(position / samples), 0, std::max(last - 1, 0));
        const auto point = [&](int index) {  // the curve goes on straight beyond its ends
            // With points at 0 and 2 the one before the first is taken to be at -2.
            if (index < 0) return points[0] * 2.f - points[std::min(1, last)];
            if (index > last) return points[last] * 2.f - points[std::max(last - 1, 0)];
            return points[index];
        };
        const Vec3 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
        const float t = position / samples - i;
        // A Catmull-Rom spline: it is at b for t = 0 and at c for t = 1, while a and d only shape
        // the direction there.
        return 0.5f *
               (2.f * b + t * ((c - a) + t * ((2.f * a - 5.f * b + 4.f * c - d) + t * (3.f * b - a - 3.f * c + d))));
    }

    Vec3 At(float share) const
    {
        const float way = share * lengths.back();
        const auto next = std::ranges::upper_bound(lengths, way);
        // No length is greater than the whole, so the end comes here, as do shares past 1 from an
        // ease such as outBack.
        if (next == lengths.end()) return points.back();
        const auto before = std::prev(next);
        // With lengths 0, 1, 3 and a way of 2 the position is 1 + (2 - 1) / (3 - 1) = 1.5. The
        // next length is greater than the way and the one before is not, so the divisor is above 0
        // even where points coincide.
        return Sample(float(before - lengths.begin()) + (way - *before) / (*next - *before));
    }
};
}  // namespace

Tween Tween::MoveAlong(Object& object, std::vector<Vec3> points, float seconds)
{
    if (points.empty()) throw Error("a path without points");
    // The curve is measured once, here, and shared by the functions. It begins at the first point,
    // wherever the object is at that time.
    return Start(object, seconds, [&object, curve = std::make_shared<Curve>(std::move(points))] {
        return [&object, curve](float share) {
            const Vec3 position = curve->At(share);
            if (object.HasRect())
                object.SetAnchored(Vec2(position));
            else
                object.SetPosition(position);
        };
    });
}

// ---- colours

Tween Tween::Colour(Object& object, engine::Colour goal, float seconds)
{
    return Start(object, seconds, [&object, goal] {
        const auto shown = FindAnimatedField<engine::Colour>(object, "colour");
        // Without such a field the tween changes nothing, but it still takes its time and makes
        // its call.
        const engine::Colour from = shown ? *shown.field : goal;
        return [=](float share) {
            const auto mix = [=](float a, float b) { return a * (1 - share) + b * share; };
            if (shown)
                *shown.field = {mix(from.r, goal.r), mix(from.g, goal.g), mix(from.b, goal.b), mix(from.a, goal.a)};
        };
    });
}

Tween Tween::Alpha(Object& object, float goal, float seconds)
{
    return Start(object, seconds, [&object, goal] {
        const AnimatedField<float> shown = FindAlpha(object);
        return [=, from = shown ? *shown.field : goal](float share) {
            if (shown) *shown.field = from * (1 - share) + goal * share;
        };
    });
}

// ---- swings

// Where a swinging thing turns back, seen from its position at rest; the first and the last are at rest.
static Vec3 SwingAt(const std::vector<Vec3>& turns, float share)
{
    const float position = share * float(turns.size() - 1);
    // With four turns a share of 0.5 is position 1.5, halfway from turn 1 to turn 2. The limit
    // lets a share of 1 end on the last turn instead of reading past it; there must be at least
    // two.
    const size_t i = std::min(size_t(position), turns.size() - 2);
    return glm::mix(turns[i], turns[i + 1], Eased(Ease::inOutSine, position - float(i)));
}

static std::vector<Vec3> ShakeTurns(const Tween::Swings& swings)
{
    std::vector<Vec3> turns{Vec3(0)};
    // At least one swing, as the count is also divided by.
    const int count = std::max(swings.vibrato, 1);
    float angle = RandomFloat(0, 360);
    for (int i = 0; i < count; ++i) {
        // Four fading swings have 1, 0.75, 0.5 and 0.25 of the strength.
        const float strength = swings.strength * (swings.b_fading ? 1 - float(i) / float(count) : 1);
        turns.push_back(Vec3(std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), 0) * strength);
        // Half a round on, give or take the randomness, so the next swing goes roughly to the
        // other side.
        angle += 180 + RandomFloat(-swings.randomness, swings.randomness);
    }
    turns.push_back(Vec3(0));
    return turns;
}

Tween Tween::ShakePosition(Object& object, float seconds, Swings swings)
{
    return Start(object, seconds, [&object, swings] {
        // The swings are drawn when the tween begins, so its loops repeat the same shake.
        return [&object, turns = ShakeTurns(swings), rest = object.LocalPosition()](float share) {
            const Vec3 aside = SwingAt(turns, share);
            // The offset follows the object's own axes. The end is set to the rest itself, so
            // nothing remains of the shake.
            object.SetLocalPosition(share >= 1 ? rest : rest + object.LocalRotation() * aside);
        };
    });
}

Tween Tween::ShakeScale(Object& object, float seconds, Swings swings)
{
    return Start(object, seconds, [&object, swings] {
        return [&object, turns = ShakeTurns(swings), rest = object.LocalScale()](float share) {
            // The turns have no z, so only the width and height shake.
            object.SetLocalScale(rest + SwingAt(turns, share));
        };
    });
}

Tween Tween::PunchScale(Object& object, Vec3 offset, float seconds, int vibrato, float elasticity)
{
    std::vector<Vec3> turns{Vec3(0)};
    // Every second swing goes the other way, weakened by the elasticity: vibrato 4 and elasticity
    // 0.5 give 1, -0.375, 0.5 and -0.125 times the offset.
    for (int i = 0; i < std::max(vibrato, 1); ++i)
        turns.push_back(offset * (1 - float(i) / float(std::max(vibrato, 1))) * (i % 2 ? -elasticity : 1.f));
    turns.push_back(Vec3(0));
    return Start(object, seconds, [&object, turns] {
        return [&object, turns, rest = object.LocalScale()](float share) {
            object.SetLocalScale(rest + SwingAt(turns, share));
        };
    });
}

}  // namespace engine
