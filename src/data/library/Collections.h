/*
 * Wraps std::vector in array, list, queue, stack and dictionary types that check every index they
 * are given before they touch storage. A dictionary is two parallel vectors, where a key and a
 * value belong together by having the same index; its enumerator walks them through the
 * ISerializableDictionary interface. Callers can change the two vectors directly, so pair access
 * goes by the shorter one until the lengths are evened out. The aliases at the end name the
 * instances for common types.
 */
#pragma once
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace engine {
// Declared by name only, for the asset references in the aliases below.
class Material;
class Texture;
class Sprite;
}  // namespace engine

// Collections that scene files and tables can fill. List such fields with CollectionFields.h.
//
// They are searched from the first entry on. An index outside raises an error and changes nothing.
namespace VeskoEngine::Collections::Generic {

// The index when it is from 0 to below `end`, else raises an error.
int CheckedIndex(int index, int end);
// Marked noreturn, so the compiler knows that no null source is followed after the call.
[[noreturn]] void RaiseDisposed();

// No method changes the length, but Array is public and callers may resize it.
template <class T>
class ArrayWrapper {
public:
    std::vector<T> Array;

    int Length() const { return int(Array.size()); }
    // Usually a reference into the vector, which ends when the vector reallocates. For bool it is
    // a value, since a vector of bools has no bool objects to refer to.
    typename std::vector<T>::const_reference operator[](int index) const
    {
        // The vector's own [] does not check: with three entries, index 3 must be stopped here.
        return Array[CheckedIndex(index, Length())];
    }
};

// Entries are read-only through [] and the iterators; a change goes through the methods below.
template <class T>
class SerializableList {
public:
    int Count() const { return int(_innerList.size()); }
    typename std::vector<T>::const_reference operator[](int index) const
    {
        return _innerList[CheckedIndex(index, Count())];
    }
    // With end(), allows range-based for loops. Adding, inserting or removing on the way can
    // invalidate the iterators.
    auto begin() const { return _innerList.begin(); }
    auto end() const { return _innerList.end(); }
    bool IsReadOnly() const { return false; }

    // Compares with ==, so a float NaN is not found. A type without == can still be stored, as
    // long as this, Contains and Remove are not called for it.
    int IndexOf(const T& entry) const  // -1: not there
    {
        const auto found = std::ranges::find(_innerList, entry);
        return found == end() ? -1 : int(found - begin());
    }
    bool Contains(const T& entry) const { return IndexOf(entry) >= 0; }

    void Set(int index, T entry) { _innerList[CheckedIndex(index, Count())] = std::move(entry); }
    void Add(T entry) { _innerList.push_back(std::move(entry)); }
    // One more index than Set accepts: with three entries, 3 appends and 4 raises an error.
    void Insert(int index, T entry) { _innerList.insert(begin() + CheckedIndex(index, Count() + 1), std::move(entry)); }
    // The index Count() is refused here, since there is no entry at the end to erase.
    void RemoveAt(int index) { _innerList.erase(begin() + CheckedIndex(index, Count())); }
    // After the search only the index is used, so the argument may refer to an entry of this same
    // list.
    bool Remove(const T& entry)  // the first equal one; false when there is none
    {
        const int index = IndexOf(entry);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void Clear() { _innerList.clear(); }

    // Over what the array holds from the index on; it must be long enough.
    void CopyTo(std::vector<T>& array, int arrayIndex) const
    {
        // Admits just the starts that leave room. Three entries into an array of five may start at
        // 0, 1 or 2; into an array of two the limit is 0, and every index raises an error. The
        // array is not enlarged.
        std::ranges::copy(_innerList, array.begin() + CheckedIndex(arrayIndex, int(array.size()) - Count() + 1));
    }

private:
    // Lets the field rules fill and print the storage directly.
    friend struct CollectionAccess;
    std::vector<T> _innerList;
};

// Both are plain lists: the entry that was added first comes first.
template <class T>
class SerializableQueue : public SerializableList<T> {
};
// The newest entry is at Count() - 1, so last-in, first-out use has to start from that end.
template <class T>
class SerializableStack : public SerializableList<T> {
};

// A dictionary's two lists themselves. Where a caller leaves them unequally long, the pairs past the shorter one
// cannot be read until the dictionary is stored or loaded.
template <class TKey, class TValue>
class ISerializableDictionary {
public:
    // Writable references: a caller who adds a key here must add its value too.
    virtual std::vector<TKey>& Keys() = 0;
    virtual std::vector<TValue>& Values() = 0;

protected:
    // Protected and not virtual, so a dictionary cannot be deleted through this interface. The
    // class that implements it is final and is destroyed as itself.
    ~ISerializableDictionary() = default;
};

// Pairs in the order they were added. A key may be there more than once: searches find the first.
template <class TKey, class TValue>
class SerializableDictionary final : public ISerializableDictionary<TKey, TValue> {
public:
    using Pair = std::pair<TKey, TValue>;

