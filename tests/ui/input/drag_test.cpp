/*
 * Swipes, clicks and turns the wheel over nested areas and checks which of them receives the
 * event. Ears record the events by name, while scroll views are judged by their position and
 * dragging state. The recurring rule is that the receiver is chosen when a drag begins and keeps
 * the drag until it ends, whatever the finger or a second finger does afterwards. Positions are
 * read only after a frame has laid out the views.
 */
#include "engine/draw/screen.h"
#include "engine/ui/scroll_view.h"
#include "ui/input/acceleration.h"
#include "ui/input/drag_filter.h"
#include "ui/input/input_screen.h"
#include "ui/input/scrollers.h"

#include <gtest/gtest.h>

using enum EventKind;

namespace {

// Enables only the directions in which the content is larger than the view, so a test chooses them
// by the content size alone.
template <class View>
View& addScroll(TestScreen& test, std::string_view name, const Rect& place, Vector2 content,
                SceneObject* parent = nullptr)
{
    auto& view = test.addImage(name, place, parent).object().add<View>();
    view.horizontal = content.x > place.width;
    view.vertical = content.y > place.height;
    view.setContent(&test.add("content", {0, 0, content.x, content.y}, &view.object()));
    return view;
}

} // namespace

// While registered, the filter passes horizontal drags that start on its part to targetScroll
// instead of the object under the finger.
TEST(DragFilter, TakesHorizontalDragsFromItsPart)
{
    InputScreen test;
    const std::set<EventKind> drags = {BeginDrag, Drag, EndDrag};
    auto& part = test.addImage("part", {0, 0, 400, 400}).object();
    test.addEar("list", {0, 0, 200, 400}, drags, &part);
    test.addEar("outside", {400, 0, 200, 400}, drags);
    // Lies far below the swipes, so whatever it hears has come through the filter.
    auto& pages = test.addEar("pages", {0, 1000, 10, 10}, drags).object();
    auto& filter = part.add<TQ::UI::DragFilter>();
    filter.targetScroll = &pages;

    const std::string list = "list.BeginDrag list.Drag list.Drag list.EndDrag ";
    const std::string taken = "pages.BeginDrag pages.Drag pages.Drag pages.EndDrag ";
    // The first step decides. In wide it goes 20 across and 8 up, which counts as horizontal, and
    // the later climb changes nothing. In high it goes 20 across but 12 up, which is already too
    // steep.
    const std::vector<Vector2> wide = {{50, 50}, {70, 58}, {70, 90}}, // goes on upwards
        high = {{50, 50}, {70, 62}, {100, 62}}, elsewhere = {{450, 50}, {470, 50}, {480, 50}};
    EXPECT_EQ(test.swipe(wide), list);
    filter.RegisterDragHandler();
    filter.RegisterDragHandler(); // still takes it once
    EXPECT_EQ(test.swipe(wide), taken);
    EXPECT_EQ(test.swipe(high), list);
    EXPECT_EQ(test.swipe(elsewhere),
              "outside.BeginDrag outside.Drag outside.Drag outside.EndDrag ");
    test.press({50, 50});
    test.move({70, 50});
    test.press({60, 100}, 1);
    test.move({60, 160}, 1);
    test.lift({60, 160}, 1);
    // Forgets what both fingers caused so far, so that only the next move of the first finger is
    // compared.
    Ear::heard.clear();
    test.move({90, 50});
    EXPECT_EQ(Ear::heard, "pages.Drag ") << "a second finger changes nothing";
    // Unregistering in the middle of a drag must end it for the target at once, or the target
    // would wait for an end that never comes.
    filter.UnregisterDragHandler();
    EXPECT_EQ(Ear::heard, "pages.Drag pages.EndDrag ");
    test.lift({90, 50});
    EXPECT_EQ(test.swipe(wide), list);
    filter.RegisterDragHandler();
    auto& row = test.addEar("row", {200, 0, 100, 100}, drags, &part).object();
    test.engine.frames(1);
    test.press({250, 50});
    test.move({270, 50});
    // The object under the finger vanishes, yet the target still has to get its EndDrag.
    row.destroy(); // in the middle of its drag
    test.engine.frames(1);
    test.lift({270, 50});
    EXPECT_EQ(test.swipe(high), "pages.EndDrag " + list);
    // Removing the component gives the drags back just as unregistering does.
    part.remove(filter);
    test.engine.frames(1);
    EXPECT_EQ(test.swipe(wide), list);
}

