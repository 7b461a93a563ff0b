/*
 * Checks how scripts and the client work together: messages and records declared by hot types,
 * tables that scripts read and change, the functions they may call, and the reload of the assembly
 * from new packs. Most tests load script source, look up a type by its full name, call a static
 * method and compare its result, or what the C++ side holds afterwards. Hot types are shared
 * through hotMgr, so a test that loads them ends with ReleaseAll while its engine or client still
 * exists.
 */
#include "app/hot/hot_net.h"
#include "app/hot/hot_records.h"
#include "app/hot/script_api.h"
#include "app/hot_source.h"
#include "app/needs.h"
#include "app/tables.h"
#include "app/types.h"
#include "config/needs.h"
#include "config/records/content/box.h"
#include "config/records/content/portal.h"
#include "config/records/content/store.h"
#include "config/records/content/task.h"
#include "engine/platform/audio.h"
#include "engine/scene/scene.h"
#include "engine/types.h"
#include "log_guard.h"
#include "net/messages/result.h"
#include "net/net_mgr.h"
#include "net/types.h"
#include "resources/client_folders.h"
#include "resources/needs.h"
#include "resources/update/ab_server_info.h"
#include "standin/game_server.h"

using namespace TQ;

TEST(HotNet, MessagesReachTheMethodsThatNameThem)
{
    TestEngine engine;
    NetMgr netMgr;
    Transfer server;
    ProtocolHelper::Reset();
    ProtocolHelper::Describe(StandIn::schemaBytes(server.desc));
    // Both types called Shop have a static onGoods for the same message. The one in Hot.Inner
    // raises an error, so the test fails if it is called. The method own is not static and stands
    // beside the others to show that it does not disturb them.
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
    // The methods to register are those of the loaded types, so this has to follow the load.
    qel::RegHotNet(netMgr);
    // Both messages carry the same text. onClosed takes no argument and is called all the same, so
    // the text is heard once.
    for (int16_t command : {-1, -2}) {
        Network::Packet packet(47, command);
        EXPECT_TRUE(netMgr.OnMessage(packet, server.Encode(Any("5 apples"))));
    }
    qel::RefType shop(*qel::IL::Help::GetTypeByFullName("Hot.Shop"));
    EXPECT_EQ(shop.GetField("heard"), Any("5 apples closed"));
    qel::hotMgr::ReleaseAll();
}

TEST(HotNet, RecordsOfTheAssemblyCarryNewMessages)
{
    TestEngine engine;
    // BossVo sits inside RaidVo, so a record within a record has to survive the trip. Replaces is
    // empty in its declaration and gets its value in Init of Hot.Raid, which nothing in this test
    // calls by hand.
    HotSource::load(R"(
        {name = 'Hot.NetProto.BossVo', fields = {{'name', 'string'}}},
        {name = 'Hot.NetProto.RaidVo', fields = {{'day', 'int'}, {'boss', 'Hot.NetProto.BossVo'}}},
        {name = 'Hot.NetProto.ProtoType', fields = {{'Replaces', 'string[]', static = true}}},
        {name = 'Hot.Raid', attributes = {{'qel.AutoInitAndRelease'}}, methods = {
            {'Init', function() Hot.NetProto.ProtoType.Replaces = {'Hot.NetProto.BossVo'} end,
             static = true},
            {'Tell', function(raid) return raid.boss.name .. raid.day end, static = true}}})");
    auto records = qel::HotRecords();
    // One entry shows that Init had run by the time the names were read, and that the name was
    // turned into the type it stands for.
    ASSERT_EQ(records.replaces.size(), 1u);
    EXPECT_EQ(records.replaces[0]->name, "Hot.NetProto.BossVo");

    // The descriptions given to the server keep pointers to these entries. A std::map does not
    // move its entries when it grows, and since it is declared before server it is destroyed after
    // it.
    std::map<std::string_view, NetProto::ProtoType> types;
    Transfer server;
    for (const Type* type : records.all) {
        std::vector<std::string> fields;
        type->eachField([&](const Field& field) { fields.emplace_back(field.name); });
        // The id is taken before the entry is added, so the first type gets 0 + 1 = 1, the second
        // 2.
        auto def = TypeDef::valueOf(int32_t(types.size()) + 1, std::string(type->name), fields);
        def.client = &(types[type->shortName()] = {type});
        server.desc.add(std::move(def));
    }
    auto make = [&](std::string_view name) { return Any::make(*types.at(name).type); };
    auto set = [](Any& record, std::string_view field, const Any& value) {
        record.type().field(field)->set(record.data(), value);
    };
    Any boss = make("BossVo"), raid = make("RaidVo"), received;
    set(boss, "name", "Orc");
    set(raid, "boss", boss);
    set(raid, "day", 3);
    // The receiver asks for Any, so the type of the record must come out of the bytes and the
    // descriptions, not from the caller.
    server.Decode(server.Encode(raid), typeOf<Any>(), &received);
    qel::RefType told(*qel::IL::Help::GetTypeByFullName("Hot.Raid"));
    EXPECT_EQ(told.InvokeMethod("Tell", received), Any("Orc3"));
    qel::hotMgr::ReleaseAll();
}

