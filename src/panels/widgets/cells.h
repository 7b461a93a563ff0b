#pragma once
#include "panels/screen.h"

namespace TQ::UI {

/// For the few lines that a template has ready: each entry gets one, and those left over are
/// hidden. Entries beyond them are dropped.
template <class Cells, class Entries, class Show>
void fillCells(const Cells& cells, const Entries& entries, Show show)
{
    auto entry = std::ranges::begin(entries);
    for (auto& cell : cells) {
        bool isUsed = entry != std::ranges::end(entries);
        setShown(cell, isUsed);
        if (isUsed)
            show(*cell, *entry++);
    }
}

} // namespace TQ::UI
