/*
 * Exercises the list, tile, variable-height and combobox views and the scroll adapter with items
 * whose rows can be worked out by hand. Stage builds a window with a scroll view, its content and
 * a row template around the view under test; fill and seen then put numbers in and read the first
 * and last visible row out. Shown writes each item into its row's text and can run one reaction in
 * the middle of that, which is how the tests change a list while it is busy. Many checks follow a
 * change without a frame, because the views are expected to update at once.
 */
#include "engine/ui/list_view.h"
#include "engine/ui/scroll_adapter.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

namespace Lists {

// Gathers the selection events as text, such as "-3 +15? ". It outlives the tests, so it is
// cleared before each change that is checked.
std::string listHeard;

template <class Base>
class Shown : public Base {
public:
    using Base::scrollView_, Base::rowTemplate_, Base::spacing_;

    void SetData(ListRow& row, const Any& item) override
    {
        row.object().template get<Text>()->setText(item.text());
        ++bindings;
        // The reaction is taken out before it runs. It usually changes the list, which comes back
        // to SetData, and would otherwise start itself again without end.
        if (reaction)
            std::exchange(reaction, nullptr)();
    }
    void OnInstantiate(ListRow&) override
    {
        if (instantiated)
            std::exchange(instantiated, nullptr)();
    }
    int bindings = 0;
    std::function<void()> reaction, instantiated;
};

/// A view of 500 x 1000 units whose rows measure 200 x 100.
template <class View>
struct Stage {
    // The order of these members matters: each one is built with the help of those above it, and
    // C++ initialises them in the order of declaration.
    TestScreen test;
    Image& window = test.addImage("window", {0, 0, 500, 1000});
    ScrollView& scroll = window.object().add<ScrollView>();
    SceneObject& content = test.add("content", {0, 0, 500, 1000}, &window.object());
    View& view = window.object().add<View>();

    Stage()
    {
        // Anchored to the upper edge and as wide as the window, the content grows downwards, and
        // its anchored y tells how far the list is scrolled.
        content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0});
        scroll.setContent(&content);
        auto& row = test.addText("row", {0, 0, 200, 100}, &content);
        view.rowTemplate_ = &row.object();
        view.scrollView_ = &scroll;
        test.engine.frames(2);
    }
    void fill(int count)
    {
        ItemList::Items items;
        for (int i = 0; i < count; ++i)
            items.push_back(i);
        view.items().replace(std::move(items));
    }
    // Each text is followed by a blank, and the last one keeps it: rows 0 to 9 give "0..9 ". A
    // single row is both first and last, and without rows the result is "..".
    std::string seen() // first and last
    {
        std::string all;
        for (int i = 0; i < view.items().size(); ++i)
            if (view.row(i))
                all += view.row(i)->template get<Text>()->text() + " ";
        return all.substr(0, all.find(' ')) + ".." +
               all.substr(all.find_last_of(' ', all.size() - 2) + 1, 9);
    }
};

/// Such as a script's object.
struct Knot {
    Any next;
    REFLECT(Knot, next)
};

} // namespace Lists

using namespace Lists;

TEST(ListView, ShowsTenThousandItemsWithAFewRows)
{
    Stage<Shown<ListView>> stage;
    stage.fill(10000);
    EXPECT_EQ(stage.seen(), "0..9 ") << "at once";
    size_t most = 0;
    // At 4321 the window reaches from row 43 into row 53, so eleven rows are in sight; the limit
    // of twelve leaves one to spare.
    for (float y = 0; y <= 999000; y += 4321) {
        stage.scroll.setContentPosition({0, y});
        most = std::max(most, stage.view.rowObjectCount());
        ASSERT_NE(stage.view.row(int(y / 100)), nullptr);
    }
    EXPECT_LE(most, 12u);
    stage.view.scrollToEnd();
    EXPECT_EQ(stage.seen(), "9990..9999 ");
    EXPECT_NEAR(stage.scroll.normalizedPosition().y, 0, 1e-6);
    EXPECT_EQ(stage.view.row(5), nullptr);
    stage.view.reveal(5000);
    EXPECT_EQ(stage.seen(), "5000..5009 ");
    // The view was at row 5000, far below the end of the new list, and has to come back to the
    // top.
    stage.fill(3);
    EXPECT_EQ(stage.seen(), "0..2 ");
    stage.view.items().clear();
    EXPECT_EQ(stage.view.row(0), nullptr);
}

