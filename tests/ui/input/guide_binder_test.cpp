/*
 * Binds a tutorial step to a button and checks which clicks get through, how the step ends and
 * where the highlight and its bubble go. The fixture is itself an InputScreen, so clicks take the
 * same path as in the other input tests. The callbacks given in bind() write into told: "done" or
 * "left" for the outcome, then "free". Whether a step is forced comes from isForced, which the
 * binder gets through a filled hotfix slot.
 */
#include "ui/input/guide_binder.h"

#include "app/guide/guide_manager.h"
#include "engine/reflection/hotfix.h"
#include "ui/input/input_screen.h"

#include <gtest/gtest.h>

using TQ::UI::GuideBinder;

namespace {

/// A button that a tutorial points at, and another one beside it.
struct Steps : testing::Test, InputScreen {
    Steps()
    {
        binder.guide = &addImage("highlight", {0, 0, 50, 50}, &overlay);
        // The highlight must not catch the finger, or it would take the click meant for the
        // target.
        binder.guide->setHitTarget(false);
        binder.guideDescObj = &bubble;
        binder.guideContentTxt = &addText("", {0, 0, 50, 50}, &bubble);
        binder.sr = &bubble.add<TQ::UI::StateRoot>();
        // The cases below expect the states 0 to 3.
        binder.sr->States.resize(4);
        slot->fill([this](auto) { return isForced; });
        engine.frames(1);
    }
    // The slot is not owned by the fixture and holds a function with its this pointer, so it has
    // to be emptied before the fixture dies.
    ~Steps() { slot->clear(); }

    void bind()
    {
        binder.Binder(
            &target.object(), [this](bool isSuc) { told += isSuc ? "done " : "left "; },
            [this](GuideBinder&) { told += "free "; });
    }

    // Members are built in this order: the ears copy clicks, bubble needs overlay as its parent,
    // and binder is added to overlay.
    const std::set<EventKind> clicks = {EventKind::PointerClick};
    Ear& target = addEar("target", {100, 100, 100, 100}, clicks);
    Ear& other = addEar("other", {300, 100, 100, 100}, clicks);
    SceneObject& overlay = add("overlay", {0, 0, 750, 1334});
    SceneObject& bubble = add("bubble", {0, 0, 100, 100}, &overlay);
    GuideBinder& binder = overlay.add<GuideBinder>();
    std::string told;
    bool isForced = false;
    TQ::GuideManager guides;
    hotfix::Slot* slot = hotfix::find("TQ.GuideManager", "__Hotfix_IsForceGuide");
};

} // namespace

TEST_F(Steps, EndWithTheClickOnTheirElement)
{
    auto& picture = addImage("picture", {0, 0, 100, 100}, &target.object());
    EXPECT_EQ(click({150, 150}), "target.PointerClick ");
    for (bool forced : {false, true}) {
        isForced = forced;
        bind();
        // A forced step swallows clicks on other elements, a free one lets them through; neither
        // kind ends by such a click.
        EXPECT_EQ(click({350, 150}), forced ? "" : "other.PointerClick ");
        EXPECT_EQ(told, "");
        EXPECT_EQ(click({150, 150}), "target.PointerClick ");
        EXPECT_EQ(std::exchange(told, ""), "done free ");
        // Once done, the step blocks nothing, even in the forced round.
        EXPECT_EQ(click({150, 150}) + click({350, 150}), "target.PointerClick other.PointerClick ");
    }
    // The picture now takes the click itself instead of passing it to the target; as a child of
    // the target it still ends the step.
    picture.object().add<Ear>().kinds = clicks;
    engine.frames(15); // until the player has seen it
    bind();
    EXPECT_EQ(click({150, 150}), "picture.PointerClick ");
    EXPECT_EQ(std::exchange(told, ""), "done free ");

    isForced = true;
    auto& dialog = add<Canvas>("dialog", {0, 0, 750, 1334});
    dialog.overrideSorting = true;
    // The answer lies exactly where "other" does, which a forced step blocks, but its canvas is
    // sorted above and so it hears the click.
    dialog.sortingOrder = 100;
    dialog.object().add<TQ::UI::GraphicHitTester>();
    auto& answer = addEar("answer", {300, 100, 100, 100}, clicks, &dialog.object());
    bind();
    EXPECT_EQ(click({350, 150}), "answer.PointerClick ") << "it covers the element";
    answer.object().destroy();
    picture.object().get<Ear>()->kinds.clear(); // the click goes to what is around it
    engine.frames(15);
    // This replaces a step that never ended, and told shows neither "left" nor "free" for it. The
    // empty release callback is accepted.
    binder.Binder(&picture.object(), [this](bool) { told += "done "; }, {});
    EXPECT_EQ(click({150, 150}), "target.PointerClick ");
    EXPECT_EQ(std::exchange(told, ""), "done ");

    bind();
    // Switching off the object that carries the binder ends the step at once, without a frame, and
    // as not successful.
    overlay.setActive(false);
    EXPECT_EQ(std::exchange(told, ""), "left free ");
    overlay.setActive(true);
    bind();
    // Release calls neither callback: told is still empty at the end of the test.
    binder.Release();
    EXPECT_EQ(click({150, 150}), "target.PointerClick ");
    bind();
    target.object().destroy();
    EXPECT_EQ(click({350, 150}), "other.PointerClick ") << "nobody can click what is gone";
    EXPECT_EQ(told, "");
}

TEST_F(Steps, PointAtTheirElement)
{
    // The overlay is 750 by 1334, with its middle at (375, 667). The upper right gives 2, the
    // upper left 3 and the lower left 1; the lower right shares 0 with the places on a middle
    // line.
    struct {
        Vector2 place;
        int32_t state; // of the bubble
    } cases[] = {{{650, 1234}, 2}, {{100, 1234}, 3}, {{375, 1234}, 0}, {{100, 100}, 1},
                 {{650, 100}, 0},  {{375, 100}, 0},  {{375, 667}, 0},  {{100, 667}, 0}};
    bind();
    for (auto& [place, state] : cases) {
        target.object().rect()->setAnchoredPosition(place);
        engine.frames(1);
        EXPECT_EQ(binder.sr->CurrentState(), state) << place.x << " " << place.y;
        auto shown = binder.highlightRect();
        EXPECT_NEAR(distance(camera.worldToScreen(shown->position()).xy(), place), 0, 0.1f);
    }
    // An x of 1000 is beyond the 750 of the overlay, so the highlight is parked far out of sight
    // instead of following.
    target.object().rect()->setAnchoredPosition({1000, 100});
    engine.frames(1);
    EXPECT_EQ(binder.highlightRect()->rect()->anchoredPosition(), Vector2(10000, 10000));
    binder.SetGuideDesc("点这里");
    EXPECT_TRUE(bubble.activeSelf());
    EXPECT_EQ(binder.guideContentTxt->text(), "点这里");
    binder.SetGuideDesc("");
    EXPECT_FALSE(bubble.activeSelf());
}
