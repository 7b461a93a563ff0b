#include "app/hot/hot_net.h"
#include "app/hot_source.h"
#include "engine/scene.h"
#include "log_guard.h"
#include "net/messages/result.h"
#include "net/net_mgr.h"
#include "resources/ab_server_info.h"
#include "resources/client_folders.h"
#include "resources/needs.h"
#include "standin/game_server.h"

using namespace TQ;

TEST(HotNet, MessagesReachTheMethodsThatNameThem)
{
    TestEngine engine;
    NetMgr netMgr;
    Transfer server;
    ProtocolHelper::Reset();
    ProtocolHelper::Describe(StandIn::schemaBytes(server.desc));
    HotSource::load(R"(
        {name = 'Hot.Shop', fields = {{'heard', 'string', static = true}}, methods = {
            {'onGoods', function(goods) Hot.Shop.heard = Hot.Shop.heard .. goods end,
             static = true, attributes = {{'NetMonitor', 47, -1}}},
            {'onClosed', function() Hot.Shop.heard = Hot.Shop.heard .. ' closed' end,
             static = true, attributes = {{'NetMonitor', 47, -2}}},
            {'own', function(self) end, attributes = {{'NetMonitor', 47, -3}}}}},
        {name = 'Hot.Inner.Shop', methods = {
            {'onGoods', function() error('not here') end,
             static = true, attributes = {{'NetMonitor', 47, -1}}}}})");
    qel::RegHotNet(netMgr);
    for (int16_t command : {-1, -2}) {
        Network::Packet packet(47, command);
        EXPECT_TRUE(netMgr.OnMessage(packet, server.Encode(Any("5 apples"))));
    }
    qel::RefType shop(*qel::IL::Help::GetTypeByFullName("Hot.Shop"));
    EXPECT_EQ(shop.GetField("heard"), Any("5 apples closed"));
    qel::hotMgr::ReleaseAll();
}

using HotReload = ClientFolders;

TEST_F(HotReload, TakesTheAssemblyFromTheNewPacksAndTellsThePlayer)
{
    install("Data.awb", pack("1.0", {{"Data/DyncDll.dll", "return {{name = 'hot.hotApp'}}"}}));
    ABServerInfo::current().isMicroend = false;
    HotSource::load("{name = 'hot.Old'}");
    std::string said;
    needs::oneButton = [&](auto& title, auto& text, auto&&...) {
        said = title + " " + text;
        return true;
    };
    int loaded = 0;
    auto& host = SceneObject::create("main").add<Component>();
    host.start(qel::hotMgr::Reload([&] { ++loaded; }));
    ASSERT_TRUE(engine.until([&] { return !said.empty(); }));
    EXPECT_EQ(said, "重载热更! UpdateConfig.debug_http is null");
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(qel::hotMgr::AllTypes().size(), 1u);
    qel::hotMgr::ReleaseAll();
    ABServerInfo::current().isMicroend = true;
}
