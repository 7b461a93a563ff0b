/*
 * Tests vitality and its pool, timed travel, dungeon chapters, team invitations, adventure
 * attempts and the crusade's bosses against a played server. One fixture keeps the modules live
 * together, since they lean on each other: travel reads the pool that vitality's record holds. A
 * test loads the rows it needs, sends requests or pushes messages, and reads the state back, often
 * as one short string. Event counts begin just before the steps they are meant for, and replies
 * must follow the order of the requests.
 */
#include "modules/feature_test.h"

#include "modules/adventure/adventure_module.h"
#include "modules/common/common_module.h"
#include "modules/crusade/crusade_module.h"
#include "modules/dungeon/challenge_cache_data.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/player_module.h"
#include "modules/system/server_time.h"
#include "modules/team/team_module.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"

using namespace TQ;
using namespace TQ::NetProto;
using Config::ChapterDifficult;

namespace {

struct Modes : FeatureTest {
    Modes()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<VitalityModule>(),
                       module<TeamModule>(), module<DungeonModule>(), module<AdventureModule>(),
                       module<CrusadeModule>(), module<TravelModule>()})
    {
    }

    /// Counts how often it is fired from now on.
    int32_t& counted(EventID event)
    {
        // Entries of a std::map stay in place when others are added, so the returned reference and
        // the one in the handler remain valid.
        int32_t& count = counts[event];
        listener.Subscribe(event, [&count] { ++count; });
        return count;
    }
    // A time in milliseconds by the server's clock; negative minutes lie in the past.
    static int64_t inMinutes(int64_t minutes)
    {
        return XTools::Utility::ToTimeStamp(SystemModule::instance->currentServerTime()) +
               minutes * 60'000;
    }

    // Declared before listener and so destroyed after it, because the handlers refer into this
    // map.
    std::map<EventID, int32_t> counts;
    EventAgent listener;
};

// With a recovery limit of 0, time adds nothing to vitality itself; the steps of 30 minutes go to
// the pool.
const Config::TableRows vitalityRows{"VitalityConfigValueLO",
                                     R"([{"id":"VITALITY_RECOVERY_MINUTE","content":"30"},
                                         {"id":"VITALITY_RECOVERY_LIMIT","content":"0"},
                                         {"id":"VITALITY_POOL_LIMIT","content":"12"}])"};

/// Chapters 1 to 3 are easy, 11 is elite and 21 epic. Map 102 is the third of chapter 1.
void loadChapters()
{
    // The rows stand out of order, map 102 before 100 and chapter 3 before 1, so the results
    // cannot rest on the order in the tables.
    loadRows({{"DungeonChapterConfigLO",
               R"([{"id":3,"chapterType":3,"preChapterIds":[1,2]},{"id":1,"chapterType":1},
                   {"id":2,"chapterType":2,"preChapterIds":[1]},
                   {"id":11,"chapterType":1,"difficult":"ELITE"},{"id":21,"difficult":"EPIC"}])"},
              {"DungeonMapConfigLO",
               R"([{"id":102,"chapterId":1,"lv":9},{"id":100,"chapterId":1,"lv":1},
                   {"id":101,"chapterId":1,"lv":5},{"id":200,"chapterId":2},
                   {"id":201,"chapterId":2,"lv":1},{"id":300,"chapterId":3},
                   {"id":1100,"chapterId":11},{"id":2100,"chapterId":21}])"}});
}

InvitedVo invitation(int64_t inviter, int64_t time)
{
    auto player = std::make_shared<PlayerBaseVo>();
    player->id = inviter;
    player->name = "Bo";
    return {player, TeamTargetType::DUNGEON, 1, time};
}

} // namespace

