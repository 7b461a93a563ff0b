/*
 * Checks the curve, the tweens and the widgets that scale, by stepping the engine with fixed frame
 * times and reading the result from the scene. A tween turns time into a factor from 0 to 1, bends
 * it by its method and curve, and writes the value between from and to into its object. Sample
 * does this at once for a given factor, while PlayForward, PlayReverse and Begin let it run with
 * the frames. The Moving fixture makes the factor itself readable as the x position.
 */
#include "ui/widgets/tweens.h"

#include "engine/draw/light.h"
#include "engine/draw/screen.h"
#include "engine/platform/audio.h"
#include "engine/ui/ui_test.h"
#include "ui/widgets/button_scale.h"
#include "ui/widgets/play_scale_anim.h"

#include <gtest/gtest.h>

using namespace ::UI;
using Style = UITweener::Style;

namespace {

/// A tween whose factor can be read as a position, advanced ten times a second.
struct Moving {
    explicit Moving(Style style = Style::Once)
    {
        // Switched off until a test starts it, so that no frame moves it beforehand.
        tween.setEnabled(false);
        tween.to = {1, 0, 0};
        tween.style = style;
    }
    float x() const { return object.localPosition().x; }
    float after(int frames)
    {
        engine.frames(frames, 0.1);
        // Rounded to thousandths, so that sums of 0.1 can be compared exactly.
        return std::round(x() * 1000) / 1000;
    }

    // Declared first because the object and its tween are created by the initialisers below and
    // need a running engine.
    TestEngine engine;
    SceneObject& object = SceneObject::create("tweened");
    TweenPosition& tween = object.add<TweenPosition>();
};

} // namespace

TEST(Curve, IsSmoothBetweenItsKeys)
{
    // A key holds time, value and the slopes before and after it. Between 0 and 2 both slopes are
    // flat, so a quarter of the way gives 4 * (3/16 - 2/64) = 0.625. At 3 the slope of 1 into the
    // last key bends the flat line down by 2 * 0.125 = 0.25. Outside its keys the curve holds the
    // end values, and without keys it is 0.
    Curve curve{{{0, 0, 0, 0}, {2, 4, 0, 0}, {4, 4, 1, 1}}};
    EXPECT_FLOAT_EQ(curve.at(1), 2);
    EXPECT_FLOAT_EQ(curve.at(0.5f), 0.625f);
    EXPECT_FLOAT_EQ(curve.at(3), 3.75f);
    EXPECT_FLOAT_EQ(curve.at(-1), 0);
    EXPECT_FLOAT_EQ(curve.at(9), 4);
    EXPECT_EQ(Curve().at(1), 0);
}

TEST(Tween, EasesByItsMethod)
{
    using enum UITweener::Method;
    Moving run;
    // EaseIn at 0.25 is 1 - sin(67.5°) = 0.07612, and the steeper form squares that to 0.00579.
    // EaseOut mirrors EaseIn: 1 - 0.61732 = 0.38268. In the same way BounceOut at 0.25 is 1 minus
    // BounceIn at 0.75.
    struct {
        UITweener::Method method;
        bool steeper;
        float at25, at75;
    } cases[] = {
        {Linear, false, 0.25f, 0.75f},          {EaseIn, false, 0.07612f, 0.61732f},
        {EaseIn, true, 0.00579f, 0.38108f},     {EaseOut, false, 0.38268f, 0.92388f},
        {EaseOut, true, 0.61892f, 0.99421f},    {EaseInOut, false, 0.09085f, 0.90915f},
        {EaseInOut, true, 0.01651f, 0.98349f},  {BounceIn, false, 0.47303f, 0.97271f},
        {BounceOut, false, 0.02729f, 0.52697f},
    };
    for (auto& [method, steeper, at25, at75] : cases) {
        run.tween.method = method;
        run.tween.steeperCurves = steeper;
        run.tween.Sample(0.25f, false);
        EXPECT_NEAR(run.x(), at25, 1e-4) << int(method) << steeper;
        run.tween.Sample(0.75f, false);
        EXPECT_NEAR(run.x(), at75, 1e-4) << int(method) << steeper;
    }
    run.tween.method = UITweener::Method::Linear;
    // The curve is applied after the method. This one is 1 throughout, so the factor 0.25 no
    // longer matters.
    run.tween.animationCurve = {{{0, 1}, {1, 1}}};
    run.tween.Sample(0.25f, false);
    EXPECT_EQ(run.x(), 1) << "a curve has the last word";
}

