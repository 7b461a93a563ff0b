#include "net/world.h"

#include "config/needs.h"
#include "foundation/events/game_events.h"
#include "net/auto_reg_net.h"
#include "net/messages/activity.h"
#include "net/messages/cost.h"
#include "net/messages/result.h"
#include "net/messages/store.h"
#include "net/needs.h"

using namespace TQ;
using namespace TQ::NetProto;
using StandIn::GameServer;

namespace {

/// The frames and bodies of a test, without a connection: the schema is the stand-in's.
struct NetMgrTest : testing::Test {
    // The schema comes from the desc of the encoding side, so what server.Encode writes and what
    // the manager decodes follow the same types.
    NetMgrTest()
    {
        ProtocolHelper::Describe(StandIn::schemaBytes(server.desc));
        needs::moduleName = [](int16_t id) { return filled("AccountModule({0})", id); };
    }

    // Plays the arrival of one message. Number 0 stands for a push; a reply needs a number that
    // await() gave out.
    bool receive(int16_t module, int16_t command, int64_t number, const Any& body)
    {
        Network::Packet packet(module, command);
        packet.sn = number;
        return world.netMgr.OnMessage(packet, server.Encode(body));
    }
    // Draws the next number and leaves the callback under it. It can be written as an argument of
    // receive(), because arguments are evaluated before the message is handled.
    template <class T>
    int64_t await(std::function<void(const T&)> callback)
    {
        int64_t number = world.netMgr.GetNextSN();
        world.netMgr.AddMessageRec(number, NetHandler::Typed<T>(std::move(callback)), true);
        return number;
    }

    NetWorld world;
    Transfer server;
};

// A module that lists its own pushes. The parameter of each method tells what the body is decoded
// to; a method without one takes any body.
struct Order : Referable {
    void onRec_chargeComplete(int32_t goods) { heard += std::to_string(goods); }
    void onRec_addCurrency() { heard += "!"; }
    void onRec_failure(const std::string&) { throw std::runtime_error("this order"); }

    static constexpr int16_t MODULE = 47;
    static constexpr std::tuple pushes{NetCmd{-1, &Order::onRec_chargeComplete},
                                       NetCmd{-2, &Order::onRec_addCurrency},
                                       NetCmd{-3, &Order::onRec_failure}};
    std::string heard;
};

} // namespace

TEST_F(NetMgrTest, TellsWhatAReplyBringsInOrder)
{
    auto& events = EventSet::Global();
    // The lease notes "go on" when it is released, which shows that waiting ends before anything
    // of the reply is announced.
    needs::waiting = [&] {
        world.note("wait");
        return lease([&] { world.note("go on"); });
    };
    auto cost = [&](const CostItemResult& cost) { world.note(filled("-{0}", cost.amount)); };
    auto reward = [&](const RewardResult& reward) { world.note(filled("+{0}", reward.amount)); };
    events.Subscribe(CostType::CURRENCY, cost);
    events.Subscribe(CostType::ITEM, cost);
    events.Subscribe(RewardType::ITEM, reward);
    events.Subscribe(RewardType::EXP, reward);

    Result<StoreBuyVo> reply{{-25003}, std::make_shared<StoreBuyVo>()};
    // The last reward differs from the one before in its flag, and its 9 must not be announced.
    // Costs come before rewards, each in list order, and a failure code such as -25003 suppresses
    // neither.
    reply.content->rewardResults = {{RewardType::EXP, 0, 3, {}, false},
                                    {RewardType::ITEM, 0, 4, {}, false},
                                    {RewardType::ITEM, 0, 9, {}, true}};
    reply.content->costResults = {{CostType::CURRENCY, 0, 1, {}}, {CostType::ITEM, 0, 2, {}}};
    auto number = await<Result<StoreBuyVo>>(
        [&](auto& reply) { world.note(filled("callback {0}", reply.code)); });
    receive(25, 2, number, reply);
    EXPECT_EQ(world.calls, "wait go on [code -25003] -1 -2 +3 +4 [包裹空间不足，请查看邮箱] "
                           "callback -25003");
}

TEST_F(NetMgrTest, FindsCostsOneLevelDeep)
{
    std::string amounts;
    EventSet::Global().Subscribe(CostType::CURRENCY, [&](const CostItemResult& cost) {
        amounts += std::to_string(cost.amount);
    });
    CostItemResult one{CostType::CURRENCY, 0, 1, {}}, two{CostType::CURRENCY, 0, 2, {}};
    auto record = std::make_shared<RefreshStoreVo>();
    record->costResults = {one, two};
    // The digits show the order of the finds: a list and a map keep the order in which they were
    // filled, so "b" comes before "a". A record in a list or in an Any field is searched, but a
    // record held by another record is not.
    struct {
        const char* what;
        Any data;
        const char* amounts;
    } cases[] = {
        {"a bare one", one, "1"},
        {"in a list", AnyList{two, one}, "21"},
        {"in a map", AnyMap{{"b", two}, {"a", one}}, "21"},
        {"in a record of a list", AnyList{record}, "12"},
        {"inside a field of any type", Result<>{{0}, record}, "12"},
        {"in a record's record", ActivityLotteryVo{record, {}}, ""},
        {"none", {}, ""},
    };
    for (auto& [what, data, expected] : cases) {
        amounts.clear();
        world.netMgr.CommonHandle(25, 1, data);
        EXPECT_EQ(amounts, expected) << what;
    }
}

