#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <vector>

/// A square of a room's floor.
struct Cell {
    int32_t X = 0, Y = 0;
    bool operator==(const Cell&) const = default;
    REFLECT(Cell, X, Y)
};

/// Where one can walk, and the ways there. Its searches take no memory.
class PathFinder {
public:
    PathFinder(int32_t width, int32_t height);

    void setWalkable(Cell cell, bool isWalkable);
    bool isWalkable(Cell cell) const { return isInside(cell) && nodes[indexOf(cell)].isWalkable; }
    bool isInside(Cell cell) const
    {
        return cell.X >= 0 && cell.Y >= 0 && cell.X < width && cell.Y < height;
    }
    /// Moves the cell to the nearest one where one can walk. False if there is none.
    bool GetNearWalker(Cell& cell) const;
    /// A short way, both ends included; a step may be diagonal. Empty if there is none. Valid until
    /// the next search.
    const std::vector<Cell>& FindPath(Cell start, Cell end);

    const int32_t width, height;

private:
    static constexpr int32_t searchLimit = 20000; // cells that one search looks around from

    struct Node {
        bool isWalkable = false;
        int32_t island = -1; // no way leads from one to another
        uint32_t search = 0; // the last one that came here; the rest is of that
        int32_t steps = 0;
        int32_t from = 0;
    };
    struct Open {
        int32_t cost; // the steps so far, and an estimate of the others
        int32_t steps;
        int32_t node;
    };

    // There is a wall around everything.
    int32_t indexOf(Cell cell) const { return (cell.Y + 1) * stride + cell.X + 1; }
    Cell cellOf(int32_t node) const { return {node % stride - 1, node / stride - 1}; }
    void findIslands();
    void reach(int32_t node, int32_t from, int32_t steps);

    const int32_t stride;
    const std::array<int32_t, 8> around;
    std::vector<Node> nodes;
    bool knowsIslands = false;
    uint32_t search = 0;
    Cell target;
    std::vector<Open> opens; // the cheapest first, as a heap
    std::vector<Cell> path;
};