/// The server tells long numbers from others.
TEST(HotNet, NumbersInListsAreOfTheDeclaredKind)
{
    TestEngine engine;
    // Script numbers do not say how wide they are, so the declared type of the field must decide:
    // the same kind of table becomes 64-bit numbers for members and 16-bit ones for scores.
    HotSource::load(R"(
        {name = 'Hot.NetProto.TeamVo', fields = {{'members', 'list<long>'}, {'scores', 'short[]'},
                                                 {'flag', 'byte[]'}, {'moves', 'sbyte[]'}}},
        {name = 'Hot.Team', methods = {
            {'Make', function()
                 return Hot.NetProto.TeamVo{members = {5}, scores = {1}, flag = {65, 255},
                                            moves = {-1}}
             end, static = true},
            {'Join', function(team) team.members[2] = 7 return team end, static = true}}})");
    // Called for its effect on the record types; the result is not needed here.
    qel::HotRecords();
    qel::RefType script(*qel::IL::Help::GetTypeByFullName("Hot.Team"));
    Any team = script.InvokeMethod("Make");
    auto in = [](const Any& team, auto field) {
        return team.type().field(field)->get(team.data());
    };
    EXPECT_EQ(in(team, "members").template to<std::vector<int64_t>>(), std::vector<int64_t>{5});
    EXPECT_EQ(in(team, "scores").template to<std::vector<int16_t>>(), std::vector<int16_t>{1});
    // The 255 shows that the bytes are unsigned. The signed list below stays a plain list of
    // numbers instead, and keeps its -1.
    EXPECT_EQ(in(team, "flag").template to<Bytes>(), (Bytes{65, 255}));
    EXPECT_EQ(in(team, "moves"), Any(AnyList{-1})) << "as the wire takes them";
    team.type().field("members")->set(team.data(), AnyList{int64_t(5)}); // as it is received
    // Scripts count from 1, so members[2] adds a second number after the 5. The 7 has to become a
    // 64-bit one like its neighbour, although the list now holds values of no declared kind.
    team = script.InvokeMethod("Join", team);
    EXPECT_EQ(in(team, "members"), Any(AnyList{int64_t(5), int64_t(7)}));
    qel::hotMgr::ReleaseAll();
}

TEST(HotNet, AnEmptyTableIsNoBodyOfARequest)
{
    // In a script, an empty table may be meant as a list or as nothing at all. As a request body
    // it counts as nothing, while a list with one element is passed on unchanged.
    EXPECT_TRUE(qel::requestBody(AnyList()).isNone());
    EXPECT_EQ(qel::requestBody(AnyList{1}), Any(AnyList{1}));
}

