/*
 * Measures a frame of a client that waits at the login with 40 modules and 300 frame timers. The
 * feature list is replaced after the client starts but before it reaches the login, where the 40
 * modules must exist. Counting the timer calls shows whether frames really ran them.
 */
#include "client/test_client.h"
#include "versus.h"

#include "app/app.h"
#include "app/module/module_mgr.h"
#include "app/needs.h"

namespace {

class QuietModule : public TQ::ModuleBase {
public:
    static constexpr int16_t MODULE = 24;
    void OnAwake() override
    {
        Event.Subscribe(TQ::EventID::OnRefreshSign, [] {});
    }
    REFLECT_DERIVED(QuietModule, ModuleBase)
};

std::vector<TQ::ModuleFactory> fortyModules()
{
    std::vector<TQ::ModuleFactory> all;
    for (int16_t id = 1; id <= 40; ++id) {
        all.push_back(TQ::module<QuietModule>());
        all.back().type += std::to_string(id);
        all.back().id = id;
        // The plain factory makes modules that share one id, so this wrapper sets the module's
        // own. It captures id by value, as it outlives the loop.
        all.back().Create = [id](TQ::LoginSocket& socket) {
            auto module = TQ::module<QuietModule>().Create(socket);
            module->id = id;
            return module;
        };
    }
    return all;
}

/// At the login, with as much to do as a client in play.
void idleFrame(benchmark::State& state)
{
    TestClient client;
    client.start();
    needs::features = fortyModules;
    if (!client.reachesLogin() || TQ::App::my->moduleMgr->Modules.size() != 40)
        return state.SkipWithError("the client does not start");
    int64_t ran = 0;
    for (int i = 0; i < 300; ++i)
        XTools::TimerMgrObj::Instance()->AddUpdate([&ran] { return ++ran > 0; });
    client.frames(100); // until notices and loads are over
    // Calls of the warm-up don't count: 10 measured frames must give exactly 3,000.
    ran = 0;
    for (auto _ : state)
        client.frames(1);
    if (ran != state.iterations() * 300)
        state.SkipWithError("the frame timer has missed some");
}

bool idle = versus("idle frame of the client, 40 modules, 300 frame timers", idleFrame, nullptr,
                   below(200'000));

} // namespace
