/*
 * Clicks on objects that open or hide panels and compares the calls they make, collected in one
 * string. Screen stands for a panel and records how it is hidden. Where a component goes through
 * UISystem, the test fills the hotfix slots of its methods, so no real panel is loaded, and
 * IdleSystem supplies the instance they are called on.
 */
#include "ui/input/click_areas.h"

#include "app/tables.h"
#include "engine/physics/box_collider_2d.h"
#include "engine/reflection/hotfix.h"
#include "log_guard.h"
#include "ui/input/input_screen.h"
#include "ui/input/open_help_panel.h"
#include "ui/panels/ui_system.h"
#include "ui/types.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

// Shared by all the tests here, so each clears it before its first click.
std::string told;

class Screen final : public UIPanelBase {
public:
    void Hide(bool isPlayAnim) override
    {
        told += isPlayAnim ? "hide " : "hide at once ";
        // OpenPanel decides by this state, so a Hide that left it unchanged would make the next
        // click hide again instead of show.
        state = State::Hide;
    }
    void OnInit() override {}
    void OnShow(const Any&) override {}
    REFLECT_DERIVED(Screen, UIPanelBase)
};

/// Stands in for a method of the panel system.
struct Replaced {
    Replaced(std::string_view method, hotfix::Replacement replacement)
        : slot(hotfix::find("TQ.UI.UISystem", method))
    {
        slot->fill(std::move(replacement));
    }
    ~Replaced() { slot->clear(); }
    hotfix::Slot* slot;
};

} // namespace

// Both press and release must be beside the content. Its edge is at 100, so a click from 95 to 102
// or back touches it at one end and must not hide the panel.
TEST(OnClickHidePanel, CountsClicksBesideTheContentOnly)
{
    InputScreen test;
    auto& object = test.add("panel", {0, 0, 400, 400});
    object.add<BoxCollider2D>();
    object.add<Screen>();
    object.add<OnClickHidePanel>();
    test.addImage("content", {0, 0, 100, 100}, &object);
    test.engine.frames(1);
    // The collider of the panel is gone after the first frame.
    EXPECT_EQ(object.get<BoxCollider2D>(), nullptr);
    struct {
        const char* what;
        Vector2 from, to;
        const char* told;
    } cases[] = {
        {"the content", {50, 50}, {50, 50}, ""},
        {"from the content", {95, 50}, {102, 50}, ""},
        {"to the content", {102, 50}, {95, 50}, ""},
        {"beside it", {200, 200}, {202, 200}, "hide "},
    };
    for (auto& [what, from, to, expected] : cases) {
        told.clear();
        test.swipe({from, to});
        EXPECT_EQ(told, expected) << what;
    }
}

/// The root of the interface, which shows nothing.
struct IdleSystem {
    IdleSystem()
    {
        registerUiTypes();
        // Switched off before the component is added, so that UISystem doesn't start up; the
        // instance is therefore set by hand.
        object.setActive(false);
        UISystem::instance = cast<UISystem>(object.add(*findType("TQ.UI.UISystem")));
    }
    SceneObject& object = SceneObject::create("UIRoot");
};

TEST(OpenPanel, ShowsAPanelAndHidesIt)
{
    InputScreen test;
    IdleSystem system;
    auto& panelObject = SceneObject::create("MailPanel");
    panelObject.setActive(false);
    auto& panel = panelObject.add<Screen>();
    panel.state = UIPanelBase::State::Hide;
    // Get receives the name as its first argument, while ShowPanel has it second, after the object
    // it is called on. An empty Any means that there is no such panel.
    Replaced get("__Hotfix_Get", [&](auto args) {
        return args[0].template to<std::string>() == "MailPanel" ? Any(Ref<UIPanelBase>(&panel))
                                                                 : Any();
    });
    Replaced show("__Hotfix_ShowPanel", [&](auto args) {
        told += "show " + args[1].template to<std::string>() + " ";
        panel.state = UIPanelBase::State::Show;
        return Any();
    });
    auto& open = test.addImage("button", {0, 0, 100, 100}).object().add<OpenPanel>();
    told.clear();
    test.click({50, 50});
    EXPECT_EQ(told, "");
    open.panelName = "MailPanel";
    // The panel starts hidden, so three clicks show, hide and show it.
    for (int i = 0; i < 3; ++i)
        test.click({50, 50});
    EXPECT_EQ(told, "show MailPanel hide show MailPanel ");
    open.panelName = "OtherPanel";
    test.click({50, 50});
    EXPECT_EQ(told, "show MailPanel hide show MailPanel show OtherPanel ");
}

// Id 0 is passed over without a message, 8 is missing from the table and logged, and 7 opens the
// panel with its text. Only one line is therefore told.
TEST(OpenHelpPanel, ShowsATextOfTheTables)
{
    ClientWithTables client;
    client.load({{"DescribeConfigLO", R"([{"id": 7, "content": "每日重置"}])"}});
    IdleSystem system;
    Replaced show("__Hotfix_ShowPanel", [&](auto args) {
        told += args[1].template to<std::string>() + ": " + args[2].text();
        return Any();
    });
    auto& help = SceneObject::create("help").add<OpenHelpPanel>();
    told.clear();
    expectError("DescribeConfigLO 不存在id:8");
    for (int32_t id : {0, 8, 7}) {
        help.configid = id;
        PointerEvent click;
        help.onPointerClick(click);
    }
    EXPECT_EQ(told, "HelpPanel: 每日重置");
}
