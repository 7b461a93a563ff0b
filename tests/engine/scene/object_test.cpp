/*
 * Takes scene objects through their lives and compares the hooks that run, in order, with an
 * expected text. Spy appends "label.hook " to hooksRun for each call, and taken hands this text
 * over and empties it, so a check sees only what happened since the last one. Through react a test
 * can act from inside a hook, for example to destroy the object that is being served. Time moves
 * only with engine.frames, which is also when a destroyed object gets its last hooks.
 */
#include "log_guard.h"
#include "test_engine.h"

#include "engine/scene/layers.h"
#include "engine/scene/scene.h"

#include <gtest/gtest.h>

namespace {

// Shared by all tests, so some of them call taken just to drop the hooks of their setup.
std::string hooksRun;

struct Spy : Component {
    std::string label = "?";
    std::function<void(std::string_view)> react;

    void note(std::string_view what)
    {
        hooksRun += label + "." + std::string(what) + " ";
        // Reacts after the note is written, so hooks set off by the reaction stand behind the one
        // that caused them.
        if (react)
            react(what);
    }
    void onAfterLoad() override { note("load"); }
    void onCreated() override { note("created"); }
    void onEnabled() override { note("enabled"); }
    void onStart() override { note("start"); }
    void onUpdate() override { note("update"); }
    void onLateUpdate() override { note("late"); }
    void onDisabled() override { note("disabled"); }
    void onDestroyed() override { note("destroyed"); }
    void shout(int32_t times) { note("shout" + std::to_string(times)); }
    REFLECT_DERIVED(Spy, Component, label, shout)
};

std::string taken()
{
    return std::exchange(hooksRun, {});
}

Spy& spy(SceneObject& object, const char* label)
{
    Spy& one = object.add<Spy>();
    // The label comes after add has returned, so a hook run by add itself would be noted as "?".
    one.label = label;
    return one;
}

Routine twoSteps(std::string name)
{
    // This part runs inside the call that starts the routine; the others follow one frame apart.
    hooksRun += name + "1 ";
    co_await nextFrame;
    hooksRun += name + "2 ";
    co_await nextFrame;
    hooksRun += name + "3 ";
}

} // namespace

TEST(Object, RunsItsHooksInOrder)
{
    TestEngine engine;
    auto tree = SceneObject::createAsleep("a");
    spy(*tree, "a");
    spy(SceneObject::create("b", tree.get()), "b");
    auto& off = SceneObject::create("c", tree.get());
    off.setActive(false);
    spy(off, "c");
    EXPECT_EQ(taken(), "");
    auto& root = SceneObject::wake(std::move(tree));
    // Each step goes through the whole tree before the next one begins. The inactive c is loaded
    // too, but is not created before it first becomes active.
    EXPECT_EQ(taken(), "a.load b.load c.load a.created b.created a.enabled b.enabled ");
    engine.frames(1);
    EXPECT_EQ(taken(), "a.start b.start a.update b.update a.late b.late ");
    root.get<Spy>()->setEnabled(false);
    off.setActive(true);
    // Switching takes effect within the call, without waiting for a frame.
    EXPECT_EQ(taken(), "a.disabled c.created c.enabled ");
    root.setActive(false);
    root.setActive(true);
    // a is silent because its component was switched off on its own, which the object's switch
    // does not undo. Nothing is created a second time.
    EXPECT_EQ(taken(), "b.disabled c.disabled b.enabled c.enabled ");
    Ref<SceneObject> ref = &root;
    root.destroy();
    // The reference is empty at once, while the hooks wait for the end of the frame.
    EXPECT_FALSE(ref);
    EXPECT_EQ(root.name(), "a"); // readable until the end of the frame
    EXPECT_EQ(taken(), "");
    engine.frames(1);
    // All are disabled before the first is destroyed. a was disabled already and is not told
    // again; c never saw a frame and so never started.
    EXPECT_EQ(taken(), "b.disabled c.disabled a.destroyed b.destroyed c.destroyed ");
}

