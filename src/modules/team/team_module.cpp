/*
 * Handles invitations to a team and the partner in it. Pushes add to InviteList, and
 * SendConfirmInvited answers an entry, with answering holding the players whose reply is still
 * awaited. Partner is set when somebody joins and cleared when they quit. Changes to the list fire
 * UpdateTeamInvites, and changes to the partner fire UpdateTeamInfo.
 */
#include "modules/team/team_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "modules/system/server_time.h"

namespace TQ {

using NetProto::InvitedVo;
using NetProto::PlayerBaseVo;

static constexpr size_t MOST_INVITATIONS = 999;

void TeamFacade::send_queryPlayers(Target type, const std::string& param,
                                   OnReply<std::vector<PlayerBaseVo>> onReply)
{
    HOTFIX(send_queryPlayers, type, param, onReply);
    Send(QUERY_PLAYERS, Params{{"type", type}, {"param", param}}, std::move(onReply));
}

void TeamFacade::send_invite(int64_t target, Target type, const std::string& param, OnCode onReply)
{
    HOTFIX(send_invite, target, type, param, onReply);
    Send(INVITE, Params{{"target", target}, {"type", type}, {"param", param}}, std::move(onReply));
}

void TeamFacade::send_confirmInvited(int64_t inviterId, bool agree, OnCode onReply)
{
    HOTFIX(send_confirmInvited, inviterId, agree, onReply);
    Send(CONFIRM_INVITED, Params{{"inviterId", inviterId}, {"agree", agree}}, std::move(onReply));
}

void TeamFacade::send_urge(OnCode onReply)
{
    HOTFIX(send_urge, onReply);
    Send(URGE, {}, std::move(onReply));
}

void TeamFacade::send_quit(OnCode onReply)
{
    HOTFIX(send_quit, onReply);
    Send(QUIT, {}, std::move(onReply));
}

void TeamModule::SendQueryPlayers(Target type, const std::string& param)
{
    HOTFIX(SendQueryPlayers, type, param);
    // The reply is dropped here; nothing of it is stored.
    send_queryPlayers(type, param, [](auto&) {});
}

void TeamModule::SendInvite(int64_t playerId, Target type, const std::string& param)
{
    HOTFIX(SendInvite, playerId, type, param);
    send_invite(playerId, type, param, onSuccess([] { needs::toast(Lang::To("组队邀请已发送")); }));
}

void TeamModule::SendConfirmInvited(int64_t playerId, bool agree)
{
    HOTFIX(SendConfirmInvited, playerId, agree);
    // The insert fails while an answer to the same player is under way, so a second tap sends
    // nothing.
    if (!answering.insert(playerId).second)
        return;
    send_confirmInvited(playerId, agree, [self = Ref(this), playerId, agree](int32_t code) {
        // Taken out whatever the code says, so that a failed answer can be tried again.
        self->answering.erase(playerId);
        if (code == 0)
            self->OnConfirmed(playerId, agree);
        else
            self->DropOverdue();
    });
}

void TeamModule::OnConfirmed(int64_t playerId, bool agree)
{
    HOTFIX(OnConfirmed, playerId, agree);
    // Reads inviterVo unchecked, which relies on onRec_invited turning away invitations without
    // one.
    auto answered = std::ranges::find(InviteList, playerId,
                                      [](auto& invitation) { return invitation.inviterVo->id; });
    // Agreeing to one invitation settles all the others, while refusing removes just the first
    // from that player. It may be gone by the time of the reply, hence the check against the end.
    if (agree)
        InviteList.clear();
    else if (answered != InviteList.end())
        InviteList.erase(answered);
    needs::toast(Lang::To(agree ? "同意邀请成功" : "拒绝邀请成功"));
    Event.fireEvent(EventID::UpdateTeamInvites);
}

/// The server may have forgotten them already.
void TeamModule::DropOverdue()
{
    HOTFIX(DropOverdue);
    // erase_if returns how many it removed, so the event is fired only if the list changed.
    if (std::erase_if(InviteList, [](auto& one) { return ticksUntil(one.time) <= 0; }))
        Event.fireEvent(EventID::UpdateTeamInvites);
}

/// Only one that has time left waits for an answer.
void TeamModule::onRec_invited(const InvitedVo& invitation)
{
    HOTFIX(onRec_invited, invitation);
    if (!invitation.inviterVo)
        return;
    needs::toast(Lang::To("{0}同意了你的邀请", invitation.inviterVo->name));
    // Zero time left counts as overdue, the same limit as in DropOverdue.
    if (ticksUntil(invitation.time) <= 0)
        return;
    // At 999 entries the one that came first makes room, so the list never grows past that through
    // this push.
    if (InviteList.size() >= MOST_INVITATIONS)
        InviteList.erase(InviteList.begin());
    InviteList.push_back(invitation);
    Event.fireEvent(EventID::UpdateTeamInvites);
}

void TeamModule::onRec_refuseInvite(const PlayerName& name)
{
    HOTFIX(onRec_refuseInvite, name);
    needs::toast(Lang::To("{0}拒绝了你的邀请", name));
}

void TeamModule::onRec_joined(const PlayerBaseVo& player)
{
    HOTFIX(onRec_joined, player);
    // A new object replaces the former partner, which is not altered for those who still hold it.
    Partner = std::make_shared<PlayerBaseVo>(player);
    Event.fireEvent(EventID::UpdateTeamInfo);
}

void TeamModule::onRec_memberUrged()
{
    HOTFIX(onRec_memberUrged);
    // Without a partner there is no name to show, so the reminder is ignored.
    if (Partner)
        needs::toast(Partner->name + Lang::To("提醒您进入关卡"));
}

void TeamModule::onRec_memberQuited()
{
    HOTFIX(onRec_memberQuited);
    if (!Partner)
        return;
    // The name is needed for the message, so it is read before Partner is cleared.
    needs::toast(Partner->name + Lang::To("已退出组队"));
    Partner = nullptr;
    Event.fireEvent(EventID::UpdateTeamInfo);
}

} // namespace TQ

DESCRIBE(TQ::TeamModule);