TEST(HotTables, RowsAreFoundByTheirKeys)
{
    ClientWithTables client;
    client.load({{"ConditionSettingLO", R"([{"id": "TRAIN", "onlyPlayerLevel": 10},
                                            {"id": "FASHION", "onlyPlayerLevel": 20}])"},
                 {"GuideConfigLO", R"([{"id": 7, "steps": [1, 2]}])"}});
    registerAppTypes();
    // The sum is 7 + 10 + 20 = 37: the id of the guide and the levels of both conditions. The last
    // line gives false instead of a number if the missing row 8 is found or the row 7 is not.
    HotSource::load(R"({name = 'Hot.Levels', methods = {{'Sum', static = true, function()
            local sum = Config.GuideConfigLO.Get(7).id
            for id, row in pairs(Config.ConditionSettingLO.GetAll()) do
                sum = sum + row.onlyPlayerLevel
            end
            return Config.GuideConfigLO.TryGetValue(8) == nil and Config.GuideConfigLO.Has(7) and sum
        end}}})");
    qel::RefType levels(*qel::IL::Help::GetTypeByFullName("Hot.Levels"));
    EXPECT_EQ(levels.InvokeMethod("Sum"), Any(37));
    qel::hotMgr::ReleaseAll();
}

/// As content/Tables/ writes them.
TEST(HotTables, ScriptsCorrectAndEnterRows)
{
    ClientWithTables client;
    registerAppTypes();
    client.load({{"StoreGoodsConfigLO", R"([{"id": 1, "price": 60}, {"id": 2}])"},
                 {"BoxLevelConfigLO", R"([{"id": "a", "costDiscount": [true, false]}])"},
                 {"PortalLO", R"([{"id": 7, "btnName": "用", "exeUnit": {"ct": "useItem"}}])"}});
    // Changes rows in the ways open to a script: it sets a field, removes a row with nil, and
    // enters a new one as a plain table. Texts such as trueCostStr are parsed when they are
    // assigned. The new third discount is true and not false, which is true.
    HotSource::load(R"({name = 'Hot.Shop', methods = {{'Change', static = true, function()
            local goods = Config.StoreGoodsConfigLO.GetAll()
            goods[1].trueCostStr = '0_1_25,0_0_7'
            goods[2] = nil
            goods[9001] = {type = 'HOT', goodsStr = '2_1101_3', price = 5}
            local discounts = Config.BoxLevelConfigLO.Get('a').costDiscount
            discounts[3] = discounts[1] and not discounts[2]
            local button = Config.PortalLO.Get(7)
            button.btnName = 'Key'
            button.exeUnit.ui = 'BagPanel'
            button.exeUnit:Exe(5)
            local seen = TQ.PlayerCacheData('Hot.Shop')
            seen.data.day = (seen.data.day or 0) + 1
            seen:Save()
            return TQ.PlayerCacheData('Hot.Shop').data.day
        end}}})");
    // Keeps the unit that asked for the panel. It is compared with the one in the table further
    // down, as a pointer to a copy would be left dangling once the script lets go of it.
    const Config::ExeUnit* opener = nullptr;
    needs::showPanel = [&](auto, auto& args, bool) {
        opener = args[0].template as<Config::ExeUnit::UIParam>()->self;
    };
    qel::RefType shop(*qel::IL::Help::GetTypeByFullName("Hot.Shop"));
    EXPECT_EQ(shop.InvokeMethod("Change"), Any(1));
    // The second run finds the rows already changed and must cope with that. The counter goes from
    // 1 to 2, so the data was saved by the first run and read back under the same name.
    EXPECT_EQ(shop.InvokeMethod("Change"), Any(2));
    using Goods = Config::StoreGoodsConfigLO;
    // The text has two entries, and at(1) is the second, 0_0_7, whose last number is the amount.
    EXPECT_EQ(Goods::Get(1)->trueCostStr.at(1).amount, 7);
    EXPECT_FALSE(Goods::Has(2));
    // The table entered by the script has no id; the row takes it from the key.
    EXPECT_EQ(Goods::Get(9001)->id, 9001);
    EXPECT_EQ(Goods::Get(9001)->goodsStr.at(0).code, 1101);
    auto& discounts = Config::BoxLevelConfigLO::Get("a")->costDiscount;
    // Index 3 of the script is index 2 here. The second run wrote to the same place, so the size
    // is still 3.
    EXPECT_TRUE(discounts.size() == 3 && discounts[2]);
    auto button = Config::PortalLO::Get(7);
    EXPECT_EQ(button->btnName, "Key");
    EXPECT_EQ(opener, &*button->exeUnit) << "no copy that goes with the script";
    client.load({{"BoxLevelConfigLO", "[]"}, // rows outlive the test
                 {"PortalLO", "[]"},
                 {"StoreGoodsConfigLO", "[]"}});
    qel::hotMgr::ReleaseAll();
}

