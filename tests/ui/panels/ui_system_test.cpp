/*
 * Exercises the system that keeps all panels: loading, reuse, hiding in groups, eviction and
 * moving panels out of view. Loading takes frames, so calls made before it ends are only wishes,
 * and several tests check that the latest wish wins. Hidden panels stay in memory and are counted
 * until they are destroyed or evicted, which is why tests look at IsShow and PanelCount
 * separately. MainPanel and GMShowPanel have classes of their own and are exempt from some of the
 * rules.
 */
#include "log_guard.h"
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

static const std::string slower = R"({"TQ.UI.Noted": {"syncFrames": 3}})";

TEST(Panels, AreLoadedOnceAndKeptWhileHidden)
{
    PanelClient client({{"A", plain}});
    auto& ui = client.ui();
    auto load = [&] {
        ui.ShowPanel("A", 1);
        ui.ShowPanel("A", 2); // the load is under way
        client.until([&] { return ui.IsShow("A"); });
    };
    // Two calls during one load make one panel, and only the arguments of the later call arrive.
    // While it is open, another call only refreshes it.
    EXPECT_EQ(client.after(load), "A.init A.show2 A.Open ");
    EXPECT_EQ(client.after([&] { ui.ShowPanel("A", 3); }), "A.refresh3 ");
    EXPECT_EQ(client.after([&] { ui.HidePanel("A"); }), "A.closed A.hide A.Close ");
    EXPECT_EQ(ui.PanelCount(), 1);
    EXPECT_FALSE(client.panel("A").object().activeSelf());
    EXPECT_EQ(client.after([&] { ui.ShowPanel("A"); }), "A.show A.Open ");
    // The first call destroys the hidden panel, and the second says that there is nothing left to
    // destroy.
    EXPECT_TRUE(ui.DestroyPanel("A"));
    EXPECT_FALSE(ui.DestroyPanel("A"));
    // The new one must outlive the last hooks of the old one.
    client.show("A");
    client.frames(2);
    EXPECT_TRUE(ui.IsShow("A"));
}

TEST(Panels, AHideDuringTheLoadHolds)
{
    PanelClient client({{"A", slower}});
    auto& ui = client.ui();
    // The hide comes before the panel exists. It must still be prepared and kept, but without
    // being shown, so the log ends with "inited".
    auto hide = [&] {
        ui.ShowPanel("A");
        ui.HidePanel("A");
        client.until([&] { return ui.GetByType("A"); });
    };
    EXPECT_EQ(client.after(hide), "A.init A.inited ");
    EXPECT_FALSE(client.panel("A").object().activeSelf());
    ui.DestroyPanel("A");
    // Goes back and forth while the new panel is loading. The last call decides, along with its
    // argument 5.
    auto regret = [&] {
        hide();
        ui.DestroyPanel("A");
        ui.ShowPanel("A");
        ui.HidePanel("A");
        ui.ShowPanel("A", 5);
        client.until([&] { return ui.IsShow("A"); });
    };
    EXPECT_TRUE(client.after(regret).ends_with("A.show5 A.filled A.Open "));
}

// Two ways to fail: Late is in no bundle, and NoPanel is an object without a panel component.
// Neither may hold up the loading of A or be counted.
TEST(Panels, WhatCannotBeLoadedMayBeTriedAgain)
{
    PanelClient client({{"NoPanel", "{}"}, {"A", plain}});
    expectError("Resources not found panel name is:Late");
    expectError("type:NoPanel not find Compoment!");
    expectError("asset:Late.object not find!"); // says the loader
    client.ui().ShowPanel("Late");
    client.ui().ShowPanel("NoPanel");
    client.show("A");
    client.frames(3);
    EXPECT_FALSE(Scene::current().find("NoPanel")) << "nothing of it stays on the screen";
    EXPECT_EQ(client.ui().PanelCount(), 1);

    // Now the missing asset arrives. The earlier failure must not be remembered, or this show
    // would never come.
    client.addBundle("late", {{"Assets/Tovu/Late.object", PanelClient::bytes(plain)}});
    Tovu::IntGroup::Clear();
    client.open();
    client.show("Late");
    EXPECT_TRUE(client.ui().IsShow("Late"));
}

// The limit here is five panels. When a sixth is shown, a hidden one has to go, and it is the one
// hidden last, not the one hidden first.
TEST(Panels, TheOneHiddenLastGoesWhenThereAreMany)
{
    PanelClient client({{"A", plain},
                        {"B", plain},
                        {"C", plain},
                        {"D", plain},
                        {"E", plain},
                        {"MainPanel", R"({"TQ.UI.MainPanel": {}})"},
                        {"GMShowPanel", R"({"TQ.UI.GMShowPanel": {}})"}});
    auto& ui = client.ui();
    for (auto name : {"A", "B", "MainPanel", "GMShowPanel", "C"}) // all are needed
        client.show(name);
    EXPECT_EQ(ui.PanelCount(), 5);
    double time = 0;
    for (auto name : {"A", "B", "MainPanel", "GMShowPanel"}) {
        // Gives each hide a time of its own: A at 5, B at 10, MainPanel at 15 and GMShowPanel at
        // 20. C stays open.
        Clock::setRealTime(time += 5);
        client.frames(1);
        ui.HidePanel(name, false);
    }
    client.show("D");
    // The two hidden after B are exempt, so B is the latest that may go. For E the only candidate
    // left is A. That leaves C, D, E and the two exempt ones, again five.
    EXPECT_FALSE(ui.GetByType("B"));
    EXPECT_TRUE(ui.GetByType("A") && ui.GetByType("MainPanel"));
    client.show("E");
    EXPECT_FALSE(ui.GetByType("A"));
    EXPECT_TRUE(ui.GetByType("GMShowPanel")) << "it would outlive its eviction";
    EXPECT_EQ(ui.PanelCount(), 5);
}

