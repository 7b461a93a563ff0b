/*
 * Tests the daily sign-in, the rankings and the welfare card: what can be drawn at login, and how
 * replies change it. Each test loads its own rows where it needs them, logs in or sends a request,
 * and turns the module's list into a short string of states to compare before and after. Counts
 * for the badges are checked next to the states they come from. Failed replies are included
 * because they must leave the state as it was.
 */
#include "modules/feature_test.h"

#include "app/sdk/unite_sdk.h"
#include "engine/scene/object.h"
#include "modules/ranking/ranking_module.h"
#include "modules/sign/sign_module.h"
#include "modules/system/system_module.h"
#include "modules/welfare/welfare_card_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

// Stands in for the platform SDK and keeps the events in the order they came, each followed by a
// space.
class Tracking : public BaseSDK {
public:
    void OnTrackEvent(const std::string& event) override { events += event + " "; }
    std::string events;
    REFLECT_DERIVED(Tracking, BaseSDK)
};

struct Welfare : FeatureTest {
    Welfare()
        : FeatureTest({module<SystemModule>(), module<SignModule>(), module<RankingModule>(),
                       module<WelfareCardModule>()})
    {
    }
};

} // namespace

TEST_F(Welfare, EachDayOfTheCalendarIsDrawnOnce)
{
    // Row 5 has another type than the login's signType 2, so it must stay out of the calendar.
    // Only day 7 has a continuous reward, which makes it the one weekly entry.
    loadRows({{"SignDayConfigLO", R"([{"id":1,"day":1,"type":2},{"id":2,"day":2,"type":2},
                                      {"id":3,"day":7,"type":2,"continuousRewardStr":"0_0_1"},
                                      {"id":4,"day":8,"type":2},{"id":5,"day":1,"type":1}])"}});
    auto& tracking = SceneObject::create("SDK").add<Tracking>();
    // The module reports through this pointer, so it has to be set before the first sign-in is
    // answered.
    UniteSDK::current = &tracking;
    auto& sign = *SignModule::instance;
    EXPECT_EQ(sign.SignRewardsCount(), 0) << "before the login";
    login({{33, SignLoginInfo{.accumulativeLoginDays = 7, .signType = 2, .signRewardDraw = {1}}}});
    auto states = [&] {
        std::string all;
        for (auto& day : sign.SignDayDataList())
            all += filled("{0}:{1} ", day.SignDayConfig->day, day.SignDayType);
        for (auto& day : sign.ContinuousSignList())
            all += filled("week {0}:{1} ", day.Index, day.SignDayType);
        return all;
    };
    EXPECT_EQ(states(), "1:HasDraw 2:CanDraw 7:CanDraw 8:NoDraw week 1:CanDraw ");
    // Days 2 and 7 and the week can be drawn. Day 8 lies beyond the 7 days of login, and day 1 is
    // drawn already.
    EXPECT_EQ(sign.SignRewardsCount(), 3);

    std::string done;
    EventSet::Global().Subscribe(EventID::OnRefreshSign, [&] { done += "refresh "; });
    // Three requests are under way before the first answer. Replies are handed out in the order of
    // sending, so the refusal hits day 7.
    sign.SendSign(2, [&] { done += "signed "; });
    sign.SendDrawContinuousReward(7, {});
    sign.SendSign(7, [&] { done += "never "; });
    EXPECT_EQ(asked(), R"(33/1 {"day":2}; 33/2 {"continuousDay":7}; 33/1 {"day":7})");
    reply(success(gift));
    reply(success(gift));
    reply(Result<std::vector<RewardResult>>{{-33002}});
    EXPECT_EQ(states(), "1:HasDraw 2:HasDraw 7:CanDraw 8:NoDraw week 1:HasDraw ");
    // The callback runs before the refresh event. The weekly draw has no callback but refreshes
    // too, and the refused one does neither.
    EXPECT_EQ(done, "signed refresh refresh ");
    // Only the daily sign-in is tracked, not the weekly reward.
    EXPECT_EQ(tracking.events, "complete_2_day ");
}

TEST_F(Welfare, RankingsAreHeldOneAtATime)
{
    auto& ranking = *RankingModule::instance;
    EXPECT_TRUE(ranking.commonRankItemVoList().empty());
    ranking.SendGetRankList(RankingType::CRUSADE, 0, 99, {});
    EXPECT_EQ(asked(), R"(35/1 {"type":6,"from":0,"to":99})");
    // The second entry is of the wrong type. It becomes null instead of being removed, so the
    // places in the list still match the ranks, and callers have to check for it.
    reply(success(RankingVo{.list = {CommonRankItemVo{.name = "Ayu"}, SystemVo()}}));
    auto entries = ranking.commonRankItemVoList();
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0]->name, "Ayu");
    EXPECT_FALSE(entries[1]);
}

