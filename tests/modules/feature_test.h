#pragma once
#include "app/hot_source.h"
#include "app/live_modules.h"
#include "app/same_methods.h"
#include "config/records/load_rows.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "standin/world/world.h"

#include "config/needs.h"
#include "config/rewards.h"
#include "modules/features.h"
#include "net/messages/account.h"
#include "net/messages/result.h"

#include <gtest/gtest.h>

/// Live features, and a server whose part the test plays. All that it says goes through the codec
/// and the common handling of costs and rewards.
///
///     struct Bag : FeatureTest {
///         Bag() : FeatureTest({module<ItemModule>()}) {}
///     };
///     TEST_F(Bag, ...)
///     {
///         login({{19, std::vector<ItemVo>{{7, 1001, 5}}}});
///         ItemModule::instance->SendUseSingleItem(7, {});
///         EXPECT_EQ(asked(), R"(19/1 {"itemId":7})");
///         reply(Result<ItemUseVo>{0, std::make_shared<ItemUseVo>()});
///         EXPECT_EQ(said(), "toast panel:MailPanel");
struct FeatureTest : testing::Test, TestContent, LiveModules {
    explicit FeatureTest(std::vector<TQ::ModuleFactory> features)
        : LiveModules(std::move(features)),
          slot(hotfix::find("TQ.LoginSocket", "__Hotfix_SendRequestTo"))
    {
        emptyTables();
        TQ::ProtocolHelper::Reset();
        TQ::ProtocolHelper::Describe(StandIn::schemaBytes(server.desc));
        needs::toast = [this](auto text) { note(said_, text); };
        needs::showPanel = [this](auto name, auto&, bool) {
            note(said_, "panel:" + std::string(name));
        };
        needs::waiting = [] { return nullptr; };
        if (hasSameMethods())
            qel::hotMgr::Init(std::make_shared<HotSource>(sameMethods()));
        slot->fill([this](std::span<Any> args) {
            Network::Packet request(args[1].to<int16_t>(), args[2].to<int16_t>());
            request.sn = netMgr.GetNextSN();
            netMgr.AddMessageRec(request.sn, *args[4].get<TQ::NetHandler>(), false);
            note(asked_, filled("{0}/{1} {2}", request.moduleid, request.cmdid,
                                Network::Packet::ToString(args[3])));
            requests.push_back(request);
            return Any();
        });
        start();
    }
    ~FeatureTest()
    {
        slot->clear();
        modules.ReleaseAll();
        qel::hotMgr::ReleaseAll();
        forgetFeatures(); // or they would count in a test without them
    }

    void login(const OrderedMap<int16_t, Any>& snapshot)
    {
        using TQ::NetProto::LoginInfoVo;
        auto bytes = server.Encode(LoginInfoVo{.content = snapshot});
        modules.Sync(TQ::ProtocolHelper::DeserializeObject(typeOf<LoginInfoVo>(), bytes)
                         .as<LoginInfoVo>()
                         ->content);
    }
    /// Answers the oldest request that is still open.
    void reply(const Any& body)
    {
        ASSERT_FALSE(requests.empty()) << "nobody has asked";
        auto request = requests.front();
        requests.pop_front();
        netMgr.OnMessage(request, server.Encode(body));
    }
    void push(int16_t module, int16_t command, const Any& body)
    {
        netMgr.OnMessage(Network::Packet(module, command), server.Encode(body));
    }

    // Since the last call:
    std::string asked() { return std::exchange(asked_, {}); }
    std::string said() { return std::exchange(said_, {}); } // toasts and panels

    hotfix::Slot* slot;
    std::deque<Network::Packet> requests;
    TQ::Transfer server;

private:
    static void note(std::string& all, std::string_view text)
    {
        all += (all.empty() ? "" : "; ") + std::string(text);
    }
    std::string asked_, said_;
};

/// As tables write them: "ATTACK:10,HP_MAX:5".
inline std::string text(const Config::AttributeMap& attributes)
{
    std::string all;
    for (auto& [name, value] : attributes)
        all += filled("{0}{1}:{2}", all.empty() ? "" : ",", name, value);
    return all;
}

inline const std::vector<TQ::NetProto::RewardResult> gift = {
    {TQ::NetProto::RewardType::EMPTY, 0, 1}};

using StandIn::success;
