/*
 * Keeps the player's dealings with partners in step with the server and joins them with the config
 * tables for the screens. The login sets partnerInfoVo; after that each request's success callback
 * writes the reply into it before running onDone, and several then fire refresh events. Writers
 * reach a partner through Met, which makes a missing record, while the lists read through Known,
 * which leaves the map as it is. Chat lines, whether picked at random or given by id, all pass
 * through Say into chatDataList.
 */
#include "modules/partner/partner_module.h"

#include "config/lang.h"
#include "config/records/content/chat.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"

namespace TQ {

using Config::PartnerConfigLO;
using Config::PartnerConfigValueLO;
using NetProto::MateAdventureVo;
using NetProto::MateBreakUpVo;
using NetProto::PartnerChatVo;
using NetProto::PartnerData;
using NetProto::PartnerGiftsVo;
using NetProto::PartnerInfoVo;
using NetProto::TalentFinishEffectVo;

// Level 1 lets the level table be looked up for a partner never dealt with; the fields not named
// here keep their defaults.
static Shared<PartnerData> stranger(int32_t partnerId)
{
    return std::make_shared<PartnerData>(PartnerData{.partnerId = partnerId, .level = 1});
}

// The id -1 means that no adventure is under way. PartnerAdventureCount tests for it, so a plain
// default record would not do.
Shared<PartnerInfoVo> PartnerModule::nobody()
{
    HOTFIX_STATIC(nobody);
    return std::make_shared<PartnerInfoVo>(PartnerInfoVo{.adventurePartnerId = -1});
}

void PartnerModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<PartnerInfoVo>(data);
    // The other methods dereference partnerInfoVo unchecked, so a login without this record must
    // still leave an object here.
    partnerInfoVo = info ? info : nobody();
}

// Requests

void PartnerModule::SendChatToPartner(int32_t partnerId, Action onDone)
{
    HOTFIX(SendChatToPartner, partnerId, onDone);
    send_chatToPartner(partnerId, onSuccess([self = Ref(this), onDone](const PartnerChatVo& talk) {
                           CommonModule::ShowRewardTips(talk.rewardResults);
                           // Met makes the record on the first talk, so the reply always has
                           // somewhere to go. The fields are set before onDone and the events,
                           // whose receivers may read them.
                           auto& partner = self->Met(talk.partnerId);
                           partner.level = talk.level;
                           partner.exp = talk.exp;
                           partner.chatTimes = talk.chatTimes;
                           run(onDone);
                           self->Event.fireEvent(EventID::OnRefreshPartner);
                           self->Event.fireEvent(EventID::OnRefreshSect);
                       }));
}

void PartnerModule::SendGiftsToPartner(int32_t partnerId, int32_t itemId, Action onDone)
{
    HOTFIX(SendGiftsToPartner, partnerId, itemId, onDone);
    send_giftsToPartner(partnerId, itemId,
                        onSuccess([self = Ref(this), onDone](const PartnerGiftsVo& gift) {
                            CommonModule::ShowRewardTips(gift.rewardResults);
                            auto& partner = self->Met(gift.partnerId);
                            partner.level = gift.level;
                            partner.exp = gift.exp;
                            partner.giftsTimes = gift.giftsTimes;
                            run(onDone);
                            self->Event.fireEvent(EventID::OnRefreshPartner);
                        }));
}

void PartnerModule::SendBecomeHelpMate(int32_t partnerId, Action onDone)
{
    HOTFIX(SendBecomeHelpMate, partnerId, onDone);
    send_becomeHelpMate(partnerId, onSuccess([self = Ref(this), partnerId, onDone] {
                            // The reply's number is not used: success alone sets the flag and
                            // raises the count.
                            self->Met(partnerId).helpMate = true;
                            increase(self->partnerInfoVo->helpMaresNum);
                            run(onDone);
                        }));
}

