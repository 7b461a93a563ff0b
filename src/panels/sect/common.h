#pragma once
#include "config/rewards.h"
#include "panels/screen.h"

namespace TQ::UI {

class CommonCost;

/// The sect's resource points that the player has.
int64_t ownedDevote();
void showDevote(CommonCost& cost);

/// Empty for what is no job.
std::string jobName(int32_t jobId);
/// The line that tells the player's job.
std::string ownJobLine();

std::string costName(const Config::CostSO& cost);

/// Most columns of costs and rewards count by their first entry; one that a table lacks is nothing.
template <class T>
const T& entryOf(const std::vector<T>& column, size_t index = 0)
{
    static const T nothing;
    return index < column.size() ? column[index] : nothing;
}

template <class Row>
std::vector<const Row*> allRows()
{
    std::vector<const Row*> rows;
    for (auto& [id, row] : Row::GetAll())
        rows.push_back(row);
    return rows;
}

/// Each slot gets the row of its place. Those that are left over are hidden.
template <class Slot, class Row>
void fillSlots(const std::vector<Ref<Slot>>& slots, const std::vector<const Row*>& rows)
{
    for (size_t i = 0; i < slots.size(); ++i) {
        setShown(slots[i], i < rows.size());
        if (i < rows.size())
            slots[i]->OnInit(rows[i]);
    }
}

} // namespace TQ::UI
