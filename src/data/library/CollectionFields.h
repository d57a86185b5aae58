/*
 * Gives the engine's field rules for the serializable collections, so that they can be read from
 * text, printed and, for the list kinds, copied. List kinds hand each call on to the rules of the
 * std::vector they wrap; dictionaries split their text into two lists and use the vector rules for
 * each. CollectionAccess is the one door to the private storage, as the collections name it a
 * friend.
 */
#pragma once
#include "data/library/Collections.h"
#include "engine/core/Class.h"

// For the .cpp files that list fields of these types. Lists are written "3, 5, 8", dictionaries as their keys and
// then their values: "wood, iron; 3, 5".
namespace VeskoEngine::Collections {

// Completes a type that Collections.h only declares; it adds nothing to Component.
class Rigidbody : public engine::Component {};
class Rigidbody2D : public engine::Component {};

}  // namespace VeskoEngine::Collections

namespace VeskoEngine::Collections::Generic {

// Queues and stacks have no overload of their own: they derive from SerializableList and match
// that one.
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
        // Private in the dictionary; the keys decide the length.
        pairs.RemoveDiscrepancyBetweenKeyAndValue();
    }
};

template <class Collection, class T>
struct ListRules {
    using Stored = engine::FieldRules<std::vector<T>>;
    // Drops const so that one function serves reading, printing and copying. Write through the
    // result only where the collection itself may change.
    static auto& In(const Collection& field) { return CollectionAccess::Stored(const_cast<Collection&>(field)); }

    static bool Read(Collection& field, std::string_view text, engine::Binder& binder)
    {
        return Stored::Read(In(field), text, binder);
    }
    static std::string Print(const Collection& field, std::string_view key) { return Stored::Print(In(field), key); }
    static void Copy(const Collection& from, Collection& to) { Stored::Copy(In(from), In(to)); }
};

}  // namespace VeskoEngine::Collections::Generic

namespace engine {

namespace Generic = VeskoEngine::Collections::Generic;

// A rotation is handled as four floats.
template <>
struct FieldRules<Quat> : FloatRules<4> {
};

template <class T>
struct FieldRules<Generic::ArrayWrapper<T>> : Generic::ListRules<Generic::ArrayWrapper<T>, T> {
};
template <class T>
struct FieldRules<Generic::SerializableList<T>> : Generic::ListRules<Generic::SerializableList<T>, T> {
};
// Needed although a queue is a list: a specialisation for SerializableList does not match classes
// derived from it. The same goes for the stack.
template <class T>
struct FieldRules<Generic::SerializableQueue<T>> : Generic::ListRules<Generic::SerializableQueue<T>, T> {
};
template <class T>
struct FieldRules<Generic::SerializableStack<T>> : Generic::ListRules<Generic::SerializableStack<T>, T> {
};

// Its two lists are made equally long after it is loaded and before it is stored.
template <class K, class V>
struct FieldRules<Generic::SerializableDictionary<K, V>> {
    using Dictionary = Generic::SerializableDictionary<K, V>;
    using Keys = FieldRules<std::vector<K>>;
    using Values = FieldRules<std::vector<V>>;

    static bool Read(Dictionary& field, std::string_view text, Binder& binder)
    {
        // Splits at the first semicolon: "wood, iron; 3, 5" has it at 10. Without one, the whole
        // text is keys.
        const size_t middle = std::min(text.find(';'), text.size());
        const bool b_keys = Keys::Read(field.Keys(), text.substr(0, middle), binder);
        // The min keeps the start within the text; substr throws when it begins past the end. Both
        // halves are read even if the keys fail.
        const bool b_values = Values::Read(field.Values(), text.substr(std::min(middle + 1, text.size())), binder);
        Generic::CollectionAccess::Repair(field);
        return b_keys && b_values;
    }
    // With a key, the value of its first pair.
    static std::string Print(Dictionary field, std::string_view key)
    {
        // Works on the by-value copy, so printing leaves the caller's dictionary unrepaired.
        Generic::CollectionAccess::Repair(field);
        if (key.empty()) return Keys::Print(field.Keys(), {}) + "; " + Values::Print(field.Values(), {});
        for (auto pairs = field.GetEnumerator(); pairs.MoveNext();) {
            const auto [name, value] = pairs.Current();
            // Keys are compared in printed form, which lets a text key find an int or float one.
            if (FieldRules<K>::Print(name, {}) == key) return FieldRules<V>::Print(value, {});
        }
        // Reached when no key matches, also for an empty dictionary.
        return "none";
    }
};

}  // namespace engine
