/*
 * Follows single panels through opening, closing and destruction, and checks the order of their
 * hooks, their state and what they hold on to. Most tests show a panel from JSON whose Noted
 * component writes its steps to a log, and compare what PanelClient::after returns with a fixed
 * string. Others break a step, by failsIn or by filling a hotfix slot with a function that throws,
 * and demand that the panel still ends up open, closed or gone. Clips advance with the frame times
 * that the tests pass, so positions and states can be checked midway.
 */
#include "config/lang.h"
#include "engine/ui/control.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;
using PanelState = UIPanelBase::State;

namespace {

// Two waiting frames for each slow step leave room to interrupt a show while it is being filled.
const std::string slow = R"({"TQ.UI.Noted": {"syncFrames": 2}})";
// One of the two prompts sits on an inactive object, which must be found as well.
const std::string withDots = R"({"TQ.UI.Noted": {}, "children": {
    "Dot": {"TQ.RedPrompt": {"type": "YouJian"}},
    "Off": {"active": false, "TQ.RedPrompt": {"type": "YouJian"}}}})";
const std::string withButtons = R"({"TQ.UI.Noted": {"closeUbutton": "Close", "backUbutton": "Back"},
    "children": {"Close": {"Button": {}}, "Back": {"Button": {}}}})";

/// "open" and "close" move the panel's child for 0.3 seconds.
const std::map<std::string, std::string> animated = {
    {"A", R"({"TQ.UI.Noted": {}, "Animator": {"controller": "Assets/Tovu/panel.controller"},
              "children": {"Window": {}}})"},
    {"panel.controller", R"({"states": [{"name": "open", "clip": "Assets/Tovu/open.anim"},
                                        {"name": "close", "clip": "Assets/Tovu/close.anim"}]})"},
    {"open.anim", R"({"length": 0.3, "tracks": [{"node": "Window", "target": "position", "keys": [
        {"time": 0, "value": [0, 0, 0]}, {"time": 0.3, "value": [30, 0, 0]}]}]})"},
    {"close.anim", R"({"length": 0.3, "tracks": [{"node": "Window", "target": "position", "keys": [
        {"time": 0, "value": [60, 0, 0]}, {"time": 0.3, "value": [90, 0, 0]}]}]})"}};

} // namespace

// The two clips use ranges that do not meet, 0 to 30 and 60 to 90, so the window's position tells
// which clip runs and how far it is: 20 is two thirds of opening, 70 one third of closing.
TEST(Panel, OpensAndClosesWithItsClips)
{
    PanelClient client(animated);
    auto& ui = client.ui();
    ui.ShowPanel("A");
    client.until([&] { return ui.GetByType("A"); });
    auto& panel = client.panel("A");
    auto window = [&] { return std::lround(panel.object().find("Window")->localPosition().x); };
    EXPECT_EQ(panel.state, PanelState::ShowAnim);
    EXPECT_EQ(window(), 0);
    client.frames(2, 0.1);
    EXPECT_EQ(window(), 20);
    // Only 0.1 seconds were left, so this longer frame ends the clip. The position stops at 30,
    // and Open follows only after the clip.
    EXPECT_EQ(client.after([&] { client.frames(1, 0.2); }), "A.opened A.Open ");
    EXPECT_EQ(window(), 30);

    EXPECT_EQ(client.after([&] { ui.HidePanel("A"); }), "");
    EXPECT_EQ(panel.state, PanelState::Hiding);
    client.frames(1, 0.1);
    EXPECT_EQ(client.after([&] { ui.HidePanel("A"); }), "") << "it is closing already";
    EXPECT_EQ(window(), 70);
    // Until here nothing was heard of the hiding: its hooks wait for the end of the clip, and the
    // second call to HidePanel has not started it again.
    EXPECT_EQ(client.after([&] { client.frames(2, 0.1); }), "A.closed A.hide A.Close ");
    EXPECT_EQ(panel.state, PanelState::Hide);

    // Without animation the panel takes the last pose of the opening clip at once, so it does not
    // stay where closing has left it.
    EXPECT_EQ(client.after([&] { ui.ShowPanel("A", {}, false); }), "A.show A.Open ");
    EXPECT_EQ(window(), 30);
}

