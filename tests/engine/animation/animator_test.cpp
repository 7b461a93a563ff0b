/*
 * Runs an Animator on a small panel and compares the scale, colour, position and active flags that
 * its clips leave behind, along with the order of the events they fire. Each test builds a fresh
 * Panel, whose constructor empties the shared log and leaves the animator disabled. Time then
 * passes in one of two ways: by advance, called by hand, or by engine frames once the animator is
 * enabled. Events reach the Listener on the animator's own object, which logs them and may run a
 * reaction that changes the animator while it is still playing.
 */
#include "engine/animation/animator.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

namespace Animation {

// Outlives a single test, so Panel clears it. The order of the words is the order in which the
// events came.
std::string heard;

/// Hears the events of the clips beside it.
class Listener : public Component {
public:
    // Runs inside the event call, after the word is logged, so a test can change the animator in
    // the middle of an advance.
    std::function<void()> reaction;

    void hear(const ClipEvent& event)
    {
        heard += event.stringParameter + " ";
        if (reaction)
            reaction();
    }
    REFLECT_DERIVED(Listener, Component, hear)
};

std::unique_ptr<AnimationClip> makeClip(std::string_view text)
{
    ByteView bytes(reinterpret_cast<const uint8_t*>(text.data()), text.size());
    auto asset = AnimationClip::load(bytes, "test.anim");
    return std::unique_ptr<AnimationClip>(static_cast<AnimationClip*>(asset.release()));
}

/// A panel that opens within 0.3 seconds, and closes.
struct Panel {
    TestScreen test;
    // The events stand out of time order here, yet the tests expect start, middle, end. The alpha
    // track has its last key at 0.15 seconds and must hold that value until the clip ends.
    std::unique_ptr<AnimationClip> open = makeClip(R"({"length": 0.3,
        "tracks": [
            {"node": "window", "target": "scale", "keys": [
                {"time": 0, "value": [0, 0, 1]}, {"time": 0.3, "value": [1, 1, 1]}]},
            {"node": "window", "target": "Image.color.a", "keys": [
                {"time": 0, "value": 0}, {"time": 0.15, "value": 1}]},
            {"node": "glow", "target": "active", "keys": [
                {"time": 0, "value": false}, {"time": 0.2, "value": true}]}],
        "events": [{"time": 0.3, "stringParameter": "end", "operation": "hear"},
                   {"time": 0, "stringParameter": "start", "operation": "hear"},
                   {"time": 0.1, "stringParameter": "middle", "operation": "hear"}]})");
    std::unique_ptr<AnimationClip> close = makeClip(R"({"length": 0.2, "tracks": [
            {"node": "window", "target": "rect.position", "keys": [
                {"time": 0, "value": [0, 0]}, {"time": 0.2, "value": [0, 500]}]}]})");
    AnimatorController controller;
    // Members are initialised in the order of their declaration, so test must stand before the
    // objects it makes, and root before its children and components.
    SceneObject& root = test.add("panel", {0, 0, 750, 1334});
    Image& window = test.addImage("window", {0, 0, 100, 100}, &root);
    Image& glow = test.addImage("glow", {0, 0, 100, 100}, &root);
    Listener& listener = root.add<Listener>();
    Animator& animator = root.add<Animator>();

    Panel()
    {
        heard.clear();
        // The state listed first, open, is the one that plays when nobody calls play, and the one
        // that rebind returns to.
        controller.states = {{"open", open.get()}, {"close", close.get()}};
        // While it is disabled, engine frames do not move the clip, and a test alone decides when
        // time passes.
        animator.setEnabled(false);
        animator.setController(&controller);
    }
    float scale() { return window.object().localScale().x; }
};

} // namespace Animation

using namespace Animation;

TEST(Animator, AdvancedByHandEndsExactlyAtItsEnd)
{
    Panel panel;
    auto& animator = panel.animator;
    animator.play("open");
    EXPECT_EQ(panel.scale(), 1) << "nothing moves before the first advance";
    // An advance by nothing still applies the first keys and fires the event at time 0.
    animator.advance(0);
    EXPECT_EQ(panel.scale(), 0);
    EXPECT_FLOAT_EQ(animator.state().length, 0.3f);
    EXPECT_FALSE(panel.glow.object().activeSelf());
    float passed = 0;
    // Stops short of 0.3 seconds, so the last event is still unheard. The rest, 0.3f - passed,
    // then lands on the end without overshooting.
    for (; passed + 1 / 60.0f < 0.3f; passed += 1 / 60.0f)
        animator.advance(1 / 60.0f);
    EXPECT_LT(panel.scale(), 1);
    EXPECT_EQ(heard, "start middle ");
    panel.test.engine.frames(5);
    EXPECT_LT(panel.scale(), 1) << "a disabled one stands still";
    animator.advance(0.3f - passed);
    EXPECT_EQ(panel.scale(), 1);
    EXPECT_EQ(panel.window.color().a, 1);
    EXPECT_TRUE(panel.glow.object().activeSelf());
    EXPECT_EQ(animator.state().normalizedTime, 1);
    EXPECT_EQ(heard, "start middle end ");
    // The clip does not loop, so time past its end must not fire its last event again.
    animator.advance(1);
    EXPECT_EQ(heard, "start middle end ");

    animator.play("close");
    animator.advance(0.2f);
    EXPECT_EQ(panel.window.rect().anchoredPosition(), (Vector2{0, 500}));
    // Puts back the position from before the clip moved it, and goes back to the first state.
    animator.rebind();
    EXPECT_EQ(panel.window.rect().anchoredPosition(), (Vector2{0, 0}));
    EXPECT_EQ(animator.state().name, "open");
}