TEST_F(NetMgrTest, ShowsTheTextOfAFailure)
{
    // There are three answers: a text is shown, an empty one is replaced by a default line with
    // the code, and nullopt shows nothing. So 5 gives "[five]", 6 the default line, and module 33
    // stays silent.
    needs::resultText = [](int32_t code, int16_t module, int16_t) -> std::optional<std::string> {
        if (module == 33)
            return std::nullopt; // shows its own
        return code == 5 ? "five" : "";
    };
    // A code counts as such when it is an int32_t or part of a result record; the int64_t 5 shows
    // nothing. Neither does a code of 0 or a negative command.
    struct {
        int16_t module, command;
        Any data;
        const char* toast;
    } cases[] = {
        {12, 3, 5, "[five]"},
        {12, 3, 0, ""},
        {12, -3, 5, ""}, // a push
        {33, 3, 5, ""},
        {12, 3, 6, "[6没有配置提示信息!]"},
        {12, 3, ResultStr{{5}, "x"}, "[five]"},
        {12, 3, ResultArray<int32_t>{{5}, {}}, "[five]"},
        {12, 3, int64_t{5}, ""},
    };
    for (auto& [module, command, data, toast] : cases) {
        world.calls.clear();
        world.netMgr.CommonHandle(module, command, data);
        EXPECT_EQ(world.calls, toast);
    }
}

TEST_F(NetMgrTest, FindsWhoeverWaits)
{
    std::string heard;
    world.netMgr.Reg<int32_t>(12, -1, [&](int32_t value) { heard += std::to_string(value); });
    expectError("module:12 cmdid:-1 repate!");
    // A second registration is refused with an error and the first stays in force.
    world.netMgr.Reg<int32_t>(12, -1, [&](int32_t) { heard += "second"; });
    receive(12, -1, 0, 1);
    // RegHot replaces the handler instead of joining it; otherwise the second push would add
    // another 1 before "hot".
    world.netMgr.RegHot(12, -1,
                        NetHandler::Untyped(typeOf<void>(), [&](auto&) { heard += "hot"; }));
    receive(12, -1, 0, 1);
    EXPECT_EQ(heard, "1hot");

    // A callback is used up by its reply. A second message with the same number is reported and
    // then goes to the handler for the push, which adds "hot" once more.
    int64_t number = await<int32_t>([&](int32_t) { heard += "reply"; });
    receive(12, 5, number, 0);
    expectError("sn:2 module:12 cmd:-1 查找处理回调失败!");
    receive(12, -1, number, 0); // nobody waits any more: a push
    EXPECT_EQ(heard, "1hotreplyhot");
    expectError("moduleid:12 cmdid:-9 not find handler!");
    receive(12, -9, 0, 0);

    world.netMgr.Destroy();
    // Destroy forgets the handlers and also restarts the numbers: 2 was the first one given out
    // above.
    EXPECT_EQ(world.netMgr.GetNextSN(), 2);
    expectError("moduleid:12 cmdid:-1 not find handler!");
    receive(12, -1, 0, 0);
}

TEST_F(NetMgrTest, HandsNoneOnlyToWhomItMeansSomething)
{
    std::string heard;
    // An empty value is an error for a number or a record, whose callbacks stay silent. A string,
    // a list and an Any are called with it, the string being empty.
    expectError("nil is no number");
    receive(1, 1, await<int32_t>([&](auto&) { heard += "int"; }), {});
    expectError("nil is no ResultStr");
    receive(1, 1, await<ResultStr>([&](auto&) { heard += "record"; }), {});
    receive(1, 1, await<std::string>([&](auto& text) { heard += "<" + text + ">"; }), {});
    receive(1, 1, await<std::vector<int32_t>>([&](auto&) { heard += "list"; }), {});
    receive(1, 1, await<Any>([&](auto&) { heard += "any"; }), {});
    // A body of the wrong type is reported twice, once with the message it belongs to and once
    // with the reason.
    expectError("module:1 cmd:1 handler invoke error!");
    expectError("the body is no int");
    receive(1, 1, await<int32_t>([&](auto&) { heard += "int"; }), "text");
    expectError("in a callback");
    receive(1, 1, await<int32_t>([&](auto&) { throw std::runtime_error("in a callback"); }), 0);
    EXPECT_EQ(heard, "<>listany");
    // Each wait must end its spinner, even when the body was refused or the callback threw.
    EXPECT_EQ(world.spinners, 0);
}

