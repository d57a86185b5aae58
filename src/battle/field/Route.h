/*
 * Holds an ordered list of points behind a shared pointer to const, so copying a route copies only
 * the pointer, and no holder can change the list under another. Default routes share one empty
 * list, which lets size, empty and loops work without a null check.
 */
#pragma once
#include <memory>
#include <vector>

#include "engine/core/Ref.h"

namespace MyGame {

// The points that an enemy walks, first to last. All who walk a route share them.
class Route {
public:
    using Points = std::vector<engine::Ref<engine::Object>>;

    Route() = default;
    Route(Points points) : points(std::make_shared<const Points>(std::move(points))) {}
    Route(std::initializer_list<engine::Ref<engine::Object>> points) : Route(Points(points)) {}

    size_t size() const { return points->size(); }
    bool empty() const { return points->empty(); }
    // There is no range check: index must be below size(), and front() needs a route that is not
    // empty.
    const engine::Ref<engine::Object>& operator[](size_t index) const { return (*points)[index]; }
    const engine::Ref<engine::Object>& front() const { return points->front(); }
    Points::const_iterator begin() const { return points->begin(); }
    Points::const_iterator end() const { return points->end(); }

private:
    static inline const auto none = std::make_shared<const Points>();
    // A route that was moved from holds null here and must be assigned again before use.
    std::shared_ptr<const Points> points = none;
};

}  // namespace MyGame