TEST(HotTables, ScriptsReadTheRecordsInsideOfColumns)
{
    ClientWithTables client;
    registerAppTypes();
    // Read takes the place of the method of the same name in Config.TargetContent. __Hotfix_Read
    // leads to the replaced method, so the script lets that one read the record and changes only
    // the result. hotValue takes a table of the script's own, which is reached again through
    // instance.
    HotSource::load(R"(
        {name = 'hot.Reading', attributes = {{'qel.ReplaceType', 'Config.TargetContent'}},
         fields = {{'__Hotfix_Read', 'qel.Hotfix', static = true}}, methods = {
            {'Read', function(file)
                local target = hot.Reading.__Hotfix_Read:Invoke(file)
                if target then target.mapId = target.mapId + 1 end
                return target
            end, static = true, attributes = {{'qel.ReplaceFunction'}}},
            {'Mark', function()
                local row = Config.CsvLoadAll.Get('RandomTaskContentConfigLO', 1)
                row.hotValue = {seen = row.id}
                return row.hotValue.instance.seen
            end, static = true}}})");
    // The tables are loaded after the script, as the replaced Read has to be in place when the
    // rows are read.
    client.load({{"RandomTaskContentConfigLO",
                  R"([{"id": 1, "targetContent": {"mapId": 4}, "submitTalkId": 9}])"}});
    auto row = Config::RandomTaskContentConfigLO::Get(1);
    // The file says 4, and the script adds 1.
    EXPECT_EQ(row->targetContent->mapId, 5);
    EXPECT_EQ(row->submitTalkId, 9) << "the file is read on from the right place";
    qel::RefType reading(*qel::IL::Help::GetTypeByFullName("hot.Reading"));
    EXPECT_EQ(reading.InvokeMethod("Mark"), Any(1));
    qel::hotMgr::ReleaseAll();
}

TEST(ScriptApi, CallsFunctionsAndKnowsTheirNames)
{
    TestEngine engine;
    registerAppTypes();
    registerNetTypes();
    // The results are compared as text, so the kind of number counts too: an angle is 90.0, a time
    // stamp 5000. 2359296 / 1048576 = 2.25 gives the megabytes. The random cases leave one
    // possible outcome, whatever numbers are drawn.
    struct {
        const char *expression, *expected;
    } cases[] = {
        {"XTools.Utility.ToMb(2359296)", "2.25m"},
        {"XTools.Utility.Angle(XTools.Utility.ToDir(90))", "90.0"},
        {"XTools.Utility.ToTimeStamp(XTools.Utility.MsToDateTime(5000))", "5000"},
        {"#CsvCommon.Util.Split('a;b;c', ';')", "3"},
        {"CsvCommon.Util.IntParse('', 7)", "7"},
        {"TQ.Module.Help.GetName(21)", "EquipModule(21)"},
        {"TQ.NetProto.SignResultCode.HAD_DRAW", "-33002"},
        {"TQ.NetProto.RewardCostValue.GEM", "5"},
        {"TQ.BadgeFactory.CreateBadge(TQ.BadgeType.EmailBadge):GetBadgeCount()", "12"},
        {"Config.BuffEffectConfigLO.RandomList({7}, function() return 1 end, CustomRandom2(5))",
         "0"},
        {"CustomRandom2(5):nextInt(1)", "0"},
        {"level(Config.Expression.InitConfig('level*10'))", "50.0"},
        {"write(ABServerInfo.current, 'patch_url')", "mine"},
        {"write(Tovu.ProgramConfig.Default, 'configName')", "mine"},
    };
    for (auto& [expression, expected] : cases) {
        // The expression becomes part of the source, so the assembly is loaded anew for each case.
        // level computes a formula with level = 5, so level*10 gives 50.0. write puts the old
        // value back, because the settings belong to the client and outlast the script. Hot.Mails
        // replaces the count of EmailBadge, which is where the 12 comes from.
        HotSource::load(R"(
            {name = 'Hot.Api', methods = {{'Answer', function()
                local function level(formula)
                    local param = Config.Expression.NormalParam()
                    param:AddParam('level', function() return 5 end)
                    return formula:GetValue(param)
                end
                local function write(settings, field) -- which are the client's own
                    local old = settings()[field]
                    settings()[field] = 'mine'
                    local now = settings()[field]
                    settings()[field] = old
                    return now
                end
                return tostring()" +
                        std::string(expression) + R"()
            end, static = true}}},
            {name = 'Hot.Mails', attributes = {{'qel.ReplaceType', 'TQ.EmailBadge'}}, methods = {
                {'GetBadgeCount', function() return 12 end, static = true,
                 attributes = {{'qel.ReplaceFunction'}}}}})");
        qel::RefType api(*qel::IL::Help::TryGetTypeByFullName("Hot.Api"));
        EXPECT_EQ(api.InvokeMethod("Answer"), Any(std::string(expected))) << expression;
    }
    qel::hotMgr::ReleaseAll();
}

