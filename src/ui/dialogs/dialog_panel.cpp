/*
 * Turns each request for a message box into a Dialog::Data, whose values are keyed by control
 * name, and opens a pooled dialog with it. The public variants differ in their values and button
 * actions, and they all end in Show(), which raises two counters; Free() lowers them once a dialog
 * has closed. The counters drive two switches that the dialogs share: the modal graphic is on
 * while a modal dialog is open, the hit tester while any dialog is. OnInit() has to run before
 * Show(), since it creates the pool.
 */
#include "ui/dialogs/dialog_panel.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/graphic.h"
#include "ui/dialogs/dialog_controls.h"
#include "ui/input/hit_testers.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

using Dialog::BtnData;
using Dialog::Type;

namespace {

// An empty action gives an empty Click and not a wrapper around nothing, because BtnData takes a
// missing click to mean that the button only closes the dialog. A real action is followed by true,
// which lets the dialog close.
Dialog::Click Gen(DialogPanel::Action action)
{
    if (!action)
        return {};
    return [action = std::move(action)](Ptr<DialogBase>) {
        action();
        return true;
    };
}

/// The action gets what the control of that name has to say.
template <class T>
Dialog::Click Gen(std::function<void(T)> action, const std::string& flag)
{
    if (!action)
        return {};
    // The control is looked up at the press, not when the request is built, so the action gets the
    // text as it stands by then. Without such a control it gets an empty T. The name is captured
    // by copy because the click outlives this call.
    return [action = std::move(action), flag](Ptr<DialogBase> dialog) {
        auto ctrl = dialog->Get(flag);
        action(ctrl ? ctrl->output().to<T>() : T());
        return true;
    };
}

BtnData button(const std::string& text, Dialog::Click click, float delayTime = 0,
               bool autoInvoke = false)
{
    return BtnData::Create(text, delayTime, autoInvoke, std::move(click));
}

BtnData okButton(Dialog::Click click, float delayTime = 0, bool autoInvoke = false)
{
    return button(Lang::To("确定"), std::move(click), delayTime, autoInvoke);
}

BtnData cancelButton(DialogPanel::Action cancel)
{
    return button(Lang::To("取消"), Gen(std::move(cancel)));
}

// Makes every request modal: the true is isModle. Callers add their own values afterwards, under
// names that must match the controls of the template.
Dialog::Data request(Type type, bool isClosable, const std::string& title,
                     const std::string& content)
{
    Dialog::Data data{type, true};
    data.param = {{"closeBtn", isClosable}, {"title", title}, {"content", content}};
    return data;
}

} // namespace

void DialogPanel::OnInit()
{
    HOTFIX(OnInit);
    instance = this;
    // Off until the first dialog opens; from then on Show() and Free() switch it.
    Helper::CheckHitTester(object()).setEnabled(false);
    // The callback prepares a copy when it is made, so Show() can fill a dialog from the pool
    // without calling Init() itself.
    pools.emplace(templator->object(), [](SceneObject& made) { made.get<DialogBase>()->Init(); });
    setModle(false);
}

void DialogPanel::DestroySelf()
{
    HOTFIX(DestroySelf);
    UIPanelBase::DestroySelf();
    instance = nullptr;
}

Ptr<DialogBase> DialogPanel::ShowSingleBtn(const std::string& title, const std::string& content,
                                           Action click)
{
    HOTFIX(ShowSingleBtn, title, content, click);
    return ShowSingleBtn(title, content, Lang::To("确定"), std::move(click));
}

Ptr<DialogBase> DialogPanel::ShowSingleBtn(const std::string& title, const std::string& content,
                                           const std::string& btnName, Action click)
{
    HOTFIX(ShowSingleBtn, title, content, btnName, click);
    auto data = request(Type::SingleBtn, true, title, content);
    data.param["okBtn"] = button(btnName, Gen(std::move(click)));
    return Show(data);
}

Ptr<DialogBase> DialogPanel::ShowDoubleBtn(const std::string& title, const std::string& content,
                                           Action ok, Action cancel)
{
    HOTFIX(ShowDoubleBtn, title, content, ok, cancel);
    return showButtons(title, content, okButton(Gen(std::move(ok))),
                       cancelButton(std::move(cancel)));
}

Ptr<DialogBase> DialogPanel::ShowDoubleBtn(const std::string& title, const std::string& content,
                                           const std::string& okBtn, const std::string& cannelBtn,
                                           Action ok, Action cancel)
{
    HOTFIX(ShowDoubleBtn, title, content, okBtn, cannelBtn, ok, cancel);
    return showButtons(title, content, button(okBtn, Gen(std::move(ok))),
                       button(cannelBtn, Gen(std::move(cancel))));
}

Ptr<DialogBase> DialogPanel::ShowDoubleBtn2(const std::string& title, const std::string& content,
                                            Action ok, Action cancel)
{
    HOTFIX(ShowDoubleBtn2, title, content, ok, cancel);
    // Not made with Gen(), whose click returns true and so closes the dialog. The false here keeps
    // it open, and ok can run again at another press.
    auto click = [ok = std::move(ok)](Ptr<DialogBase>) {
        ok();
        return false;
    };
    return showButtons(title, content, okButton(click), cancelButton(std::move(cancel)));
}

Ptr<DialogBase> DialogPanel::ShowDoubleBtnLimited(const std::string& title,
                                                  const std::string& content, Action ok,
                                                  float delayTime, Action cancel)
{
    HOTFIX(ShowDoubleBtnLimited, title, content, ok, delayTime, cancel);
    // autoInvoke stays false, so the countdown only holds the button back: with a delayTime of 5,
    // OK can be pressed after five seconds.
    return showButtons(title, content, okButton(Gen(std::move(ok)), delayTime),
                       cancelButton(std::move(cancel)));
}

