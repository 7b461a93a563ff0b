/*
 * Checks which panel or dialog is lifted out of its usual place to stand above the blur. A small
 * tree with the blur control, its camera, backdrop and dialog root is hung below the interface,
 * and the tests show, hide and destroy panels and then look at who is whose parent. The moves are
 * looked at after a frame has run, so several changes within one frame count only by their
 * outcome.
 */
#include "ui/panels/panel_client.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

namespace {

// Asks for the blur beneath it, unlike the plain template, which C uses.
const std::string sharp = R"({"TQ.UI.Noted": {"startBlurExcep": true}})";

struct BlurClient : PanelClient {
    BlurClient() : PanelClient({{"A", sharp}, {"B", sharp}, {"C", plain}})
    {
        auto& root = ui().object();
        // Built asleep, so that the control has its camera, backdrop and dialog root before it
        // wakes. Handing over the tree doesn't move the objects, so `control` stays valid.
        auto tree = SceneObject::createAsleep("Blur");
        tree->add<Canvas>();
        auto& control = tree->add<UIBlurControl>();
        control.blurCamera = &SceneObject::create("Camera", tree.get()).add<Camera>();
        control.backdrop = &SceneObject::create("Backdrop", tree.get());
        control.dialogRoot = &SceneObject::create("Dialogs", tree.get());
        // Off until a dialog stands here; the second test reads this canvas to tell whether one
        // does.
        control.dialogRoot->add<Canvas>().setEnabled(false);
        SceneObject::wake(std::move(tree), &root);
        ui().Blur = &control;
    }
    /// The panels that are drawn above the blur, and whether it is on.
    std::string above()
    {
        // Lets the control settle what changed since the last frame.
        frames(1);
        std::string names;
        for (auto child : ui().Blur->object().children())
            if (child->get<UIPanelBase>() && child->activeSelf())
                names += child->name();
        return names + (ui().Blur->isBlur() ? "+" : "-");
    }
};

} // namespace

TEST(Blur, LiftsTheTopMostPanelThatWantsIt)
{
    BlurClient client;
    EXPECT_EQ(client.above(), "-");
    client.show("A");
    EXPECT_EQ(client.above(), "A+");
    client.show("B");
    EXPECT_EQ(client.above(), "B+");
    // B has taken the place above the blur, so A must be back among the ordinary panels.
    EXPECT_EQ(client.panel("A").object().parent(), client.ui().PanelRoot.get());
    client.panel("B").setTemporaryHide(true);
    EXPECT_EQ(client.above(), "A+");
    client.panel("B").setTemporaryHide(false);
    EXPECT_EQ(client.above(), "B+");
    client.panel("B").setTemporaryHide(true);
    client.panel("B").setTemporaryHide(false);
    EXPECT_EQ(client.above(), "B+") << "it has been away within one frame";
    client.panel("B").Hide(false);
    EXPECT_EQ(client.above(), "A+");
    // A is a child of the blur control at this point, and destroying it has to switch the blur off
    // too.
    client.ui().DestroyPanel("A");
    EXPECT_EQ(client.above(), "-");
    client.show("B");
    EXPECT_EQ(client.above(), "B+");
}

TEST(Blur, DialogsHaveAPlaceOfTheirOwn)
{
    BlurClient client;
    auto& dialogs = *client.ui().Blur->dialogRoot;
    auto isOn = [&] { return dialogs.get<Canvas>()->isEnabled(); };
    auto& panel = client.show("C").object();
    std::vector<UIBlurRoot*> roots;
    // The higher sorting order wins the place among the dialogs: first the one with 5, and the one
    // with 3 once the other is disabled.
    for (int order : {5, 3}) {
        auto& dialog = SceneObject::create("Dialog", &panel);
        auto& canvas = dialog.add<Canvas>();
        canvas.overrideSorting = true;
        canvas.sortingOrder = order;
        roots.push_back(&UIBlurExcepRoot::Get<UIBlurRoot>(dialog));
    }
    client.frames(1);
    EXPECT_EQ(UIBlurExcepRoot::Count(), 0) << "nobody has enabled them";
    EXPECT_FALSE(isOn());
    for (auto root : roots)
        root->setEnabled(true);
    client.frames(1);
    EXPECT_EQ(roots[0]->object().parent(), &dialogs);
    EXPECT_EQ(roots[1]->object().parent(), &panel);
    // Disabling a root sends its dialog back to the panel it came from.
    roots[0]->setEnabled(false);
    client.frames(1);
    EXPECT_EQ(roots[0]->object().parent(), &panel);
    EXPECT_EQ(roots[1]->object().parent(), &dialogs);
    EXPECT_TRUE(isOn());

    // The dialog now hangs below the dialog root, so destroying C does not take it along as a
    // child. It has to be ended separately, which the Ref shows by turning false.
    Ref<SceneObject> last = &roots[1]->object();
    client.ui().DestroyPanel("C");
    client.frames(3);
    EXPECT_FALSE(last) << "a dialog ends with the place it was made in";
    EXPECT_FALSE(isOn());
    EXPECT_EQ(UIBlurExcepRoot::Count(), 0);
    EXPECT_FALSE(client.ui().Blur->isBlur());
}
