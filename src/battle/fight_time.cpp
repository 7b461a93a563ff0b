/*
 * Runs the battle clock: `Update` adds the frame's time to a double sum, publishes it as the float
 * `time` and then lets the timers check. The timers read the same sum in ticks, so a pause holds
 * them too.
 */
#include "battle/fight_time.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/events/game_events.h"

namespace TQ {

Ptr<qTimer::ITimerMgr> FightTime::mgr()
{
    HOTFIX_STATIC(mgr);
    static qTimer::TimerMgr timers(std::make_shared<FightGetTime>());
    return &timers;
}

/// `time` as it adds up: a float stands still after some days.
static double& exactTime()
{
    static double sum = 0;
    // After `Reset`, for example, `time` is 0 while the sum may still be 12.5, so the sum starts
    // again from 0.
    if (float(sum) != FightTime::time) // somebody has set it
        sum = FightTime::time;
    return sum;
}

int64_t FightGetTime::GetCurrentFightTime()
{
    HOTFIX_STATIC(GetCurrentFightTime);
    return int64_t(exactTime() * calendar::ticksPerSecond);
}

void FightTime::SetPause(const std::string& key, bool value)
{
    HOTFIX_STATIC(SetPause, key, value);
    bool isHeld = CurrentPause(key, value);
    // A second key during a pause, or the loss of one of two, changes nothing and tells nobody.
    if (isHeld == isPause)
        return;
    // `Update` returns early in a pause, so the last frame's value would otherwise stay.
    deltaTime = 0;
    isPause = isHeld;
    if (onPause)
        onPause(isHeld);
    EventSet::Global().fireEvent(EventID::OnPauseFight);
}

bool FightTime::CurrentPause(const std::string& key, bool value)
{
    HOTFIX_STATIC(CurrentPause, key, value);
    // Erasing first keeps a key in the list once, so a single release is enough.
    std::erase(pauses, key);
    if (value)
        pauses.push_back(key);
    return !pauses.empty();
}

void FightTime::Reset()
{
    HOTFIX_STATIC(Reset);
    pauses.clear();
    isPause = false;
    time = deltaTime = 0;
    mgr()->Release();
}

void FightTime::Update()
{
    HOTFIX_STATIC(Update);
    if (isPause)
        return;
    deltaTime = Clock::deltaTime();
    time = float(exactTime() += deltaTime);
    mgr()->CheckTimer();
}

} // namespace TQ