TEST(Animator, GoesOnByItselfWhileEnabled)
{
    Panel panel;
    panel.animator.setEnabled(true);
    // 0.1 of 0.3 seconds gives a scale of one third. The three frames after it reach 0.4, past the
    // end, where the scale stays at 1.
    panel.test.engine.frames(1, 0.1);
    EXPECT_NEAR(panel.scale(), 1 / 3.0f, 0.01);
    panel.test.engine.frames(3, 0.1);
    EXPECT_EQ(panel.scale(), 1);
    EXPECT_EQ(heard, "start middle end ");
    panel.root.setActive(false);
    panel.root.setActive(true);
    panel.test.engine.frames(1, 0.1);
    EXPECT_NEAR(panel.scale(), 1 / 3.0f, 0.01) << "begins anew with its object";

    heard.clear();
    panel.animator.rebind();
    panel.listener.reaction = [&] { panel.animator.setEnabled(false); };
    // One frame of 0.3 seconds spans all three events, but the reaction to the first disables the
    // animator.
    panel.test.engine.frames(1, 0.3);
    EXPECT_EQ(heard, "start ") << "what is left is dropped";
}

TEST(Animator, AStateThatEndsItselfCanBeginAnewInTheNextFrame)
{
    Panel panel;
    auto attack = makeClip(R"({"length": 0.2, "events": [
        {"time": 0.2, "stringParameter": "-1", "operation": "hear"}]})");
    AnimatorController controller;
    controller.parameters = {{"StateID"}};
    controller.states = {{"stand"}, {"attack", attack.get()}};
    // Neither transition names a source state, so StateID alone decides: 30 leads to attack and 0
    // to stand, whichever state is current.
    controller.transitions = {{"", "stand", {{"StateID", AnimatorCondition::Test::Equals, 0}}},
                              {"", "attack", {{"StateID", AnimatorCondition::Test::Equals, 30}}}};
    auto& animator = panel.animator;
    animator.setController(&controller);
    animator.setEnabled(true);
    panel.listener.reaction = [&] { animator.setInteger("StateID", 0); };
    for (int cast = 0; cast < 3; ++cast) {
        animator.setInteger("StateID", 30);
        // The first frame reaches 0.1 of 0.2 seconds, hence 0.5. The second reaches the event at
        // the end, whose reaction sets StateID to 0, and stand must be entered within that same
        // frame.
        panel.test.engine.frames(1, 0.1);
        EXPECT_EQ(animator.state().name, "attack");
        EXPECT_FLOAT_EQ(animator.state().normalizedTime, 0.5f);
        panel.test.engine.frames(1, 0.1);
        EXPECT_EQ(animator.state().name, "stand");
    }
    EXPECT_EQ(heard, "-1 -1 -1 ");
    animator.setInteger("unknown", 1);
    animator.setController(nullptr);
    animator.setInteger("StateID", 1);
    animator.advance(1);
    EXPECT_EQ(animator.state().name, "");
}

TEST(Animator, FadesFromOneStateToTheNext)
{
    Panel panel;
    auto& animator = panel.animator;
    animator.play("open");
    animator.advance(0.3f);
    animator.crossFade("close", 0.5f);
    animator.advance(0.075f);
    // The fade lasts half the length of the state it leaves: 0.5 * 0.3 = 0.15 seconds. After 0.075
    // the new state therefore weighs one half, and its clip stands at 500 * 0.075 / 0.2 = 187.5.
    // The old clip does not move the position, so the result is 93.75.
    EXPECT_NEAR(panel.window.rect().anchoredPosition().y, 500 * 0.075 / 0.2 / 2, 0.5);
    animator.advance(0.125f);
    EXPECT_EQ(panel.window.rect().anchoredPosition().y, 500);
}
