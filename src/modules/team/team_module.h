/*
 * Declares the team feature's requests, its pushed messages and its state. TeamFacade sends
 * requests under module 26 and hands each reply to a callback. TeamModule derives from it and
 * keeps what outlasts one request: the invitations, the partner and the ids of players being
 * answered. Messages that the server sends unasked reach the onRec_ methods through the pushes
 * table.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/team.h"

#include <set>

namespace TQ {

/// The requests about teams.
class TeamFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 26;
    // Counts up from 1, so QUIT is 5. A new name in the middle would shift the numbers after it.
    enum : int16_t { QUERY_PLAYERS = 1, INVITE, CONFIRM_INVITED, URGE, QUIT };
    // Pushed commands are negative, which keeps them apart from the requests above.
    enum : int16_t {
        INVITED = -1,
        REFUSE_INVITE = -2,
        JOINED = -3,
        MEMBER_URGED = -4,
        MEMBER_QUITED = -5
    };
    using Target = NetProto::TeamTargetType;

    void send_queryPlayers(Target type, const std::string& param,
                           OnReply<std::vector<NetProto::PlayerBaseVo>> onReply);
    void send_invite(int64_t target, Target type, const std::string& param, OnCode onReply);
    void send_confirmInvited(int64_t inviterId, bool agree, OnCode onReply);
    void send_urge(OnCode onReply);
    void send_quit(OnCode onReply);

    REFLECT_DERIVED(TeamFacade, ModuleBase)
};

/// The partner for a chapter, and the invitations that wait for an answer.
class TeamModule : public TeamFacade {
public:
    static inline Shared<TeamModule> instance;

    void SendQueryPlayers(Target type, const std::string& param);
    void SendInvite(int64_t playerId, Target type, const std::string& param);
    /// Not while an answer to that player is on its way.
    void SendConfirmInvited(int64_t playerId, bool agree);

    void onRec_invited(const NetProto::InvitedVo& invitation);
    void onRec_refuseInvite(const PlayerName& name);
    void onRec_joined(const NetProto::PlayerBaseVo& player);
    void onRec_memberUrged();
    void onRec_memberQuited();

    std::vector<NetProto::InvitedVo> InviteList; // each has its inviter
    Shared<NetProto::PlayerBaseVo> Partner;

    static constexpr std::tuple outlives{&TeamModule::InviteList};
    // Ties a pushed number to the method that takes its payload. A new push needs both a number in
    // the enum and an entry here.
    static constexpr std::tuple pushes{NetCmd{INVITED, &TeamModule::onRec_invited},
                                       NetCmd{REFUSE_INVITE, &TeamModule::onRec_refuseInvite},
                                       NetCmd{JOINED, &TeamModule::onRec_joined},
                                       NetCmd{MEMBER_URGED, &TeamModule::onRec_memberUrged},
                                       NetCmd{MEMBER_QUITED, &TeamModule::onRec_memberQuited}};

private:
    void OnConfirmed(int64_t playerId, bool agree);
    void DropOverdue();

    // Keyed by player id, so answers to different players can be told apart. It is not in the
    // reflected list below.
    std::set<int64_t> answering;

    REFLECT_DERIVED(TeamModule, TeamFacade, instance, InviteList, Partner)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::TeamModule);
