/*
 * Taps on a list and checks which goods were bought, to pin down when InputModule drops a tap
 * because the thing under the finger changed too recently to have been seen. Shelf sets up the
 * list, and its rows append the id they show to the shared string bought. Time is counted in
 * frames run between the change and the tap. Uncover is told when a window opened, so that the
 * time behind it does not count as seeing. The other tests guard taps that must get through, such
 * as those on neighbours or after scrolling, and the Submit key.
 */
#include "ui/input/input_screen.h"
#include "ui/widgets/item_tile_view.h"

#include <gtest/gtest.h>

#include <numeric>

using namespace TQ::UI;

namespace Shelves {

struct Goods {
    int32_t id = 0, left = 0;
    REFLECT(Goods, id, left)
};
std::string bought;

class GoodsRow : public ItemComponentBase {
public:
    // The row keeps a copy, so a click buys what the last SetData left in it; a row reused for
    // other goods buys the new id.
    void SetData(const Any& item) override { goods = *item.as<Goods>(); }
    void onPointerClick(PointerEvent&) override { bought += std::to_string(goods.id) + " "; }
    Goods goods;
    REFLECT_DERIVED(GoodsRow, ItemComponentBase)
};

/// A list in which each click buys what its row shows.
struct Shelf : InputScreen {
    SceneObject& window = addImage("window", {0, 0, 500, 1000}).object();
    SceneObject& content = add("content", {}, &window);
    ItemTileView* list = nullptr;

    Shelf()
    {
        // The content hangs from the top edge of the window, so the first row of 100 lies between
        // 900 and 1000, the third between 700 and 800.
        content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0});
        window.add<ScrollView>().setContent(&content);
        addImage("row", {0, 0, 500, 100}, &content).object().add<GoodsRow>();
        list = &window.add<ItemTileView>();
        list->Init();
        show({1, 2, 3});
        // Goods only just shown would cost a test its first tap, so they are given time to count
        // as seen. That bought is shared by all tests is why it is cleared after this.
        engine.frames(30);
        bought.clear();
    }
    void show(const std::vector<int32_t>& ids, int32_t left = 9)
    {
        std::vector<Goods> all;
        for (int32_t id : ids)
            all.push_back({id, left});
        list->SetDatas(all);
    }
    void tapFirst() { click({250, 950}); }
};

} // namespace Shelves
using Shelves::bought, Shelves::Shelf;

TEST(InputModule, TakesNoTapForWhatHasJustComeUnderTheFinger)
{
    struct {
        const char* what;
        std::vector<int32_t> after; // the first tap
        int frames;                 // until the second one
        const char* bought;
        bool isElsewhereToo = false;
    } cases[] = {
        {"another thing", {2, 3, 1}, 6, "1 "},
        {"another thing that was seen", {2, 3, 1}, 18, "1 2 "},
        {"the same thing", {1, 2, 3}, 1, "1 1 "},
        {"the same thing, of a list that was empty between", {}, 6, "1 1 "},
        {"another thing, with a tap elsewhere between", {2, 3, 1}, 6, "1 ", true},
    };
    for (auto& [what, after, frames, expected, isElsewhereToo] : cases) {
        Shelf test;
        test.addEar("button", {600, 0, 60, 60}, {EventKind::PointerClick});
        test.tapFirst();
        test.show(after);
        test.engine.frames(frames);
        if (isElsewhereToo)
            test.click({630, 30});
        // The count is 8 now instead of 9, yet the goods with id 1 still pass for the same thing,
        // even after the list was empty for 6 frames.
        if (after.empty())
            test.show({1, 2, 3}, 8);
        test.tapFirst();
        EXPECT_EQ(bought, expected) << what;
    }
}