// A call that comes during a clip does not wait for it: showing the panel while it closes
// completes the hide first, with all its hooks, before the new show begins.
TEST(Panel, AnInterruptedClipEnds)
{
    PanelClient client(animated);
    auto& ui = client.ui();
    client.show("A");
    EXPECT_EQ(client.after([&] {
        ui.HidePanel("A");
        client.frames(1, 0.1);
        ui.ShowPanel("A", 1);
        client.frames(5, 0.1);
    }),
              "A.closed A.hide A.Close A.show1 A.Open ");
    ui.HidePanel("A", false);
    // Here the opening is interrupted. The panel never got as far as Open, so its hide has no
    // "closed". Both shows note "opened", but only the last one goes on to Open.
    EXPECT_EQ(client.after([&] {
        ui.ShowPanel("A", 2);
        client.frames(1, 0.1);
        ui.HidePanel("A"); // only a panel that has opened closes with a clip
        ui.HidePanel("A", false);
        ui.ShowPanel("A", 3);
        client.frames(5, 0.1);
    }),
              "A.show2 A.hide A.Close A.show3 A.opened A.opened A.Open ");
}

// The first show is still filling when the second begins. Both finish the step they are in, hence
// "filled" twice, but the overtaken one must stop there, or Open would be announced twice.
TEST(Panel, AShowThatWasOvertakenStops)
{
    PanelClient client({{"A", slow}});
    auto& ui = client.ui();
    client.show("A");
    ui.HidePanel("A", false);
    // One frame is less than the two that filling takes, so the hide falls in the middle of it.
    EXPECT_EQ(client.after([&] {
        ui.ShowPanel("A", 1);
        client.frames(1);
        ui.HidePanel("A", false);
        ui.ShowPanel("A", 2);
        client.frames(5);
    }),
              "A.show1 A.hide A.Close A.show2 A.filled A.filled A.Open ");
}

TEST(Panel, LivesWithTheFailuresOfItsClass)
{
    // One round for each hook that can throw, with a new client each time. One waiting frame makes
    // sure that the slow hooks have something to do.
    for (std::string step : {"init", "inited", "show", "filled", "closed", "hide"}) {
        PanelClient client(
            {{"A", R"({"TQ.UI.Noted": {"syncFrames": 1, "failsIn": ")" + step + R"("}})"}});
        expectError(step + " failed");
        allowError("Init Error!");
        allowError("panel:A error!");
        client.show("A");
        // Only the end of the log is compared, as the hooks heard before it depend on the step
        // that failed.
        EXPECT_TRUE(client.after([&] { client.ui().HidePanel("A", false); }).ends_with("A.Close "));
        EXPECT_FALSE(client.panel("A").object().activeSelf()) << "the player gets rid of it";
        EXPECT_EQ(client.panel("A").state, PanelState::Hide);
    }
}

namespace {

/// A method that a script has replaced by a mistake.
struct Mistake {
    // The slot is used without a check, so owner and method must name one that exists.
    Mistake(const char* owner, std::string_view method)
        : slot(hotfix::find(owner, "__Hotfix_" + std::string(method)))
    {
        slot->fill([](std::span<Any>) -> Any { throw std::runtime_error("a mistake"); });
    }
    // Slots are found by name and shared by all panels, so a mistake left in place would break the
    // tests that follow.
    ~Mistake() { slot->clear(); }

    hotfix::Slot* slot;
};

} // namespace

