/*
 * Shows a message with one or two buttons and runs the action stored for the button that was
 * pressed. `Init` has to come first, since it connects the buttons. `Show` stores the actions,
 * `Hide` drops them, and both click handlers end in `run`.
 */
#include "resources/start_init.h"

#include "engine/hotfix.h"
#include "foundation/log.h"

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
    // The empty last argument is what hides the second button.
    Show(title, content, okText, {}, std::move(onOk), {});
}

void StartInit::Dialog::Show(const std::string& title, const std::string& content,
                             const std::string& okText, const std::string& cannelText, Action onOk,
                             Action onCannel)
{
    HOTFIX(Show, title, content, okText, cannelText, onOk, onCannel);
    // Lets `run` notice that a dialog was shown while its action was at work.
    ++shows;
    cannel->object().setActive(bool(onCannel));
    root->setActive(true);
    this->title->setText(title);
    this->content->setText(content);
    this->okText->setText(okText);
    this->cannelText->setText(cannelText);
    okFunc = std::move(onOk);
    cannelFunc = std::move(onCannel);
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

void StartInit::Dialog::run(const Action& action)
{
    if (!action)
        return;
    int32_t before = shows;
    // Runs a copy, because `action` refers to `okFunc` or `cannelFunc`, and a `Show` or `Hide`
    // inside the action overwrites those while it is still running.
    Log::Guard(Action(action));
    // If `shows` was 1 and the action called `Show`, it is now 2 and the new dialog stays open.
    if (shows == before) // the action may show the next dialog
        Hide();
}

} // namespace Tovu