TEST(InputModule, TakesNoTapForRowsThatHaveJustChangedByThemselves)
{
    Shelf test;
    test.addEar("button", {600, 0, 60, 60}, {EventKind::PointerClick});
    // No tap came before this change, so the player cannot have expected it and the tap right
    // after it is dropped. Fifteen frames later the same tap counts.
    test.show({4, 5, 6});
    test.tapFirst();
    EXPECT_EQ(bought, "");
    test.engine.frames(15);
    test.tapFirst();
    EXPECT_EQ(bought, "4 ");
    test.engine.frames(30);
    // This hits the third row and buys 6. The list changes right after it and the finger goes on
    // to another row, so 7 is bought without any wait; in the first test the second tap fell on
    // the same spot and was dropped.
    test.click({250, 750});
    test.show({7, 8, 9}); // as the player wanted it
    test.tapFirst();
    EXPECT_EQ(bought, "4 6 7 ");
    test.engine.frames(30);
    test.show({10, 11, 12});
    // The order matters: this tap comes after the change and so cannot have caused it.
    EXPECT_NE(test.click({630, 30}), ""); // on something else
    test.tapFirst();
    EXPECT_EQ(bought, "4 6 7 ");
}

TEST(InputModule, CountsFromWhenTheWindowAboveHasClosed)
{
    // Behind the window, a change counts as the player's doing if it came together with the window
    // after a tap, or right after a tap in the window. In the third case it comes 3 frames after
    // the window opened, with no tap there, and the first tap after closing is dropped.
    struct {
        const char* what;
        int before, behind; // frames from the tap to the window, and to the change from there
        bool isTapped;      // in the window, just before the change
        const char* bought;
        int tapsAfter = 0; // in the window
    } cases[] = {
        {"the tap has brought both", 3, 0, false, "1 2 "},
        {"the same, and the window takes many taps", 3, 0, false, "1 2 ", 30},
        {"the tap has brought the window only", 3, 3, false, "1 "},
        {"the same, in the very frame of the tap", 0, 3, false, "1 "},
        {"a tap in the window has brought the change", 3, 3, true, "1 2 "},
        {"it came by itself", 30, 3, false, "1 "},
    };
    for (auto& [what, before, behind, isTapped, expected, tapsAfter] : cases) {
        Shelf test;
        test.addEar("button", {600, 0, 60, 60}, {EventKind::PointerClick});
        test.tapFirst();
        test.engine.frames(before);
        // No window is really opened: the test notes the time of its opening and hands it to
        // Uncover at the closing. The button stands for whatever is tapped in it.
        double shownAt = Clock::time();
        test.engine.frames(behind);
        if (isTapped)
            test.click({630, 30});
        test.show({2, 3, 1});
        // Many taps in the window must not push out the memory of the tap that opened it.
        for (int tap = 0; tap < tapsAfter; ++tap)
            test.click({630, 30});
        // Without Uncover, 60 frames would be more than enough for the change to count as seen.
        test.engine.frames(60);
        TQ::UI::InputModule::Uncover(shownAt);
        test.tapFirst();
        EXPECT_EQ(bought, expected) << what;
        // By now the list has been in plain sight long enough, so the tap buys 2 in every case.
        test.engine.frames(30);
        bought.clear();
        test.tapFirst();
        EXPECT_EQ(bought, "2 ") << what;
    }
}

TEST(InputModule, AMomentBeforeEachOfTwoWindowsIsTooShortToSeeAChange)
{
    // The list is in sight for 3 frames before each window, 6 in all, which is too short; the 30
    // frames behind each window add nothing. With 18 frames the tap is taken.
    for (auto [moment, expected] : {std::pair(3, ""), std::pair(18, "4 ")}) {
        Shelf test;
        test.show({4, 5, 6});
        for (int window = 0; window < 2; ++window) {
            test.engine.frames(moment);
            double shownAt = Clock::time();
            test.engine.frames(30);
            TQ::UI::InputModule::Uncover(shownAt);
        }
        test.tapFirst();
        EXPECT_EQ(bought, expected) << moment;
    }
}

TEST(InputModule, CountsFromWhenTheFingerCameDown)
{
    Shelf test;
    // The finger rests for 30 frames, so the list changed meanwhile would pass as seen if time
    // were counted up to the lift. The tap is dropped because the press came before the change.
    auto hold = [&](std::vector<int32_t> meanwhile) {
        test.press({250, 950});
        if (!meanwhile.empty())
            test.show(meanwhile);
        test.engine.frames(30);
        test.lift({250, 950});
        return std::exchange(bought, "");
    };
    EXPECT_EQ(hold({4, 5, 6}), "");
    EXPECT_EQ(hold({}), "4 ");
    test.show({5, 6});
    EXPECT_EQ(hold({}), "") << "the second one of two taps";
    EXPECT_EQ(hold({}), "5 ");
}

