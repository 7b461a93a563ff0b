/*
 * Plays the client with scripts in place of its hot fix assembly and checks what they change on
 * screens, in requests, in battles and over time. The fixtures alter the packs before the client
 * starts: they put a script under Data/DyncDll.dll, taken from the sample, from a block of the
 * documentation page or from a few lines written inline. The tests built on them enter the game,
 * act as a player and look at what is shown or asked. The HotStart tests serve their script over
 * the web instead and name it in the published settings. The last test needs no player: it
 * compares the classes described in the headers with those registered for scripts.
 */
#include "battle/battle_test.h"
#include "temp_folder.h"
#include "test_files.h"

#include "all_types.h"

#include "app/hot_source.h"
#include "app/sdk/unite_sdk.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/skills/att_help.h"
#include "config/config_utility.h"
#include "config/records/combat/buff.h"
#include "config/records/content/box.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/files/quicklz.h"
#include "engine/script/members.h"
#include "modules/player/attribute_common.h"
#include "modules/sign/sign_module.h"
#include "net/messages/help.h"
#include "net/messages/store.h"
#include "packer/packer.h"

using namespace TQ;

namespace {

std::string sample()
{
    return files::readText(testFile("client/hotfixes/sample.lua")).value();
}

/// content/ with the hot fix's own on top: its tables add rows, all else replaces what was there.
packs::Entries contentWithHotFix()
{
    namespace fs = std::filesystem;
    // The merge happens in a copy, so the content of the repository stays as it is. The copy has
    // to last until the packer is done with it at the end.
    TempFolder folder;
    fs::copy(testFile("../content"), folder.path, fs::copy_options::recursive);
    std::string own = testFile("client/hotfixes/content").string();
    for (auto& name : files::list(own)) {
        std::string text = files::readText(own + "/" + name).value();
        std::string path = folder / name;
        // Two JSON arrays are joined as text: the last bracket of the hot fix's table is cut off
        // and the client's rows follow from behind their first bracket. So [{"id":9}] and
        // [{"id":1}] become [{"id":9},{"id":1}]. Neither side may be empty, or a stray comma would
        // stay. A table that the client does not have is written as it is.
        if (auto rows = name.starts_with("Tables/") ? files::readText(path) : std::nullopt)
            text = text.substr(0, text.rfind(']')) + "," + rows->substr(rows->find('[') + 1);
        files::write(path, bytesOf(text));
    }
    return Packer(folder.path).pack();
}

void addHotFix(packs::Entries& pack)
{
    // Packing runs once per process, at the first call, while the script that withHotFix loaded is
    // still there to describe its types. Later calls copy the result, because the entries below
    // are set on the copy.
    static const packs::Entries content = contentWithHotFix();
    pack = content;
    pack["Data/DyncDll.dll"] = bytesIn(sample());
    // One block with one unnamed variant of 11 bytes: one row, 7 and a text
    pack["Data/Raid.bytes"] =
        quicklz::compress(bytesIn({"\x0e\x01\x00\x0b\x01\x07\x08the cave", 15}));
    qel::hotMgr::ReleaseAll(); // until the client loads it
}

/// Loads the hot fix, so that the packer and the server know its types.
StandIn::Operators::Change withHotFix()
{
    // This runs while the argument for the constructor of BattleTest is worked out, so before
    // there is a client. The types come first, then the script, and the packing in addHotFix
    // relies on both.
    registerAllTypes();
    qel::hotMgr::Init(std::make_shared<HotSource>(sample()));
    return addHotFix;
}

/// The whole client with the hot fix, tried by a player.
struct HotFixes : BattleTest {
    HotFixes() : BattleTest(withHotFix())
    {
        // The record is built by reflection from a type looked up by name, as there is no C++
        // struct to fill here. The lookup happens whenever a record is made and not once in the
        // constructor, since addHotFix releases the script that was loaded for packing.
        auto guild = [](const AnyList& members) {
            Any record = NetProto::Help::Get("GuildVo")->make();
            record.type().field("members")->set(record.data(), members);
            record.type().field("wins")->set(record.data(), 4);
            return record;
        };
        world.share(51, [=] { return guild({"小刚"}); });
        // The reply repeats the name from the request behind the first member, so inviting 小明
        // gives the list 小刚, 小明.
        world.answer(51, 1, [=](auto& p) { return StandIn::success(guild({"小刚", p["name"]})); });
        world.answer(51, 2, [](auto&) { return StandIn::success(true); });
    }
};

/// The examples of docs/hotfixes.md.
std::string example(size_t index)
{
    // Each round of the loop moves behind the next opening fence, whose 7 characters are skipped.
    // Index 1 takes two rounds and so gives the second block. The text ends before the line break
    // in front of the closing fence. The page must have at least index + 1 such blocks.
    std::string page = files::readText(testFile("../docs/hotfixes.md")).value();
    size_t begin = 0;
    for (size_t i = 0; i <= index; ++i)
        begin = page.find("```lua\n", begin) + 7;
    return page.substr(begin, page.find("\n```\n", begin) - begin);
}

// The index is a template argument because the test framework makes a fixture without passing it
// anything. The order of the blocks on the page therefore decides which test gets which script: a
// block put in front of the others shifts the four names below.
template <size_t index>
struct Example : BattleTest {
    Example()
        : BattleTest(
              [](packs::Entries& pack) { pack["Data/DyncDll.dll"] = bytesIn(example(index)); })
    {
    }
};
using HotfixPage = Example<0>;
using LiveGame = Example<1>;
using HardHits = Example<2>;
using TimedEvent = Example<3>;

/// A feature of the scripts in place of one whose `instance` the screens use.
struct HotMail : ScreenTest {
    HotMail()
        : ScreenTest([](packs::Entries& pack) {
              pack["Data/DyncDll.dll"] = bytesIn(R"(return {{name = "hot.hotApp"},
                  {name = "Hot.ModuleBase"},
                  {name = "Hot.EmailModule", base = "Hot.ModuleBase",
                   attributes = {{"AutoRegModule"}, {"NetModule", 24}},
                   constructors = {{"TQ.HotModule", function(self, module) end}},
                   methods = {{"Awake", function(self) end},
                              {"OnServerSync", function(self, data) end},
                              {"Release", function(self) end}}}})");
          })
    {
    }
};

