#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace engine {

class Component;
struct ClassInfo;

// Layers, 0 to 31, serve physics and drawing alike. A game adds its own.
namespace Layers {
constexpr uint8_t Default = 0, UI = 5;
uint8_t Define(std::string_view name, uint8_t layer);  // for scene files; gives the layer back
int ByName(std::string_view name);                     // -1 when unknown
constexpr uint32_t Mask(auto... layers) { return ((1u << int(layers)) | ... | 0u); }
}  // namespace Layers

// A text kept once for all who use it; comparing two is comparing two addresses.
class Name {
public:
    Name();
    Name(std::string_view text);
    Name(const char* text) : Name(std::string_view(text)) {}
    Name(const std::string& text) : Name(std::string_view(text)) {}
    const std::string& Text() const { return *text; }
    bool operator==(const Name&) const = default;

    static bool WasUsed(std::string_view text);  // as a name, ever since the program started

private:
    const std::string* text;
};

// The rectangle of a UI object. Sizes and positions are in canvas units (750 high), y up.
struct Rect {
    Vec2 anchorMin{0.5f, 0.5f};  // share of the parent's rectangle, 0..1
    Vec2 anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchored{0, 0};       // from the anchors to the pivot
    Vec2 sizeDelta{100, 100};  // the size, or what is added to the anchors' distance
};

enum class Keep { world, local };

// One node of the tree: a name, a transform, components and children.
class alignas(cacheLine) Object final : public Thing {
public:
    static Object& Create(Name name, Object* parent = nullptr);
    static Object& CreateUI(Name name, Object* parent = nullptr);  // with a rectangle

    // A deep copy in its present state, named "… (Copy)"; references inside the tree lead into the copy.
    // Handlers added by code, routines and tweens stay behind. Created hooks run before it returns.
    Object& Copy(Object* newParent = nullptr, Keep keep = Keep::local) const;
    Object& CopyAt(Vec3 position, Quat turn = noTurn, Object* newParent = nullptr) const;

    // Out of every look-up, list and contact at once; gone at the end of the frame, with all below it,
    // also with what is put below it until then.
    void Destroy();
    void DestroyAfter(float gameSeconds);
    void DestroyChildren();

    // ---- name, activity, parent and children

    const std::string& GetName() const { return name.Text(); }
    Name GetNameKey() const { return name; }
    void SetName(Name newName) { name = newName; }

    void SetActive(bool active);
    bool IsActiveSelf() const { return b_activeSelf; }
    bool IsActive() const { return b_active; }  // in the tree: itself and all above it

    void SetLayerRecursively(uint8_t newLayer);  // the whole subtree

    Ref<Object> Parent() const { return parent; }
    void SetParent(Object* newParent, Keep keep = Keep::world);
    int ChildCount() const { return int(children.size()); }
    Ref<Object> Child(int index) const;                  // raises an error outside 0..ChildCount()-1
    Ref<Object> FindChild(Name wanted) const;            // direct children only
    Ref<Object> Find(Name wanted) const;                 // any depth, depth first, itself left out
    Ref<Object> FindPath(std::string_view names) const;  // "panel/box/button", each step a direct child
    const std::vector<Object*>& Children() const { return children; }
    bool IsBelow(const Object& other) const;  // itself included

    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetFirst() { SetSiblingIndex(0); }
    void SetLast() { SetSiblingIndex(1 << 30); }

    // Stays when another scene is loaded, with all below it. Only for objects without a parent.
    void KeepOverScenes();

    // ---- components

    template <class T>
    T& Add();
    Component& Add(const ClassInfo& type);
    template <class T>
    Ref<T> Get() const;  // the first of this class on the object itself
    template <class T>
    Ref<T> GetInParents() const;  // itself, then the nearest above
    template <class T>
    Ref<T> GetBelow(bool withInactive = false) const;  // itself first, then below
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool withInactive = false) const;
    // The component of a descendant that has to be there; raises "pageCach has no im_getOver". Prefer a field: the
    // packer checks those.
    template <class T>
    T& Need(Name descendant) const;
    const std::vector<Component*>& Components() const { return components; }

    // ---- transform

    Vec3 Position() const { return Vec3(World()[3]); }
    Vec3 LocalPosition() const;
    Quat Rotation() const;
    Quat LocalRotation() const { return localRotation; }
    Vec3 LocalScale() const { return localScale; }
    Vec3 Scale() const;  // of the whole chain
    Vec3 Euler() const { return ToEuler(Rotation()); }
    Vec3 LocalEuler() const { return ToEuler(localRotation); }

    void SetPosition(Vec3 position);
    void SetLocalPosition(Vec3 position);
    void SetRotation(Quat turn);
    void SetLocalRotation(Quat turn);
    void SetLocalScale(Vec3 scale);
    void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    void Turn(Vec3 degrees, bool b_worldAxes = false);
    void LookAt(Vec3 point);

    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 ToWorld(Vec3 localPoint) const { return Vec3(World() * Vec4(localPoint, 1)); }
    Vec3 ToLocal(Vec3 worldPoint) const;

    const Mat4& World() const
    {
        if (b_moved) Settle();
        return world;
    }
    // Changes whenever World() or the rectangle's size does.
    uint32_t MoveCount() const
    {
        if (b_moved) Settle();
        return moveCount;
    }

    // Whether a component on it has, or once had, hooks for contacts.
    bool HearsContacts() const { return b_contacts; }

    // ---- the rectangle of a UI object

    bool HasRect() const { return b_rect; }
    const Rect& GetRect() const { return rect; }
    void SetRect(const Rect& newRect);
    Vec2 Anchored() const { return rect.anchored; }
    void SetAnchored(Vec2 position);
    Vec2 Size() const;  // canvas units
    void SetSize(Vec2 size);

private:
    // In the order of their use, a cache line each: what a step writes, what Settle() reads, what it gives, the rest.
    mutable bool b_moved = true;
    mutable bool b_childSettled = false;  // one of them, since this one moved
    bool b_rect = false;
    bool b_active = true;
    bool b_contacts = false;
    Quat localRotation = noTurn;
    Vec3 localPosition{0};
    mutable uint32_t moveCount = 0;

    std::vector<Object*> children;
    Object* parent = nullptr;
    Vec3 localScale{1};
    mutable Vec3 settledLocal{0};  // localPosition, or what the rectangle gives
    mutable Vec2 size{0};

    mutable Mat4 world{1};

    Rect rect;
    std::vector<Component*> components;
    Name name;
    bool b_activeSelf = true;
    bool b_persistent = false;
    bool b_template = false;  // part of an asset: runs no hooks

public:
    uint8_t layer = 0;
    Name tag;

private:
    void MarkMoved() const;
    void Settle() const;
    Vec2 AnchorPoint() const;

    template <class T>
    friend class Ref;
    friend struct Lifecycle;
};

using ObjectRef = Ref<Object>;

// One more entry of a list: an active copy of the template, last in the grid.
template <class Row>
Row& AddRow(const Object& rowTemplate, Object& grid);

[[noreturn]] void RaiseMissing(const Object& owner, std::string_view what);
std::string TypeName(const std::type_info& type);  // without its namespace

}  // namespace engine

namespace MyGame {
using engine::ObjectRef;
}

#include "engine/core/Object.inl"