TEST_F(Welfare, TheCardRewardsItsLevels)
{
    // Row 10 has no level and row 21 belongs to another card, so four entries remain for card 1.
    loadRows({{"WelfareCardConfigLO", R"([{"id":1,"propertyStr":"SECT_DONATION_TIMES:2"}])"},
              {"WelfareCardLevelConfigLO",
               R"([{"id":10,"welfareCardId":1},{"id":11,"welfareCardId":1,"level":1},
                   {"id":12,"welfareCardId":1,"level":2},{"id":13,"welfareCardId":1,"level":3},
                   {"id":14,"welfareCardId":1,"level":4},{"id":21,"welfareCardId":2,"level":1}])"}});
    auto& card = *WelfareCardModule::instance;
    EXPECT_EQ(card.WelfareCardRewardsCount(), 0) << "before the login";
    login({{38, WelfareCardInfoVo{.level = 3, .welfareCardId = 1}}});
    auto states = [&] {
        std::string all;
        for (auto& item : card.welfareCardDataList())
            all += filled("{0}/{1} ", int32_t(item.WelfareCardNormalType),
                          int32_t(item.WelfareCardExtraType));
        return all;
    };
    // The first number is the normal reward, the second the extra one: 0 is closed, 1 can be
    // drawn, 2 is drawn. Level 3 opens the first three normal rewards, but extras stay closed
    // until the card is bought.
    EXPECT_EQ(states(), "1/0 1/0 1/0 0/0 ");
    EXPECT_EQ(card.WelfareCardRewardsCount(), 3);
    EXPECT_EQ(card.WelfareCardAtttibute("SECT_DONATION_TIMES"), 0) << "not bought";
    EXPECT_EQ(card.CurrentLevelWelfareCardLevelConfigLO()->id, 13);

    int32_t refreshes = 0;
    EventSet::Global().Subscribe(EventID::OnRefreshWelfareCard, [&] { ++refreshes; });
    // Receiving the card as a reward marks it as bought at once, without loading it again, so its
    // attribute counts from here on.
    EventSet::Global().FireEvent(RewardType::WELFARE_CARD, RewardResult());
    EXPECT_EQ(card.WelfareCardAtttibute("SECT_DONATION_TIMES"), 2);
    card.SendDraw(1, true, {});
    reply(success(gift));
    card.SendLoad({});
    // The loaded record replaces what the module held, including the draw made just before.
    reply(success(WelfareCardInfoVo{.level = 3,
                                    .welfareCardId = 1,
                                    .normalRewardLevels = {1, 2},
                                    .extraRewardLevels = {1},
                                    .buyWelfareCard = true}));
    EXPECT_EQ(asked(), R"(38/2 {"level":1,"normal":true}; 38/1 null)");
    EXPECT_EQ(said(), "panel:RewardTips");
    EXPECT_EQ(refreshes, 2);
    EXPECT_EQ(states(), "2/2 2/1 1/1 0/0 ");
    // Levels are counted, not rewards: level 2 has its extra left and level 3 has both, which
    // makes 2 and not 3.
    EXPECT_EQ(card.WelfareCardRewardsCount(), 2);

    int32_t done = 0;
    card.SendLoad([&] { ++done; });
    // Unlike a refused sign-in, a failed load still runs its callback, so a caller can't take the
    // call as a sign of success.
    reply(Result<WelfareCardInfoVo>{{-1}});
    EXPECT_EQ(done, 1);
    EXPECT_EQ(card.WelfareCardRewardsCount(), 2) << "a failure keeps the card";
}
