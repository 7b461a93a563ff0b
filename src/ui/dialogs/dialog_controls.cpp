/*
 * The controls a dialog is filled with: text, visibility, button, input field and cost list. Each
 * takes its own type of data in SetData, and since dialogs are reused, the button and the input
 * field drop the traces of a request in OnRelease. The button is the one that acts back on the
 * dialog, by running its action and then closing it.
 */
#include "ui/dialogs/dialog_controls.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/dialogs/dialog_base.h"
#include "ui/needs.h"
#include "ui/widgets/helper.h"

namespace TQ::UI::Dialog {

void DText::SetData(const std::string& data)
{
    HOTFIX(SetData, data);
    get<Text>()->setText(data);
}

void DShowHide::SetData(const bool& data)
{
    HOTFIX(SetData, data);
    object().setActive(data);
}

void DButton::OnInit()
{
    HOTFIX(OnInit);
    button->onClick.add([self = Ref(this)] { self->OnClick(); });
}

void DButton::OnRelease()
{
    HOTFIX(OnRelease);
    func = {};
    stopCountdown();
}

void DButton::SetData(const BtnData& data)
{
    HOTFIX(SetData, data);
    func = data.click;
    // An earlier countdown would go on writing its old caption over the new one.
    stopCountdown();
    bool counts = data.delayTime > 0;
    // With a delay of 3 the button is grey for three seconds and then waits for a press; with
    // autoInvoke it can be pressed throughout and presses itself at the end.
    setBtnState(counts && !data.autoInvoke ? BtnState::Grey : BtnState::Normal);
    if (counts)
        countdown_ = start(countDown(data));
    else
        setBtnText(data.text);
}

void DButton::setBtnText(const std::string& caption)
{
    HOTFIX(setBtnText, caption);
    if (text)
        text->setText(caption);
}

void DButton::setBtnState(BtnState state)
{
    HOTFIX(setBtnState, state);
    sr->SetState(int32_t(state));
}

Routine DButton::countDown(BtnData data)
{
    for (float left = data.delayTime; left > 0; left -= Clock::deltaTime()) {
        setBtnText(filled("{0}({1:0})", data.text, left));
        co_await nextFrame;
    }
    setBtnText(data.text);
    setBtnState(BtnState::Normal);
    // Cleared before OnClick: the click may close and release the dialog, and stopCountdown would
    // then stop the very routine that is running.
    countdown_ = 0;
    if (data.autoInvoke)
        OnClick();
}

void DButton::stopCountdown()
{
    HOTFIX(stopCountdown);
    if (countdown_ != 0)
        stop(std::exchange(countdown_, 0));
}

/// A dialog that is closing takes no more presses: they would run the action twice, or another one
/// beside it. One whose action fails closes, too: the player could not leave it otherwise.
void DButton::OnClick()
{
    HOTFIX(OnClick);
    Ref<DialogBase> dialog = parent();
    // Refers to this one showing. If the action hides the dialog and opens it again for another
    // request, the reference is dead and the new request stays open.
    Ref showing(&dialog->showing);
    if (dialog->state == DialogBase::State::Hiding || dialog->isForgotten())
        return;
    // Stays true if the action throws, so the dialog closes then, too.
    bool closes = true;
    // Works on a copy, since the action may release the dialog and so empty `func` during the
    // call.
    if (Click click = func) // which may end the dialog, and even show another one here
        Log::Guard([&] { closes = click(dialog.get()); });
    if (closes && showing)
        dialog->Hide(true);
}

void DInputField::OnInit()
{
    HOTFIX(OnInit);
    // The template's own placeholder is kept for requests that bring none, and OnRelease puts it
    // back.
    placeholderText = placeholder->text();
    if (btn_reset)
        btn_reset->onClick.add([self = Ref(this)] { self->ResetData(); });
}

void DInputField::OnRelease()
{
    HOTFIX(OnRelease);
    input->setText("");
    placeholder->setText(placeholderText);
}

void DInputField::SetData(const InputFieldData& data)
{
    HOTFIX(SetData, data);
    // Kept for ResetData, which returns to defaultText and not to the text shown at first.
    ipd = data;
    input->setText(data.currentText);
    placeholder->setText(data.placeholderText.empty() ? placeholderText : data.placeholderText);
}

void DInputField::ResetData()
{
    HOTFIX(ResetData);
    input->setText(ipd.defaultText);
}

void DCost::OnInit()
{
    HOTFIX(OnInit);
    rows_.emplace(*row);
}

void DCost::SetData(const std::vector<Config::CostSO>& data)
{
    HOTFIX(SetData, data);
    // Gives back the rows of the previous list, so an empty list shows none.
    rows_->FreeAll();
    for (auto& cost : data) {
        auto look = needs::costLook(cost);
        SceneObject& shown = rows_->Get();
        Ptr<SceneObject> icon = shown.find("Icon");
        Helper::SetSprite(icon->get<Image>(), look.icon);
        // Set both ways, because a reused row may have had its icon hidden by an earlier cost.
        icon->setActive(!look.icon.empty());
        shown.find("Text")->get<Text>()->setText(filled("{0} x{1}", look.name, cost.amount));
    }
}

} // namespace TQ::UI::Dialog
