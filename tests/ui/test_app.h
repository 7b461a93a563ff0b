#pragma once
#include "game/test_content.h"

#include "app/app.h"

/// An application that stands without having started: its timers follow the frames, its events
/// arrive, nothing is loaded.
///
///     TestApp client;
///     client.app.mainTimer.Register(...);
struct TestApp : TestContent {
    TestApp() : app(idleMain())
    {
        app.mainTimer.SetGetTime(std::make_shared<qTimer::GetTime>(
            [] { return int64_t(Clock::time() * calendar::ticksPerSecond); }));
        Engine::current().join(Engine::Phase::Update, "app",
                               [this] { app.mainTimer.CheckTimer(); });
    }
    ~TestApp()
    {
        Engine::current().shutDown();
        TQ::App::my = nullptr;
    }

private:
    static TQ::Main& idleMain()
    {
        SceneObject& object = SceneObject::create("Main");
        object.setActive(false);
        return object.add<TQ::Main>();
    }

public:
    TQ::App app;
    std::unique_ptr<TQ::MoudleOpenMgr> features; // for those who need one
};
