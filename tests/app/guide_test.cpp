/*
 * Checks the guides that lead a player from step to step, and the achievements that are unlocked
 * on the platform. A guide is begun by its id, but its current step shows only when a
 * GuideComponent makes itself known, which fires OnGuideBegin with the target; NextGuide moves on
 * and marks the guide complete after its last usable step. Both managers react to the Begin event
 * of GameIn and keep their progress for each player, so needs::player must be set before that
 * event is fired.
 */
#include "app/guide/guide_manager.h"
#include "app/sdk/ga_manager.h"
#include "app/sdk/unite_sdk.h"
#include "app/tables.h"
#include "engine/platform/device.h"
#include "log_guard.h"
#include "recording_bridge.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

struct Guides : testing::Test, ClientWithTables {
    Guides()
    {
        // The tables hold the odd cases too: step 12 has no action, step 99 has no row, and the
        // action of step 11 starts with an empty part, which is skipped so that pet is its target.
        load({{"GuideConfigLO",
               R"([{"id": 1, "steps": [10, 11, 12, 99]}, {"id": 2, "steps": [11]}])"},
              {"GuideContentConfigLO",
               R"([{"id": 10, "action": "click;bag|click;x", "forceGuide": true, "guideDesc": "包"},
                   {"id": 11, "action": "|click;pet;y", "Guideposition": 2},
                   {"id": 12}])"}});
        guides.Init();
        // Collects the ids of the targets in the order in which their steps begin, so that a test
        // can compare the whole course as one text.
        EventSet::Global().Subscribe(EventID::OnGuideBegin, [this](Ref<UI::GuideComponent> target) {
            begun += target->currentId() + " ";
        });
        enter(5);
    }
    // The dictionary is static and would carry the targets of this test into the next one.
    ~Guides() { GuideManager::GuideComponentDict.clear(); }

    void enter(int64_t player)
    {
        // The id is captured by value because the function stays in needs::player after this call
        // has returned.
        needs::player = [player] { return needs::Player{.shortId = player}; };
        EventSet::Global().FireEvent(StateEvent::Begin, AppStateType::GameIn, 0);
    }
    static UI::GuideComponent& target(const std::string& id)
    {
        auto& made = SceneObject::create("target").add<UI::GuideComponent>();
        made.SetId(id);
        return made;
    }

    GuideManager guides;
    std::string begun;
};

} // namespace

TEST_F(Guides, LeadFromStepToStep)
{
    // With no guide running, the position is 4 and the description is empty.
    EXPECT_EQ(guides.GuideDescPos(), 4);
    EXPECT_EQ(guides.GuideDesc(), "");
    auto& bag = target("bag");
    expectError("GuideConfigLO 不存在id:7");
    guides.BeginGuide(7);
    EXPECT_FALSE(guides.needGuide);

    expectError("the step 12 of the guide 1 has nothing to do");
    expectError("GuideContentConfigLO 不存在id:99");
    guides.BeginGuide(1);
    EXPECT_EQ(begun, "") << "it waits until something asks";
    EXPECT_EQ(guides.GuideDesc(), "包");
    EXPECT_TRUE(guides.IsForceGuide());
    // Any new target makes the manager look again. The step begins on bag, which was there before,
    // and not on the one just made.
    target("other");
    EXPECT_EQ(begun, "bag ");

    // On to step 11. Its position is 2, and it waits, as no target called pet exists yet.
    guides.NextGuide(false);
    EXPECT_FALSE(guides.canGuide);
    EXPECT_EQ(guides.GuideDescPos(), 2);
    target("pet");
    EXPECT_EQ(begun, "bag pet ");
    // Steps 12 and 99 cannot be shown, so the guide ends after step 11 and counts as complete.
    guides.NextGuide(false);
    EXPECT_FALSE(guides.needGuide);
    EXPECT_TRUE(guides.IsComplete(1));
    guides.NextGuide(false);
    bag.object().destroyNow();
}

TEST_F(Guides, ANewOneBeginsAtItsFirstStep)
{
    allowError("guide 1 has nothing to do");
    allowError("GuideContentConfigLO");
    guides.BeginGuide(1);
    guides.NextGuide(false);
    // Guide 1 stands at its second step here, while guide 2 has only one. If the position were
    // kept, guide 2 would be over before it began.
    guides.BeginGuide(2);
    EXPECT_EQ(guides.CurrentOperate()->param, "pet");
    guides.NextGuide(true);
    // Only the guide that was running at the end is complete; the one it replaced is not.
    EXPECT_FALSE(guides.IsComplete(1));
    EXPECT_TRUE(guides.IsComplete(2));
}

TEST_F(Guides, AreKeptForEachPlayer)
{
    auto file = [](int id) {
        return files::readText(filled("{0}GuideData_{1}.json", ResourcesPath::WritePath(), id))
            .value_or("none");
    };
    // Completing the guide twice must leave one entry in the file, [2] and not [2,2].
    for (int i = 0; i < 2; ++i) {
        guides.BeginGuide(2);
        guides.NextGuide(true);
    }
    enter(6);
    EXPECT_FALSE(guides.IsComplete(2));
    enter(5);
    EXPECT_TRUE(guides.IsComplete(2));
    EXPECT_EQ(file(5), R"({"completes":[2]})");
    // Entering alone writes nothing: player 6 has completed no guide and so has no file.
    EXPECT_EQ(file(6), "none");

    // A completed guide can be begun again. It goes on when the same player enters once more, and
    // is dropped when another one does.
    guides.BeginGuide(2);
    enter(5);
    EXPECT_TRUE(guides.needGuide);
    enter(6);
    EXPECT_FALSE(guides.needGuide) << "it was the other player's";
}

