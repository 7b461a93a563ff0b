#include "hex.h"
#include "net/world.h"

#include "net/proto_describe.h"

using namespace TQ;
using StandIn::GameServer;

TEST(Connection, AgreesOnTheSchemaThenSendsRequests)
{
    GameServer server;
    NetWorld world;
    EXPECT_TRUE(world.login(server.port()));
    EXPECT_EQ(world.socket.state, LoginSocket::State::Connected);
    EXPECT_EQ(server.seen(), "0/1 12/2 12/7");
    EXPECT_EQ(world.spinners, 0);
    EXPECT_EQ(hex(server.requests()[0].frame), "00 00 00 1A 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                                               "00 00 00 00 00 00 00 00 00 01 00 00 01");
    EXPECT_EQ(server.requests()[1].number, 2);
}
