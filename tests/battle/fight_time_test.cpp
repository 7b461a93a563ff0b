/*
 * Checks the fight clock: pauses held by several keys, timers that wait with it, precision at
 * large times and a complete reset. The client advances the clock once per frame and writes down
 * the changes of the pause that it hears.
 */
#include "battle/fight_time.h"
#include "foundation/events/game_events.h"
#include "test_engine.h"

#include <gtest/gtest.h>

using TQ::FightTime;

/// A battle clock that runs with the frames.
struct ClockClient : TestEngine {
    ClockClient()
    {
        // The clock is static, so it is reset here and again at the end to keep tests apart.
        FightTime::Reset();
        Engine::current().join(Engine::Phase::Update, "battle", [] { FightTime::Update(); });
        agent.Subscribe(TQ::EventID::OnPauseFight,
                        [this] { heard += FightTime::isPause ? '|' : '>'; });
    }
    ~ClockClient() { FightTime::Reset(); }

    TQ::EventAgent agent;
    std::string heard; // the changes of the pause
};

TEST(FightTime, StandsUntilTheLastKeyIsGone)
{
    ClockClient client;
    // Keys count once however often they are set, and releasing an unknown one changes nothing.
    // Only the first key and the last release are heard.
    struct {
        const char* key;
        bool value;
        const char* heard;
        bool isPause;
    } steps[] = {
        {"A", true, "|", true},  {"B", true, "", true},  {"A", true, "", true},
        {"A", false, "", true},  {"C", false, "", true}, {"B", false, ">", false},
        {"B", false, "", false},
    };
    for (auto& [key, value, heard, isPause] : steps) {
        FightTime::SetPause(key, value);
        EXPECT_EQ(std::exchange(client.heard, ""), heard) << key << value;
        EXPECT_EQ(FightTime::isPause, isPause) << key << value;
    }
}

TEST(FightTime, TimersWaitWithTheClock)
{
    ClockClient client;
    int fired = 0;
    FightTime::mgr()->Register(1.0f, 1, [&] { ++fired; });
    client.frames(5, 0.125);
    // Five frames of 0.125 are exact in binary, so equality holds; the next line has the same time
    // in units of 100 ns.
    EXPECT_EQ(FightTime::time, 0.625f);
    EXPECT_EQ(TQ::FightGetTime::GetCurrentFightTime(), 6'250'000);
    FightTime::SetPause("A", true);
    EXPECT_EQ(FightTime::deltaTime, 0);
    client.frames(40, 0.125);
    EXPECT_EQ(FightTime::time, 0.625f);
    FightTime::SetPause("A", false);
    // Seven running frames make 0.875, and the eighth reaches 1.0.
    client.frames(2, 0.125);
    EXPECT_EQ(fired, 0);
    client.frames(1, 0.125);
    EXPECT_EQ(fired, 1);
}

TEST(FightTime, RunsOnAfterManyDays)
{
    ClockClient client;
    constexpr float days = 30 * 24 * 3600;
    // At 2,592,000 a float moves in steps of 0.25, so adding 1/30 to it directly would change
    // nothing.
    FightTime::time = days;
    int fired = 0;
    FightTime::mgr()->Register(30.0f, 1, [&] { ++fired; });
    client.frames(29 * 30, 1.0 / 30);
    EXPECT_EQ(fired, 0);
    client.frames(31 * 30, 1.0 / 30);
    EXPECT_EQ(fired, 1);
    EXPECT_NEAR(FightTime::time - days, 60, 0.5f);
}

TEST(FightTime, ANewBattleHasNothingOfTheOldOne)
{
    ClockClient client;
    bool isFired = false;
    FightTime::mgr()->Register(0.1f, 1, [&] { isFired = true; });
    FightTime::SetPause("A", true);
    // Forgets the "|" of the pause just set.
    client.heard.clear();
    FightTime::Reset();
    FightTime::SetPause("A", false);
    EXPECT_EQ(client.heard, "") << "nobody hears of the forgotten key";
    client.frames(10);
    EXPECT_FALSE(isFired);
}
