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
        // The parts of one object lie side by side, and go together.
        static size_t at = 0;
        if (at >= all.size() || all[at] != &component) at = std::ranges::find(all, &component) - all.begin();
        if (at < all.size()) all.erase(all.begin() + at);
    }
};

}  // namespace engine