// Puts a failure into one step after another. Each is allowed to lose its own work, but the panel
// must still be shown, then hidden and switched off. The clips are there so that the steps for
// animation run too.
TEST(Panel, OpensAndClosesWhateverAScriptHasBroken)
{
    expectError("a mistake");
    struct {
        const char *owner, *method;
    } cases[] = {
        {"TQ.UI.UIPanelBase", "CheckLangFont"},
        {"TQ.UI.UIPanelBase", "OnInitSync"},
        {"TQ.UI.UIPanelBase", "OnInitEnd"},
        {"TQ.UI.UIPanelBase", "MoveToFront"},
        {"TQ.UI.UIPanelBase", "CalculationCameraType"},
        {"TQ.UI.UIPanelBase", "OnShowSync"},
        {"TQ.UI.UIPanelBase", "takeHeader"},
        {"TQ.UI.UIPanelBase", "PlayAnim"},
        {"TQ.UI.UIPanelBase", "passHeaderOn"},
        {"TQ.UI.RedAndModuleMono", "ResetRedPrompt"},
        {"TQ.UI.RedAndModuleMono", "ResetModuleOpen"},
        {"TQ.UI.RedAndModuleMono", "RemoveRedPrompt"},
        {"TQ.UI.PanelAnimator", "OnBeginShow"},
    };
    allowError("panel:A error!");
    for (auto& [owner, method] : cases) {
        PanelClient client(animated);
        // Declared after the client so that it is destroyed first, and the client is taken down
        // with the method working again.
        Mistake mistake(owner, method);
        client.ui().ShowPanel("A");
        // Waits for the result instead of counting frames, because a broken step can change how
        // long opening takes.
        EXPECT_TRUE(client.until([&] { return client.ui().IsShow("A"); })) << method;
        client.ui().HidePanel("A");
        EXPECT_TRUE(client.until([&] { return client.panel("A").state == PanelState::Hide; }))
            << method;
        EXPECT_FALSE(client.panel("A").object().activeSelf()) << method;
    }
}

// If Init itself fails, there is no usable panel: neither the ui nor the scene may keep a trace of
// it, not even an inactive one. Once the mistake is gone, the next show has to build the panel
// from the start.
TEST(Panel, WhoseBeginningFailsIsMadeAnew)
{
    expectError("a mistake");
    PanelClient client({{"A", plain}});
    {
        Mistake mistake("TQ.UI.UIPanelBase", "Init");
        client.ui().ShowPanel("A");
        EXPECT_TRUE(client.until([&] { return !client.ui().IsLoading(); }));
        client.frames(1);
        EXPECT_FALSE(client.ui().GetByType("A"));
        EXPECT_FALSE(Scene::current().findAny<Noted>(true));
    }
    client.show("A");
}

// Destroys the panel's object behind the ui's back at many moments of its life. A has clips and B
// has slow steps, so a coroutine of either kind may be under way when its object disappears.
TEST(Panel, MayGoAtAnyTime)
{
    auto all = animated;
    all["B"] = R"({"TQ.UI.Noted": {"syncFrames": 3}})";
    PanelClient client(all);
    auto& ui = client.ui();
    for (int frames = 0; frames < 12; ++frames)
        for (std::string name : {"A", "B"}) {
            ui.ShowPanel(name);
            // Looks for the component in the scene and not for the panel in the ui, so that the
            // destruction can fall within the preparation.
            client.until([&] { return Scene::current().findAny<Noted>(true); });
            client.frames(frames, 0.05);
            // At 0.05 seconds a frame, the clip of 0.3 seconds takes six. From nine frames on it
            // is over, and the panel is caught while closing instead.
            if (frames > 8)
                ui.HidePanel(name);
            Scene::current().findAny<Noted>(true)->object().destroy();
            client.frames(2);
            EXPECT_FALSE(ui.GetByType(name));
            EXPECT_EQ(ui.PanelCount(), 0);
        }
}

// Switching the object off directly must run the same closing hooks as a call to the ui, and leave
// the panel fit to be shown again.
TEST(Panel, IsHiddenWhenItsObjectIsSwitchedOff)
{
    PanelClient client({{"A", plain}});
    auto& panel = client.show("A");
    auto off = [&] { panel.object().setActive(false); };
    EXPECT_EQ(client.after(off), "A.closed A.hide A.Close ");
    EXPECT_EQ(client.after([&] { client.show("A"); }), "A.show A.Open ");
}

