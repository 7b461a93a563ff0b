#pragma once
#include "config/records/growth/partner.h"
#include "modules/partner/chat_data.h"
#include "modules/partner/partner_facade.h"

namespace TQ {

/// A partner on the partners' screen.
struct PartnerTempData {
    Shared<NetProto::PartnerData> PartnerData; // a fresh one for a stranger
    Ptr<const Config::PartnerConfigLO> PartnerConfigLO;
    Ptr<const Config::PartnerLevelConfigLO> PartnerLevelConfigLO; // none if the table lacks it
    REFLECT(PartnerTempData, PartnerData, PartnerConfigLO, PartnerLevelConfigLO)
};

/// The members of the sects whom the player cures, talks to, and sends on adventures.
class PartnerModule : public PartnerFacade {
public:
    /// Of `btnType`: those who can be befriended, by a player of the other sex.
    static constexpr int32_t COMPANION = 3;

    static inline Shared<PartnerModule> instance;

    void OnServerSync(const Any& data) override;

    void SendChatToPartner(int32_t partnerId, Action onDone);
    /// The item is a row of GiftsConfigLO.
    void SendGiftsToPartner(int32_t partnerId, int32_t itemId, Action onDone);
    void SendBecomeHelpMate(int32_t partnerId, Action onDone);
    void SendBreakUpMate(int32_t partnerId, Action onDone);
    void SendAdventure(int32_t partnerId, Action onDone);
    void SendFinishAdventure(Action onDone);

    int32_t SectServiceMaxChatTimes() const;  // a day, for each partner
    int32_t SectServiceMaxGiftsTimes() const; // the same
    int32_t SectServiceMaxHelpmateNum() const;
    int32_t SectServiceMaxAdventureTimes() const; // a day
    int32_t PartnerClientAdventureChatId() const;

    bool IsPartner(Ptr<const Config::PartnerConfigLO> partner) const;
    /// Null for one that the player has never dealt with.
    Shared<NetProto::PartnerData> Known(int32_t partnerId) const;
    PartnerTempData GetPartnerTempDataByConfig(Ptr<const Config::PartnerConfigLO> partner) const;
    /// Those whose levels are of that type, or all for 0; the highest come first.
    std::vector<PartnerTempData> PartnerDataList(int32_t levelType) const;

    /// Adds one of the partner's lines to the log; none if it has nothing to say.
    std::optional<UI::ChatData> GetPartnerChatData(int32_t partnerId);
    /// Adds that line to the log.
    void SetChatData(int32_t chatId);

    int64_t AdventureResidueTime() const; // in ticks; negative once it is due
    int32_t PartnerAdventureCount() const;

    Shared<NetProto::PartnerInfoVo> partnerInfoVo = nobody(); // never null
    std::vector<UI::ChatData> chatDataList;

    static constexpr std::tuple outlives{&PartnerModule::chatDataList};

private:
    static Shared<NetProto::PartnerInfoVo> nobody();
    /// Makes the record if there is none.
    NetProto::PartnerData& Met(int32_t partnerId);
    bool Say(const std::string& speaker, int32_t chatId);

    REFLECT_DERIVED(PartnerModule, PartnerFacade, instance, partnerInfoVo, chatDataList, COMPANION)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::PartnerModule);