void PartnerModule::SendBreakUpMate(int32_t partnerId, Action onDone)
{
    HOTFIX(SendBreakUpMate, partnerId, onDone);
    send_breakUpMate(partnerId,
                     onSuccess([self = Ref(this), partnerId, onDone](const MateBreakUpVo& left) {
                         auto& partner = self->Met(partnerId);
                         partner.level = left.level;
                         partner.exp = left.exp;
                         partner.helpMate = left.helpMate;
                         // The step of -1 takes back what SendBecomeHelpMate added.
                         increase(self->partnerInfoVo->helpMaresNum, -1);
                         run(onDone);
                     }));
}

void PartnerModule::SendAdventure(int32_t partnerId, Action onDone)
{
    HOTFIX(SendAdventure, partnerId, onDone);
    send_adventure(partnerId, onSuccess([self = Ref(this), onDone](const MateAdventureVo& begun) {
                       // A reference into the shared record, so these changes show wherever
                       // partnerInfoVo is read.
                       auto& info = *self->partnerInfoVo;
                       info.adventureTimes = begun.times;
                       info.adventurePartnerId = begun.partnerId;
                       info.adventureFinishTime = begun.finishTime;
                       run(onDone);
                   }));
}

void PartnerModule::SendFinishAdventure(Action onDone)
{
    HOTFIX(SendFinishAdventure, onDone);
    send_finishAdventure(onSuccess([self = Ref(this), onDone](const TalentFinishEffectVo& end) {
        CommonModule::Notify(end.rewardResults);
        CommonModule::ShowRewardTips(end.rewardResults);
        // Cleared before onDone and the event, so that PartnerAdventureCount already gives 0 when
        // they ask. The finish time stays behind and means nothing while the id is -1.
        self->partnerInfoVo->adventurePartnerId = -1;
        run(onDone);
        self->SetChatData(self->PartnerClientAdventureChatId());
        self->Event.fireEvent(EventID::OnRefreshSect);
    }));
}

// Limits

int32_t PartnerModule::SectServiceMaxChatTimes() const
{
    HOTFIX(SectServiceMaxChatTimes);
    // A missing row or unreadable number makes the limit 0, as with the other limits below.
    return numberIn(PartnerConfigValueLO::Get("SectService:maxChatTimes"));
}

int32_t PartnerModule::SectServiceMaxGiftsTimes() const
{
    HOTFIX(SectServiceMaxGiftsTimes);
    return numberIn(PartnerConfigValueLO::Get("SectService:maxGiftsTimes"));
}

int32_t PartnerModule::SectServiceMaxHelpmateNum() const
{
    HOTFIX(SectServiceMaxHelpmateNum);
    return numberIn(PartnerConfigValueLO::Get("SectService:maxHelpmateNum"));
}

int32_t PartnerModule::SectServiceMaxAdventureTimes() const
{
    HOTFIX(SectServiceMaxAdventureTimes);
    return numberIn(PartnerConfigValueLO::Get("SectService:maxAdventureTimes"));
}

int32_t PartnerModule::PartnerClientAdventureChatId() const
{
    HOTFIX(PartnerClientAdventureChatId);
    return numberIn(PartnerConfigValueLO::Get("PartnerClient:AdventureChatId"));
}

// The partners

bool PartnerModule::IsPartner(Ptr<const PartnerConfigLO> partner) const
{
    HOTFIX(IsPartner, partner);
    // The null test comes first because the rest reads the row. Partners of the player's own sex
    // are left out.
    return partner && partner->btnType == COMPANION &&
           partner->sex != PlayerModule::instance->GetSex();
}

Shared<PartnerData> PartnerModule::Known(int32_t partnerId) const
{
    HOTFIX(Known, partnerId);
    return valueIn(partnerInfoVo->partnerMap, partnerId);
}

PartnerData& PartnerModule::Met(int32_t partnerId)
{
    HOTFIX(Met, partnerId);
    // Indexing adds an empty entry for an unknown id, which is filled at once; an entry that was
    // already null is mended in the same way.
    auto& partner = partnerInfoVo->partnerMap[partnerId];
    if (!partner)
        partner = stranger(partnerId);
    return *partner;
}

