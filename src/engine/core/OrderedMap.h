/*
 * Keeps pairs of key and value in a deque and offers them through the member names of the standard
 * maps. Look-ups by key compare one entry after another through find(). New entries come in only
 * through try_emplace(), which keeps the keys unique and in order of arrival.
 */
#pragma once
#include <algorithm>
#include <deque>
#include <initializer_list>
#include <utility>

#include "engine/core/Log.h"

namespace engine {

// A map that lists its entries in the order in which their keys first came. Made for a few dozen entries: a
// look-up walks them all. Adding leaves references to the other values good.
template <class Key, class Value>
class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> given) : OrderedMap(given.begin(), given.end()) {}
    template <class Iterator>
    OrderedMap(Iterator from, Iterator to)
    {
        // A key given twice keeps its first value.
        for (; from != to; ++from) try_emplace(from->first, from->second);
    }

    auto begin() { return entries.begin(); }
    auto begin() const { return entries.begin(); }
    auto end() { return entries.end(); }
    auto end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    auto find(const Key& key) { return std::find_if(begin(), end(), HasKey{key}); }
    auto find(const Key& key) const { return std::find_if(begin(), end(), HasKey{key}); }
    bool contains(const Key& key) const { return find(key) != end(); }

    // A missing key is added with a default value, where at() raises an error instead.
    Value& operator[](const Key& key) { return try_emplace(key).first->second; }
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }
    const Value& at(const Key& key) const
    {
        const auto found = find(key);
        if (found == end()) throw Error("a map lacks the key that was asked for");
        return found->second;
    }

    auto try_emplace(const Key& key, Value value = {})
    {
        if (const auto found = find(key); found != end()) return std::pair(found, false);
        // A deque leaves references valid when it grows at the end, but not iterators, so the
        // result is taken from end() afterwards.
        entries.emplace_back(key, std::move(value));
        return std::pair(end() - 1, true);
    }
    // Taking out an entry may move others, so references to them are no longer good.
    size_t erase(const Key& key) { return std::erase_if(entries, HasKey{key}); }
    void clear() { entries.clear(); }

    // Order counts: the same entries added in another order are not equal.
    bool operator==(const OrderedMap&) const = default;

private:
    struct HasKey {
        const Key& key;
        bool operator()(const value_type& entry) const { return entry.first == key; }
    };
    std::deque<value_type> entries;
};

}  // namespace engine
