#pragma once
#include "panels/screen.h"

namespace TQ::UI {

/// Another place like that one, behind it in its group; null without a group that has room.
Ptr<SceneObject> placeBehind(const SceneObject& last);

/// The log names the screen and the row, once.
void tellUnseen(const SceneObject& last, const std::string& row);
/// `number`: of the row on this screen, from 1, for those that have no id.
template <class Entry>
void tellUnseen(const SceneObject& last, const Entry& entry, size_t number)
{
    if constexpr (requires { entry->id; })
        tellUnseen(last, filled("{0} {1}", shortName(typeName<std::decay_t<decltype(*entry)>>()),
                                entry->id));
    else
        tellUnseen(last, filled("entry {0}", number));
}

/// For the few lines that a template has ready: each entry gets one, and those left over are
/// hidden. Where more are needed, a group makes them from the last one; what still has no place is
/// dropped, and the log tells of it.
template <class Cells, class Entries, class Show>
void fillCells(Cells&& cells, const Entries& entries, Show show)
{
    auto entry = std::ranges::begin(entries), end = std::ranges::end(entries);
    for (auto& cell : cells) {
        bool isUsed = entry != end;
        setShown(cell, isUsed);
        if (isUsed)
            show(*cell, *entry++);
    }
    if (std::ranges::empty(cells))
        return;
    if constexpr (requires { cells.push_back(cells.back()); })
        for (; entry != end; ++entry) {
            Ptr<SceneObject> more = placeBehind(cells.back()->object());
            if (!more)
                break;
            cells.push_back(more->get<std::remove_reference_t<decltype(*cells.back())>>());
            show(*cells.back(), *entry);
        }
    for (size_t number = std::size(cells); entry != end; ++entry)
        tellUnseen(cells.back()->object(), *entry, ++number);
}

} // namespace TQ::UI