TEST_F(Modes, VitalityFollowsCostsRewardsAndTheServer)
{
    loadRows({vitalityRows, {"CurrencyConfigLO", R"([{"id":6,"name":"体力"}])"}});
    auto& vitality = *VitalityModule::instance;
    // The icon takes code 6 from the currency row, not the 3 passed in. It looks up the owned
    // amount at each call, so it follows the changes below.
    auto icon = ItemIconFactory::Create(RCVEnum::VITALITY, 3, 50);
    EXPECT_EQ(filled("{0} {1} {2}", icon->GetName(), icon->code, icon->amount), "体力 6 50");
    EXPECT_EQ(icon->GetOwnedAmount(), 0) << "before the login";
    push(16, -1, VitalityVo{7, 8, 0});
    EXPECT_EQ(icon->GetOwnedAmount(), 7) << "also if the server has sent no record";

    // 89 minutes hold two whole steps of 30. The 20 is not raised, as the limit is 0.
    login({{16, VitalityModuleVo{std::make_shared<VitalityVo>(20, 0, inMinutes(-89)), 0}}});
    EXPECT_EQ(vitality.RecoverySteps(), 2);
    auto& refreshes = counted(EventID::OnRefreshVitality);
    vitality.SendBuy({});
    // 20 - 6 + 10 = 24, with one refresh for the cost and one for the reward.
    reply(success(CostAndRewardVo{{{CostType::VITALITY, 0, 6}}, {{RewardType::VITALITY, 0, 10}}}));
    EXPECT_EQ(icon->GetOwnedAmount(), 24) << "a reward without a record is added";
    EXPECT_EQ(refreshes, 2);

    bool isDone = false;
    vitality.SendBuy([&] { isDone = true; });
    // This reward carries a record, which replaces the old one: 99, not 24 + 10.
    reply(success(CostAndRewardVo{{}, {{RewardType::VITALITY, 0, 10, VitalityVo{99, 1, 0}}}}));
    vitality.SendBuy({});
    reply(Result<CostAndRewardVo>{{-16001}});
    EXPECT_EQ(asked(), "16/1 null; 16/1 null; 16/1 null");
    EXPECT_EQ(icon->GetOwnedAmount(), 99) << "the server's record holds";
    EXPECT_EQ(vitality.VitalityModuleVo->boughtCount, 2);
    EXPECT_TRUE(isDone);

    refreshes = 0;
    push(16, -1, VitalityVo{7, 8, inMinutes(5)});
    EXPECT_EQ(vitality.Record().vitalityPool, 8);
    EXPECT_EQ(vitality.RecoverySteps(), 0) << "a recovery in the future takes nothing away";
    EXPECT_EQ(refreshes, 1);
}

TEST_F(Modes, TimeFillsVitalityAndThenThePool)
{
    loadRows({{"VitalityConfigValueLO", R"([{"id":"VITALITY_RECOVERY_MINUTE","content":"30"},
                                            {"id":"VITALITY_RECOVERY_LIMIT","content":"100"},
                                            {"id":"VITALITY_POOL_LIMIT","content":"12"}])"},
              {"CurrencyConfigLO", R"([{"id":6,"name":"体力"}])"}});
    // 90 minutes are three steps. 99 takes one to reach 100 and the pool gets the other two, 4 + 2
    // = 6. 130 is above the limit, so it is kept and the pool gets all three. The pool ends at 12,
    // and 13 is cut to that once steps flow in; from 50 none gets that far, so 13 stays.
    struct {
        int32_t vitality, pool, minutes, owned, estimate;
    } cases[] = {
        {2, 4, 29, 2, 4},     {2, 4, 90, 5, 4},       {99, 4, 90, 100, 6},    {100, 4, 90, 100, 7},
        {130, 4, 90, 130, 7}, {100, 11, 90, 100, 12}, {100, 13, 90, 100, 12}, {50, 13, 90, 53, 13},
    };
    for (auto [vitality, pool, minutes, owned, estimate] : cases) {
        SCOPED_TRACE(filled("{0}, {1}, {2} minutes", vitality, pool, minutes));
        int64_t recovered = inMinutes(-minutes);
        VitalityModule::instance->SetRecord(
            std::make_shared<VitalityVo>(vitality, pool, recovered));
        Config::CostSO cost{.type = CostType::VITALITY, .amount = owned};
        EXPECT_TRUE(CommonModule::Enough(cost, false));
        ++cost.amount;
        EXPECT_FALSE(CommonModule::Enough(cost, false));
        EXPECT_EQ(TravelModule::instance->VitalityPool(), estimate);

        // Recovery is settled before the cost is taken: 99 and 4 become 100 and 6, then 1 is paid.
        // Paid first, 98 would use up two steps and leave the pool with 5.
        VitalityModule::instance->SendBuy({});
        reply(success(CostAndRewardVo{{{CostType::VITALITY, 0, 1}}, {}}));
        EXPECT_EQ(VitalityModule::instance->Owned(), owned - 1) << "what is paid is seen at once";
        EXPECT_EQ(TravelModule::instance->VitalityPool(), estimate);
        // The time moves on by whole steps, or the same ones would count again. 90 minutes are
        // used up; 29 move it by 0 and still count towards the next step.
        EXPECT_EQ(VitalityModule::instance->Record().lastRecoveryTime,
                  recovered + minutes / 30 * 30 * 60'000);
    }
}

