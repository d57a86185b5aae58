/*
 * Makes, copies, switches and removes objects and components, and runs their hooks. Each thing
 * sits in a slot of one table, and its memory is kept until that slot is used again. Making only
 * enters a component in the lists; settling it calls OnCreated and the switch hooks, StartDue
 * starts it, and only then do steps, frames and lates reach it. Condemning only marks and queues;
 * TakeAway later calls the last hooks and gives the slots back.
 */
#include "engine/core/Lifecycle.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Routines.h"

namespace engine {

// ---- slots

// Slot 0 is nobody's. Handles are tested until the very end of the program, so this list is never destroyed.
static std::vector<HandleSlot>& allSlots = *new std::vector<HandleSlot>(1);
HandleSlot* slots = allSlots.data();
static std::deque<uint32_t> goneObjects;
static uint32_t lastId = 0;

// "UI_Mail.im_getOver"; empty when no listed field lies at this address.
static std::string NameOfField(const void* address)
{
    for (const HandleSlot& slot : allSlots) {
        const auto* component = dynamic_cast<const Component*>(slot.thing);
        // The subtraction is unsigned, so an address below the component wraps to a huge number
        // and one comparison checks both ends.
        if (!component || uintptr_t(address) - uintptr_t(component) >= component->GetClass().size) continue;
        for (const FieldInfo& field : component->GetClass().fields)
            if (field.In(component) == address) return TypeName(typeid(*component)) + "." + field.name;
    }
    return "";
}

void RaiseEmpty(const void* handle, const std::type_info& type, bool b_wasSet)
{
    // The name is found from the handle's own address: listed statics first, then the listed
    // fields of components.
    std::string name = NameOfStatic(handle);
    if (name.empty()) name = NameOfField(handle);
    if (name.empty()) name = "a handle";
    throw Error(name + " (" + TypeName(type) + (b_wasSet ? ") has gone" : ") was never set"));
}

uint32_t Lifecycle::NewSlot()
{
    allSlots.emplace_back();
    // Growing may move the table, so the pointer is read again; a reference to a slot must not be
    // held across this call.
    slots = allSlots.data();
    return uint32_t(allSlots.size() - 1);
}

// Takes the slot that has been empty longest, so that dead things stay readable as long as possible.
static uint32_t OldestSlot(std::deque<uint32_t>& gone)
{
    if (gone.empty()) return Lifecycle::NewSlot();
    const uint32_t slot = gone.front();
    gone.pop_front();
    return slot;
}

static void Settle(uint32_t slot, Thing* thing)
{
    slots[slot].thing = thing;
    // A handle that remembers the earlier generation no longer matches, even though the slot is
    // filled again.
    slots[slot].generation++;
    slots[slot].b_present = true;
}

// Top objects. Condemned ones and templates are taken out, so Tell and DestroyScene do not come
// across them.
std::vector<Object*> Lifecycle::roots;

// In blocks, since the heap would waste a cache line on aligning each. Like the slots, they are never freed.
static void* MemoryForObject()
{
    struct alignas(Object) Cell {
        std::byte bytes[sizeof(Object)];
    };
    constexpr size_t cellsOfBlock = 256;
    static auto& blocks = *new std::vector<Cell*>;
    // Starts as if a block were full, so the first call allocates one.
    static size_t used = cellsOfBlock;
    if (used == cellsOfBlock) {
        blocks.push_back(new Cell[cellsOfBlock]);
        used = 0;
    }
    return &blocks.back()[used++];
}

// Gives the object its slot, id and name only; the caller links it to a parent or to the roots.
Object& Lifecycle::MakeObject(Name name)
{
    const uint32_t slot = OldestSlot(goneObjects);
    Thing* before = slots[slot].thing;
    // The dead object is destroyed only now, when its slot is needed, and the new one is built in
    // the same memory.
    if (before) before->~Thing();
    Object* object = new (before ? static_cast<void*>(before) : MemoryForObject()) Object;
    Settle(slot, object);
    object->slot = slot;
    object->id = ++lastId;
    object->name = name;
    return *object;
}

// ---- components

namespace {

struct Making {
    const ClassInfo* type;
    Object* owner;
};

// Out of date once the component has another id: it has gone or begins anew.
struct Turn {
    Component* component;
    int id;
};

struct HookLists {
    std::vector<Turn> steps, frames, lates;  // by id
    std::vector<Component*> starts;

