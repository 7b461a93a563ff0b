/*
 * Declares the partner screen and the panel of its adventure records. PartnerPanel keeps little of
 * its own: the mates listed, the one selected, the one whose model is shown and the adventures
 * left, all set anew from PartnerModule by the refreshes. Its state roots choose what is visible.
 */
#pragma once
#include "battle/models/rt_model.h"
#include "config/records/growth/partner.h"
#include "engine/ui/slider.h"
#include "net/messages/partner.h"
#include "panels/screen.h"

namespace TQ::UI {

/// Those whom the player may befriend, and the adventures of those whom it has.
class PartnerPanel : public UIPanelBase {
public:
    // The values are state indices and follow the order in which OnInit binds btn_Partner and
    // btn_Adventure, so the two orders must change together.
    enum Page : int32_t { Partners, Adventure };

    void RefreshData();
    void RefreshPartnerData();
    void RefreshAdventure();
    void OnSelectPartner(int32_t index);
    // Builds the countdown for the partner who is away. RefreshAdventure starts it and stops the
    // one before.
    Routine StartAdventure();

    Ref<StateRoot> state_PartnerPanel; // a Page
    Ref<Button> btn_Partner, btn_Adventure;

    Ref<StateRoot> state_Partner; // 0: all, else a type of level
    Ref<Button> btn_0, btn_1, btn_2, btn_3;
    Ref<ItemTileView> partner_TileView, chat_TileView;

    // The first is 1 when there are help mates and 0 when not; the second takes a Progress value.
    Ref<StateRoot> state_HasPartner, state_Adventure;
    Ref<Text> txt_ResidueNum, txt_PartnerNum, txt_PartnerName, txt_PartnerSect, txt_Des;
    Ref<Text> txt_AdventureDes, txt_ResidueTime;
    Ref<ItemTileView> adventure_TileView, reward_TileView;
    Ref<RTModel> rTModel;
    // Fills with the time spent: 45 minutes left of 60 put it at 0.25.
    Ref<Slider> slider;
    Ref<Button> btn_Record, btn_Start, btn_Break, btn_Finish;

    // In the order of the rows in adventure_TileView, whose indices point into it.
    std::vector<Shared<NetProto::PartnerData>> list;    // the help mates
    // Null after each refresh of the adventure page, until a row is clicked.
    Shared<NetProto::PartnerData> partnerData;          // the selected one, if any
    // Belongs to the partner who is away or to the one clicked last, so it need not match
    // partnerData.
    Ptr<const Config::PartnerConfigLO> partnerConfigLO; // whose model is shown
    int32_t residueNum = 0;                             // adventures left today

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void ListHelpMates();
    void ShowModel(Ptr<const Config::PartnerConfigLO> partner);
    void OnStartClick();
    void OnBreakClick();
    void OnFinishClick();

    REFLECT_DERIVED(PartnerPanel, UIPanelBase, state_PartnerPanel, btn_Partner, btn_Adventure,
                    state_Partner, btn_0, btn_1, btn_2, btn_3, partner_TileView, chat_TileView,
                    state_HasPartner, state_Adventure, txt_ResidueNum, txt_PartnerNum,
                    txt_PartnerName, txt_PartnerSect, txt_Des, txt_AdventureDes, txt_ResidueTime,
                    adventure_TileView, reward_TileView, rTModel, slider, btn_Record, btn_Start,
                    btn_Break, btn_Finish, list, partnerData, partnerConfigLO, residueNum,
                    RefreshData, RefreshPartnerData, RefreshAdventure, OnSelectPartner)
};

/// What past adventures have brought to tell.
class PartnerAdventureRecordTips : public UIPanelBase {
public:
    Ref<ItemTileView> record_TileView;
    Ref<StateRoot> state_Record; // 0: there is nothing

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(PartnerAdventureRecordTips, UIPanelBase, record_TileView, state_Record)
};

} // namespace TQ::UI
