/*
 * Finds, for a kind of pointer event, the bound event that stands for it. The same lookup tells
 * whether a kind is handled at all, by whether that event is empty, and what to call when one
 * arrives.
 */
#include "engine/ui/PointerEvents.h"

namespace engine {

const Class<PointerEvents> PointerEvents::listed = Class<PointerEvents>("PointerEvents")
                                                       .Optional("entered", &PointerEvents::entered)
                                                       .Optional("left", &PointerEvents::left)
                                                       .Optional("pressed", &PointerEvents::pressed)
                                                       .Optional("released", &PointerEvents::released)
                                                       .Optional("clicked", &PointerEvents::clicked)
                                                       .Optional("dragBegun", &PointerEvents::dragBegun)
                                                       .Optional("dragged", &PointerEvents::dragged)
                                                       .Optional("dragEnded", &PointerEvents::dragEnded);

const PointerEvents::Bound& PointerEvents::Of(PointerEvent::Kind kind) const
{
    // Indexed by the value of the kind, without a check of the range, so the entries must keep the
    // order of the enum: click is 4 and finds `clicked`, the fifth.
    static constexpr Bound PointerEvents::*events[] = {
        &PointerEvents::entered, &PointerEvents::left,      &PointerEvents::pressed, &PointerEvents::released,
        &PointerEvents::clicked, &PointerEvents::dragBegun, &PointerEvents::dragged, &PointerEvents::dragEnded,
    };
    return this->*events[kind];
}

}  // namespace engine
