#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/player.h"

namespace TQ::NetProto {

/// An invitation into a team.
struct InvitedVo {
    Shared<PlayerBaseVo> inviterVo;
    TeamTargetType target{};
    Any param;
    int64_t time = 0;
    REFLECT(InvitedVo, inviterVo, target, param, time)
};

} // namespace TQ::NetProto
