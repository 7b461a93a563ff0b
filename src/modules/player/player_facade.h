/*
 * Gives the player requests their command numbers and a send method each, while the push is only
 * numbered here and handled in PlayerModule.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/player.h"

namespace TQ {

/// The requests about players.
class PlayerFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 11;
    // VIEW_OTHER counts on to 2, so a name put before it would change the command that is sent.
    enum : int16_t { COMMAND_UPDATE_NOTICE = 1, VIEW_OTHER, PUSH_LEVEL_REWARDS = -1 };

    void send_updateNotice(const std::string& notice, OnCode onReply);
    void send_viewOther(int64_t otherId, OnReply<NetProto::OtherPlayerVo> onReply);

    REFLECT_DERIVED(PlayerFacade, ModuleBase)
};

} // namespace TQ