TEST(ListView, KeepsItsSelectionByTheRules)
{
    Stage<Shown<ListView>> stage;
    auto& view = stage.view;
    stage.fill(20);
    view.onSelect.add([](const ListChoice& choice) {
        // The question mark stands for a choice whose row is out of sight: ten rows fit, so item
        // 15 has none.
        listHeard += filled("+{0}{1} ", choice.index, choice.row ? "" : "?");
    });
    view.onDeselect.add(
        [](const ListChoice& choice) { listHeard += filled("-{0} ", choice.index); });
    auto after = [&](auto change) {
        listHeard.clear();
        change();
        return filled("{0}= {1}", listHeard, view.selectedIndex());
    };
    EXPECT_EQ(after([&] { view.select(3); }), "+3 = 3");
    EXPECT_EQ(after([&] { view.select(3); }), "= 3");
    EXPECT_EQ(after([&] { view.select(-1); }), "= 3");
    EXPECT_EQ(after([&] { view.select(15); }), "-3 +15? = 15");
    // New items drop the selection without an event, as keepSelection is off here.
    EXPECT_EQ(after([&] { stage.fill(20); }), "= -1");
    view.keepSelection = true;
    view.select(4);
    // The selection follows the item and not its place: 4 was at index 4 and is now at 1.
    EXPECT_EQ(after([&] { view.items().replace({"new", 4, 5}); }), "= 1");
    view.multiple = true;
    EXPECT_EQ(after([&] { view.select(2); }), "+2 = 2");
    // Items 1 and 2 were selected and move to 2 and 3. The selected index is the one chosen last,
    // until deselecting it hands the role to the other.
    EXPECT_EQ(after([&] { view.items().insert(0, {"first"}); }), "= 3");
    EXPECT_EQ(after([&] { view.deselect(3); }), "-3 = 2");
    EXPECT_EQ(after([&] { view.items().remove(2); }), "= -1");
    view.multiple = false;

    stage.fill(20);
    Vector2 point = stage.test.pixelOf(view.row(6)->object());
    stage.test.engine.frames(1);
    auto click = [&] {
        stage.test.press(point);
        stage.test.lift(point);
    };
    EXPECT_EQ(after(click), "+6 = 6");
    view.multiple = true;
    EXPECT_EQ(after(click), "= 6") << "no click takes the selection away";
    view.multiple = false;
    // The old choice is given up first, and its event leaves two items. Index 9 is gone by the
    // time its turn comes, so nothing may be selected.
    auto refill = view.onDeselect.add([&](const ListChoice&) { stage.fill(2); });
    EXPECT_EQ(after([&] { view.select(9); }), "-6 = -1") << "there are two items now";
    refill->end();
}

TEST(ListView, MayChangeInItsOwnHooks)
{
    Stage<Shown<ListView>> stage;
    // Runs while the first of the 100 rows is being filled. The outer call must not go on with the
    // old items, so five rows of 100 remain.
    stage.view.reaction = [&] { stage.fill(5); };
    stage.fill(100);
    EXPECT_EQ(stage.seen(), "0..4 ");
    EXPECT_EQ(stage.content.rect()->size().y, 500);

    stage.fill(20);
    stage.view.reaction = [&] { stage.scroll.setContentPosition({0, 300}); };
    // Round brackets make twenty copies; braces would make a list of the two items 20 and "new".
    stage.view.items().replace(ItemList::Items(20, "new"));
    EXPECT_EQ(stage.seen(), "new..new ") << "rows that were seen before, too";
    // Runs only when a new row object is made, and the window of 2000 needs twenty of them, more
    // than were made so far.
    stage.view.instantiated = [&] { stage.fill(2); };
    stage.view.items().clear();
    stage.window.rect().setHeight(2000); // needs more rows than there are
    stage.fill(20);
    EXPECT_EQ(stage.seen(), "0..1 ");

    // The view goes away with its window while it is filling a row.
    stage.view.reaction = [&] { stage.window.object().destroy(); };
    stage.fill(7);
    stage.test.engine.frames(2);
    EXPECT_TRUE(stage.test.drawn().empty());
}