TEST(Tween, EndsOnceWithItsEvent)
{
    Moving run;
    int ends = 0;
    run.tween.delay = 0.2f;
    run.tween.SetOnFinished([&] {
        ++ends;
        // The current tween is set only while the event runs and is empty again afterwards.
        EXPECT_EQ(UITweener::current, &run.tween);
    });
    run.tween.PlayForward();
    EXPECT_EQ(run.after(1), 0) << "waits";
    EXPECT_EQ(run.after(6), 0.6f);
    EXPECT_EQ(run.after(5), 1);
    // A finished tween switches itself off, so further frames cannot fire the event again.
    EXPECT_FALSE(run.tween.isEnabled());
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(UITweener::current);

    run.tween.delay = 0;
    run.tween.PlayReverse();
    EXPECT_EQ(run.after(4), 0.6f);
    // Toggle turns round from where the tween stands: 0.6 rises to 0.8 in two frames, and the next
    // one sends it back to 0. Arriving there is the second end, as the event counts in both
    // directions.
    run.tween.Toggle();
    EXPECT_EQ(run.after(2), 0.8f);
    run.tween.Toggle();
    EXPECT_EQ(run.after(10), 0);
    EXPECT_EQ(ends, 2);

    // Without a duration the tween ends inside PlayForward itself, with no frame passing. The
    // handler starts it again from within its own event, which must not fire a further one. The
    // limit of 9 stops the recursion should that ever fail.
    run.tween.duration = 0;
    run.tween.SetOnFinished([&] {
        if (++ends < 9)
            run.tween.PlayForward();
    });
    run.tween.PlayForward();
    EXPECT_EQ(ends, 3) << "an end inside of its own event is not told again";
    EXPECT_EQ(run.x(), 1);
}

TEST(Tween, RepeatsInItsStyle)
{
    // Each number is the position after three more frames of 0.1 seconds. Loop wraps, so 1.2
    // becomes 0.2, while PingPong turns back, so 1.2 becomes 0.8 and -0.1 becomes 0.1. At speed 7
    // three frames add 2.1, and whole rounds drop out: 0.1, then 0.2.
    struct {
        Style style;
        float speed;
        std::vector<float> every3rd;
    } cases[] = {
        {Style::Loop, 1, {0.3f, 0.6f, 0.9f, 0.2f, 0.5f}},
        {Style::PingPong, 1, {0.3f, 0.6f, 0.9f, 0.8f, 0.5f, 0.2f, 0.1f, 0.4f}},
        {Style::Loop, 7, {0.1f, 0.2f}},
    };
    for (auto& [style, speed, expected] : cases) {
        Moving run(style);
        run.tween.scaledTime = speed;
        run.tween.PlayForward();
        for (float x : expected)
            EXPECT_EQ(run.after(3), x) << int(style);
    }
}

TEST(Tween, StartsByOneCall)
{
    TestEngine engine;
    auto& object = SceneObject::create("icon");
    auto& grouped = object.add<TweenScale>();
    // Begin passes over a tween that belongs to a group and adds one of its own.
    grouped.tweenGroup = 3;
    grouped.setEnabled(false);
    auto& tween = TweenScale::Begin(object, 1, {3, 3, 3});
    EXPECT_NE(&tween, &grouped);
    engine.frames(1, 0.1);
    engine.frames(5, 0.1);
    // It starts from the scale the object has, 1, and is 0.6 of the way to 3: 1 + 0.6 * 2 = 2.2.
    EXPECT_FLOAT_EQ(object.localScale().x, 2.2f);
    // A duration of 0 writes the target at once and leaves the tween switched off, ready for the
    // next Begin.
    EXPECT_EQ(&TweenScale::Begin(object, 0, {7, 7, 7}), &tween) << "used again";
    EXPECT_EQ(object.localScale().x, 7);
    EXPECT_FALSE(tween.isEnabled());
    TweenScale::Begin(object, 1, {3, 3, 3});
    engine.frames(1, 0.1);
    engine.frames(5, 0.1);
    // Halfway from 7 to 3. The zero duration of the call before must not linger, or the scale
    // would already be 3.
    EXPECT_FLOAT_EQ(object.localScale().x, 5) << "as slow as the first";
}

