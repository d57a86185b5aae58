/*
 * Keeps the troubles of the whole process in one list under one lock, the oldest first. First
 * copies without removing, so it gives the same trouble until Forget or Clear.
 */
#include "engine/storage/FileTroubles.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace engine::FileTroubles {

static std::mutex troublesInUse;
static std::vector<FileTrouble> troubles;

void Note(FileTrouble trouble)
{
    const std::scoped_lock lock(troublesInUse);
    // A second trouble of a known kind keeps the first one's path; only its lost session is added.
    const auto known = std::ranges::find(troubles, trouble.kind, &FileTrouble::kind);
    if (known == troubles.end())
        troubles.push_back(std::move(trouble));
    else
        known->b_sessionLost |= trouble.b_sessionLost;
}

std::optional<FileTrouble> First()
{
    const std::scoped_lock lock(troublesInUse);
    return troubles.empty() ? std::nullopt : std::optional(troubles.front());
}

void Forget(FileTrouble::Kind kind)
{
    const std::scoped_lock lock(troublesInUse);
    std::erase_if(troubles, [kind](const FileTrouble& trouble) { return trouble.kind == kind; });
}

void Clear()
{
    const std::scoped_lock lock(troublesInUse);
    troubles.clear();
}

}  // namespace engine::FileTroubles