Ptr<DialogBase> DialogPanel::ShowDoubleBtnAuto(const std::string& title, const std::string& content,
                                               Action ok, float delayTime, Action cancel)
{
    HOTFIX(ShowDoubleBtnAuto, title, content, ok, delayTime, cancel);
    // The last true is autoInvoke: the same countdown now ends with OK pressing itself.
    return showButtons(title, content, okButton(Gen(std::move(ok)), delayTime, true),
                       cancelButton(std::move(cancel)));
}

Ptr<DialogBase> DialogPanel::showButtons(const std::string& title, const std::string& content,
                                         const BtnData& ok, const BtnData& cancel)
{
    HOTFIX(showButtons, title, content, ok, cancel);
    auto data = request(Type::DoubleBtn, false, title, content);
    data.param["okBtn"] = ok;
    data.param["cancelBtn"] = cancel;
    return Show(data);
}

Ptr<DialogBase> DialogPanel::ShowInputDialog(const std::string& title, const std::string& content,
                                             const Dialog::InputFieldData& inputFieldData,
                                             std::function<void(std::string)> ok, Action cancel)
{
    HOTFIX(ShowInputDialog, title, content, inputFieldData, ok, cancel);
    auto data = request(Type::InputDoubleBtn, true, title, content);
    data.param["inputField"] = inputFieldData;
    // The name must be the key under which the field was stored above, as the click reads its text
    // from the control of that name.
    data.param["okBtn"] = okButton(Gen(std::move(ok), "inputField"));
    data.param["cancelBtn"] = cancelButton(std::move(cancel));
    return Show(data);
}

Ptr<DialogBase> DialogPanel::ShowCostDialog(const std::string& title, const std::string& content,
                                            const Config::CostSO& SO, Action ok, Action cancel)
{
    HOTFIX(ShowCostDialog, title, content, SO, ok, cancel);
    return ShowCostDialog(title, content, std::vector{SO}, std::move(ok), std::move(cancel));
}

Ptr<DialogBase> DialogPanel::ShowCostDialog(const std::string& title, const std::string& content,
                                            const std::vector<Config::CostSO>& SO, Action ok,
                                            Action cancel)
{
    HOTFIX(ShowCostDialog, title, content, SO, ok, cancel);
    // Without costs there is nothing to list, so the plain question with two buttons takes its
    // place.
    if (SO.empty())
        return ShowDoubleBtn(title, content, std::move(ok), std::move(cancel));
    auto data = request(Type::CostDoubleBtn, false, title, content);
    data.param["cost"] = SO;
    data.param["okBtn"] = okButton(Gen(std::move(ok)));
    data.param["cancelBtn"] = cancelButton(std::move(cancel));
    return Show(data);
}

/// The panel comes first: where it was hidden, a dialog could not open.
Ptr<DialogBase> DialogPanel::Show(const Dialog::Data& data)
{
    HOTFIX(Show, data);
    UISystem::instance->start(UIPanelBase::Show({}, true));
    auto& dialog = *pools->Get<DialogBase>();
    // Kept on the dialog because Free() gets no request and still has to know whether this one
    // raised modal_total.
    dialog.isCounted = data.isModle;
    if (data.isModle) {
        ++modal_total;
        setModle(true);
    }
    // Only the step from 0 to 1 switches the tester on; further dialogs just raise the count.
    if (show_total++ == 0)
        setHitTester(true);
    // As children of the panel, the dialogs can be found by CloseAll() and OnEscapeKey().
    Helper::SetParent(dialog.object(), &object());
    dialog.object().setLocalRotation({});
    dialog.start(dialog.Show(data, true));
    return &dialog;
}

void DialogPanel::CloseAll()
{
    HOTFIX(CloseAll);
    for (auto dialog : object().allInChildren<DialogBase>())
        dialog->Hide(false);
}

void DialogPanel::Free(DialogBase& dialog)
{
    HOTFIX(Free, dialog);
    // The flag is cleared as it is read, and modal_total falls only for a dialog that had raised
    // it. With two modal dialogs open, the first to close takes the total from 2 to 1 and the
    // graphic stays; the second takes it to 0 and the graphic goes.
    if (std::exchange(dialog.isCounted, false) && --modal_total == 0)
        setModle(false);
    if (--show_total == 0)
        setHitTester(false);
    // Released before it goes back, since the pool may hand it out again at the next Show().
    dialog.Release();
    pools->Free(dialog.object());
}

void DialogPanel::setHitTester(bool on)
{
    HOTFIX(setHitTester, on);
    get<GraphicHitTester>()->setEnabled(on);
}

/// Leaves the question in front if nothing hangs on its "cancel". Otherwise the key goes on.
bool DialogPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    Ptr<DialogBase> front;
    // The last match wins, so the front dialog is the last visible one in child order. One that is
    // already closing is passed over.
    for (auto dialog : object().allInChildren<DialogBase>())
        if (dialog->isVisible() && dialog->state != DialogBase::State::Hiding)
            front = dialog;
    auto cancel = cast<Dialog::DButton>(front ? front->Get("cancelBtn") : nullptr);
    // A cancel button with an action of its own also ends here, so the key does not run that
    // action.
    if (!cancel || !cancel->object().activeInHierarchy() || !cancel->onlyCloses())
        return false;
    cancel->OnClick();
    return true;
}

} // namespace TQ::UI
