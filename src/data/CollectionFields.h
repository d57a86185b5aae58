/*
 * Lets fields of the collection types be read, printed and copied by the rules for plain vectors.
 * CollectionAccess reaches the vector inside a collection, ListRules forwards to that vector's
 * rules, and the specialisations at the end attach this to each type. A dictionary is handled as
 * two vectors, one of keys and one of values, and is repaired after reading and before printing.
 */
#pragma once
#include "data/Collections.h"
#include "engine/core/Class.h"

// For the .cpp files that list fields of these types. Lists are written "3, 5, 8", dictionaries as their keys and
// then their values: "wood, iron; 3, 5".
namespace MyGame {

class Rigidbody : public engine::Component {};
class Rigidbody2D : public engine::Component {};

struct CollectionAccess {
    template <class T>
    static auto& Stored(ArrayWrapper<T>& array)
    {
        return array.Array;
    }
    template <class T>
    static auto& Stored(SerializableList<T>& list)
    {
        return list._innerList;
    }
    template <class K, class V>
    static void Repair(SerializableDictionary<K, V>& pairs)
    {
        pairs.RemoveDiscrepancyBetweenKeyAndValue();
    }
};

template <class Collection, class T>
struct ListRules {
    using Stored = engine::FieldRules<std::vector<T>>;
    // Stored takes a changeable reference, so the const is dropped here to let one accessor serve
    // all three operations.
    static auto& In(const Collection& field) { return CollectionAccess::Stored(const_cast<Collection&>(field)); }

    static bool Read(Collection& field, std::string_view text, engine::Binder& binder)
    {
        return Stored::Read(In(field), text, binder);
    }
    static std::string Print(const Collection& field, std::string_view key) { return Stored::Print(In(field), key); }
    static void Copy(const Collection& from, Collection& to) { Stored::Copy(In(from), In(to)); }
};

}  // namespace MyGame

template <>
struct engine::FieldRules<engine::Quat> : engine::FloatRules<4> {
};

template <class T>
struct engine::FieldRules<MyGame::ArrayWrapper<T>> : MyGame::ListRules<MyGame::ArrayWrapper<T>, T> {
};
template <class T>
struct engine::FieldRules<MyGame::SerializableList<T>> : MyGame::ListRules<MyGame::SerializableList<T>, T> {
};

template <class K, class V>
struct engine::FieldRules<MyGame::SerializableDictionary<K, V>> {
    using Dictionary = MyGame::SerializableDictionary<K, V>;
    using Keys = FieldRules<std::vector<K>>;
    using Values = FieldRules<std::vector<V>>;

    static bool Read(Dictionary& field, std::string_view text, Binder& binder)
    {
        // In "wood, iron; 3, 5" the semicolon is at 10: the keys are the first ten characters, the
        // values start at 11. Without a semicolon all of the text is keys.
        const size_t middle = std::min(text.find(';'), text.size());
        const bool b_keys = Keys::Read(field.Keys(), text.substr(0, middle), binder);
        // The limit keeps substr from throwing when there is no semicolon. Both halves are read
        // before the results are joined, so bad keys don't keep the values from being read.
        const bool b_values = Values::Read(field.Values(), text.substr(std::min(middle + 1, text.size())), binder);
        MyGame::CollectionAccess::Repair(field);
        return b_keys && b_values;
    }
    // With a key, the value of its first place.
    static std::string Print(Dictionary field, std::string_view key)
    {
        // The field came by value, so this repairs a copy and leaves the caller's dictionary
        // alone.
        MyGame::CollectionAccess::Repair(field);
        if (key.empty()) return Keys::Print(field.Keys(), {}) + "; " + Values::Print(field.Values(), {});
        // Keys are compared in their printed form, so the wanted key must be written as Print
        // writes it.
        for (const auto& [name, value] : field)
            if (FieldRules<K>::Print(name, {}) == key) return FieldRules<V>::Print(value, {});
        return "none";
    }
};