// The same 15 units are a drag on the small screen and a click on the large one, so the distance
// that starts a drag must grow with the resolution.
TEST(ScrollView, TakesNoTrembleForADragOnASharpScreen)
{
    InputScreen test;
    auto& view = addScroll<ScrollView>(test, "view", {0, 0, 400, 900}, {400, 9000});
    test.addEar("button", {0, 0, 400, 9000}, {PointerClick}, view.content());
    const std::vector<Vector2> tremble = {{150, 300}, {150, 315}};
    EXPECT_EQ(test.swipe(tremble), "");
    screen::setSize({1500, 2668});
    // Lets the view come to rest after the first swipe, as a touch on a moving view would stop it
    // and not click.
    test.engine.frames(30);
    EXPECT_EQ(test.swipe(tremble), "button.PointerClick ");
}

// The inner view keeps a drag only if it runs clearly along its direction and there is content
// left that way. A diagonal goes to the outer view. At the left end, position 0, a pull to the
// right has nothing more to show and goes outwards too, while a pull to the left stays.
TEST(VHScroller, LeavesDragsAcrossToTheOuterView)
{
    struct {
        const char* what;
        bool isVertical;
        float position; // of the inner view
        Vector2 delta;
        bool inner;
    } cases[] = {
        {"along", true, 0.5f, {5, 20}, true},
        {"across", true, 0.5f, {20, 5}, false},
        {"diagonally", true, 0.5f, {20, 20}, false},
        {"along, level", false, 0.5f, {20, 5}, true},
        {"across, level", false, 0.5f, {5, 20}, false},
        {"on from the left end", false, 0, {-20, 0}, true},
        {"over the left end", false, 0, {20, 0}, false},
        {"on from the right end", false, 1, {20, 0}, true},
        {"over the right end", false, 1, {-20, 0}, false},
    };
    for (auto& [what, isVertical, position, delta, inner] : cases) {
        InputScreen test;
        auto& outer = addScroll<ScrollView>(test, "outer", {0, 0, 400, 400}, {900, 900});
        auto& own =
            addScroll<VHScroller>(test, "inner", {0, 0, 300, 300}, {900, 900}, outer.content());
        own.isVertical = isVertical;
        int ownEnds = 0, outerEnds = 0;
        own.ThisOnEndDragFunction = [&] { ++ownEnds; };
        own.ParentOnEndDragFunction = [&] { ++outerEnds; };
        test.engine.frames(1);
        own.setNormalizedPosition({position, position});
        test.press({150, 150});
        test.move(Vector2(150, 150) + delta);
        EXPECT_EQ(own.isDragging(), inner) << what;
        EXPECT_EQ(outer.isDragging(), !inner) << what;
        test.press({100, 100}, 1); // a second finger that goes the other way
        // Swaps the axes and doubles the way: after {5, 20} the second finger moves by {40, 10},
        // which alone would choose the other view.
        test.move(Vector2(100, 100) + Vector2{delta.y, delta.x} * 2, 1);
        test.lift({100, 100}, 1);
        EXPECT_EQ(own.isDragging(), inner) << what;
        test.lift(Vector2(150, 150) + delta);
        EXPECT_FALSE(own.isDragging() || outer.isDragging()) << what;
        // Exactly one of the two callbacks runs, and once, although two fingers were lifted.
        EXPECT_EQ(std::pair(ownEnds, outerEnds), std::pair(int(inner), int(!inner))) << what;
    }
}

TEST(VHScroller, AFingerThatStopsTheOuterViewClicksNothing)
{
    InputScreen test;
    auto& outer = addScroll<ScrollView>(test, "outer", {0, 0, 400, 900}, {400, 9000});
    auto& own =
        addScroll<VHScroller>(test, "inner", {0, 0, 300, 9000}, {900, 9000}, outer.content());
    test.addEar("button", {0, 0, 300, 9000}, {PointerClick}, own.content());
    EXPECT_EQ(test.click({150, 300}), "button.PointerClick ");
    // Swipes at x 350, beside the inner view that ends at 300, to set the outer one moving.
    test.swipe({{350, 800}, {350, 600}, {350, 400}});
    EXPECT_LT(outer.velocity().y, -100);
    // This touch lands on the button but only stops the outer view; the next click, with the view
    // at rest, counts.
    EXPECT_EQ(test.click({150, 300}), "");
    EXPECT_EQ(outer.velocity().y, 0);
    EXPECT_EQ(test.click({150, 300}), "button.PointerClick ");
}

// The inner content is 330 high in a view of 300, so a turn worth 60 moves it by just the 30 it
// has left, and the outer view stays. Only the next turn, which finds it at its end, moves the
// outer one by 60.
TEST(VHScroller, LeavesTheWheelToTheOuterViewWhereItCantMove)
{
    InputScreen test;
    auto& outer = addScroll<ScrollView>(test, "outer", {0, 0, 400, 400}, {400, 900});
    auto& own = addScroll<VHScroller>(test, "inner", {0, 0, 300, 300}, {300, 330}, outer.content());
    test.engine.frames(1);
    outer.setVertical(1);
    own.setVertical(1);
    auto positions = [&] {
        return std::pair(outer.content()->rect()->anchoredPosition().y,
                         own.content()->rect()->anchoredPosition().y);
    };
    auto [outerStart, ownStart] = positions();
    auto scrolled = [&] {
        PointerEvent event;
        event.scrollDelta = {0, -1};
        own.onScroll(event);
        auto [outerNow, ownNow] = positions();
        return std::pair(outerNow - outerStart, ownNow - ownStart);
    };
    EXPECT_EQ(scrolled(), std::pair(0.0f, 30.0f));
    EXPECT_EQ(scrolled(), std::pair(60.0f, 30.0f));
}

