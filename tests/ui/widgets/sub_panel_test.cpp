/*
 * Checks when a SubPanel is told to show and hide, and how a list adapter places such panels in
 * its rows. Page logs its callbacks and a global event to the shared string heard, and after()
 * returns what a single step added to it. Pages are given Init before they are shown or handed to
 * the list. The list then moves the pages into the rows in sight and shows them there.
 */
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "ui/panels/sub_panel.h"

#include <gtest/gtest.h>

using namespace TQ;
using namespace TQ::UI;

namespace SubPanels {

std::string heard;

class Page : public SubPanel {
public:
    void OnInit() override { heard += "init "; }
    void OnShow(const Any& args) override
    {
        heard += filled("+{0}{1} ", object().name(), args.isNone() ? "" : args.text());
        // Subscribes on every show without ever unsubscribing, so the panel itself has to end the
        // subscription when it hides.
        Event.Subscribe(EventID::PlayerLevelChange, [] { heard += "level "; });
        // Thrown after the log entry and the subscription, so a failing page has already done part
        // of its work.
        if (fails)
            throw std::runtime_error("no such page");
    }
    void OnHide() override { heard += filled("-{0} ", object().name()); }
    bool fails = false;

    REFLECT_DERIVED(Page, SubPanel)
};

static std::string after(const std::function<void()>& step)
{
    heard.clear();
    step();
    return heard;
}

} // namespace SubPanels

using namespace SubPanels;

TEST(SubPanel, HearsEventsWhileItIsShown)
{
    TestEngine engine;
    auto& page = SceneObject::create("A").add<Page>();
    auto level = [] { EventSet::Global().fireEvent(EventID::PlayerLevelChange); };
    EXPECT_EQ(after([&] { page.Init(); }), "init ");
    EXPECT_FALSE(page.object().activeSelf());
    EXPECT_EQ(after([&] { page.Hide(); }), "");
    // A page that is already shown ignores a second Show: the 8 is not heard, and the event
    // arrives once, not twice.
    EXPECT_EQ(after([&] { page.Show(7), page.Show(8), level(); }), "+A7 level ");
    EXPECT_EQ(after([&] { page.Hide(), level(); }), "-A ");
    page.fails = true;
    expectError("no such page");
    // Show catches the exception and logs it. The page still counts as shown and keeps hearing
    // events.
    EXPECT_EQ(after([&] { page.Show(), level(); }), "+A level ");
    EXPECT_TRUE(page.isShow());
}

TEST(SubPanelList, ShowsAPageInEachRowThatIsSeen)
{
    TestScreen test;
    auto& scroll = test.add<ScrollView>("scroll", {0, 0, 500, 1000});
    SceneObject& content = test.add("content", {0, 0, 500, 1000}, &scroll.object());
    content.rect()->place({0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0});
    scroll.setContent(&content);
    // At 600 units a row, the window of 1000 reaches into two rows, so A and B are shown and the
    // others wait.
    test.add("row", {0, 0, 500, 600}, &content);
    auto& list = scroll.object().add<SubPanelListAdapter>();
    list.Init();
    std::vector<Ref<SubPanel>> pages;
    for (const char* name : {"A", "B", "C", "D"})
        pages.push_back(&test.add<Page>(name, {0, 0, 500, 600}));
    for (auto& page : pages)
        page->Init();

    EXPECT_EQ(after([&] { list.SetItems(pages); }), "+A +B ");
    EXPECT_EQ(pages[1]->object().parent(), list.holder(1)->root.get());
    list.scrollToEnd();
    // After a swap each page belongs in the row the other one is leaving. A row that gives up its
    // old page late must not hide it where it has just been shown.
    for (int i = 0; i < 2; ++i) { // rows change their pages in any order
        EXPECT_TRUE(pages[2]->isShow() && pages[2]->object().activeInHierarchy());
        EXPECT_TRUE(pages[3]->isShow() && pages[3]->object().activeInHierarchy());
        std::swap(pages[2], pages[3]);
        list.SetItems(pages);
    }
    EXPECT_FALSE(pages[0]->object().activeInHierarchy());
    list.AddItemsAt(0, {pages[0]});
    // Page A was just put in front of the four others, so the list holds five, and four go from
    // index 1 on.
    list.RemoveItemsFrom(1, 4);
    EXPECT_EQ(list.Data.count(), 1);

    // The new items arrive late: after ten frames there is still one, after twenty there are 1 + 2
    // = 3.
    list.RetrieveDataAndUpdate(2);
    test.engine.frames(10);
    EXPECT_EQ(list.Data.count(), 1);
    test.engine.frames(10);
    EXPECT_EQ(list.Data.count(), 3);
    list.SetItems({});
    EXPECT_EQ(list.holder(0), nullptr);
}
