/*
 * Tests the sect and partner modules against a played server: joining, rising and leaving, tasks,
 * badges, gifts, chats and adventures. Logins set the starting state, replies and pushes change
 * it, and the tests read the modules' records, the badge counts and the chat log. Finish times are
 * compared with the clock, so they are given as minutes before or after now. In the records -1
 * stands for no sect, no task, no exercise or no partner on an adventure.
 */
#include "modules/feature_test.h"

#include "app/markers/badge.h"
#include "engine/time/calendar.h"
#include "modules/partner/partner_module.h"
#include "modules/player/player_module.h"
#include "modules/sect/sect_module.h"
#include "modules/skill/skill_module.h"
#include "modules/system/server_time.h"
#include "modules/welfare/welfare_card_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

struct Sects : FeatureTest {
    Sects()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<WelfareCardModule>(),
                       module<SkillModule>(), module<SectModule>(), module<PartnerModule>()})
    {
        // The rows are chosen so that a wrong filter shows. Task 2 belongs to another sect, skill
        // 2 needs the higher job, and partner 5 alone has btnType 0, which makes her the master of
        // sect 1 and keeps her off the partner lists.
        loadRows({
            {"SectConfigLO", R"([{"id":1,"name":"灯塔"}])"},
            {"SectConfigValueLO", R"([{"id":"SectService:suppressTimes","content":"1"},
                                      {"id":"SectService:maxExerciseTimes","content":"2"}])"},
            {"SectDonationConfigLO", R"([{"id":1,"maxTimes":3}])"},
            {"SectTaskConfigLO",
             R"([{"id":1,"sectId":1,"chatId":2},{"id":2,"sectId":2,"chatId":2}])"},
            {"SectJobConfigLO", R"([{"id":11,"jobSort":1},{"id":12,"jobSort":2}])"},
            {"SkillConfigLO", R"([{"id":1,"sectId":1,"jobSort":1,"isShow":true},
                                  {"id":2,"sectId":1,"jobSort":2,"isShow":true}])"},
            {"WelfareCardConfigLO", R"([{"id":1,"propertyStr":"SECT_DONATION_TIMES:1.9"}])"},
            {"ChatConfigLO", R"([{"id":1,"type":"PARTNER","content":"早"},
                                 {"id":2,"type":"TASK","content":"辛苦了"},
                                 {"id":3,"type":"ADVENTURE","content":"回来了"}])"},
            {"PartnerConfigValueLO", R"([{"id":"PartnerClient:AdventureChatId","content":"3"}])"},
            {"PartnerLevelConfigLO", R"([{"id":1,"type":1},{"id":2,"type":2}])"},
            {"PartnerConfigLO",
             R"([{"id":1,"sectId":2,"sex":"FEMALE","btnType":3,"name":"小满","chatIds":[1]},
                 {"id":2,"sectId":1,"sex":"FEMALE","btnType":3},
                 {"id":3,"sectId":3,"sex":"FEMALE","btnType":3},
                 {"id":4,"sectId":1,"sex":"MALE","btnType":3},
                 {"id":5,"sectId":1,"sex":"FEMALE","btnType":0}])"},
        });
        // Keeps just the name of the panel hidden last; a later one overwrites it.
        needs::hidePanel = [this](auto name, bool) { hidden = name; };
    }
    // Server times are in milliseconds, hence 60'000 to the minute. A negative argument gives a
    // time that has already passed.
    static int64_t inMinutes(int64_t minutes)
    {
        return XTools::Utility::ToTimeStamp(calendar::now()) + minutes * 60'000;
    }
    std::string log() const
    {
        std::string all;
        for (auto& line : partners.chatDataList)
            all += filled("{0} {1}; ", line.Type, line.ChatContent);
        return all;
    }

    SectModule& sect = *SectModule::instance;
    PartnerModule& partners = *PartnerModule::instance;
    std::string hidden;
};

} // namespace

