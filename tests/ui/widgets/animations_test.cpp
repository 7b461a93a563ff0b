/*
 * Checks three widgets that change with time: a film of sprites, a text that grows by one
 * character at a time, and a wheel that spins to a given prize. Frames of a chosen length drive
 * them, and the tests read what is shown after each one. The frame lengths match the widgets' own
 * steps, so that one frame is one sprite or one character.
 */
#include "engine/ui/ui_test.h"
#include "game/test_content.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/prize_wheel.h"
#include "ui/widgets/text_update.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

/// Two images and a cartoon of four sprites, 4, 5, 6 and 7 pixels wide.
struct Film {
    Film()
    {
        // The cartoon keeps pointers into the sprites array, which therefore must not move or end
        // before it. The differing widths let a test tell the sprites apart by the size of the
        // image.
        texture.resize(8, 8);
        for (int i = 0; i < 4; ++i) {
            sprites[i] = Sprite(texture, {0, 0, 4.0f + i, 1});
            cartoon.sprites.push_back(&sprites[i]);
        }
        anim.images = {&test.addImage("a", {0, 0, 9, 9}), &test.addImage("b", {0, 0, 9, 9})};
    }
    /// The pictures of the next frames; "-" is none.
    std::string shown(int frames, double seconds = 0.125)
    {
        // Writes one digit per frame, the width of the second image. The default of 0.125 seconds
        // is one sprite at 8 FPS.
        std::string all;
        while (frames--) {
            test.engine.frames(1, seconds);
            auto& image = *anim.images[1];
            all += image.isEnabled() ? std::to_string(int(image.rect().size().x)) : "-";
        }
        return all;
    }

    TestScreen test;
    Texture texture;
    std::array<Sprite, 4> sprites;
    Cartoon& cartoon = test.add<Cartoon>("cartoon", {0, 0, 1, 1});
    AnimSprites& anim = test.add<AnimSprites>("film", {0, 0, 1, 1});
};

} // namespace

TEST(AnimSprites, PlaysItsCyclesAndEnds)
{
    Film film;
    film.cartoon.FPS = 8;
    int ends = 0;
    EXPECT_EQ(film.shown(2), "--") << "nothing to play";
    // SetCurrent has to start the film even though the component is disabled.
    film.anim.setEnabled(false);
    film.anim.SetCurrent(&film.cartoon);
    EXPECT_EQ(film.shown(9), "456745674") << "for ever";
    film.anim.Play(1, [&] { ++ends; });
    // The images are hidden until the next frame brings the first sprite, so no old picture
    // flashes up.
    EXPECT_FALSE(film.anim.images[0]->isEnabled());
    // One cycle, then the last sprite stays; the end is reported once and the component disables
    // itself.
    EXPECT_EQ(film.shown(6), "456777");
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(film.anim.isEnabled());

    film.anim.Play(2, nullptr);
    EXPECT_EQ(film.shown(9), "456745677") << "its count holds though it was disabled";
    film.cartoon.FPS = 20;
    film.anim.Play(1, nullptr);
    // 60 seconds at 20 FPS would be 1200 sprites, yet the single cycle stops at its last one.
    EXPECT_EQ(film.shown(1, 60), "7") << "a long frame plays no second cycle";
    film.anim.Play(0, nullptr);
    EXPECT_EQ(film.shown(1), "7");
    // A negative speed holds the first sprite instead of running backwards out of the list.
    film.cartoon.FPS = -1;
    film.anim.Play(-1, nullptr);
    EXPECT_EQ(film.shown(3), "444");
    film.cartoon.sprites.clear();
    EXPECT_EQ(film.shown(1), "-");
}

