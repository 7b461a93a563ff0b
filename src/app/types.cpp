/*
 * Tells the reflection layer what scripts may reach by name. `registerAppTypes` is the entry: it
 * registers types, then walks the configuration tables, giving each its operations and its columns
 * their parsers, and finally adds single members by hand where a getter, a fixed template argument
 * or another name is needed. The helpers above it build `Method` entries whose functions are plain
 * pointers without captures, so what such a function needs to know travels in the entry itself, as
 * its pointer or its owner.
 */
#include "app/types.h"

#include "app/app.h"
#include "app/app_state.h"
#include "app/device_info.h"
#include "app/game_quality.h"
#include "app/guide/guide_manager.h"
#include "app/guide/guide_operat.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/hotfix.h"
#include "app/hot/il_behaviour.h"
#include "app/hot/l.h"
#include "app/hot/script_api.h"
#include "app/markers/badge.h"
#include "app/markers/badge_manager.h"
#include "app/markers/badges.h"
#include "app/markers/module_open.h"
#include "app/markers/red_manager.h"
#include "app/module/hot_module.h"
#include "app/module/module_id.h"
#include "app/module/module_mgr.h"
#include "app/sdk/base_sdk.h"
#include "app/sdk/ga_manager.h"
#include "app/sdk/track_event.h"
#include "app/sdk/unite_sdk.h"
#include "app/sound_mgr.h"
#include "config/config_utility.h"
#include "config/csv_load_all.h"
#include "config/csv_load_key.h"
#include "config/expression.h"
#include "config/lang.h"
#include "config/nested_records.h"
#include "config/record_reader.h"
#include "config/records/combat/buff.h"
#include "config/records/combat/buff_effects.h"
#include "config/records/combat/buff_param.h"
#include "config/records/combat/dungeon.h"
#include "config/records/combat/fight.h"
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "config/records/combat/skill_effect.h"
#include "config/records/content/activity.h"
#include "config/records/content/condition.h"
#include "config/records/content/guide.h"
#include "config/records/content/net_result_code.h"
#include "config/records/content/portal.h"
#include "config/records/content/store.h"
#include "config/records/content/talk.h"
#include "config/records/content/task.h"
#include "config/records/growth/armor.h"
#include "config/records/growth/attribute.h"
#include "config/records/growth/equip.h"
#include "config/records/growth/item.h"
#include "config/rewards.h"
#include "config/shield_config.h"
#include "config/table_rows.h"
#include "engine/script_members.h"
#include "engine/ui/event_kinds.h"
#include "engine/ui/list_view.h"
#include "foundation/build_settings.h"
#include "foundation/events/event.h"
#include "foundation/events/event_key.h"
#include "foundation/events/keyed_events.h"
#include "foundation/events/object_events.h"
#include "foundation/log/console_self.h"
#include "foundation/scene/screen_info.h"
#include "foundation/time/frame_timer.h"
#include "foundation/time/time_check.h"
#include "foundation/time/timer.h"
#include "net/login_socket.h"
#include "net/messages/pet.h"
#include "resources/assets/auto_destroy.h"
#include "resources/assets/auto_release.h"
#include "resources/assets/res_load.h"