TEST_F(Modes, TravelIsDrawnByTimeOrFromThePool)
{
    loadRows({vitalityRows, {"ConfigValueLO", R"([{"id":"DRAW_INTERVAL_IN_MINUTES","content":"10"},
                                    {"id":"VITALITY_TRAVEL_COST_COUNT","content":"20"}])"}});
    auto& travel = *TravelModule::instance;
    EXPECT_FALSE(travel.IsDrawTravel()) << "it has not begun";
    // Seven of the ten minutes are gone, so just under three are left.
    login({{16, VitalityModuleVo{}}, {37, inMinutes(-7)}});
    EXPECT_GT(travel.TravelIntervalTime(), 2 * ticksPerMinute);
    // The wait is not over yet, so the badge comes from the pool: it shows from the limit of 12
    // on, while drawing from the pool takes the full cost of 20.
    for (auto [pool, badge] : {std::pair{11, 0}, {12, 1}, {20, 1}}) {
        VitalityModule::instance->SetRecord(std::make_shared<VitalityVo>(0, pool, inMinutes(0)));
        EXPECT_EQ(travel.TravelBadgeCount(), badge) << pool;
        EXPECT_EQ(travel.IsVitalityTravel(), pool == 20) << pool;
    }

    push(37, -1, inMinutes(-10));
    EXPECT_TRUE(travel.IsDrawTravel());
    auto& refreshes = counted(EventID::OnRefreshTravel);
    travel.SendDrawTravelRewards();
    // A successful draw starts the ten minutes anew.
    reply(success(std::vector<RewardResult>{{RewardType::EMPTY, 0, 1}}));
    EXPECT_EQ(said(), "panel:RewardTips");
    EXPECT_FALSE(travel.IsDrawTravel());
    EXPECT_GT(travel.TravelIntervalTime(), 9 * ticksPerMinute);

    travel.SendDrawVitalityTravelRewards();
    reply(success(VitalityTravelResultVo{std::make_shared<VitalityVo>(1, 11, inMinutes(0)), {}}));
    EXPECT_EQ(travel.VitalityPool(), 11);
    EXPECT_EQ(asked(), "37/1 null; 37/2 null");
    EXPECT_EQ(refreshes, 2);
}

TEST_F(Modes, ChaptersOpenOneAfterTheOther)
{
    loadChapters();
    auto& dungeon = *DungeonModule::instance;
    // chapters gives the furthest map reached in each chapter. Levels count a chapter's maps from
    // 0, so 101 is level 1 and 102 level 2; without a record the level is 0 as well.
    struct {
        OrderedMap<int32_t, int32_t> chapters;
        const char* expected;
    } cases[] = {
        {{}, "offers 1, open 1, furthest -1/-1, level 0"},
        {{{1, 101}}, "offers 1, open 1, furthest 1/101, level 1"},
        {{{1, 102}}, "offers 2, open 12, furthest 1/102, level 2"},
        {{{3, 300}}, "offers 3, open 13, furthest 3/300, level 0"},
        {{{1, 102}, {2, 201}}, "offers 3, open 123, furthest 2/201, level 2"},
        {{{1, 102}, {11, 1100}}, "offers 11, open 12, furthest 1/102, level 2"},
        {{{11, 1100}}, "offers 11, open 1, furthest -1/-1, level 0"},
    };
    for (auto& [chapters, expected] : cases) {
        login({{22, DungeonLoginInfoVo{.chapters = chapters}}});
        std::string open;
        // A chapter with a record of its own is open even if those before it have none: with {3,
        // 300} alone, 3 may be entered but 2 may not.
        for (int32_t id : {1, 2, 3})
            open += dungeon.IsCanEnter(id) ? std::to_string(id) : "";
        int32_t chapter = 0, map = 0;
        dungeon.GetDifficcultyProgress(ChapterDifficult::EASY, chapter, map);
        EXPECT_EQ(filled("offers {0}, open {1}, furthest {2}/{3}, level {4}",
                         dungeon.GetCurrentChapter(), open, chapter, map,
                         dungeon.GetCurrentProgress(1)),
                  expected);
    }
    // The last case is still logged in: chapter 11 with its one map done, so elite is the sole
    // entry.
    auto progress = dungeon.GetDifficultProgress();
    ASSERT_EQ(progress.size(), 1);
    EXPECT_TRUE(progress[ChapterDifficult::ELITE].isPass());
}

TEST_F(Modes, AClearedChapterKeepsTheLowestPowerAndOffersTheNext)
{
    loadChapters();
    auto& dungeon = *DungeonModule::instance;
    DungeonChapterRecordVo record{1, std::make_shared<ChapterRecordVo>()};
    push(22, -2, record);
    EXPECT_FALSE(dungeon.GetGlobalChapterRecord(1)) << "before the login";
    dungeon.SetChapterLevel(1, 1);
    EXPECT_EQ(dungeon.GetCurrentProgress(1), 1) << "also if the server has sent no record";
    login({{22, DungeonLoginInfoVo{}}});
    push(22, -2, record);
    EXPECT_TRUE(dungeon.GetGlobalChapterRecord(1));

    auto power = hotfix::find("TQ.PlayerModule", "__Hotfix_GetFight");
    // Fixes the player's power at 500, against which the kept values are compared.
    power->fill([](std::span<Any>) { return Any(500); });
    auto& changes = counted(EventID::OnChapterLevelChange);
    dungeon.SetChapterLevel(1, 1);
    EXPECT_EQ(dungeon.GetPassFight(1), 0);
    // The chapter ends at level 2. Completing it puts chapter 2, which needs it, into the cache as
    // the next challenge.
    dungeon.SetChapterLevel(1, 7);
    EXPECT_TRUE(dungeon.IsComplete(1)) << "beyond the end counts as the end";
    EXPECT_EQ(PCD<UI::ChallengeCacheData>::data().chapter, 2);
    // A kept 400 is below the present 500 and stays; 600 gives way to it.
    for (auto [before, after] : {std::pair{400, 400}, {600, 500}}) {
        dungeon.serverData->passFight[1] = before;
        dungeon.SetChapterLevel(1, 2);
        EXPECT_EQ(dungeon.GetPassFight(1), after);
    }
    EXPECT_EQ(changes, 4);
    // The fixture's destructor clears just its own slot; left filled, this one would go on
    // answering 500 after the test.
    power->clear();
}

TEST_F(Modes, InvitationsWaitUntilTheyAreAnswered)
{
    auto& team = *TeamModule::instance;
    auto inviters = [&] {
        std::string all;
        for (auto& waiting : team.InviteList)
            all += std::to_string(waiting.inviterVo->id);
        return all;
    };
    // A second invitation by the same player is kept too; one that has run out or has no inviter
    // is dropped.
    for (int64_t inviter : {1, 2, 1})
        push(26, -1, invitation(inviter, inMinutes(1)));
    push(26, -1, invitation(3, inMinutes(-1)));
    push(26, -1, InvitedVo{});
    EXPECT_EQ(inviters(), "121");

    said();
    team.SendConfirmInvited(1, false);
    // Nothing is sent while the first answer is still open, so the log below has one request for
    // inviter 1.
    team.SendConfirmInvited(1, false); // too early
    reply(0);
    EXPECT_EQ(inviters(), "21");
    // Agreeing empties the whole list, the remaining invitation of inviter 1 included, whereas
    // declining took out a single entry.
    team.SendConfirmInvited(2, true);
    reply(0);
    EXPECT_EQ(inviters(), "");
    team.SendInvite(5, TeamTargetType::DUNGEON, "3");
    reply(0);
    EXPECT_EQ(asked(), R"(26/3 {"inviterId":1,"agree":false}; 26/3 {"inviterId":2,"agree":true}; )"
                       R"(26/2 {"target":5,"type":0,"param":"3"})");
    EXPECT_EQ(said(), "拒绝邀请成功; 同意邀请成功; 组队邀请已发送");

    auto partner = invitation(2, 0).inviterVo;
    // The cast writes to the plain string beneath the name's own type. In the toasts the opening
    // bracket is full width, so it cannot begin markup.
    static_cast<std::string&>(partner->name) = "Bo<b>"; // as the server sends it
    push(26, -3, *partner);
    // The first -5 ends the partnership, so the second pair finds no partner and says nothing.
    for (int16_t command : {-4, -5, -4, -5})
        push(26, command, {});
    push(26, -2, "<i>");
    EXPECT_EQ(said(), "Bo＜b>提醒您进入关卡; Bo＜b>已退出组队; ＜i>拒绝了你的邀请");
    EXPECT_FALSE(team.Partner);

    push(26, -1, invitation(7, inMinutes(1)));
    team.SendConfirmInvited(7, false);
    reply(-26001);
    EXPECT_EQ(inviters(), "7") << "it may be answered again";
    // An answer is still sent after the time has run out, but its failure now removes the entry.
    team.InviteList[0].time = inMinutes(-1);
    team.SendConfirmInvited(7, false);
    reply(-26001);
    EXPECT_EQ(inviters(), "") << "its time is over";
}

TEST_F(Modes, AdventureCountsAttemptsAndStartsBelowTheRecord)
{
    loadRows({{"AdventureConstantConfigLO",
               R"([{"id":"FREE_TIMES","content":"3"},{"id":"BUY_TIMES","content":"2"},
                   {"id":"LESS_LEVEL_FROM_MOST","content":"5"}])"},
              {"AdventureLevelConfigLO",
               R"([{"id":1,"skillNum":2147483647},{"id":4,"skillNum":2,"reward":"1_0_5"}])"}});
    auto& adventure = *AdventureModule::instance;
    auto state = [&] {
        return filled("{0} +{1} today {2} from {3} skills {4}",
                      adventure.GetChallengingReamingStr(),
                      adventure.GetChallengingBuyTimeRemains(), adventure.GetTodatHighestRecord(),
                      adventure.GetCurrentLevel(), adventure.GetSkillRandomCount());
    };
    // 3 free attempts and 1 bought make 4, of which 4 are used: 0/4. One of 2 purchases is left.
    // The start lies 5 below the best level, and 5 - 5 = 0 is raised to 1.
    login({{43, AdventureLoginInfo{.mostLevel = 5, .buyTimes = 1, .useTimes = 4}}});
    // The number of skills in the row for level 1 is cut to 1000, and the error is logged.
    allowError("2147483647 skills are wanted");
    EXPECT_EQ(state(), "0/4 +1 today 未挑战 from 1 skills 1000");
    EXPECT_EQ(adventure.GetRandSkillCost().amount, 0);

    adventure.SendBuyChallengeTimes();
    reply(success(std::vector<CostItemResult>()));
    EXPECT_EQ(state(), "1/5 +0 today 未挑战 from 1 skills 1000");
    int32_t starts = 0;
    // The refused start uses no attempt and does not call back; the second takes the last one,
    // from 1/5 to 0/5.
    for (int32_t code : {-43001, 0}) {
        adventure.SendStartChallenge(1, [&] { ++starts; });
        reply(code);
    }
    // The later 2 does not lower the 9. The next start is 9 - 5 = 4, and the row for level 4 gives
    // 2 skills.
    adventure.OnReached(9);
    adventure.OnReached(2);
    EXPECT_EQ(state(), "0/5 +0 today 9 from 4 skills 2");
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(asked(), R"(43/1 null; 43/3 {"level":1}; 43/3 {"level":1})");
}