TEST(Panels, SomeStayWhenAllAreHidden)
{
    PanelClient client({{"A", plain},
                        {"B", plain},
                        {"MainPanel", R"({"TQ.UI.MainPanel": {}})"},
                        {"GMShowPanel", R"({"TQ.UI.GMShowPanel": {}})"}});
    auto& ui = client.ui();
    // Lists the panels that are open and opens them all again, so that each check starts with the
    // full set. The first call is made only for that.
    auto shown = [&] {
        std::string names;
        for (auto name : {"A", "B", "MainPanel", "GMShowPanel"}) {
            if (ui.IsShow(name))
                names += std::string(name) + " ";
            client.show(name);
        }
        return names;
    };
    shown();
    // The names given are those of classes, not of panels: A and B are both Noted, so everything
    // stays.
    ui.HideToMain({"Noted"});
    EXPECT_EQ(shown(), "A B MainPanel GMShowPanel ");
    ui.HideToMain();
    EXPECT_EQ(shown(), "MainPanel GMShowPanel ");
    // The function picks the panels to hide. It picks all but B, and still GMShowPanel stays; only
    // DestroyAllPanel removes that one.
    ui.HideAllPanel([&](auto& panel) { return &panel != &client.panel("B"); });
    EXPECT_EQ(shown(), "B GMShowPanel ");
    ui.HideAllPanel();
    EXPECT_EQ(shown(), "GMShowPanel ");
    ui.DestroyAllPanel();
    EXPECT_EQ(ui.PanelCount(), 0);
}

// Slow has been loaded before and is in the middle of opening, while A is still loading. Hiding
// all must stop both, although neither is open yet.
TEST(Panels, OnTheirWayAreHiddenWithAllOthers)
{
    PanelClient client({{"A", plain}, {"Slow", slower}});
    auto& ui = client.ui();
    client.show("Slow");
    ui.HidePanel("Slow", false);
    ui.ShowPanel("Slow");
    ui.ShowPanel("A");
    ui.HideAllPanel();
    client.until([&] { return !ui.IsLoading(); });
    // Well over Slow's three waiting frames, so a show that had survived would be open by now.
    client.frames(10);
    EXPECT_FALSE(ui.IsShow("A")) << "was loading";
    EXPECT_FALSE(ui.IsShow("Slow")) << "was opening";
}

// Panels can be pushed aside without being hidden: they stay shown, but far up. A cover moves the
// main panel, the latest recording panel moves earlier ones, and an exclusive panel moves both
// films.
TEST(Panels, MoveOutOfViewForOthers)
{
    PanelClient client({{"MainPanel", R"({"TQ.UI.MainPanel": {}})"},
                        {"Cover", R"({"TQ.UI.Noted": {"isHideMainPanel": true}})"},
                        {"Film1", R"({"TQ.UI.Noted": {"isRecordingPanel": true}})"},
                        {"Film2", R"({"TQ.UI.Noted": {"isRecordingPanel": true}})"},
                        {"Alone", R"({"TQ.UI.Noted": {"isExclusive": true}})"}});
    auto& ui = client.ui();
    auto outOfView = [&] {
        client.frames(1);
        std::string names;
        ui.ForEach([&](auto& panel) {
            // No visible place on the screen is that high, so a greater y means that the panel has
            // been moved away.
            if (panel.object().localPosition().y > 50'000)
                names += panel.panelType + " ";
        });
        return names;
    };
    client.show("MainPanel");
    client.show("Cover");
    EXPECT_EQ(outOfView(), "MainPanel ");
    ui.HidePanel("Cover", false);
    EXPECT_EQ(outOfView(), "");

    client.show("Film2");
    client.frames(1);
    client.show("Film1");
    ui.UpdateByRecordingPanel();
    EXPECT_EQ(outOfView(), "Film2 ");
    client.show("Alone");
    ui.UpdateByRecordingPanel();
    EXPECT_EQ(outOfView(), "Film2 Film1 ") << "the main panel follows a rule of its own";
    ui.HidePanel("Alone", false);
    ui.HidePanel("Film1", false);
    // With Alone and Film1 gone, Film2 may come back into view.
    ui.UpdateByRecordingPanel();
    client.show("Film1"); // which was out of view when it was hidden
    EXPECT_EQ(outOfView(), "");
}