/// The operations that every table has, by its own name: Config.RoleSkinLO.Get(201).
static void addTable(const TableEntry& table)
{
    using Run = Any (*)(const Method& method, void* object, void** args);
    // The key comes as an `Any`, since one signature has to serve tables with different key types.
    constexpr auto key = reflection::parametersOf<const Any&>();
    // Static, so that the functions below can use it without a capture; a lambda with captures
    // would not convert to `Run`. The first argument has to point to an `Any`.
    static constexpr auto keyOf = [](void** args) -> const Any& {
        return *static_cast<Any*>(args[0]);
    };
    // Finds the table a call is meant for. The same function serves every table, and only the
    // pointer stored in the method tells them apart.
    static constexpr auto of = [](const Method& method) -> const TableEntry& {
        return *method.pointerAs<const TableEntry*>();
    };
    // Enters one operation under the table's type. The method keeps the address of `table`, so the
    // entry must stay where it is for as long as scripts can call.
    auto add = [&](std::string_view name, Passings parameters, Run run) {
        // The two flags make it static and a call, not something read like data.
        Method method{name, parameters, run, true, false, &table.type()};
        method.setPointer(&table);
        members::addMethod(method);
    };
    add("Get", key, [](auto& method, void*, void** args) { return of(method).get(keyOf(args)); });
    // Asks the rows directly instead of going through `get`, and answers with a plain bool.
    add("Has", key, [](auto& method, void*, void** args) -> Any {
        return of(method).rows().find(keyOf(args)) != nullptr;
    });
    // A missing key gives an empty `Any` here, so a script can test the answer without asking
    // `Has` first.
    add("TryGetValue", key, [](auto& method, void*, void** args) {
        auto& table = of(method);
        auto row = table.rows().find(keyOf(args));
        return row ? table.pointer(row) : Any();
    });
    // The argument is passed as a key but has to hold a `BinaryReader`. Anything else throws
    // before the table is touched.
    add("InitBytes", key, [](auto& method, void*, void** args) -> Any {
        auto reader = keyOf(args).as<BinaryReader>();
        if (!reader)
            throw BadValue("InitBytes reads from what ConfigUtility.ReadConfig hands over");
        of(method).InitBytes(*reader);
        return {};
    });
    add("GetAll", {}, [](auto& method, void*, void**) { return rowsForScripts(of(method)); });
    // Only a table with such a hook gets the method; calling an empty one would fail.
    if (table.onAllLoadEnd) // for who has entered rows
        add("OnAllLoadEnd", {}, [](auto& method, void*, void**) -> Any {
            of(method).onAllLoadEnd();
            return {};
        });
    // What follows concerns texts only, so tables without them end here and get neither method.
    if (!table.hasTexts())
        return;
    // The set drops duplicates: a text used by three rows comes out once. The order of the list is
    // unspecified, so scripts must not rely on it.
    add("GetLang", {}, [](auto& method, void*, void**) -> Any {
        std::unordered_set<std::string> texts;
        of(method).GetLang(texts);
        return std::vector<std::string>(texts.begin(), texts.end());
    });
    add("LangToAll", {}, [](auto& method, void*, void**) -> Any {
        of(method).LangToAll();
        return {};
    });
}

/// How a column writes a small record: Config.TimeEvent.ReaderBinary('0.5;7').
static void addParser(const Type& column)
{
    // Lives across calls because many columns share a type: if two tables have a column of the
    // same record, the second finds it here and adds no second method.
    static std::unordered_set<const Type*> known;
    // Goes down to what a list holds. For a list of lists of a record, two steps reach the record,
    // which gets the parser even if no column holds it singly.
    if (column.element)
        addParser(column.element());
    bool isRecord = column.kind == Kind::Object || column.kind == Kind::Other;
    // The insertion comes last on purpose: a type without a parser, or one that is no record,
    // leaves before it is noted as known.
    if (!column.parse || !isRecord || !known.insert(&column).second)
        return;
    // Makes an empty value of the method's owner and lets that type's parser fill it from the
    // text. If the parser answers false, the half-filled value is dropped and the script gets an
    // empty `Any`.
    auto read = [](const Method& method, void*, void** args) -> Any {
        Any made = Any::make(*method.owner);
        bool isThere = method.owner->parse(*static_cast<std::string*>(args[0]), made.data());
        return isThere ? made : Any();
    };
    constexpr auto text = reflection::parametersOf<const std::string&>();
    // The column's type is the owner, which is how `read` learns what to make.
    members::addMethod({"ReaderBinary", text, read, true, false, &column});
}