    std::vector<TKey>& Keys() override { return _keys; }
    std::vector<TValue>& Values() override { return _values; }

    bool IsReadOnly() const { return false; }
    bool IsFixedSize() const { return false; }
    bool IsSynchronized() const { return false; }
    // Only an address to agree on; no method here takes a lock. A copy of the dictionary has a
    // different one.
    const void* SyncRoot() const { return &_keys; }  // what callers on several threads would agree to lock

    // Counts keys, not whole pairs: with three keys and two values it is 3, yet index 2 raises an
    // error.
    int Count() const { return int(_keys.size()); }
    // Answers a copy. Changing it does not reach the dictionary; Set does.
    Pair operator[](int index) const
    {
        CheckedIndex(index, Pairs());
        return {_keys[index], _values[index]};
    }

    // May answer an index that has a key but no value, if the value list is shorter. Check it
    // against the pairs before reading a value.
    int IndexOf(const Pair& pair) const  // of its key, whatever the value; -1: not there
    {
        const auto found = std::ranges::find(_keys, pair.first);
        return found == _keys.end() ? -1 : int(found - _keys.begin());
    }
    bool ContainsKey(const TKey& key) const { return std::ranges::find(_keys, key) != _keys.end(); }
    // For the pairs a=1 and b=2, the pair a=2 counts as contained, though Remove would not take it
    // out.
    bool Contains(const Pair& pair) const  // the two need not belong together
    {
        return ContainsKey(pair.first) && std::ranges::find(_values, pair.second) != _values.end();
    }

    void Set(int index, Pair pair)
    {
        // Checked before either list changes, so an error leaves the pair whole.
        CheckedIndex(index, Pairs());
        _keys[index] = std::move(pair.first);
        _values[index] = std::move(pair.second);
    }
    // A key that is already there is not refused. The two lists must be equally long beforehand,
    // or the new key and value land at different indexes.
    int Add(Pair pair)  // answers its index
    {
        _keys.push_back(std::move(pair.first));
        _values.push_back(std::move(pair.second));
        return int(_values.size()) - 1;
    }
    void Insert(int index, Pair pair)
    {
        // Allows the place after the last whole pair. That index is within both lists, so key and
        // value end up side by side.
        CheckedIndex(index, Pairs() + 1);
        _keys.insert(_keys.begin() + index, std::move(pair.first));
        _values.insert(_values.begin() + index, std::move(pair.second));
    }
    void RemoveAt(int index)
    {
        CheckedIndex(index, Pairs());
        _keys.erase(_keys.begin() + index);
        _values.erase(_values.begin() + index);
    }
    // With a=1 and then a=2 stored, removing a=2 does nothing, because the search stops at the
    // first a.
    void Remove(const Pair& pair)  // only if the key's first index has this value
    {
        const int index = IndexOf(pair);
        // The check against Pairs() must come before the value is read, as the key's index may lie
        // past the values.
        if (index >= 0 && index < Pairs() && _values[index] == pair.second) RemoveAt(index);
    }
    void Clear()
    {
        _keys.clear();
        _values.clear();
    }
    void CopyTo(std::vector<Pair>& array, int index) const
    {
        // Makes sure that the pairs fit from the index on; the array does not grow.
        CheckedIndex(index, int(array.size()) - Count() + 1);
        // Collected aside first: if a key has no value, reading it raises an error before the
        // array has been touched.
        std::vector<Pair> pairs;
        for (int at = 0; at < Count(); ++at) pairs.push_back((*this)[at]);
        std::ranges::move(pairs, array.begin() + index);
    }

