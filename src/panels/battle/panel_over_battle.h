#pragma once
#include "engine/reflection/adapt.h"
#include "foundation/log/log.h"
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
    template <class Data>
    bool ReadArguments(const Any& args, Data& data)
    {
        return ReadArguments([&] {
            auto given = fit<Data>(args);
            if (!given)
                failToFit(panelType, typeOf<Data>(), args);
            data = std::move(*given);
        });
    }

    REFLECT_DERIVED(PanelOverBattle, UIPanelBase)
};

/// Calls the battle back unless that was done before. The battle may be gone by now.
template <class... Args, class... Given>
void answerOnce(std::function<void(Args...)>& callback, Given... answer)
{
    if (auto call = std::exchange(callback, nullptr))
        Log::Guard([&] { call(answer...); });
}

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::PanelOverBattle);
