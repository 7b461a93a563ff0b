/*
 * Animates a gain in combat power and announces power checks to listeners. ShowTips compares the
 * current power with LastFight, starts the count if it has grown, and then fires the event that
 * onPowerChange listens for. The event goes out even when there is no gain to show.
 */
#include "panels/widgets/fight_tips.h"

#include "config/records/content/guide.h"
#include "modules/player/player_module.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

static constexpr int32_t STEPS = 50;

void onPowerChange(EventAgent& event, std::function<void()> action)
{
    event.Subscribe(EventID::CheckGA, [action](GAType what) {
        if (what == GAType::FightPower)
            action();
    });
    event.Subscribe(EventID::PlayerLevelChange, action);
}

FightTips& FightTips::current()
{
    HOTFIX_STATIC(current);
    return *Ref(UISystem::instance->FightTips->get<FightTips>());
}

void FightTips::ShowTips()
{
    HOTFIX(ShowTips);
    int32_t power = PlayerModule::instance->GetFight();
    title->setText(Lang::To("战<size=26>力</size>"));
    currentFight->setText(filled("{0}", power));
    fightDt->setText("");
    // A LastFight of 0 means no power is known yet, so the first call only records it.
    if (LastFight > 0 && LastFight < power) {
        object().setActive(true);
        // An older count still running would write its own numbers and hide the object during the
        // new one.
        stopAll();
        start(AddNum(power - LastFight));
    }
    LastFight = power;
    EventSet::Global().FireEvent(EventID::CheckGA, GAType::FightPower);
}

static Routine countUp(Ref<FightTips> self, int32_t gain)
{
    // A gain of 1000 gives a step of 20: 49 steps reach 980 and the 50th jumps to 1000. Below 50
    // the step is 1, so a gain of 7 takes 7 steps.
    int64_t step = gain >= STEPS ? int32_t(float(gain) / (STEPS - 1)) : 1;
    for (int64_t count = 1, shown = 0; shown < gain; ++count) {
        shown = count == STEPS ? gain : std::min<int64_t>(count * step, gain);
        co_await realSeconds(0.01f);
        self->fightDt->setText(filled("+{0}", shown));
    }
    co_await realSeconds(0.5f);
    self->object().setActive(false);
}

Routine FightTips::AddNum(int32_t gain)
{
    HOTFIX(AddNum, gain);
    return countUp(this, gain);
}

} // namespace TQ::UI