TEST_F(Modes, TheCrusadeGoesFromBossToBossAndDrawsGetDearer)
{
    loadRows({{"CrusadeConstantConfigLO",
               R"([{"id":"RE_RANDOM_SKILL_COST_STR","content":"0_1_10,0_1_20,0_1_40"}])"}});
    auto& crusade = *CrusadeModule::instance;
    auto& info = crusade.crusadeBossInfoVo;
    login({{44, CrusadeBossInfoVo{.currentBossConfigId = 1}}});
    // A successful draw moves on to the next price in the list; past its end the last one, 40,
    // stays.
    for (int64_t price : {10, 20, 40, 40}) {
        EXPECT_EQ(crusade.GetRandomSkillCost().amount, price);
        crusade.SendReRandomSkill();
        reply(success(std::vector<CostItemResult>()));
    }

    asked();
    std::string heard;
    auto report = [&] {
        // The first callback writes the current boss, which shows that the state is already
        // renewed when it runs. The second is called on a refusal and leaves the boss as it was.
        crusade.SendContinueChallenge(
            {0, 70}, [&](auto&) { heard += filled("{0} ", info.currentBossConfigId); },
            [&] { heard += "refused "; });
    };
    report();
    EXPECT_EQ(asked(), R"(44/5 {"result":{"remainHp":0,"damage":70}})");
    reply(success(ContinueChallengeVo{2, 900, 3}));
    EXPECT_EQ(info.bossRemainderHp, 900);
    report();
    reply(Result<ContinueChallengeVo>{{-44001}});
    report();
    reply(success(ContinueChallengeVo{-1, 0, 0}));
    EXPECT_EQ(heard, "2 refused -1 ");
}