TEST(ScriptApi, ReachesTheClient)
{
    TestContent client;
    client.write("Data/a.txt", "text");
    // The bundle holds the template that the script later asks for by the name Row alone.
    client.addBundle("ui",
                     {{"Assets/Tovu/Row.object",
                       TestContent::bytes(R"({"children": {"Icon": {"AudioSource": {}}}})")}});
    client.open();
    registerEngineTypes();
    registerAppTypes();
    // The row is handed to a function instead of being returned, so Make may be over before the
    // row exists. Renaming the object through its component shows that SceneObject.of leads back
    // to the owner of a component.
    HotSource::load(R"({name = 'Hot.Row', methods = {{'Make', static = true, function()
            Log.Error('from a script: ' .. TQ.TextLoad.GetString('a.txt') .. Lang.To('确定'))
            RALoad.InstantiateTemplate('Row', function(row)
                local icon = row:find('Icon')
                icon:get('AudioSource').volume = 0.5
                SceneObject.of(icon:get('AudioSource')).name = 'made'
                icon:setActive(false)
            end)
        end}}})");
    expectError("from a script: text确定");
    qel::RefType(*qel::IL::Help::GetTypeByFullName("Hot.Row")).InvokeMethod("Make");
    SceneObject* icon = nullptr;
    // The single = is meant: it keeps the object that was found and ends the waiting once there is
    // one. The object is found under its new name even though it is inactive.
    ASSERT_TRUE(client.until([&] { return icon = Scene::current().find("Row/made"); }));
    EXPECT_FALSE(icon->activeSelf());
    // 0.5 has an exact float value, so comparing for equality is sound.
    EXPECT_EQ(icon->get<AudioSource>()->volume, 0.5f);
    qel::hotMgr::ReleaseAll();
}

using HotReload = ClientFolders;

TEST_F(HotReload, TakesTheAssemblyFromTheNewPacksAndTellsThePlayer)
{
    // The script in the pack declares one type, and the one loaded by hand below declares another,
    // which the reload has to replace.
    install("Data.awb", pack("1.0", {{"Data/DyncDll.dll", "return {{name = 'hot.hotApp'}}"}}));
    // This setting is shared by the whole program, so the test puts it back to true at the end.
    Tovu::AssetManager::isMicroend = false;
    HotSource::load("{name = 'hot.Old'}");
    std::string said;
    // Stands in for the message box and keeps its text. It returns no box, so the caller has to
    // manage with null.
    needs::oneButton = [&](auto& title, auto& text, auto&&...) {
        said = title + " " + text;
        return nullptr;
    };
    int loaded = 0;
    auto& host = SceneObject::create("main").add<Component>();
    // The reload runs on a component over several frames, which is why the test waits for the
    // message instead of looking at once.
    host.start(qel::hotMgr::Reload([&] { ++loaded; }));
    ASSERT_TRUE(engine.until([&] { return !said.empty(); }));
    EXPECT_EQ(said, "重载热更! UpdateConfig.debug_http is null");
    // The callback has run exactly once, although the message tells of a missing setting.
    EXPECT_EQ(loaded, 1);
    // One type means that the new assembly took the place of the old one and was not added to it.
    EXPECT_EQ(qel::hotMgr::AllTypes().size(), 1u);
    qel::hotMgr::ReleaseAll();
    Tovu::AssetManager::isMicroend = true;
}