TEST_F(Sects, ThePlayerJoinsRisesAndLeaves)
{
    login({});
    EXPECT_FALSE(sect.HasSect()) << "the snapshot tells nothing";
    // The same sect is unlocked twice, and the list must hold it once. The push also has to find a
    // record to write to, although the login brought none.
    push(27, -1, 1);
    push(27, -1, 1);
    EXPECT_EQ(sect.sectInfoVo->unlockSectIds, std::vector{1});

    // The callback is for success only: a refused request must neither run it nor change the sect.
    sect.SendJoinSect(2, [] { FAIL() << "it was refused"; });
    reply(Result<SectJoinVo>{{-27001}});
    EXPECT_FALSE(sect.HasSect());
    sect.SendJoinSect(1, {});
    reply(success(SectJoinVo{1, 11}));
    EXPECT_EQ(sect.MasterPartnerConfigLO()->id, 5);
    sect.SendUpgradeJob({});
    reply(success(SectUpgradeJobVo{.jobId = 12}));
    EXPECT_EQ(sect.sectInfoVo->jobId, 12);
    sect.SendAcceptTask(1, {});
    // The task's finish time is a minute ago, so its badge shows at once.
    reply(success(SectTaskVo{inMinutes(-1), 1}));
    EXPECT_EQ(sect.SectTaskBadgeCount(), 1);

    sect.SendExitSect({});
    // Leaving resets more than the sect: the task id goes back to -1 too, or the finished task
    // would stay behind in the record.
    reply(success(SectExitVo{.sectJob = -1, .sectId = -1}));
    EXPECT_FALSE(sect.HasSect());
    EXPECT_EQ(sect.sectInfoVo->taskId, -1);
    EXPECT_EQ(sect.MasterPartnerConfigLO(), nullptr);
    EXPECT_EQ(asked(), R"(27/1 {"sectId":2}; 27/1 {"sectId":1}; 27/4 null; 27/7 {"taskId":1}; )"
                       "27/2 null");
    EXPECT_TRUE(sect.HasNoSect());
    // Both 0 and -1 count as having no sect.
    sect.sectInfoVo->sectId = 0;
    EXPECT_TRUE(sect.HasNoSect());
    EXPECT_EQ(sect.GetOtherSectName(1), "当前基地：灯塔");
    EXPECT_EQ(sect.GetOtherSectName(-1), "当前基地：无");
}

TEST_F(Sects, BadgesTellWhatIsLeftToDo)
{
    using enum BadgeType;
    // Taken once for all cases; ten minutes leave ample time for the loop to run before "soon" is
    // over.
    int64_t past = inMinutes(-1), soon = inMinutes(10);
    struct {
        const char* what;
        BadgeType badge;
        SectInfoVo info;
        // A badge shows 1 when something can be done, not how often: with three donations left it
        // is still 1. The card's 1.9 extra donations are cut to 1, so 3 + 1 = 4 are allowed and a
        // fourth use leaves none. A finished exercise still shows 1 when all tries are used up.
        int32_t count;
        bool hasCard = false;
    } cases[] = {
        {"never donated", SectDonationBadge, {}, 1},
        {"all donated", SectDonationBadge, {.donationMap = {{1, 3}}}, 0},
        {"one more with the card", SectDonationBadge, {.donationMap = {{1, 3}}}, 1, true},
        {"1.9 are not two", SectDonationBadge, {.donationMap = {{1, 4}}}, 0, true},
        {"wage waits", SectDrawWageBadge, {}, 1},
        {"wage drawn", SectDrawWageBadge, {.drawWage = true}, 0},
        {"may exercise", SectExerciseBadge, {.exerciseId = -1, .exerciseTimes = 1}, 1},
        {"exercised enough", SectExerciseBadge, {.exerciseId = -1, .exerciseTimes = 2}, 0},
        {"exercising", SectExerciseBadge, {.exerciseId = 1, .exerciseFinishTime = soon}, 0},
        {"the last one is over",
         SectExerciseBadge,
         {.exerciseId = 1, .exerciseFinishTime = past, .exerciseTimes = 2},
         1},
        {"task runs", SectTaskBadge, {.sectId = 1, .taskId = 1, .taskFinishTime = soon}, 0},
        {"another sect's task",
         SectTaskBadge,
         {.sectId = 1, .taskId = 2, .taskFinishTime = past},
         0},
        {"task is over", SectTaskBadge, {.sectId = 1, .taskId = 1, .taskFinishTime = past}, 1},
        {"may suppress", SectSuppressBadge, {}, 1},
        {"has suppressed", SectSuppressBadge, {.suppressTimes = 1}, 0},
        {"knows all of its rank", SectSkillBadge, {.sectId = 1, .jobId = 11}, 0},
        {"has risen to a skill", SectSkillBadge, {.sectId = 1, .jobId = 12}, 1},
        {"nobody teaches", SectSkillBadge, {.sectId = -1, .jobId = 12}, 0},
    };
    for (auto& [what, badge, info, count, hasCard] : cases) {
        // Each case logs in again and so starts from its own records. Skill 1 is known throughout,
        // which leaves skill 2 as the one that job 12 can still learn.
        login({{27, info},
               {29, SkillInfoVo{.skillInfoMap = {{1, 1}}}},
               {38, WelfareCardInfoVo{.welfareCardId = 1, .buyWelfareCard = hasCard}}});
        EXPECT_EQ(BadgeFactory::CreateBadge(badge)->GetBadgeCount(), count) << what;
    }
}

