#pragma once
#include "engine/ui/input_field.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The row of a StoreScoreAnswerConfigLO.
class StorescoreComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> txt_Introduce;
    Ref<StateRoot> state_Select;
    Ref<Button> btn_Select;
    REFLECT_DERIVED(StorescoreComponent, ItemComponentBase, txt_Introduce, state_Select, btn_Select)
};

/// Asks how the player likes the game. However it is closed, it asks no more until the next login.
class StorescorePanel : public UIPanelBase {
public:
    void RefreshData();

    Ref<ItemTileView> itemTileView;
    Ref<Text> txt_Introduce;
    Ref<Button> btn_Submit;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void Submit();

    REFLECT_DERIVED(StorescorePanel, UIPanelBase, itemTileView, txt_Introduce, btn_Submit,
                    RefreshData)
};

/// Thanks for the answer, and leads to the platform's store.
class StoreScoreTips : public UIPanelBase {
public:
    Ref<Text> txt_Introduce;
    Ref<Button> btn_GoToStore;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(StoreScoreTips, UIPanelBase, txt_Introduce, btn_GoToStore)
};

/// Takes a gift code, as it is typed.
class GiftTips : public UIPanelBase {
public:
    std::string Code() const;

    Ref<InputField> inputField;
    Ref<Button> btn_Gift;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Redeem();

    REFLECT_DERIVED(GiftTips, UIPanelBase, inputField, btn_Gift, Code)
};

} // namespace TQ::UI
