/*
 * Sends touches, mouse and keys through the event system and checks who receives what, in which
 * order, and how scroll views answer. Ears write each event they take into one shared string,
 * which the tests clear once the scene has settled and then compare whole, so a surplus or
 * misplaced event fails as well. The scroll view tests compare positions instead, mostly as a
 * share of the way that runs from 1 at the top to 0 at the end.
 */
#include "engine/platform/input.h"
#include "engine/ui/hit_tester.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

namespace {

// Shared by all Ears, so clear it before each step that is compared. The first scroll view test
// has a local list of the same name that hides it.
std::string heard;

/// Takes some kinds of events and writes them down.
class Ear : public Component, public AnyEventHandler {
public:
    // Empty at first, so an Ear takes nothing until a test fills this.
    std::set<EventKind> kinds;

    // Decides who gets an event: what the row refuses goes on to the list around it.
    bool handles(EventKind kind) const override { return kinds.contains(kind); }
    void onEvent(EventKind kind, EventData&) override
    {
        heard += object().name() + "." + toText(kind) + " ";
    }
    REFLECT_DERIVED(Ear, Component)
};

} // namespace

// Presses at the first point, moves through the others and lifts at the last. A press and a drag
// may have different takers: the row gets PointerDown while the list gets PotentialDrag. From
// 50,50 to 55,55 is about 7 pixels and still a click; 20 pixels begin a drag, on which the row
// gets its PointerUp early and no click. Drop comes before EndDrag.
TEST(Events, ReachWhomTheyShould)
{
    using enum EventKind;
    const std::set<EventKind> clicks = {PointerDown, PointerUp, PointerClick},
                              drags = {PotentialDrag, BeginDrag, Drag, EndDrag},
                              moves = {PointerEnter, PointerExit}, both = {PointerDown, Drop};
    struct {
        const char* what;
        std::set<EventKind> list, row; // what they take; the row lies in the list
        std::vector<Vector2> way;      // of the finger
        const char* heard;
    } cases[] = {
        {"a click",
         drags,
         clicks,
         {{50, 50}},
         "row.PointerDown list.PotentialDrag row.PointerUp row.PointerClick "},
        {"a click that nobody below takes",
         clicks,
         {},
         {{50, 50}},
         "list.PointerDown list.PointerUp list.PointerClick "},
        {"a small move is still a click",
         drags,
         clicks,
         {{50, 50}, {55, 55}},
         "row.PointerDown list.PotentialDrag row.PointerUp row.PointerClick "},
        {"the list takes over in mid-press",
         drags,
         clicks,
         {{50, 50}, {50, 70}, {50, 90}},
         "row.PointerDown list.PotentialDrag list.BeginDrag row.PointerUp list.Drag list.Drag "
         "list.EndDrag "},
        {"released elsewhere", {}, clicks, {{50, 50}, {50, 300}}, "row.PointerDown row.PointerUp "},
        {"dragged onto something",
         both,
         drags,
         {{50, 50}, {50, 150}},
         "list.PointerDown row.PotentialDrag row.BeginDrag row.Drag list.Drop row.EndDrag "},
        {"in and out",
         moves,
         moves,
         {{50, 50}, {50, 150}, {50, 300}},
         "row.PointerEnter list.PointerEnter row.PointerExit list.PointerExit "},
    };
    for (auto& [what, list, row, way, expected] : cases) {
        TestScreen test;
        auto& outer = test.addImage("list", {0, 0, 200, 200});
        outer.object().add<Ear>().kinds = list;
        // The row covers the lower left quarter of the list: 50,50 meets both, 50,150 the list
        // alone and 50,300 neither.
        auto& inner = test.addImage("row", {0, 0, 100, 100}, &outer.object());
        inner.object().add<Ear>().kinds = row;
        // Lets the scene settle before the string is cleared, so that the expected text holds only
        // what the finger causes.
        test.engine.frames(2);
        heard.clear();
        test.press(way[0]);
        for (size_t i = 1; i < way.size(); ++i)
            test.move(way[i]);
        test.lift(way.back());
        EXPECT_EQ(heard, expected) << what;
    }
}