TEST(Tween, WritesTheValueOfItsClass)
{
    TestScreen test;
    auto& image = test.addImage("image", {100, 100, 100, 100});
    SceneObject& object = image.object();
    // Writes the middle value without waiting for a frame, then switches the tween off so that it
    // cannot interfere with the next one on the same object. The result is read back through the
    // tween.
    auto halfway = [](auto& tween, auto from, auto to) {
        tween.from = from;
        tween.to = to;
        tween.Sample(0.5f, false);
        tween.setEnabled(false);
        return tween.value();
    };
    // Heights are whole numbers, and a half goes to the even neighbour: 101.5 becomes 102, but
    // 100.5 becomes 100.
    EXPECT_EQ(halfway(object.add<TweenHeight>(), 100, 103), 102);
    EXPECT_EQ(halfway(object.add<TweenHeight>(), 100, 101), 100);
    EXPECT_EQ(halfway(object.add<TweenWidth>(), 10, 20), 15);
    EXPECT_EQ(object.rect()->size(), Vector2(15, 100));
    EXPECT_EQ(halfway(object.add<TweenFill>(), 0.f, 0.5f), 0.25f);
    EXPECT_EQ(image.fillAmount(), 0.25f);
    EXPECT_EQ(halfway(object.add<TweenAlpha>(), 0.f, 1.f), 0.5f);
    EXPECT_EQ(image.color().a, 0.5f);
    // With a CanvasGroup on the object, TweenAlpha writes to the group. Before, it wrote to the
    // colour of the image.
    object.add<CanvasGroup>();
    EXPECT_EQ(halfway(object.add<TweenAlpha>(), 0.f, 0.5f), 0.25f);
    EXPECT_EQ(object.get<CanvasGroup>()->alpha(), 0.25f);
    EXPECT_EQ(halfway(object.add<TweenColor>(), Color(0, 0, 0), Color(1, 0, 0)), Color(0.5f, 0, 0));
    EXPECT_EQ(halfway(object.add<TweenAnchoredPosition>(), Vector3(), Vector3(8, 4)),
              Vector3(4, 2));

    auto& bare = SceneObject::create("lamp");
    bare.add<AudioSource>();
    EXPECT_EQ(halfway(bare.add<TweenVolume>(), 0.f, 1.f), 0.5f);
    auto& light = bare.add<Light>();
    halfway(bare.add<TweenColor>(), Color(0, 0, 0), Color(0, 0, 0));
    EXPECT_FALSE(light.isEnabled()) << "a dark one is off";
    auto& turn = bare.add<TweenRotation>();
    // Angles are blended as plain numbers, so 350 to 10 passes through 180, the long way round.
    EXPECT_NEAR(halfway(turn, Vector3(0, 0, 350), Vector3(0, 0, 10)).z, 180, 1e-3);
    turn.quaternionLerp = true;
    // Blended as rotations, they take the short way: 350 to 20 is 30 degrees apart, and half of
    // that from 350 is 5.
    halfway(turn, Vector3(0, 0, 350), Vector3(0, 0, 20));
    EXPECT_NEAR(bare.localEulerAngles().z, 5, 1e-3);
}