PartnerTempData PartnerModule::GetPartnerTempDataByConfig(Ptr<const PartnerConfigLO> partner) const
{
    HOTFIX(GetPartnerTempDataByConfig, partner);
    if (!partner)
        return {};
    auto terms = Known(partner->id);
    // This record is not put into the map, so changes to it are lost. For a known partner the
    // result shares the map's own record instead.
    if (!terms)
        terms = stranger(partner->id);
    return {terms, partner, Config::PartnerLevelConfigLO::Get(terms->level)};
}

std::vector<PartnerTempData> PartnerModule::PartnerDataList(int32_t levelType) const
{
    HOTFIX(PartnerDataList, levelType);
    std::vector<PartnerTempData> partners;
    for (auto& [id, row] : PartnerConfigLO::GetAll()) {
        if (!IsPartner(row))
            continue;
        auto entry = GetPartnerTempDataByConfig(row);
        auto level = entry.PartnerLevelConfigLO;
        // Type 0 takes everyone, even a partner whose level has no row. With type 2, say, such a
        // partner is left out, since its type can't be told.
        if (levelType == 0 || (level && level->type == levelType))
            partners.push_back(std::move(entry));
    }
    // The negated level puts the highest first, and equal levels go by rising sectId: level 5 in
    // sect 2, level 5 in sect 1 and level 3 in sect 1 give (-5, 2), (-5, 1) and (-3, 1), so the
    // second comes first and the third last. Widening before the minus sign keeps the smallest
    // int32_t from overflowing. Full ties keep the table's order.
    std::ranges::stable_sort(partners, {}, [](const PartnerTempData& entry) {
        return std::pair(-int64_t{entry.PartnerData->level}, entry.PartnerConfigLO->sectId);
    });
    return partners;
}

// The log

bool PartnerModule::Say(const std::string& speaker, int32_t chatId)
{
    HOTFIX(Say, speaker, chatId);
    auto line = Config::ChatConfigLO::Get(chatId);
    if (!line)
        return false;
    auto type = fromText<ChatType>(line->type);
    if (type)
        chatDataList.push_back({*type, speaker + line->content.text()});
    else
        Log::Error("the chat line {0} is of no known type: {1}", chatId, line->type);
    // True only if a line was really added; GetPartnerChatData relies on this before it reads the
    // end of the log.
    return type.has_value();
}

std::optional<UI::ChatData> PartnerModule::GetPartnerChatData(int32_t partnerId)
{
    HOTFIX(GetPartnerChatData, partnerId);
    auto partner = PartnerConfigLO::Get(partnerId);
    if (!partner || partner->chatIds.empty())
        return {};
    auto& lines = partner->chatIds;
    // The result is used directly as an index, so this relies on between leaving out its upper
    // bound. An empty list was turned away above.
    auto chosen = size_t(chance::between(0, int32_t(lines.size())));
    // Without this check, back() could return an older line, or read from an empty log.
    if (!Say(partner->name.text() + Lang::To(":"), lines[chosen]))
        return {};
    return chatDataList.back();
}

void PartnerModule::SetChatData(int32_t chatId)
{
    HOTFIX(SetChatData, chatId);
    // The result is dropped: an id without a usable row just leaves the log unchanged.
    Say("", chatId);
}

// The adventure

int64_t PartnerModule::AdventureResidueTime() const
{
    HOTFIX(AdventureResidueTime);
    return ticksUntil(partnerInfoVo->adventureFinishTime);
}

int32_t PartnerModule::PartnerAdventureCount() const
{
    HOTFIX(PartnerAdventureCount);
    // Not a running total but 1 or 0, for an adventure that is due: partner 7 with -20 ticks left
    // gives 1, with 300 left gives 0, and the id -1 gives 0 whatever the time.
    return partnerInfoVo->adventurePartnerId != -1 && AdventureResidueTime() <= 0;
}

} // namespace TQ

DESCRIBE(TQ::PartnerModule);
