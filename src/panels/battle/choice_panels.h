#pragma once
#include "battle/models/rt_model.h"
#include "battle/panel_data.h"
#include "panels/battle/buff_widgets.h"
#include "panels/battle/panel_over_battle.h"

namespace TQ::UI {

/// Offers buffs. The battle waits for the answer, so the Escape key doesn't close it.
class BuffOfferPanel : public PanelOverBattle {
public:
    bool OnEscapeKey() override { return false; }

    std::vector<Ref<BuffEffectIcon>> icons;

protected:
    /// Icons that are left over are hidden.
    void Set(const BuffRows& buffs, std::function<void(BuffRow)> onClick = {}, bool rolls = false);

    REFLECT_DERIVED(BuffOfferPanel, PanelOverBattle, icons)
};

/// One of several buffs. An empty offer closes at a tap and is answered with null.
class BuffChoicePanel : public BuffOfferPanel {
public:
    using Data = BuffChoice;

protected:
    void OnHide() override;
    void Offer();
    virtual void OnClickBuff(BuffRow buff);

    Data data;

    REFLECT_DERIVED(BuffChoicePanel, BuffOfferPanel)
};

/// The choice at the start of a run, at a new level and from a box.
class SelectBuffPanel : public BuffChoicePanel {
public:
    using ShowState = UI::ShowState;

    Ref<SceneObject> contentRoot, mask;
    Ref<Text> levelText;
    Ref<StateRoot> stateRoot; // by ShowState
    Ref<StateRoot> animState; // opens from 0 to 1

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override { OnShow(args); }
    void OnClickBuff(BuffRow buff) override;

private:
    void ShowContent();

    std::string levelTextFormat;

    REFLECT_DERIVED(SelectBuffPanel, BuffChoicePanel, contentRoot, mask, levelText, stateRoot,
                    animState)
};

/// The choice of a gift.
class AngelBuffPanel : public BuffChoicePanel {
public:
    Ref<RTModel> rTModel;

protected:
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(AngelBuffPanel, BuffChoicePanel, rTModel)
};

/// A buff at the price of another one: both or none. The Escape key refuses.
class DemonBuffPanel : public BuffOfferPanel {
public:
    bool OnEscapeKey() override;
    void OnOkBtn();
    void OnCannelBtn();

protected:
    void OnShow(const Any& args) override;

private:
    void Answer(bool isTaken);

    std::function<void(bool)> OnClick;

    REFLECT_DERIVED(DemonBuffPanel, BuffOfferPanel, OnOkBtn, OnCannelBtn)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::SelectBuffPanel);
DESCRIBED_ONCE(TQ::UI::AngelBuffPanel);
DESCRIBED_ONCE(TQ::UI::DemonBuffPanel);