TEST_F(NetMgrTest, TakesTheCodeOfAReplyWithAndWithoutAWrapper)
{
    EventSet::Global().Subscribe(CostType::CURRENCY, [&](const CostItemResult& cost) {
        world.note(filled("-{0}", cost.amount));
    });
    auto noteCode = [&](int32_t code) { world.note(std::to_string(code)); };
    CostItemResult price{CostType::CURRENCY, 0, 3, {}};
    // Whoever waits for a number gets the code out of the wrapper, but the content is still
    // searched, so the cost of 3 is announced before the code.
    receive(1, 1, await<int32_t>(noteCode), Result<>{{0}, AnyList{price}});
    receive(1, 1, await<int32_t>(noteCode), Result<>{{5}, {}});
    EXPECT_EQ(world.calls, "-3 0 [code 5] 5");

    world.calls.clear();
    // The other way round, a bare number fills the code of the awaited record and leaves its
    // content null.
    for (int32_t code : {0, 5})
        receive(1, 1, await<Result<StoreBuyVo>>([&](auto& reply) {
                    EXPECT_EQ(reply.content, nullptr);
                    noteCode(reply.code);
                }),
                code);
    EXPECT_EQ(world.calls, "0 [code 5] 5");

    // Unwrapping is for replies; a wrapped push does not fit a handler for a number and is
    // reported.
    world.netMgr.Reg<int32_t>(1, -1, [](int32_t) { ADD_FAILURE() << "pushes have no code"; });
    expectError("module:1 cmd:-1 handler invoke error!");
    expectError("the body is no int");
    receive(1, -1, 0, Result<>{{0}, 7});
}

TEST_F(NetMgrTest, TurnsAFailureOfTheServerIntoACode)
{
    std::string heard;
    // The argument carries only the type T. if constexpr is needed because a T such as bool has no
    // code member and the other branches would not compile for it.
    auto fail = [&]<class T>(std::type_identity<T>) {
        Network::Packet packet(1, 1);
        packet.isError = true;
        packet.sn = await<T>([&](const T& reply) {
            if constexpr (std::same_as<T, int32_t>)
                heard += std::to_string(reply);
            else if constexpr (std::is_base_of_v<IResult, T>)
                heard += std::to_string(reply.code);
            else
                heard += "never";
        });
        return world.netMgr.OnMessage(packet, {});
    };
    EXPECT_TRUE(fail(std::type_identity<int32_t>()));
    EXPECT_TRUE(fail(std::type_identity<Result<StoreBuyVo>>()));
    EXPECT_TRUE(fail(std::type_identity<ResultArray<int32_t>>()));
    // A bool has no place for a code: OnMessage returns false, the callback is not run and no text
    // is shown, hence three texts for four failures.
    EXPECT_FALSE(fail(std::type_identity<bool>()));
    EXPECT_EQ(heard, "-1-1-1");
    EXPECT_EQ(world.calls, "[code -1] [code -1] [code -1]");
}

TEST_F(NetMgrTest, RegistersThePushesThatAModuleLists)
{
    auto order = std::make_unique<Order>();
    AutoRegNet::Reg(world.netMgr, *order);
    receive(47, -1, 0, 7);
    receive(47, -2, 0, "not even read");
    EXPECT_EQ(order->heard, "7!");
    expectError("this order");
    expectError("Order.onRec_failure error!");
    receive(47, -3, 0, "");
    // Being registered does not keep the module alive, so a push that comes after its end must not
    // reach the object.
    order.reset();
    receive(47, -2, 0, {}); // a warning: it is gone
}

TEST(ShieldProto, LetsTheSystemModuleAskWithoutSpinner)
{
    EXPECT_FALSE(ShieldProto::isShield(0, 2));
    EXPECT_TRUE(ShieldProto::isShield(12, 2));
    // The command fills the low 16 bits, -1 as 0xFFFF, and the module 12 the bits above. Without
    // the cut to 16 bits the sign of the command would overwrite the module.
    EXPECT_EQ(NetMgr::Combine(12, -1), 0xCFFFF);
}

TEST(NetDispatcher, RunsInOrderUntilItIsStopped)
{
    NetDispatcher dispatcher;
    std::string ran;
    // The name is captured by value, as it is gone by the time Update runs the message.
    auto add = [&](char name) { dispatcher.Message([&, name] { ran += name; }); };
    add('a');
    expectError("of a frame");
    dispatcher.Message([] { throw std::runtime_error("of a frame"); });
    dispatcher.Message([&] { dispatcher.isStopMessage = true; });
    add('b');
    // Runs a, survives the exception and stops with b still waiting. c then queues up behind b,
    // and the next Update does nothing until the flag is cleared.
    dispatcher.Update();
    add('c');
    dispatcher.Update();
    EXPECT_EQ(ran, "a");
    dispatcher.isStopMessage = false;
    dispatcher.Update();
    EXPECT_EQ(ran, "abc");

    dispatcher.Message([&] { dispatcher.isStopMessage = true; });
    add('d');
    dispatcher.Update();
    add('e');
    // The Update before had taken out the stopping message and d, so d is lost, while e was added
    // afterwards and stays. Release also lifts the stop, since e runs without the flag being
    // cleared here.
    dispatcher.Release(); // what was taken out is gone, what came later is not
    dispatcher.Update();
    EXPECT_EQ(ran, "abce");
}
