/*
 * Numbers the partner requests and ties each one to the type of its reply, so that PartnerModule
 * can build on them without handling messages itself.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/partner.h"

namespace TQ {

/// The requests about partners.
class PartnerFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 28;
    // The values run from 1 to 6 in this order. A name put in between would shift all later
    // commands and break the agreement with the server.
    enum : int16_t {
        CHAT_TO_PARTNER = 1,
        GIFTS_TO_PARTNER,
        BECOME_HELP_MATE,
        BREAK_UP_MATE,
        ADVENTURE,
        FINISH_ADVENTURE
    };

    void send_chatToPartner(int32_t partnerId, OnReply<NetProto::PartnerChatVo> onReply);
    void send_giftsToPartner(int32_t partnerId, int32_t itemId,
                             OnReply<NetProto::PartnerGiftsVo> onReply);
    void send_becomeHelpMate(int32_t partnerId, OnReply<int32_t> onReply);
    void send_breakUpMate(int32_t partnerId, OnReply<NetProto::MateBreakUpVo> onReply);
    void send_adventure(int32_t partnerId, OnReply<NetProto::MateAdventureVo> onReply);
    void send_finishAdventure(OnReply<NetProto::TalentFinishEffectVo> onReply);

    REFLECT_DERIVED(PartnerFacade, ModuleBase)
};

} // namespace TQ
