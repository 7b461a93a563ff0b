#pragma once
#include "config/records/growth/item.h"
#include "modules/item/item_facade.h"

namespace TQ {

class ItemData;

/// The bag of everything that stacks, kept in step with all that replies cost and bring.
class ItemModule : public ItemFacade {
public:
    using Stack = Shared<NetProto::ItemVo>;
    using Items = std::vector<Shared<ItemData>>;

    static inline Shared<ItemModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    void SendUseSingleItem(int64_t itemId, Action onDone);
    void SendUseMultiItem(int32_t baseId, int32_t amount, Action onDone);
    /// Opens so many boxes and takes the reward with that index from each.
    void SendSelectItemReward(int32_t baseId, int32_t amount, int32_t index, Action onDone);

    int32_t GetItemAmount(int32_t baseId) const;
    /// How many stacks the bag may have, for the player's eyes; the server decides.
    int32_t GetMaxCount() const;

    void AddNewItemMark(int32_t baseId);
    void RemoveNewItemMark(int32_t baseId);
    bool IsNewItem(int32_t baseId) const;

    Items GetAll(UI::PackType type) const;
    Items GetAllGems(bool includeHighest) const;
    /// Those that fit into equipment of that part.
    Items GetGems(NetProto::PartType part) const;

    std::vector<Stack> itemVos;    // none of them null
    std::vector<int32_t> newItems; // not looked at yet; one that came twice stands here twice

    static constexpr std::tuple outlives{&ItemModule::newItems};

private:
    void OnCost(const NetProto::CostItemResult& cost);
    void OnReward(const NetProto::RewardResult& reward);

    REFLECT_DERIVED(ItemModule, ItemFacade, instance, itemVos, newItems)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ItemModule);
