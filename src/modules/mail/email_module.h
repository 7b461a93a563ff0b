#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/email.h"

namespace TQ {

/// The requests about mails.
class EmailFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 24;
    enum : int16_t {
        READ_SYSTEM_EMAIL = 4,
        DRAW_SYSTEM_EMAIL,
        REMOVE_SYSTEM_EMAIL,
        DRAW_EMAIL_REWARDS = 8,
        REMOVE_EMAILS,
        READ_SYSTEM_EMAILS
    };
    enum : int16_t { SEND_SYSTEM_EMAIL = -2, SEND_SYSTEM_EMAILS = -3 };

    void send_readSystemEmail(int64_t emailId, OnReply<NetProto::EmailReadVo> onReply);
    void send_drawSystemEmail(int64_t emailId,
                              OnReply<std::vector<NetProto::RewardResult>> onReply);
    void send_drawSystemEmails(OnReply<NetProto::DrawEmailVo> onReply);

    REFLECT_DERIVED(EmailFacade, ModuleBase)
};

/// The mails that the server has sent to the player, and their attachments.
class EmailModule : public EmailFacade {
public:
    using Mail = Shared<NetProto::SystemEmailVo>;

    static inline Shared<EmailModule> instance;

    void OnServerSync(const Any& data) override;

    void SendReadSystemEmail(int64_t emailId, Action onDone);
    void SendDrawSystemEmail(int64_t emailId, Action onDone);
    void SendDrawSystemEmails(Action onDone);

    /// The oldest first.
    const std::vector<Mail>& GetAll();
    // Of those that are not drawn yet:
    bool HasEamailDraw() const;
    int32_t EmailBadgeCount() const;

    /// From the list, not from the server.
    void Remove(int64_t emailId);

    void onRec_sendSystemEmails(const std::vector<Mail>& mails);

    std::vector<Mail> systemEmailVos; // none is null

    static constexpr std::tuple pushes{
        NetCmd{SEND_SYSTEM_EMAILS, &EmailModule::onRec_sendSystemEmails}};

private:
    Mail Find(int64_t emailId) const;
    void Add(const std::vector<Mail>& mails);
    /// False for a mail that is not listed.
    bool SetState(int64_t emailId, NetProto::EmailState state);
    void OnDrawnAll(const NetProto::DrawEmailVo& drawn);

    REFLECT_DERIVED(EmailModule, EmailFacade, instance, systemEmailVos, Remove)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::EmailModule);