TEST(ListView, ShowsRecordsThatLeadToThemselves)
{
    Stage<Shown<ListView>> stage;
    // The two records point at each other. SetData asks for the text of such an item, and that has
    // to come to an end.
    auto one = std::make_shared<Knot>(), other = std::make_shared<Knot>(Knot{one});
    one->next = other;
    stage.view.items().replace({one, other});
    EXPECT_NE(stage.view.row(1), nullptr);
    one->next = {}; // or they would keep each other
}

TEST(ListView, WithoutARowKeepsItsItems)
{
    TestScreen test;
    // This view gets neither a scroll view nor a row template, so it can show nothing, but its
    // items and selection must work.
    auto& view = test.add<ListView>("list", {0, 0, 100, 100});
    view.items().replace({1, 2, 3});
    view.select(1);
    test.engine.frames(2);
    EXPECT_EQ(view.selectedIndex(), 1);
    EXPECT_EQ(view.row(1), nullptr);
}

TEST(TileView, HasAsManyColumnsAsFit)
{
    Stage<Shown<TileView>> stage;
    stage.view.spacing_ = {10, 20};
    stage.fill(101);
    auto placeOf = [&](int index) {
        return stage.view.row(index)->object().rect()->anchoredPosition();
    };
    EXPECT_EQ(placeOf(3), (Vector2{210, -220})); // the lower left corner
    EXPECT_EQ(stage.content.rect()->size().y, 51 * 120 - 20);
    EXPECT_EQ(stage.seen(), "0..17 ");
}

TEST(TileView, StaysInSightWhenItGetsNarrower)
{
    for (bool stretches : {false, true}) {
        Stage<Shown<TileView>> stage;
        // The size is added to the distance of the anchors, so the row is 20 narrower than the
        // content: one column, with 10 free on either side.
        if (stretches)
            stage.view.rowTemplate_->rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {}, {-20, 100});
        stage.fill(4);
        std::string seen;
        // Tiles of 200 stand in two, four and one columns. Tile 1 is therefore second in its line
        // at first and moves to the left edge in the end.
        for (float width : {500.0f, 900.0f, 250.0f}) {
            stage.window.rect().setWidth(width);
            stage.test.engine.frames(1);
            auto &row = stage.view.row(1)->object(), &window = stage.window.object();
            Vector3 corner = window.toLocal(row.toWorld(row.rect()->rect().min()));
            seen += filled("{0}+{1} ", std::round(corner.x - window.rect()->rect().x),
                           row.rect()->size().x);
        }
        EXPECT_EQ(seen, stretches ? "10+480 10+880 10+230 " : "200+200 200+200 0+200 ");
    }
}

TEST(VariableListView, TakesTheHeightOfEachRow)
{
    class Chat : public Shown<VariableListView> {
        void SetData(ListRow& row, const Any& item) override
        {
            Shown::SetData(row, item);
            row.object().rect()->setHeight(float(item.number<int>()));
        }
    };
    Stage<Chat> stage;
    stage.view.items().replace({100, 300, 50});
    // The heights add up to 1450, so at the end the window begins at 450, exactly where the row of
    // 500 starts.
    for (int height : {500, 400, 100}) {
        stage.view.items().add(height);
        stage.view.scrollToEnd();
    }
    EXPECT_EQ(stage.content.rect()->size().y, 1450);
    EXPECT_EQ(stage.seen(), "500..100 ");
    EXPECT_EQ(stage.view.row(4)->object().rect()->size().y, 400);
    // Called from the first row of the next replacement, so the heights measured for the old items
    // must not count: 70 + 80 remain of 400.
    stage.view.reaction = [&] {
        stage.view.items().replace({70, 80});
        stage.view.scrollToEnd();
    };
    stage.view.items().replace({100, 100, 100, 100});
    EXPECT_EQ(stage.content.rect()->size().y, 150) << "changed while it was measured";
}

