/*
 * Checks on which thread MagicThread runs the steps of a Routine or a callback. Tests queue work
 * with StartForeground or StartBackground, let engine frames pass and compare the Trace, in which
 * a step is marked as main or pool. The fixture makes a runner for each test and releases it
 * afterwards. The last test covers SingletonBehaviour, the rule of one component in the scene,
 * with a small type of its own.
 */
#include "foundation/time/magic_thread.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

using namespace XTools;

namespace {

// Set during static initialisation, on the thread that later runs the tests.
const std::thread::id mainThread = std::this_thread::get_id();

/// What a task did and on which side, written and read under a lock.
class Trace {
public:
    void add(std::string_view step)
    {
        std::lock_guard lock(mutex_);
        text_ += step;
        text_ += std::this_thread::get_id() == mainThread ? "(main) " : "(pool) ";
    }
    std::string text()
    {
        std::lock_guard lock(mutex_);
        return text_;
    }

private:
    std::mutex mutex_;
    std::string text_;
};

struct MagicThreadTest : testing::Test {
    // Made before the constructor's body and destroyed after the destructor's, so the runner is
    // created and released while the engine exists.
    TestEngine engine;
    Trace trace;

    MagicThreadTest() { MagicThread::CreateInstance(); }
    ~MagicThreadTest() { MagicThread::ReleaseInstance(); }
    bool reaches(const std::string& text)
    {
        // Compares the whole text, so an extra or misplaced step fails too.
        return engine.until([&] { return trace.text() == text; }, 5);
    }
};

Routine hopping(Trace* trace)
{
    trace->add("a");
    co_await backgroundTask;
    trace->add("b");
    co_await seconds(1000); // no wait on this side
    trace->add("c");
    co_await foregroundTask;
    trace->add("d");
    co_await nextFrame;
    trace->add("e");
}

Routine failing(Trace* trace)
{
    // Puts the throw into a resumed step rather than the first one.
    co_await nextFrame;
    trace->add("fails");
    throw std::runtime_error("on the pool");
}

Routine endless(std::atomic<int>* steps)
{
    while (true) {
        ++*steps;
        co_await nextFrame;
    }
}

} // namespace

TEST_F(MagicThreadTest, LosesNoTaskWithASecondRunner)
{
    MagicThread::StartForeground([this] { trace.add("a"); });
    // Removing a surplus runner must neither end the first nor lose the task queued before it.
    SceneObject::create("second").add<MagicThread>().object().destroyNow();
    EXPECT_TRUE(reaches("a(main) "));
}

TEST_F(MagicThreadTest, MovesATaskBetweenTheThreads)
{
    MagicThread::StartForeground(hopping(&trace));
    engine.frames(1);
    // Just the start is compared, as the pool may have added "b" already.
    EXPECT_TRUE(trace.text().starts_with("a(main) "));
    EXPECT_TRUE(reaches("a(main) b(pool) c(pool) d(main) e(main) ")) << trace.text();
}

TEST_F(MagicThreadTest, RunsCallbacksOnEitherSide)
{
    MagicThread::StartForeground([this](std::string text) { trace.add(text); }, "f");
    engine.frames(1);
    // A callback starts one frame later than the routine above, whose "a" is there after the
    // first.
    EXPECT_EQ(trace.text(), "");
    engine.frames(1);
    EXPECT_EQ(trace.text(), "f(main) ");
    MagicThread::StartBackground([this] { trace.add("b"); });
    EXPECT_TRUE(reaches("f(main) b(pool) "));
}

TEST_F(MagicThreadTest, LogsAFailureOnce)
{
    expectError("Exception in MagicThread: std.runtime_error: on the pool StackTrace:");
    MagicThread::StartBackground(failing(&trace));
    EXPECT_TRUE(reaches("fails(pool) "));
    // Shows that the pool goes on after a task has thrown.
    MagicThread::StartBackground([this] { trace.add("on"); });
    EXPECT_TRUE(reaches("fails(pool) on(pool) "));
    MagicThread::Instance()->object().destroyNow(); // waits for the pool
}

TEST_F(MagicThreadTest, EndsBehindTheRunningStep)
{
    std::atomic<int> steps = 0;
    MagicThread::StartBackground(endless(&steps));
    EXPECT_TRUE(engine.until([&] { return steps > 0; }));
    MagicThread::Instance()->object().destroyNow();
    // destroyNow returns once the running step is done, so this count is final; the comparison at
    // the end shows that the next runner does not resume the old routine.
    int last = steps;
    EXPECT_FALSE(MagicThread::isCreate());
    std::atomic<int> later = 0;
    MagicThread::CreateInstance();
    MagicThread::StartBackground(endless(&later));
    EXPECT_TRUE(engine.until([&] { return later > 3; }));
    MagicThread::Instance()->object().destroyNow();
    EXPECT_EQ(steps, last);
}

namespace {

struct Lonely : SingletonBehaviour<Lonely> {
    int inits = 0;
    void Init() override { ++inits; }
    REFLECT_DERIVED(Lonely, Component)
};

} // namespace

TEST(SingletonBehaviour, KeepsOneComponentInTheScene)
{
    TestEngine engine;
    Lonely& own = SceneObject::create("from the scene").add<Lonely>();
    Lonely::CreateInstance();
    EXPECT_EQ(Lonely::Instance(), &own);
    EXPECT_TRUE(own.object().isKept());
    Lonely& second = SceneObject::create("second").add<Lonely>();
    // A second component is not initialised, and its end leaves the instance alone.
    EXPECT_EQ(second.inits, 0);
    second.object().destroyNow();
    EXPECT_EQ(Lonely::Instance(), &own);
    EXPECT_TRUE(Lonely::isCreate());

    Lonely::ReleaseInstance();
    EXPECT_FALSE(Lonely::Instance() || Lonely::isCreate());
    Lonely::CreateInstance();
    Lonely* next = Lonely::Instance();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->inits, 1);
    EXPECT_EQ(next->object().name(), "Lonely");
    engine.frames(2); // the first one goes
    // The released component is destroyed in a later frame, when it must not clear the new
    // instance.
    EXPECT_EQ(Lonely::Instance(), next);
    next->object().destroyNow();
    EXPECT_FALSE(Lonely::isCreate());
}