/// Counts three frames, 100 for a moment of the server's time and 1000 for one of a panel's.
struct HotClock : ScreenTest {
    HotClock()
        : ScreenTest([](packs::Entries& pack) {
              // The update goes on while it returns true, so it counts 1, 2, 3 and stops. The
              // remainder by 100 lets the timers fire in between: at 102 the next frame gives 103
              // and still ends it. In whatever order the three sources run, the sum is 3 + 100 +
              // 1000 = 1103.
              pack["Data/DyncDll.dll"] = bytesIn(R"(local ticks = 0
                  return {{name = "hot.hotApp"}, {name = "Hot.Clock", methods = {
                    {"Start", function()
                      local my = TQ.App.my
                      my.frameMgr:AddUpdate(function() ticks = ticks + 1 return ticks % 100 < 3 end)
                      my.serverTimer:Register(0.1, 1, function() ticks = ticks + 100 end)
                      TQ.UI.DialogPanel.instance.Timer:Register(0.1, 1, function()
                        ticks = ticks + 1000
                      end)
                      my.badgeMgr:UpdateBadge(TQ.BadgeType.EmailBadge)
                      return my.battleMgr ~= nil and my.CameraMgr ~= nil
                    end, static = true},
                    {"Ticks", function() return ticks end, static = true}}}})");
          })
    {
    }
};

/// The hero only watches.
struct Raids : HotFixes {
    Raids()
    {
        // The replaced search gives back nothing, so the hero has no target to shoot at, and the
        // projectiles and kills awaited in the battle must come from somebody else.
        aiming->fill([](auto) { return Any(); });
    }
    // The slot is looked up by name and does not belong to the fixture. Left filled, it would keep
    // the heroes of later tests from aiming as well.
    ~Raids() override { aiming->clear(); }

