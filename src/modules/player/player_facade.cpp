/*
 * Packs the arguments of each player request under the names they are sent with and hands them on
 * together with the reply callback, which PlayerModule supplies.
 */
#include "modules/player/player_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void PlayerFacade::send_updateNotice(const std::string& notice, OnCode onReply)
{
    HOTFIX(send_updateNotice, notice, onReply);
    Send(COMMAND_UPDATE_NOTICE, Params{{"notice", notice}}, std::move(onReply));
}

void PlayerFacade::send_viewOther(int64_t otherId, OnReply<NetProto::OtherPlayerVo> onReply)
{
    HOTFIX(send_viewOther, otherId, onReply);
    Send(VIEW_OTHER, Params{{"otherId", otherId}}, std::move(onReply));
}

} // namespace TQ
