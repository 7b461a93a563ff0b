/*
 * Checks ray, line and box casts against box colliders placed by hand. Small helpers build the
 * scene and turn a hit into a text of name, distance and normal, which is empty for no hit. Tables
 * of cases cover sides, slopes, touching and reach. The later tests cover the filter that passes
 * hits over, the list of nearest hits and changes to the scene between casts.
 */
#include "engine/physics/casts.h"
#include "engine/text/text.h"
#include "test_engine.h"

#include <gtest/gtest.h>

static SceneObject& place(std::string_view name, Vector3 position, Vector3 angles = {})
{
    auto& object = SceneObject::create(name);
    object.setPosition(position);
    object.setLocalEulerAngles(angles);
    return object;
}

static SceneObject& box(std::string_view name, Vector3 position, Vector3 size, Vector3 angles = {})
{
    auto& object = place(name, position, angles);
    object.add<BoxCollider>().set({}, size);
    return object;
}

static std::string text(const std::optional<RayHit>& hit)
{
    if (!hit)
        return "";
    auto& [collider, point, normal, distance] = *hit;
    return filled("{0} {1:F2} ({2:F1} {3:F1} {4:F1})", collider->object().name(), distance,
                  normal.x, normal.y, normal.z);
}

TEST(Casts, MeetTheNearestSide)
{
    TestEngine engine;
    box("wall", {5, 0, 0}, {2, -2, 2});
    box("turned", {0, 5, 0}, {2, 2, 2}, {0, 0, 45});
    // Casts leave this layer out by default; the mask -1 brings it in.
    box("far", {9, 0, 0}, {1, 1, 1}).setLayer(layerNumber("NoRay"));
    struct {
        const char* what;
        Vector3 start, direction;
        float length;
        const char* hit;
    } cases[] = {
        {"a wall", {0, 0.5f, 0}, {3, 0, 0}, INFINITY, "wall 4.00 (-1.0 0.0 0.0)"},
        {"too short", {0, 0, 0}, {1, 0, 0}, 3.9f, ""},
        {"beside it", {0, 1.1f, 0}, {1, 0, 0}, 100, ""},
        {"no direction", {4, 0, 0}, {0, 0, 0}, 100, ""},
        {"from above", {5, 0, 100}, {0, 0, -1}, INFINITY, "wall 99.00 (0.0 0.0 1.0)"},
        {"from inside", {5, 0, 0}, {1, 0, 0}, 100, ""},
        {"from its surface", {4, 0, 0}, {1, 0, 0}, 100, "wall 0.00 (-1.0 0.0 0.0)"},
        {"away from its surface", {4, 0, 0}, {-1, 0, 0}, 3, ""},
        {"a slope", {0.1f, 0, 0}, {0, 1, 0}, 100, "turned 3.69 (0.7 -0.7 0.0)"},
    };
    // The lowest corner of the slope is at 5 - 1.41 = 3.59 and it rises as much as one goes
    // sideways, so at x = 0.1 it is met after 3.69.
    for (auto& [what, start, direction, length, expected] : cases)
        EXPECT_EQ(text(castRay({start, direction}, length)), expected) << what;
    EXPECT_EQ(text(castRay({{8, 0, 0}, {1, 0, 0}}, 9, -1)), "far 0.50 (-1.0 0.0 0.0)");
    // The wall begins at x = 4, between the ends of these two lines.
    EXPECT_EQ(text(castLine({0, 0, 0}, {4.1f, 0, 0})), "wall 4.00 (-1.0 0.0 0.0)");
    EXPECT_EQ(text(castLine({0, 0, 0}, {3.9f, 0, 0})), "");
}

