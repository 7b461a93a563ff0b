#include "net/socket_demo.h"
#include "net/world.h"
#include "test_engine.h"

#include "engine/scene/scene.h"
#include "net/needs.h"

TEST(SocketDemo, BringsFramesToTheNetworkManager)
{
    TestEngine engine;
    StandIn::GameServer server;
    NetWorld world;
    needs::onNetMgr = [&](auto step) {
        // The step is copied into the message because it runs later, when until() ticks the
        // dispatcher.
        world.netDispatcher.Message([&world, step] { step(world.netMgr); });
    };
    bool isHeard = false;
    world.netMgr.Reg<Any>(0, -1, [&](auto&) { isHeard = true; });
    allowError("moduleid:0 cmdid:1 not find handler!"); // its answer, which may come too late
    auto& object = SceneObject::create("demo");
    auto& demo = object.add<SocketDemo>();
    demo.port = server.port();
    engine.frames(2);
    EXPECT_TRUE(world.until([&] { return server.seen() == "0/1"; }));
    // The push waits for the demo's request 0/1, which shows that the server has a connection to
    // push to.
    server.push(0, -1);
    EXPECT_TRUE(world.until([&] { return isHeard; }));
    object.destroy();
    engine.frames(1);
}
