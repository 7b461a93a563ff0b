#pragma once
#include "app/markers/badge_manager.h"
#include "battle/models/rt_model.h"
#include "net/messages/pet.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Shows a pet; the badge, if there is one, tells whether it can rise a level.
void showPet(const Shared<NetProto::PetVo>& pet, const Ref<CommonIcon>& icon,
             const Ref<BadgeComponent>& badge = {});

/// A position beside the hero.
class PetPositionItem : public Component {
public:
    enum State : int32_t { Locked, Empty, Taken, Replaceable };

    void SetData();

    NetProto::PetPosition petPosition{};
    Ref<StateRoot> state_PetPosition;
    Ref<Text> txt_OpenLevel;
    Ref<CommonIcon> commonIcon;
    Ref<Button> buttton;
    Ref<BadgeComponent> badge;

private:
    void OnClick();

    REFLECT_DERIVED(PetPositionItem, Component, petPosition, state_PetPosition, txt_OpenLevel,
                    commonIcon, buttton, badge, SetData)
};

/// The row of a PetVo.
class PetComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    Ref<Button> button;
    Ref<BadgeComponent> badge;
    REFLECT_DERIVED(PetComponent, ItemComponentBase, itemIcon, button, badge)
};

/// The hero with the two pets that fight, and the pets that wait.
class PetPanel : public UIPanelBase {
public:
    void RefreshData();

    Ref<RTModel> rTModel;
    std::vector<Ref<RTModel>> rTModels; // left and right for pets of type 0, then for all others
    std::vector<Ref<PetPositionItem>> petPositionsItem;
    Ref<Text> txt_Capacity;
    Ref<ItemTileView> pet_TileView;
    Ref<StateRoot> stateRoot; // 1: a pet waits for the player to choose its position
    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Fight;
    Ref<Button> btn_Return;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowModels();

    REFLECT_DERIVED(PetPanel, UIPanelBase, rTModel, rTModels, petPositionsItem, txt_Capacity,
                    pet_TileView, stateRoot, commonIcon, txt_Fight, btn_Return, RefreshData)
};

} // namespace TQ::UI
