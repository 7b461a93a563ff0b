/*
 * Shows rewards from two sources, server results and configured ones, in rows and in pop-up
 * panels. The rows turn either kind into icon data through iconOfReward. RewardTips gathers lists
 * in rewards until it is hidden, while RewardPreviewTips starts afresh at each showing. The
 * selectable row works on a record shared with its owner, so a tap is visible to both.
 */
#include "panels/widgets/rewards.h"

#include "engine/reflection/adapt.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/reply.h"
#include "net/messages/reward.h"

namespace TQ::UI {

using Config::RewardSO;
using NetProto::RewardResult;

IconDataPtr iconOfReward(const Any& reward)
{
    if (auto result = reward.as<RewardResult>())
        return ItemIconFactory::Create(*result);
    auto configured = reward.as<RewardSO>();
    return configured ? ItemIconFactory::Create(*configured) : nullptr;
}

void RewardCompontent::SetData(const Any& reward)
{
    HOTFIX(SetData, reward);
    auto data = iconOfReward(reward);
    itemIcon->SetData(data);
    // The name text is optional. For an unknown kind of reward both icon and name stay as they
    // were.
    if (data && txt_Name)
        txt_Name->setText(data->GetName());
}

void RewardItemComponent::SetData(const Any& reward)
{
    HOTFIX(SetData, reward);
    itemIcon->SetData(iconOfReward(reward));
}

void RewardPreviewCompontent::SetData(const Any& reward)
{
    HOTFIX(SetData, reward);
    commonIcon->SetData(iconOfReward(reward));
}

void RewardSelectItemComponent::onCreated()
{
    HOTFIX(onCreated);
    btn->onClick.add([self = Ref(this)] { self->OnClick(); });
}

void RewardSelectItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // Keeps the owner's record itself, so the choice outlives this row when it is reused for
    // another entry.
    Data = recordOf<RewardSelectItem>(item);
    if (!Data)
        return;
    rewardIcon->SetData(ItemIconFactory::Create(Data->reward));
    setShown(selected, Data->selected);
}

void RewardSelectItemComponent::OnClick()
{
    HOTFIX(OnClick);
    auto chosen = Data; // the owner may hand this row another one
    if (!chosen)
        return;
    // Set before the callback runs, so that onSelect already finds this entry chosen.
    chosen->selected = true;
    setShown(selected, true);
    run(chosen->onSelect);
}

void RewardTips::OnInit()
{
    HOTFIX(OnInit);
    reward_TileView->Init();
}

void RewardTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Adds to what is there: 2 rewards shown, then 3 more, make a list of 5. If nothing has been
    // gathered, the tile view is left untouched.
    OnOvertaken(args);
    if (!rewards.empty())
        reward_TileView->SetDatas(rewards);
}

void RewardTips::OnOvertaken(const Any& args)
{
    // Only gathers; drawing is left to OnShow. Arguments that fit neither list type add nothing.
    HOTFIX(OnOvertaken, args);
    auto add = [this](auto& more) { rewards.insert(rewards.end(), more.begin(), more.end()); };
    if (auto results = fit<std::vector<RewardResult>>(args))
        add(*results);
    else if (auto configured = fit<std::vector<RewardSO>>(args))
        add(*configured);
}

void RewardTips::OnHide()
{
    HOTFIX(OnHide);
    // Without this the next showing would repeat the rewards of the last one.
    rewards.clear();
}

void RewardPreviewTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // A preview replaces its list: 2 rewards, then 3, leave 3.
    rewards.clear();
    RewardTips::OnShow(args);
}

void RewardTips::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // A virtual call, so a refresh adds to RewardTips but replaces the list of RewardPreviewTips.
    OnShow(args);
}

} // namespace TQ::UI
