/*
 * Checks the panel that covers the screen during a load and the one that counts down to a next
 * step. A load is requested with three callbacks: one told when the screen is covered, one asked
 * whether the load is done, and one told when it is over. The tests flip a flag, let frames pass
 * and compare the noted calls with what is visible. Failing callbacks, bad arguments and a panel
 * that can't be opened must not leave a caller or the screen stuck.
 */
#include "ui/panels/loading_panels.h"

#include "log_guard.h"
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

struct Loading : testing::Test {
    float alpha() { return panel().image->color().a; }
    SceneLoadPanel& panel() { return *UISystem::Get<SceneLoadPanel>(); }
    bool isShown() { return client.ui().IsShow("SceneLoadPanel"); }
    /// Shows it; `name` notes what happens.
    void begin(const std::string& name, const bool& isLoaded)
    {
        SceneLoadPanel::ShowPanel([this, name] { heard += name + " covered "; },
                                  [&isLoaded] { return isLoaded; },
                                  [this, name] { heard += name + " over "; });
        client.until([&] { return isShown(); });
    }

    // The image starts with an alpha of 0, so the panel has to fade in.
    PanelClient client{
        {{"SceneLoadPanel",
          R"({"TQ.UI.SceneLoadPanel": {"image": ""}, "Image": {"color": "#ffffff00"}})"},
         {"WaitNextPanel", R"({"TQ.UI.WaitNextPanel": {"waitTime": ""}, "Text": {}})"}}};
    std::string heard;
};

} // namespace

TEST_F(Loading, CoversTheScreenUntilItIsDone)
{
    bool isLoaded = false;
    begin("a", isLoaded);
    EXPECT_LT(alpha(), 0.3f);
    client.frames(10, 0.05);
    EXPECT_EQ(heard, "a covered ");
    // Start at the opposite ends, so that the first sample replaces both. Over 60 * 0.05 = 3
    // seconds the alpha swings between 0.95 and 1 and never leaves that range.
    float least = 1, most = 0;
    for (int i = 0; i < 60; ++i) {
        client.frames(1, 0.05);
        least = std::min(least, alpha());
        most = std::max(most, alpha());
    }
    EXPECT_EQ(least, 0.95f);
    EXPECT_EQ(most, 1);
    // The panel claims the escape key but doesn't close on it.
    EXPECT_TRUE(panel().OnEscapeKey());
    client.frames(3, 0.5); // slow ones, while it breathes
    EXPECT_TRUE(isShown());

    isLoaded = true;
    // After 0.2 seconds it is partly faded but still shown; after 0.4 seconds it is gone.
    client.frames(4, 0.05);
    EXPECT_LT(alpha(), 0.6f);
    EXPECT_TRUE(isShown());
    client.frames(4, 0.05);
    EXPECT_FALSE(isShown());
    EXPECT_EQ(heard, "a covered a over ");
}

TEST_F(Loading, TwoLoadsAtOnceBothEnd)
{
    bool first = false, second = false;
    begin("a", first);
    client.frames(12, 0.05);
    // The panel already covers the screen, so this load joins the first. Each is told on its own
    // when it is covered and over, while the panel stays until both have ended.
    begin("b", second);
    client.frames(12, 0.05);
    first = true;
    client.frames(12, 0.05);
    EXPECT_EQ(std::exchange(heard, ""), "a covered b covered a over ");
    EXPECT_TRUE(isShown());
    second = true;
    client.frames(12, 0.05);
    EXPECT_EQ(heard, "b over ");
    EXPECT_FALSE(isShown());
}

TEST_F(Loading, AFailureNeverLocksTheScreen)
{
    expectError("it fails");
    // Used for all three callbacks, so each of them throws. A question that fails must not count
    // as "not yet", or the panel would stay for good.
    auto fail = [] { throw std::runtime_error("it fails"); };
    SceneLoadPanel::ShowPanel(
        fail, [&] { return fail(), false; }, fail);
    client.until([&] { return isShown(); });
    client.frames(20, 0.05);
    EXPECT_FALSE(isShown());
}

TEST(LoadingScreen, KeepsNobodyWaitingIfItCannotBeOpened)
{
    expectError("type:SceneLoadPanel not find Compoment!");
    // The template has no SceneLoadPanel component, so opening fails. The callbacks must come all
    // the same, and the second still waits for the load.
    PanelClient client{{{"SceneLoadPanel", R"({"Image": {}})"}}};
    std::string heard;
    bool isLoaded = false;
    SceneLoadPanel::ShowPanel([&] { heard += "covered "; }, [&] { return isLoaded; },
                              [&] { heard += "over"; });
    client.until([&] { return !heard.empty(); });
    client.frames(3);
    EXPECT_EQ(heard, "covered ");
    isLoaded = true;
    client.frames(3);
    EXPECT_EQ(heard, "covered over");
}

TEST_F(Loading, AWrongRequestDoesNotHoldTheOthersBack)
{
    expectError("BadValue");
    // 5 is not a load request. The error it causes must not keep the proper request after it from
    // being served.
    client.show("SceneLoadPanel", 5);
    bool isLoaded = true;
    begin("a", isLoaded);
    client.frames(30, 0.05);
    EXPECT_EQ(heard, "a covered a over ");
    EXPECT_FALSE(isShown());
}

TEST_F(Loading, CountsDownToWhatIsNext)
{
    std::function<void()> next = [this] { heard += "next"; };
    client.ui().ShowPanel("WaitNextPanel", AnyList{3.0f, next}, false);
    client.until([&] { return client.ui().IsShow("WaitNextPanel"); });
    // A reference to the text of the label, so each comparison reads what it shows by then.
    auto& shown = UISystem::Get<WaitNextPanel>()->waitTime->text();
    EXPECT_EQ(shown, "4");
    // The label shows the whole seconds left plus one: 4 at 3.0, 3 after a frame of 0.25 seconds
    // at 2.75, then 2 at 1.75 and 1 at 0.75. The first step therefore takes one frame and the
    // others four.
    for (auto expected : {"3", "2", "1"}) {
        client.frames(expected[0] == '3' ? 1 : 4, 0.25);
        EXPECT_EQ(shown, expected);
    }
    EXPECT_EQ(heard, "");
    client.frames(6, 0.25);
    EXPECT_EQ(heard, "next");
    EXPECT_FALSE(client.ui().IsShow("WaitNextPanel"));

    // Without a function to call, the panel still closes when its time is up.
    client.show("WaitNextPanel", AnyList{0.1f});
    client.frames(4, 0.25);
    EXPECT_FALSE(client.ui().IsShow("WaitNextPanel"));
}
