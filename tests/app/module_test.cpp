/*
 * Runs modules through a login: they are made and awakened, synced from a server snapshot,
 * started, and at last released. The test modules add what happens to them to the shared string
 * calls, and the tests compare it with the expected order of steps. The fixture registers mail
 * before sign and empties the string for the next test. Other tests cover failing or duplicate
 * modules, modules written in script, and the names used in the log.
 */
#include "app/hot/hot_mgr.h"
#include "app/live_modules.h"
#include "app/module/hot_module.h"
#include "app/module/module_id.h"
#include "app/types.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "standin/game_server.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace Features {

std::string calls;
// Puts a space between two notes but none in front, so "awake" and then "sync:7" give "awake
// sync:7".
void note(std::string_view call)
{
    calls += (calls.empty() ? "" : " ") + std::string(call);
}

class SignModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 33;
    // Set before OnAwake runs, as the check there shows. Being static it outlives a test, so the
    // fixture has to empty it.
    static inline Shared<SignModule> instance;

    void OnAwake() override
    {
        note("awake");
        EXPECT_EQ(instance.get(), this);
        Event.Subscribe(EventID::OnRefreshSign, [] { note("heard"); });
    }
    // Notes the data before it fails or releases, so calls shows that the step was reached even
    // when it is cut short.
    void OnServerSync(const Any& data) override
    {
        note("sync:" + data.text());
        if (data == Any("bad"))
            throw std::runtime_error("bad data");
        if (data == Any("kicked"))
            ModuleMgr::current->ReleaseAll();
    }
    void OnStart(const Any& data) override { note("start:" + data.text()); }
    // Looks up module 24 in the middle of the release: no module may vanish from the manager while
    // others are still being released.
    void OnRelease() override
    {
        note("release");
        EXPECT_TRUE(ModuleMgr::current->GetModule(24)) << "they may ask each other to the end";
    }
    void onRec_sign(int32_t day) { note("sign" + std::to_string(day)); }

    // Binds command -1 of module 33 to onRec_sign. The number in the message becomes its argument,
    // so an encoded 5 is noted as "sign5".
    static constexpr std::tuple pushes{NetCmd{-1, &SignModule::onRec_sign}};
    REFLECT_DERIVED(SignModule, ModuleBase, instance)
};

class MailModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 24;
    void OnServerSync(const Any&) override { note("mail"); }
    void OnStart(const Any&) override { note("read"); }
    // Fails on purpose. "release" must still turn up in calls, which shows that one failing module
    // does not keep the others from their release.
    void OnRelease() override { throw std::runtime_error("a letter is stuck"); }
    REFLECT_DERIVED(MailModule, ModuleBase)
};

// Inherits the id 24 from MailModule, which makes it a duplicate when both are registered.
class SecondMailModule : public MailModule {
public:
    REFLECT_DERIVED(SecondMailModule, MailModule)
};

class BrokenModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 1;
    void OnAwake() override { throw std::runtime_error("broken"); }
    REFLECT_DERIVED(BrokenModule, ModuleBase)
};

} // namespace Features

using namespace Features;

namespace {

struct Modules : testing::Test, TestContent, LiveModules {
    Modules() : LiveModules({module<MailModule>(), module<SignModule>()}) { calls.clear(); }
    ~Modules()
    {
        // This body runs before the base classes are destroyed, so the static reference and the
        // scripts go while the modules' surroundings still exist.
        SignModule::instance = nullptr;
        qel::hotMgr::ReleaseAll();
    }
    // Ends every name with a space, hence the space at the end of the expected texts.
    std::string names() const
    {
        std::string all;
        modules.ForEach([&](IModule& module) { all += module.moduleType + " "; });
        return all;
    }
};

} // namespace

TEST_F(Modules, StartAfterAllWereSynced)
{
    start();
    // Both syncs come first, in the order of the snapshot, and then both starts in the same order.
    modules.Sync({{33, 7}, {24, {}}});
    EXPECT_EQ(calls, "awake sync:7 mail start:7 read");

    calls.clear();
    expectError("bad data");
    expectError("module:33 sync server error!");
    expectError("module:GoogleAchievementModule(46) dataType:int value:5");
    expectError("module:GiftModule(40) dataType:null value:null");
    expectError("value:[1,2]");
    // 46, 40 and 41 have no module here, so their data is logged with its type and value. Sign
    // fails in its sync and is started all the same.
    modules.Sync({{46, 5}, {40, {}}, {41, std::vector{1, 2}}, {33, "bad"}});
    EXPECT_EQ(calls, "sync:bad start:bad") << "one that is not in the snapshot gets neither step";
}

TEST_F(Modules, GetNothingMoreOfALoginThatOneOfThemEnds)
{
    start();
    expectError("a letter is stuck");
    // Sign releases all modules from within its own sync. The mail entry behind it is then not
    // synced, and neither of the two is started.
    modules.Sync({{33, "kicked"}, {24, {}}});
    EXPECT_EQ(calls, "awake sync:kicked release");
}

