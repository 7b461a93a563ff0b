#include "battle/arena.h"
#include "temp_folder.h"
#include "test_files.h"

#include "all_types.h"

#include "app/hot/ref_type.h"
#include "app/hot_source.h"
#include "config/config_utility.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/files/quicklz.h"
#include "engine/script/members.h"
#include "modules/player/attribute_common.h"
#include "modules/sign/sign_module.h"
#include "packer/packer.h"

using namespace TQ;

namespace {

Bytes bytesIn(std::string_view text)
{
    return Bytes(text.begin(), text.end());
}

std::string sample()
{
    return files::readText(testFile("client/hotfixes/sample.lua")).value();
}

void addAssembly(packs::Entries& pack)
{
    pack["Data/DyncDll.dll"] = bytesIn(sample());
    // One block with one unnamed variant of 11 bytes: one row, 7 and a text
    pack["Data/Raid.bytes"] =
        quicklz::compress(bytesIn({"\x0e\x01\x00\x0b\x01\x07\x08the cave", 15}));
}

/// The whole client with a hot fix, tried by a player.
struct HotFixes : BattleTest {
    explicit HotFixes(const StandIn::Operators::Change& change = addAssembly) : BattleTest(change)
    {
    }
};

/// Content that has the hot fix's screen, too.
void addScreen(packs::Entries& pack)
{
    namespace fs = std::filesystem;
    TempFolder folder;
    fs::copy(testFile("../content"), folder.path, fs::copy_options::recursive);
    fs::create_directories(folder / "Hot/Tovu");
    fs::copy(testFile("client/hotfixes/GuildPanel.object"), folder / "Hot/Tovu/GuildPanel.object");
    allowError("type:hot.GuildPanel not find!"); // while it is packed
    pack = Packer(folder.path).pack();
    addAssembly(pack);
}

struct HotScreens : HotFixes {
    HotScreens() : HotFixes(addScreen) {}
};

/// The example of docs/hotfixes.md.
struct HotfixPage : BattleTest {
    HotfixPage()
        : BattleTest([](packs::Entries& pack) {
              std::string page = files::readText(testFile("../docs/hotfixes.md")).value();
              size_t begin = page.find("```lua\n") + 7;
              pack["Data/DyncDll.dll"] =
                  bytesIn(page.substr(begin, page.find("\n```\n", begin) - begin));
          })
    {
    }
};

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

struct Raids : Arena {
    Raids()
    {
        begin();
        BattleMgr::instance->Release();
        qel::hotMgr::ReleaseAll();
        qel::hotMgr::Init(std::make_shared<HotSource>(sample()));
    }
    static Any call(std::string_view type, std::string_view method)
    {
        return qel::RefType(*qel::IL::Help::GetTypeByFullName(type)).InvokeMethod(method);
    }
};

} // namespace

TEST_F(HotFixes, ARequestTakesOtherParametersAndItsRewardsAreShown)
{
    enter();
    SignModule::instance->SendSign(3, {});
    settle();
    std::string request = asked(); // a script's table has no order
    EXPECT_NE(request.find(R"("day":3)"), request.npos) << request;
    EXPECT_NE(request.find(R"("channel":"the cave")"), request.npos) << request;
    shown("RewardTips");
}

TEST_F(HotFixes, TablesAndFormulasCanBeChosen)
{
    enter();
    EXPECT_EQ(ConfigUtility::packType, "web");
    EXPECT_EQ(Config::AttributeCommon::GetSumFight(), 5000);
    qel::hotMgr::ReleaseAll();
    EXPECT_NE(Config::AttributeCommon::GetSumFight(), 5000) << "the client's own formula is back";
}

TEST_F(HotfixPage, ShowsWhatWorks)
{
    enter();
    auto& sign = *SignModule::instance;
    Any args[] = {&sign};
    int32_t own = hotfix::find("TQ.SignModule", "__Hotfix_SignRewardsCount")
                      ->callOriginal(args)
                      .to<int32_t>();
    EXPECT_EQ(sign.SignRewardsCount(), own + 1);
    sign.SendSign(3, {});
    settle();
    EXPECT_NE(asked().find(R"("channel":"web")"), std::string::npos);
    EXPECT_EQ(sign.signLoginInfo->signRewardDraw.back(), 3);
    shown("RewardTips");
    client.game.push(77, -1, "Ann");
    EXPECT_TRUE(client.until([&] { return client.logged("greetings from Ann"); }));
}

TEST_F(HotScreens, AModuleAndAScreenAreAdded)
{
    world.answer(51, 1, [](auto&) { return StandIn::success(true); });
    enter();
    open("GuildPanel");
    tap("邀请");
    client.press("确定");
    settle();
    EXPECT_EQ(asked(), R"(51/1 {"name":"小明"})");
    EXPECT_TRUE(reads("小明 "));
    client.game.push(51, -1, "小红");
    EXPECT_TRUE(client.until([&] { return reads("小明、小红 "); }));
    pass(3);
    EXPECT_FALSE(reads("小明、小红 0")) << "it counts the seconds";
}

TEST_F(HotMail, TakesTheFeatureFromItsScreenAndNothingElse)
{
    enter();
    needs::showPanel("EmailPanel", {}, false);
    EXPECT_TRUE(client.until([&] { return client.logged("TQ.EmailModule"); }));
    UI::UISystem::instance->HidePanel("EmailPanel", false);
    open("SignPanel");
}

TEST(HotStart, AnAssemblyOpensThePacksItself)
{
    TestClient client;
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

TEST_F(Raids, AKindOfBattleIsPlayedToItsEnd)
{
    call("hot.Raids", "Start");
    awaitRoom();
    ASSERT_FALSE(monsters().empty());
    EXPECT_EQ(monsters()[0]->attSet->CURRENT_HP, 300);

    ASSERT_TRUE(battle().revivalConfig);
    EXPECT_EQ(battle().revivalConfig->revivalCount, 1);
    EXPECT_EQ(battle().revivalConfig->costs.size(), 1u);
    killHero();
    playUntil("RevivalPanel");
    UI::UISystem::instance->HidePanel("RevivalPanel");
    playUntil("MainPanel");
    EXPECT_FALSE(BattleMgr::instance->isBattleing());
}

/// A class that is described but unknown could neither be made nor asked for its static members.
TEST(ScriptTypes, KnowEveryDescribedClass)
{
    TestEngine engine;
    registerAllTypes();
    std::set<std::string_view> known;
    for (auto type : members::types())
        known.insert(type->shortName());
    const std::set<std::string_view> unknown = {
        // templates
        "BasicListAdapter", "HeldTweenOf", "MonoDialogCtrl", "RefOutParam", "Result", "ResultArray",
        "SListViewItem", "StateSelectingView", "TweenOf",
        // the client's own
        "BuildSettings", "NormalSkill", "ScriptEventKey", "ScriptObject", "Settings", "FrameInfo"};
    std::string missing, folder = testFile("../src").string();
    for (auto& file : files::list(folder)) {
        std::string text = file.ends_with(".h") ? files::readText(folder + "/" + file).value() : "";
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