TEST_F(Sects, AFinishedTaskIsToldOfBeforeTheNextOneTakesItsPlace)
{
    login({{27, SectInfoVo{.sectId = 1, .taskId = 1}}});
    sect.SendDrawTaskReward({});
    reply(success(DrawTaskRewardVo{std::make_shared<SectTaskVo>(SectTaskVo{5, 2}), gift}));
    // The line is found through the finished task's row, which points to chat 2. That is why the
    // old task id is needed until the line has been added.
    EXPECT_EQ(log(), "TASK 辛苦了; ");
    EXPECT_EQ(sect.sectInfoVo->taskId, 2);
    EXPECT_EQ(hidden, "SectTaskTips");
    EXPECT_EQ(said(), "panel:RewardTips");
    sect.SendDrawTaskReward({});
    // Without a next task in the reply the id falls back to -1, so the same reward is not offered
    // again.
    reply(success(DrawTaskRewardVo{nullptr, gift}));
    EXPECT_EQ(sect.sectInfoVo->taskId, -1) << "no other one follows";
}

TEST_F(Sects, RepliesChangeOnlyWhatTheyTellOfAPartner)
{
    login({{28, PartnerInfoVo{.adventurePartnerId = -1}}});
    // Known(1) is dereferenced without a check, so this may be called only after a reply has
    // created the record; the login brings no partners.
    auto terms = [&] {
        auto& one = *partners.Known(1);
        return filled("level {0}+{1}, {2} chats, {3} gifts, mate {4} of {5}", one.level, one.exp,
                      one.chatTimes, one.giftsTimes, int32_t(one.helpMate),
                      partners.partnerInfoVo->helpMaresNum);
    };
    partners.SendGiftsToPartner(1, 7, {});
    reply(success(PartnerGiftsVo{.giftsTimes = 4, .level = 2, .exp = 5, .partnerId = 1}));
    partners.SendBecomeHelpMate(1, {});
    // This reply holds no partner data. The module marks the partner of the request as mate and
    // raises the number of mates to 1.
    reply(success(0));
    partners.SendChatToPartner(1, {});
    // The chat reply sets level, experience and chats; the 4 gifts from the first reply must
    // survive it.
    reply(success(PartnerChatVo{.level = 2, .exp = 9, .chatTimes = 3, .partnerId = 1}));
    EXPECT_EQ(terms(), "level 2+9, 3 chats, 4 gifts, mate 1 of 1");
    partners.SendBreakUpMate(1, {});
    // Breaking up resets the experience to 0 and takes the mate away, while chats and gifts are
    // kept.
    reply(success(MateBreakUpVo{.partnerId = 1, .level = 1}));
    EXPECT_EQ(terms(), "level 1+0, 3 chats, 4 gifts, mate 0 of 0");
    EXPECT_EQ(asked(), R"(28/2 {"partnerId":1,"itemId":7}; 28/3 {"partnerId":1}; )"
                       R"(28/1 {"partnerId":1}; 28/4 {"partnerId":1})");
}

TEST_F(Sects, PartnersOfTheOtherSexAreListedByLevelAndSect)
{
    auto listed = [&](Sex own, int32_t type) {
        auto known = std::make_shared<PartnerData>(PartnerData{.partnerId = 3, .level = 2});
        login({{28, PartnerInfoVo{.partnerMap = {{3, known}}}}});
        // The login has no player record, so one with the wanted sex is put in by hand.
        PlayerModule::instance->playerVo = std::make_shared<PlayerVo>(PlayerVo{.sex = own});
        std::string ids;
        for (auto& entry : partners.PartnerDataList(type))
            ids += filled("{0}", entry.PartnerData->partnerId);
        return ids;
    };
    // Partner 3 leads with level 2. Partners 2 and 1 have not been met and count as level type 1;
    // sect 1 comes before sect 2, so 2 precedes 1.
    EXPECT_EQ(listed(Sex::MALE, 0), "321");
    EXPECT_EQ(listed(Sex::MALE, 1), "21");
    EXPECT_EQ(listed(Sex::FEMALE, 0), "4");
    // Data made up for the list must not be stored as if the partner were known.
    EXPECT_FALSE(partners.Known(4)) << "to be listed is not to be met";
}

TEST_F(Sects, AnAdventureEndsWithALineInTheLog)
{
    login({{28, PartnerInfoVo{.adventurePartnerId = -1}}});
    EXPECT_FALSE(partners.GetPartnerChatData(2)) << "she has no lines";
    // Called for its effect: it adds the partner's line, with her name in front, to the log.
    partners.GetPartnerChatData(1);
    // The second adventure replaces the first. One that still runs for ten minutes counts 0, one
    // that ended a minute ago counts 1.
    for (int32_t minutes : {10, -1}) {
        partners.SendAdventure(1, {});
        reply(
            success(MateAdventureVo{.times = 1, .partnerId = 1, .finishTime = inMinutes(minutes)}));
        EXPECT_EQ(partners.PartnerAdventureCount(), minutes < 0);
    }
    partners.SendFinishAdventure({});
    reply(success(TalentFinishEffectVo()));
    EXPECT_EQ(partners.PartnerAdventureCount(), 0);
    // The closing line is chat 3, named by PartnerClient:AdventureChatId, and comes without the
    // partner's name.
    EXPECT_EQ(log(), "PARTNER 小满:早; ADVENTURE 回来了; ");
}
