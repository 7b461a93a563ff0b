#pragma once
#include "config/records/combat/dungeon.h"
#include "engine/ui/scroll_view.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/rewards.h"

namespace TQ::UI {

class SweepBtnObject;
class SweepItemComponent;

/// Counts the sweeps that the player can pay: with items as far as they go, then with currency.
struct SweepCostProxy {
    using Chapter = Config::DungeonChapterConfigLO;
    static constexpr int32_t SweepMaxCount = 5;

    /// As many as the cost of the challenge allows, but 1 even where that is not `isEnough`.
    static int32_t GetMaxSweepCount(const Chapter& chapter, bool& isEnough);
    /// Whether they pay for one at least.
    static bool TryCostItem(const Chapter& chapter, int32_t most, int32_t& count);
    /// Whether it pays for all.
    static bool TryCostCurrency(const Chapter& chapter, int32_t most, int32_t& count);
    /// `currencyCount` is what the items leave open, whether it can be paid or not.
    static bool CanSweepAll(const Chapter& chapter, int32_t sweeps, int32_t& itemCount,
                            int32_t& currencyCount);
};

/// Tells the player what is missing, if anything is.
bool maySweep(const Config::DungeonChapterConfigLO& chapter, bool hasVitality, bool isPaid);

/// Clears a completed chapter without a battle, and lists what each sweep has brought.
class SweepPanel : public UIPanelBase {
public:
    struct OpenData {
        int32_t chapterid = 0;
        bool autoSweepSingle = false; // sweeps once as soon as it is shown
        REFLECT(OpenData, chapterid, autoSweepSingle)
    };
    struct SweepRewardData {
        int32_t index = 0;
        std::vector<NetProto::RewardResult> rewards;
        REFLECT(SweepRewardData, index, rewards)
    };
    using Sweeps = std::vector<SweepRewardData>; // what OnRefreshSweep carries

    Ref<SweepBtnObject> sweepAllBtn, sweepSingleBtn;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> content;
    Ref<SweepItemComponent> itemTemplate;
    std::vector<Ref<SweepItemComponent>> itemList;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void RefreshRewards(const Sweeps& sweeps);
    void RefreshBtnObj();
    Ptr<SweepItemComponent> GetSweepItem(int32_t index);

    Ptr<const Config::DungeonChapterConfigLO> chapterlo;

    REFLECT_DERIVED(SweepPanel, UIPanelBase, sweepAllBtn, sweepSingleBtn, scrollRect, content,
                    itemTemplate)
};

/// A button that sweeps, with what it will charge.
class SweepBtnObject : public Component {
public:
    enum class BtnType : int32_t { SweepSingle, SweepAll };
    enum class SweepCostState : int32_t { Item, Item_Gold, Gold, Disable };

    void Init();
    void Refresh(Ptr<const Config::DungeonChapterConfigLO> chapter);
    void OnSweepClick();

    Ref<Button> sweepBtn;
    Ref<StateRoot> stateRoot; // by SweepCostState
    Ref<CommonCost> itemCost, currencyCost;
    BtnType btnType{};
    SweepCostState sweepCostState = SweepCostState::Disable;

private:
    void RefreshCost();
    Config::CostSO GetCostSO(const Config::CostSO& cost, int32_t count) const;
    SweepPanel::SweepRewardData
    GetRewardData(int32_t index, const std::vector<NetProto::RewardResult>& rewards) const;

    Ptr<const Config::DungeonChapterConfigLO> chapterlo;
    int32_t sweepCount = 0, itemCostCount = 0, currencyCostCount = 0;
    bool vatalityEnough = false;

    REFLECT_DERIVED(SweepBtnObject, Component, sweepBtn, stateRoot, itemCost, currencyCost, btnType,
                    OnSweepClick)
};

/// The block of a SweepRewardData.
class SweepItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> nameTxt;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> content;
    Ref<RewardItemComponent> itemTemplate;
    std::vector<Ref<RewardItemComponent>> itemList;

private:
    Ptr<RewardItemComponent> GetRewardItem(int32_t index);

    REFLECT_DERIVED(SweepItemComponent, ItemComponentBase, nameTxt, scrollRect, content,
                    itemTemplate)
};

} // namespace TQ::UI
