/*
 * Checks that the pools hand idle objects out again before making new ones: a second release of
 * the same object is reported, lists and texts come back empty, and plain values come back as they
 * were left.
 */
#include "log_guard.h"
#include "ui/richtext/pools.h"

#include <gtest/gtest.h>

using namespace QEL;

TEST(RichTextPools, HandOutWhatIsIdle)
{
    int got = 0;
    ObjectPool<int> pool([&](int&) { ++got; }, [](int& value) { value = 0; });
    int &first = pool.Get(), &second = pool.Get();
    first = 5;
    EXPECT_EQ(pool.countActive(), 2);
    pool.Release(first);
    EXPECT_EQ(pool.countActive(), 1);
    EXPECT_EQ(pool.countInactive(), 1);
    expectError("already released to pool");
    pool.Release(first);
    EXPECT_EQ(&pool.Get(), &first);
    EXPECT_EQ(first, 0);
    pool.Release(second);
    EXPECT_EQ(pool.countAll(), 2);
    // Two objects were made, but the first was handed out twice.
    EXPECT_EQ(got, 3);
}

TEST(RichTextPools, ClearListsAndTextsButNoObjects)
{
    auto& list = ListPool<int>::Get();
    list = {1, 2, 3};
    ListPool<int>::Release(list);
    EXPECT_EQ(&ListPool<int>::Get(), &list);
    EXPECT_TRUE(list.empty());
    EXPECT_GE(list.capacity(), 3u);
    ListPool<int>::Release(list);

    using Numbers = PoolData<float>;
    std::vector<std::unique_ptr<float>> all;
    all.push_back(std::make_unique<float>(1.0f));
    all.push_back(std::make_unique<float>(2.0f));
    Numbers::FreeList(all, [](float& value) { value += 10; });
    EXPECT_TRUE(all.empty());
    // The values went in as 11 and 12, and the last one in is the first one out.
    EXPECT_EQ(*Numbers::Get(), 12);
    EXPECT_EQ(*Numbers::Get(), 11);

    const std::string* place;
    {
        auto text = Pool::GetSB();
        text.value() = "abc";
        // The address is kept past the end of the scope, where the text goes back to its pool.
        place = &text.value();
    }
    auto text = Pool::GetSB();
    EXPECT_EQ(&text.value(), place);
    EXPECT_EQ(text.value(), "");
}
