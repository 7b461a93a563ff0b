/*
 * Asks how many of a stack to use and sends the request. ItemAmountPanel owns the flow: OnShow
 * takes the item, proposes the whole stack and calls ShowItem, and the use button calls Use. The
 * subclasses supply these two steps, one for plain items and one for boxes with a choice of
 * reward. Each change of the amount goes through Choose, which checks it against 1 and Most.
 */
#include "panels/equip/batch_use_panels.h"

#include "foundation/values/counts.h"
#include "modules/item/item_module.h"
#include "modules/skill/skill_module.h"

namespace TQ::UI {

void ItemAmountPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(cutBtn, this, [](auto& self) { self.Choose(self.selectAmount - 1); });
    // Added in 64 bits and then brought back into range, since 2147483647 + 1 would overflow an
    // int32_t.
    onClick(addBtn, this,
            [](auto& self) { self.Choose(saturate<int32_t>(self.selectAmount + int64_t{1})); });
    onClick(maxBtn, this, [](auto& self) { self.Choose(self.Most()); });
    onClick(useBtn, this, [](auto& self) {
        // OnShow may have found no item, and Use reads currentItem without a test.
        if (self.currentItem)
            self.Use();
    });
}

void ItemAmountPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    currentItem = recordOf<ItemData>(args);
    if (!currentItem)
        return;
    itemName->setText(currentItem->GetName());
    itemAmount->setText(
        Lang::To("<color=#eaf3ff>拥有数量：</color><color=#d9cf28>{0}</color>", Most()));
    Choose(Most());
    ShowItem();
}

int32_t ItemAmountPanel::Most() const
{
    HOTFIX(Most);
    // An item without a Vo counts as a single piece.
    return currentItem && currentItem->Vo ? currentItem->Vo->amount : 1;
}

void ItemAmountPanel::Choose(int32_t amount)
{
    HOTFIX(Choose, amount);
    // A refused amount leaves the former choice standing: with 5 chosen out of 5, one more gives
    // 6, a toast, and still 5.
    if (amount < 1)
        return toast("选择数量不能小于1");
    if (amount > Most())
        return toast("选择道具数量不能大于最大数量");
    selectAmount = amount;
    numTxt->setText(filled("{0}", amount));
}

void ItemBatchUsePanel::ShowItem()
{
    HOTFIX(ShowItem);
    itemIcon->SetData(currentItem);
}

void ItemBatchUsePanel::Use()
{
    HOTFIX(Use);
    constexpr int32_t LEARN = 7; // of PortalLO
    auto close = [] { hidePanel("ItemBatchUsePanel"); };
    auto operates = currentItem->GetOperates();
    // The first operation alone decides. Anything but learning goes out as one request that
    // carries the amount and closes the panel through its callback.
    if (operates.empty() || operates[0]->id != LEARN)
        return ItemModule::instance->SendUseMultiItem(currentItem->code, selectAmount, close);
    auto skill = SkillModule::instance->GetSkillConfigLO(currentItem->code);
    // Learning takes one request per piece. Without a skill for the item the count is 0, so
    // nothing is sent and the panel just closes.
    int32_t left = skill ? bounded(selectAmount, 1000, "uses at once") : 0;
    for (; left > 0; --left)
        SkillModule::instance->SendLearnSkill(skill->id, true);
    close();
}

void ItemBoxBatchUsePanel::OnInit()
{
    HOTFIX(OnInit);
    ItemAmountPanel::OnInit();
    rewardList->Init();
}

void ItemBoxBatchUsePanel::ShowItem()
{
    HOTFIX(ShowItem);
    // The panel can be shown again with another box, so the earlier choice and rows have to go
    // first.
    selectIndex = -1;
    choices.clear();
    for (auto& reward : currentItem->itemConfigLO->selectReward) {
        // The size before the push is the row's own position: 0 for the first reward, 1 for the
        // second.
        auto choose = [self = Ref(this), index = int32_t(choices.size())] {
            self->OnSelect(index);
        };
        choices.push_back(
            std::make_shared<RewardSelectItem>(RewardSelectItem{reward, false, choose}));
    }
    rewardList->SetDatas(choices);
}

void ItemBoxBatchUsePanel::OnSelect(int32_t index)
{
    HOTFIX(OnSelect, index);
    selectIndex = index;
    // Going through all rows also clears the mark of the earlier choice. The rows are shared
    // objects, so the list only has to redraw them.
    for (size_t i = 0; i < choices.size(); ++i)
        choices[i]->selected = i == size_t(index);
    rewardList->updateItems();
}

void ItemBoxBatchUsePanel::Use()
{
    HOTFIX(Use);
    ItemModule::instance->SendSelectItemReward(currentItem->code, selectAmount, selectIndex,
                                               [] { hidePanel("ItemBoxBatchUsePanel"); });
}

void ItemComboboxComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (!item.isNone())
        text->setText(item.text());
}

} // namespace TQ::UI
