/*
 * Shows a picture and an amount, either fixed or kept up to date with what the player owns. The
 * overloads for a reward, a kind with a code, or ready icon data end in Show, which writes once.
 * SetData for a cost, SetHasData and SetOwned go through Follow, which also writes the text again
 * whenever the means change. The iconData stored on the way is what ShowTips opens.
 */
#include "panels/widgets/common_cost.h"

#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/means.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

using Config::CostSO;
using Config::RewardSO;

// Null data counts as owning nothing, so the text functions can run without an icon.
static int64_t ownedOf(const IconDataPtr& data)
{
    return data ? data->GetOwnedAmount() : 0;
}

void CommonCost::Init()
{
    HOTFIX(Init);
    // A reference that is already bound stays; only a missing one is looked up by the child's
    // name. Show calls this each time, so owners need not do it first.
    if (!icon)
        icon = Helper::FindComnpnent<Image>(object(), "Icon");
    if (!num)
        num = Helper::FindComnpnent<Text>(object(), "Num");
}

void CommonCost::ShowTips()
{
    HOTFIX(ShowTips);
    if (iconData)
        showPanel("ItemTipsPanel", ItemTipsData{.iconData = iconData, .showEquipOperate = true});
}

void CommonCost::Show(const IconDataPtr& data, const std::string& text)
{
    HOTFIX(Show, data, text);
    Init();
    // Drops the subscription of an earlier Follow. Otherwise a cell that is reused for a fixed
    // amount would be overwritten at the next change of the old item.
    Event.Release();
    iconData = data;
    setSprite(icon, data ? data->GetIcon() : "");
    num->setText(text);
}

void CommonCost::Follow(const IconDataPtr& data, const std::function<std::string()>& text)
{
    HOTFIX(Follow, data, text);
    // Show has to come before the subscription, since it releases Event. Without data the text is
    // still written once, but nothing is followed.
    Show(data, text());
    if (data)
        onMeansChange(Event, *data, [num = num, text] { num->setText(text()); });
}

std::string CommonCost::Counted(int64_t amount, bool showX) const
{
    HOTFIX(Counted, amount, showX);
    return filled("{0}{1}", showX && needShowX ? "x" : "", amount);
}

void CommonCost::SetData(const CostSO& cost, bool showX)
{
    HOTFIX(SetData, cost, showX);
    auto data = ItemIconFactory::Create(cost);
    // The number's text is made once, here; on a change only its colour is worked out again from
    // the owned amount.
    Follow(data, [data, needed = cost.amount, shown = Counted(cost.amount, showX)] {
        return CommonModule::ChangeColor(shown, ownedOf(data), needed);
    });
}

void CommonCost::SetHasData(const CostSO& cost)
{
    HOTFIX(SetHasData, cost);
    auto data = ItemIconFactory::Create(cost);
    Follow(data, [data, needed = cost.amount] {
        int64_t owned = ownedOf(data);
        // Owning 3 of 5 gives "3/5". Only the needed part passes through ChangeColor, and neither
        // number takes an "x".
        return filled("{0}/{1}", owned,
                      CommonModule::ChangeColor(std::to_string(needed), owned, needed));
    });
}

void CommonCost::SetOwned(NetProto::RCVEnum kind, int32_t code, bool showX)
{
    HOTFIX(SetOwned, kind, code, showX);
    auto data = ItemIconFactory::Create(kind, code, 0);
    Follow(data, [self = Ref(this), data, showX] {
        int64_t owned = ownedOf(data);
        // Written at each refresh, so that the tips opened from iconData carry the same amount as
        // the text.
        if (data)
            data->amount = owned;
        return self->Counted(owned, showX);
    });
}

void CommonCost::SetData(const RewardSO& reward, bool showX)
{
    HOTFIX(SetData, reward, showX);
    SetDataWithAmount(reward, reward.amount, showX);
}

void CommonCost::SetData(const NetProto::RewardResult& reward, bool showX)
{
    HOTFIX(SetData, reward, showX);
    SetData(ItemIconFactory::Create(reward), reward.amount, showX);
}

void CommonCost::SetData(NetProto::RCVEnum kind, int32_t code, int64_t amount, bool showX)
{
    HOTFIX(SetData, kind, code, amount, showX);
    SetData(ItemIconFactory::Create(kind, code, amount), amount, showX);
}

void CommonCost::SetData(const IconDataPtr& data, bool showX)
{
    HOTFIX(SetData, data, showX);
    SetData(data, data ? data->amount : 0, showX);
}

void CommonCost::SetData(const IconDataPtr& data, int64_t amount, bool showX)
{
    HOTFIX(SetData, data, amount, showX);
    // This changes the caller's own data object, not a copy, so whoever else holds it sees the new
    // amount too.
    if (data)
        data->amount = amount; // for the tips
    Show(data, Counted(amount, showX));
}

void CommonCost::SetDataWithAmount(const CostSO& cost, int64_t amount, bool showX)
{
    HOTFIX(SetDataWithAmount, cost, amount, showX);
    SetData(ItemIconFactory::Create(cost), amount, showX);
}

void CommonCost::SetDataWithAmount(const RewardSO& reward, int64_t amount, bool showX)
{
    HOTFIX(SetDataWithAmount, reward, amount, showX);
    SetData(ItemIconFactory::Create(reward), amount, showX);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::CommonCost);
DESCRIBE(Ref<TQ::UI::CommonCost>);