namespace Lists {

// The smallest adapter that shows strings. The store reports changes to the adapter it was given,
// which asks for holders and has them filled by itemIndex; the cast holds because
// CreateViewsHolder makes nothing but Holder.
class Pages : public ScrollAdapter {
public:
    using ScrollAdapter::scrollView_, ScrollAdapter::rowTemplate_, ScrollAdapter::content;

    struct Holder : RowHolder {
        void CollectViews() override { text = root->get<Text>(); }
        Text* text = nullptr;
    };
    std::unique_ptr<RowHolder> CreateViewsHolder(int32_t) override
    {
        return std::make_unique<Holder>();
    }
    void UpdateViewsHolder(RowHolder& holder) override
    {
        static_cast<Holder&>(holder).text->setText(store[holder.itemIndex]);
    }
    ItemStore<std::string> store{*this};
};

} // namespace Lists

TEST(ScrollAdapter, BringsTheNearestRowToTheMiddle)
{
    Stage<Pages> stage;
    auto& view = stage.view;
    view.store.resetItems({"a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m"});
    auto textOf = [&](int index) {
        auto holder = static_cast<Pages::Holder*>(view.holder(index));
        return holder ? holder->text->text() : "none";
    };
    EXPECT_EQ(textOf(2), "c");
    EXPECT_EQ(textOf(11), "none");
    view.store.insertItems(1, {"new"});
    EXPECT_EQ(textOf(2), "b");
    view.store.removeItems(0, 2);
    EXPECT_EQ(textOf(0), "b");

    view.snapping = true;
    int ended = 0;
    view.onSnapEnded.add([&] { ++ended; });
    // The middle of the window is now at 630. Row 6 has its middle at 650 and is nearest, so the
    // content moves on by 20 to 150.
    stage.scroll.setContentPosition({0, 130});
    stage.test.engine.frames(20);
    EXPECT_EQ(ended, 1);
    EXPECT_NEAR(stage.content.rect()->anchoredPosition().y, 150, 0.1);
    EXPECT_EQ(view.nearestRow(0.5f), 6);
    // The jump does not report its end at once but in one of the next frames.
    view.jumpTo(0);
    EXPECT_EQ(ended, 1);
    stage.test.engine.frames(2);
    EXPECT_EQ(ended, 2);
    view.store.resetItems({});
    EXPECT_EQ(view.nearestRow(0.5f), -1);
}

TEST(ScrollAdapter, AShortSwipeLeadsToTheNextRow)
{
    Stage<Pages> stage;
    auto& view = stage.view;
    view.snapping = true;
    view.store.resetItems(std::vector<std::string>(40, "row")); // 100 high
    struct {
        const char* what;
        float way, then; // from row 20
    } cases[] = {{"up", 30, 1}, {"down", -30, -1}, {"hardly", 15, 0}, {"far", 130, 2}};
    for (auto& [what, way, then] : cases) {
        view.jumpTo(20);
        // Read before the frames in which the nearest row is brought to the middle. That may shift
        // the content by half a row, hence the tolerance of 51 below.
        float start = stage.content.rect()->anchoredPosition().y;
        stage.test.engine.frames(2);
        EXPECT_FALSE(view.isMoving());
        // The first 20 units only start the drag, and "way" is what the content follows. A way of
        // -20 would make "moved" 0 and press a second time. Without the rest at the end, the speed
        // of the finger would count as well.
        for (float moved : {0.0f, 20.0f, 20 + way, 20 + way}) // rests for a frame
            moved == 0 ? stage.test.press({100, 500}) : stage.test.move({100, 500 + moved});
        stage.test.lift({100, 520 + way});
        EXPECT_TRUE(view.isMoving());
        stage.test.engine.frames(20);
        EXPECT_FALSE(view.isMoving());
        EXPECT_NEAR(stage.content.rect()->anchoredPosition().y - start, then * 100, 51) << what;
    }
}

