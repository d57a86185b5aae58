#pragma once
#include <array>
#include <map>

#include "engine/core/Event.h"
#include "engine/text/Numbers.h"

namespace engine {

uint32_t TwinSlot(uint32_t slot, uint32_t generation);  // of its copy in the running copy call, else 0
std::string DescribeThing(const Thing* thing);

// ---- what each type of field can do

template <class F>
struct FieldRules;  // no rules: this type of field cannot be listed

template <class F>
requires std::is_arithmetic_v<F>
struct FieldRules<F> {
    static bool Read(F& field, std::string_view text, Binder&)
    {
        if constexpr (std::same_as<F, bool>) {
            field = text == "true" || text == "1";
            return field || text == "false" || text == "0";
        } else {
            return ReadNumber(text, field);
        }
    }
    static std::string Print(const F& field, std::string_view) { return PrintNumber(field); }
};

int IndexOfPart(std::string_view list, std::string_view part);  // in "a, b, c"; -1: not there

template <class F>
requires std::is_enum_v<F>
struct FieldRules<F> {
    static bool Read(F& field, std::string_view text, Binder&)
    {
        int value = -1;
        if constexpr (requires { MemberNames(F{}); }) value = IndexOfPart(MemberNames(F{}), text);
        if (value < 0 && !ReadNumber(text, value)) return false;
        field = F(value);
        return true;
    }
    static std::string Print(const F& field, std::string_view) { return PrintNumber(int(field)); }
};

template <>
struct FieldRules<std::string> {
    static bool Read(std::string& field, std::string_view text, Binder&)
    {
        field = text;
        return true;
    }
    static std::string Print(const std::string& field, std::string_view) { return field; }
};

template <>
struct FieldRules<Name> {
    static bool Read(Name& field, std::string_view text, Binder&)
    {
        field = text;
        return true;
    }
    static std::string Print(const Name& field, std::string_view) { return field.Text(); }
};

// Numbers separated by blanks: "1.5 0 -3", and colours as "#RRGGBB" or "#RRGGBBAA".
bool ReadFloats(std::string_view text, float* floats, int count);
bool ReadColour(std::string_view text, Colour& colour);

template <int size>
struct FloatRules {
    template <class F>
    static bool Read(F& field, std::string_view text, Binder&)
    {
        return ReadFloats(text, &field[0], size);
    }
    template <class F>
    static std::string Print(const F& field, std::string_view)
    {
        std::string text;
        for (int i = 0; i < size; ++i) text += (i ? " " : "") + PrintNumber(field[i]);
        return text;
    }
};
template <>
struct FieldRules<Vec2> : FloatRules<2> {
};
template <>
struct FieldRules<Vec3> : FloatRules<3> {
};
template <>
struct FieldRules<Vec4> : FloatRules<4> {
};

template <>
struct FieldRules<Colour> {
    static bool Read(Colour& field, std::string_view text, Binder&) { return ReadColour(text, field); }
    static std::string Print(const Colour& c, std::string_view)
    {
        return PrintNumber(c.r) + " " + PrintNumber(c.g) + " " + PrintNumber(c.b) + " " + PrintNumber(c.a);
    }
};

template <class T>
struct FieldRules<Ref<T>> {
    static bool Read(Ref<T>& field, std::string_view text, Binder& binder)
    {
        const Ref<Object> object = binder.FindObject(text);
        if constexpr (std::same_as<T, Object>)
            field = object;
        else
            field = object ? object->template Get<T>() : nullptr;
        return bool(field);
    }
    static std::string Print(const Ref<T>& field, std::string_view) { return DescribeThing(field.Get()); }
    static void Copy(const Ref<T>& from, Ref<T>& to)
    {
        to = from;
        if (const uint32_t twin = TwinSlot(from.slot, from.generation)) {
            to.slot = twin;
            to.generation = slots[twin].generation;
        }
    }
};

template <std::derived_from<Asset> A>
struct FieldRules<AssetRef<A>> {
    static bool Read(AssetRef<A>& field, std::string_view text, Binder& binder)
    {
        field = std::dynamic_pointer_cast<A>(binder.FindAsset(text, typeid(A)));
        return bool(field);
    }
    static std::string Print(const AssetRef<A>& field, std::string_view) { return field ? field->assetName : "none"; }
};

// Lists are written with "," between the entries and read with [index]; maps are read with [key].
std::vector<std::string_view> ListParts(std::string_view text);

template <class F>
struct FieldRules<std::vector<F>> {
    static bool Read(std::vector<F>& field, std::string_view text, Binder& binder)
    {
        field.clear();
        bool b_ok = true;
        for (std::string_view part : ListParts(text)) {
            F entry{};
            b_ok &= FieldRules<F>::Read(entry, part, binder);
            field.push_back(std::move(entry));
        }
        return b_ok;
    }
    static std::string Print(const std::vector<F>& field, std::string_view key)
    {
        size_t index = 0;
        if (!key.empty())
            return ReadNumber(key, index) && index < field.size() ? FieldRules<F>::Print(field[index], {}) : "none";
        std::string text;
        for (const F& entry : field) text += (text.empty() ? "" : ", ") + FieldRules<F>::Print(entry, {});
        return text;
    }
    static void Copy(const std::vector<F>& from, std::vector<F>& to)
    {
        to.resize(from.size());
        for (size_t i = 0; i < from.size(); ++i)
            if constexpr (requires { FieldRules<F>::Copy(from[i], to[i]); })
                FieldRules<F>::Copy(from[i], to[i]);
            else
                to[i] = from[i];
    }
};

template <class Map>
struct MapRules {
    static bool Read(Map&, std::string_view, Binder&) { return false; }
    static std::string Print(const Map& field, std::string_view key)
    {
        using Key = std::remove_const_t<typename Map::value_type::first_type>;
        using Value = typename Map::value_type::second_type;
        std::string text;
        for (const auto& [name, value] : field) {
            const std::string printed = FieldRules<Key>::Print(name, {});
            if (!key.empty() && printed != key) continue;
            const std::string entry = FieldRules<Value>::Print(value, {});
            if (!key.empty()) return entry;
            text += (text.empty() ? "" : ", ") + printed + "=" + entry;
        }
        return key.empty() ? text : "none";
    }
};
template <class K, class V>
struct FieldRules<std::map<K, V>> : MapRules<std::map<K, V>> {
};

template <class F>
concept IsReference = requires(F f)
{
    f.slot;
    f.generation;
};
template <class F>
concept IsReferenceList = requires(F f)
{
    requires IsReference<decltype(f.front())>;
};

template <class F>
const FieldType& TypeOf()
{
    using Rules = FieldRules<F>;
    static FieldType type{
        IsReference<F> || IsReferenceList<F>,
        IsReferenceList<F>,
        [](void* field, std::string_view text, Binder& binder) {
            return Rules::Read(*static_cast<F*>(field), text, binder);
        },
        [](const void* field, std::string_view key) { return Rules::Print(*static_cast<const F*>(field), key); },
        [](const void* from, void* to) {
            if constexpr (requires(F f) { Rules::Copy(f, f); })
                Rules::Copy(*static_cast<const F*>(from), *static_cast<F*>(to));
            else
                *static_cast<F*>(to) = *static_cast<const F*>(from);
        },
        nullptr};
    if constexpr (requires(F f) { Rules::Begin(f, ""); })
        type.begin = [](void* field, const std::string& name) { Rules::Begin(*static_cast<F*>(field), name); };
    return type;
}

template <class T, class F, class Owner>
FieldInfo DescribeField(std::string name, F T::*member)
{
    FieldInfo field{std::move(name), &TypeOf<F>()};
    static_assert(sizeof member <= sizeof field.member);
    std::memcpy(field.member, &member, sizeof member);
    field.locate = [](void* owner, const void* stored) -> void* {
        F T::*which;
        std::memcpy(&which, stored, sizeof which);
        return &(static_cast<T*>(static_cast<Owner*>(owner))->*which);
    };
    return field;
}

// ---- lists of a class

void NameClass(ClassInfo& info, std::string name);

template <class T>
Class<T>::Class(std::string name) : info(InfoOf<T>())
{
    NameClass(info, std::move(name));
}

template <class T>
template <class F, class Base>
Class<T>& Class<T>::Field(std::string name, F Base::*member)
{
    info.fields.push_back(DescribeField<T, F, Component>(std::move(name), member));
    info.b_namedFields |= info.fields.back().type->begin != nullptr;
    return *this;
}

template <class T>
template <class F>
Class<T>& Class<T>::Static(std::string name, F* value)
{
    StaticInfo entry{std::move(name), &TypeOf<F>(), value, [value, start = *value] { *value = start; }, {}};
    if constexpr (requires { Ref<Component>(*value); }) entry.component = [value] { return Ref<Component>(*value); };
    info.statics.push_back(std::move(entry));
    return *this;
}

template <class Taken>
Taken AssetAs(const AssetRef<Asset>& asset)
{
    return std::dynamic_pointer_cast<typename Taken::element_type>(asset);
}

template <class Taken>
Taken FromArgument(const Argument& argument)
{
    return std::visit(
        [](const auto& given) -> Taken {
            using Given = std::remove_cvref_t<decltype(given)>;
            if constexpr (std::same_as<Given, Taken>)
                return given;
            else if constexpr (std::is_arithmetic_v<Given> && (std::is_arithmetic_v<Taken> || std::is_enum_v<Taken>))
                return Taken(given);
            else if constexpr (std::same_as<Given, std::string> && std::same_as<Taken, bool>)
                return given == "true";
            else if constexpr (std::same_as<Given, std::string> && std::is_arithmetic_v<Taken>) {
                Taken number{};
                ReadNumber(given, number);
                return number;
            } else if constexpr (std::is_arithmetic_v<Given> && std::same_as<Taken, std::string>)
                return PrintNumber(given);
            else if constexpr (std::same_as<Given, AssetRef<Asset>> && requires { typename Taken::element_type; })
                return AssetAs<Taken>(given);
            else
                return Taken{};
        },
        argument);
}

template <class T>
template <class Base, class... Taken>
Class<T>& Class<T>::Operation(std::string name, void (Base::*operation)(Taken...))
{
    static_assert(sizeof...(Taken) <= 1, "a scene passes one argument at most");
    info.operations.push_back({std::move(name), [operation](Component& component, const Argument& argument) {
                                   (void)argument;
                                   (static_cast<T&>(component).*
                                    operation)(FromArgument<std::remove_cvref_t<Taken>>(argument)...);
                               }});
    return *this;
}

template <class T>
template <class F>
Record<T>& Record<T>::Field(std::string name, F T::*member)
{
    FieldsOf<T>().push_back(DescribeField<T, F, T>(std::move(name), member));
    return *this;
}

}  // namespace engine
