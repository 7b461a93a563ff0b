/*
 * Checks components that take their place or size from something else: popups from the last touch
 * or the popup before, children from a circle, rectangles from a target, a marker from a
 * scrollbar. A test sets up the source, lets the component act through frames or a direct call,
 * and compares rounded coordinates as text. Places of popups are in units from the middle of the
 * screen, touches in pixels from its lower left corner.
 */
#include "engine/platform/input.h"
#include "engine/ui/ui_test.h"
#include "ui/widgets/circle_layout.h"
#include "ui/widgets/match_position.h"
#include "ui/widgets/scroll_bar_bind_obj.h"
#include "ui/widgets/target_followers.h"

#include <gtest/gtest.h>

using namespace TQ::UI;
using Movra::UI::CircleLayout;
using Movra::UI::MatchPosition;

// Rounds, so that small errors of calculation do not matter in the comparisons.
static std::string text(Vector2 v)
{
    return filled("{0} {1}", std::round(v.x), std::round(v.y));
}

TEST(MatchPosition, KeepsPopupsOnTheScreen)
{
    TestScreen test({1500, 2668}); // 750 x 1334 units
    auto& popup = test.add("popup", {0, 0, 200, 300});
    popup.setActive(false);
    auto& match = popup.add<MatchPosition>();
    match.onFieldChanged("");
    // Two pixels make a unit. The popup hangs with its upper left corner at the point, so a touch
    // in the middle gives (100, -150). A touch at 1300 is 275 from the middle; 200 more would pass
    // the edge at 375, so the popup goes to the left, 275 - 100 = 175. At the bottom it is held at
    // -667 + 150 = -517.
    struct {
        const char* what;
        Vector2 touch, place; // pixels; units from the middle
    } cases[] = {
        {"to the right, below the point", {750, 1334}, {100, -150}},
        {"no room at the right", {1300, 1334}, {175, -150}},
        {"at the bottom", {750, 100}, {100, -517}},
        {"at the top", {750, 2668}, {100, 517}},
    };
    for (auto& [what, touch, place] : cases) {
        input::moveMouse(touch);
        popup.setActive(true);
        // Its size is not settled in the first moment, so it waits far outside the screen instead
        // of jumping into place.
        EXPECT_GT(popup.rect()->anchoredPosition().x, 5000) << "unseen until it has its size";
        test.engine.frames(2);
        EXPECT_EQ(text(popup.rect()->anchoredPosition()), text(place)) << what;
        popup.setActive(false);
    }

    // The mouse is moved away first, so only the tap can explain a popup at the middle.
    input::moveMouse({0, 0});
    test.press({750, 1334});
    test.lift({750, 1334});
    popup.setActive(true);
    test.engine.frames(2);
    EXPECT_EQ(text(popup.rect()->anchoredPosition()), "100 -150") << "after a tap with a finger";
    popup.rect()->setHeight(400);
    // Growing places the popup anew, but around the point it was opened at; the mouse has moved
    // and must not count.
    input::moveMouse({0, 0});
    test.engine.frames(2);
    EXPECT_EQ(text(popup.rect()->anchoredPosition()), "100 -200") << "the same point";

    auto& second = test.add("second", {0, 0, 100, 600});
    // The first popup reaches from 0 to 200 across, so the second, 100 wide, has its middle at
    // 250.
    second.add<MatchPosition>().basedOnLast = true;
    test.engine.frames(2);
    EXPECT_EQ(text(second.rect()->anchoredPosition()), "250 -200") << "beside the first one";
    // The border is static, which is how one popup knows of another. Here it is set by hand, and
    // the direct call places the popup without a frame.
    MatchPosition::LastBorder = {{400, 200}, {100, -500}};
    second.get<MatchPosition>()->MatchLocalPosition();
    EXPECT_EQ(text(second.rect()->anchoredPosition()), "-150 -300") << "no deeper than the last";
}

