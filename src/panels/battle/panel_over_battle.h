#pragma once
#include "panels/screen.h"

namespace TQ::UI {

/// A panel that stops the battle's clock, until it is hidden.
class PanelOverBattle : public UIPanelBase {
protected:
    void OnInit() override;
    void OnHide() override;
    void PauseBattle();
    /// Hides the panel if its argument can't be read: it would have no way out.
    bool ReadArguments(const std::function<void()>& read);

    REFLECT_DERIVED(PanelOverBattle, UIPanelBase)
};

/// Calls the battle back unless that was done before. The battle may be gone by now.
template <class... Args, class... Given>
void answerOnce(std::function<void(Args...)>& callback, Given... answer)
{
    if (auto call = std::exchange(callback, nullptr))
        guarded([&] { call(answer...); });
}

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::PanelOverBattle);