// Each step builds on those before it, so their order matters. When b gets its tester back, for
// instance, a still has the greater order, 1301 against 1201, and b wins only because it now hangs
// under the canvas whose camera has depth 1.
TEST(Events, GoToThePanelInFront)
{
    TestScreen test;
    auto& camera = SceneObject::create("Front").add<Camera>();
    camera.depth = 1;
    auto& front = SceneObject::create("Front").add<Canvas>();
    front.setMode(Canvas::Mode::Camera);
    front.setCamera(&camera);
    // Makes a panel over the whole screen with an image in its lower left corner that takes
    // clicks. Both images lie under the same point, so the order of the panels alone decides
    // between them.
    auto add = [&](std::string_view name, int order) -> Canvas& {
        auto& panel = test.add<Canvas>(name, {0, 0, 750, 1334});
        panel.overrideSorting = true;
        panel.sortingOrder = order;
        panel.object().add<CanvasHitTester>();
        test.addImage(name, {0, 0, 100, 100}, &panel.object()).object().add<Ear>().kinds = {
            EventKind::PointerClick};
        return panel;
    };
    auto& a = add("a", 1101);
    auto& b = add("b", 1201);
    // Fetched once, as two steps switch it off and on again.
    auto& testerOfB = *b.get<CanvasHitTester>();
    struct {
        const char* what;
        std::function<void()> change;
        const char* heard;
    } steps[] = {
        {"the greater order", [] {}, "b.PointerClick "},
        {"raised", [&] { a.sortingOrder = 1301; }, "a.PointerClick "},
        {"moved out of view",
         [&] {
             a.object().setLocalPosition({0, 1e5f, 0});
         },
         "b.PointerClick "},
        {"without its tester", [&] { testerOfB.setEnabled(false); }, ""},
        {"back",
         [&] {
             // Half of 750 x 1334, to the left and down: the panel's own corner is back in the
             // corner of the screen.
             a.object().setLocalPosition({-375, -667, 0});
         },
         "a.PointerClick "},
        {"under the canvas of a camera in front",
         [&] {
             testerOfB.setEnabled(true);
             // With false the place in the world is not kept; the panel keeps its local one under
             // the new parent.
             b.object().setParent(&front.object(), false);
         },
         "b.PointerClick "},
        {"a canvas that is off hides all below it", [&] { front.setEnabled(false); },
         "a.PointerClick "},
        {"destroyed", [&] { a.object().destroy(); }, ""},
    };
    for (auto& [what, change, expected] : steps) {
        change();
        // Gives the change a frame to take effect before the click.
        test.engine.frames(1);
        heard.clear();
        test.press({50, 50});
        test.lift({50, 50});
        EXPECT_EQ(heard, expected) << what;
    }
}

TEST(Events, SeveralFingersOnOneButtonAreOneClick)
{
    // Two fingers press the left button and one the right, and each button may tell one click. The
    // touches come either all in one frame or one frame apart, as both happen on a real screen.
    for (bool isInOneFrame : {true, false}) {
        TestScreen test;
        for (float x : {0.0f, 100.0f})
            test.addImage(x > 0 ? "right" : "left", {x, 0, 100, 100}).object().add<Ear>().kinds = {
                EventKind::PointerClick};
        test.engine.frames(2);
        heard.clear();
        const Vector2 points[] = {{20, 20}, {50, 50}, {150, 50}};
        for (auto phase : {input::Touch::Began, input::Touch::Ended})
            for (int finger = 0; finger < 3; ++finger) {
                input::setTouch(finger, phase, points[finger]);
                // In the first round a frame runs only after the third finger, so three touches
                // begin together and later end together.
                if (!isInOneFrame || finger == 2)
                    test.engine.frames(1);
            }
        EXPECT_EQ(heard, "left.PointerClick right.PointerClick ") << isInOneFrame;
        heard.clear();
        // Shows that the fingers before have left nothing behind that would swallow a single
        // click.
        test.press({50, 50});
        test.lift({50, 50});
        EXPECT_EQ(heard, "left.PointerClick ") << "the next one counts";
    }
}

TEST(Events, CountClicks)
{
    TestScreen test;
    auto& image = test.addImage("image", {0, 0, 100, 100});
    image.object().add<Ear>().kinds = {EventKind::PointerClick};
    test.engine.frames(2);
    // Reads the count while the finger is still down. The pause is in frames: after 1 the press
    // adds to the click before, after 30 it starts again at 1.
    auto clicks = [&](int pause) {
        test.engine.frames(pause);
        test.press({50, 50});
        int count =
            test.events.module()
                ? static_cast<PointerInputModule*>(test.events.module())->pointer(0)->clickCount
                : 0;
        test.lift({50, 50});
        return count;
    };
    EXPECT_EQ(clicks(0), 1);
    EXPECT_EQ(clicks(1), 2) << "soon after the first";
    EXPECT_EQ(clicks(30), 1) << "much later";
}

