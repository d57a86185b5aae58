/*
 * Holds the bounds check and the disposal error that the collection templates share, as neither
 * depends on an entry's type.
 */
#include "data/library/Collections.h"

#include "engine/core/Log.h"

namespace VeskoEngine::Collections::Generic {

int CheckedIndex(int index, int end)
{
    if (index < 0 || index >= end) throw engine::Error("no index " + std::to_string(index) + " in a collection");
    return index;
}

void RaiseDisposed() { throw engine::Error("an enumerator was used after its disposal"); }

}  // namespace VeskoEngine::Collections::Generic
