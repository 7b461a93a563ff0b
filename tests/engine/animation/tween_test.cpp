/*
 * Starts tweens on objects and plain values, lets a test engine pass frames of known length, and
 * compares the values reached and the callbacks made. A tween advances with the frames of the
 * engine, and the handle that starting it returns can delay, repeat, finish or kill it. The tests
 * also follow what happens at the edges: chains started from an end callback, a destroyed object,
 * a setter that throws and an engine that shuts down before the handle does.
 */
#include "engine/animation/tween.h"

#include "engine/scene/object.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

TEST(Tween, MovesByItsEase)
{
    // The x expected after a quarter of the second on the way to 4. QuadOut gives 4 * (1 - 0.75 *
    // 0.75) = 1.75, and SineIn gives 4 * (1 - cos(pi / 8)), about 0.30448.
    struct {
        Ease ease;
        float quarter;
    } cases[] = {{Ease::Linear, 1},
                 {Ease::SineIn, 0.30448f},
                 {Ease::SineOut, 1.53073f},
                 {Ease::QuadOut, 1.75f}};
    for (auto& [ease, quarter] : cases) {
        TestEngine engine;
        auto& object = SceneObject::create("moved");
        auto tween = tween::localPosition(object, {4, 0, 0}, 1).ease(ease);
        object.setLocalPosition({0, 8, 0}); // before its first step
        // 0.125 has an exact binary form, so eight such frames add up to exactly one second.
        engine.frames(2, 0.125);
        EXPECT_NEAR(object.localPosition().x, quarter, 1e-4) << int(ease);
        engine.frames(6, 0.125);
        EXPECT_EQ(object.localPosition(), Vector3(4, 0, 0));
        EXPECT_FALSE(tween.isRunning());
    }
}

TEST(Tween, ChainsLoseNoTime)
{
    TestEngine engine;
    auto& body = SceneObject::create("body");
    constexpr float steps[] = {0.04f, 0.02f, 0.02f, 0.06f, 0.06f, 0.06f, 0.06f, 0.06f};
    size_t next = 0;
    // Starts the next tween from the end of the one before. The last end raises next once more, to
    // one past the number of steps, which is what stops the loop below.
    std::function<void()> goOn = [&] {
        if (next < std::size(steps))
            tween::localScale(body, {1, float(next), 1}, steps[next]).onEnd(goOn), ++next;
        else
            ++next;
    };
    goOn();
    int frames = 0;
    for (; next <= std::size(steps) && frames < 100; ++frames)
        engine.frames(1);
    // Frames here last 1/30 second, so 0.38 seconds need 12. If each tween dropped the time it
    // overshot, they would need 2 + 1 + 1 + 5 * 2 = 14.
    EXPECT_EQ(frames, 12) << "0.38 seconds";

    int ends = 0;
    // A tween of no length that restarts itself must wait for the next frame, or the frame would
    // never end. The direct call counts one and the five frames one each.
    std::function<void()> again = [&] { tween::localScale(body, {}, 0).onEnd(again), ++ends; };
    again();
    engine.frames(5);
    EXPECT_EQ(ends, 6) << "one a frame, not for ever";
}

TEST(Tween, IsHeldByItsHandle)
{
    TestEngine engine;
    float value = 1;
    std::string heard;
    auto begin = [&](float duration) {
        heard.clear();
        return tween::value([&] { return value; }, [&](float v) { value = v; }, 3, duration)
            .ease(Ease::Linear)
            .onStep([&] { heard += "."; })
            .onEnd([&] { heard += "end"; });
    };
    // Three frames make 0.375 seconds, 0.125 of them after the delay. That is a quarter of the way
    // from 1 to 3, hence 1.5. The frame in which the delay runs out already counts as a step,
    // which makes two dots.
    auto tween = begin(0.5f).delay(0.25f);
    engine.frames(3, 0.125);
    EXPECT_EQ(value, 1.5f);
    // Leaves the value where it is and does not call onEnd.
    tween.kill();
    engine.frames(3, 0.125);
    EXPECT_EQ(value, 1.5f);
    EXPECT_EQ(heard, "..");

    tween = begin(9);
    // Jumps to the target with one step and one end; the second call finds nothing left to do.
    tween.finish();
    tween.finish();
    EXPECT_EQ(value, 3);
    EXPECT_EQ(heard, ".end");

    value = 1;
    tween = begin(0.5f).repeat();
    // 0.75 seconds are one whole round and half of the next, which begins at 1 again: 1 + 2 / 2 =
    // 2.
    engine.frames(6, 0.125);
    EXPECT_EQ(value, 2);
    EXPECT_TRUE(tween.isRunning());
    EXPECT_FALSE(Tween().isRunning());
    Tween().kill();
}

TEST(Tween, EndsWithItsObject)
{
    // Shared with the callback by value and declared outside the block, so it can still be read
    // after the engine is gone.
    auto ended = std::make_shared<bool>(false);
    Tween kept;
    {
        TestEngine engine;
        auto& object = SceneObject::create("gone");
        auto tween = tween::position(object, {1, 1, 1}, 0.1f).onEnd([=] { *ended = true; });
        object.destroy();
        // The tween stops at once with its object, not at the next frame, and its end is not
        // reported.
        EXPECT_FALSE(tween.isRunning());
        engine.frames(5);
        kept = tween::value([] { return 0.f; }, [](float) {}, 1, 9);
        // The exception is logged and stops this tween alone; the other one in the same frames
        // goes on.
        auto failing =
            tween::value([] { return 0.f; }, [](float) { throw std::runtime_error("oh"); }, 1, 9);
        expectError("oh");
        engine.frames(2);
        EXPECT_FALSE(failing.isRunning());
        EXPECT_TRUE(kept.isRunning());
    }
    EXPECT_FALSE(kept.isRunning()) << "the engine is shut down";
    EXPECT_FALSE(*ended);
}

TEST(Tween, SwingsBackToItsStart)
{
    TestEngine engine;
    auto& camera = SceneObject::create("camera");
    camera.setLocalEulerAngles({0, 0, 30});
    // Degrees away from the starting 30, measured with deltaAngle because Euler angles may wrap
    // around.
    auto turned = [&] { return std::abs(deltaAngle(30, camera.localEulerAngles().z)); };
    for (bool punch : {true, false}) {
        if (punch)
            tween::punchRotation(camera, {0, 0, 8}, 0.5f, 10, 1);
        else
            tween::shakeRotation(camera, 0.5f, {0, 0, 8}, 10, 0, true);
        float most = 0;
        // Watches 0.4 of the 0.5 seconds for the widest swing, which must pass half of the 8
        // degrees asked for but not exceed them beyond rounding. Ten more frames go past the end,
        // so the second round starts from rest.
        for (int i = 0; i < 20; ++i) {
            engine.frames(1, 0.02);
            most = std::max(most, turned());
        }
        EXPECT_GT(most, 4);
        EXPECT_LE(most, 8.01f);
        engine.frames(10, 0.02);
        EXPECT_NEAR(turned(), 0, 1e-3);
    }
}