    static bool flies(int32_t row)
    {
        // An entry of the list can be without a projectile, so that is checked before its row is
        // read.
        auto isOne = [=](auto& one) { return one.fly && one.fly->config->id == row; };
        return std::ranges::any_of(BattleMgr::instance->flyMgr->flys, isOne);
    }
    static double lost(const ObjectBase& actor)
    {
        return actor.attSet->HP_MAX - actor.attSet->CURRENT_HP;
    }

    // Set by its initializer, and so before the body of the constructor fills the slot.
    hotfix::Slot* aiming = hotfix::find("TQ.LocalPlayer", "__Hotfix_FindTarget");
};

} // namespace

TEST_F(HotFixes, ARequestTakesOtherParametersAndItsRewardsAreShown)
{
    enter();
    SignModule::instance->SendSign(3, {});
    settle();
    std::string request = asked(); // a script's table has no order
    // The client's own call passes just the day. The channel is the text that addHotFix packs into
    // Data/Raid.bytes, so finding it in the request also shows that the script could read that
    // table.
    EXPECT_NE(request.find(R"("day":3)"), request.npos) << request;
    EXPECT_NE(request.find(R"("channel":"the cave")"), request.npos) << request;
    shown("RewardTips");
}

TEST_F(HotFixes, FormulasCanBeChosen)
{
    enter();
    EXPECT_EQ(Config::AttributeCommon::GetSumFight(), 5000);
    // Releasing the scripts in the middle of a session has to give the call back to the C++ code
    // at once, without a restart.
    qel::hotMgr::ReleaseAll();
    EXPECT_NE(Config::AttributeCommon::GetSumFight(), 5000) << "the client's own formula is back";
}

TEST_F(HotfixPage, ShowsWhatWorks)
{
    enter();
    auto& sign = *SignModule::instance;
    // callOriginal goes past the script's replacement to the client's own method, with the object
    // as its first argument. If that counts 7 rewards, the replaced method has to say 8.
    Any args[] = {&sign};
    int32_t own = hotfix::find("TQ.SignModule", "__Hotfix_SignRewardsCount")
                      ->callOriginal(args)
                      .to<int32_t>();
    EXPECT_EQ(sign.SignRewardsCount(), own + 1);
    sign.SendSign(3, {});
    settle();
    EXPECT_NE(asked().find(R"("channel":"web")"), std::string::npos);
    // The day that was sent ends up last in the list of drawn rewards, so what the client does
    // after a reply still happens around the script.
    EXPECT_EQ(sign.signLoginInfo->signRewardDraw.back(), 3);
    shown("RewardTips");
    // Nobody asked for this message: the server sends it by itself, and the line in the log can
    // only come from a handler for it.
    client.game.push(77, -1, "Ann");
    EXPECT_TRUE(client.until([&] { return client.logged("greetings from Ann"); }));
}

TEST_F(LiveGame, SellsAndOffersWhatItsScriptSays)
{
    using namespace Config;
    // The server names the goods just by their ids. The names and prices that the panel must show
    // below have to come from the client's tables as the script changes them.
    world.answer(25, 1, [](auto&) {
        return StandIn::success(NetProto::StoreInfoVo{.goodsId = {9001, 101}});
    });
    enter();
    tap("确定"); // the notice
    open("StorePanel");
    for (auto text : {"军械箱钥匙", "150", "金钥匙", "25"})
        EXPECT_TRUE(reads(text)) << text;
    EXPECT_EQ(SignDayConfigLO::Get(1)->dayRewardStr[0].amount, 5000);
    EXPECT_EQ(BuffEffectConfigLO::Get(201)->buffParam->att()->at("ATTACK_RATE"), 0.5f);
    // The upgrades are drawn at random, so one draw might miss the new one. A fixed seed makes the
    // 200 draws the same in each run, and the set gathers the ids they offered.
    CustomRandom2 random(1);
    std::set<int32_t> offered;
    for (int i = 0; i < 200; ++i)
        for (auto buff :
             BuffEffectConfigLO::GetSceneUpgrade(DungeonMapConfigLO::GetChapter(1), random))
            offered.insert(buff->id);
    EXPECT_TRUE(offered.contains(9001));
}

