#pragma once
#include "engine/physics/collider.h"

/// The active colliders and where they are. Casts run over the boxes around them, which lie side by
/// side in memory.
struct Colliders {
    struct Box {
        Vector3 min, max;
    };
    struct Known {
        int32_t id = 0; // of the collider, which may be gone already
        Ref<Collider> collider;
        Solid solid;
        uint32_t place = 0; // its version that `solid` was made for
    };
    std::vector<Box> boxes;
    std::vector<Known> known; // in the same order

    /// As they are now.
    static const Colliders& current();
    static void add(Collider& collider);
    static void remove(Collider& collider);

private:
    static Colliders& all();
    void refresh();

    uint32_t moves = 0; // Transform::watchedMoves at the last refresh
};
