#pragma once
#include "engine/core/Class.h"

// Reaches what an image, a text or a camera shows through the listed fields of its class, so that
// animation needs no knowledge of them.
namespace engine {

template <class F>
struct AnimatedField {
    Ref<Component> owner;  // none: no component on the object has such a field
    F* field = nullptr;
    explicit operator bool() const { return bool(owner); }
};

template <class F>
AnimatedField<F> FindAnimatedField(const Object& object, std::string_view name)
{
    for (Component* component : object.Components()) {
        const FieldInfo* field = component->GetClass().Field(name);
        if (field && field->type == &TypeOf<F>()) return {*component, static_cast<F*>(field->In(component))};
    }
    return {};
}

// The field "alpha" of a component, else the opacity of its "colour".
inline AnimatedField<float> FindAlpha(const Object& object)
{
    if (const auto alpha = FindAnimatedField<float>(object, "alpha")) return alpha;
    const auto colour = FindAnimatedField<Colour>(object, "colour");
    return {colour.owner, colour ? &colour.field->a : nullptr};
}

}  // namespace engine