TEST_F(LiveGame, ShowsItsNoticeOnceADay)
{
    enter();
    EXPECT_TRUE(reads("今天掉落翻倍"));
    tap("确定");
    tap("战力榜");
    EXPECT_TRUE(reads("战力排行榜"));
    // The date stays the same while the client is entered anew, so that the notice was seen must
    // be remembered beyond the session.
    enter();
    EXPECT_FALSE(reads("今天掉落翻倍")) << "a restart later";
}

TEST_F(HardHits, HurtTwiceAsMuch)
{
    enter();
    chapter();
    auto& flying = BattleMgr::instance->flyMgr->flys;
    playUntil(
        "a shot", [&] { return !flying.empty() && flying[0].fly; }, 10);
    // A copy is kept, because the list may change while the projectile is still needed for both
    // measurements.
    auto fly = flying[0].fly;
    // With both chances at zero, luck cannot make the two calls of damage differ.
    for (auto rate : {"KILL_RATE", "CRIT_RATE"})
        hero().attSet->InitAtt(rate, 0, true);
    auto damage = [&] {
        Battle::DamageResult result;
        AttHelp::Damage(fly->skill.get(), &hero(), monsters().at(0).get(), fly.get(), result);
        return result.damage_value;
    };
    double hard = damage();
    // The slot is empty as long as this object lives, so the next call runs the client's own
    // formula. If that gives 40, the script must have given 80. The check against zero is needed
    // since 0 would also be twice 0.
    hotfix::Slot::Emptied own(*hotfix::find("TQ.AttHelp", "__Hotfix_Damage"));
    EXPECT_GT(hard, 0);
    EXPECT_EQ(hard, 2 * damage());
}

TEST_F(TimedEvent, EndsForThoseWhoWereAwayToo)
{
    // The event ends at 5 o'clock, so 60 sets the clock to 4:00 and 1 sets it to 4:59.
    auto setMinutesBefore = [](int32_t minutes) { // in Sydney, where it is summer
        constexpr int64_t minute = 60 * calendar::ticksPerSecond, hour = 60 * minute;
        DateTime end = calendar::dateTime({2027, 1, 2, 5});
        calendar::set(calendar::later(end, -minutes * minute), 10 * hour, hour);
    };
    // From one minute before the end, 40 seconds leave 20 to go, and another 40 lead 20 past it.
    // The message has to appear in the second stretch. One still open from before would count as
    // early, so it must be closed before this is called again.
    auto endsThen = [&] {
        setMinutesBefore(1);
        pass(40);
        bool isEarly = reads("活动已结束");
        pass(40);
        return !isEarly && reads("活动已结束");
    };
    setMinutesBefore(60);
    enter();
    client.game.hangUp();
    // The comma lets awaitOthers run at each try, while the result is that of reads alone.
    ASSERT_TRUE(client.until([&] { return awaitOthers(), reads("网络重连成功!"); }, 30));
    EXPECT_TRUE(endsThen());
    tap("确定");

    // The second way to be away is to sign out and in again. The end has to be noticed in the new
    // session too, though the message was already shown in the old one.
    setMinutesBefore(60);
    UniteSDK::current->Logout({});
    ASSERT_TRUE(client.signsIn() && client.press("进入游戏"));
    ASSERT_TRUE(client.until([&] { return awaitOthers(), shows("MainPanel"); }, 30));
    EXPECT_TRUE(endsThen());
}

