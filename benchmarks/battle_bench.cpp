/*
 * Times whole battle frames at two sizes. busyFrame signs a test client in, begins a battle, fills
 * up the monsters, gives the hero buffs, lets 300 frames pass so that the load settles and then
 * measures frames of a thirtieth of a second. It leaves the average number of projectiles in
 * onTheWing, which the check of the larger battle reads to weigh the cost per projectile, so both
 * sizes must have run before that check.
 */
#include "client/test_client.h"
#include "versus.h"

#include "battle/actors/local_player.h"
#include "battle/battle_mgr.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_set.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "battle/skills/skill_target.h"
#include "engine/random.h"
#include "engine/time/clock.h"

using namespace TQ;

namespace {

constexpr double frame = 1.0 / 30;

// Moves the real time and the client's own step by the same amount, so that code reading the clock
// and code given a step agree.
void play(TestClient& client, int frames)
{
    for (int i = 0; i < frames; ++i) {
        Clock::setRealTime(Clock::realTime() + frame);
        client.frames(1, frame);
    }
}

void makeImmortal(IObject& actor)
{
    // The maximum comes first, because the current value is copied from it.
    actor.attSet->InitAtt("HP_MAX", 1e15, true);
    actor.attSet->SetItem("CURRENT_HP", actor.attSet->HP_MAX);
}

bool entersRoom(TestClient& client)
{
    client.start();
    if (!client.signsIn() || !client.press("进入游戏") ||
        !client.until([&] { return client.shows("MainPanel"); }, 30))
        return false;
    BattleMgr::instance->BeginLogic("lab_4");
    return client.until([] { return BattleMgr::instance->isBeginBattle(); });
}

/// How many projectiles flew in an average frame.
template <int32_t crowd>
double onTheWing = 0;

/// All but the drawing: monsters that chase and shoot, and a hero whose volleys bounce and burn.
/// The hero fires more of them until so many projectiles fly.
template <int32_t crowd, int shots>
void busyFrame(benchmark::State& state)
{
    TestClient client;
    if (!entersRoom(client))
        return state.SkipWithError("the battle does not begin");
    chance::seed(1);
    auto& logic = *BattleMgr::instance->logic();
    // Counts on from the monsters already there. The five kinds take turns in rows of six: i = 13
    // gives kind 204 at x = 2, y = 9.4.
    for (int32_t i = logic.GetMonsterCount(); i < crowd; ++i)
        logic.CreateMonster(201 + i % 5, {1.0f + float(i % 6), 8.0f + float(i / 6) * 0.7f});
    for (int32_t buff : {202, 205, 206, 207, 209, 210, 211, 213, 216})
        LocalPlayer::instance->buffMgr->AddBuff(buff, false);
    auto& flying = BattleMgr::instance->flyMgr->flys;
    // turn lives on between calls, so the aim goes on sweeping from 3 left to 3 right of the hero.
    // A call fires at most 12 volleys, and none at all when shots is 0.
    auto shoot = [&, turn = 0]() mutable {
        auto& hero = *LocalPlayer::instance;
        for (int volley = 0; volley < 12 && int(flying.size()) < shots; ++volley) {
            Vector2 around(hero.position().x + float(++turn % 7 - 3), hero.position().y + 3);
            hero.skillMgr->FireGlobal(hero.defaultSkillid(), std::make_shared<SkillTarget>(around));
        }
    };
    for (int i = 0; i < 300; ++i) { // until as many projectiles and numbers come as go
        logic.ForEach([](auto actor) { return makeImmortal(*actor), true; });
        shoot();
        play(client, 1);
    }

    double projectiles = 0;
    constexpr int frames = 1000; // so many that the library asks for no others
    // Counts 1000 iterations at a time, one for each inner pass, so dividing by iterations() gives
    // a figure per frame.
    while (state.KeepRunningBatch(frames))
        for (int i = 0; i < frames; ++i) {
            shoot();
            play(client, 1);
            projectiles += double(flying.size());
        }
    onTheWing<crowd> = projectiles / double(state.iterations());
    state.counters["projectiles"] = onTheWing<crowd>;
    // With 200 shots the average must reach 180. With 0 shots that test can't fail, hence the
    // separate one for no projectiles at all.
    if (!BattleMgr::instance->isBattleing() || logic.GetMonsterCount() != crowd ||
        projectiles == 0 || projectiles < 0.9 * shots * double(state.iterations()))
        state.SkipWithError("the battle has died down");
}

bool busy = versus("frame of a battle, 30 monsters and their projectiles", busyFrame<30, 0>,
                   nullptr, below(2'000'000));
bool busier =
    versus("the same with 60 monsters and 200 projectiles", busyFrame<60, 200>, busyFrame<30, 0>,
           {"below 2 ms, and no dearer for each projectile", [](double ours, double peer) {
                // Times are in nanoseconds: 1,500,000 with 200 projectiles is 7,500 for each, and
                // the smaller battle must cost at least that much for each of its own.
                return ours < 2'000'000 && ours / onTheWing<60> <= peer / onTheWing<30>;
            }});

} // namespace
