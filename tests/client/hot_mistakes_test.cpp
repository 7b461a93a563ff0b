#include "battle/battle_test.h"
#include "own_process.h"
#include "temp_folder.h"

#include "app/hot_source.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/launcher_base.h"
#include "panels/battle/pause_panels.h"

#include "config/records/combat/buff.h"
#include "config/records/combat/fly.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/script/members.h"
#include "foundation/build_settings.h"
#include "foundation/log/logger.h"

#include <sys/inotify.h>
#include <thread>

using namespace TQ;

namespace {

/// Authors' mistakes in the whole client: each costs a line in the log, and the game goes on.
struct HotMistakes : BattleTest {
    ~HotMistakes() override { qel::hotMgr::ReleaseAll(); }

    /// The class's methods that the fix replaces, and one method `Try` that the test calls.
    static void load(const std::string& replaced, const std::string& attempt = "")
    {
        HotSource::load(R"({name = "Hot.Probe", methods = {{"Try", function(hero) )" + attempt +
                        R"( end, static = true}}},
                        {name = "hot.Fix", methods = {)" +
                        replaced + "}}");
    }
    /// A method of the fix that takes the place of the type's one.
    static std::string replacing(const std::string& type, const std::string& slot,
                                 const std::string& body)
    {
        return "{'New', function(self, ...) " + body +
               " end, static = true, attributes = {{'qel.ReplaceFunction', '" + type + "', '" +
               slot + "'}}}";
    }
    static Any attempt()
    {
        return qel::RefType(*qel::IL::Help::GetTypeByFullName("Hot.Probe"))
            .InvokeMethod("Try", LocalPlayer::instance.get());
    }
};

} // namespace

TEST_F(HotMistakes, InALineOfTheirOwnCostThatLine)
{
    enter();
    chapter();
    struct {
        const char *code, *error;
    } cases[] = {
        {"TQ.App.my.eventSet:Subscribe(TQ.EventID.OnRefreshSign, hot.Fix.OnSing)", "not nil"},
        {"TQ.App.my.mainTimer:Register(0.1, 1, hot.Fix.OnTmie)", "not nil"},
        {"TQ.App.my.frameMgr:AddUpdate(hot.Fix.OnFrmae)", "not nil"},
        {"hero.eventSet:SubscribeAtt('CURRENT_HP', nil)", "not nil"},
        {"TQ.UI.UISystem.instance.object:add('Button').onClick:add(hot.Fix.OnClik)", "not nil"},
        {"TQ.Battle.Fly():End()", "made as a part of an object"},
        {"TQ.UI.GuideComponent():SetId('x')", "made as a part of an object"},
        {"Config.BuffEffectConfigLO.Get(201).buffParam = {1}", "buffParam takes BuffParam"},
        {"Config.StoreGoodsConfigLO.Get(101).trueCostStr = '0_much'", "kind, code and amount"},
        {"Config.StoreGoodsConfigLO.GetAll()[7] = {price = 'much'}",
         "price takes number, not text"},
        {"Config.StoreGoodsConfigLO.GetAll()[7] = {prise = 5}", "StoreGoodsConfigLO has no prise"},
        {"hero:TakeDamage()", "has no TakeDamage"},
    };
    std::set<std::string> told;
    allowError("InvokeMethodReturn type:Hot.Probe name:Try");
    for (auto& [code, error] : cases) {
        if (told.insert(error).second)
            expectError(error);
        load("", code);
        attempt();
        client.frames(3);
    }
    EXPECT_TRUE(Config::BuffEffectConfigLO::Get(201)->buffParam->att());
    EXPECT_EQ(TQ::ModelBase(nullptr).BeginRT(100, 100), nullptr);
}

TEST_F(HotMistakes, InTheLifeOfActorsLeaveTheRoomPlayable)
{
    enter();
    struct {
        const char *type, *slot, *body;
    } cases[] = {
        {"TQ.Monster", "_c__Hotfix_ctor", "error('no')"},
        {"TQ.PetObject", "_c__Hotfix_ctor", "error('no')"},
        {"TQ.ModelBase", "__Hotfix_Destroy", "error('no')"},
        {"TQ.SceneLogic", "__Hotfix_Release", "error('no')"},
        {"TQ.ModelRTCameras", "__Hotfix_freeLayer", "error('no')"},
        {"TQ.AEAgent", "__Hotfix_Release", "error('no')"},
        {"TQ.EventAgent", "__Hotfix_Release", "error('no')"},
        {"Tovu.AssetPools", "__Hotfix_Release", "error('no')"},
        {"TQ.Monster", "__Hotfix_Destroy", "error('no')"},
        {"TQ.Monster", "__Hotfix_OnLoadEnd", "self:Destroy()"},
        {"TQ.Monster", "__Hotfix_UpdateAttProperty", "self:Destroy()"},
        {"TQ.Monster", "__Hotfix_InitAtt", "self:Destroy()"},
        {"TQ.Monster", "__Hotfix_OnCreateModel", "self:Destroy()"},
        {"TQ.ChapterBattle", "__Hotfix_OnMonsterInitAtt", "(...):Destroy()"},
        {"TQ.PetObject", "__Hotfix_OnLoadEnd", "self:Destroy()"},
    };
    allowError("no");
    for (auto& [type, slot, body] : cases) {
        load(replacing(type, slot, body));
        try {
            chapter();
            playUntil("the end of the room", [] {
                logic().KillAllMonster();
                return logic().allMonsterDeath;
            });
        } catch (const std::exception& error) {
            ADD_FAILURE() << type << slot << body << ": " << error.what();
        }
        battle().EndBattle();
        client.frames(3);
    }
}

TEST_F(HotMistakes, AtTheEndOfABattleKeepNobodyInIt)
{
    enter();
    load(replacing("TQ.ChapterBattle", "__Hotfix_OnShowEndPanel", ""));
    chapter();
    for (bool isInside : {true, false}) {
        open<TQ::UI::BattlePausePanel>().OnExit();
        settle();
        EXPECT_EQ(BattleMgr::instance->isBattleing(), isInside);
    }
    shown("MainPanel");
}

TEST_F(HotMistakes, InAKindOfBattleLeaveTheOthersToBeReadBack)
{
    enter();
    load("", "TQ.BattleDataBase.Reg(function() error('no') end)");
    attempt();
    {
        expectError("no");
        EXPECT_FALSE(BattleDataBase::ReaderCache());
    }
    qel::hotMgr::ReleaseAll();
    EXPECT_NO_THROW(BattleDataBase::ReaderCache());
}

TEST_F(HotMistakes, InWhatTheyHaveRegisteredEndWithThem)
{
    enter();
    load("", "TQ.LauncherFactory.Reg('1', function() error('no') end) "
             "Config.FlyFeatureConfigLO.Reg(9, function() error('no') end)");
    attempt();
    qel::hotMgr::ReleaseAll();
    EXPECT_TRUE(LauncherFactory::Create(Config::LauncherConfigLO::Get(201)));
    EXPECT_FALSE(Config::FlyFeatureConfigLO::GetActionByType(9));
}

TEST_F(HotMistakes, InARouteEndItsShot)
{
    enter();
    allowError("no");
    load("{'Steer', function(fly, kind) local route = TQ.Battle.HotFlyRoute('hot.Lost') "
         "route.fly, route.flyRoute = fly, kind return route end, static = true, "
         "attributes = {{'qel.ReplaceFunction', 'TQ.Battle.FlyRouteFactory', "
         "'__Hotfix_Create'}}}}}, "
         "{name = 'hot.Lost', constructors = {{'TQ.Battle.HotFlyRoute', function() end}}, methods "
         "= {"
         "{'FlyDir', function() end}, {'Release', function() end}, "
         "{'Update', function() error('no') end}");
    chapter();
    auto& flying = BattleMgr::instance->flyMgr->flys;
    playUntil("a shot", [&] { return !flying.empty() && flying[0].fly; });
    Ref shot(&flying[0].fly->flight);
    playUntil(
        "its end", [&] { return !shot; }, 1);
}

namespace {

/// Hears whatever happens to the files of a folder.
struct Watch {
    explicit Watch(const std::string& folder)
    {
        inotify_add_watch(handle, folder.c_str(), IN_ALL_EVENTS);
    }
    ~Watch() { close(handle); }
    bool hasSeen() const
    {
        char events[4096];
        return read(handle, events, sizeof events) > 0;
    }
    int handle = inotify_init1(IN_NONBLOCK);
};

/// All methods that scripts may know, by their classes' names.
std::set<std::pair<std::string, std::string>> allMethods()
{
    std::set<std::pair<std::string, std::string>> all;
    for (auto slot : hotfix::slots())
        all.emplace(slot->owner(), slot->method().name);
    for (auto type : members::types())
        for (auto& method : type->methods)
            all.emplace(type->name, method.name);
    return all;
}

/// With the text wherever one is taken; empty if there is no such place.
AnyList argumentsWith(const std::string& text, const Method& method)
{
    AnyList args;
    bool takesText = false;
    for (auto parameter : method.parameters) {
        const Type& type = parameter->type();
        bool isText = type.kind == Kind::Text || &type == &typeOf<std::string_view>();
        takesText |= isText;
        args.push_back(isText ? Any(text) : type.isNumber() ? Any(1) : Any());
    }
    return takesText ? args : AnyList();
}

/// As a script would make it; none if it can't.
Any objectOf(const std::string& className)
{
    auto type = members::type(className);
    if (type && type->is(typeOf<Component>())) {
        Ptr<Component> part = SceneObject::create("probe").add(*type);
        return part ? Any(Ref(part)) : Any();
    }
    auto makers = members::constructors(className);
    for (auto method : makers ? makers->all : std::vector<const Method*>())
        try {
            AnyList args = argumentsWith("http://127.0.0.1:1/x", *method);
            args.resize(method->parameters.size());
            return method->call(nullptr, args);
        } catch (const std::exception&) {
        }
    return type && type->construct && type->copy ? Any::make(*type) : Any();
}

} // namespace

/// A method that is new and takes a path shows itself here.
TEST_F(HotMistakes, NoMethodReachesAFileOfThePlayer)
{
    inOwnProcess([this] {
        enter();
        allowError("");
        TempFolder home;
        std::string secret = home / "diary.txt";
        files::write(secret, std::string_view("5"));
        Watch watch(home.path);
        std::optional<FileFence> fence;
        fence.emplace(std::vector{client.folder.string()}); // with the servers of the test
        std::string reached;
        int tried = 0;
        for (auto& [owner, name] : allMethods()) {
            auto type = members::type(owner);
            auto overloads = name == "_c"       ? members::constructors(owner)
                             : type && type->id ? members::methods(*type->id, name)
                                                : members::staticMethods(owner, name);
            for (auto method : overloads ? overloads->all : std::vector<const Method*>()) {
                AnyList args = argumentsWith(secret, *method);
                AnyList folderArgs = argumentsWith(home.path + "/", *method);
                if (args.empty())
                    continue;
                Any made = method->isStatic ? Any() : objectOf(owner);
                const Type* own = &made.type();
                void* object = objectBehind(made.data(), own);
                void* self = object ? castObject(object, *own, *method->owner) : nullptr;
                if (!method->isStatic && !self)
                    continue;
                ++tried;
                for (auto given : {&args, &folderArgs})
                    try {
                        method->call(self, *given);
                    } catch (const std::exception&) {
                    }
                if (watch.hasSeen())
                    reached += filled("{0}.{1}\n", owner, name);
            }
        }
        fence.reset();
        EXPECT_EQ(reached, "");
        EXPECT_GT(tried, 100);
        EXPECT_EQ(files::readText(secret), "5");
        EXPECT_TRUE(watch.hasSeen()) << "it sees nothing at all";
    });
}

/// The client asks replaced methods for places, too.
TEST_F(HotMistakes, NoAnswerLeadsToAFileOfThePlayer)
{
    inOwnProcess([this] {
        enter();
        allowError("");
        TempFolder home;
        const std::string secret = home / "xdg-open", agent = client.folder.string() + "/agent/";
        const std::string part = "TQ.UI.UISystem.instance.object:add";
        files::write(agent + "Client.exe", "#!/bin/sh\ntouch " + secret + "\n");
        files::write(Logger::RootPath() + "old.log", std::string_view("a line"));
        setenv("PATH", (home.path + ":" + std::getenv("PATH")).c_str(), true);
        buildSettings.logServer = "ftp://127.0.0.1:1/logs";
        buildSettings.androidStorePage = "file://" + secret;
        const struct {
            std::string type, slot, answer, attempt;
        } cases[] = {
            {"ABServerInfo", "save_file", "'" + secret + "'", "ABServerInfo.LoadDefault(10)"},
            {"TQ.GameQuality", "save_file",
             "'" + secret + "\\0/' .. ('../'):rep(20) .. '" + folders().persistent + "/x'",
             "TQ.GameQuality.Save()"},
            {"TQ.UI.DebugPage", "UploadFtpServer", "{'" + secret + "'}",
             "TQ.UI.DebugPage.UploadLogToServer()"},
            {"Tovu.CheckUpdateByPC", "dataPath", "'" + agent + "'",
             part + "('Tovu.AgentExe'):OnUpdateEnd(1)"},
            {"RKGoogleSDK", "GetChannelId", "1", part + "('RKGoogleSDK'):OpenAppStore()"},
        };
        for (auto& [type, slot, answer, attempted] : cases) {
            files::write(secret, std::string_view("#!/bin/sh\n"));
            std::filesystem::permissions(secret, std::filesystem::perms::owner_all);
            Watch watch(home.path);
            FileFence fence({client.folder.string()});
            load(replacing(type, "__Hotfix_" + slot, "return " + answer), attempted);
            attempt();
            std::this_thread::sleep_for(std::chrono::milliseconds(300)); // programs take a moment
            EXPECT_FALSE(watch.hasSeen()) << type << "." << slot;
        }
    });
}