TEST_F(HotFixes, AModuleAndItsScreensAreAdded)
{
    enter();
    open("GuildPanel");
    EXPECT_TRUE(reads("邀请一个朋友")) << "the tutorial, as the channel's own table says it";
    tap("邀请");
    EXPECT_FALSE(reads("邀请一个朋友")) << "the step is done";
    client.press("确定");
    settle();
    EXPECT_EQ(asked(), R"(51/1 {"name":"小明"})");
    // The blank at the end belongs to the text: a count of seconds follows the names, as the check
    // after the pause shows.
    EXPECT_TRUE(reads("小刚、小明 "));
    client.game.push(51, -1, "小红");
    EXPECT_TRUE(client.until([&] { return reads("小刚、小明、小红 "); }));
    pass(3);
    EXPECT_FALSE(reads("小刚、小明、小红 0")) << "it counts the seconds";

    tap("战绩");
    // Three are the two members from the reply and the one whom the server pushed.
    EXPECT_TRUE(reads("3个成员"));
    tap("胜利");
    EXPECT_TRUE(reads("4次胜利"));
    // The first page must be gone, not just covered by the second.
    EXPECT_FALSE(reads("3个成员"));
}

TEST_F(HotMail, TakesTheFeatureFromItsScreenAndNothingElse)
{
    enter();
    // The panel is asked for directly, as it cannot be expected to open: the script has taken the
    // module that it works with. The log must name the missing class, and then another panel has
    // to open as usual.
    needs::showPanel("EmailPanel", {}, false);
    EXPECT_TRUE(client.until([&] { return client.logged("TQ.EmailModule"); }));
    UI::UISystem::instance->HidePanel("EmailPanel", false);
    open("SignPanel");
}

TEST(HotStart, AnAssemblyOpensThePacksItself)
{
    TestClient client;
    // By returning false the script ends the usual start, so it has to open the packs itself
    // beforehand. That is why no request for patches may be seen at the end.
    std::string text = R"(return {{name = "hot.hotApp", methods = {{"isContinue", function()
        Tovu.ResourcesPack.InitUnite()
        return false
    end}}}})";
    client.web.serve("/fix", text);
    client.operators.publishSettings(
        "replaceSystemLanguage=40\nupdate_dll_url=" + client.web.url("/fix") +
        "\nupdate_dll_md5=" + md5(bytesOf(text)) + "\n");
    client.start();
    EXPECT_TRUE(client.reachesLogin());
    EXPECT_EQ(client.web.requests("/patches").size(), 0u) << "nobody asked for patches";
}

TEST(HotStart, AnAssemblyTriesTheUpdateAgainByItself)
{
    allowError("url:");
    allowError("版本更新失败");
    TestClient client;
    // The replacement stands where the client would ask the player whether to try again. It checks
    // that there is an error and a dialog, sets the steps back to the first and lets the task run
    // on. No button is pressed in this test, so reaching the login is the script's doing.
    std::string text = R"(return {{name = "hot.hotApp"},
        {name = "hot.Again", methods = {{"OnRepeatTask", function(ui, task)
            assert(task.Current.error and ui.si.dialog)
            ui.currentStep = 0
            task.isRun = true
        end, static = true, attributes = {{"qel.ReplaceFunction",
            "Tovu.StartInit.UIResourcesCheck", "__Hotfix_OnRepeatTask"}}}}}})";
    client.web.serve("/fix", text);
    client.web.fault("/patches", StandIn::Fault::Status, 500);
    client.operators.publishSettings("update_dll_url=" + client.web.url("/fix") +
                                     "\nupdate_dll_md5=" + md5(bytesOf(text)) + "\n");
    client.start();
    EXPECT_TRUE(client.reachesLogin());
    // Two requests were seen: the one that failed with status 500 and the one after the script's
    // restart.
    EXPECT_EQ(client.web.seen("/patches"), "0- 0-");
}

