/*
 * Makes C++ functions callable from scripts under the names of their namespaces and classes. Free
 * and static functions go through addStatic() with the owner's name, methods through
 * members::add() with the object as first parameter. Lambdas stand in between where a script's
 * arguments or results need another shape: a text for a character, a returned list for one that is
 * filled, a count that is held to a limit. registerScriptUtilities() runs the groups and then adds
 * a few functions that belong to none of them.
 */
#include "app/hot/script_utilities.h"

#include "app/module/module_id.h"
#include "config/csv_load_key.h"
#include "config/expression.h"
#include "config/parser_symbol.h"
#include "config/records/combat/buff.h"
#include "config/records/combat/bullet_layout.h"
#include "config/rewards.h"
#include "engine/script/members.h"
#include "engine/time/calendar.h"
#include "foundation/codes/custom_random2.h"
#include "foundation/events/event_key.h"
#include "foundation/log/console_self.h"
#include "foundation/time/time_check.h"
#include "foundation/time/timer_clock.h"
#include "foundation/utility/collections.h"
#include "foundation/utility/colour.h"
#include "foundation/utility/direction.h"
#include "foundation/utility/scene.h"
#include "foundation/utility/text.h"
#include "foundation/utility/time.h"
#include "foundation/values/counts.h"
#include "net/net_mgr.h"

