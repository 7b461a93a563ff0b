#pragma once
#include "net/messages/email.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The row of a mail. It opens once the server knows that it is read.
class EmailItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> state_Read; // 1: drawn
    Ref<Text> txt_Name, txt_Title, txt_Time;
    Ref<Button> btn_Read;
    REFLECT_DERIVED(EmailItemComponent, ItemComponentBase, state_Read, txt_Name, txt_Title,
                    txt_Time, btn_Read)
};

/// The mailbox.
class EmailPanel : public UIPanelBase {
public:
    void RefreshData();

    Ref<StateRoot> state_Email;        // 0: empty
    Ref<StateRoot> state_HasDrawEmail; // 0: something waits
    Ref<ItemTileView> email_TileView;
    Ref<Button> getAllBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(EmailPanel, UIPanelBase, state_Email, state_HasDrawEmail, email_TileView,
                    getAllBtn, RefreshData)
};

struct EmailReward {
    NetProto::Reward Reward;
    NetProto::EmailState EmailState{};
    REFLECT(EmailReward, Reward, EmailState)
};

/// The row of an EmailReward.
class EmailRewardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    REFLECT_DERIVED(EmailRewardCompontent, ItemComponentBase, itemIcon)
};

/// One mail with its attachments. It is shown with the module's own record.
class EmailTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<Text> txt_Date, txt_Time, txt_Title, txt_Content;
    Ref<ItemTileView> reward_TileView;
    Ref<StateRoot> state_HasDrawEmail; // 0: they wait, 1: drawn, 2: there are none
    Ref<Button> button;
    Shared<NetProto::SystemEmailVo> systemEmailVo;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(EmailTips, UIPanelBase, txt_Date, txt_Time, txt_Title, txt_Content,
                    reward_TileView, state_HasDrawEmail, button, systemEmailVo, RefreshData)
};

} // namespace TQ::UI
