/*
 * Measures what the HOTFIX line adds to a method call, beside the same method without it.
 */
#include "engine/reflection/hotfix.h"

#include "versus.h"

namespace Bench {

struct Purse {
    // Neither method may be inlined; the plain one would shrink to an addition and leave no call
    // to compare with.
    [[gnu::noinline]] int32_t hooked(int32_t amount)
    {
        HOTFIX(hooked, amount);
        return coins += amount;
    }
    [[gnu::noinline]] int32_t plain(int32_t amount) { return coins += amount; }

    int32_t coins = 0;
    REFLECT(Purse, coins)
};

template <int32_t (Purse::*method)(int32_t)>
void call(benchmark::State& state)
{
    Purse purse;
    for (auto _ : state)
        benchmark::DoNotOptimize((purse.*method)(1));
}

static bool calls =
    versus("call of a hooked method", call<&Purse::hooked>, call<&Purse::plain>, dearerByAtMost(1));

} // namespace Bench
