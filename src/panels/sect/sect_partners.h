#pragma once
#include "config/records/growth/item.h"
#include "net/messages/partner.h"
#include "panels/partner/partner_rows.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// A member of the sect on its page.
class SectPartner : public Component {
public:
    void OnInit(Ptr<const Config::PartnerConfigLO> partner);

    Ref<Image> img_Icon;
    Ref<Text> txt_Name;
    Ref<Button> btn_Des;
    REFLECT_DERIVED(SectPartner, Component, img_Icon, txt_Name, btn_Des, OnInit)
};

/// A panel about one partner. It is shown with the partner's row.
class PartnerTipsBase : public UIPanelBase {
public:
    virtual void RefreshData();

    Ref<Image> img_Icon;
    Ref<Text> txt_Name, txt_Job;
    Ref<PartneGrade> partneGrade;
    Ptr<const Config::PartnerConfigLO> LO; // never null once it was shown

protected:
    void OnShow(const Any& args) override;

public:
    REFLECT_DERIVED(PartnerTipsBase, UIPanelBase, img_Icon, txt_Name, txt_Job, partneGrade, LO,
                    RefreshData)
};

/// A talk with a member of the sect, and what else it is there for.
class SectPartnerTips : public PartnerTipsBase {
public:
    /// The state for a companion of the other sex; all others go by their `btnType`.
    static constexpr int32_t BEFRIENDABLE = 4;

    Ref<StateRoot> btnType_State;
    Ref<Text> txt_Des;
    Ref<Button> btn_Chat, btn_Suppress, btn_Upgrade, btn_Exchange, btn_Skill, btn_Gifts,
        btn_Partner;
    Ref<ItemTileView> chat_TileView; // what was said since it was shown

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void OnChatClick();
    void OnSuppressClick();
    void OnExchangeClick();
    void OnPartnerClick();

    REFLECT_DERIVED(SectPartnerTips, PartnerTipsBase, btnType_State, txt_Des, btn_Chat,
                    btn_Suppress, btn_Upgrade, btn_Exchange, btn_Skill, btn_Gifts, btn_Partner,
                    chat_TileView, BEFRIENDABLE)
};

/// The potions that cure a partner.
class SectPartnerGiftsTips : public PartnerTipsBase {
public:
    void RefreshData() override;
    void OnSelectGifts(int32_t index);

    Ref<Text> txt_Num, txt_GiftTitle;
    Ref<ItemTileView> gifts_TileView;
    Ref<Button> btn_Return, btn_Send;
    Ptr<const Config::GiftsConfigLO> giftsConfigLO; // the selected one

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    int64_t GiftsLeft() const;
    void OnSendClick();

    REFLECT_DERIVED(SectPartnerGiftsTips, PartnerTipsBase, txt_Num, txt_GiftTitle, gifts_TileView,
                    btn_Return, btn_Send, giftsConfigLO, OnSelectGifts)
};

/// The row of a potion.
class SectPartnerGiftsComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    REFLECT_DERIVED(SectPartnerGiftsComponent, ItemComponentBase, commonIcon)
};

} // namespace TQ::UI
