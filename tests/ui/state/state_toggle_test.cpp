/*
 * Checks how a toggle group keeps one of its tabs selected, how a page group lets its owner decide
 * when a page appears, and how a button shows its title and choice. The scenes are built from
 * templates, so a type must be registered before a template names it. The steps of a table run in
 * order on one scene, each starting from the state the one before left. What happens is noted in a
 * string that is emptied before a step and compared whole afterwards, so order and repetition
 * count as much as content.
 */
#include "ui/state/state_toggle.h"

#include "engine/ui/text.h"
#include "ui/state/state_screen.h"
#include "ui/state/state_tab_page.h"

using namespace TQ::UI;

namespace {

/// Three tabs with a button each that note what happens to them.
struct HeardTabs : StateScreen {
    HeardTabs()
    {
        // This frame runs before the listeners are attached, so whatever it sets off leaves no
        // note.
        frames(1);
        for (int i = 0; i < 3; ++i) {
            auto tab = object.children()[size_t(i)];
            buttons.push_back(tab->get<Button>());
            // The index is copied because the listener outlives the loop. It is noted both when a
            // tab is chosen and when it is left.
            tab->get<StateRoot>()->onStateChange.add([=, this] { heard += filled("{0} ", i); });
        }
        toggle.OnSelectChange = [this](auto&, int32_t i) { heard += filled("selected:{0} ", i); };
    }
    // Appends the index the toggle reports after the step: "2 0 selected:0 -> 0" means that tab 2
    // was left, tab 0 entered, the choice announced, and 0 is now selected.
    std::string after(const std::function<void()>& step)
    {
        heard.clear();
        step();
        return heard + "-> " + std::to_string(toggle.Select());
    }

    static std::string tab(const std::string& name)
    {
        return "\"" + name + R"(": {"Button": {}, "TQ.UI.State.StateRoot":
            {"uButton": ")" +
               name + R"(", "isSetStart": false, "States": [{}, {}]}})";
    }

    std::string heard;
    // Members are initialised in the order of their declaration: the scene must exist before the
    // toggle is looked up in it, and the notes before anything writes to them.
    SceneObject& object = show(R"({"TQ.UI.State.StateToggle": {"includeChilder": true,
                                   "startSelect": 1},
                                   "children": {)" +
                               tab("a") + "," + tab("b") + "," + tab("c") + "}}");
    StateToggle& toggle = *object.get<StateToggle>();
    std::vector<Button*> buttons;
};

} // namespace

TEST(StateToggle, KeepsOneMemberSelected)
{
    HeardTabs test;
    auto& toggle = test.toggle;
    EXPECT_EQ(toggle.SelectObj(), toggle.list[1]);
    // Tab 1 is selected at the start. Choosing the selected tab again is silent, by click or by
    // code. Both -1 and the index 3, which is past the end, leave the current tab without
    // announcing a choice.
    struct {
        const char* what;
        std::function<void()> step;
        const char* heard;
    } cases[] = {
        {"a click", [&] { test.buttons[2]->click(); }, "1 2 selected:2 -> 2"},
        {"once more", [&] { test.buttons[2]->click(); }, "-> 2"},
        {"by code", [&] { toggle.Select(2); }, "-> 2"},
        {"another", [&] { toggle.SelectObj(toggle.list[0].get()); }, "2 0 selected:0 -> 0"},
        {"none", [&] { toggle.Select(-1); }, "0 -> -1"},
        {"bound again", [&] { toggle.Init(), test.buttons[0]->click(); }, "0 selected:0 -> 0"},
        {"nobody's", [&] { toggle.Select(3); }, "0 -> -1"},
    };
    for (auto& [what, step, heard] : cases)
        EXPECT_EQ(test.after(step), heard) << what;
    // A refused choice changes no state. It also shows that the second Init did not bind the
    // clicks twice: a repeated choice would go unnoticed, but a repeated question would write
    // "asked " again.
    toggle.OnPreChange = [&](auto&, int32_t index) {
        test.heard += "asked ";
        return index != 1;
    };
    EXPECT_EQ(test.after([&] { test.buttons[1]->click(); }), "asked -> -1") << "once";
    toggle.OnPreChange = nullptr;
    // The destroyed member keeps its place in the list, so the last tab is still number 2.
    toggle.list[0]->object().destroy();
    EXPECT_EQ(test.after([&] { test.buttons[2]->click(); }), "2 selected:2 -> 2");
}

