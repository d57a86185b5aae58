#pragma once
#include <algorithm>
#include <vector>

namespace engine {

// The components of one class that are on, in the order in which they were switched on.
template <class T>
struct ActiveList {
    static inline std::vector<T*> all;
    static void Add(T& component) { all.push_back(&component); }
    static void Remove(T& component)
    {
        // Mostly the young ones go.
        const auto found = std::find(all.rbegin(), all.rend(), &component);
        if (found != all.rend()) all.erase(std::next(found).base());
    }
};

}  // namespace engine
