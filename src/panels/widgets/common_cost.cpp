#include "panels/widgets/common_cost.h"

#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

using Config::CostSO;
using Config::RewardSO;

static int64_t ownedOf(const IconDataPtr& data)
{
    return data ? data->GetOwnedAmount() : 0;
}

void CommonCost::Init()
{
    HOTFIX(Init);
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
    iconData = data;
    setSprite(icon, data ? data->GetIcon() : "");
    num->setText(text);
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
    Show(data, CommonModule::ChangeColor(Counted(cost.amount, showX), ownedOf(data), cost.amount));
}

void CommonCost::SetHasData(const CostSO& cost)
{
    HOTFIX(SetHasData, cost);
    auto data = ItemIconFactory::Create(cost);
    int64_t owned = ownedOf(data);
    auto needed = CommonModule::ChangeColor(Counted(cost.amount, false), owned, cost.amount);
    Show(data, filled("{0}/{1}", owned, needed));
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
