/*
 * Checks the game's events from key to subscriber. Keys are 64-bit numbers that keep the kinds of
 * event apart; agents subscribe under them in the global set, or in the set of one actor, and end
 * their subscriptions when they go. One test puts a script hook in front of subscribing. Handlers
 * write to a shared text, which the tests clear first.
 */
#include "engine/script/members.h"
#include "foundation/codes/name_hash.h"
#include "foundation/events/game_events.h"
#include "foundation/events/object_events.h"
#include "log_guard.h"

#include <gtest/gtest.h>

// Floors above define these; their shape does not matter here.
namespace TQ {
struct CurrencyChange {
    int64_t nowValue = 0;
    REFLECT(CurrencyChange, nowValue)
};
namespace UI {
class GuideComponent : public Referable {
public:
    int32_t step = 3;
    REFLECT(GuideComponent, step)
};
} // namespace UI
} // namespace TQ
struct Config::ConditionSettingLO {
    std::string id;
    REFLECT(ConditionSettingLO, id)
};

using namespace TQ;

namespace {
std::string setHeard;
}

TEST(EventKey, KeepsEachKindApart)
{
    using namespace TQ::NetProto;
    struct {
        // The upper 32 bits hold the kind and the lower ones the value, so GameIn, 4, gives three
        // different keys for the state itself, its begin and its end. Named events carry the
        // name's hash below: "abc" is 0x418632AA, with the kind and the panel or guide event above
        // it.
        uint64_t key, expected;
    } cases[] = {
        {EventKey::Create(EventID::PlayerLevelChange), 2},
        {EventKey::Create(EventID::OnSendContinueChallenge), 59},
        {EventKey::Create(AppStateType::GameIn), 0x100000004},
        {EventKey::Create(StateEvent::Begin, AppStateType::GameIn), 0x200000004},
        {EventKey::Create(StateEvent::End, AppStateType::GameIn), 0x300000004},
        {EventKey::Create(CostType::ITEM), 0x500000001},
        {EventKey::Create(RewardType::EQUIP), 0x600000005},
        {EventKey::Create(CurrencyType::JADE), 0x700000001},
        {EventKey::Create(PanelEvent::Close, "abc"), 0x401'418632AA},
        {EventKey::CreateModuleOpen("abc"), 0x900'418632AA},
        {EventKey::Create(GuideEvent::ComponentEnable, "abc"), 0xA00'418632AA},
        {ObjEventKey::Create(ObjEvent::InitEnd), 2},
        {ObjEventKey::CreateAtt("CURRENT_HP"), 0x17260039C},
    };
    for (auto& [key, expected] : cases)
        EXPECT_EQ(key, expected);
    // The same number as 0x418632AA in the keys above. Fixed values are needed here, as a changed
    // hash would change the keys made from names.
    EXPECT_EQ(nameHash("abc"), 1099313834);
    EXPECT_EQ(nameHash("中文"), 1842450162);
    EXPECT_EQ(nameHash("😀"), 1126268081);
    EXPECT_EQ(nameHash(""), 371857150);
    // Hashing stops at the first zero character, so what follows it does not count.
    EXPECT_EQ(nameHash(std::string_view("abc\0d", 5)), 1099313834);
}

TEST(GameEvents, ReachTheirSubscribersUntilTheOwnerEnds)
{
    setHeard.clear();
    UI::GuideComponent guide;
    Config::ConditionSettingLO condition{"shop"};
    // A second agent that subscribes to nothing. What it fires reaches the handlers below because
    // agents share the global set.
    EventAgent elsewhere;
    {
        EventAgent agent;
        agent.Subscribe(EventID::OnRefreshSign, [] { setHeard += "sign "; });
        // Takes a Ref, not a reference, so that a firing with null can arrive as "none".
        agent.Subscribe(EventID::OnGuideBegin,
                        [](Ref<UI::GuideComponent> c) { setHeard += c ? "guide " : "none "; });
        agent.Subscribe(NetProto::CurrencyType::JADE, [](const CurrencyChange& c) {
            setHeard += std::to_string(c.nowValue) + " ";
        });
        agent.Subscribe("shop",
                        [](const Config::ConditionSettingLO& c) { setHeard += c.id + " "; });
        agent.Subscribe(GuideEvent::ComponentEnable, "bag", [](const UI::GuideComponent& c) {
            setHeard += std::to_string(c.step) + " ";
        });
        agent.Subscribe(StateEvent::Begin, AppStateType::GameIn, [] { setHeard += "in "; });

        elsewhere.fireEvent(EventID::OnRefreshSign);
        elsewhere.FireEvent(EventID::OnGuideBegin, &guide);
        elsewhere.FireEvent(EventID::OnGuideBegin, nullptr);
        TQ::EventSet::Global().FireEvent(NetProto::CurrencyType::JADE, {7});
        // Nobody subscribed to this currency, nor to ComponentDisable below, so neither 8 nor a
        // second 3 appears.
        TQ::EventSet::Global().FireEvent(NetProto::CurrencyType::BIND_JADE, {8});
        elsewhere.fireEvent("shop", &condition);
        elsewhere.fireEvent(GuideEvent::ComponentEnable, "bag", &guide);
        elsewhere.fireEvent(GuideEvent::ComponentDisable, "bag", &guide);
        // The handler has no parameter; the 0 is dropped.
        elsewhere.FireEvent(StateEvent::Begin, AppStateType::GameIn, 0);
        EXPECT_EQ(setHeard, "sign guide none 7 shop 3 in ");
        EXPECT_EQ(agent.Connects.size(), 6u);
        agent.Release();
        // Subscribed after Release, yet it must not be heard once the agent is gone.
        agent.Subscribe(EventID::OnRefreshSign, [] { setHeard += "never"; });
    }
    setHeard.clear();
    elsewhere.fireEvent(EventID::OnRefreshSign);
    EXPECT_EQ(setHeard, "");
}

TEST(GameEvents, CanBeHookedByScripts)
{
    setHeard.clear();
    // The slot is looked up by the names of type and member, so the type has to be registered
    // first.
    registerTypes({&typeOf<TQ::EventSet>()});
    auto slot = hotfix::find("TQ.EventSet", "__Hotfix_subscribeKey");
    ASSERT_TRUE(slot);
    // Runs in place of the subscribing method. The argument at 1 is the key, 52 for CheckGA;
    // without callOriginal the handler would never be connected.
    slot->fill([slot](std::span<Any> args) {
        setHeard += args[1].text() + " ";
        return slot->callOriginal(args);
    });
    EventAgent agent;
    agent.Subscribe(EventID::CheckGA, [] { setHeard += "called"; });
    // The hook belongs to a slot that outlives this test, so it is emptied again; the subscription
    // made through it stays.
    slot->clear();
    agent.fireEvent(EventID::CheckGA);
    EXPECT_EQ(setHeard, "52 called");
}

TEST(ObjEvents, BelongToOneActor)
{
    setHeard.clear();
    ObjEventSet actor, other;
    ObjEventSet* present = nullptr;
    {
        // The agent asks this function for the set when it subscribes. While there is none,
        // Subscribe returns an empty connection; once `present` points to an actor, the same agent
        // works.
        ObjEventAgent agent([&] { return present; });
        EXPECT_FALSE(agent.Subscribe(ObjEvent::Death, [] {}));
        present = &actor;
        agent.Subscribe(ObjEvent::Death, [] { setHeard += "death "; });
        // Two handlers on one attribute: this one takes the new value as a double, the next just
        // learns of the change.
        agent.SubscribeAtt("CURRENT_HP", [](double hp) { setHeard += numberText(hp) + " "; });
        agent.SubscribeAtt("CURRENT_HP", [] { setHeard += "changed "; });
        other.fireEvent(ObjEvent::Death);
        actor.fireEvent(ObjEvent::Death);
        actor.fireAttEvent("CURRENT_HP", 120);
        actor.fireAttEvent("CURRENT_MP", 5);
        EXPECT_EQ(setHeard, "death 120 changed ");
    }
    // The agent ended with the block and the actor did not, so firing on it must add nothing.
    actor.fireEvent(ObjEvent::Death);
    EXPECT_EQ(setHeard, "death 120 changed ");
}
