#include "net/types.h"

#include "engine/script/members.h"
#include "net/login_server_mgr.h"
#include "net/messages/account.h"
#include "net/messages/activity.h"
#include "net/messages/adventure.h"
#include "net/messages/barrack.h"
#include "net/messages/chat.h"
#include "net/messages/currency.h"
#include "net/messages/dungeon.h"
#include "net/messages/email.h"
#include "net/messages/equip.h"
#include "net/messages/fight.h"
#include "net/messages/first_charge.h"
#include "net/messages/friend.h"
#include "net/messages/partner.h"
#include "net/messages/player.h"
#include "net/messages/post.h"
#include "net/messages/system.h"
#include "net/messages/task.h"
#include "net/messages/welfare_card.h"
#include "net/socket_demo.h"

void registerNetTypes()
{
    registerTypes({&typeOf<SocketDemo>()});
    // clang-format off
    members::addTypes({ // records that no request or push names
        &typeOf<TQ::LoginData>(),
        &typeOf<TQ::LoginUser>(),
        &typeOf<TQ::NetProto::AccountVo>(),
        &typeOf<TQ::NetProto::ActivityLotteryVo>(),
        &typeOf<TQ::NetProto::AdventureFightEndParam>(),
        &typeOf<TQ::NetProto::BarrackLoginInfo>(),
        &typeOf<TQ::NetProto::ChallengeEndParam>(),
        &typeOf<TQ::NetProto::ChapterInfo>(),
        &typeOf<TQ::NetProto::Currency>(),
        &typeOf<TQ::NetProto::CurrentInfo>(),
        &typeOf<TQ::NetProto::DungeonChapterRecord>(),
        &typeOf<TQ::NetProto::EmailInfoVo>(),
        &typeOf<TQ::NetProto::EquipLoginInfo>(),
        &typeOf<TQ::NetProto::FacebookShareVo>(),
        &typeOf<TQ::NetProto::FakePostVo>(),
        &typeOf<TQ::NetProto::FirstChargeLoginInfo>(),
        &typeOf<TQ::NetProto::FriendLoginInfoVo>(),
        &typeOf<TQ::NetProto::HappyLotteryData>(),
        &typeOf<TQ::NetProto::LeaveMessageVo>(),
        &typeOf<TQ::NetProto::PlayerFightUnit>(),
        &typeOf<TQ::NetProto::TalentStartEffect>(),
        &typeOf<TQ::NetProto::TaskRemovedVo>(),
        &typeOf<TQ::NetProto::TermPlayerVo>(),
        &typeOf<TQ::NetProto::TermRewardVo>(),
        &typeOf<TQ::NetProto::WelfareCardLevelVo>(),
    });
    // clang-format on
}