TEST(StateToggle, EndsWithItsOwner)
{
    HeardTabs test;
    {
        StateToggleInfo group;
        group.list = test.toggle.list;
        group.OnSelectChange = [&](auto&, int32_t) { test.heard += "group "; };
        group.Init();
        // With its list empty the toggle no longer answers clicks and reports -1. The group alone
        // handles the next one, and it still leaves tab 1, which the toggle had chosen.
        test.toggle.list.clear();
        EXPECT_EQ(test.after([&] { test.buttons[0]->click(); }), "1 0 group -> -1");
    }
    // The group has gone out of scope and its click listeners with it, so nothing changes any
    // more.
    EXPECT_EQ(test.after([&] { test.buttons[2]->click(); }), "-> -1");
}

namespace {

struct HeardPage : State::StatePageBase {
    void OnInit() override { note("init"); }
    void OnShow(const Any& args) override { note("show:" + args.text()); }
    void OnUpdate(const Any& args) override { note("update:" + args.text()); }
    void OnHide() override { note("hide"); }
    void note(const std::string& what) { heard += object().name() + "." + what + " "; }

    // Shared by both pages, hence the object's name in front of each note and the clearing before
    // each step.
    static inline std::string heard;
    REFLECT_DERIVED(HeardPage, StatePageBase)
};

} // namespace

TEST(StateTabPages, TheOwnerDecidesWhatIsShown)
{
    StateScreen test;
    registerTypes({&typeOf<HeardPage>()});
    auto tab = [](const std::string& name) {
        return "\"" + name + R"(": {"Button": {}, "TQ.UI.State.StateRoot": {"States": [{}, {}]},
            "HeardPage": {}, "TQ.UI.State.StateTabPage":
            {"btn": ")" +
               name + R"(", "stateSelected": ")" + name + R"(", "page": ")" + name + "\"}}";
    };
    auto& object = test.show(R"({"TQ.UI.State.StateTabPageGroup": {"pages": ["a", "b"]},
                                 "children": {)" +
                             tab("a") + "," + tab("b") + "}}");
    auto& group = *object.get<State::StateTabPageGroup>();
    auto second = object.find("b")->get<Button>();
    State::StateTabPageGroup::SelectOperation later;
    struct {
        const char* what;
        std::function<void()> step;
        const char* heard;
        int32_t selected;
    } cases[] = {
        {"init", [&] { group.OnInit(); }, "a.init b.init ", -1},
        {"nobody decides", [&] { second->click(); }, "a.hide ", -1},
        {"at once",
         [&] {
             group.onSelectPage = [](int32_t, auto select) { select(5); };
             second->click();
         },
         "a.hide b.show:5 ", 1},
        {"later",
         [&] {
             // Keeps the callback instead of calling it. The old page is hidden and SelectedIndex
             // moves at once, but page a appears only when a later step calls what was kept.
             group.onSelectPage = [&](int32_t, auto select) { later = select; };
             group.SelectPage(0);
         },
         "b.hide ", 0},
        {"now", [&] { later("x"); }, "a.show:x ", 0},
        {"update", [&] { group.UpdatePage(1, 2), group.UpdatePage(2, 2), group.UpdatePage(-1, 2); },
         "b.update:2 ", 0},
        {"too many", [&] { group.SelectPage(2); }, "", 0},
        {"none", [&] { group.SelectPage(-1); }, "a.hide b.hide ", 0},
    };
    // Without an owner's answer a click hides page a and selects nothing. UpdatePage reaches page
    // 1 while 0 is selected, and indices outside the list are ignored. SelectPage(-1) hides both
    // pages yet leaves SelectedIndex as it was.
    for (auto& [what, step, heard, selected] : cases) {
        HeardPage::heard.clear();
        step();
        EXPECT_EQ(HeardPage::heard, heard) << what;
        EXPECT_EQ(group.SelectedIndex, selected) << what;
    }
}

TEST(StateButton, ShowsItsTitleAndItsChoice)
{
    StateScreen test;
    auto& object = test.show(R"({
        "Text": {}, "TQ.UI.State.StateRoot": {"States": [{}, {}]},
        "TQ.UI.StateButton": {"title": "Go", "titleTxt": "", "stateRoot": ""}})");
    test.frames(1);
    EXPECT_EQ(object.get<Text>()->text(), "Go");
    object.get<StateButton>()->Selected();
    EXPECT_EQ(object.get<StateRoot>()->CurrentState(), 1);
    object.get<StateButton>()->DeSelected();
    EXPECT_EQ(object.get<StateRoot>()->CurrentState(), 0);
}
