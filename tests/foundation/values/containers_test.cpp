/*
 * Covers the small containers and the two stores of reusable objects. Buff hands back the object
 * freed last, unchanged; Pool hands out the oldest first and runs its free function on what is
 * returned. Both keep static state, so the tests also cope with being repeated.
 */
#include "foundation/values/containers.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace XTools;

TEST(Containers, BehaveAsTheirNamesSay)
{
    Multimap<std::string, int32_t> multi;
    EXPECT_EQ(multi.Add("a", 5), 1);
    EXPECT_EQ(multi.Add("a", 6), 2);

    MultKeyMap<int32_t> maps;
    Shared<Map<std::string, int32_t>> found;
    // Get with false must not create the map, or TryGetValue would find one.
    EXPECT_FALSE(maps.Get<std::string>(false) || maps.TryGetValue(found));
    // Each key type has a map of its own, so "a" and 7 do not meet, but a second 7 throws.
    maps.Add(std::string("a"), 5);
    maps.Add(7, 5);
    EXPECT_THROW(maps.Add(7, 6), std::invalid_argument);
    EXPECT_TRUE(maps.TryGetValue(found) && found->at("a") == 5);

    EXPECT_EQ(toText(Pair<Shared<int>, int32_t>{nullptr, 3}), "f:(null) s:3");
    EXPECT_EQ(toText(Pair3<std::string, float, bool>{"x", 1.5f, true}), "f:x s:1.5 t:True");
    EXPECT_EQ(&TQ::ArrayEmpty<int32_t>::Get(), &TQ::ArrayEmpty<int32_t>::Get());
}

TEST(Buff, HandsOutTheLatestObjectFirst)
{
    struct Hit {
        int32_t value = 0;
    };
    auto first = Buff<Hit>::Get();
    EXPECT_EQ(Buff<Hit>::Count(), 7u);
    first->value = 5;
    Hit* address = first.get();
    Buff<Hit>::Free(std::move(first));
    first = Buff<Hit>::Get();
    EXPECT_TRUE(first.get() == address && first->value == 5);
    Buff<Hit>::Reset(3);
    EXPECT_EQ(Buff<Hit>::Count(), 3u);
    Buff<Hit>::Reset(10);
    EXPECT_EQ(Buff<Hit>::Count(), 10u);
    Buff<Hit>::Release();
    EXPECT_TRUE(Buff<Hit>::Get());
    Buff<Hit>::Reset(8); // as it began
}

TEST(Pool, KeepsItsFirstFunctionsAndServesEveryThread)
{
    using Texts = Pool<std::string>;
    expectError("Pool<basic_string<char>>.create 已有值了!");
    expectError("Pool<basic_string<char>>.free 已有值了!");
    // The first pair of functions wins. In a repeated run this call is refused as well, which is
    // why the errors are announced before it.
    Texts::Init([] { return std::string("new"); }, [](std::string& text) { text += "."; });
    Texts::Init([] { return std::string("other"); }, [](std::string&) {});
    while (Texts::GetOrCreate() != "new") { // what an earlier run has left
    }
    EXPECT_EQ(Texts::GetOrCreate(), "new");
    Texts::Free("a");
    Texts::Free("b");
    EXPECT_EQ(Texts::GetOrCreate(), "a.");
    EXPECT_EQ(Texts::GetOrCreate(), "b.");

    std::vector<std::jthread> threads;
    for (int t = 0; t < 4; ++t)
        threads.emplace_back([] {
            // Free appends a dot; cutting back to three characters keeps the texts from growing
            // with each round.
            for (int i = 0; i < 500; ++i)
                Texts::Free(Texts::GetOrCreate().substr(0, 3));
        });
}
