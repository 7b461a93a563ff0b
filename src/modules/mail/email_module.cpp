/*
 * Keeps the player's mails in step with the server. OnServerSync rebuilds the list and
 * onRec_sendSystemEmails adds pushed mails, both through Add; the Send methods change a mail's
 * state only when the reply arrives. UpdateEmails is fired after a change, except by OnServerSync,
 * which fires nothing itself. A reply saying that a mail no longer exists takes it out of the
 * list.
 */
#include "modules/mail/email_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"
#include "net/messages/result_codes.h"

namespace TQ {

using NetProto::DrawEmailVo;
using NetProto::EmailInfoVo;
using NetProto::EmailReadVo;
using NetProto::EmailState;
using NetProto::RewardResult;
using NetProto::SystemEmailVo;
using Rewards = std::vector<NetProto::RewardResult>;

void EmailFacade::send_readSystemEmail(int64_t emailId, OnReply<EmailReadVo> onReply)
{
    HOTFIX(send_readSystemEmail, emailId, onReply);
    Send(READ_SYSTEM_EMAIL, Params{{"emailId", emailId}}, std::move(onReply));
}

void EmailFacade::send_drawSystemEmail(int64_t emailId, OnReply<Rewards> onReply)
{
    HOTFIX(send_drawSystemEmail, emailId, onReply);
    Send(DRAW_SYSTEM_EMAIL, Params{{"emailId", emailId}}, std::move(onReply));
}

void EmailFacade::send_drawSystemEmails(OnReply<DrawEmailVo> onReply)
{
    HOTFIX(send_drawSystemEmails, onReply);
    Send(DRAW_EMAIL_REWARDS, {}, std::move(onReply));
}

void EmailModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<EmailInfoVo>(data);
    // Data without the record leaves the list as it was.
    if (!info)
        return;
    systemEmailVos.clear();
    Add(info->mailVos);
}

EmailModule::Mail EmailModule::Find(int64_t emailId) const
{
    HOTFIX(Find, emailId);
    return firstWith(systemEmailVos, &SystemEmailVo::emailId, emailId);
}

/// A mail that comes again is listed once: nobody could draw its twin.
void EmailModule::Add(const std::vector<Mail>& mails)
{
    HOTFIX(Add, mails);
    for (auto& mail : mails) {
        if (!mail)
            continue;
        // Copied into the listed object rather than swapped for it, so that whoever holds the
        // shared mail sees the new values.
        if (auto known = Find(mail->emailId))
            *known = *mail;
        else
            systemEmailVos.push_back(mail);
    }
}

bool EmailModule::SetState(int64_t emailId, EmailState state)
{
    HOTFIX(SetState, emailId, state);
    auto mail = Find(emailId);
    if (mail)
        mail->emailState = state;
    return mail != nullptr;
}

/// Passes the reply on. A mail that the server no longer has leaves the list.
template <class F>
static auto whileKept(Ref<EmailModule> self, int64_t emailId, F onReply)
{
    return [self, emailId, onReply](const auto& reply) {
        // Runs before onReply, so the mail is gone from the list by the time the handler sees the
        // failure.
        if (reply.code == NetProto::EmailResultCode::EMAIL_NOT_EXIST)
            self->Remove(emailId);
        onReply(reply);
    };
}

void EmailModule::Remove(int64_t emailId)
{
    HOTFIX(Remove, emailId);
    // Find gives null for a mail that is not listed; as the list holds no null, nothing is erased
    // then.
    std::erase(systemEmailVos, Find(emailId));
    Event.fireEvent(EventID::UpdateEmails);
}

void EmailModule::SendReadSystemEmail(int64_t emailId, Action onDone)
{
    HOTFIX(SendReadSystemEmail, emailId, onDone);
    // The mail is looked up again by id when the reply comes, since it may have left the list
    // meanwhile; onDone runs even so.
    auto onRead = [self = Ref(this), emailId, onDone](const EmailReadVo& read) {
        if (self->SetState(emailId, read.state))
            self->Event.fireEvent(EventID::UpdateEmails);
        run(onDone);
    };
    send_readSystemEmail(emailId, whileKept(this, emailId, onSuccess(onRead)));
}

void EmailModule::SendDrawSystemEmail(int64_t emailId, Action onDone)
{
    HOTFIX(SendDrawSystemEmail, emailId, onDone);
    auto onDrawn = [self = Ref(this), emailId, onDone](const Rewards& rewards) {
        if (self->SetState(emailId, EmailState::RECEIVER_DREW))
            self->Event.fireEvent(EventID::UpdateEmails);
        CommonModule::Notify(rewards);
        run(onDone);
    };
    send_drawSystemEmail(emailId, whileKept(this, emailId, onSuccess(onDrawn)));
}

void EmailModule::SendDrawSystemEmails(Action onDone)
{
    HOTFIX(SendDrawSystemEmails, onDone);
    send_drawSystemEmails(onSuccess([self = Ref(this), onDone](const DrawEmailVo& drawn) {
        self->OnDrawnAll(drawn);
        run(onDone);
    }));
}

void EmailModule::OnDrawnAll(const DrawEmailVo& drawn)
{
    HOTFIX(OnDrawnAll, drawn);
    // The draw may stop early, yet the mails it did reach are marked and their rewards shown below
    // all the same.
    if (!drawn.drawFinish)
        needs::toast(Lang::To("背包已满"));
    Rewards all;
    for (auto& mail : drawn.drawEmailRewardVos) {
        // Gathered so that Notify is called once for all mails, as is the event after the loop.
        all.insert(all.end(), mail.rewardResults.begin(), mail.rewardResults.end());
        SetState(mail.emailId, EmailState::RECEIVER_DREW);
    }
    CommonModule::Notify(all);
    Event.fireEvent(EventID::UpdateEmails);
}

const std::vector<EmailModule::Mail>& EmailModule::GetAll()
{
    HOTFIX(GetAll);
    // Sorts the list itself, not a copy; mails with equal sendTime keep their order. The returned
    // reference follows later changes, so a caller must not hold iterators across an Add or
    // Remove.
    std::ranges::stable_sort(systemEmailVos, {}, &SystemEmailVo::sendTime);
    return systemEmailVos;
}

bool EmailModule::HasEamailDraw() const
{
    HOTFIX(HasEamailDraw);
    return EmailBadgeCount() > 0;
}

int32_t EmailModule::EmailBadgeCount() const
{
    HOTFIX(EmailBadgeCount);
    return int32_t(std::ranges::count_if(systemEmailVos, [](auto& mail) {
        // A read mail still counts; one in RECEIVER_DREW does not.
        return mail->emailState == EmailState::NEW || mail->emailState == EmailState::READED;
    }));
}

void EmailModule::onRec_sendSystemEmails(const std::vector<Mail>& mails)
{
    HOTFIX(onRec_sendSystemEmails, mails);
    Add(mails);
    Event.fireEvent(EventID::UpdateEmails);
}

} // namespace TQ

DESCRIBE(TQ::EmailModule);
