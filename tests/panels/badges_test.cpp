/*
 * Puts the badge table to two tests. The first walks BadgeFactory::Kinds() and asks every question
 * in it of the live module through reflection, so a name that no longer fits fails here. The
 * second looks from the player's side: it opens the main panel's pages and gathers the marks that
 * are lit. Both prepare their data before the client enters and share nothing with each other.
 */
#include "client/screen_test.h"

#include "app/hot/ref_type.h"
#include "app/markers/badge.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"
#include "net/messages/pet.h"
#include "panels/main/main_panel.h"

using namespace TQ;

using Badges = ScreenTest;

/// They ask by name and take silence for a no, so a renamed method would only keep a dot dark.
/// Red dots ask the same questions.
TEST_F(Badges, EveryQuestionGetsAnAnswerFromItsModule)
{
    // What rows and windows set:
    const std::map<BadgeType, Any> subjects = {
        {BadgeType::ChatUIChat, int64_t{803}},
        {BadgeType::BarrackUICanActive, 1},
        {BadgeType::GemSynthesisUIGem, 1021},
        {BadgeType::SectSkillItemBadge, 1},
        {BadgeType::PetUpgradeBadge, std::make_shared<NetProto::PetVo>()},
    };
    enter();
    for (auto& [type, badge] : BadgeFactory::Kinds())
        for (auto& question : badge.questions) {
            SCOPED_TRACE(filled("{0}: {1}.{2}", type, question.module, question.member));
            auto id = fromText<Module::All>(question.module);
            // A module name that fromText can't read gives null here too, so an unknown name and a
            // module that isn't there fail at the same check, and the loop goes on to the next
            // question.
            IModule* live = id ? ModuleMgr::current->GetModule(int16_t(*id)) : nullptr;
            EXPECT_TRUE(live);
            if (!live)
                continue;
            auto module = qel::RefType::Of(Ref(live));
            Any about = subjects.contains(type) ? subjects.at(type) : question.argument;
            // A subject from the map wins over the question's own argument. With neither, the
            // member is read as a property, otherwise it is called with that one value.
            Any answer = about.isNone() ? module.GetProperty(question.member)
                                        : module.InvokeMethod(question.member, about);
            EXPECT_TRUE(answer.get<bool>() || answer.get<int32_t>() || answer.type().list)
                << "a badge can't count a " << answer.type().name;
        }
}

/// Behind the other doors nobody could do anything about them.
TEST_F(Badges, OfABeginnerLeadThroughOpenDoors)
{
    world.player.level = 1;
    world.wallet.clear();
    world.items.clear();
    enter();
    std::set<std::string> marks;
    auto& main = shown<TQ::UI::MainPanel>();
    for (size_t page = 0; page < main.subPanels.size(); ++page) {
        if (!main.IsOpen(int32_t(page)))
            continue;
        // One index picks both the sub panel and its toggle, so the two lists must keep the same
        // order.
        tap(main.toggle->list[page]);
        // The set counts a badge once even if several pages show it.
        for (auto mark : main.object().allInChildren<TQ::UI::BadgeComponent>())
            if (mark->rootObj && mark->rootObj->activeInHierarchy())
                marks.insert(toText(mark->Type()));
    }
    // The sets must be equal, so a dot that is newly lit fails as well as one that went dark.
    EXPECT_EQ(marks, (std::set<std::string>{"AchievementBadge", "EmailBadge", "MainUIActivity",
                                            "MainUIActivityLottery", "MainUIBarrack",
                                            "MainUIBarrackFriend", "MainUIChallenge", "MainUIShop",
                                            "MainUISingleMessage", "ShopUITreasureBoxFree",
                                            "SignRewards", "TravelBadge"}));
}