TEST(CircleLayout, PlacesWhatIsSeen)
{
    TestScreen test;
    SceneObject& circle = test.add("circle", {0, 0, 200, 300});
    auto& layout = circle.add<CircleLayout>();
    layout.m_offset = 0;
    layout.m_angleFitter = true;
    for (int i = 0; i < 5; ++i)
        test.add("child", {}, &circle).setActive(i != 2);
    auto places = [&] {
        std::string all;
        layout.SetDirty();
        for (auto& child : layout.m_RectChildren)
            all += text(child->localPosition().xy() + Vector2(0.1f, 0.1f)) + ", ";
        return all;
    };
    EXPECT_EQ(places(), "0 100, 100 0, 0 -100, -100 0, ");
    layout.m_angleFitter = false;
    layout.m_space = 180;
    layout.m_clockwise = false;
    layout.m_offset = 90;
    layout.m_sizeFitter = true;
    // With the size fitter a width of 40 makes a radius of 20. An offset of 90 against the clock
    // starts at the left, and steps of 180 put the children on two places in turn.
    circle.rect()->setWidth(40);
    EXPECT_EQ(places(), "-20 0, 20 0, -20 0, 20 0, ");
}

TEST(TargetFollowers, TakeSizeAndPlaceOfAnother)
{
    TestScreen test;
    SceneObject& target = test.add("target", {30, 40, 200, 100});
    struct {
        const char* what;
        std::function<void(SceneObject&)> add;
        Rect result;
    } cases[] = {
        {"by default nothing",
         [](auto& own) { own.template add<TargetSizeFitter>(); },
         {1, 2, 50, 60}},
        {"one axis",
         [&](auto& own) {
             auto& fitter = own.template add<TargetSizeFitter>();
             fitter.rect = &target;
             // 0 takes the target's width as it is, while -1 leaves the own height alone.
             fitter.size = {0, -1};
         },
         {1, 2, 200, 60}},
        {"limits and a margin",
         [&](auto& own) {
             auto& fitter = own.template add<TargetSizeFitter>();
             fitter.rect = &target;
             // The margin is added before the limits: 200 + 10 is cut to 180, and 100 + 10 raised
             // to 130.
             fitter.size = {10, 10};
             fitter.PreferWidthLimit = 180;
             fitter.MinHeightLimit = 130;
         },
         {1, 2, 180, 130}},
        {"the whole size",
         [&](auto& own) {
             auto& size = own.template add<TargetRectSize>();
             size.rect = &target;
             // Here a negative number is a plain offset: 100 - 5 = 95.
             size.size = {5, -5};
         },
         {1, 2, 205, 95}},
        {"the place",
         [&](auto& own) {
             auto& place = own.template add<TargetAnchorPosition>();
             place.rect = &target;
             // The other axis is off unless asked for, so x stays 1.
             place.applyY = true;
         },
         {1, 40, 50, 60}},
    };
    for (auto& [what, add, result] : cases) {
        SceneObject& own = test.add(what, {1, 2, 50, 60});
        add(own);
        test.engine.frames(2);
        auto& rect = *own.rect();
        EXPECT_EQ(text(rect.anchoredPosition()) + " " + text(rect.size()),
                  text(result.min()) + " " + text(result.size()))
            << what;
    }
}

TEST(ScrollBarBindObj, TellsWhereTheBarRests)
{
    TestScreen test;
    auto& bar = test.add<Scrollbar>("bar", {0, 0, 500, 20});
    SceneObject& marker = test.add("marker", {0, 0, 10, 10});
    std::vector<int32_t> arrived;
    std::optional<ScrollBarBindObj> bind;
    bind.emplace(bar, marker, 4, [&](int32_t index) { arrived.push_back(index); });
    // With four steps the values stand for 2, 2.04, 4 and 0.8. Hardly moving from 2 tells nothing
    // new, and 0.8 is between two places, so only 2 and 4 are reported.
    for (float value : {0.5f, 0.51f, 1.0f, 0.2f})
        bar.setValue(value);
    EXPECT_EQ(arrived, (std::vector{2, 4}));
    // The marker still follows between the places, at 0.8 of a step of 120.
    EXPECT_FLOAT_EQ(marker.rect()->anchoredPosition().x, 15 + 120 * 0.8f + 60);
    bind.reset();
    // 0 would be a resting place, so silence shows that the listener left the bar together with
    // its owner.
    bar.setValue(0);
    EXPECT_EQ(arrived.size(), 2u);
}