TEST_F(Guides, TargetsAreKnownByTheirIds)
{
    auto& first = target("row1");
    auto& second = SceneObject::create("second").add<UI::GuideComponent>();
    auto owner = [](const std::string& id) -> UI::GuideComponent* {
        // The dictionary is indexed only after HasGuideComponent has confirmed the id.
        return GuideManager::HasGuideComponent(id) ? GuideManager::GuideComponentDict[id].get()
                                                   : nullptr;
    };
    EXPECT_EQ(owner("row1"), &first);
    second.SetId("row{0}", 1);
    EXPECT_EQ(owner("row1"), &second) << "it takes the id over";
    // The first component still has the id row1 but no longer owns the entry, so disabling it must
    // not remove the entry of the second.
    first.setEnabled(false);
    EXPECT_EQ(owner("row1"), &second);
    // A new id frees the old one at once. After that the entry follows the object: it goes when
    // the object is inactive and returns when it is active again.
    second.SetId("row2");
    EXPECT_EQ(owner("row1"), nullptr);
    second.object().setActive(false);
    EXPECT_EQ(owner("row2"), nullptr);
    second.object().setActive(true);
    EXPECT_EQ(owner("row2"), &second);
}

TEST(Achievements, AreUnlockedOneAtATime)
{
    ClientWithTables client;
    auto load = [&](const char* isOpen) {
        // The type may be given by name or by number: PlayerLevel and 0 are the same one. Of two
        // rows that are both reached, the earlier is unlocked first, so level9 comes before
        // level5.
        client.load({{"GAConfigLO", R"([{"id": "level9", "type": "PlayerLevel", "condition": 9},
                                        {"id": "fight", "type": "fightpower", "condition": 100},
                                        {"id": "level5", "type": "0", "condition": 5},
                                        {"id": "fashion", "type": "3", "condition": 2}])"},
                     {"ConfigValueLO", filled(R"([{"id": "SYSTEM:GOOGLE_ACHIEVEMENT",
                                                   "content": "{0}"}])",
                                              isOpen)}});
    };
    device::settings().platform = device::Platform::Android;
    auto& bridge = RecordingBridge::install();
    UniteSDK::Init([](bool) {});
    GAManager achievements;
    // Answers for what the player record does not tell, here for ActiveFashion with the condition
    // 2.
    needs::achieved = [](GAType type, int32_t condition) {
        return type == GAType::ActiveFashion && condition == 2;
    };
    auto& events = EventSet::Global();
    enum { Login = -1 };
    // The order matters, as a case builds on what the earlier ones unlocked. Player 5 gets level9
    // and then level5 from two equal checks, and nothing from a third. Player 6 starts with
    // nothing and gets level5 at level 5. When player 5 returns, both are still remembered.
    struct {
        const char* what;
        int32_t type; // of the check, or a login
        needs::Player player;
        const char* unlocked;
        const char* isOpen = "true";
        device::Platform platform = device::Platform::Android;
    } cases[] = {
        {"before the first login", 0, {.level = 9}, ""},
        {"a login", Login, {.shortId = 5}, ""},
        {"too weak", 0, {.level = 4}, ""},
        {"switched off", 0, {.level = 9}, "", "false"},
        {"another platform", 0, {.level = 9}, "", "true", device::Platform::IOS},
        {"both levels", 0, {.level = 9}, "level9"},
        {"the next one", 0, {.level = 9}, "level5"},
        {"no more", 0, {.level = 9}, ""},
        {"strength", 1, {.fight = 100}, "fight"},
        {"what a module knows", 3, {}, "fashion"},
        {"unknown", 4, {}, ""},
        {"another player", Login, {.shortId = 6}, ""},
        {"has unlocked nothing", 0, {.level = 5}, "level5"},
        {"the first one again", Login, {.shortId = 5}, ""},
        {"has all", 0, {.level = 9}, ""},
    };
    for (auto& [what, type, player, unlocked, isOpen, platform] : cases) {
        load(isOpen);
        device::settings().platform = platform;
        needs::player = [player = player] { return player; };
        // Without this, calls[0] could be the call of an earlier case.
        bridge.calls.clear();
        if (type == Login)
            events.FireEvent(StateEvent::Begin, AppStateType::GameIn, 0);
        else
            events.FireEvent(EventID::CheckGA, GAType(type));
        std::string call = bridge.calls.empty() ? "" : bridge.calls[0];
        EXPECT_EQ(call, *unlocked ? "unlockAchievement " + std::string(unlocked) : "") << what;
        EXPECT_LE(bridge.calls.size(), 1u);
    }
    device::settings().platform = device::Platform::IOS;
    // The second id is for iOS. Desktop takes the first, even when it is empty.
    EXPECT_EQ(PlatformCharge::GetChargeId("a", "i"), "i");
    device::settings().platform = device::Platform::Desktop;
    EXPECT_EQ(PlatformCharge::GetChargeId("", "i"), "");
}