TEST(Casts, MoveABox)
{
    TestEngine engine;
    box("wall", {5, 0, 0}, {2, 2, 2});
    box("turned", {0, 5, 0}, {2, 2, 2}, {0, 0, 45});
    // The moving box stops at 4 - 0.5 = 3.5 and meets the wall while its y is below 1 + 0.5 = 1.5.
    // Under the slope its upper left corner starts at (0.5, 0.5) and touches at y = 4.09, after
    // 3.59.
    Vector3 half(0.5f, 0.5f, 0.1f);
    struct {
        const char* what;
        Vector3 start, direction;
        const char* hit;
    } cases[] = {
        {"a wall", {0, 1.4f, 0}, {1, 0, 0}, "wall 3.50 (-1.0 0.0 0.0)"},
        {"beside it", {0, 1.6f, 0}, {1, 0, 0}, ""},
        {"overlaps it", {4, 1.4f, 0}, {1, 0, 0}, ""},
        {"along it", {3.5f, 0, 0}, {0, 1, 0}, ""},
        {"against it", {3.5f, 0, 0}, {1, 1, 0}, "wall 0.00 (-1.0 0.0 0.0)"},
        {"a slope", {1, 0, 0}, {0, 1, 0}, "turned 3.59 (0.7 -0.7 0.0)"},
    };
    for (auto& [what, start, direction, expected] : cases)
        EXPECT_EQ(text(castBox(start, half, direction, 20)), expected) << what;
}

TEST(Casts, GoOnPastWhatTheyAreTold)
{
    TestEngine engine;
    for (int i : {7, 3, 11, 1, 9, 5, 12, 2, 10, 4, 8, 6})
        box(filled("{0}", i), {float(i) * 2, 0, 0}, {1, 1, 1});
    // True means that the hit is passed over. Box i lies at x = 2i, so the remainder is 2 for odd
    // i and 0 for even ones, and box 2 with its side at 3.5 is the first that counts.
    auto isOdd = [](const RayHit& hit) { return int32_t(hit.collider->object().position().x) % 4; };
    auto isAny = [](const RayHit&) { return true; };
    Vector3 half(0.5f, 0.5f, 0.1f), way(1, 0, 0);
    EXPECT_EQ(text(castRay({{}, way}, INFINITY, -1, isOdd)), "2 3.50 (-1.0 0.0 0.0)");
    EXPECT_EQ(text(castBox({}, half, way, 20, -1, isOdd)), "2 3.00 (-1.0 0.0 0.0)");
    EXPECT_EQ(text(castLine({}, {3, 0, 0}, -1, isOdd)), "");
    EXPECT_EQ(text(castRay({{}, way}, INFINITY, -1, isAny)), "");
}

TEST(Casts, GiveTheNearestTen)
{
    TestEngine engine;
    // Made out of order, so that the order of creation can't pass for that of distance.
    for (int i : {7, 3, 11, 1, 9, 5, 12, 2, 10, 4, 8, 6})
        box(filled("{0}", i), {float(i) * 2, 0, 0}, {1, 1, 1});
    std::vector<RayHit> hits;
    castRay({{0, 0, 0}, {1, 0, 0}}, INFINITY, hits);
    std::string names;
    for (auto& hit : hits)
        names += hit.collider->object().name() + " ";
    EXPECT_EQ(names, "1 2 3 4 5 6 7 8 9 10 ");
}

TEST(Casts, SeeThingsAsTheyAreNow)
{
    TestEngine engine;
    auto& parent = place("parent", {});
    auto& wall = box("wall", {5, 0, 0}, {2, 2, 2});
    wall.setParent(&parent);
    auto ahead = [] { return text(castRay({{0, 0, 0}, {1, 0, 0}})); };
    EXPECT_EQ(ahead(), "wall 4.00 (-1.0 0.0 0.0)");
    parent.setPosition({1, 0, 0});
    EXPECT_EQ(ahead(), "wall 5.00 (-1.0 0.0 0.0)");
    parent.position(); // somebody else has looked meanwhile
    // The wall is now at 6 with half a width of 2, so its side is at 4.
    wall.setLocalScale({2, 1, 1});
    wall.position();
    EXPECT_EQ(ahead(), "wall 4.00 (-1.0 0.0 0.0)");
    // The centre is scaled too: 6 + 1 * 2 = 8, less half a width of 2 gives 6.
    wall.get<BoxCollider>()->set({1, 0, 0}, {2, 2, 2});
    EXPECT_EQ(ahead(), "wall 6.00 (-1.0 0.0 0.0)");
    parent.setActive(false);
    EXPECT_EQ(ahead(), "");
    parent.setActive(true);
    parent.destroy();
    box("next", {3, 0, 0}, {2, 2, 2});
    EXPECT_EQ(ahead(), "next 2.00 (-1.0 0.0 0.0)"); // in the frame of the end of the old one
}
