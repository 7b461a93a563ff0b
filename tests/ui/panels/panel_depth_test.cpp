/*
 * Checks the sorting orders and layers that panels get as they are shown and hidden. Showing a
 * panel gives it a depth, and its canvases are numbered within a band of 100 that belongs to this
 * depth. Panels without a fixed depth climb as they are shown, and those above a panel that is
 * kept out of the blur move to another parent. The tests show panels in a certain order and read
 * back depths, canvas orders or parents.
 */
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

// Lists the canvases of a panel with their orders, in the sequence in which PanelDepth returns
// them.
std::string orders(UIPanelBase& panel)
{
    std::vector<Canvas*> canvases;
    PanelDepth::GetOrResetCanvas(panel.object(), canvases);
    std::string all;
    for (auto canvas : canvases)
        all += canvas->object().name() + std::to_string(canvas->sortingOrder) + " ";
    return all;
}

} // namespace

TEST(PanelDepth, WhatIsShownLastComesToTheFront)
{
    PanelClient client({{"A", R"({"Canvas": {"sortingOrder": 3}, "TQ.UI.Noted": {}, "children": {
                            "Low": {"Canvas": {"sortingOrder": -5}},
                            "High": {"active": false, "Canvas": {"sortingOrder": 7}}}})"},
                        {"B", plain},
                        {"Fixed", R"({"TQ.UI.Noted": {"defaultDepth": 5}})"}});
    auto& a = client.show("A");
    // Depth 11 gives 11 * 100, plus a rank from 1 up. The orders -5, 3 and 7 of the template
    // survive only as that ranking, and the inactive canvas is numbered too.
    EXPECT_EQ(orders(a), "Low1101 A1102 High1103 ");
    auto& b = client.show("B");
    // The template of B has no canvas, yet one is there to be numbered.
    EXPECT_EQ(orders(b), "B1201 ");
    auto& fixed = client.show("Fixed");
    // A fixed depth of 5 leads to 501, however many panels were shown before.
    EXPECT_EQ(orders(fixed), "Fixed501 ");
    client.show("A");
    EXPECT_EQ(a.currentDepth(), 13);
    client.show("A");
    EXPECT_EQ(a.currentDepth(), 14) << "another one is visible";
    b.Hide(false);
    client.show("A");
    EXPECT_EQ(a.currentDepth(), 14) << "it is alone";
    a.Hide(false);
    // With A hidden too, no climbing panel is left in view, and the count begins at 11 again.
    EXPECT_EQ(client.show("A").currentDepth(), 11);
}

TEST(PanelDepth, NobodyEverRisesAboveTheDialogs)
{
    PanelClient client({{"A", plain}, {"B", plain}, {"C", plain}});
    for (auto name : {"A", "B", "C"})
        client.show(name);
    // Starting from 11, 12 and 13, one more step for each showing would bring B to 213. The depths
    // have to be drawn together on the way without changing who is in front of whom.
    for (int times = 0; times < 200; ++times)
        client.show("B");
    auto depth = [&](auto name) { return client.panel(name).currentDepth(); };
    EXPECT_LT(depth("A"), depth("C"));
    EXPECT_LT(depth("C"), depth("B"));
    EXPECT_LT(depth("B"), 90);
}

TEST(PanelDepth, WhatStandsAboveASharpPanelGoesToTheTopLayer)
{
    PanelClient client({{"A", plain}, {"B", plain}, {"C", plain}, {"D", plain}});
    // One letter for the parent of each panel: P for "Panels" and T for "Top".
    auto layers = [&] {
        std::string all;
        for (auto name : {"A", "B", "C", "D"})
            all += client.panel(name).object().parent()->name().substr(0, 1);
        return all;
    };
    for (auto name : {"A", "B", "C", "D"})
        client.show(name);
    EXPECT_EQ(layers(), "PPPP");
    client.panel("B").setBlurExcep(true);
    // Called on D, but it settles the others as well: C moves along with it, while B itself stays
    // below.
    client.panel("D").CalculationCameraType();
    EXPECT_EQ(layers(), "PPTT");
    client.panel("B").setBlurExcep(false);
    client.panel("D").Hide(false);
    EXPECT_EQ(layers(), "PPPT") << "a hidden one keeps its layer";
    client.show("D");
    EXPECT_EQ(layers(), "PPPP");
}

TEST(PanelDepth, AFixedPlaceOutsideOfPanels)
{
    TestEngine engine;
    auto tree = SceneObject::createAsleep("group");
    // Set while asleep, because the canvases are renumbered on waking; no frame runs before the
    // check. -2 * 100 gives -200, and the two canvases get ranks 1 and 2 by their former orders.
    tree->add<PanelDepthMono>().depth = -2;
    tree->add<Canvas>().sortingOrder = 1;
    SceneObject::create("below", tree.get()).add<Canvas>();
    auto& group = SceneObject::wake(std::move(tree));
    EXPECT_EQ(group.find("below")->get<Canvas>()->sortingOrder, -199);
    EXPECT_EQ(group.get<Canvas>()->sortingOrder, -198);
    // The component has done its work once and removes itself.
    EXPECT_FALSE(group.get<PanelDepthMono>());
}