TEST(ScrollView, GoesOnAfterTheFingerAndComesBackFromItsEdges)
{
    TestScreen test;
    auto& window = test.addImage("window", {0, 0, 500, 1000});
    auto& scroll = window.object().add<ScrollView>();
    // 3000 high in a window of 1000, with its top at the window's top: -2000 + 3000 = 1000. That
    // leaves a way of 2000, and the position starts at 1.
    auto& content = test.add("content", {0, -2000, 500, 3000}, &window.object());
    scroll.setContent(&content);
    std::vector<Vector2> heard;
    scroll.onValueChanged.add([&](Vector2 value) { heard.push_back(value); });
    test.engine.frames(2);
    EXPECT_EQ(scroll.normalizedPosition().y, 1);

    test.press({250, 300});
    for (int y = 330; y <= 600; y += 30)
        test.move({250, float(y)});
    float held = scroll.normalizedPosition().y;
    // The finger went 300 in ten moves, but the first 30 only turned the press into a drag. The
    // other 270 of 2000 make 0.135, so the position is 0.865.
    EXPECT_NEAR(held, 1 - 270 / 2000.0, 0.001) << "follows the finger once it is a drag";
    test.lift({250, 600});
    test.engine.frames(1);
    float later = scroll.normalizedPosition().y;
    EXPECT_LT(later, held) << "goes on";
    test.engine.frames(200);
    float rest = scroll.normalizedPosition().y;
    EXPECT_LT(rest, later);
    test.engine.frames(1);
    // Compared exactly: the motion must come to a real end and not creep on by ever smaller steps.
    EXPECT_EQ(scroll.normalizedPosition().y, rest) << "and stops";
    EXPECT_EQ(heard.back().y, rest);

    test.press({250, 300});
    test.engine.frames(1);
    // Takes effect at once, even while a finger rests on the window.
    scroll.setVertical(0);
    EXPECT_EQ(scroll.normalizedPosition().y, 0);
    test.lift({250, 300});
    test.press({250, 300});
    test.move({250, 400});
    // The first move starts the drag and this one pulls 400 further, which at the finger's pace
    // would be 400 / 2000 = 0.2 past the end. The bounds ask for less than that, but for more than
    // nothing.
    test.move({250, 800});
    EXPECT_LT(scroll.normalizedPosition().y, -0.05f) << "over the edge";
    EXPECT_GT(scroll.normalizedPosition().y, -0.2f) << "but less than the finger";
    float before = scroll.normalizedPosition().y;
    test.press({250, 300}, 1);
    test.move({250, 500}, 1);
    test.lift({250, 500}, 1);
    EXPECT_EQ(scroll.normalizedPosition().y, before) << "a second finger changes nothing";
    test.lift({250, 800});
    // Once let go, the content has to spring back to its end by itself.
    test.engine.frames(60);
    EXPECT_NEAR(scroll.normalizedPosition().y, 0, 1e-4);
}

TEST(ScrollView, ReachesTheEndOfWhatWasJustPutIntoIt)
{
    TestScreen test;
    auto& window = test.addImage("window", {0, 0, 500, 1000});
    auto& scroll = window.object().add<ScrollView>();
    auto& content = test.add("content", {0, 0, 500, 100}, &window.object());
    // Hangs from the window's top edge over its full width, with the pivot at the top. The height
    // comes from the blocks, through the group and the fitter.
    content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {}, {});
    content.add<VerticalGroup>();
    content.add<SizeFitter>().vertical = SizeFitter::Fit::Preferred;
    scroll.setContent(&content);
    auto& bar = test.add<Scrollbar>("bar", {0, 0, 10, 1000}, &window.object());
    *static_cast<Ref<Scrollbar>*>(scroll.type().field("verticalBar")->at(&scroll)) = &bar;
    // Called by hand because the bar was written straight into the field, past the scroll view.
    scroll.onEnabled();
    test.engine.frames(2);
    std::vector<float> told;
    bar.onValueChanged.add([&](float value) { told.push_back(value); });
    for (int i = 0; i < 20; ++i)
        test.add<LayoutElement>("block", {0, 0, 500, 10}, &content).minHeight = 100;
    // No frame has run since the blocks were added, so the layout must be brought up to date here.
    // 20 blocks of 100 make 2000; less the window's 1000, the content has to rise by 1000 to show
    // its end. With the old height it would not move.
    scroll.setVertical(0);
    EXPECT_EQ(content.rect()->size().y, 2000);
    EXPECT_EQ(content.rect()->anchoredPosition().y, 1000);
    scroll.setVertical(0.25f);
    EXPECT_EQ(told.back(), 0.25f) << "whoever follows the bar";
    // The link works both ways: scrolling moves the bar, and the bar scrolls the view.
    bar.setValue(0.5f);
    EXPECT_EQ(scroll.normalizedPosition().y, 0.5f);
}

