/*
 * Clones a small tree and checks which references follow the copy. Those to objects or components
 * inside the tree must lead to their counterparts in the copy, while those to objects outside it
 * keep their target. The tree has references at three depths: in a component, in a struct within a
 * list, and in a child's component.
 */
#include "test_engine.h"

#include "engine/content/clone.h"
#include "engine/scene/scene.h"

#include <gtest/gtest.h>

namespace {

struct Tab {
    Ref<Component> button;
    int32_t page = 0;
    REFLECT(Tab, button, page)
};

// Stands before Component among the bases of Tabs, so the Component part does not begin at the
// address of the whole object. Code that reaches fields through the reflected type has to allow
// for that shift.
struct Interface {
    virtual ~Interface() = default;
    int padding = 3;
};

struct Tabs : Interface, Component {
    std::string title;
    Ref<SceneObject> inside, outside;
    std::vector<Tab> tabs;
    int32_t runTime = 0; // not described: each copy begins anew
    REFLECT_DERIVED(Tabs, Component, title, inside, outside, tabs)
};

} // namespace

TEST(Clone, PointsIntoTheCopy)
{
    TestEngine engine;
    auto& other = SceneObject::create("other");
    auto& root = SceneObject::create("root");
    root.addRect().setSizeDelta({30, 40});
    auto& child = SceneObject::create("child", &root);
    child.setActive(false);
    child.setLocalPosition({1, 2, 3});
    Tabs& below = child.add<Tabs>();
    Tabs& tabs = root.add<Tabs>();
    tabs.title = "标题";
    tabs.inside = &child;
    tabs.outside = &other;
    // One reference into the tree and one that is null, each in a list element beside a plain
    // number.
    tabs.tabs = {{&below, 7}, {nullptr, 8}};
    tabs.runTime = 5;
    tabs.setEnabled(false);

    // The new parent is also the target of outside. It does not belong to the cloned tree, so that
    // reference must stay as it is.
    auto& copy = clone(root, &other);
    EXPECT_EQ(copy.name(), "root");
    EXPECT_EQ(copy.parent(), &other);
    EXPECT_EQ(copy.rect()->size(), Vector2(30, 40));
    auto copied = copy.get<Tabs>();
    ASSERT_TRUE(copied && copied != &tabs);
    EXPECT_EQ(copied->title, "标题");
    // Leads to the copy's own child, not to the child of the source.
    EXPECT_EQ(copied->inside.get(), copy.find("child"));
    EXPECT_FALSE(copied->inside->activeSelf());
    EXPECT_EQ(copied->inside->localPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(copied->outside.get(), &other);
    ASSERT_EQ(copied->tabs.size(), 2u);
    EXPECT_EQ(copied->tabs[0].button.get(), copied->inside->get<Tabs>());
    EXPECT_EQ(copied->tabs[1].page, 8);
    EXPECT_EQ(copied->runTime, 0);
    EXPECT_FALSE(copied->isEnabled());
    EXPECT_EQ(tabs.inside.get(), &child); // the source is as it was
}
