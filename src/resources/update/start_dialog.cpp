/*
 * Shows one dialog at a time with one or two buttons and runs the action of the one pressed. Show
 * wraps the actions through Gen; run calls the wrapper and hides the dialog, unless the action has
 * put up the next one meanwhile.
 */
#include "resources/update/start_init.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace Tovu {

void StartInit::Dialog::Init()
{
    HOTFIX(Init);
    ok->onClick.add([self = Ref(this)] { self->OnOkBtnClick(); });
    cannel->onClick.add([self = Ref(this)] { self->OnCannelBtnClick(); });
    Hide();
}

void StartInit::Dialog::Show(const std::string& title, const std::string& content,
                             const std::string& okText, Action onOk)
{
    HOTFIX(Show, title, content, okText, onOk);
    Show(title, content, okText, {}, std::move(onOk), {});
}

void StartInit::Dialog::Show(const std::string& title, const std::string& content,
                             const std::string& okText, const std::string& cannelText, Action onOk,
                             Action onCannel)
{
    HOTFIX(Show, title, content, okText, cannelText, onOk, onCannel);
    // Ends the references that Gen took for the dialog before, so that its action, if still
    // running, can't hide this one.
    showing.renew();
    cannel->object().setActive(bool(onCannel));
    root->setActive(true);
    this->title->setText(title);
    this->content->setText(content);
    this->okText->setText(okText);
    this->cannelText->setText(cannelText);
    okFunc = Gen(std::move(onOk));
    cannelFunc = Gen(std::move(onCannel));
}

void StartInit::Dialog::Hide()
{
    HOTFIX(Hide);
    root->setActive(false);
    okFunc = cannelFunc = {};
}

void StartInit::Dialog::OnOkBtnClick()
{
    HOTFIX(OnOkBtnClick);
    run(okFunc);
}

void StartInit::Dialog::OnCannelBtnClick()
{
    HOTFIX(OnCannelBtnClick);
    run(cannelFunc);
}

StartInit::Dialog::Func StartInit::Dialog::Gen(Action action)
{
    HOTFIX(Gen, action);
    if (!action)
        return {};
    return [showing = Ref(&showing), action = std::move(action)] {
        // An action that throws is logged and still counts as done, so the dialog closes.
        Log::Guard(action);
        return bool(showing);
    };
}

/// A copy: the next dialog replaces it while it runs.
void StartInit::Dialog::run(Func func)
{
    // A button without an action does nothing, and the dialog stays.
    if (func && func())
        Hide();
}

} // namespace Tovu