TEST(ComboboxView, OpensItsListElsewhereAndShowsTheChoice)
{
    class Combobox : public ComboboxView {
    public:
        using ComboboxView::list_, ComboboxView::current_;
        void SetData(ListRow& row, const Any& item) override
        {
            row.object().get<Text>()->setText(item.text());
        }
    };
    Stage<Shown<ListView>> stage;
    auto& button = stage.test.addText("button", {600, 0, 100, 50});
    auto& top = stage.test.add("top", {0, 0, 750, 1334});
    auto& box = button.object().add<Combobox>();
    box.list_ = &stage.view;
    // The row of the current choice sits on the button itself, so SetData writes into the button's
    // own text.
    box.current_ = &button.object().add<ListRow>();
    box.listCanvas = &top;
    // No frame runs in this test after the box is added, so it is started by hand, once its fields
    // are set.
    box.startView();
    stage.fill(5);
    EXPECT_FALSE(stage.window.object().activeSelf());
    box.ShowList();
    EXPECT_TRUE(stage.window.object().activeInHierarchy());
    EXPECT_EQ(stage.window.object().parent(), &top);
    stage.view.select(3);
    EXPECT_FALSE(box.isOpen());
    EXPECT_EQ(stage.window.object().parent(), &stage.test.canvas.object());
    EXPECT_EQ(button.text(), "3");
}

TEST(ListView, ShowsEachRowAsItIsWhenItComesIntoSight)
{
    Stage<Shown<ListView>> stage;
    stage.window.object().add<RectMask>();
    stage.view.spacing_ = {0, 60}; // a row is in use until the gap behind it has left, too
    stage.fill(1000);
    for (float y = 0; y < 20000; y += 40) {
        stage.scroll.setContentPosition({0, y});
        stage.test.engine.frames(1);
        for (auto row : stage.view.rows()) {
            auto& text = *row->get<Text>();
            // A letter is a quad of four vertices. The texts are digits, so their size in bytes is
            // the number of letters.
            size_t letters = text.renderer().mesh().vertexCount() / 4;
            EXPECT_TRUE(!row->object().activeSelf() || text.isCulled() ||
                        letters == text.text().size())
                << text.text();
        }
    }
}

TEST(ListView, ADragGoesOnFromWhereTheContentWasPut)
{
    Stage<Shown<ListView>> stage;
    auto position = [&] { return stage.content.rect()->anchoredPosition().y; };
    stage.fill(100);
    stage.scroll.setContentPosition({0, 5000});
    stage.test.press({100, 500});
    // This move only starts the drag; the next one, by 10, is the first that the content follows.
    stage.test.move({100, 520});
    stage.test.move({100, 530});
    EXPECT_NEAR(position(), 5010, 1);
    stage.fill(12); // shrinks under the finger
    // Twelve rows are 1200 high, which leaves 200 to scroll in a window of 1000.
    EXPECT_EQ(position(), 200);
    stage.test.move({100, 525});
    EXPECT_NEAR(position(), 195, 1);
    stage.fill(100);
    stage.view.scrollToEnd(); // as a chat does for a new message
    // The end is at 9000, and the finger goes from 525 to 515, which takes 10 off. It then rests,
    // so any speed left at the lift could only come from the jump.
    for (float y : {520, 515, 515, 515, 515})
        stage.test.move({100, y});
    EXPECT_NEAR(position(), 8990, 1);
    stage.test.lift({100, 515});
    stage.test.engine.frames(30);
    EXPECT_NEAR(position(), 8990, 20) << "the jump is no speed";
}