    // Begins before the first pair, and sees what is added or removed on the way.
    class SerializableDictionaryEnumerator {
    public:
        // Keeps a pointer, not a copy, so the dictionary must outlive the enumerator.
        explicit SerializableDictionaryEnumerator(ISerializableDictionary<TKey, TValue>& dictionary)
            : _dictionarySource(&dictionary)
        {
        }

        bool MoveNext()  // false at the last pair, where it stays
        {
            // The size becomes an int before 1 is taken off: an empty dictionary gives -1, which
            // stops at once, where an unsigned size would wrap round. Two keys give true, true,
            // false.
            if (_index >= int(Source().Keys().size()) - 1) return false;
            ++_index;
            return true;
        }
        Pair Current() const
        {
            // Raises an error before the first MoveNext, when the index is -1, for a key without a
            // value, and when removals have left the index past the end.
            CheckedIndex(_index, int(std::min(Source().Keys().size(), Source().Values().size())));
            return {Source().Keys()[_index], Source().Values()[_index]};
        }
        // MoveNext must be called again before Current. It does not undo a disposal.
        void Reset() { _index = -1; }
        void Dispose() { _dictionarySource = nullptr; }  // any further step raises an error

    private:
        ISerializableDictionary<TKey, TValue>* _dictionarySource;
        int _index = -1;

        // MoveNext and Current reach the dictionary only through here, so one check covers use
        // after disposal.
        ISerializableDictionary<TKey, TValue>& Source() const
        {
            if (!_dictionarySource) RaiseDisposed();
            return *_dictionarySource;
        }
    };
    // Not const, because the interface hands out writable lists; to walk a const dictionary, copy
    // it first.
    SerializableDictionaryEnumerator GetEnumerator() { return SerializableDictionaryEnumerator(*this); }

private:
    friend struct CollectionAccess;
    std::vector<TKey> _keys;
    std::vector<TValue> _values;

