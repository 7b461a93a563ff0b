/*
 * Declares the panel about another player, which keeps a copy of the message it was shown with and
 * spreads it over cards, lists and buttons.
 */
#pragma once
#include "net/messages/player.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/player_cards.h"

namespace TQ::UI {

/// Another player, and what one can do about it. It is shown with an OtherPlayerVo.
class PlayerInfoPanel : public UIPanelBase {
public:
    Ref<CommonPlayerInfo> playerInfo;
    Ref<CommonPlayerEquip> playerEquip;
    Ref<AttributePanel> attributeView, trainView;
    // Each holds one of the sections below and is hidden while that section is empty.
    Ref<SceneObject> petInfo, trainInfo, basicSkillInfo, advanceSkillInfo;
    Ref<ItemTileView> petsView, basicSkillView, advanceSkillView;
    Ref<Button> addFriendBtn, removeFriendBtn, addBlackBtn, removeBlackBtn, chatBtn;
    // Once OnRefresh has accepted a message, its baseInfo is not null, and the private methods
    // rely on that.
    NetProto::OtherPlayerVo Data;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void ShowPlayer();
    void ShowGrowth();
    void ShowSkills();
    void ShowButtons();
    void OfferFriendship();
    // Defined in the .cpp, so it can only be used there.
    template <class Send>
    void offer(const Ref<Button>& button, bool isOffered, Send send);

    REFLECT_DERIVED(PlayerInfoPanel, UIPanelBase, playerInfo, playerEquip, attributeView, trainView,
                    petInfo, trainInfo, basicSkillInfo, advanceSkillInfo, petsView, basicSkillView,
                    advanceSkillView, addFriendBtn, removeFriendBtn, addBlackBtn, removeBlackBtn,
                    chatBtn, Data)
};

} // namespace TQ::UI
