#pragma once
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "panels/screen.h"
#include "panels/widgets/player_cards.h"

namespace TQ::UI {

/// The player's card, the sound, and the way out.
class SettingPanel : public UIPanelBase {
public:
    Ref<CommonPlayerInfo> commonPlayerInfo;
    Ref<Toggle> musicMuteTog, soundMuteTog; // on: it is heard
    Ref<Slider> musicVolSld, soundVolSld;
    Ref<Toggle> teamInviteTog; // on: anybody may invite
    Ref<Button> exchangeBtn, signoutBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;
    void OnHide() override;

private:
    void BindSound();
    void ShowPlayer();
    void AskForSignature();
    void Sign(const std::string& text);

    REFLECT_DERIVED(SettingPanel, UIPanelBase, commonPlayerInfo, musicMuteTog, soundMuteTog,
                    musicVolSld, soundVolSld, teamInviteTog, exchangeBtn, signoutBtn)
};

/// Its items point at LangData.
class SwitchLangCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Button> button;
    Ref<Text> txt_Name;
    REFLECT_DERIVED(SwitchLangCompontent, ItemComponentBase, button, txt_Name)
};

/// The languages that the player may choose.
class SwitchLangTips : public UIPanelBase {
public:
    Ref<ItemTileView> lang_TileView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SwitchLangTips, UIPanelBase, lang_TileView)
};

/// It is shown with its text.
class HelpPanel : public UIPanelBase {
public:
    Ref<Text> text;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(HelpPanel, UIPanelBase, text)
};

} // namespace TQ::UI
