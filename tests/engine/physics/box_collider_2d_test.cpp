/*
 * Casts flat rays at box colliders and compares the names, distances and normals of the hits,
 * written as one line of text, with values worked out by hand.
 */
#include "engine/physics/box_collider_2d.h"
#include "engine/text/text.h"
#include "test_engine.h"

#include <gtest/gtest.h>

TEST(BoxCollider2D, IsFoundByFlatRays)
{
    TestEngine engine;
    auto add = [](std::string_view name, Vector3 place, Vector2 size) -> SceneObject& {
        auto& object = SceneObject::create(name);
        object.setPosition(place);
        object.add<BoxCollider2D>().size = size;
        return object;
    };
    add("far", {20, 0, 3}, {-2, 2});
    // Half its width is 1, doubled by the scale, so its left side lies at 10 - 2 = 8.
    add("near", {10, 0, 0}, {2, 2}).setLocalScale({2, 1, 1});
    // Its corners lie 1.41 from the centre, so at y = 10.2 its side begins at x = -1.21, which is
    // 3.8 from a start at -5.
    add("turned", {0, 10, 0}, {2, 2}).setLocalEulerAngles({0, 0, 45});
    add("hidden", {5, 0, 0}, {2, 2}).setActive(false);
    add("other layer", {15, 0, 0}, {2, 2}).setLayer(7);
    struct {
        const char* what;
        Vector2 start, direction;
        float length;
        const char* hits;
    } cases[] = {
        {"the nearest first", {0, 0}, {5, 0}, 100, "near 8.0 -1.0 0.0, far 19.0 -1.0 0.0, "},
        {"no further than it reaches", {0, 0}, {1, 0}, 10, "near 8.0 -1.0 0.0, "},
        {"beside them", {0, 1.5f}, {1, 0}, 100, ""},
        {"from inside", {10, 0}, {1, 0}, 5, "near 0.0 0.0 0.0, "},
        {"just a point", {11.5f, 0.5f}, {0, 0}, 100, "near 0.0 0.0 0.0, "},
        {"behind the start", {13, 0}, {1, 0}, 5, ""},
        {"a side that is turned", {-5, 10.2f}, {1, 0}, 4, "turned 3.8 -0.7 0.7, "},
    };
    for (auto& [what, start, direction, length, expected] : cases) {
        std::string found;
        for (auto& hit : castRay2D(start, direction, length, ~(1 << 7)))
            found += filled("{0} {1:F1} {2:F1} {3:F1}, ", hit.box->object().name(), hit.distance,
                            hit.normal.x, hit.normal.y);
        EXPECT_EQ(found, expected) << what;
    }
    // Layer 7 counts here, but the last argument stops at one hit.
    EXPECT_EQ(castRay2D({0, 0}, {1, 0}, 100, -1, 1).size(), 1u);
}
