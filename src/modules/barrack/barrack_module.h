#pragma once
#include "modules/barrack/barrack_data.h"
#include "modules/barrack/barrack_facade.h"
#include "net/messages/store.h"

namespace TQ {

/// The suits of one sect.
struct SectCardSuit {
    int32_t sectId = 0;
    std::vector<int32_t> cardSuitIds;
    int32_t activeCount = 0;
    REFLECT(SectCardSuit, sectId, cardSuitIds, activeCount)
};

/// The cards that the player hires, buys and takes apart, and the suits that they pay for.
class BarrackModule : public BarrackFacade {
public:
    using Suits = std::vector<Ptr<const Config::BarrackCardSuitAttrsConfigLO>>;
    using Lottery = Config::BarrackLotteryTypeConfigLO;
    using OnHired = std::function<void(const std::vector<NetProto::RewardResult>& rewards)>;

    static inline Shared<BarrackModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    // With `isItem` the server takes the item in place of the currency:
    void SendNormalOne(bool isItem, OnHired endAct);
    void SendNormalFive(bool isItem, OnHired endAct);
    void SendAdvanceOne(bool isItem, OnHired endAct);
    void SendAdvanceFive(bool isItem, OnHired endAct);
    void SendDecomposition(int32_t cardId, int32_t amount, Action endAct);
    void SendActivationCombination(int32_t suitId);

    int32_t GetCardCount(int32_t cardId) const;
    bool IsActive(int32_t suitId) const;
    float GetAttrValue(std::string_view key) const;
    Suits GetCardSuitBySectId(int32_t sectId) const;
    /// Whether the player has the cards for a suit of an unlocked sect.
    bool HasCardSuit2Active() const;
    bool HasSectCardSuit2Active(int32_t sectId) const;

    // Never null:
    Ptr<const Lottery> NormalConfig() const;
    Ptr<const Lottery> AdvanceConfig() const;
    bool HasNormalFreeCardGet() const;
    bool HasAdvanceFreeCardGet() const;
    bool HasFreeCardGet() const;
    /// The oldest of very many are forgotten.
    void AddLog(Shared<NetProto::PostVo> post);

    // The card store:
    void GetStoreInfo(Action endAct);
    void SendRefresh(Action endAct);
    void SendBuy(int32_t goodsId);
    bool IsBuyed(int32_t goodsId) const;
    /// Of the next refresh by hand; null once none is left.
    Ptr<const Config::CostSO> GetRefreshCost() const;

    Shared<NetProto::StoreInfoVo> CardStore; // none until it is fetched
    bool ShowBuyCheck = true;                // the store asks before it sells
    std::vector<PackCard> PackCards;         // all of the table, held or not
    OrderedMap<int32_t, int32_t> CardDict;   // amounts by card
    Config::AttributeMap AttrDict;           // what the suits add to the player
    std::vector<SectCardSuit> SectCardSuits;
    OrderedMap<int32_t, Suits> SectCardDict;
    std::vector<int32_t> ActiveCardSuit;
    std::vector<Shared<NetProto::PostVo>> LogList;
    int64_t NormalFreeTime = 0, AdvanceFreeTime = 0; // of the next free draw, as a time stamp
    std::string tenKey = "PICK_ON_TEN", hundredKey = "PICK_ON_HUNDRED";

private:
    void Hire(bool isNormal, bool isSingle, bool isItem, OnHired endAct);
    void OnActivated(int32_t suitId);
    void RewardCard(const NetProto::RewardResult& reward);
    void CostCard(const NetProto::CostItemResult& cost);
    void AddCards(int32_t cardId, int64_t change);
    void InitSectCardSuits();
    void UpdateSuitCardAttrs();
    void UpdateAttrDict();
    void InitPackCards();

    std::vector<Config::AttributeMap> suitCardAttrs; // of the active suits and complete sects

    REFLECT_DERIVED(BarrackModule, BarrackFacade, instance, CardStore, ShowBuyCheck, PackCards,
                    CardDict, AttrDict, SectCardSuits, SectCardDict, ActiveCardSuit, LogList,
                    NormalFreeTime, AdvanceFreeTime, tenKey, hundredKey)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::BarrackModule);