    // The number of whole pairs, and so the limit for reading, setting and removing by index.
    int Pairs() const { return int(std::min(_keys.size(), _values.size())); }
    // Keys win: three keys with one value gain two default values, while one key with three values
    // loses the last two.
    void RemoveDiscrepancyBetweenKeyAndValue() { _values.resize(_keys.size()); }
};

}  // namespace VeskoEngine::Collections::Generic

// The same by what they hold. An object is its own transform, and none has a rigid body.
namespace VeskoEngine::Collections {

using namespace Generic;

// Declared only, which is enough to name it in a Ref; CollectionFields.h has the definition.
class Rigidbody;
class Rigidbody2D;

using BoolArray = ArrayWrapper<bool>;
using IntArray = ArrayWrapper<int>;
using FloatArray = ArrayWrapper<float>;
using StringArray = ArrayWrapper<std::string>;
using Vector2Array = ArrayWrapper<engine::Vec2>;
using Vector3Array = ArrayWrapper<engine::Vec3>;
using Vector4Array = ArrayWrapper<engine::Vec4>;
using QuaternionArray = ArrayWrapper<engine::Quat>;
using ColorArray = ArrayWrapper<engine::Colour>;
using SceneObjectArray = ArrayWrapper<engine::Ref<engine::Object>>;
using TransformArray = ArrayWrapper<engine::Ref<engine::Object>>;
using Rigidbody2DArray = ArrayWrapper<engine::Ref<Rigidbody2D>>;
using RigidbodyArray = ArrayWrapper<engine::Ref<Rigidbody>>;
using SpriteArray = ArrayWrapper<engine::AssetRef<engine::Sprite>>;
using TextureArray = ArrayWrapper<engine::AssetRef<engine::Texture>>;
using MaterialArray = ArrayWrapper<engine::AssetRef<engine::Material>>;

using BoolList = SerializableList<bool>;
using IntList = SerializableList<int>;
using FloatList = SerializableList<float>;
using StringList = SerializableList<std::string>;
using Vector2List = SerializableList<engine::Vec2>;
using Vector3List = SerializableList<engine::Vec3>;
using Vector4List = SerializableList<engine::Vec4>;
using ColorList = SerializableList<engine::Colour>;
using SceneObjectList = SerializableList<engine::Ref<engine::Object>>;
using TransformList = SerializableList<engine::Ref<engine::Object>>;
using Rigidbody2DList = SerializableList<engine::Ref<Rigidbody2D>>;
using RigidbodyList = SerializableList<engine::Ref<Rigidbody>>;
using SpriteList = SerializableList<engine::AssetRef<engine::Sprite>>;
using TextureList = SerializableList<engine::AssetRef<engine::Texture>>;
using MaterialList = SerializableList<engine::AssetRef<engine::Material>>;

using BoolQueue = SerializableQueue<bool>;
using IntQueue = SerializableQueue<int>;
using FloatQueue = SerializableQueue<float>;
using StringQueue = SerializableQueue<std::string>;
using Vector2Queue = SerializableQueue<engine::Vec2>;
using Vector3Queue = SerializableQueue<engine::Vec3>;
using Vector4Queue = SerializableQueue<engine::Vec4>;
using ColorQueue = SerializableQueue<engine::Colour>;
using SceneObjectQueue = SerializableQueue<engine::Ref<engine::Object>>;
using TransformQueue = SerializableQueue<engine::Ref<engine::Object>>;
using Rigidbody2DQueue = SerializableQueue<engine::Ref<Rigidbody2D>>;
using RigidbodyQueue = SerializableQueue<engine::Ref<Rigidbody>>;
using SpriteQueue = SerializableQueue<engine::AssetRef<engine::Sprite>>;
using TextureQueue = SerializableQueue<engine::AssetRef<engine::Texture>>;
using MaterialQueue = SerializableQueue<engine::AssetRef<engine::Material>>;

using BoolStack = SerializableStack<bool>;
using IntStack = SerializableStack<int>;
using FloatStack = SerializableStack<float>;
using StringStack = SerializableStack<std::string>;
using Vector2Stack = SerializableStack<engine::Vec2>;
using Vector3Stack = SerializableStack<engine::Vec3>;
using Vector4Stack = SerializableStack<engine::Vec4>;
using ColorStack = SerializableStack<engine::Colour>;
using SceneObjectStack = SerializableStack<engine::Ref<engine::Object>>;
using TransformStack = SerializableStack<engine::Ref<engine::Object>>;
using Rigidbody2DStack = SerializableStack<engine::Ref<Rigidbody2D>>;
using RigidbodyStack = SerializableStack<engine::Ref<Rigidbody>>;
using SpriteStack = SerializableStack<engine::AssetRef<engine::Sprite>>;
using TextureStack = SerializableStack<engine::AssetRef<engine::Texture>>;
using MaterialStack = SerializableStack<engine::AssetRef<engine::Material>>;

using IntBoolDictionary = SerializableDictionary<int, bool>;
using IntIntDictionary = SerializableDictionary<int, int>;
using IntFloatDictionary = SerializableDictionary<int, float>;
using IntStringDictionary = SerializableDictionary<int, std::string>;
using FloatBoolDictionary = SerializableDictionary<float, bool>;
using FloatIntDictionary = SerializableDictionary<float, int>;
using FloatFloatDictionary = SerializableDictionary<float, float>;
using FloatStringDictionary = SerializableDictionary<float, std::string>;
using StringBoolDictionary = SerializableDictionary<std::string, bool>;
using StringIntDictionary = SerializableDictionary<std::string, int>;
using StringFloatDictionary = SerializableDictionary<std::string, float>;
using StringStringDictionary = SerializableDictionary<std::string, std::string>;
using IntVector2Dictionary = SerializableDictionary<int, engine::Vec2>;
using FloatVector2Dictionary = SerializableDictionary<float, engine::Vec2>;
using StringVector2Dictionary = SerializableDictionary<std::string, engine::Vec2>;
using Vector2IntDictionary = SerializableDictionary<engine::Vec2, int>;
using Vector2FloatDictionary = SerializableDictionary<engine::Vec2, float>;
using Vector2StringDictionary = SerializableDictionary<engine::Vec2, std::string>;
using Vector2BoolDictionary = SerializableDictionary<engine::Vec2, bool>;

}  // namespace VeskoEngine::Collections
