/*
 * Puts the list views under random changes, some of them made from inside their own hooks and
 * events, and checks after each step that the rows still match the items. Restless makes the
 * changes and draws them from a seeded generator, so a failing seed can be run again.
 * expectRowsToFollow builds the scene, calls begin before anything else on the view, and then
 * alternates between changing and checking.
 */
#include "engine/ui/list_view.h"
#include "engine/ui/ui_test.h"

#include <gtest/gtest.h>

#include <random>

namespace {

/// A list of numbers that is changed at random, also by its own hooks and events.
template <class Base>
class Restless : public Base {
public:
    void begin(ScrollView& scroll, SceneObject& row, unsigned seed)
    {
        random.seed(seed);
        // The base depends on the template's parameter, so its members are found only through
        // this.
        this->scrollView_ = &scroll;
        this->rowTemplate_ = &row;
        // Seeds 0 to 5 already give each mix of the two switches: multiple is on for odd seeds,
        // keepSelection for those that 3 does not divide.
        this->multiple = seed % 2;
        this->keepSelection = seed % 3;
        this->onSelect.add([this](const ListChoice&) { sometimes(4); });
        this->onDeselect.add([this](const ListChoice&) { sometimes(4); });
        scroll.onValueChanged.add([this](Vector2) { sometimes(20); });
    }
    void OnInstantiate(ListRow&) override { sometimes(6); }
    void SetData(ListRow& row, const Any& item) override
    {
        row.object().template get<Text>()->setText(item.text());
        if (std::is_same_v<Base, VariableListView>)
            row.object().rect()->setHeight(heightOf(item));
        sometimes(12);
    }
    // Gives 20 to 200, for example 80 for item 9, as 9 % 7 = 2. It depends on the number alone, so
    // the test can work out what a row should measure.
    static float heightOf(const Any& item) { return float(20 + item.number<int>() % 7 * 30); }

    void change()
    {
        auto& items = this->items();
        auto some = [&](int most) {
            ItemList::Items all;
            // Runs down to 0 inclusive, so there is at least one item and at most "most". Each
            // number is new, so a row left with an old item cannot match by chance.
            for (int count = below(most); count >= 0; --count)
                all.push_back(++last);
            return all;
        };
        // The index may equal the size, which suits an insertion at the end. Setting and selecting
        // need an item that exists, so for them this case scrolls to the end instead.
        int kind = below(9), index = below(items.size() + 1);
        if (kind == 0)
            items.replace(some(40));
        else if (kind == 1)
            items.insert(index, some(5));
        else if (kind == 2)
            items.remove(index, below(10));
        else if (kind == 3)
            this->scrollView()->setVertical(float(below(100)) / 100);
        else if (kind == 4)
            this->updateItems();
        else if (kind == 5)
            this->object().rect()->setHeight(float(below(900)));
        else if (index == items.size())
            this->scrollToEnd();
        else if (kind == 6)
            items.set(index, ++last);
        else
            kind == 7 ? this->select(index) : this->deselect(index);
    }

private:
    // The end must be above 0, because it divides. A plain remainder gives the same steps for a
    // seed with any standard library, which its distributions do not promise.
    int below(int end) { return int(random() % unsigned(end)); }
    void sometimes(int odds)
    {
        // Goes on in one of "odds" calls, and two levels deep at most. Without the limit a change
        // could set off hooks that change the list again without end.
        if (depth >= 2 || below(odds))
            return;
        ++depth;
        change();
        --depth;
    }
    std::mt19937 random;
    int depth = 0, last = 0;
};

template <class View>
void expectRowsToFollow(unsigned seed)
{
    TestScreen test;
    auto& window = test.addImage("window", {0, 0, 500, 600});
    auto& scroll = window.object().add<ScrollView>();
    auto& content = test.add("content", {0, 0, 500, 1000}, &window.object());
    content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0});
    scroll.setContent(&content);
    auto& row = test.addText("row", {0, 0, 150, 70}, &content).object();
    auto& view = window.object().add<Restless<View>>();
    view.begin(scroll, row, seed);
    for (int step = 0; step < 300; ++step) {
        view.change();
        // Two steps out of three are checked without a frame, so the rows must be right as soon as
        // the change returns.
        if (step % 3 == 0)
            test.engine.frames(1);
        int seen = 0;
        for (int i = 0; i < view.items().size(); ++i) {
            auto shown = view.row(i);
            if (!shown)
                continue;
            ++seen;
            auto& item = view.items()[i];
            ASSERT_EQ(shown->template get<Text>()->text(), item.text()) << seed << ": " << step;
            float height =
                std::is_same_v<View, VariableListView> ? Restless<View>::heightOf(item) : 70;
            ASSERT_NEAR(shown->object().rect()->size().y, height, 0.1) << seed << ": " << step;
        }
        ASSERT_TRUE(seen > 0 || view.items().empty()) << seed << ": " << step;
        for (int index : view.selectedIndices())
            ASSERT_LT(index, view.items().size()) << seed << ": " << step;
    }
}

} // namespace

TEST(Lists, ShowTheirItemsWhateverTheirHooksDo)
{
    // A failed ASSERT leaves only the function it stands in, so the loop has to look for failures
    // itself.
    for (unsigned seed = 0; seed < 20 && !HasFailure(); ++seed) {
        expectRowsToFollow<ListView>(seed);
        expectRowsToFollow<TileView>(seed);
        expectRowsToFollow<VariableListView>(seed);
    }
}