// Each row calls back into the ui from within the hide. The closing hooks must be heard exactly
// once, and a show asked for at that point has to come after them.
TEST(Panel, HidesOnceWhateverItsLastStepDoes)
{
    PanelClient client(animated);
    auto& ui = client.ui();
    const std::string hidden = "A.closed A.hide A.Close ";
    struct {
        const char* what;
        std::function<void()> lastStep;
        std::string heard;
    } cases[] = {
        {"hides all panels", [&] { ui.HideAllPanel(); }, hidden},
        {"hides it slowly", [&] { ui.HidePanel("A"); }, hidden},
        {"shows it again", [&] { ui.ShowPanel("A", 2, false); }, hidden + "A.show2 A.Open "},
        {"destroys it", [&] { ui.DestroyPanel("A"); }, hidden},
    };
    for (auto& [what, lastStep, heard] : cases)
        for (bool isAnimated : {true, false}) {
            client.show("A");
            EXPECT_EQ(client.after([&] {
                // Set only after the panel is shown and just before it hides, so that it falls
                // into this hide.
                Noted::lastStep = lastStep;
                ui.HidePanel("A", isAnimated);
                // Six frames of 0.1 seconds outlast the closing clip of 0.3 and leave time for
                // what the last step has started.
                client.frames(6, 0.1);
            }),
                      heard)
                << what << isAnimated;
        }
}

TEST(Panel, GivesBackWhatItHasAcquired)
{
    PanelClient client({{"A", withDots}});
    auto& panel = client.show("A");
    ASSERT_EQ(panel.RedPrompts.size(), 2u);
    // Packs two facts into one number: the tens count the registered prompts, the ones digit says
    // whether the dot is lit. So 21 is two prompts with the dot on, 1 is none with the dot still
    // on, and 20 is two with the dot off.
    auto dots = [&] {
        return panel.RedPrompts.size() * 10 + panel.object().find("Dot")->activeSelf();
    };
    client.app.redMgr.SetNum(TQ::RedType::YouJian, 1);
    EXPECT_EQ(dots(), 21u);
    int heard = 0, rung = 0;
    panel.Event.Subscribe(TQ::EventID::PlayerLevelChange, [&] { ++heard; });
    panel.Timer.Register(0.1f, 100, [&] { ++rung; });
    client.frames(5, 0.1);
    TQ::EventSet::Global().fireEvent(TQ::EventID::PlayerLevelChange);
    EXPECT_EQ(heard, 1);
    // Sets the count back to zero, so that every ring after the hide would show.
    EXPECT_GT(std::exchange(rung, 0), 0);

    panel.Hide(false);
    client.app.redMgr.SetNum(TQ::RedType::YouJian, 0);
    client.frames(5, 0.1);
    TQ::EventSet::Global().fireEvent(TQ::EventID::PlayerLevelChange);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(rung, 0);
    EXPECT_EQ(dots(), 1u) << "nobody updates it while it is hidden";
    // Showing registers the prompts again and brings the dot up to date with the number that
    // changed meanwhile.
    client.show("A");
    EXPECT_EQ(dots(), 20u);
}

TEST(Panel, ItsButtonsCloseIt)
{
    PanelClient client({{"A", withButtons}});
    auto& panel = client.show("A");
    for (auto button : {&panel.closeUbutton, &panel.backUbutton}) {
        // While holdsOn is set, the click must leave the panel open; the same button closes it as
        // soon as the flag is cleared.
        dynamic_cast<Noted&>(panel).holdsOn = true;
        (*button)->click();
        EXPECT_EQ(panel.state, PanelState::Show);
        dynamic_cast<Noted&>(panel).holdsOn = false;
        (*button)->click();
        EXPECT_EQ(panel.state, PanelState::Hide);
        client.show("A");
    }
    // The loop has shown the panel once more, so the escape key finds it open.
    EXPECT_TRUE(panel.OnEscapeKey());
    EXPECT_EQ(panel.state, PanelState::Hide);
}

TEST(Panel, ItsTextsHaveTheFontOfTheLanguage)
{
    const std::string withTexts = R"({"TQ.UI.Noted": {}, "children": {
        "Title": {"Text": {}}, "Hidden": {"active": false, "children": {"Hint": {"Text": {}}}}}})";
    PanelClient client({{"A", withTexts}});
    // A reference to the font of the current language, which outlives this test. It is set before
    // the panel is shown and reset at the end, so that later tests do not inherit it.
    Ref<Font>& font = Lang::current->defaultFont;
    font = &testFont();
    // Inactive texts count too, such as the hint below the hidden child.
    for (auto text : client.show("A").object().allInChildren<Text>(true))
        EXPECT_EQ(text->font(), font.get()) << text->object().name();
    font = nullptr;
}
