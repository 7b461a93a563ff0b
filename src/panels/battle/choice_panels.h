#pragma once
#include "battle/models/rt_model.h"
#include "battle/panel_data.h"
#include "panels/battle/buff_widgets.h"
#include "panels/battle/panel_over_battle.h"

namespace TQ::UI {

/// Offers buffs. The battle waits for the answer, so the Escape key doesn't close it.
class BuffOfferPanel : public PanelOverBattle {
public:
    using OnBuff = std::function<void(BuffRow chosen)>;

    bool OnEscapeKey() override;

    std::vector<Ref<BuffEffectIcon>> icons;

protected:
    /// Hidden first: the answer may bring the next offer. False if it was answered before.
    bool Answer(OnBuff& callback, BuffRow buff);
    /// An empty offer closes at a tap, and null is the answer.
    void AnswerEmpty(OnBuff callback);

    REFLECT_DERIVED(BuffOfferPanel, PanelOverBattle, icons)
};

/// The choice at the start of a run, at a new level and from a box.
class SelectBuffPanel : public BuffOfferPanel {
public:
    using ShowState = UI::ShowState;

    struct Data {
        ShowState showState{};
        BuffRows buffs;
        OnBuff OnSelect;
        float delayShow = 0; // seconds
        bool randomAnim = false;
        REFLECT(Data, showState, buffs, OnSelect, delayShow, randomAnim)
    };

    static void ShowPanel(ShowState showState, const BuffRows& buffs, OnBuff onSelect,
                          float delayShow, bool randomAnim);
    /// Shows the buffs in the icons, and hides those that are left over.
    static void Set(const std::vector<Ref<BuffEffectIcon>>& icons, const BuffRows& buffs,
                    OnBuff onClick = {}, bool rolls = false);

    Ref<SceneObject> contentRoot, mask;
    Ref<Text> levelText;
    Ref<StateRoot> stateRoot; // by ShowState
    Ref<StateRoot> animState; // opens from 0 to 1

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;
    void OnHide() override;

private:
    void ShowContent();
    void ShowLevel();
    void OnClickBuff(BuffRow buff);

    Data data;
    std::string levelTextFormat;

    REFLECT_DERIVED(SelectBuffPanel, BuffOfferPanel, contentRoot, mask, levelText, stateRoot,
                    animState, ShowPanel, Set)
};

/// The choice of a gift. It is shown with an array: the buffs, and an OnBuff.
class AngelBuffPanel : public BuffOfferPanel {
public:
    Ref<RTModel> rTModel;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void OnClickAngle(BuffRow buff);

    OnBuff OnClick;

    REFLECT_DERIVED(AngelBuffPanel, BuffOfferPanel, rTModel)
};

/// A buff at the price of another one: both or none. The Escape key refuses. It is shown with an
/// array: the buffs, and a function that takes the answer.
class DemonBuffPanel : public BuffOfferPanel {
public:
    bool OnEscapeKey() override;
    void OnOkBtn();
    void OnCannelBtn();

protected:
    void OnInit() override;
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
