/*
 * Places scene objects and rectangles and compares the results with numbers worked out by hand.
 * Each test makes its own TestEngine before it creates objects, and later checks build on the
 * state that earlier ones left, so the order of statements matters. Positions go through
 * expectNear, which allows for rounding; sizes and offsets of rectangles are compared exactly.
 */
#include "test_engine.h"

#include "engine/scene/scene.h"

#include <gtest/gtest.h>

namespace {

void expectNear(const Vector3& a, const Vector3& b)
{
    EXPECT_LT(distance(a, b), 1e-4f)
        << a.x << " " << a.y << " " << a.z << " is not " << b.x << " " << b.y << " " << b.z;
}

struct SizeSpy : Component {
    void onRectChanged() override { ++changes; }
    int changes = 0;
};

} // namespace

TEST(Transform, TurnsAsTheHouseCounts)
{
    TestEngine engine;
    auto& object = SceneObject::create("o");
    object.setEulerAngles({0, 0, -90});
    expectNear(object.up(), {1, 0, 0});
    object.setEulerAngles({0, 180, 0});
    expectNear(object.forward(), {0, 0, -1});
    object.setEulerAngles({0, 0, -10});
    expectNear(object.eulerAngles(), {0, 0, 350});
    for (Vector3 angles : {Vector3(30, 40, 50), Vector3(90, 20, 0), Vector3(300, 200, 100)}) {
        object.setEulerAngles(angles);
        // Other angles may come back than were set, so the two rotations are compared by what they
        // do to a vector.
        Quaternion turned = Quaternion::euler(object.eulerAngles());
        expectNear(turned * Vector3(1, 2, 3), object.rotation() * Vector3(1, 2, 3));
    }
}

TEST(Transform, KeepsItsPlaceInTheWorldAcrossParents)
{
    TestEngine engine;
    auto& parent = SceneObject::create("parent");
    parent.setLocalPosition({10, 0, 0});
    parent.setLocalEulerAngles({0, 0, 90});
    parent.setLocalScale({2, 2, 2});
    auto& child = SceneObject::create("child");
    child.setPosition({1, 2, 3});
    child.setParent(&parent);
    expectNear(child.position(), {1, 2, 3});
    // Seen from the parent the child is at (-9, 2, 3); turned back by 90 degrees that is (2, 9,
    // 3), and halved (1, 4.5, 1.5).
    expectNear(child.localPosition(), {1, 4.5f, 1.5f});
    parent.setPosition({0, 0, 0});
    expectNear(child.position(), {-9, 2, 3}); // exact at once after the write
    expectNear(child.toLocal(child.toWorld({5, 6, 7})), {5, 6, 7});
    child.setParent(nullptr, false);
    expectNear(child.position(), {1, 4.5f, 1.5f});
}

TEST(Transform, LaysRectanglesOut)
{
    TestEngine engine;
    auto& canvas = SceneObject::create("canvas");
    canvas.addRect().setSizeDelta({750, 1334});
    auto& panel = SceneObject::create("panel", &canvas);
    auto& spy = panel.add<SizeSpy>();
    auto& rect = panel.addRect();
    // The anchors span the parent, so the size is the canvas plus the delta: 750 - 50 by 1334 -
    // 34, with half of the delta on either side.
    rect.place({0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-50, -34});
    EXPECT_EQ(rect.size(), Vector2(700, 1300));
    EXPECT_EQ(rect.offsetMin(), Vector2(25, 17));
    EXPECT_EQ(rect.offsetMax(), Vector2(-25, -17));
    int before = spy.changes;
    canvas.rect()->setWidth(1000);
    EXPECT_EQ(spy.changes, before + 1);
    EXPECT_EQ(rect.size(), Vector2(950, 1300));
    rect.setPivot({0, 1});
    EXPECT_EQ(spy.changes, before + 2) << "what is drawn hangs on it";
    rect.setPivot({0.5f, 0.5f});

    auto& corner = SceneObject::create("corner", &panel);
    corner.addRect().place({1, 0}, {1, 0}, {1, 0}, {-5, 5}, {20, 10});
    // The panel is 950 by 1300 around its pivot, so its lower right corner is (475, -650); the
    // anchored (-5, 5) is added to it.
    expectNear(corner.localPosition(), {470, -645, 0});
    corner.setLocalPosition({0, 0, 0});
    EXPECT_EQ(corner.rect()->anchoredPosition(), Vector2(-475, 650));
    corner.rect()->setWidth(40);
    EXPECT_EQ(corner.rect()->rect(), (Rect{-40, 0, 40, 10}));
}

TEST(RectTransform, BeginsInTheMiddleOfItsParent)
{
    TestEngine engine;
    auto& parent = SceneObject::create("parent");
    parent.addRect().place({0, 0}, {0, 0}, {0.5f, 1}, {}, {200, 60});
    auto& child = SceneObject::create("child", &parent);
    EXPECT_EQ(child.addRect().anchoredPosition(), Vector2());
    // The parent's pivot is at the middle of its top edge, so its centre lies half of 60 below.
    EXPECT_EQ(child.localPosition(), Vector3(0, -30));
}
