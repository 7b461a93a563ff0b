#pragma once
#include "engine/reflection/reflect.h"
#include "foundation/time/timer.h"

namespace TQ {

/// The battle clock as its timers read it.
class FightGetTime : public qTimer::GetTime {
public:
    FightGetTime() : GetTime(GetCurrentFightTime) {}
    static int64_t GetCurrentFightTime(); // ticks of 100 ns
};

/// The clock of battles. It stands while anybody holds a pause key, and with it everything that
/// reads it: actors, skills, projectiles, traps and the battle's timers.
///
///     FightTime::SetPause("BattlePausePanel", true);
///     SimpleTimer timer(FightTime::mgr());
struct FightTime {
    static inline float time = 0; // seconds since `Reset`, without pauses
    /// Of the present frame. It is 0 in a pause and between two rooms: then nobody acts and nothing
    /// flies.
    static inline float deltaTime = 0;
    static inline bool isPause = false;

    static Ptr<qTimer::ITimerMgr> mgr();

    /// Tells everybody when the first key comes and when the last one goes.
    static void SetPause(const std::string& key, bool value);
    /// Takes or drops a key and answers whether any is held.
    static bool CurrentPause(const std::string& key, bool value);
    /// For a new battle: nobody holds it, and no timer is left.
    static void Reset();
    /// By the frame's time. The room does this.
    static void Update();

    static inline std::vector<std::string> pauses;   // the keys that are held
    static inline std::function<void(bool)> onPause; // what the battle manager does then

    REFLECT(FightTime, time, deltaTime, isPause, mgr, SetPause, Reset, pauses, onPause)
};

} // namespace TQ
