/*
 * Checks the places and sizes that groups and fitters give to their children, worked out from
 * preferred, least and flexible sizes. Each test builds a few objects on a TestScreen, changes a
 * property or a text, and reads the rectangles or the ends of the letters back. Nearly all of
 * these readings come after frames have run, since the frame brings the layout up to date; one
 * asks for the layout directly.
 */
#include "engine/text/text.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

// Rectangles count from the pivot and y points up, so the parent's lower left corner is taken off
// first and y is then turned round: a child 50 high at the bottom of a parent 100 high gives 100 -
// 0 - 50 = 50. The object needs a parent that has a rectangle.
static std::string placeOf(SceneObject& object) // x, y, width and height from the upper left
{
    auto& parent = *object.parent()->rect();
    Rect own = object.rect()->rect(), around = parent.rect();
    Vector2 at = object.localPosition().xy() - around.min();
    return filled("{0} {1} {2} {3}", at.x + own.x, around.height - at.y - own.max().y, own.width,
                  own.height);
}

TEST(Layout, SharesOutTheRoomOfARow)
{
    // The row is 300 wide, with 10 of padding on either side and 10 between the children. That
    // leaves 270 for them; they ask for 50 + 100, so 120 remain.
    struct {
        const char* what;
        std::function<void(HorizontalGroup&, LayoutElement&, LayoutElement&)> change;
        const char *first, *second;
    } cases[] = {
        {"as large as they ask", [](auto&, auto&, auto&) {}, "10 5 50 40", "70 5 100 80"},
        {"what is left goes to the flexible one",
         [](auto&, auto&, auto& second) { second.flexibleWidth = 1; }, "10 5 50 40", "70 5 220 80"},
        {"shared by weight",
         [](auto&, auto& first, auto& second) {
             // The 120 are split 1 to 3, which makes the widths 50 + 30 and 100 + 90.
             first.flexibleWidth = 1, second.flexibleWidth = 3;
         },
         "10 5 80 40", "100 5 190 80"},
        {"too little room shrinks down to the least",
         [](auto& group, auto& first, auto&) {
             // Only 70 are left for the children, who need 30 at least and ask for 150. Both go
             // the same part of the way, (70 - 30) / (150 - 30) = 1/3: 30 + 20/3 and 0 + 100/3.
             group.object().rect()->setWidth(100);
             first.minWidth = 30;
         },
         "10 5 36.66667 40", "56.66667 5 33.33334 80"},
        {"in the lower right corner",
         [](auto& group, auto&, auto&) { group.childAlignment = TextAnchor::LowerRight; },
         "130 55 50 40", "190 15 100 80"},
        {"ignored", [](auto&, auto& first, auto&) { first.ignoreLayout = true; }, "0 50 50 50",
         "10 5 100 80"},
        {"hidden", [](auto&, auto& first, auto&) { first.object().setActive(false); }, "0 50 50 50",
         "10 5 100 80"},
    };
    for (auto& [what, change, first, second] : cases) {
        TestScreen test;
        auto& row = test.add<HorizontalGroup>("row", {0, 0, 300, 100});
        row.padding = {10, 10, 5, 5};
        row.spacing = 10;
        // Both start in the lower left corner, and a child that takes no part in the layout stays
        // there, as "0 50 50 50".
        auto& a = test.add<LayoutElement>("a", {0, 0, 50, 50}, &row.object());
        auto& b = test.add<LayoutElement>("b", {0, 0, 50, 50}, &row.object());
        a.preferredWidth = 50, a.preferredHeight = 40;
        b.preferredWidth = 100, b.preferredHeight = 80;
        change(row, a, b);
        test.engine.frames(1);
        EXPECT_EQ(placeOf(a.object()), first) << what;
        EXPECT_EQ(placeOf(b.object()), second) << what;
    }
}

TEST(Layout, ABubbleGrowsWithItsTexts)
{
    TestScreen test;
    auto& bubble = test.add<VerticalGroup>("bubble", {0, 0, 300, 10});
    bubble.object().add<SizeFitter>().vertical = SizeFitter::Fit::Preferred;
    auto& name = test.addText("name", {0, 0, 10, 10}, &bubble.object());
    auto& text = test.addText("短", {0, 0, 10, 10}, &bubble.object());
    auto height = [&] {
        test.engine.frames(1);
        return bubble.object().rect()->size().y;
    };
    float line = float(testFont().lineHeight(text.fontSize()));
    bubble.childAlignment = TextAnchor::UpperLeft;
    EXPECT_EQ(height(), 2 * line);
    // Twenty characters make two lines, 12 + 8, and the name is the third.
    text.setText("一二三四五六七八九十一二三四五六七八九十"); // twelve fit in a line
    EXPECT_EQ(height(), 3 * line) << "in the same frame";
    name.object().setActive(false);
    EXPECT_EQ(height(), 2 * line);
    text.setText("短");
    rebuilding::layOut(bubble.object());
    EXPECT_EQ(bubble.object().rect()->size().y, line) << "at once, if asked";
}

TEST(Layout, ATextThatShrinksGetsTheRoomThatThereIs)
{
    for (Vector2 screen : {Vector2(750, 1334), Vector2(1080, 2340)}) { // letters fill whole pixels
        TestScreen test(screen);
        auto& row = test.add<HorizontalGroup>("row", {0, 0, 301.3f, 40});
        auto& price = test.addText("$4.99", {0, 0, 10, 40}, &row.object());
        auto& fitted = test.addText("$4.99", {0, 50, 10, 40});
        fitted.rect().place({0.1f, 0}, {0.7f, 0}, {0.3f, 0}, {}, {});
        fitted.object().add<SizeFitter>().horizontal = SizeFitter::Fit::Preferred;
        // The width comes from the row for one text and from its own fitter for the other.
        for (Text* text : {&price, &fitted}) {
            text->setShrinks(true);
            auto width = [&](std::string_view shown) {
                text->setText(shown);
                test.engine.frames(3);
                return text->edges().back();
            };
            // The short price goes first, so the room is narrow when the long one arrives. A text
            // that shrank into that old room would end short of its preferred width.
            width("$4.99");
            float wide = width("Rp 159.000,00");
            EXPECT_EQ(wide, text->preferredWidth()) << "in letters of full size";
            EXPECT_GT(wide, 100);
        }
        // This one is meant to be too long for the 301.3 units of the row, so it has to shrink
        // until its end lies between 278 and 302.
        price.setText("Rp 159.000.000.000.000.000,00");
        test.engine.frames(3);
        EXPECT_NEAR(price.edges().back(), 290, 12);
    }
}