TEST(SizeScale, FollowsTheScreen)
{
    TestScreen test({750, 1334});
    auto& object = test.add("back", {0, 0, 100, 100});
    object.rect()->setAnchors({0, 0}, {1, 1});
    // The object spans the screen less 150 units of width, so its full size is 600 x 1334 and half
    // of it is 300 x 667.
    object.rect()->setSizeDelta({-150, 0});
    test.engine.frames(1);
    auto& scale = object.add<SizeScale>();
    auto& tween = TweenSizeScale::Begin(object, 0, 0.5f);
    EXPECT_EQ(object.rect()->size(), Vector2(300, 667));
    screen::setSize({1500, 1334});
    test.engine.frames(2);
    scale.setValue(1);
    // The full size is taken from the screen as it is now: 1500 - 150 = 1350.
    EXPECT_EQ(object.rect()->size(), Vector2(1350, 1334));
    // The tween keeps no value of its own but reads the one just set on SizeScale.
    EXPECT_EQ(tween.value(), 1);
}

TEST(ButtonScale, ShrinksWhilePressed)
{
    TestScreen test;
    auto& image = test.addImage("button", {100, 100, 200, 100});
    auto& button = image.object().add<ButtonScale>();
    auto scale = [&] { return image.object().localScale().x; };
    test.engine.frames(2);

    Vector2 place = test.pixelOf(image.object());
    test.press(place);
    test.engine.frames(2);
    EXPECT_FLOAT_EQ(scale(), 0.95f);
    test.lift(place);
    test.engine.frames(2);
    EXPECT_FLOAT_EQ(scale(), 1);

    Material grey(Material::ui());
    // The name is the only thing that sets this material apart from the normal one, and it is
    // enough to make the button ignore a press.
    grey.setName("UIGray");
    image.setMaterial(&grey);
    test.press(place);
    EXPECT_FLOAT_EQ(scale(), 1) << "it looks switched off";
    // The image has to let go of the material here, because grey is declared after the screen and
    // is destroyed before it.
    image.setMaterial(nullptr);
    button.OnPress(true);
    EXPECT_FLOAT_EQ(scale(), 0.95f);
    // Switching the component off during a press restores the size, as no release would do it
    // later.
    button.setEnabled(false);
    EXPECT_FLOAT_EQ(scale(), 1);
}

TEST(PlayScaleAnim, SwellsOneAfterTheOther)
{
    TestScreen test;
    auto& object = test.add("row", {0, 0, 300, 100});
    auto& anim = object.add<PlayScaleAnim>();
    // Kept off while the list is filled, so that the animation starts with all three graphics.
    anim.setEnabled(false);
    anim.time = 0.25f;
    for (int i = 0; i < 3; ++i)
        anim.graphics.push_back(&test.addImage("star", {i * 100.f, 0, 100, 100}, &object));
    anim.setEnabled(true);
    auto scales = [&] {
        std::string all;
        for (auto& graphic : anim.graphics)
            all += filled("{0:0.00} ", graphic->object().localScale().x);
        return all;
    };
    // A frame of 0.125 is half of time, so a graphic needs two frames to swell to 1.5 and two to
    // shrink. The next one swells while the last one shrinks, and the first follows the third: a
    // round takes six frames.
    for (auto expected :
         {"1.25 1.00 1.00 ", "1.50 1.00 1.00 ", "1.25 1.25 1.00 ", "1.00 1.50 1.00 ",
          "1.00 1.25 1.25 ", "1.00 1.00 1.50 ", "1.25 1.00 1.25 ", "1.50 1.00 1.00 "}) {
        test.engine.frames(1, 0.125);
        EXPECT_EQ(scales(), expected);
    }
    anim.graphics.resize(1);
    // Off and on again starts the animation afresh with the shortened list. A single graphic
    // cannot overlap with itself, so it shrinks fully before it swells again and a round takes
    // four frames.
    anim.setEnabled(false);
    anim.setEnabled(true);
    for (auto expected : {"1.25 ", "1.50 ", "1.25 ", "1.00 ", "1.25 "}) {
        test.engine.frames(1, 0.125);
        EXPECT_EQ(scales(), expected) << "alone";
    }
}