TEST(InputModule, TakesQuickTapsOnNeighboursInAWideWindow)
{
    InputScreen test;
    test.addEar("music", {0, 0, 60, 60}, {EventKind::PointerClick});
    test.addEar("sound", {0, 70, 60, 60}, {EventKind::PointerClick});
    // The tapped points are pixels, while the rects are in canvas units that shrink with this
    // size. The taps are only 40 pixels apart and must still count as two places.
    screen::setSize({1920, 1080});
    test.engine.frames(2);
    EXPECT_EQ(test.click({30, 30}), "music.PointerClick ");
    EXPECT_EQ(test.click({30, 70}), "sound.PointerClick ");
}

TEST(InputModule, TellsAnotherListFromAnotherPlaceInIt)
{
    Shelf test;
    std::vector<int32_t> many(40);
    std::iota(many.begin(), many.end(), 1);
    test.show(many);
    test.engine.frames(30);
    auto& scroll = *test.window.get<ScrollView>();
    // Scrolled by 1500, fifteen rows of 100 are above the window and row 16 is the first. Moving
    // within a list needs no wait, unlike the new list shown below.
    scroll.setContentPosition({0, 1500});
    test.tapFirst();
    EXPECT_EQ(bought, "16 ");
    test.engine.frames(30);
    test.show({50, 51, 52});
    test.tapFirst();
    EXPECT_EQ(bought, "16 ");
    test.engine.frames(15);
    test.tapFirst();
    EXPECT_EQ(bought, "16 50 ");
}

TEST(InputModule, TakesATapForWhatHasJustBeenScrolledIntoSight)
{
    Shelf test;
    auto& scroll = *test.window.get<ScrollView>();
    for (int32_t first : {1, 101}) { // another list in the same rows
        std::vector<int32_t> many(40);
        std::iota(many.begin(), many.end(), first);
        test.show(many);
        test.engine.frames(30);
        // Height 20 is 980 below the top of the window; with 50 scrolled away that is 1030, inside
        // row 11, which was out of sight before. It holds 11 in the first list and 111 in the
        // second.
        scroll.setContentPosition({0, 50});
        test.click({250, 20});
        scroll.setContentPosition({0, 0});
    }
    EXPECT_EQ(bought, "11 111 ");
}

TEST(InputModule, TakesQuickTapsOnNeighbours)
{
    InputScreen test;
    test.addEar("minus", {100, 0, 60, 60}, {EventKind::PointerClick});
    test.addEar("plus", {160, 0, 60, 60}, {EventKind::PointerClick});
    std::string heard;
    // "minus" ends at 160, so 155 is on it, but only 35 from the tap before at 190, and that tap
    // is dropped. The step from 190 to 130 is 60 and counts as a move to the neighbour.
    for (float x : {190, 190, 130, 190, 155}) // the last one is where the finger was
        heard += test.click({x, 30});
    EXPECT_EQ(heard, "plus.PointerClick plus.PointerClick minus.PointerClick plus.PointerClick ");
}

TEST(InputModule, AKeyPressesOnlyWhatAFingerWouldMeet)
{
    InputScreen test;
    auto& button = test.addEar("button", {0, 0, 100, 100}, {EventKind::Submit}).object();
    test.events.select(&button);
    auto enter = [&] {
        Ear::heard.clear();
        // The key is held for one frame and released for another, so that the next call makes a
        // fresh press.
        for (bool isDown : {true, false}) {
            input::setKey(input::Key::Return, isDown);
            test.engine.frames(1);
        }
        return Ear::heard;
    };
    test.engine.frames(1);
    EXPECT_EQ(enter(), "button.Submit ");
    // The cover spans the screen and hears nothing. The button stays selected beneath it, as the
    // last check shows: once the cover is gone, the key works without a new selection.
    auto& cover = test.addImage("cover", {0, 0, 750, 1334}).object();
    test.engine.frames(1);
    EXPECT_EQ(enter(), "");
    cover.destroy();
    test.engine.frames(1);
    EXPECT_EQ(enter(), "button.Submit ");
}
