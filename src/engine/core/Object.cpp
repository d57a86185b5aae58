/*
 * Keeps the tree of objects: names, parents and children, and transforms that are worked out only
 * when read. A setter changes local values and calls MarkMoved(), which flags the object and what
 * lies below it; the next read of the world matrix, the size or the local position runs Settle(),
 * which first settles the marked objects above. An object without a parent stands in
 * Lifecycle::roots, so that list and the children lists must change together with the parent
 * pointer. Making, copying, switching and destroying are passed on to Lifecycle.
 */
#include "engine/core/Object.h"

#include <cxxabi.h>

#include <algorithm>
#include <map>
#include <unordered_set>

#include "engine/core/Delays.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"

namespace engine {

static std::map<std::string, uint8_t, std::less<>>& LayersByName()
{
    // Made at first use, so Define() also works from the initialiser of a static in another source
    // file.
    static std::map<std::string, uint8_t, std::less<>> layers{{"Default", Layers::Default}, {"UI", Layers::UI}};
    return layers;
}

uint8_t Layers::Define(std::string_view name, uint8_t layer) { return LayersByName()[std::string(name)] = layer; }

int Layers::ByName(std::string_view name)
{
    const auto found = LayersByName().find(name);
    return found == LayersByName().end() ? -1 : found->second;
}

namespace {

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

}  // namespace

static auto& NameTexts()
{
    // Names point at these strings. An unordered_set leaves its elements in place when it grows,
    // and none is erased here, so the addresses stay good.
    static std::unordered_set<std::string, TextHash, std::equal_to<>> texts;
    return texts;
}

Name::Name()
{
    static const Name empty("");
    text = empty.text;
}

Name::Name(std::string_view wanted)
{
    auto found = NameTexts().find(wanted);
    if (found == NameTexts().end()) found = NameTexts().emplace(wanted).first;
    text = &*found;
}

bool Name::WasUsed(std::string_view text) { return NameTexts().contains(text); }

Object& Object::Create(Name name, Object* parent)
{
    Object& object = Lifecycle::MakeObject(name);
    Lifecycle::roots.push_back(&object);
    if (parent) object.SetParent(parent, Keep::local);
    return object;
}

Object& Object::CreateUI(Name name, Object* parent)
{
    Object& object = Create(name, parent);
    object.b_rect = true;
    object.layer = Layers::UI;
    return object;
}

Object& Object::Copy(Object* newParent, Keep keep) const
{
    // With Keep::world the copy is made without a parent first, as SetParent() is what works out
    // the local values that keep its place.
    Object& copy = Lifecycle::Copy(*this, keep == Keep::local ? newParent : nullptr);
    if (newParent && keep == Keep::world) copy.SetParent(newParent, Keep::world);
    Lifecycle::Wake(copy);
    return copy;
}

Object& Object::CopyAt(Vec3 position, Quat turn, Object* newParent) const
{
    Object& copy = Lifecycle::Copy(*this, newParent);
    // Placed before Wake(), so that created hooks already find it there.
    copy.SetPosition(position);
    copy.SetRotation(turn);
    Lifecycle::Wake(copy);
    return copy;
}

void Object::Destroy() { Lifecycle::Condemn(*this); }

void Object::DestroyAfter(float gameSeconds)
{
    Delays::Add(*this, *this, gameSeconds, {}, [this] { Destroy(); });
}

Component& Object::Add(const ClassInfo& type)
{
    Component& component = Lifecycle::MakeComponent(type, *this);
    Lifecycle::SettleComponent(component);
    return component;
}

void Object::SetActive(bool active)
{
    if (active == b_activeSelf) return;
    b_activeSelf = active;
    Lifecycle::SetActiveInTree(*this, !parent || parent->b_active);
}

void Object::SetLayerRecursively(uint8_t newLayer)
{
    layer = newLayer;
    for (Object* child : children) child->SetLayerRecursively(newLayer);
}

void Object::SetParent(Object* newParent, Keep keep)
{
    if (newParent == parent || b_condemned) return;
    if (newParent && newParent->IsBelow(*this)) throw Error(GetName() + " cannot go below itself");

    // Read before the parent changes, since all three are worked out through it.
    const Vec3 position = Position();
    const Quat turn = Rotation();
    const Vec3 scale = Scale();

    Lifecycle::Detach(*this);
    parent = newParent;
    if (b_rect && !b_template) Lifecycle::movedRects.push_back(*this);
    (parent ? parent->children : Lifecycle::roots).push_back(this);
    // MarkMoved() stops at an object already marked, so the flag is cleared to let the mark reach
    // children settled under the old parent.
    b_moved = false;
    MarkMoved();

    if (keep == Keep::world) {
        const Vec3 above = parent ? parent->Scale() : Vec3(1);
        // World scale 6 below a parent of scale 2 gives 3; a parent axis of 0 gives 0 instead of a
        // division by zero.
        SetLocalScale(
            {above.x ? scale.x / above.x : 0, above.y ? scale.y / above.y : 0, above.z ? scale.z / above.z : 0});
        SetRotation(turn);
        SetPosition(position);
    }
    if (parent && parent->b_condemned) return Lifecycle::Condemn(*this);
    if (b_template) return;
    Lifecycle::SetActiveInTree(*this, !parent || parent->b_active);
}

Ref<Object> Object::Child(int index) const
{
    if (index < 0 || index >= ChildCount()) throw Error(GetName() + " has no child " + std::to_string(index));
    return *children[index];
}

Ref<Object> Object::FindChild(Name wanted) const
{
    for (Object* child : children)
        if (child->name == wanted) return *child;
    return nullptr;
}

Ref<Object> Object::Find(Name wanted) const
{
    for (Object* child : children) {
        if (child->name == wanted) return *child;
        if (Ref<Object> found = child->Find(wanted)) return found;
    }
    return nullptr;
}

Ref<Object> Object::FindPath(std::string_view names) const
{
    const Object* at = this;
    while (!names.empty()) {
        // For "panel/box", end is 5 and six characters go, leaving "box"; there find() gives npos,
        // end becomes 3 and the text runs empty. An empty path gives the object itself.
        const size_t end = std::min(names.find('/'), names.size());
        const Ref<Object> next = at->FindChild(names.substr(0, end));
        if (!next) return nullptr;
        at = next.Get();
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return const_cast<Object*>(at);
}

bool Object::IsBelow(const Object& other) const
{
    for (const Object* up = this; up; up = up->parent)
        if (up == &other) return true;
    return false;
}

int Object::SiblingIndex() const
{
    const auto& siblings = parent ? parent->children : Lifecycle::roots;
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index)
{
    if (b_condemned) return;
    auto& siblings = parent ? parent->children : Lifecycle::roots;
    siblings.erase(std::ranges::find(siblings, this));
    // Clamped after the erase: of four siblings three are left, so any index above 2 puts it last.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

void Object::KeepOverScenes()
{
    if (parent) LogWarning(GetName() + " has a parent and goes with its scene");
    b_persistent = true;
}

// ---- transform

void Object::MarkMoved() const
{
    if (b_moved) return;  // then all below it are marked too
    b_moved = true;
    // Settle() of a child sets b_childSettled here. If it is unset, all children are still marked
    // from before and the walk can end, so repeated moves without a read between them cost little.
    if (!std::exchange(b_childSettled, false)) return;
    for (const Object* child : children) child->MarkMoved();
}

void Object::Settle() const
{
    // World matrix and rectangle both build on the parent's, so it goes first. An unmarked parent
    // has no marked object above it.
    if (parent && parent->b_moved) parent->Settle();

    settledLocal = localPosition;
    if (b_rect) {
        // A parent 200 wide with anchors 0 and 1 gives a span of 200, and a sizeDelta of -20 makes
        // the size 180. With equal anchors the span is 0 and sizeDelta is the size.
        const Vec2 span = parent && parent->b_rect ? parent->size * (rect.anchorMax - rect.anchorMin) : Vec2(0);
        size = span + rect.sizeDelta;
        settledLocal = Vec3(AnchorPoint() + rect.anchored, localPosition.z);
    }

    const glm::mat3 turn = glm::mat3_cast(localRotation);
    world = Mat4(Vec4(turn[0] * localScale.x, 0), Vec4(turn[1] * localScale.y, 0), Vec4(turn[2] * localScale.z, 0),
                 Vec4(settledLocal, 1));
    if (parent) {
        world = parent->world * world;
        parent->b_childSettled = true;
    }
    b_moved = false;
    ++moveCount;
}

// Where the pivot lies, seen from the parent's pivot, when nothing is added to the anchors.
Vec2 Object::AnchorPoint() const
{
    if (!parent || !parent->b_rect) return Vec2(0);
    // In a parent 200 wide with pivot 0.5, anchors 0 and 1 lie at -100 and 100; an own pivot of
    // 0.25 then gives -50.
    const Vec2 from = (rect.anchorMin - parent->rect.pivot) * parent->size;
    const Vec2 to = (rect.anchorMax - parent->rect.pivot) * parent->size;
    return from + (to - from) * rect.pivot;
}

Vec3 Object::LocalPosition() const
{
    if (b_moved) Settle();
    return settledLocal;
}

Quat Object::Rotation() const { return parent ? parent->Rotation() * localRotation : localRotation; }

Vec3 Object::Scale() const { return parent ? parent->Scale() * localScale : localScale; }

void Object::SetPosition(Vec3 position) { SetLocalPosition(parent ? parent->ToLocal(position) : position); }

void Object::SetLocalPosition(Vec3 position)
{
    if (b_rect) {
        // AnchorPoint() reads the parent's size, which is up to date only after settling.
        if (b_moved) Settle();
        rect.anchored = Vec2(position) - AnchorPoint();
    }
    localPosition = position;
    MarkMoved();
}

void Object::SetRotation(Quat turn) { SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * turn : turn); }

void Object::SetLocalRotation(Quat turn)
{
    // An equal value leaves the subtree settled and MoveCount() as it is.
    if (turn == localRotation) return;
    localRotation = turn;
    MarkMoved();
}

void Object::SetLocalScale(Vec3 scale)
{
    if (scale == localScale) return;
    localScale = scale;
    MarkMoved();
}

void Object::Turn(Vec3 degrees, bool b_worldAxes)
{
    // A factor on the left turns about the world's axes, one on the right about the object's own.
    if (b_worldAxes)
        SetRotation(FromEuler(degrees) * Rotation());
    else
        SetLocalRotation(localRotation * FromEuler(degrees));
}

void Object::LookAt(Vec3 point) { SetRotation(LookAlong(point - Position(), Rotation())); }

Vec3 Object::ToLocal(Vec3 worldPoint) const
{
    const Mat4& m = World();
    if (std::abs(glm::determinant(glm::mat3(m))) < 1e-12f) return Vec3(0);  // a scale of 0 has no inside
    return Vec3(glm::inverse(m) * Vec4(worldPoint, 1));
}

void Object::SetRect(const Rect& newRect)
{
    b_rect = true;
    rect = newRect;
    MarkMoved();
}

void Object::SetAnchored(Vec2 position)
{
    rect.anchored = position;
    MarkMoved();
}

Vec2 Object::Size() const
{
    if (b_moved) Settle();
    return size;
}

void Object::SetSize(Vec2 newSize)
{
    // Size is span plus sizeDelta, so adding the difference works for any anchors: size 180 with
    // sizeDelta -20, set to 150, gives -50.
    rect.sizeDelta += newSize - Size();
    MarkMoved();
}

void Object::DestroyChildren()
{
    for (Object* child : std::vector(children)) child->Destroy();
}

void RaiseMissing(const Object& owner, std::string_view what)
{
    throw Error(owner.GetName() + " has no " + std::string(what));
}

std::string TypeName(const std::type_info& type)
{
    // The demangler hands over memory from malloc, hence std::free; on failure it gives null and
    // the raw name is used.
    const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                          std::free);
    const std::string name = readable ? readable.get() : type.name();
    // "engine::Object" becomes "Object"; without a colon, npos + 1 wraps to 0 and the whole name
    // stays.
    return name.substr(name.rfind(':') + 1);
}

}  // namespace engine