TEST(TextUpdate, GrowsCharacterByCharacter)
{
    TestContent engine;
    std::vector<std::string> seen;
    auto waiting = std::make_unique<AutoTextUpdate>("等待", "。.!", 0.25f);
    auto run = [&](int count) {
        seen.clear();
        engine.frames(count, 0.25);
        return seen;
    };
    auto see = [&](auto& text) { seen.push_back(text); };
    waiting->Begin(see);
    // The second Begin must not add a second run: five steps give five texts, not ten.
    waiting->Begin(see);
    using Texts = std::vector<std::string>;
    // The ending grows by whole characters, of which the first has several bytes, and the text
    // starts bare again after the third.
    EXPECT_EQ(run(5), Texts({"等待。", "等待。.", "等待。.!", "等待", "等待。"}));
    waiting->End();
    EXPECT_EQ(run(1), Texts());
    // The callback destroys the object that is calling it. The second frame makes sure that
    // nothing of it is called afterwards.
    waiting->Begin([&](auto&) { waiting.reset(); });
    run(2);
    EXPECT_EQ(waiting, nullptr);
}

TEST(PrizeWheel, EndsAtTheDrawnPrize)
{
    TestEngine engine;
    auto& wheel = SceneObject::create("wheel").add<TQ::PrizeWheel>();
    wheel._Wheel = &SceneObject::create("disc");
    auto angle = [&] { return wheel._Wheel->localEulerAngles().z; };
    // Prizes lie 40 degrees apart, so index 5 rests at 200. The repeated 5 starts from the angle
    // where it has to end.
    for (int index : {0, 5, 5, 8}) {
        wheel.BeginStart(index);
        engine.frames(10, 0.1);
        // A start during a spin is ignored: the wheel still ends at index, after 4.2 seconds in
        // all.
        wheel.BeginStart(index + 1);
        EXPECT_TRUE(wheel.IsPlaying());
        engine.frames(32, 0.1);
        EXPECT_FALSE(wheel.IsPlaying());
        // Compared as a difference of angles, so that full turns do not matter.
        EXPECT_NEAR(deltaAngle(angle(), 40.0f * index), 0, 0.01f) << index;
    }

    wheel.BeginStart(2);
    engine.frames(5, 0.1);
    wheel.StopPlay();
    float stopped = angle();
    engine.frames(5, 0.1);
    EXPECT_EQ(angle(), stopped);
    wheel.BeginStart(3);
    wheel.object().setActive(false);
    wheel.object().setActive(true);
    EXPECT_FALSE(wheel.IsPlaying()) << "hidden in the middle of a spin";
}

TEST(PrizeWheel, GetsFasterAndSlowerAgain)
{
    TestEngine engine;
    auto& wheel = SceneObject::create("wheel").add<TQ::PrizeWheel>();
    wheel._Wheel = &SceneObject::create("disc");
    wheel._Friction = 2;
    auto at = [&](double passed, float speedUp) {
        // Moving the start into the past replaces waiting: the angle depends on the time passed
        // alone, and no frame is run.
        wheel.UpdateRotation(10, 100, Clock::time() - passed, 4, speedUp);
        return wheel._Wheel->localEulerAngles().z;
    };
    // From 10 degrees over a way of 100 in 4 seconds, 1 of them speeding up. That second covers 25
    // degrees by the square of time, so half of it covers 6.25. The other 75 follow 1 - (1 - t)^2:
    // after 2.5 seconds t is 0.5, which makes 10 + 25 + 56.25 = 91.25.
    EXPECT_NEAR(at(0.5, 1), 16.25f, 1e-3f);
    EXPECT_NEAR(at(1, 1), 35, 1e-3f) << "both phases meet";
    EXPECT_NEAR(at(2.5, 1), 91.25f, 1e-3f);
    // The curve alone would give about 109.92 here, so the last bit is skipped and the wheel set
    // to its goal.
    EXPECT_NEAR(at(3.9, 1), 110, 1e-3f) << "close enough";
    EXPECT_NEAR(at(9, 0), 110, 1e-3f);
    EXPECT_NEAR(at(4, 8), 110, 1e-3f) << "never slowing down";
}
