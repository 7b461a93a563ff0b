/*
 * Fills the area rows, the server rows and the notice popup of the login screen from
 * LoginServerMgr.
 */
#include "panels/login/server_list.h"

namespace TQ::UI {

void ServerAreaItem::UpdateData()
{
    HOTFIX(UpdateData);
    text->setText(Lang::To("一区"));
}

void ServerListItem::UpdateData()
{
    HOTFIX(UpdateData);
    using NetProto::Sex;
    auto servers = LoginServerMgr::Instance();
    text->setText(config->name);
    sr->CurrentState(servers->GetShowState(config->states));
    level->setText("");
    LoginRecord record;
    // The record is read only if the lookup succeeds.
    bool hasRole = servers->GetLoginRecordByServerId(config->id, record);
    setShown(roleIcon, hasRole);
    // A sex that cannot be parsed falls back to FEMALE, so the icon still appears.
    if (hasRole)
        roleIcon->SetData(fromText<Sex>(record.sex).value_or(Sex::FEMALE), record.level);
}

void LoginAnnouncementPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(getItBtn, this, [](auto& self) { self.Hide(true); });
}

void LoginAnnouncementPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto notices = LoginServerMgr::Instance()->GetUpdateNoticeList();
    // Leaves before notices[0] is touched, which needs at least one entry.
    if (notices.empty())
        return Hide(true);
    titleTxt->setText(notices[0].name);
    contentTxt->setText(notices[0].content);
}

} // namespace TQ::UI
