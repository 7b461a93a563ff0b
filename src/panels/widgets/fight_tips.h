#pragma once
#include "panels/screen.h"

namespace TQ::UI {

/// Runs it after each change that may count for the player's combat power.
void onPowerChange(EventAgent& event, std::function<void()> action);

/// Counts up the combat power that the player has just gained.
class FightTips : public Component {
public:
    /// The one of the interface.
    static FightTips& current();

    void ShowTips();

    Ref<Text> title, currentFight, fightDt;
    int32_t LastFight = 0; // the gain counts from here

private:
    Routine AddNum(int32_t gain);

    REFLECT_DERIVED(FightTips, Component, title, currentFight, fightDt, LastFight, ShowTips)
};

} // namespace TQ::UI
