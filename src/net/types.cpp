/*
 * Fills the registries through which templates and scripts reach the network code, in one straight
 * pass that returns nothing. Descriptors from typeOf go in by address, grouped into the socket
 * component, plain records, enumerations and reply codes. Four enumerations get an extra dotted
 * name, and a list of member pointers opens selected fields and functions one by one. Last come
 * the LoginServerMgr instance and two accessors on LoginSocket. Nothing here opens a connection or
 * sends a message.
 */
#include "net/types.h"

#include "engine/script_members.h"
#include "foundation/values/netreward.h"
#include "net/login_server_mgr.h"
#include "net/login_socket.h"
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
#include "net/messages/help.h"
#include "net/messages/partner.h"
#include "net/messages/player.h"
#include "net/messages/post.h"
#include "net/messages/result.h"
#include "net/messages/result_codes.h"
#include "net/messages/system.h"
#include "net/messages/task.h"
#include "net/messages/welfare_card.h"
#include "net/net_dispatcher.h"
#include "net/net_mgr.h"
#include "net/packet.h"
#include "net/reconnect.h"
#include "net/relay.h"
#include "net/server_get_time.h"
#include "net/socket_demo.h"

// The entries made here exist only after this call, so it belongs before the loading of any
// template or script that relies on them. The lists are kept by hand and nothing checks that they
// are complete: a type left out still compiles, and its absence shows only when something looks
// for it.
void registerNetTypes()
{
    // SocketDemo is the one component in this function, the rest being protocol data and login
    // code. Its own REFLECT_DERIVED names address and port, so those two can be set from outside,
    // while the client it holds stays out of reflection.
    registerTypes({&typeOf<SocketDemo>()});
    // clang-format off
    registerTypes({ // records that no request or push names
        &typeOf<TQ::LoginData>(),
        &typeOf<TQ::LoginUser>(),
        &typeOf<TQ::ShieldProto>(),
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
    // With no message field of these types, no message's reflection leads to them, so they have to
    // be named here. LoginSocket::State is the odd one: it is nested in a class and describes the
    // local connection, not something in NetProto.
    registerTypes({ // enumerations that no message has
        &typeOf<TQ::LoginSocket::State>(),
        &typeOf<TQ::NetProto::ActivityType>(),
        &typeOf<TQ::NetProto::Quality>(),
        &typeOf<TQ::NetProto::RewardCostValue>(),
        &typeOf<TQ::NetProto::SkillType>(),
    });
    // These names leave out the NetProto level: TQ::NetProto::CurrencyType is entered as
    // "TQ.CurrencyType". The compiler checks only the type on the right. If the enumeration is
    // renamed, the string stays as it is, and scripts that use the old spelling go on matching it;
    // if the string is edited, they stop matching without a build error.
    members::addName("TQ.CurrencyType", typeOf<TQ::NetProto::CurrencyType>());
    members::addName("TQ.CostType", typeOf<TQ::NetProto::CostType>());
    members::addName("TQ.RewardType", typeOf<TQ::NetProto::RewardType>());
    members::addName("TQ.PartType", typeOf<TQ::NetProto::PartType>());
    // Most of these names end in ResultCode, but AccountResult, CostResult, PlayerResult,
    // RewardResults and TaskResult do not, so look for both endings when checking whether a code
    // type is already listed. The order is alphabetical, which keeps duplicates easy to spot.
    registerTypes({ // the failures that replies tell
        &typeOf<TQ::NetProto::AccountResult>(),
        &typeOf<TQ::NetProto::ActivityResultCode>(),
        &typeOf<TQ::NetProto::AdventureResultCode>(),
        &typeOf<TQ::NetProto::ArmorResultCode>(),
        &typeOf<TQ::NetProto::BarrackResultCode>(),
        &typeOf<TQ::NetProto::BoxResultCode>(),
        &typeOf<TQ::NetProto::ChatResultCode>(),
        &typeOf<TQ::NetProto::CostResult>(),
        &typeOf<TQ::NetProto::CountResultCode>(),
        &typeOf<TQ::NetProto::CrusadeResultCode>(),
        &typeOf<TQ::NetProto::CurrencyResultCode>(),
        &typeOf<TQ::NetProto::DungeonResultCode>(),
        &typeOf<TQ::NetProto::EmailResultCode>(),
        &typeOf<TQ::NetProto::EquipResultCode>(),
        &typeOf<TQ::NetProto::FashionResultCode>(),
        &typeOf<TQ::NetProto::FightResultCode>(),
        &typeOf<TQ::NetProto::FirstChargeResultCode>(),
        &typeOf<TQ::NetProto::FriendResultCode>(),
        &typeOf<TQ::NetProto::GiftResultCode>(),
        &typeOf<TQ::NetProto::GmResultCode>(),
        &typeOf<TQ::NetProto::GoogleAchievementResultCode>(),
        &typeOf<TQ::NetProto::ItemResultCode>(),
        &typeOf<TQ::NetProto::OrderResultCode>(),
        &typeOf<TQ::NetProto::PackResultCode>(),
        &typeOf<TQ::NetProto::PartnerResultCode>(),
        &typeOf<TQ::NetProto::PetResultCode>(),
        &typeOf<TQ::NetProto::PlayerResult>(),
        &typeOf<TQ::NetProto::RankingResultCode>(),
        &typeOf<TQ::NetProto::RewardResults>(),
        &typeOf<TQ::NetProto::SectResultCode>(),
        &typeOf<TQ::NetProto::SignResultCode>(),
        &typeOf<TQ::NetProto::SkillResultCode>(),
        &typeOf<TQ::NetProto::StoreResultCode>(),
        &typeOf<TQ::NetProto::StoreScoreResultCode>(),
        &typeOf<TQ::NetProto::TaskResult>(),
        &typeOf<TQ::NetProto::TeamResultCode>(),
        &typeOf<TQ::NetProto::TrainResultCode>(),
        &typeOf<TQ::NetProto::TravelResultCode>(),
        &typeOf<TQ::NetProto::VerifyResultCode>(),
        &typeOf<TQ::NetProto::VitalityResultCode>(),
        &typeOf<TQ::NetProto::WelfareCardResultCode>(),
    });
    // clang-format on
    // clang-format off
    members::addMembers<
        &Network::Packet::CheckBit,
        &Network::Packet::cmdid,
        &Network::Packet::isCompress,
        &Network::Packet::isError,
        &Network::Packet::isRaw,
        &Network::Packet::moduleid,
        &Network::Packet::obj,
        &Network::Packet::sn,
        &Network::Packet::STATE_COMPRESS,
        &Network::Packet::STATE_ERROR,
        &Network::Packet::STATE_RAW,
        &TQ::Desc::Server::objs,
        &TQ::LoginServerMgr::SplitServerCount,
        &TQ::LoginSocket::last_send_timer,
        &TQ::LoginSocket::reconnect,
        &TQ::LoginSocket::reconnect_key,
        &TQ::NetDispatcher::isStopMessage,
        &TQ::NetMgr::GetNextSN,
        &TQ::NetMgr::IsAwaitingReply,
        &TQ::NetMgr::StopWaiting,
        &TQ::NetProto::Help::send_data,
        &TQ::NetProto::IResult::isError,
        &TQ::NetProto::IResult::isSucc,
        &TQ::NetProto::Reward::BINDING_STR,
        &TQ::NetProto::Reward::REWARD_STR_LEN,
        &TQ::NetProto::Reward::UNBINDING_STR,
        &TQ::ServerGetTime::local_server_sub,
        &TQ::ShieldProto::Modules,
        &TQ::ShieldProto::Protos
    >();
    // clang-format on
    members::addInstance<TQ::LoginServerMgr>();
    // The accessor returns an address, so a caller works on the socket's own netMgr and not on a
    // copy. The unary plus turns the lambda into a plain function pointer, from whose signature
    // the owner type and the result type can be read.
    members::add(
        "netMgr", +[](TQ::LoginSocket& socket) { return &socket.netMgr; });
    // Works like the accessor above. The lambda must stay without captures, because one that
    // captures does not convert to a function pointer and the plus would no longer compile.
    members::add(
        "mainTimer", +[](TQ::LoginSocket& socket) { return &socket.mainTimer; });
}