TEST(Object, SurvivesWhatHooksDoToIt)
{
    TestEngine engine;
    // Each case lets a hook do something awkward to its own object and lists all hooks that may
    // follow. A component switched off while it is created, for instance, gets neither enabled nor
    // disabled, only destroyed.
    struct {
        std::string_view when;
        std::function<void(Spy&)> does;
        const char* expected; // of two frames, then a destruction
    } cases[] = {
        {"created", [](Spy& s) { s.setEnabled(false); }, "created destroyed "},
        {"enabled", [](Spy& s) { s.object().remove(s); }, "created enabled disabled destroyed "},
        {"start", [](Spy& s) { s.object().destroy(); },
         "created enabled start disabled destroyed "},
        {"update", [](Spy& s) { s.object().destroyNow(); },
         "created enabled start update disabled destroyed "},
        {"late",
         [](Spy& s) {
             s.react = nullptr;
             // Off and on takes effect in the middle of the frame. The second frame goes on with
             // update and late, without another start.
             s.object().setActive(false);
             s.object().setActive(true);
         },
         "created enabled start update late disabled enabled update late disabled destroyed "},
        {"disabled", [](Spy& s) { s.object().add<Spy>().label = ""; },
         "created enabled start update late update late disabled destroyed "},
        {"update", [](Spy&) { throw std::runtime_error("hook failed"); },
         "created enabled start update late update late disabled destroyed "},
    };
    // The last case throws in both frames, and its late hook still has to follow each time.
    allowError("hook failed");
    for (auto& [when, does, expected] : cases) {
        auto tree = SceneObject::createAsleep("x");
        Spy& one = spy(*tree, "");
        one.react = [&, when = when, does = does](std::string_view now) {
            if (now == when)
                does(one);
        };
        Ref<SceneObject> root = &SceneObject::wake(std::move(tree));
        engine.frames(2);
        // Some cases have already destroyed the object, and the reference is empty then.
        if (root)
            root->destroy();
        engine.frames(1);
        std::string steps;
        for (size_t at = 0; at < hooksRun.size(); ++at) // without the points of the empty labels
            if (hooksRun[at] != '.')
                steps += hooksRun[at];
        hooksRun.clear();
        EXPECT_EQ(steps, "load " + std::string(expected)) << when;
    }
}

TEST(Object, SwitchedOnAgainByADisabledHookRunsAllHooks)
{
    TestEngine engine;
    auto& root = SceneObject::create("root");
    Spy& first = spy(root, "a");
    spy(root, "b");
    first.react = [&](std::string_view now) {
        if (now == "disabled")
            root.setActive(true);
    };
    taken();
    root.setActive(false);
    // a switches the root on again before b has heard that it is off. b still gets its disabled
    // first, so both see matching pairs.
    EXPECT_EQ(taken(), "a.disabled b.disabled a.enabled b.enabled ");
    // Otherwise a later disabled hook would switch the root on once more.
    first.react = nullptr;
}

TEST(Object, WhatComesBelowADestroyedOneGoesWithIt)
{
    TestEngine engine;
    auto& root = SceneObject::create("root");
    auto& other = SceneObject::create("other");
    spy(other, "other");
    Spy& last = spy(root, "root");
    auto& next = SceneObject::create("next");
    spy(next, "next");
    last.react = [&](std::string_view now) {
        if (now != "destroyed")
            return;
        // Built below an object that is just being destroyed: neither its hooks nor the first step
        // of the routine, "x1 ", may show up in the text.
        spy(SceneObject::create("late", &root), "late").start(twoSteps("x"));
        // Even when destroyed this late, next gets its last hooks in the same frame.
        next.destroy(); // in the same frame
    };
    engine.frames(1);
    taken();
    root.destroy();
    auto& child = SceneObject::create("child", &root);
    spy(child, "child");
    other.setParent(&root);
    // Being below a destroyed object is enough to end both: child, which was made there, and
    // other, which was moved there.
    EXPECT_FALSE(Ref(&child));
    EXPECT_FALSE(Ref(&other));
    engine.frames(1);
    // child is missing because it never came to life, while other had lived and so gets disabled
    // and destroyed like the root.
    EXPECT_EQ(taken(), "next.update next.late root.disabled other.disabled root.destroyed "
                       "other.destroyed next.disabled next.destroyed ");
    engine.frames(1);
}

TEST(Object, HostsRoutinesUntilItIsInactive)
{
    TestEngine engine;
    auto& root = SceneObject::create("root");
    Spy& host = root.add<Spy>();
    host.setEnabled(false); // routines go on
    taken();
    host.start(twoSteps("a"), "a");
    RoutineId b = host.start(twoSteps("b"));
    EXPECT_EQ(taken(), "a1 b1 ");
    engine.frames(1);
    EXPECT_EQ(taken(), "a2 b2 ");
    // b has taken two of its three steps, so "b3 " must not come, while a goes on.
    host.stop(b);
    engine.frames(2);
    EXPECT_EQ(taken(), "a3 ");

    host.start(twoSteps("a"), "a");
    host.start(twoSteps("c"));
    // Stops only the routine started under that name. c ends when the root is switched off, and
    // switching it on again does not bring it back.
    host.stopAll("a");
    root.setActive(false);
    root.setActive(true);
    engine.frames(2);
    EXPECT_EQ(taken(), "a1 c1 ");

    root.setActive(false);
    // An inactive object takes no routine: the id is 0 and not even the first step runs.
    EXPECT_EQ(host.start(twoSteps("d")), 0);
    EXPECT_EQ(taken(), "");
}

