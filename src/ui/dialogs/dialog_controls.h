#pragma once
#include "config/rewards.h"
#include "engine/ui/input_field.h"
#include "ui/dialogs/dialog_ctrl.h"
#include "ui/state/state_root.h"
#include "ui/widgets/object_pools.h"

/// The parts of dialogs; a template names each after the value that it shows.
namespace TQ::UI::Dialog {

class DText : public MonoDialogCtrl<std::string> {
public:
    void SetData(const std::string& data) override;

    REFLECT_DERIVED(DText, Component)
};

/// Shows or hides its object.
class DShowHide : public MonoDialogCtrl<bool> {
public:
    void SetData(const bool& data) override;

    REFLECT_DERIVED(DShowHide, Component)
};

/// A button that may count down before it can be pressed, or before it presses itself.
class DButton : public MonoDialogCtrl<BtnData> {
public:
    enum class BtnState : int32_t { Normal, Grey };

    void OnInit() override;
    void OnRelease() override;
    void SetData(const BtnData& data) override;
    void OnClick();
    bool onlyCloses() const { return !func; }

    std::string btnText() const { return text ? text->text() : ""; }
    void setBtnText(const std::string& caption);
    BtnState btnState() const { return BtnState(sr->CurrentState()); }
    void setBtnState(BtnState state);

    Ref<Text> text; // the caption; may be absent
    Ref<Button> button;
    Ref<State::StateRoot> sr;

private:
    Routine countDown(BtnData data);
    void stopCountdown();

    Click func;
    RoutineId countdown_ = 0;

    REFLECT_DERIVED(DButton, Component, text, button, sr, OnClick, onlyCloses)
};

class DInputField : public MonoDialogCtrl<InputFieldData> {
public:
    void OnInit() override;
    void OnRelease() override;
    void SetData(const InputFieldData& data) override;
    Any output() const override { return input->text(); }
    /// Puts the default text back.
    void ResetData();

    Ref<InputField> input;
    Ref<Text> placeholder;
    Ref<Button> btn_reset; // may be absent

private:
    std::string placeholderText; // the template's own
    InputFieldData ipd;

    REFLECT_DERIVED(DInputField, Component, input, placeholder, btn_reset, ResetData)
};

/// Shows what something costs: a picture, a name and an amount for each.
class DCost : public MonoDialogCtrl<std::vector<Config::CostSO>> {
public:
    void OnInit() override;
    void SetData(const std::vector<Config::CostSO>& data) override;

    Ref<SceneObject> row; // hidden; each cost is a copy, with an "Icon" and a "Text"

private:
    std::optional<ObjectPools> rows_;

    REFLECT_DERIVED(DCost, Component, row)
};

} // namespace TQ::UI::Dialog