namespace qel {
namespace {

using members::addStatic;

/// Scripts write a separator as a text.
char separatorOf(const std::string& text)
{
    // An empty text means a comma. Of a longer one only the first character counts: "; " gives
    // ';'.
    return text.empty() ? ',' : text[0];
}

void addUtilities()
{
    namespace u = XTools::Utility;
    static constexpr std::string_view name = "XTools.Utility";
    addStatic(name, "Angle", &u::Angle);
    // ToDir is overloaded, so its address alone would be ambiguous. The template arguments choose:
    // first the result, then the parameters, here Vector2 ToDir(float).
    addStatic<Vector2, float>(name, "ToDir", &u::ToDir);
    addStatic<Vector2, Vector2, float>(name, "ToDir", &u::ToDir);
    addStatic(name, "GetBitValue", &u::GetBitValue);

    // The digit comes as a text, too, and only its first character is read: "F0" counts as 'F'. An
    // empty text is handed on as '\0', and what that yields is up to HexToDecimal.
    addStatic(
        name, "HexToDecimal",
        +[](const std::string& digit) { return u::HexToDecimal(digit.empty() ? '\0' : digit[0]); });
    addStatic(name, "ParseColor", &u::ParseColor);
    addStatic(name, "ParseColor32", &u::ParseColor32);
    addStatic(name, "ParseColor24", &u::ParseColor24);
    addStatic(name, "ToColor", &u::ToColor);

    addStatic(name, "ToMb", &u::ToMb);
    // Three overloads share one script name, each registered for its own type of argument.
    addStatic<std::string, const Color&>(name, "ToString", &u::ToString);
    addStatic<std::string, const Vector4&>(name, "ToString", &u::ToString);
    addStatic<std::string, Vector2>(name, "ToString", &u::ToString);
    addStatic(name, "ToRect", &u::ToRect);
    addStatic(name, "ToVector4", &u::ToVector4);
    addStatic(name, "ToVector2", &u::ToVector2);
    addStatic(name, "SplitURL", &u::SplitURL);
    addStatic(name, "UnionURL", &u::UnionURL);

    addStatic(name, "MsToDateTime", &u::MsToDateTime);
    addStatic(name, "SecToDateTimenpc", &u::SecToDateTimenpc);
    addStatic(name, "ToTimeStamp", &u::ToTimeStamp);
    addStatic(name, "TimeToText", &u::TimeToText);
    addStatic(name, "TimeToHHmmText", &u::TimeToHHmmText);

    addStatic(name, "SetLayer", &u::SetLayer);
    addStatic(name, "EachObject", &u::EachObject);
    // The same name takes a whole object or a single component.
    addStatic<void, Ptr<SceneObject>>(name, "Destroy", &u::Destroy);
    addStatic<void, Ptr<Component>>(name, "Destroy", &u::Destroy);
    addStatic(name, "DestroyChildren", &u::DestroyChildren);
    addStatic(name, "GetEmptySprite", &u::GetEmptySprite);
}

// The part is a template argument, so that each one gives a plain function without captures, which
// can be registered like any other. Every call breaks the whole moment down again: a script that
// reads year, month and day does so three times.
template <int32_t calendar::Fields::*part>
int32_t partOf(DateTime& moment)
{
    return calendar::fieldsOf(moment).*part;
}

void addCalendar()
{
    using calendar::Fields;
    members::add("year", partOf<&Fields::year>);
    members::add("month", partOf<&Fields::month>);
    members::add("day", partOf<&Fields::day>);
    members::add("hour", partOf<&Fields::hour>);
    members::add("minute", partOf<&Fields::minute>);
    members::add("second", partOf<&Fields::second>);
    members::add("weekday", partOf<&Fields::weekday>); // 1 Monday to 7 Sunday
    namespace h = CommonBase::Help;
    static constexpr std::string_view name = "CommonBase.Help";
    using Part = uint8_t;
    addStatic(name, "GetDayTime", &h::GetDayTime);
    addStatic(name, "GetWeekTime", &h::GetWeekTime);
    // The two overloads differ only in taking four or five parts after the moment. Each part is a
    // single byte, so its range is 0 to 255.
    addStatic<DateTime, DateTime, Part, Part, Part, Part>(name, "GetMonthTime", &h::GetMonthTime);
    addStatic<DateTime, DateTime, Part, Part, Part, Part, Part>(name, "GetMonthTime",
                                                                &h::GetMonthTime);
    addStatic(name, "GetNextMonthTime", &h::GetNextMonthTime);
    addStatic(name, "GetTotalNumDay", &h::GetTotalNumDay);
    addStatic(name, "GetTotalNumWeek", &h::GetTotalNumWeek);
    addStatic(name, "GetTotalNumMonth", &h::GetTotalNumMonth);
}

/// Tables that are texts: whole ones, and their cells.
void addTextTables()
{
    namespace c = CsvCommon;
    static constexpr std::string_view name = "CsvCommon.Util";
    using Text = const std::string&;
    addStatic(name, "IntParse", &c::Util::IntParse);
    addStatic(name, "LongParse", &c::Util::LongParse);
    addStatic(name, "FloatParse", &c::Util::FloatParse);
    addStatic(name, "BoolParse", &c::Util::BoolParse);
    // The C++ function wants a single character as separator, so this one and those below that
    // take a separator pass the script's text through separatorOf(). A script that gives "" gets
    // the comma.
    addStatic(
        name, "IntsParse", +[](Text text, Text separator) {
            return c::Util::IntsParse(text, separatorOf(separator));
        });
    addStatic(
        name, "FloatsParse", +[](Text text, Text separator) {
            return c::Util::FloatsParse(text, separatorOf(separator));
        });
    addStatic(
        name, "Split", +[](Text line, Text separator) {
            // Split() fills a list that it is given, while a script expects a result. The list is
            // new for each call, so no cells of an earlier line can remain in it.
            std::vector<std::string> cells;
            c::Util::Split(line, cells, separatorOf(separator));
            return cells;
        });
    addStatic(
        name, "Write", +[](const std::vector<std::vector<std::string>>& rows, Text separator) {
            return c::Util::Write(rows, separatorOf(separator));
        });

    // The functions below are called on a table, so the class itself is registered besides them.
    registerTypes({&typeOf<c::CsvLoadKey>()});
    members::add(
        "LoadByText", +[](c::CsvLoadKey& table, Text text, Text separator) {
            table.LoadByText(text, separatorOf(separator));
        });
    // Rows are passed on as the script gives them, without a shift between counting from 1 and
    // from 0.
    members::add(
        "generateKey", +[](c::CsvLoadKey& table, int32_t row) { table.generateKey(row); });
    members::add(
        "GetIndex", +[](c::CsvLoadKey& table, Text key) { return table.GetIndex(key); });
    members::add(
        "TryIndex", +[](c::CsvLoadKey& table, Text key) { return table.TryIndex(key); });
    members::add(
        "YCount", +[](c::CsvLoadKey& table) { return table.YCount(); });
    members::add(
        "getList", +[](c::CsvLoadKey& table, int32_t row) { return table.getList(row); });
}

/// `Config.Expression.InitConfig('level*10'):GetValue(param)`, where `param` has got the level by
/// `AddParam('level', function() return 5 end)`.
void addFormulas()
{
    using Config::Expression;
    using Param = Expression::NormalParam;
    addStatic("Config.Expression", "InitConfig", &Expression::InitConfig);
    registerTypes({&typeOf<Expression>(), &typeOf<Param>()});
    // The parameter arrives as an Any, and as<Param>() takes the NormalParam out of it before the
    // formula sees it.
    members::add(
        "GetValue",
        +[](Expression& formula, const Any& param) { return formula.GetValue(param.as<Param>()); });
    members::add(
        "isVaild", +[](Expression& formula) { return formula.isVaild(); });
    // What goes in is a function, not a number. It is only handed on here, not called.
    members::add(
        "AddParam", +[](Param& param, const std::string& name, std::function<double()> getter) {
            param.AddParam(name, std::move(getter));
        });
}

/// The generator of battles, and how they draw their offers with it: the function answers the
/// weight of a row.
void addDraws()
{
    static constexpr std::string_view constructor = "_c"; // as the slots of constructors are named
    // A script gets a generator of its own, begun with the number it gives. It has to keep that
    // object and pass it to the draws below.
    addStatic(
        "CustomRandom2", constructor, +[](int64_t start) { return CustomRandom2(start); });
    members::add(
        "nextInt", +[](CustomRandom2& random, int32_t bound) { return random.nextInt(bound); });
    members::add(
        "nextFloat", +[](CustomRandom2& random) { return random.nextFloat(); });
    using Buff = Config::BuffEffectConfigLO;
    using Weight = std::function<int32_t(const Any&)>;
    // The generator is taken by reference, so a draw works on the script's own object and not on a
    // copy. The order in which a script mixes draws with nextInt() and nextFloat() therefore
    // matters.
    addStatic(
        "Config.BuffEffectConfigLO", "RandomList",
        +[](const AnyList& list, const Weight& weight, CustomRandom2& random) {
            return Buff::RandomList(list, weight, random);
        });
    // The count is a script's number, so bounded() holds it against 1000 before it reaches the
    // draw.
    addStatic(
        "Config.BuffEffectConfigLO", "RandomSkill",
        +[](Buff::List pool, int32_t count, const Weight& weight, CustomRandom2& random) {
            return Buff::RandomSkill(pool, bounded(count, 1000, "skills"), weight, random);
        });
}

/// A stopwatch, and the console that is drawn over the game.
void addTools()
{
    // As with CustomRandom2, the name "_c" stands for the constructor, and the new watch is
    // returned by value.
    addStatic(
        "TimeCheck", "_c", +[](bool begins) { return TimeCheck(begins); });
    members::add(
        "begin", +[](TimeCheck& watch) { watch.begin(); });
    members::add(
        "delay", +[](TimeCheck& watch) { return watch.delay(); });
    members::add(
        "delayMS", +[](TimeCheck& watch) { return watch.delayMS(); });
    members::add(
        "delayLast", +[](TimeCheck& watch) { return watch.delayLast(); });
    using Text = const std::string&;
    // The text is an argument to the format "{0}" and never the format itself. Otherwise braces in
    // a script's text, such as "{1}", would be taken for placeholders.
    addStatic(
        "ConsoleSelf", "AddText", +[](Text text) { ConsoleSelf::AddText("{0}", text); });
    // Here, too, only the text passes through the format; the key is handed over as it is.
    addStatic(
        "ConsoleSelf", "AddKeyText",
        +[](Text key, Text text) { ConsoleSelf::AddKeyText(key, "{0}", text); });
}

} // namespace

void registerScriptUtilities()
{
    addTools();
    addUtilities();
    addCalendar();
    addTextTables();
    addFormulas();
    addDraws();
    // To scripts this looks like a method of SpaceInfo, though the work is done by the free
    // function toText().
    members::add(
        "ToString", +[](Config::SpaceInfo& info) { return toText(info); });
    addStatic("Config.RewardSOCommon", "Clone", &Config::RewardSOCommon::Clone);
    addStatic("TQ.GlobalSymbol", "To", &TQ::GlobalSymbol::To);
    addStatic("TQ.Module.Help", "GetName", &TQ::Module::Help::GetName);
    addStatic("TQ.NetMgr", "Combine", &TQ::NetMgr::Combine);
    addStatic("Network.Packet", "ToString", &Network::Packet::ToString);
}

} // namespace qel
