/*
 * Fills the people part of the schema's type table: accounts, activities, chat, email, friends,
 * players, teams and rankings. Every call hands its template list to addProtoTypes, which keys
 * each type by its plain name and, unless it is an enum, attaches a maker that builds an empty
 * shared record.
 */
#include "net/messages/proto_types.h"

#include "net/messages/account.h"
#include "net/messages/activity.h"
#include "net/messages/chat.h"
#include "net/messages/email.h"
#include "net/messages/friend.h"
#include "net/messages/gm.h"
#include "net/messages/player.h"
#include "net/messages/post.h"
#include "net/messages/ranking.h"
#include "net/messages/system.h"
#include "net/messages/team.h"

namespace TQ::NetProto {

// Adds to the caller's map without clearing it. Registration uses emplace, so a plain name already
// present keeps its earlier entry.
void addPeopleRecords(ProtoTypes& types)
{
    addProtoTypes<AccountVo, LoginInfoVo, PlayerPeripheralInfo>(types);
    addProtoTypes<ActivityBuyGoodsVo, ActivityLotteryVo, ActivityRewardVo, ActivityVo,
                  DrawRewardResultVo, FacebookShareVo, GlobalActivityNewStateVo, HappyLotteryData>(
        types);
    addProtoTypes<ChatVoiceVo, ChatContent, ContentVo, LeaveMessageVo, MessageVo, PostVo>(types);
    addProtoTypes<DrawEmailRewardVo, DrawEmailVo, SystemEmailVo, EmailInfoVo, EmailReadVo>(types);
    addProtoTypes<BaseFriendInfoVo, DrawVitalityVo, FriendLoginInfoVo, PresentVo>(types);
    addProtoTypes<PlayerProperty>(types);
    addProtoTypes<CurrentInfo, PlayerBaseVo, OtherPlayerVo, PlayerVo>(types);
    addProtoTypes<TermPlayerVo, TermRewardVo>(types);
    addProtoTypes<CommonRankItemVo, RankingVo>(types);
    addProtoTypes<FakePostVo, SystemVo>(types);
    addProtoTypes<InvitedVo>(types);
}

} // namespace TQ::NetProto