    // Ids only rise, so adding at the end keeps each list sorted by id.
    void Join(Component& component, const ClassInfo& type)
    {
        const Turn turn{&component, component.Id()};
        if (type.b_step) steps.push_back(turn);
        if (type.b_frame) frames.push_back(turn);
        if (type.b_late) lates.push_back(turn);
    }
};

}  // namespace

static Making making;
static HookLists hooks;
static std::unordered_map<const ClassInfo*, std::vector<uint32_t>> slotsOfClass;  // a slot stays with its class

// Class and owner come through `making`, so derived classes need no constructor arguments. They
// are read before any field of the derived class is built, so a nested making may overwrite them.
Component::Component() : object(making.owner), type(making.type) {}

// Calls no hook, which leaves time to fill the fields; SettleComponent has to follow for the
// component to come alive.
Component& Lifecycle::MakeComponent(const ClassInfo& type, Object& owner)
{
    auto& info = const_cast<ClassInfo&>(type);
    // A class reuses only its own slots, so the old memory always has the right size and a reused
    // slot is already in slotsOfClass.
    const uint32_t slot = OldestSlot(info.gone);
    Thing* before = slots[slot].thing;
    // Finds the start of the whole component wherever its Thing part lies. This needs a living
    // object, so it comes before the destructor.
    void* memory = before ? dynamic_cast<void*>(before) : ::operator new(type.size);
    if (before)
        before->~Thing();
    else
        slotsOfClass[&type].push_back(slot);

    making = {&type, &owner};
    Component* component = type.make(memory);
    // Comes after the constructor, whose defaults it replaces. In a copy, CopyFields later writes
    // over these values.
    if (type.b_namedFields)
        for (const FieldInfo& field : type.fields)
            if (field.type->begin) field.type->begin(field.In(component), field.name);
    Settle(slot, component);
    component->slot = slot;
    component->id = ++lastId;
    owner.components.push_back(component);
    hooks.Join(*component, type);
    if (type.b_contacts) owner.b_contacts = true;
    // An owner that is already going takes the newcomer along; as it was never created, it goes
    // without any hook.
    if (owner.b_condemned) Condemn(*component);
    return *component;
}

// Includes components that are off or on inactive objects. The order is that of the slots, which
// after reuse is not the order of making.
std::vector<Component*> Lifecycle::AllOf(const ClassInfo& type)
{
    std::vector<Component*> all;
    for (const uint32_t slot : slotsOfClass[&type]) {
        auto* component = static_cast<Component*>(slots[slot].thing);
        if (slots[slot].b_present && !component->b_condemned && !component->object->b_template)
            all.push_back(component);
    }
    return all;
}

// Calls what the component's present state makes due: created, switched on, switched off.
void Lifecycle::SettleComponent(Component& component)
{
    Object& owner = *component.object;
    if (owner.b_template) return;

    const bool b_active = owner.b_active && !component.b_condemned;
    if (b_active && !component.b_created) {
        // Set before the hook, so that a SettleComponent from inside OnCreated does not call it
        // again. A component that is off gets OnCreated too, as long as its object is active.
        component.b_created = true;
        Guarded(&component, "OnCreated", [&] { component.OnCreated(); });
        // OnCreated may have destroyed the component or switched off its object.
        if (component.b_condemned || !owner.b_active) return;
    }

    const bool b_on = b_active && component.b_enabled;
    // Without a change nothing is called, so settling twice does no harm.
    if (b_on == component.b_on) return;
    component.b_on = b_on;
    // Switched on, off and on again before StartDue, a component is listed twice; StartDue skips
    // the second entry.
    if (b_on && !component.b_started) hooks.starts.push_back(&component);
    Guarded(&component, b_on ? "OnSwitchedOn" : "OnSwitchedOff",
            [&] { b_on ? component.OnSwitchedOn() : component.OnSwitchedOff(); });
}

void Lifecycle::CollectComponents(Object& object, std::vector<Component*>& list)
{
    list.insert(list.end(), object.components.begin(), object.components.end());
    for (Object* child : object.children) CollectComponents(*child, list);
}

void Lifecycle::SetActiveInTree(Object& object, bool b_parentActive)
{
    // All flags of the tree are set before the first hook runs, so no hook sees a half-switched
    // tree.
    if (!object.b_template && SpreadActive(object, b_parentActive)) Wake(object);
}

bool Lifecycle::SpreadActive(Object& object, bool b_parentActive)
{
    const bool b_now = object.b_activeSelf && b_parentActive;
    // Without a change here nothing changes below either, so the walk stops. A child with its own
    // flag off stays off when its parent comes on, and so does all below it.
    if (std::exchange(object.b_active, b_now) == b_now) return false;
    for (Object* child : object.children) SpreadActive(*child, b_now);
    return true;
}

void Lifecycle::Wake(Object& root)
{
    std::vector<Component*> components;
    // Collected beforehand, since the hooks may add or remove components and children.
    CollectComponents(root, components);
    for (Component* component : components) {
        if (component->b_condemned) continue;
        // Only an inactive object ends routines, not a component that is merely off. They stop
        // before OnSwitchedOff is called.
        if (component->routines > 0 && !component->object->b_active) Routines::StopOf(*component);
        SettleComponent(*component);
    }
}

// Lets a living tree begin anew under new ids, while slots and generations stay, so handles remain
// good. If a component's id goes from 7 to 40, RunList drops the turn with 7 and uses the one with
// 40, at the end of the list.
void Lifecycle::Renew(Object& root)
{
    root.id = ++lastId;
    for (Component* component : root.components) {
        component->id = ++lastId;
        // It must pass StartDue again before its steps run, but OnStarted is not called a second
        // time.
        component->b_livedBefore |= std::exchange(component->b_started, false);
        hooks.Join(*component, *component->type);
    }
    for (Object* child : root.children) Renew(*child);
}

// Children are marked too, because SettleComponent and AllOf ask only the component's own object.
void Lifecycle::MarkTemplate(Object& root)
{
    root.b_template = true;
    std::erase(roots, &root);
    for (Object* child : root.children) MarkTemplate(*child);
}

// ---- copies

static uint32_t copyRound = 0;

uint32_t TwinSlot(uint32_t slot, uint32_t generation) { return Lifecycle::TwinSlot(slot, generation); }

// Answers the copy's slot for a thing copied in the present round, otherwise 0, the slot of
// nobody. The round number spares clearing old marks: in round 5 a thing stamped 4 counts as not
// copied.
uint32_t Lifecycle::TwinSlot(uint32_t slot, uint32_t generation)
{
    const HandleSlot& here = slots[slot];
    if (here.generation != generation || !here.thing || here.thing->copyRound != copyRound) return 0;
    return here.thing->copySlot;
}

// Works in two passes: first all objects and components are made, then the fields are copied, so
// that TwinSlot can answer for the whole tree by then. No hook is called here.
Object& Lifecycle::Copy(const Object& source, Object* parent)
{
    ++copyRound;
    Object& copy = CopyObjects(source, parent);
    copy.name = Name(source.GetName() + " (Copy)");
    (parent ? parent->children : roots).push_back(&copy);
    CopyFields(source);
    if (parent && parent->b_condemned) Condemn(copy);
    return copy;
}

Object& Lifecycle::CopyObjects(const Object& source, Object* parent)
{
    Object& copy = MakeObject(source.name);
    source.copyRound = copyRound;
    source.copySlot = copy.slot;

    copy.parent = parent;
    copy.tag = source.tag;
    copy.layer = source.layer;
    copy.b_activeSelf = source.b_activeSelf;
    // Relies on the parent's flag being final, which holds since parents are copied before their
    // children. The template mark is not taken over, so a template's copy is an ordinary object.
    copy.b_active = source.b_activeSelf && (!parent || parent->b_active);
    copy.b_rect = source.b_rect;
    copy.rect = source.rect;
    copy.localPosition = source.localPosition;
    copy.localRotation = source.localRotation;
    copy.localScale = source.localScale;

    copy.components.reserve(source.components.size());
    for (const Component* component : source.components) {
        Component& twin = MakeComponent(*component->type, copy);
        twin.b_enabled = component->b_enabled;
        component->copyRound = copyRound;
        component->copySlot = twin.slot;
    }
    copy.children.reserve(source.children.size());
    for (const Object* child : source.children) copy.children.push_back(&CopyObjects(*child, &copy));
    return copy;
}

void Lifecycle::CopyFields(const Object& source)
{
    for (const Component* component : source.components) {
        auto* twin = static_cast<Component*>(slots[component->copySlot].thing);
        for (const FieldInfo& field : component->type->fields) field.type->copy(field.In(component), field.In(twin));
    }
    for (const Object* child : source.children) CopyFields(*child);
}

// ---- going

static std::vector<Object*> goingObjects;
// Filled by Condemn, even while hooks run, and emptied by TakeAway.
static std::vector<Component*> goingComponents;

void Lifecycle::Detach(Object& object)
{
    std::vector<Object*>& siblings = object.parent ? object.parent->children : roots;
    const auto found = std::ranges::find(siblings, &object);
    // A template is not among the roots, so nothing may be found.
    if (found != siblings.end()) siblings.erase(found);
}

// Only the top object leaves its parent; the tree below stays linked, so the last hooks can still
// walk it.
void Lifecycle::Condemn(Object& object)
{
    if (object.b_condemned) return;
    Detach(object);
    CondemnTree(object);
}

void Lifecycle::CondemnTree(Object& object)
{
    object.b_condemned = true;
    goingObjects.push_back(&object);
    for (Component* component : object.components) {
        if (component->b_condemned) continue;
        component->b_condemned = true;
        goingComponents.push_back(component);
    }
    for (Object* child : object.children) CondemnTree(*child);
}

// Leaves its object's list at once, but OnSwitchedOff and OnDestroyed wait for TakeAway.
void Lifecycle::Condemn(Component& component)
{
    if (component.b_condemned) return;
    component.b_condemned = true;
    std::erase(component.object->components, &component);
    goingComponents.push_back(&component);
}

void Lifecycle::TakeAway()
{
    // The last hooks may condemn more, which fills the lists again; the loop goes on until both
    // stay empty.
    while (!goingObjects.empty() || !goingComponents.empty()) {
        const auto objects = std::exchange(goingObjects, {});
        const auto components = std::exchange(goingComponents, {});

        for (Component* component : components) {
            if (component->routines > 0) Routines::StopOf(*component);
            if (component->b_on) Guarded(component, "OnSwitchedOff", [&] { component->OnSwitchedOff(); });
            component->b_on = false;
            if (component->b_created) Guarded(component, "OnDestroyed", [&] { component->OnDestroyed(); });
        }
        // Must come before the slots are given back, or a start could reach a component newly made
        // in the same memory. The turns need no such care, as their ids give them away.
        std::erase_if(hooks.starts, [](const Component* component) { return component->b_condemned; });

        // Slots are released only after all hooks of this batch, so these things count as present
        // to each other until then.
        for (Component* component : components) {
            slots[component->slot].b_present = false;
            const_cast<ClassInfo*>(component->type)->gone.push_back(component->slot);
        }
        for (Object* object : objects) {
            slots[object->slot].b_present = false;
            goneObjects.push_back(object->slot);
        }
    }
}

void Lifecycle::DestroyScene()
{
    // Walks a duplicate of the list, since Condemn takes each root out of the real one.
    for (Object* root : std::vector(roots))
        if (!root->b_persistent) Condemn(*root);
    TakeAway();
}

// ---- hooks

void Lifecycle::StartDue()
{
    // OnStarted may make or switch on others; they are started in this same call.
    while (!hooks.starts.empty()) {
        const auto due = std::exchange(hooks.starts, {});
        for (Component* component : due) {
            // One that was switched off in the meantime is dropped here and listed again when it
            // comes back on.
            if (component->b_condemned || component->b_started || !component->b_on) continue;
            component->b_started = true;
            if (!component->b_livedBefore) Guarded(component, "OnStarted", [&] { component->OnStarted(); });
        }
    }
}

// Loads in three stages, each needing what an earlier one fetched. At index 10 it asks for
// component 16, the object slot of component 14 and the object of component 12.
static void PrefetchAfter(const std::vector<Turn>& list, size_t index)
{
    if (index + 6 >= list.size()) return;
    Prefetch(list[index + 6].component);
    list[index + 4].component->object.PrefetchSlot();
    list[index + 2].component->object.PrefetchThing();
}

// Runs the hook and closes gaps in the same pass. If the second of five turns is out of date, the
// third moves to its place and four remain. Components that are off keep their turn but are not
// called.
template <class Hook>
static void RunList(std::vector<Turn>& list, const char* name, Hook hook, bool Component::*b_on,
                    bool Component::*b_started)
{
    // By index: a hook may make components, which join the list and wait for their start.
    size_t kept = 0;
    for (size_t i = 0; i < list.size(); ++i) {
        PrefetchAfter(list, i);
        const Turn turn = list[i];
        Component& component = *turn.component;
        if (component.Id() != turn.id || component.IsCondemned()) continue;
        list[kept++] = turn;
        if (component.*b_on && component.*b_started) Guarded(&component, name, [&] { hook(component); });
    }
    // Turns that joined during the pass were visited as well, so cutting the list here loses none
    // of them.
    list.resize(kept);
}

void Lifecycle::RunSteps()
{
    RunList(
        hooks.steps, "OnStep", [](Component& c) { c.OnStep(); }, &Component::b_on, &Component::b_started);
}
void Lifecycle::RunFrames()
{
    RunList(
        hooks.frames, "OnFrame", [](Component& c) { c.OnFrame(); }, &Component::b_on, &Component::b_started);
}
void Lifecycle::RunLates()
{
    RunList(
        hooks.lates, "OnLate", [](Component& c) { c.OnLate(); }, &Component::b_on, &Component::b_started);
}

void Lifecycle::Tell(const char* name, void (*hook)(Component&))
{
    // Gathered first, since the hooks may change the tree. Whether a component is on is asked just
    // before its call, so one switched off by an earlier hook is passed over.
    std::vector<Component*> all;
    for (Object* root : std::vector(roots)) CollectComponents(*root, all);
    for (Component* component : all)
        if (component->b_on) Guarded(component, name, [&] { hook(*component); });
}

}  // namespace engine