TEST_F(Modules, AreMadeAnewAtEachLogin)
{
    start();
    auto first = modules.GetModule<SignModule>();
    // Turns empty by itself when the module is gone, which lets the test tell a released module
    // from a deleted one.
    Ref old = first;
    calls.clear();

    netMgr.Destroy();
    expectError("a letter is stuck");
    modules.ReleaseAll();
    EXPECT_TRUE(first->isDestroy);
    modules.Start();
    EXPECT_TRUE(old) << "the module that asked for the login may still be running";
    EXPECT_NE(SignModule::instance.get(), first);
    // Both the old and the new module subscribed to this in OnAwake. A single "heard" shows that
    // the release ended the old subscription.
    EventSet::Global().fireEvent(EventID::OnRefreshSign);
    // The released module is deleted in a later frame, not inside ReleaseAll.
    frames(2);
    EXPECT_FALSE(old);

    Transfer server;
    ProtocolHelper::Reset();
    ProtocolHelper::Describe(StandIn::schemaBytes(server.desc));
    // The message must reach the new module, although its predecessor had the same id and command.
    netMgr.OnMessage(Network::Packet(SignModule::MODULE, -1), server.Encode(5));
    EXPECT_EQ(calls, "release awake heard sign5");
}

TEST_F(Modules, OneThatFailsLeavesTheOthersAlone)
{
    // The broken module comes first, to show that those behind it are still made. Of the two with
    // id 24 the earlier one stays.
    needs::features = [] {
        return std::vector{module<BrokenModule>(), module<MailModule>(), module<SecondMailModule>(),
                           module<SignModule>()};
    };
    modules.moduleMgr.RegAuto();
    expectError("broken");
    expectError("type:BrokenModule id:1 create errro!");
    expectError("id:SecondMailModule EmailModule(24) repate!");
    modules.Start();
    EXPECT_EQ(names(), "MailModule SignModule ");
    // Asking by number is a quiet test for a module, while the two lookups below also log what
    // they miss.
    EXPECT_FALSE(modules.GetModule(1));
    expectError("module:1 not find!");
    EXPECT_FALSE(modules.GetModuleByID(1));
    expectError("module:Features.BrokenModule not find!");
    EXPECT_FALSE(modules.GetModule<BrokenModule>());
}

TEST_F(Modules, OfTheScriptsTakePart)
{
    registerAppTypes();
    // Hidden and Unlisted must not appear among the names: Hidden lies one namespace deeper than
    // the others, and Unlisted lacks AutoRegModule.
    write("Data/DyncDll.dll", R"(return {
        {name = "hot.hotApp"}, {name = "Hot.ModuleBase"},
        {name = "Hot.Guild.Hidden", base = "Hot.ModuleBase",
         attributes = {{"AutoRegModule"}, {"NetModule", 52}}},
        {name = "Hot.Unlisted", base = "Hot.ModuleBase", attributes = {{"NetModule", 53}}},
        {name = "Hot.GuildModule", base = "Hot.ModuleBase",
         attributes = {{"AutoRegModule"}, {"NetModule", 51}},
         fields = {{"heard", "string"}, {"parent"}},
         constructors = {{"TQ.HotModule", function(self, module) self.parent = module end}},
         methods = {
            {"Awake", function(self)
                self.heard = self.parent.moduleType
                self.parent.Event:Subscribe(TQ.EventID.OnRefreshSign, function()
                    self.heard = self.heard .. "~"
                    return false -- which ends nothing
                end)
                self.parent:Subscribe("OnRefreshSign", function() self.heard = self.heard .. "~" end)
            end},
            {"OnServerSync", function(self, data) self.heard = self.heard .. data end},
            {"Release", function(self) self.heard = self.heard .. "!" end}}},
        {name = "Hot.MailModule", base = "Hot.ModuleBase",
         attributes = {{"AutoRegModule"}, {"NetModule", 24}},
         methods = {{"Awake", function() end}, {"Release", function() end}}},
    })");
    // Has to follow the writing of the file and precede start(), so that the script classes are
    // known when the modules are made.
    qel::hotMgr::Init();
    start();
    EXPECT_EQ(names(), "MailModule SignModule GuildModule ");
    EXPECT_TRUE(cast<HotModule>(modules.GetModule(24))) << "it takes the other's place";

    auto& guild = dynamic_cast<HotModule&>(*modules.GetModule(51));
    modules.Sync({{51, 3}});
    EventSet::Global().fireEvent(EventID::OnRefreshSign);
    // Held past the release, so that the script's field can still be read afterwards.
    auto object = guild.refType;
    modules.ReleaseAll();
    EventSet::Global().fireEvent(EventID::OnRefreshSign);
    // Awake stores "GuildModule", the sync adds 3, the first event adds one "~" for each of the
    // two subscriptions and the release adds "!". The second event adds nothing, as both
    // subscriptions have ended.
    EXPECT_EQ(object.GetField("heard"), Any("GuildModule3~~!"));
}

TEST_F(Modules, AreNamedInTheLogByClassAndId)
{
    // None of these ids is registered here, so the names don't depend on live modules. An id
    // without a name, such as 99, stands in for its own name.
    struct {
        int32_t id;
        const char* name;
    } cases[] = {
        {21, "EquipModule(21)"},    {-999, "GmModule(-999)"},      {99, "99(99)"},
        {47, "OrderModule(47)"},    {38, "WelfareCardModule(38)"}, {12, "AccountModule(12)"},
        {16, "VitalityModule(16)"}, {22, "DungeonModule(22)"},     {50, "CountModule(50)"}};
    for (auto& [id, name] : cases)
        EXPECT_EQ(Module::Help::GetName(id), name);
}
