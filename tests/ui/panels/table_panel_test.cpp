/*
 * Drives a panel with three pages through clicks and calls, and compares the log of its hooks, the
 * active pages and the selected tabs with fixed strings. The page and panel classes append to the
 * shared Noted::heard; TableClient builds their JSON, runs a step and joins the log with the state
 * of each page. Page b needs three frames for its slow steps while a and c need none, so a step
 * can leave b before it is done.
 */
#include "ui/panels/table_panel.h"

#include "log_guard.h"
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

/// Notes its steps; preparing and showing may take some frames.
struct HeardTablePage : TablePage {
    int32_t syncFrames = 0;

    void note(const std::string& what) const { Noted::heard += object().name() + what + " "; }
    Routine wait(std::string what)
    {
        for (int32_t i = 0; i < syncFrames; ++i)
            co_await nextFrame;
        // A page without waiting frames notes nothing here, so a and c leave no ".inited" or
        // ".filled" in the log.
        if (syncFrames)
            note(what);
    }
    Routine OnInit() override { return wait(".inited"); }
    void OnShow(const Any& args) override { note(".show:" + args.text()); }
    Routine OnShowSync(Any) override { return wait(".filled"); }
    void OnHide() override { note(".hide"); }

    REFLECT_DERIVED(HeardTablePage, TablePage, syncFrames)
};

struct HeardTablePanel : TablePanel {
    bool refuses = false;

    bool OnPreChange(TablePage&) override { return !refuses; }
    void OnShowPage(TablePage& page) override { Noted::heard += "to:" + page.pageType() + " "; }

    REFLECT_DERIVED(HeardTablePanel, TablePanel)
};

struct TableClient : PanelClient {
    TableClient() : PanelClient({{"Debug", text()}}) {}

    // Static because it runs while the base class is still waiting for its argument. It also
    // registers the two types, which has to happen before the JSON that names them is used.
    static std::string text()
    {
        registerTypes({&typeOf<HeardTablePage>(), &typeOf<HeardTablePanel>()});
        std::string children;
        for (std::string name : {"a", "b", "c"})
            children += "\"" + name + R"(": {"HeardTablePage": {"syncFrames": )" +
                        (name == "b" ? "3" : "0") + R"(, "stateRoot": "tab )" + name +
                        R"("}}, "tab )" + name + R"(": {"Button": {}, "TQ.UI.State.StateRoot": {
                            "uButton": "tab )" +
                        name + R"(", "States": [{}, {}]}}, )";
        // Drops the comma and the blank after the last child, which JSON does not allow.
        children.resize(children.size() - 2);
        return R"({"Canvas": {}, "HeardTablePanel": {"PageList": [{"page": "a"}, null, {"page": "b"}, {"page": "c"}]},
                   "children": {)" +
               children + "}}";
    }

    HeardTablePanel& table() { return static_cast<HeardTablePanel&>(panel("Debug")); }
    void click(const std::string& tab)
    {
        panel("Debug").object().find("tab " + tab)->get<Button>()->click();
    }
    /// What was heard, then the pages that are active and the tabs that are selected.
    std::string after(const std::function<void()>& step, int count = 0)
    {
        // The frames pass inside the recorded step, so what a slow page notes later still belongs
        // to the result.
        std::string heard = PanelClient::after([&] {
            step();
            frames(count);
        });
        std::string shown, tabs;
        for (auto& record : table().PageList) {
            auto page = record.Get();
            shown += page->object().activeSelf() ? page->object().name() : "";
            tabs += page->IsVisible() ? page->object().name() : "";
        }
        return heard + "| " + shown + " " + tabs;
    }
};

} // namespace

TEST(TablePanel, ShowsOnePageAtATime)
{
    TableClient test;
    expectError("HeardTablePanel Type Page index:1 Null!");
    EXPECT_EQ(test.after([&] { test.show("Debug", 7); }),
              "b.inited a.hide b.hide c.hide Debug.Open |  ");
    auto& panel = test.table();
    // Each row starts from the page that the row before it has left. Four frames outlast b's
    // three, so "b.filled" is heard unless another page takes over first, as in the row that goes
    // a, b, a. The refusal stays set to the end, yet later rows still hide and show pages, since
    // they do not come from a tab.
    struct {
        const char* what;
        std::function<void()> step;
        int frames;
        const char* result;
    } cases[] = {
        {"a click", [&] { test.click("a"); }, 0, "to:a a.show: | a a"},
        {"the same tab", [&] { test.click("a"); }, 0, "| a a"},
        {"by code", [&] { panel.Show("c", 5); }, 0, "a.hide to:c c.show:5 | c c"},
        {"the same page", [&] { panel.Show("c", 6); }, 0, "to:c | c c"},
        {"a slow one", [&] { test.click("b"); }, 4, "c.hide to:b b.show: b.filled | b b"},
        {"left early", [&] { panel.Show("a", {}), panel.Show("b", {}), panel.Show("a", {}); }, 4,
         "b.hide to:a a.show: a.hide to:b b.show: b.hide to:a a.show: | a a"},
        {"and back", [&] { panel.Show("b", {}); }, 4, "a.hide to:b b.show: b.filled | b b"},
        {"refused", [&] { panel.refuses = true, test.click("a"); }, 0, "| b b"},
        {"hidden", [&] { panel.Hide(false); }, 0, "b.hide Debug.Close |  b"},
        {"shown again", [&] { test.show("Debug"); }, 4,
         "to:b b.show:True to:b Debug.Open b.filled | b b"},
        {"nobody's", [&] { panel.Show("d", {}); }, 0, "b.hide |  "},
    };
    for (auto& [what, step, frames, result] : cases)
        EXPECT_EQ(test.after(step, frames), result) << what;
    // Asking for an unknown page has hidden b but left its name here.
    EXPECT_EQ(panel.CurrentPage, "b");
    // All three pages have this type, and the first in the list is the answer.
    EXPECT_EQ(panel.Get<HeardTablePage>(), panel.Get("a")->Get());
    EXPECT_EQ(panel.Get("d"), nullptr);
}
