#pragma once
#include <concepts>

namespace engine {

// The one description of a class, made when it is first asked for.
template <class T>
ClassInfo& InfoOf();

int NewClassNumber();
bool IsA(const Component& component, int classNumber, bool (*test)(const Component&));

template <class T>
bool IsA(const Component& component)
{
    static const int number = NewClassNumber();
    return IsA(component, number, [](const Component& c) { return dynamic_cast<const T*>(&c) != nullptr; });
}

template <class T>
T& Object::Add()
{
    return static_cast<T&>(Add(InfoOf<T>()));
}

template <class T>
Ref<T> Object::Get() const
{
    for (Component* component : components)
        if (IsA<T>(*component)) return Ref<T>(*static_cast<T*>(component));
    return nullptr;
}

template <class T>
Ref<T> Object::GetInParents() const
{
    for (const Object* up = this; up; up = up->parent)
        if (Ref<T> found = up->Get<T>()) return found;
    return nullptr;
}

template <class T>
Ref<T> Object::GetBelow(bool withInactive) const
{
    if (!withInactive && !b_activeSelf) return nullptr;
    if (Ref<T> found = Get<T>()) return found;
    for (const Object* child : children)
        if (Ref<T> found = child->GetBelow<T>(withInactive)) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> Object::GetAllBelow(bool withInactive) const
{
    std::vector<Ref<T>> found;
    auto look = [&](auto& self, const Object& object) -> void {
        if (!withInactive && !object.b_activeSelf) return;
        for (Component* component : object.components)
            if (IsA<T>(*component)) found.push_back(*static_cast<T*>(component));
        for (const Object* child : object.children) self(self, *child);
    };
    look(look, *this);
    return found;
}

template <class T>
T& Object::Need(Name descendant) const
{
    const Ref<Object> found = Find(descendant);
    if (!found) RaiseMissing(*this, descendant.Text());
    if constexpr (std::same_as<T, Object>) {
        return *found;
    } else {
        const Ref<T> component = found->template Get<T>();
        if (!component) RaiseMissing(*this, descendant.Text() + " with " + TypeName(typeid(T)));
        return *component;
    }
}

template <class Row>
Row& AddRow(const Object& rowTemplate, Object& grid)
{
    Object& row = rowTemplate.Copy(&grid);
    row.SetActive(true);
    const Ref<Row> component = row.Get<Row>();
    if (!component) RaiseMissing(rowTemplate, TypeName(typeid(Row)));
    return *component;
}

}  // namespace engine