TEST_F(Raids, AKindOfBattleIsPlayedToItsEnd)
{
    enter();
    open("GuildPanel");
    tap("出征");
    awaitRoom();
    Ref monster = monsters().at(0);
    EXPECT_EQ(monster->attSet->HP_MAX, 2000);

    // The hero falls, and buys its way back.
    killHero();
    playUntil("RevivalPanel");
    tap("立即复活");
    playUntil("the hero", [] { return !hero().isDeath(); });
    // With a million points the hero outlasts the rest of the fight, and the 5e5 that the trap
    // must take are half of them.
    giveHero("HP_MAX", 1e6);

    // It walks into the thorns.
    Vector2 before = hero().position();
    hero().setPosition({1.6f, 3.7f});
    playUntil(
        "the trap", [] { return lost(hero()) >= 5e5; }, 3);
    hero().setPosition(before);

    // The guest's volley weaves, drops pellets, and kills.
    playUntil(
        "a projectile on a route of the script", [] { return flies(9001); }, 3);
    playUntil(
        "what its feature adds", [] { return flies(202); }, 3);
    playUntil("a kill", [&] { return !monster || monster->isDeath(); });
    playUntil("its reward", [&] { return !battle().GetShowRewards().empty(); });
    playUntil("the portal", [] { return battle().isWaitTeleport; });
    // What was earned so far is noted as a count, to compare it after the return and to build the
    // expected total on it.
    size_t kills = battle().GetShowRewards().size();
    leaveRoom();

    // The player closes the game and comes back.
    enter();
    EXPECT_TRUE(reads("检测到有上次未完成的战斗"));
    tap("确定");
    awaitRoom();
    EXPECT_EQ(battle().battleData->logicFileName, "street_1");
    EXPECT_EQ(battle().GetShowRewards().size(), kills);
    // The battle begins again at its room, so the monsters there are added to those already
    // rewarded. With one reward before and batches of 2 and 3, the server must be told of 6 kills.
    for (auto& batch : logic().config.batchs)
        kills += batch.npcs.size();
    giveHero("HP_MAX", 1e6);
    // Reading the requests empties the list, so that told holds just what is sent from here on.
    asked();
    playUntil("MainPanel");
    EXPECT_FALSE(BattleMgr::instance->isBattleing());
    std::string told = asked();
    EXPECT_NE(told.find(filled(R"("kills":{0})", kills)), told.npos) << told;
    // The guild came with 4 wins from the server, and this battle adds one.
    EXPECT_NE(told.find(R"("wins":5)"), told.npos) << told;
}

TEST_F(HotClock, IsDrivenByWhatDrivesTheClient)
{
    enter();
    // The class exists only in the script, so it is found by name, and not before enter has made
    // the client load it.
    qel::RefType clock(*qel::IL::Help::GetTypeByFullName("Hot.Clock"));
    EXPECT_EQ(clock.InvokeMethod("Start"), Any(true));
    EXPECT_TRUE(client.until([&] { return clock.InvokeMethod("Ticks") == Any(1103); }));
}

/// A class that is described but unknown could neither be made nor asked for its static members.
TEST(ScriptTypes, KnowEveryDescribedClass)
{
    TestEngine engine;
    registerAllTypes();
    std::set<std::string_view> known;
    for (auto type : members::types())
        known.insert(type->shortName());
    // A template has no single type that could be registered, and the client's own classes are
    // left out on purpose. A new class in the headers must be registered or be listed here.
    const std::set<std::string_view> unknown = {// templates
                                                "BasicListAdapter", "HeldTweenOf", "LocalCacheData",
                                                "Markers", "MonoDialogCtrl", "PlayerCacheData",
                                                "RefOutParam", "Result", "ResultArray",
                                                "SListViewItem", "StateSelectingView", "TweenOf",
                                                // the client's own
                                                "BuildSettings", "ScriptObject", "Settings"};
    std::string missing, folder = testFile("../src").string();
    for (auto& file : files::list(folder)) {
        std::string text = file.ends_with(".h") ? files::readText(folder + "/" + file).value() : "";
        // The line break and exactly four blanks find the macro inside a class, not its definition
        // or a mention in a comment. From REFLECT(Foo, x) the name Foo is cut, up to the first
        // comma or bracket. Stepping on by one keeps the search from finding the same place again.
        for (size_t at = 0; (at = text.find("\n    REFLECT", at)) != text.npos; ++at) {
            size_t begin = text.find('(', at) + 1;
            auto name =
                std::string_view(text).substr(begin, text.find_first_of(",)", begin) - begin);
            if (!known.contains(name) && !unknown.contains(name))
                missing += file + ": " + std::string(name) + "\n";
        }
    }
    EXPECT_EQ(missing, "");
}
