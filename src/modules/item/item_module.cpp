/*
 * Keeps the stacks of the bag on the client. OnServerSync replaces the whole list; after that,
 * OnCost and OnReward, registered in OnAwake, apply the item costs and rewards they are handed and
 * fire UpdatePackItem. The Send methods change no stack themselves: they send the request, show
 * the rewards of a successful reply and run onDone. The queries count the stacks or wrap them in
 * ItemData, and leave the bag as it is.
 */
#include "modules/item/item_module.h"

#include "config/config_value.h"
#include "config/records/growth/equip.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_data.h"
#include "modules/rows.h"

namespace TQ {

using NetProto::ItemUseVo;

static constexpr int32_t GEM = 3;
static constexpr int32_t HIGHEST_GEM = 9;

void ItemModule::OnAwake()
{
    HOTFIX(OnAwake);
    hear(*this, NetProto::CostType::ITEM, &ItemModule::OnCost);
    hear(*this, NetProto::RewardType::ITEM, &ItemModule::OnReward);
}

void ItemModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    itemVos = recordsOf<NetProto::ItemVo>(data);
}

// Shows the rewards first and runs onDone after them; SendSelectItemReward does it the other way
// round.
static auto afterUse(const Action& onDone)
{
    return onSuccess([onDone](const ItemUseVo& used) {
        CommonModule::Notify(used.rewardResults);
        run(onDone);
    });
}

void ItemModule::SendUseSingleItem(int64_t itemId, Action onDone)
{
    HOTFIX(SendUseSingleItem, itemId, onDone);
    send_useSingleItem(itemId, afterUse(onDone));
}

void ItemModule::SendUseMultiItem(int32_t baseId, int32_t amount, Action onDone)
{
    HOTFIX(SendUseMultiItem, baseId, amount, onDone);
    send_useMultiItem(baseId, amount, afterUse(onDone));
}

void ItemModule::SendSelectItemReward(int32_t baseId, int32_t amount, int32_t index, Action onDone)
{
    HOTFIX(SendSelectItemReward, baseId, amount, index, onDone);
    send_selectItemReward(baseId, amount, index, onSuccess([onDone](const ItemUseVo& used) {
                              run(onDone);
                              CommonModule::Notify(used.rewardResults);
                          }));
}

void ItemModule::OnCost(const NetProto::CostItemResult& cost)
{
    HOTFIX(OnCost, cost);
    // Costs name the kind, not the stack, so the first stack with that baseId pays.
    auto stack = std::ranges::find(itemVos, cost.code, &NetProto::ItemVo::baseId);
    if (stack == itemVos.end())
        return Log::Warning("item:{0} is spent but not in the bag", cost.code);
    // No stack is left at 0 or below here: 5 minus 5 removes it, 8 minus 5 leaves 3.
    if ((*stack)->amount <= cost.amount)
        itemVos.erase(stack);
    else
        increase((*stack)->amount, -int64_t{cost.amount});
    Event.fireEvent(EventID::UpdatePackItem);
}

void ItemModule::OnReward(const NetProto::RewardResult& reward)
{
    HOTFIX(OnReward, reward);
    // Such a reward is not put into the bag, so neither stacks nor marks change.
    if (reward.mail)
        return;
    auto id = reward.contents.number<int64_t>();
    // Rewards carry the stack's own id, so a second stack of the same baseId stays apart.
    auto stack = std::ranges::find(itemVos, id, &NetProto::ItemVo::id);
    if (stack != itemVos.end())
        increase((*stack)->amount, reward.amount);
    else
        itemVos.push_back(
            std::make_shared<NetProto::ItemVo>(NetProto::ItemVo{id, reward.code, reward.amount}));
    AddNewItemMark(reward.code);
    Event.fireEvent(EventID::UpdatePackItem);
}

int32_t ItemModule::GetItemAmount(int32_t baseId) const
{
    HOTFIX(GetItemAmount, baseId);
    auto stack = firstWith(itemVos, &NetProto::ItemVo::baseId, baseId);
    return stack ? stack->amount : 0;
}

int32_t ItemModule::GetMaxCount() const
{
    HOTFIX(GetMaxCount);
    return numberIn(Config::ConfigValueLO::TryGetValue("PACK_CELL_AMOUNT_LIMIT"));
}

void ItemModule::AddNewItemMark(int32_t baseId)
{
    HOTFIX(AddNewItemMark, baseId);
    newItems.push_back(baseId);
}

void ItemModule::RemoveNewItemMark(int32_t baseId)
{
    HOTFIX(RemoveNewItemMark, baseId);
    // Takes away one mark only: an item that came twice is still new after the first call.
    auto mark = std::ranges::find(newItems, baseId);
    if (mark != newItems.end())
        newItems.erase(mark);
}

bool ItemModule::IsNewItem(int32_t baseId) const
{
    HOTFIX(IsNewItem, baseId);
    return std::ranges::count(newItems, baseId) > 0;
}

ItemModule::Items ItemModule::GetAll(UI::PackType type) const
{
    HOTFIX(GetAll, type);
    Items all;
    for (auto& stack : itemVos) {
        // Stacks whose item the tables lack are left out, even for All.
        auto row = Config::ItemConfigLO::TryGetValue(stack->baseId);
        if (row && (type == UI::PackType::All || type == Config::ItemCommon::GetPackType(*row)))
            all.push_back(std::make_shared<ItemData>(stack));
    }
    // By itemType, then by falling code: within a type 105 comes before 101, as -105 is less than
    // -101. Widening before the minus keeps the lowest int32_t from overflowing.
    std::ranges::stable_sort(all, {}, [](auto& item) {
        return std::pair(item->itemConfigLO->itemType, -int64_t{item->code});
    });
    return all;
}

ItemModule::Items ItemModule::GetAllGems(bool includeHighest) const
{
    HOTFIX(GetAllGems, includeHighest);
    Items all;
    for (auto& stack : itemVos) {
        auto row = Config::ItemConfigLO::TryGetValue(stack->baseId);
        if (!row || row->itemType != GEM)
            continue;
        auto gem = Config::GemConfigLO::TryGetValue(stack->baseId);
        // Level 8 passes either way, level 9 only with includeHighest; a gem without a GemConfigLO
        // row has no level to test and stays.
        if (includeHighest || !gem || gem->level < HIGHEST_GEM)
            all.push_back(std::make_shared<ItemData>(stack));
    }
    return all;
}

ItemModule::Items ItemModule::GetGems(NetProto::PartType part) const
{
    HOTFIX(GetGems, part);
    Items all = GetAllGems(true);
    // Here a missing row does exclude the gem, for there are no parts to match.
    std::erase_if(all, [part](auto& gem) {
        auto row = Config::GemConfigLO::TryGetValue(gem->code);
        return !row || !std::ranges::count(row->partTypes, part);
    });
    return all;
}

} // namespace TQ

DESCRIBE(TQ::ItemModule);