// A notch is worth 60 units, and the content moves against the way one looks: down a page means
// content up. Where only sideways scrolling is possible, a turn down leads to the right. The
// stronger axis wins there, so {0.1, -1} gives the full -60 and the 0.1 is left out.
TEST(ScrollView, TheWheelLeadsOn)
{
    struct {
        const char* what;
        bool horizontal, vertical;
        Vector2 turned, moved;
    } cases[] = {
        {"down a page", false, true, {0, -1}, {0, 60}},
        {"down a strip", true, false, {0, -1}, {-60, 0}},
        {"up a strip", true, false, {0, 1}, {60, 0}},
        {"two fingers down a strip, not quite straight", true, false, {0.1f, -1}, {-60, 0}},
        {"to the right", true, false, {1, 0}, {-60, 0}},
        {"to the right and down", true, true, {1, -1}, {-60, 60}},
    };
    for (auto& [what, horizontal, vertical, turned, moved] : cases) {
        TestScreen test;
        auto& scroll = test.addImage("window", {0, 0, 500, 500}).object().add<ScrollView>();
        // 500 units stick out on every side, so no case meets an edge.
        auto& content = test.add("content", {-500, -500, 1500, 1500}, &scroll.object());
        scroll.setContent(&content);
        scroll.horizontal = horizontal;
        scroll.vertical = vertical;
        test.engine.frames(1);
        Vector2 before = content.rect()->anchoredPosition();
        // The event goes straight to the scroll view, without pointer or hit test.
        PointerEvent event;
        event.scrollDelta = turned;
        scroll.onScroll(event);
        EXPECT_EQ(content.rect()->anchoredPosition() - before, moved) << what;
    }
}

TEST(Events, ComeFromTheMouseAndTheKeysToo)
{
    using enum EventKind;
    TestScreen test;
    auto& image = test.addImage("image", {0, 0, 100, 100});
    image.object().add<Ear>().kinds = {PointerEnter, PointerExit,  PointerDown,
                                       PointerUp,    PointerClick, Scroll,
                                       Select,       Submit,       Move};
    test.engine.frames(2);
    // Returns what a single change and the frame after it bring.
    auto after = [&](auto change) {
        heard.clear();
        change();
        test.engine.frames(1);
        return heard;
    };
    EXPECT_EQ(after([] { input::moveMouse({50, 50}); }), "image.PointerEnter ");
    EXPECT_EQ(after([] { input::scrollMouse({0, 1}); }), "image.Scroll ");
    EXPECT_EQ(after([] { input::setMouseButton(0, true); }), "image.PointerDown ");
    EXPECT_EQ(after([] { input::setMouseButton(0, false); }),
              "image.PointerUp image.PointerClick ");
    EXPECT_EQ(after([] { input::moveMouse({50, 500}); }), "image.PointerExit ");
    // Submit and Move go to what is selected. The mouse has already left the image, so they can't
    // reach it through the pointer.
    EXPECT_EQ(after([&] { test.events.select(&image.object()); }), "image.Select ");
    EXPECT_EQ(after([] { input::setKey(input::Key::Return, true); }), "image.Submit ");
    EXPECT_EQ(after([] { input::setKey(input::Key::Left, true); }), "image.Move ");
    test.engine.frames(10);
    EXPECT_EQ(heard, "image.Move ") << "waits before it repeats";
    test.engine.frames(10);
    // The key is still held. "image.Move " has 11 letters, so anything longer means that it has
    // repeated.
    EXPECT_GT(heard.size(), 11u);
}
