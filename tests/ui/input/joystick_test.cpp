#include "ui/input/joystick.h"

#include "ui/input/input_screen.h"
#include "ui/needs.h"

#include <gtest/gtest.h>

using TQ::UI::Joystick;

namespace {

struct Hero final : TQ::UI::ISteered {
    bool isCanMove() const override { return canMove; }
    bool isDeath() const override { return false; }
    bool isStanding() const override { return !walks; }
    float angle() const override { return facing; }
    void setAngle(float angle) override { facing = angle; }
    // fmod keeps the sign of its first argument, so 360 is added to keep the facing from going
    // negative: -90 gives 360 and thus 0, while 0 gives 450 and thus 90.
    void SetAngle(float stick) override { facing = std::fmod(stick + 90 + 360, 360.0f); }
    void BeginMove() override { walks = true; }
    void EndMove() override { walks = false; }

    bool canMove = true, walks = false;
    // SetAngle does not yield -1 for usual stick angles, so a hero that was never steered can be
    // told apart.
    float facing = -1;
};

class StickScreen final : public TQ::UI::UIPanelBase {
    void OnInit() override {}
    void OnShow(const Any&) override {}
    REFLECT_DERIVED(StickScreen, UIPanelBase)
};

struct Sticks : testing::Test, InputScreen {
    Sticks()
    {
        // hasHero is read at each call, so a test can take the hero away midway.
        needs::localPlayer = [this] { return hasHero ? &hero : nullptr; };
        area.object().setActive(false); // the panel is not really shown
        stick.panel = &panel;
        panel.canvas = &canvas;
        stick.root = &root;
        stick.oriented = &oriented;
        stick.thumob = &thumob;
        for (auto object : {&root, &oriented, &thumob})
            object->rect()->place({0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {100, 100});
        root.rect()->setAnchoredPosition({-80, -100});
        oriented.rect()->setAnchoredPosition({0, 120});
        oriented.setActive(false);
        // The area comes back on only after the fields and rects are set, so that its enabling
        // meets a stick with all its parts.
        area.object().setActive(true);
        stick.Init();
        engine.frames(2);
    }

    bool hasHero = true;
    Hero hero;
    Image& area = addImage("area", {0, 0, 400, 400});
    Joystick& stick = area.object().add<Joystick>();
    TQ::UI::UIPanelBase& panel = SceneObject::create("panel").add<StickScreen>();
    SceneObject& root = add("root", {}, &area.object());
    SceneObject& oriented = add("oriented", {}, &root);
    SceneObject& thumob = add("thumob", {}, &root);
};

} // namespace

TEST(Joystick, KnowsTheAngleOfADirection)
{
    // Angles run counter-clockwise from the right. Straight right gives 360, not 0, which is left
    // to the zero vector.
    struct {
        Vector2 way;
        float angle;
    } cases[] = {{{1, 0}, 360},   {{0, 0}, 0},  {{0, 5}, 90},   {{0, -5}, 270}, {{-1, 0}, 180},
                 {{-1, -1}, 225}, {{1, 1}, 45}, {{1, -1}, 315}, {{-1, 1}, 135}};
    for (auto& [way, angle] : cases)
        EXPECT_EQ(Joystick::Angle(way), angle) << way.x << " " << way.y;
}

TEST_F(Sticks, SteerTheHero)
{
    press({200, 200});
    EXPECT_NEAR(distance(pixelOf(root), {200, 200}), 0, 0.01f);
    // With a threshold of 1 the move by 8 already counts as a drag. It shifts the thumb but is too
    // short to steer.
    events.dragThreshold = 1;
    move({200, 208});
    EXPECT_NEAR(thumob.rect()->anchoredPosition().y, 8, 0.01f);
    EXPECT_FALSE(oriented.activeSelf() || hero.walks);
    // The finger is 60 above the start, but the thumb stops at 25 from its centre.
    move({200, 260});
    EXPECT_NEAR(thumob.rect()->anchoredPosition().y, 25, 0.01f);
    EXPECT_NEAR(oriented.rect()->anchoredPosition().y, 120, 0.01f);
    EXPECT_TRUE(oriented.activeSelf() && hero.walks);
    EXPECT_EQ(hero.facing, 0);
    move({202, 200}); // close to where it began, but it steers still
    EXPECT_TRUE(hero.walks);
    EXPECT_EQ(hero.facing, 90);
    press({50, 50}, 1);
    lift({50, 50}, 1);
    EXPECT_TRUE(hero.walks) << "a second finger changes nothing";

    hero.canMove = hero.walks = false;
    // The finger now points left, but a hero that cannot move is not turned and keeps facing 90.
    move({100, 200});
    EXPECT_EQ(hero.facing, 90);
    hero.canMove = true;
    lift({100, 200});
    engine.frames(1);
    EXPECT_FALSE(hero.walks || oriented.activeSelf());
    // After the lift the root returns to the resting place that the fixture gave it, and the thumb
    // to the centre.
    EXPECT_EQ(root.rect()->anchoredPosition(), Vector2(-80, -100));
    EXPECT_EQ(thumob.rect()->anchoredPosition(), Vector2());
}

TEST_F(Sticks, StandWhereTheMouseWentDown)
{
    input::moveMouse({200, 200});
    input::setMouseButton(0, true);
    input::moveMouse({200, 260}); // in the same frame
    engine.frames(2);
    // The root stands where the button went down, not where the mouse had got to by the time the
    // frame ran.
    EXPECT_NEAR(distance(pixelOf(root), {200, 200}), 0, 0.01f);
    EXPECT_TRUE(hero.walks);
    EXPECT_EQ(hero.facing, 0);
    input::setMouseButton(0, false);
    engine.frames(2);
    EXPECT_FALSE(hero.walks);
}

TEST_F(Sticks, TellAHeroThatWasHeldToWalkOnWhereTheyPoint)
{
    press({200, 200});
    move({200, 260});
    engine.frames(1);
    hero.canMove = hero.walks = false;
    move({260, 200});
    engine.frames(2);
    EXPECT_FALSE(hero.walks);
    hero.canMove = true;
    // The finger has not moved since the hero was held; the frame alone makes it walk, in the
    // direction that the stick took meanwhile.
    engine.frames(1);
    EXPECT_TRUE(hero.walks);
    EXPECT_EQ(hero.facing, 90);
    hero.walks = false; // whatever has stopped it
    engine.frames(1);
    EXPECT_TRUE(hero.walks);
}

TEST_F(Sticks, StopWithTheirScreen)
{
    press({200, 200});
    move({250, 200});
    engine.frames(1);
    EXPECT_TRUE(hero.walks);
    // Switching the area off stops the hero at once, without a frame. The lift arrives while it is
    // off, and switching it on again must not set the hero walking.
    area.object().setActive(false);
    EXPECT_FALSE(hero.walks);
    lift({250, 200});
    area.object().setActive(true);
    engine.frames(2);
    EXPECT_FALSE(hero.walks);
    // Nothing is left to compare here: the whole gesture just has to run through with a null
    // player.
    hasHero = false;
    press({200, 200});
    move({250, 200});
    lift({250, 200});
}

TEST_F(Sticks, HaveKeys)
{
    input::setKey(input::Key::W, true);
    input::setKey(input::Key::S, true);
    engine.frames(1, 0.1);
    EXPECT_TRUE(hero.walks);
    EXPECT_EQ(hero.facing, 180);
    input::setKey(input::Key::D, true);
    engine.frames(1, 0.1);
    // D turns the hero by 36 in this frame of 0.1, from 180 to 216, rather than setting a fixed
    // direction.
    EXPECT_NEAR(hero.facing, 216, 0.01f);
    for (auto key : {input::Key::W, input::Key::S, input::Key::D})
        input::setKey(key, false);
    engine.frames(1);
    EXPECT_FALSE(hero.walks);
}
