#pragma once
#include "config/rewards.h"
#include "ui/dialogs/dialog_base.h"
#include "ui/panels/ui_panel_base.h"
#include "ui/widgets/object_pools.h"

namespace TQ::UI {

/// Shows every message box of the client. Each call opens a dialog of its own above those that are
/// there, and answers it, so that the caller can change or close it:
///
///     UISystem::instance->dialogMgr()->ShowDoubleBtn(title, text, [] { buy(); }, {});
///
/// A button without an action only closes its dialog.
class DialogPanel : public UIPanelBase {
public:
    using Action = std::function<void()>;

    Ptr<DialogBase> ShowSingleBtn(const std::string& title, const std::string& content,
                                  Action click);
    Ptr<DialogBase> ShowSingleBtn(const std::string& title, const std::string& content,
                                  const std::string& btnName, Action click);
    Ptr<DialogBase> ShowDoubleBtn(const std::string& title, const std::string& content, Action ok,
                                  Action cancel);
    Ptr<DialogBase> ShowDoubleBtn(const std::string& title, const std::string& content,
                                  const std::string& okBtn, const std::string& cannelBtn, Action ok,
                                  Action cancel);
    /// OK runs its action and leaves the dialog open.
    Ptr<DialogBase> ShowDoubleBtn2(const std::string& title, const std::string& content, Action ok,
                                   Action cancel);
    /// OK can be pressed after some seconds only.
    Ptr<DialogBase> ShowDoubleBtnLimited(const std::string& title, const std::string& content,
                                         Action ok, float delayTime, Action cancel);
    /// OK presses itself after some seconds.
    Ptr<DialogBase> ShowDoubleBtnAuto(const std::string& title, const std::string& content,
                                      Action ok, float delayTime, Action cancel);
    /// OK gets what the player has typed.
    Ptr<DialogBase> ShowInputDialog(const std::string& title, const std::string& content,
                                    const Dialog::InputFieldData& inputFieldData,
                                    std::function<void(std::string)> ok, Action cancel);
    /// Shows costs, but compares them with nothing.
    Ptr<DialogBase> ShowCostDialog(const std::string& title, const std::string& content,
                                   const Config::CostSO& SO, Action ok, Action cancel);
    Ptr<DialogBase> ShowCostDialog(const std::string& title, const std::string& content,
                                   const std::vector<Config::CostSO>& SO, Action ok, Action cancel);

    Ptr<DialogBase> Show(const Dialog::Data& data);
    void CloseAll();
    /// Called by a dialog that has closed.
    void Free(DialogBase& dialog);

    /// Whether the dialogs keep touches from the panels below.
    bool isModle() const { return modalGraphic->isEnabled(); }
    void setModle(bool on) { modalGraphic->setEnabled(on); }

    bool OnEscapeKey() override;
    void DestroySelf() override;

    static inline Ref<DialogPanel> instance;
    Ref<Graphic> modalGraphic;    // covers everything below
    Ref<GeneralDialog> templator; // hidden; each dialog is a copy
    int32_t modal_total = 0, show_total = 0;

protected:
    void OnInit() override;
    void OnShow(const Any&) override {}

private:
    Ptr<DialogBase> showButtons(const std::string& title, const std::string& content,
                                const Dialog::BtnData& ok, const Dialog::BtnData& cancel);
    void setHitTester(bool on);

    std::optional<ObjectPools> pools;

    REFLECT_DERIVED(DialogPanel, UIPanelBase, instance, modalGraphic, templator, modal_total,
                    show_total)
};

} // namespace TQ::UI