// Turning down over a horizontal strip scrolls the page around it, if that page can move
// vertically. Otherwise the strip takes the turn itself, by 60 to the side.
TEST(VHScroller, AWheelOverAStripTurnsThePageThatItStandsIn)
{
    struct {
        const char* what;
        Vector2 pageSize;
        Vector2 turned;
        std::pair<float, float> moved; // the page, the strip
    } cases[] = {
        {"down", {400, 900}, {0, -1}, {60, 0}},
        {"to the right", {400, 900}, {1, 0}, {0, -60}},
        {"down, where the page has no more", {400, 400}, {0, -1}, {0, -60}},
        {"down, where the pages lie side by side", {900, 400}, {0, -1}, {0, -60}},
    };
    for (auto& [what, pageSize, turned, moved] : cases) {
        InputScreen test;
        auto& page = addScroll<ScrollView>(test, "page", {0, 0, 400, 400}, pageSize);
        auto& strip =
            addScroll<VHScroller>(test, "strip", {0, 0, 300, 100}, {900, 100}, page.content());
        // Makes the 400 high page vertical although its content just fits, which addScroll
        // wouldn't do. That case thus tests a page with nothing left to scroll, not one with
        // scrolling off.
        page.vertical = !page.horizontal;
        test.engine.frames(1);
        page.setVertical(1);
        strip.setHorizontal(0);
        auto positions = [&] {
            return std::pair(page.content()->rect()->anchoredPosition().y,
                             strip.content()->rect()->anchoredPosition().x);
        };
        auto [pageStart, stripStart] = positions();
        PointerEvent event;
        event.scrollDelta = turned;
        strip.onScroll(event);
        auto [pageNow, stripNow] = positions();
        EXPECT_EQ(std::pair(pageNow - pageStart, stripNow - stripStart), moved) << what;
    }
}

TEST(ScrollOnBeginEndDrag, TellsItsOwner)
{
    InputScreen test;
    auto& view = addScroll<ScrollOnBeginEndDrag>(test, "pages", {0, 0, 400, 400}, {900, 400});
    std::string told;
    // The owner must be told before the view counts as dragging, and of the end only when it no
    // longer does. Any other order adds "late" or "early".
    view.onBegonDrag = [&] { told += view.isDragging() ? "late " : "begin "; };
    view.onEndDrag_ = [&] { told += view.isDragging() ? "early " : "end "; };
    test.swipe({{50, 50}, {80, 50}});
    EXPECT_EQ(told, "begin end ");
    test.press({50, 50});
    test.move({80, 50});
    test.press({50, 90}, 1);
    test.move({90, 90}, 1);
    test.lift({90, 90}, 1);
    EXPECT_EQ(told, "begin end begin ") << "a second finger changes nothing";
    test.lift({80, 50});
    EXPECT_EQ(told, "begin end begin end ");
}

TEST(Acceleration, MovesElementsWithTheDevice)
{
    InputScreen test;
    auto& image = test.addImage("image", {100, 200, 50, 50}).object();
    auto& tilt = test.add<TQ::UI::Acceleration>("tilt", {0, 0, 10, 10});
    // The entry without an object must be passed over.
    tilt.elements = {{&image, 30}, {nullptr}};
    tilt.Shaft = {20, 10};
    auto tilted = [&](Vector3 acceleration) {
        input::setAcceleration(acceleration);
        // Eight steps of 0.06 give the movement about half a second of real time to reach its
        // goal; the clock is moved by hand for that.
        for (int i = 0; i < 8; ++i) {
            Clock::setRealTime(Clock::realTime() + 0.06);
            test.engine.frames(1);
        }
        return image.rect()->anchoredPosition();
    };
    // Shaft scales the tilt: 0.5 * 20 adds 10 to x, and -0.2 * 10 takes 2 from y.
    EXPECT_EQ(tilted({0.5f, -0.2f, 1}), Vector2(110, 198));
    // A tilt of 0.01 would still move the image by 0.2, so the exact start position shows that
    // such small values count as none.
    EXPECT_EQ(tilted({0.01f, 0.01f, 1}), Vector2(100, 200));
    // With no elements to move, the component switches itself off.
    auto& none = test.add<TQ::UI::Acceleration>("none", {0, 0, 10, 10});
    test.engine.frames(1);
    EXPECT_FALSE(none.isEnabled());
}
