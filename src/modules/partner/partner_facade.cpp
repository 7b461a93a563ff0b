/*
 * Turns each partner request into a command number and named parameters, and sends it with the
 * caller's callback. No state is kept here; PartnerModule applies the replies to its own record.
 */
#include "modules/partner/partner_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

using NetProto::MateAdventureVo;
using NetProto::MateBreakUpVo;
using NetProto::PartnerChatVo;
using NetProto::PartnerGiftsVo;
using NetProto::TalentFinishEffectVo;

void PartnerFacade::send_chatToPartner(int32_t partnerId, OnReply<PartnerChatVo> onReply)
{
    HOTFIX(send_chatToPartner, partnerId, onReply);
    // Send's argument moves onReply away, so HOTFIX, which also takes it, has to stand before this
    // line. The same order holds in the methods below.
    Send(CHAT_TO_PARTNER, Params{{"partnerId", partnerId}}, std::move(onReply));
}

void PartnerFacade::send_giftsToPartner(int32_t partnerId, int32_t itemId,
                                        OnReply<PartnerGiftsVo> onReply)
{
    HOTFIX(send_giftsToPartner, partnerId, itemId, onReply);
    Send(GIFTS_TO_PARTNER, Params{{"partnerId", partnerId}, {"itemId", itemId}},
         std::move(onReply));
}

void PartnerFacade::send_becomeHelpMate(int32_t partnerId, OnReply<int32_t> onReply)
{
    HOTFIX(send_becomeHelpMate, partnerId, onReply);
    Send(BECOME_HELP_MATE, Params{{"partnerId", partnerId}}, std::move(onReply));
}

void PartnerFacade::send_breakUpMate(int32_t partnerId, OnReply<MateBreakUpVo> onReply)
{
    HOTFIX(send_breakUpMate, partnerId, onReply);
    Send(BREAK_UP_MATE, Params{{"partnerId", partnerId}}, std::move(onReply));
}

void PartnerFacade::send_adventure(int32_t partnerId, OnReply<MateAdventureVo> onReply)
{
    HOTFIX(send_adventure, partnerId, onReply);
    Send(ADVENTURE, Params{{"partnerId", partnerId}}, std::move(onReply));
}

void PartnerFacade::send_finishAdventure(OnReply<TalentFinishEffectVo> onReply)
{
    HOTFIX(send_finishAdventure, onReply);
    // Names no partner: the player's record has room for a single adventure, with one partner id
    // and one finish time.
    Send(FINISH_ADVENTURE, {}, std::move(onReply));
}

} // namespace TQ
