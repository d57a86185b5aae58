#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/core/Lifecycle.h"
#include "engine/drawing/ActiveList.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"

namespace engine {

namespace {

struct ArrangedEntry {
    Arranged* component;
    int depth = 0;
    bool b_parked = false;  // below a canvas that is off
    bool b_new = true;      // arranged once even then, for code that measures a panel as it opens it
};

}  // namespace

static std::vector<ArrangedEntry> entries;  // those that are on
static std::vector<Arranged*> due;          // the innermost first, for outer groups ask how large the inner ones are
static bool b_dueIsStale = true;

void Arranged::OnSwitchedOn()
{
    entries.push_back({this});
    b_dueIsStale = true;
}

void Arranged::OnSwitchedOff()
{
    std::erase_if(entries, [this](const ArrangedEntry& entry) { return entry.component == this; });
    b_dueIsStale = true;
}

static void Locate(ArrangedEntry& entry)
{
    entry.depth = 0;
    entry.b_parked = false;
    for (const Object* up = entry.component->object.Get(); up; up = up->Parent().Get()) {
        ++entry.depth;
        for (const Component* component : up->Components())
            entry.b_parked |= !component->IsEnabled() && IsA<Canvas>(*component);
    }
}

// Those below rectangles that have changed their parent, sorted by address.
static std::vector<const Arranged*> TakeMoved()
{
    std::vector<const Arranged*> moved;
    for (const Ref<Object>& rect : Lifecycle::movedRects)
        if (rect)
            for (const Ref<Arranged>& below : rect->GetAllBelow<Arranged>()) moved.push_back(below.Get());
    Lifecycle::movedRects.clear();
    std::ranges::sort(moved);
    return moved;
}

// Closed panels are most of the UI, and are left alone until they open.
static void FindDue()
{
    static std::vector<Canvas*> canvases;
    const bool b_otherCanvases = canvases != ActiveList<Canvas>::all;
    const std::vector<const Arranged*> moved = TakeMoved();
    if (!b_otherCanvases && moved.empty() && !b_dueIsStale) return;
    canvases = ActiveList<Canvas>::all;

    for (ArrangedEntry& entry : entries)
        if (b_otherCanvases || entry.b_new || std::ranges::binary_search(moved, entry.component)) Locate(entry);
    if (!std::ranges::is_sorted(entries, std::greater(), &ArrangedEntry::depth))
        std::ranges::stable_sort(entries, std::greater(), &ArrangedEntry::depth);

    due.clear();
    b_dueIsStale = false;
    for (ArrangedEntry& entry : entries) {
        if (entry.b_new || !entry.b_parked) due.push_back(entry.component);
        b_dueIsStale |= std::exchange(entry.b_new, false) && entry.b_parked;
    }
}

void Layout::Arrange()
{
    FitCanvases();
    FillInTerms();
    FindDue();

    // What an outer one changes may matter to an inner one; two rounds settle all but odd cases.
    for (int round = 0; round < 4; ++round) {
        bool b_changed = false;
        for (Arranged* one : due)
            if (one->IsRunning()) b_changed |= one->Arrange();
        if (!b_changed) return;
    }
}

}  // namespace engine