static void addValues(std::initializer_list<const Type*> types)
{
    // Registers all the types before any parser is added to them.
    registerTypes(types);
    for (auto type : types)
        addParser(*type);
}

/// Records that stand inside columns: scripts know them, and replace how they are read.
template <class... Record>
static void addRecords()
{
    registerTypes({&typeOf<Record>()...});
    // Nothing reads this tuple. Taking the addresses makes the compiler instantiate `Read` and
    // `Reads` for each record, even for one that no C++ code here reads.
    [[maybe_unused]] constexpr std::tuple named{&Config::RecordReader<Record>::Read...,
                                                &Config::RecordReader<Record>::Reads...};
}

/// Of a buff's parameter as the record of that name: row:GetBuffParam("WiDiParam").
template <class... Record>
static Any buffParam(const Config::BuffEffectConfigLO& row, const std::string& name)
{
    Any found;
    // Compares the name with each record in turn and stops at the first match. For "WiDiParam" in
    // the list that `GetBuffParam` passes below, three comparisons fail, the fourth fills `found`,
    // and the other seven are skipped. The `, true` makes the match count whatever the value is,
    // so only an unknown name leads to the throw.
    bool isKnown = ((name == shortName(typeName<Record>()) &&
                     (found = Any(row.GetBuffParam<Record>()), true)) ||
                    ...);
    if (!isKnown)
        throw BadValue(filled("no parameter of a buff is a {0}", name));
    return found;
}

/// What rows know beside their columns.
static void addToRows()
{
    using namespace Config;
    using members::add, members::addStatic;
    // The plus turns each lambda into a plain function pointer, from whose type the owner, the
    // arguments and the result can be deduced. The first parameter is the object the member
    // belongs to.
    add(
        "text", +[](BuffParam& param) { return param.text; });
    add(
        "ReviveRate", +[](BuffParam& param) { return param.ReviveRate(); });
    add(
        "att", +[](BuffParam& param) { return param.att(); });
    // A script cannot name a template argument, so it passes the record's name as text. A new kind
    // of parameter has to be added to this list before scripts can ask for it.
    add(
        "GetBuffParam", +[](BuffEffectConfigLO& row, const std::string& record) {
            return buffParam<CatapultParam, BlazeDamageParam, FrozenParam, WiDiParam, TimeAttParam,
                             TimeAttDamageParam, PropertyDamageParam, ConjureMonsterParam,
                             BloodthirstyParam, DeathBulletParam, DeathOutbreakParam>(row, record);
        });
    addStatic(
        "Config.BuffEffectConfigLO", "s_configs", +[] { return BuffEffectConfigLO::s_configs; });
    add(
        "level", +[](DungeonMapConfigLO& map) { return map.level; });
    add(
        "chapter", +[](DungeonMapConfigLO& map) { return map.chapter; });
    add(
        "max_rate", +[](MonsterConfigLO& row) { return row.max_rate; });
    add(
        "rtInfo", +[](RoleSkinLO& skin) { return skin.rtInfo; });
    // The getter above returns a copy, and changing that leaves the row as it was. Scripts write
    // the whole value back with this; an empty one clears it.
    add(
        "setRtInfo",
        +[](RoleSkinLO& skin, const std::optional<RTCameraInfo>& info) { skin.rtInfo = info; });
    add(
        "flag", +[](ConditionSettingLO& row) { return row.flag; });
    add(
        "Count", +[](GuideOperats& all) { return int32_t(all.operats.size()); });
    // Builds a new map at each call, with the pair of numbers joined to one text. The underscore
    // keeps keys apart: (1, 12) and (11, 2) become "1_12" and "11_2", where both would otherwise
    // read "112". The rows are the table's own, not copies.
    addStatic(
        "Config.ArmorStarConfigLO", "ArmorStarDict", +[] {
            OrderedMap<std::string, Ptr<const ArmorStarConfigLO>> stars; // "3_2": armour and level
            for (auto& [key, row] : ArmorStarConfigLO::ArmorStarDict())
                stars[filled("{0}_{1}", key.first, key.second)] = row;
            return stars;
        });
    // These two need no conversion, so the functions themselves are entered.
    addStatic("Config.ArmorStarConfigLO", "ArmorStartCountDict",
              &ArmorStarConfigLO::ArmorStartCountDict);
    addStatic("Config.ArmorEnhancePropertyConfigLO", "ArmorEnhanceTypeDict",
              &ArmorEnhancePropertyConfigLO::ArmorEnhanceTypeDict);
}

