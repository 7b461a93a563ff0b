/*
 * Shows the player's team partner and the invitations of others, both as TeamModule holds them.
 * The list panel fills its rows from InviteList and does so again on UpdateTeamInvites. Each row
 * runs a countdown, and the buttons and the end of that countdown all go through Answer.
 */
#include "panels/modes/team.h"

#include "config/records/combat/dungeon.h"
#include "modules/player/player_module.h"
#include "modules/system/server_time.h"
#include "modules/team/team_module.h"

namespace TQ::UI {

void TeamInfo::Init()
{
    HOTFIX(Init);
    onClick(inviteBtn, [] { toast("接受组队邀请后，队友会出现在这里"); });
}

void TeamInfo::UpdateInfo()
{
    HOTFIX(UpdateInfo);
    auto& player = *PlayerModule::instance;
    setSprite(myIcon, PlayerModule::GetIcon(player.GetSex()));
    myName->setText(player.GetName());
    auto& partner = TeamModule::instance->Partner;
    // Invite button and partner exclude each other: one of them is shown, according to whether
    // there is a partner.
    setShown(inviteBtn, !partner);
    setShown(partnerBtn, partner != nullptr);
    if (!partner)
        return;
    setSprite(partnerIcon, PlayerModule::GetIcon(partner->sex));
    partnerName->setText(partner->name);
}

void TeamInviteInfoBtn::UpdateInfo()
{
    HOTFIX(UpdateInfo);
    size_t count = TeamModule::instance->InviteList.size();
    object().setActive(count > 0);
    numTxt->setText(filled(count < 100 ? "{0}" : "{0}+", count));
}

void TeamInviteItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto invitation = item.as<NetProto::InvitedVo>();
    if (!invitation || !invitation->inviterVo)
        return;
    // Kept because CountDown and Answer run after this call. The check above makes sure that
    // Answer finds an inviterVo.
    Data = *invitation;
    auto& inviter = *Data.inviterVo;
    roleIcon->SetData(inviter.sex, inviter.level);
    roleName->SetData(inviter.name, inviter.sex);
    fightTxt->setText(Lang::To("战") + Lang::To(":<size=45>{0}</size>", inviter.fight));
    auto chapter = Config::DungeonChapterConfigLO::Get(Data.param.number<int32_t>());
    characterName->setText(Lang::To("目标:{0}", chapter ? std::string(chapter->name) : ""));
    onClick(agreeBtn, this, [](auto& self) { self.Answer(true); });
    onClick(refuseBtn, this, [](auto& self) { self.Answer(false); });
    // A row can be given another invitation. Its former countdown would otherwise run beside the
    // new one, and both could refuse.
    stop(countDown);
    countDown = start(repeated(1, [self = Ref(this)] { return self->CountDown(); }));
}

bool TeamInviteItemComponent::CountDown()
{
    HOTFIX(CountDown);
    // Held at 0, so that a date already past shows no negative time and still meets the test for
    // the end.
    int64_t left = std::max<int64_t>(ticksUntil(Data.time), 0);
    autoRefuseTime->setText(
        filled("{0}s", (left + calendar::ticksPerSecond - 1) / calendar::ticksPerSecond));
    // An invitation that runs out is refused as if the player had pressed the button; returning
    // false then reports that no time is left.
    if (left == 0)
        Answer(false);
    return left > 0;
}

void TeamInviteItemComponent::Answer(bool agree)
{
    HOTFIX(Answer, agree);
    TeamModule::instance->SendConfirmInvited(Data.inviterVo->id, agree);
}

void TeamInviteListPanel::OnInit()
{
    HOTFIX(OnInit);
    inviteList->Init();
}

void TeamInviteListPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateTeamInvites, [self = Ref(this)] { self->OnInvitesChange(); });
    inviteList->SetDatas(TeamModule::instance->InviteList);
}

void TeamInviteListPanel::OnInvitesChange()
{
    HOTFIX(OnInvitesChange);
    auto& waiting = TeamModule::instance->InviteList;
    inviteList->SetDatas(waiting);
    // Closes the panel only on a change that leaves nothing to answer; OnShow itself doesn't check
    // for an empty list.
    if (waiting.empty())
        Hide(true);
}

} // namespace TQ::UI
