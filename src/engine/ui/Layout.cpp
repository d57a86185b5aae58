#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"

namespace engine {

static std::vector<Arranged*> all;  // those that are on
static bool b_sorted = true;

void Arranged::OnSwitchedOn()
{
    all.push_back(this);
    b_sorted = false;
}

void Arranged::OnSwitchedOff() { std::erase(all, this); }

static int DepthOf(const Object& object)
{
    int depth = 0;
    for (const Object* up = &object; up; up = up->Parent().Get()) ++depth;
    return depth;
}

void Layout::Arrange()
{
    FitCanvases();
    FillInTerms();

    // The innermost first, for outer groups ask how large the inner ones are.
    if (!std::exchange(b_sorted, true))
        std::ranges::stable_sort(all, std::greater(), [](const Arranged* one) { return DepthOf(*one->object); });

    // What an outer one changes may matter to an inner one; two rounds settle all but odd cases.
    for (int round = 0; round < 4; ++round) {
        bool b_changed = false;
        for (Arranged* one : all)
            if (one->IsRunning()) b_changed |= one->Arrange();
        if (!b_changed) return;
    }
}

}  // namespace engine