void registerAppTypes()
{
    registerTypes({
        // The application
        &typeOf<TQ::Main>(),
        &typeOf<TQ::App>(),
        // Tables, settings and device
        &typeOf<ConfigUtility>(),
        &typeOf<Config::CsvLoadAll>(),
        &typeOf<TQ::ShieldConfig>(),
        &typeOf<DeviceInfo>(),
        &typeOf<TQ::GameQuality>(),
        // Sound
        &typeOf<TQ::SoundMgr>(),
        &typeOf<TQ::OnClickSound>(),
        // The platform's publisher
        &typeOf<UniteSDK>(),
        &typeOf<TQ::GAManager>(),
        // Markers of the interface
        &typeOf<TQ::ModuleOpen>(),
        &typeOf<TQ::ModuleOpenWithLock>(),
        &typeOf<TQ::MoudleOpenMgr>(),
        &typeOf<TQ::RedPrompt>(),
        &typeOf<TQ::RedManager>(),
        &typeOf<TQ::UI::BadgeComponent>(),
        &typeOf<TQ::BadgeManager>(),
        &typeOf<TQ::UI::GuideComponent>(),
        &typeOf<TQ::GuideManager>(),
        // Modules
        &typeOf<TQ::ModuleMgr>(),
        &typeOf<TQ::ModuleBase>(),
        &typeOf<TQ::HotModule>(),
        // Hot fixes
        &typeOf<qel::hotMgr>(),
        &typeOf<qel::Hotfix>(),
        &typeOf<qel::L>(),
        &typeOf<qel::RefType>(),
        &typeOf<qel::ILBehaviour>(),
        &typeOf<qel::EngineObject>(),
    });
    // Tables come from the loader's list, so a new one gets its operations and parsers without a
    // line here. The loop binds by reference: `addTable` keeps the entry's address, and a copy
    // would be gone after the round.
    for (auto& table : Config::CsvLoadAll::tables()) {
        members::addLasting({&table.type()});
        addTable(table);
        for (auto& column : table.type().fields)
            addParser(column.type());
    }
    members::addLasting({&typeOf<Type>(), &typeOf<Config::DungeonMapConfigLO::Chapter>(),
                         &typeOf<Config::DungeonChapterConfigLO::Difficult>()});
    registerTypes(
        {&typeOf<AxisEvent>(), &typeOf<Config::ProfessionRewardCust>(), &typeOf<ConsoleSelf>(),
         &typeOf<Lang>(), &typeOf<ListChoice>(), &typeOf<PlatformCharge>(), &typeOf<ProductInfo>(),
         &typeOf<Quaternion>(), &typeOf<ScreenInfo>(), &typeOf<Tovu::AutoDestroy>(),
         &typeOf<Tovu::AutoRelease>(), &typeOf<Tovu::ResLoadComponent>(), &typeOf<TQ::EventSet>(),
         &typeOf<TQ::GlobalSymbol>(), &typeOf<TQ::ObjEventAgent>(), &typeOf<TQ::PlayCGState>(),
         &typeOf<TrackEvent>()});
    // clang-format off
    addRecords<
        Config::ArenaGiftRewardLO,
        Config::BubbleLO,
        Config::CityLockLO,
        Config::CostAndRewardLO,
        Config::EffectValueLO,
        Config::EnemyLO,
        Config::EquipForgingCostLO,
        Config::ExeUnit,
        Config::HeroInfluenceLO,
        Config::HeroPropertyLO,
        Config::HeroValuesLO,
        Config::IdValueLO,
        Config::MallContentLO,
        Config::PickBattleEnemyLO,
        Config::ProbabilityLO,
        Config::ReplaceAndRewardLO,
        Config::ScriptSectionDataLO,
        Config::TalkLO,
        Config::TargetContent,
        Config::TaskTalkLO,
        Config::TaskTalkSingleLO,
        Config::TypeContentLO,
        Config::TypeValueLO,
        Config::VectorLO
    >();
    // The walk over the tables' columns does not meet these, so they get their `ReaderBinary`
    // here.
    addValues({ // that stand in no table
        &typeOf<Config::BlazeDamageParam>(),
        &typeOf<Config::BloodthirstyParam>(),
        &typeOf<Config::CatapultParam>(),
        &typeOf<Config::ConfigTarget>(),
        &typeOf<Config::ConjureMonsterParam>(),
        &typeOf<Config::DeathBulletParam>(),
        &typeOf<Config::DeathOutbreakParam>(),
        &typeOf<Config::ExeUnit::UIParam>(),
        &typeOf<Config::Expression>(),
        &typeOf<Config::FrameInfo>(),
        &typeOf<Config::FrozenParam>(),
        &typeOf<Config::GuideLimit>(),
        &typeOf<Config::ProfessionRewardCust>(),
        &typeOf<Config::PropertyDamageParam>(),
        &typeOf<Config::TimeAttDamageParam>(),
        &typeOf<Config::TimeAttParam>(),
        &typeOf<Config::WiDiParam>(),
        &typeOf<TQ::GuideEvent>(),
        &typeOf<TQ::Module::All>(),
        &typeOf<TQ::PanelEvent>(),
        &typeOf<TQ::StateEvent>(),
    });
    // clang-format on
    addToRows();
    // Scripts use this name, although the C++ type stands outside the namespace.
    members::addName("TQ.LangData", typeOf<LangData>());
    members::add(
        "langName", +[](LangData& language) { return language.langName; });
    members::add(
        "systemLanguage", +[](LangData& language) { return language.systemLanguage; });
    // Here, too, the scripts' name differs: for them the type is nested in the panel, in C++ it
    // stands beside it.
    members::addName("TQ.UI.MainPanel.ShowMode", typeOf<TQ::UI::ShowMode>());
    // Taken from the factory, so a kind of badge entered there is registered as well.
    for (auto& [type, badge] : TQ::BadgeFactory::Kinds())
        registerTypes({badge.type});
    qel::registerScriptApi();
    // `Send` is a template on the reply's type, which a script cannot choose. This version fixes
    // it to `Any` and lets `requestBody` turn the script's data into what is sent.
    members::add(
        "Send", +[](TQ::ModuleBase& module, int32_t cmdid, const Any& data,
                    std::function<void(const Any&)> onReply) {
            module.Send<Any>(cmdid, qel::requestBody(data), std::move(onReply));
        });
    // The same for the socket, where the caller has to name the module as well as the command.
    members::add(
        "SendRequest", +[](TQ::LoginSocket& socket, int16_t module, int16_t cmdid, const Any& data,
                           std::function<void(const Any&)> onReply) {
            socket.SendRequest<Any>(module, cmdid, qel::requestBody(data), std::move(onReply));
        });
    // clang-format off
    members::addMembers<
        &BaseSDK::productInfoDic,
        &CommonBase::Connection::connected,
        &CommonBase::Connection::group,
        &Config::DungeonDemon::buffid,
        &Config::DungeonDemon::group,
        &Config::Expression::exp,
        &Config::Expression::NormalParam::GetParam,
        &Config::NetResultCodeLO::filter,
        &Config::NetResultCodeLO::Filter::ids,
        &Config::NetResultCodeLO::Filter::isAll,
        &Config::NetResultCodeLO::Filter::modules,
        &Config::Node::depth,
        &Config::Node::name,
        &Config::Node::number,
        &Config::Node::operands,
        &Config::Node::type,
        &ConsoleSelf::keyTexts,
        &ConsoleSelf::texts,
        &CsvCommon::CsvLoadKey::getBool,
        &CsvCommon::CsvLoadKey::getBools,
        &CsvCommon::CsvLoadKey::getFloat,
        &CsvCommon::CsvLoadKey::getFloats,
        &CsvCommon::CsvLoadKey::getInt,
        &CsvCommon::CsvLoadKey::getInts,
        &CsvCommon::CsvLoadKey::getLong,
        &LangData::OnClick,
        &qel::CustomizeData::refType_,
        &qTimer::ITimerMgr::CheckTimer,
        &qTimer::ITimerMgr::forever,
        &qTimer::ITimerMgr::has,
        &qTimer::ITimerMgr::Release,
        &TimeCheck::delayLastMS,
        &TimeCheck::renew,
        &TQ::AppStateMgr::currentState,
        &TQ::Badge::type,
        &TQ::ClickGuideOperat::Cannel,
        &TQ::ClickGuideOperat::go,
        &TQ::ClickGuideOperat::onend,
        &TQ::IRedDeal::redType,
        &TQ::KeyedEventAgent::Connects,
        &TQ::KeyedEventSet::isMuted,
        &TQ::KeyedEventSet::setMuted,
        &TQ::ModuleFactory::Create,
        &TQ::ModuleFactory::id,
        &TQ::ModuleFactory::type,
        &TQ::ModuleOpen::CurrentIsOpen,
        &TQ::RedWithCountDeal::Count,
        &TQ::TestRedDeal::isShow,
        &XTools::TimerFrame::Frame::bCannel,
        &XTools::TimerFrame::Frame::fun,
        &XTools::TimerFrame::Frame::staysIfFailing,
        &XTools::TimerMgrObj::Fps,
        &XTools::TimerMgrObj::frameCount,
        &XTools::TimerMgrObj::OnUpdateFPS,
        &XTools::TimerMgrObj::realtimeSinceStartup,
        &XTools::TimerMgrObj::s_realtimeSinceStartup
    >();
    // clang-format on
    members::addInstance<XTools::TimerMgrObj>();
    // Gives the address, so that scripts work on the app's own object and not on a copy.
    members::add(
        "main", +[](TQ::App& app) { return &app.main; });
    // Built by hand because the owner is only a name here, with no C++ type from which `add` could
    // deduce it. The function reads the setting when called, not at registration.
    members::addMethod("FBShareInfo", {"url",
                                       {},
                                       [](const Method&, void*, void**) -> Any {
                                           return buildSettings.socialPage;
                                       },
                                       true,   // static
                                       true}); // read like data
    members::add(
        "shadow", +[](TQ::App& app) { return app.shadow; });
    members::add(
        "state", +[](TQ::LoginSocket& socket) { return socket.state; });
    members::add(
        "isOffline", +[](TQ::LoginSocket& socket) { return socket.isOffline; });
    members::add(
        "isForcedOffline", +[](TQ::LoginSocket& socket) { return socket.isForcedOffline; });
    members::add(
        "isReconnecting", +[](TQ::LoginSocket& socket) { return socket.isReconnecting(); });
    // The app is not used: its parameter only makes this a member of `TQ::App`. What comes back is
    // the one global set.
    members::add(
        "eventSet", +[](TQ::App&) { return &TQ::EventSet::Global(); });
    members::add(
        "frameMgr", +[](TQ::App&) { return XTools::TimerMgrObj::Instance(); });
    // Made at the first call and kept until the program ends, so the pointer handed to scripts
    // stays valid.
    members::add(
        "badgeMgr", +[](TQ::App&) {
            static TQ::BadgeManager all; // all of it is static
            return &all;
        });
}

DESCRIBE(TQ::App);
