/*
 * Finds ways over a grid on which a step goes to one of eight neighbours and costs 1. findIslands
 * numbers the connected areas, so FindPath can refuse a goal on another one without a search.
 * Otherwise reach fills a heap of open nodes, cheapest first, and the way is read back through the
 * from links. The returned reference is to path, which the next call overwrites.
 */
#include "battle/scene/path_finder.h"

// A rim of one node surrounds the cells, so a 3 by 2 grid has 5 by 4 nodes and a neighbour's index
// stays in the array without a check, as long as the rim is not walkable. stride must be declared
// before around and nodes, which use it.
PathFinder::PathFinder(int32_t width, int32_t height)
    : width(width), height(height),
      stride(width + 2), around{-1,          1,           -stride,    stride,
                                -stride - 1, -stride + 1, stride - 1, stride + 1},
      nodes(size_t(stride) * size_t(height + 2))
{
}

void PathFinder::setWalkable(Cell cell, bool isWalkable)
{
    nodes[indexOf(cell)].isWalkable = isWalkable;
    // One cell can join or split islands. They are numbered again at the next FindPath, so many
    // changes cost one pass.
    knowsIslands = false;
}

bool PathFinder::GetNearWalker(Cell& cell) const
{
    // Searches square rings outwards from the cell itself. At radius 2 the outer columns are tried
    // whole and the inner ones only at -2 and 2. The cell is left as it was if nothing is found.
    for (int32_t radius = 0; radius <= std::max(width, height); ++radius)
        for (int32_t dx = -radius; dx <= radius; ++dx) {
            int32_t step = std::abs(dx) == radius ? 1 : std::max(1, radius * 2); // only the edge
            for (int32_t dy = -radius; dy <= radius; dy += step)
                if (Cell near{cell.X + dx, cell.Y + dy}; isWalkable(near)) {
                    cell = near;
                    return true;
                }
        }
    return false;
}

void PathFinder::findIslands()
{
    knowsIslands = true;
    for (auto& node : nodes)
        node.island = -1;
    std::vector<int32_t> open;
    int32_t island = 0;
    for (int32_t first = 0; first < int32_t(nodes.size()); ++first) {
        if (!nodes[first].isWalkable || nodes[first].island >= 0)
            continue;
        nodes[first].island = island;
        open.push_back(first);
        while (!open.empty()) {
            int32_t at = open.back();
            open.pop_back();
            for (int32_t way : around)
                if (auto& next = nodes[at + way]; next.isWalkable && next.island < 0) {
                    // Marked when pushed, so that no node enters the list twice.
                    next.island = island;
                    open.push_back(at + way);
                }
        }
        ++island;
    }
}

/// Notes the way to a node, unless a way as short is known.
void PathFinder::reach(int32_t node, int32_t from, int32_t steps)
{
    auto& reached = nodes[node];
    // A node with an older search number counts as not reached, which saves clearing the nodes
    // before a search.
    if (reached.search == search && reached.steps <= steps)
        return;
    reached.search = search;
    reached.steps = steps;
    reached.from = from;
    Cell cell = cellOf(node);
    int32_t left = std::abs(cell.X - target.X) + std::abs(cell.Y - target.Y);
    // At 2 steps, with 3 and 4 cells left, the cost is 2 + 2 * 7 = 16. The doubled rest pulls the
    // search towards the target; the way found need not be the shortest.
    opens.push_back({steps + 2 * left, steps, node});
    std::ranges::push_heap(opens, std::greater(), &Open::cost);
}

const std::vector<Cell>& PathFinder::FindPath(Cell start, Cell end)
{
    path.clear();
    if (!isWalkable(start) || !isWalkable(end))
        return path;
    if (!knowsIslands)
        findIslands();
    int32_t first = indexOf(start), last = indexOf(end);
    if (nodes[first].island != nodes[last].island)
        return path;
    ++search;
    target = end;
    opens.clear();
    reach(first, first, 0);
    for (int32_t seen = 0; !opens.empty(); ++seen) {
        // The path is still empty here, so giving up looks the same as finding no way.
        if (seen > searchLimit)
            return path;
        std::ranges::pop_heap(opens, std::greater(), &Open::cost);
        auto [cost, steps, at] = opens.back();
        opens.pop_back();
        if (at == last)
            break;
        // reach adds a better entry without removing the old one, which is dropped here.
        if (steps > nodes[at].steps) // a shorter way was found since
            continue;
        for (int32_t way : around)
            if (nodes[at + way].isWalkable)
                reach(at + way, at, steps + 1);
    }
    // The links lead from the end back to the start, hence the reversal. If both are the same
    // cell, the path is that one cell.
    for (int32_t at = last; at != first; at = nodes[at].from)
        path.push_back(cellOf(at));
    path.push_back(start);
    std::ranges::reverse(path);
    return path;
}
