#pragma once
#include "config/records/content/charge.h"
#include "modules/welfare/welfare_card_facade.h"

namespace TQ {

/// Of a level's normal reward.
enum class WelfareCardNormalType : int32_t { NoDraw, CanDraw, HasDraw };
/// Of its extra reward, which only a card that was bought has.
enum class WelfareCardExtraType : int32_t { NoDraw, CanDraw, HasDraw };

/// A level on the card's screen.
struct WelfareCardItemData {
    Ptr<const Config::WelfareCardLevelConfigLO> WelfareCardLevelConfigLO;
    TQ::WelfareCardNormalType WelfareCardNormalType{};
    TQ::WelfareCardExtraType WelfareCardExtraType{};
    REFLECT(WelfareCardItemData, WelfareCardLevelConfigLO, WelfareCardNormalType,
            WelfareCardExtraType)
};

/// One of the card's privileges.
struct WelfareCardAttributeData {
    std::string AttributeId;
    float AttributeValue = 0;
    REFLECT(WelfareCardAttributeData, AttributeId, AttributeValue)
};

/// The card with rewards for each of its levels; who buys it gets privileges and more rewards.
class WelfareCardModule : public WelfareCardFacade {
public:
    using LevelRow = Config::WelfareCardLevelConfigLO;
    using Levels = std::vector<Ptr<const LevelRow>>;
    using Item = WelfareCardItemData;

    static inline Shared<WelfareCardModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    // The action runs even if the server refuses:
    void SendLoad(Action onDone);
    void SendDraw(int32_t level, bool normal, Action onDone);
    void SendBatchDraw(Action onDone);

    const OrderedMap<int32_t, Levels>& WelfareCardLevelConfigDic() const; // by their cards
    std::vector<Item> welfareCardDataList() const;
    bool WelfareCardCanDraw(const Item& item) const; // the card has that level
    bool WelfareHasDrawNormal(const Item& item) const;
    bool WelfareHasDrawExtra(const Item& item) const;
    int32_t WelfareCardRewardsCount() const; // levels with something to draw
    int64_t ExpireDateTime() const;          // ticks until then, negative after it
    /// Null if the table lacks that level.
    Ptr<const LevelRow> CurrentLevelWelfareCardLevelConfigLO() const;

    /// A privilege's value; 0 unless the card was bought.
    float WelfareCardAtttibute(std::string_view key) const;
    std::vector<WelfareCardAttributeData> WelfareCardAttributeDataList() const;

    Shared<NetProto::WelfareCardInfoVo> welfareCardInfoVo; // none before the login

private:
    OnRewards afterDraw(Action onDone);
    void RewardWelfareCard(const NetProto::RewardResult& reward);
    Levels levels() const; // of the player's card
    Ptr<const Config::WelfareCardConfigLO> card() const;

    mutable OrderedMap<int32_t, Levels> welfareCardLevelConfigDic;

    REFLECT_DERIVED(WelfareCardModule, WelfareCardFacade, instance, welfareCardInfoVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::WelfareCardModule);
