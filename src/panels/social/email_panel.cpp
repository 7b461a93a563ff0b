/*
 * Fills the mailbox, the window of a single mail and the rows of its attachments. A click on a
 * mail row sends a read request, and its callback opens EmailTips with the record that the row was
 * given. Both panels subscribe to UpdateEmails and then fire it themselves, so the first fill and
 * later changes take the same way through RefreshData. EmailTips has to store its record before it
 * fires, because its RefreshData does nothing without one.
 */
#include "panels/social/email_panel.h"

#include "config/records/content/mail.h"
#include "config/records/content/post.h"
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/mail/email_module.h"
#include "modules/system/server_time.h"

namespace TQ::UI {
namespace {

using NetProto::SystemEmailVo;
using XTools::Utility::MsToWallClock;

/// Null for a mail that carries its own texts.
Ptr<const Config::EmailTemplateConfigLO> templateOf(const SystemEmailVo& mail)
{
    // Callers test only for null, so a lookup that gives null takes the same path as -1.
    return mail.template_ == -1 ? nullptr : Config::EmailTemplateConfigLO::Get(mail.template_);
}

bool isDrawn(const SystemEmailVo& mail)
{
    return mail.emailState == NetProto::EmailState::RECEIVER_DREW;
}

/// Its age on the first day, then its date.
std::string timeText(int64_t sent)
{
    // ticksUntil is negative for a time that has passed, hence the sign.
    int64_t age = -ticksUntil(sent);
    if (age >= calendar::ticksPerDay) {
        auto date = calendar::fieldsOf(MsToWallClock(sent));
        return Lang::To("{0}月{1}日", date.month, date.day);
    }
    // A send time ahead of the clock counts as 0 minutes. An age of 125 minutes gives 2 and 5; the
    // hours stay below 24, since a full day has returned above.
    int64_t minutes = std::max<int64_t>(age, 0) / ticksPerMinute;
    return Lang::To("{0}时{1}分前", minutes / 60, minutes % 60);
}

/// A text that can't be filled shows as it is: the attachments must stay within reach.
std::string withValues(std::string text, const SystemEmailVo& mail)
{
    // The assignment happens only after the call has returned, so an exception leaves the unfilled
    // text to be returned.
    Log::Guard([&] { text = Config::PostConfigLO::ToStringContent(text, mail.content); });
    return text;
}

} // namespace

void EmailItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto mail = recordOf<SystemEmailVo>(item);
    if (!mail)
        return;
    auto texts = templateOf(*mail);
    state_Read->CurrentState(isDrawn(*mail));
    txt_Title->setText(Lang::To(texts ? texts->title.text() : mail->emailTitle));
    txt_Name->setText(Lang::To(texts ? texts->senderName.text() : "系统"));
    txt_Time->setText(timeText(mail->sendTime));
    onClick(btn_Read, [mail] {
        // The record is captured by both lambdas, so the window opens on the mail that was clicked
        // even if the row has been filled anew before the callback.
        EmailModule::instance->SendReadSystemEmail(mail->emailId,
                                                   [mail] { showPanel("EmailTips", mail); });
    });
}

void EmailPanel::OnInit()
{
    HOTFIX(OnInit);
    email_TileView->Init();
    onClick(getAllBtn, [] { EmailModule::instance->SendDrawSystemEmails({}); });
}

void EmailPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateEmails, [self = Ref(this)] { self->RefreshData(); });
    // Fired after subscribing, or this panel would miss its own first fill.
    Event.fireEvent(EventID::UpdateEmails);
}

void EmailPanel::RefreshData()
{
    HOTFIX(RefreshData);
    auto& mails = EmailModule::instance->GetAll();
    // With no mails only this state changes; the list and state_HasDrawEmail keep what they had.
    state_Email->CurrentState(!mails.empty());
    if (mails.empty())
        return;
    email_TileView->SetDatas(mails);
    // Negated because 0 stands for a mailbox in which something can still be drawn.
    state_HasDrawEmail->CurrentState(!EmailModule::instance->HasEamailDraw());
}

void EmailRewardCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto attached = item.as<EmailReward>();
    if (!attached)
        return;
    auto& reward = attached->Reward;
    itemIcon->SetData(
        ItemIconFactory::Create(Config::RewardSO{reward.type, reward.code, reward.amount}));
}

void EmailTips::OnInit()
{
    HOTFIX(OnInit);
    reward_TileView->Init();
}

void EmailTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Has to precede OnRefresh, which fires the event that fills the attachments.
    Event.Subscribe(EventID::UpdateEmails, [self = Ref(this)] { self->RefreshData(); });
    OnRefresh(args);
}

void EmailTips::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto mail = recordOf<SystemEmailVo>(args);
    if (!mail)
        return;
    systemEmailVo = mail;
    // Also reaches an EmailPanel that is still subscribed, so its rows are drawn again.
    Event.fireEvent(EventID::UpdateEmails);
    auto sent = calendar::fieldsOf(MsToWallClock(mail->sendTime));
    // D2 pads to two digits: month 3 and day 5 give 03-05.
    txt_Date->setText(filled("{0:D2}-{1:D2}-{2:D2}", sent.year, sent.month, sent.day));
    txt_Time->setText(filled("{0:D2}:{1:D2}:{2:D2}", sent.hour, sent.minute, sent.second));
    auto texts = templateOf(*mail);
    txt_Title->setText(Lang::To(texts ? texts->title.text() : "系统"));
    txt_Content->setText(withValues(texts ? texts->content.text() : mail->emailContent, *mail));
    onClick(button, [id = mail->emailId] { EmailModule::instance->SendDrawSystemEmail(id, {}); });
}

void EmailTips::RefreshData()
{
    HOTFIX(RefreshData);
    if (!systemEmailVo)
        return;
    std::vector<EmailReward> attachments;
    for (auto& reward : systemEmailVo->rewards)
        attachments.push_back({reward, systemEmailVo->emailState});
    // For a mail with attachments the bool serves as 0 or 1; one without them gets 2 whatever its
    // emailState.
    state_HasDrawEmail->CurrentState(attachments.empty() ? 2 : isDrawn(*systemEmailVo));
    reward_TileView->SetDatas(attachments);
}

} // namespace TQ::UI