TEST(Object, IsFoundByPathClassAndMethod)
{
    TestEngine engine;
    auto& root = SceneObject::create("root");
    auto& child = SceneObject::create("child", &root);
    auto& leaf = SceneObject::create("leaf", &child);
    child.setActive(false);
    Spy& one = spy(leaf, "leaf");
    EXPECT_EQ(root.find("child/leaf"), &leaf);
    // A path starts right below the object; there is no search further down for a bare name.
    EXPECT_EQ(root.find("leaf"), nullptr);
    EXPECT_EQ(Scene::current().find("root/child"), &child);
    // The inactive child hides the leaf from searches by class unless true asks for inactive ones
    // as well. Paths, inParents and send reach it all the same.
    EXPECT_EQ(root.inChildren<Spy>(), nullptr);
    EXPECT_EQ(root.inChildren<Component>(true), &one);
    EXPECT_EQ(leaf.inParents<Spy>(), &one);
    EXPECT_TRUE(Scene::current().findAll<Spy>().empty());
    taken();
    root.send("shout", 3);
    EXPECT_EQ(taken(), "leaf.shout3 ");
    leaf.destroy();
    EXPECT_EQ(root.inChildren<Spy>(true), nullptr);
}

TEST(Object, AWalkMayDestroyAndAdd)
{
    TestEngine engine;
    SceneObject& root = SceneObject::create("root");
    for (auto name : {"a", "b", "c"})
        SceneObject::create("below", &SceneObject::create(name, &root));
    std::string seen;
    root.each([&](SceneObject& object) {
        seen += object.name() + " ";
        if (object.name() == "a")
            object.destroy();
        if (object.name() == "c")
            SceneObject::create("added", &root);
    });
    // The part below a is skipped with its destroyed parent, and the object added on the way is
    // not visited in this walk.
    EXPECT_EQ(seen, "root a b below c below ");
}

TEST(Object, IsCountedInHierarchyOrder)
{
    TestEngine engine;
    auto& first = SceneObject::create("first");
    auto& second = SceneObject::create("second");
    auto& below = SceneObject::create("below", &first);
    EXPECT_LT(first.order(), below.order());
    // Children count before the next sibling of their parent: first, below, second. Once below has
    // moved under second, which is now in front, it comes before first.
    EXPECT_LT(below.order(), second.order());
    second.moveToFront();
    EXPECT_LT(second.order(), first.order());
    below.setParent(&second);
    EXPECT_LT(below.order(), first.order());
}

TEST(Object, CountsTheChangesOfItsTree)
{
    TestEngine engine;
    auto& root = SceneObject::create("root");
    auto& box = SceneObject::create("box", &root);
    auto& one = SceneObject::create("one", &box);
    auto& two = SceneObject::create("two", &box);
    // The changes build on one another, so their order matters: two has to be below one before it
    // can go away from there. Most happen deeper down, and the root has to notice them all.
    std::pair<const char*, std::function<void()>> changes[] = {
        {"a new one", [&] { SceneObject::create("three", &one); }},
        {"switched off", [&] { one.setActive(false); }},
        {"another order", [&] { two.moveToFront(); }},
        {"another parent", [&] { two.setParent(&one); }},
        {"away", [&] { two.setParent(nullptr); }},
        {"destroyed", [&] { one.destroy(); }},
    };
    for (auto& [what, change] : changes) {
        uint32_t before = root.treeVersion();
        change();
        EXPECT_NE(root.treeVersion(), before) << what;
    }
}

TEST(Layers, AreFoundByName)
{
    std::set<int32_t> numbers;
    // An unknown name gives -1, so a missing layer fails the lower bound below, and two names with
    // one number make the set too small.
    for (auto name : {"Default", "UI", "Terrain2D", "Role", "Block", "NoRay"})
        numbers.insert(layerNumber(name));
    EXPECT_EQ(numbers.size(), 6u);
    EXPECT_GE(*numbers.begin(), 0);
    EXPECT_LT(*numbers.rbegin(), 25);
    // Case counts.
    EXPECT_EQ(layerNumber("ui"), -1);
    EXPECT_EQ(layerNumber(""), -1);
}
