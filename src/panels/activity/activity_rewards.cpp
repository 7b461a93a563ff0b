/*
 * Fills a reward row of the activity list, which carries one component for each of four kinds of
 * reward. Every row is offered to all four, and Take shows the component whose table matches and
 * hides the others. The matching one fills in its icons, price and progress and binds its buttons
 * to a request for the activity module, by activity id and row id. Three kinds go through Offer,
 * which disables the button when the reward cannot be had; the share reward sets its buttons
 * itself.
 */
#include "panels/activity/activity_rewards.h"

#include "app/sdk/unite_sdk.h"
#include "foundation/build_settings.h"
#include "foundation/utility/time.h"
#include "modules/activity/activity_common.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/system/server_time.h"
#include "panels/time_left.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::ActivityCommon;

/// Icons without a thing are hidden.
template <class Thing>
static void showIcons(std::span<const Ref<CommonIcon>> icons, const std::vector<Thing>& things)
{
    fillCells(icons, things, [](CommonIcon& icon, const Thing& thing) {
        icon.SetData(ItemIconFactory::Create(thing));
    });
}

static Action drawing(const ActivityPtr& activity, const std::string& row)
{
    // Only the ids are captured, so a button does not keep the activity alive or send from an
    // outdated copy.
    return [id = activity->id, row] { ActivityModule::instance->SendDrawItemReward(id, row); };
}

static Action buying(const ActivityPtr& activity, const std::string& row)
{
    return [id = activity->id, row] { ActivityModule::instance->SendBuyGoods(id, row, 1); };
}

void ActivityReward::Offer(const Ref<Button>& button, bool isPossible, Action send)
{
    HOTFIX(Offer, button, isPossible, send);
    canExchange = isPossible;
    // The grey effect is enabled for the opposite case, when the reward cannot be had. The empty
    // action below then takes the place of a handler left by an earlier row.
    greyObj->setEnabled(!canExchange);
    onClick(
        button, canExchange ? std::move(send) : [] {});
}

void AccumulationCostReward::Show(const ActivityTypeRewardItem& item)
{
    HOTFIX(Show, item);
    auto row = Take<Config::AccumulationCostConfigLO>(item);
    if (!row)
        return;
    cost->SetData(NetProto::RCVEnum::CURRENCY, int32_t(NetProto::CurrencyType::JADE),
                  row->costAmount, true);
    // The activity's content is a plain number here, the jade spent so far: 300 of 500 shows as
    // "300/500".
    progressTxt->setText(filled("{0}/{1}", item.vo->content.number<int64_t>(), row->costAmount));
    showIcons(rewardsIcons, row->reward);
    Offer(getBtn, ActivityCommon::CanDraw(*item.vo, *row), drawing(item.vo, row->id));
}

void FestivalActivityReward::Show(const ActivityTypeRewardItem& item)
{
    HOTFIX(Show, item);
    auto row = Take<Config::FestivalActivityConfigLO>(item);
    if (!row)
        return;
    // The single icon is passed as a span of one, so at most the first reward is shown.
    showIcons({&rewardIcon, 1}, row->reward);
    showIcons(costIcons, row->cost);
    for (size_t i = 0; i < std::min(costAmounts.size(), costIcons.size()); ++i) {
        // Icons beyond the row's costs are hidden and may still hold data of an earlier row, so
        // the cost list decides whether there is a token to count.
        auto token = i < row->cost.size() ? costIcons[i]->iconData : nullptr;
        setShown(costAmounts[i], bool(token));
        if (token)
            costAmounts[i]->setText(filled("{0}/{1}", token->GetOwnedAmount(), token->amount));
    }
    int32_t times = ActivityCommon::GetActivityDrawTime(*item.vo, row->id);
    limitTxt->setText(filled("{0}/{1}", times, row->limit));
    // An exchange without a cost is refused, unlike in LimitBuyReward, where an empty cost means
    // free.
    bool canPay = !row->cost.empty() && CommonModule::Enough(row->cost, false);
    Offer(exchangeBtn, canPay && times < row->limit, buying(item.vo, row->id));
}

void LimitBuyReward::Show(const ActivityTypeRewardItem& item)
{
    HOTFIX(Show, item);
    auto row = Take<Config::LimitBuyConfigLO>(item);
    if (!row)
        return;
    nameTxt->setText(row->name);
    setShown(cost, !row->cost.empty());
    if (!row->cost.empty())
        cost->SetData(row->cost[0], true);
    showIcons(rewardsIcons, row->reward);
    int32_t times = ActivityCommon::GetActivityDrawTime(*item.vo, row->id);
    limitTxt->setText(Lang::To("限购:{0}/{1}", times, row->limit));
    // Only the first cost is shown and checked. With a limit of 3, two earlier purchases leave the
    // button active and a third turns it grey.
    bool canPay = row->cost.empty() || CommonModule::Enough(row->cost[0], false);
    Offer(buyBtn, canPay && times < row->limit, buying(item.vo, row->id));
}

void FaceBookShareReward::Show(const ActivityTypeRewardItem& item)
{
    HOTFIX(Show, item);
    // This comes before Take, so the old countdown also ends when the component is reused for
    // another kind of reward and hides.
    stopAll();
    auto row = Take<Config::FacebookShareConfigLO>(item);
    if (!row)
        return;
    // Without share data in the activity, a default record stands in and the code below needs no
    // null checks.
    auto sent = item.vo->content.as<NetProto::FacebookShareVo>();
    auto shares = sent ? *sent : NetProto::FacebookShareVo();
    showIcons(rewardsIcons, row->rewardStr);
    state_Btn->SetState(shares.dailyDraw ? 2 : row->daily ? 1 : 0);
    setShown(getBtn, !row->daily || !shares.dailyDraw); // only the day's reward waits for the next
    greyObj->setEnabled(row->daily && shares.shareTimes >= row->shareTimes);
    nextTimeTxt->setText("");
    if (row->daily) {
        progressTxt->setText(Lang::To("本日分享奖励<color=#18E018>({0}/{1})</color>",
                                      shares.shareTimes, row->shareTimes));
        CountDown(shares.resetDate);
    } else {
        progressTxt->setText(Lang::To("累计分享{0}次可获得<color=#18E018>({1}/{2})</color>",
                                      row->shareTimes, shares.shareTimes, row->shareTimes));
    }
    onClick(getBtn, drawing(item.vo, row->id));
    onClick(shareBtn, [] {
        UniteSDK::current->ShareGameOnFacebookWithURL(buildSettings.socialPage, "", "", "", {});
    });
}

void FaceBookShareReward::CountDown(int64_t resetDate)
{
    HOTFIX(CountDown, resetDate);
    // The time left is worked out anew from resetDate on each call, so the display does not drift
    // from the server's reset.
    start(showTimeLeft(nextTimeTxt, "{0:D2}:{1:D2}:{2:D2}可再次分享",
                       [resetDate] { return ticksUntil(resetDate); }));
}

void ActivityTypeRewardItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto reward = item.as<ActivityTypeRewardItem>();
    if (!reward)
        return;
    // No kind is tested here: each Show returns early after Take has hidden its object, so the
    // order of the calls does not matter.
    accumulationCostReward->Show(*reward);
    festivalActivityReward->Show(*reward);
    limitBuyReward->Show(*reward);
    faceBookShareReward->Show(*reward);
}

} // namespace TQ::UI
