/*
 * Checks that what the C++ classes offer can really be used from scripts: overrides replaced,
 * fields read and written back, events heard, methods called. The fixture registers the types and
 * holds an engine, but no client. Some tests compare type descriptions with hot-fix slots or the
 * text of the headers; others load a small script type, Hot.Tries, and reach it through attempt().
 * Several gather the offending names in a string and expect it to be empty, so one run shows the
 * whole list.
 */
#include "app/hot_source.h"
#include "log_guard.h"
#include "own_process.h"
#include "test_engine.h"
#include "test_files.h"

#include "all_types.h"

#include "app/hot/type_table.h"
#include "engine/files/files.h"
#include "engine/script/members.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"

#include <gtest/gtest.h>

#include <regex>

namespace {

/// All classes that scripts know, without a client that runs.
struct ScriptNames : testing::Test {
    // The engine is a member, so it stands before this body registers the types and still stands
    // when the destructor's body releases the hot ones.
    ScriptNames() { registerAllTypes(); }
    ~ScriptNames() override { qel::hotMgr::ReleaseAll(); }

    TestEngine engine;
};

struct Override {
    std::string owner, method;
};

/// Those that the headers declare. What only calls its base's body is none, nor what has no body.
std::vector<Override> overrides()
{
    // A class opens on a line without a semicolon, so forward declarations do not count. The
    // second pattern allows one level of parentheses within the parameters, passes over pure
    // methods, and keeps the rest of the line to look for a call of the base.
    static const std::regex classLine(R"(^( *)(?:class|struct) (\w+)[^;]*$)"),
        method(R"((\w+)\([^()]*(?:\([^()]*\)[^()]*)*\)(?: const)? (?:override|final)(?! = 0)(.*))");
    std::vector<Override> all;
    std::string folder = testFile("../src").string();
    for (auto& file : files::list(folder)) {
        if (!file.ends_with(".h") || file.starts_with("engine/"))
            continue;
        std::istringstream text(files::readText(folder + "/" + file).value());
        // A stack, because classes nest: a method belongs to the innermost open one. A class
        // closes with }; at exactly its own indentation, so this relies on the headers' layout. In
        // void Run() override { Base::Run(); } the rest holds ::Run( and the method is left out.
        std::vector<std::pair<std::string, std::string>> open; // indentation and class
        for (std::string line; std::getline(text, line);) {
            std::smatch found;
            if (std::regex_match(line, found, classLine))
                open.emplace_back(found[1], found[2]);
            else if (!open.empty() && line == open.back().first + "};")
                open.pop_back();
            else if (!open.empty() && std::regex_search(line, found, method) &&
                     found[2].str().find("::" + found[1].str() + "(") == std::string::npos)
                all.push_back({open.back().second, found[1]});
        }
    }
    return all;
}

} // namespace

/// A replacement of one without a slot of its own would be accepted, and never run.
TEST_F(ScriptNames, EveryOverrideCanBeReplaced)
{
    std::set<std::string> slots;
    for (auto slot : hotfix::slots())
        slots.insert(slot->owner() + "." + std::string(slot->method().name));
    std::map<std::string_view, const Type*> types;
    for (auto type : members::types())
        if (type->id)
            types.emplace(type->shortName(), type);
    std::string missing;
    for (auto& [owner, method] : overrides()) {
        auto type = types.find(owner);
        if (type == types.end() || slots.contains(filled("{0}.{1}", type->second->name, method)))
            continue;
        // An override matters once a base has a slot for it: with a slot for A.Run and none for
        // B.Run, the override in B is noted as B.Run. If no base has one, scripts cannot replace
        // the method there either.
        eachClass(*type->second->id, nullptr, [&](const std::type_info& base, void*) {
            bool isReplaceable = slots.contains(filled("{0}.{1}", className(base), method));
            if (isReplaceable)
                missing += filled("{0}.{1}\n", owner, method);
            return isReplaceable;
        });
    }
    EXPECT_EQ(missing, "");
}

namespace {

// Make walks from the globals along the dotted name, for QEL.SymbolLabel to QEL and then
// SymbolLabel, and calls what it finds. Copy reads a member and assigns the same value, so both
// directions run. Call passes the object alone, and checks the type since a name may lead to
// something else than a function.
constexpr const char* tries = R"({name = 'Hot.Tries', methods = {
    {'Make', function(class)
      local found = _ENV
      for part in class:gmatch('[^.]+') do found = found[part] end
      return found()
    end, static = true},
    {'Copy', function(object, name) object[name] = object[name] end, static = true},
    {'Call', function(object, name) local all = object[name]
      if type(all) == 'function' then all(object) end
    end, static = true}}})";

Any attempt(std::string_view what, std::initializer_list<Any> args)
{
    auto type = qel::IL::Help::TryGetTypeByFullName("Hot.Tries");
    AnyList own(args);
    return type->domain->invoke(*type->hot->method(what), {}, own);
}

/// As a script makes one, or as a part of an object. None of what only the client makes.
Any madeOf(const Type& type)
{
    // A component needs an object to sit on and gets a new one; other types are constructed by the
    // script. A failure yields none, on which the callers skip the type.
    try {
        if (type.is(typeOf<Component>()))
            return Any(Ref(SceneObject::create("Tried").add(type)));
        return attempt("Make", {std::string(type.name)});
    } catch (const std::exception&) {
        return {};
    }
}

} // namespace

TEST_F(ScriptNames, MembersCanBeReadAndWrittenBack)
{
    allowError("");
    HotSource::load(tries);
    std::string failed;
    for (auto type : members::types()) {
        Any object = type->enumeration ? Any() : madeOf(*type);
        if (object.isNone())
            continue;
        type->eachField([&](const Field& field) {
            bool onlyGrows = type->name == "QEL.SymbolLabel" && field.name == "text";
            if (field.fixed || !field.type().assign || onlyGrows)
                return;
            try {
                attempt("Copy", {object, std::string(field.name)});
            } catch (const Gone&) { // it shows another part, which is not there
            } catch (const std::exception& error) {
                failed += filled("{0}.{1}: {2}\n", type->name, field.name, error.what());
            }
        });
    }
    EXPECT_EQ(failed, "");
}

namespace {

/// By class; of replaceable ones the calls end in their own bodies.
std::map<std::string, std::set<std::string>, std::less<>> methodNames()
{
    std::map<std::string, std::set<std::string>, std::less<>> names;
    members::eachMethod([&](std::string_view owner, const Method& method) {
        names[std::string(owner)].emplace(method.name);
    });
    for (auto slot : hotfix::slots())
        names[slot->owner()].emplace(slot->method().name);
    return names;
}

} // namespace

TEST_F(ScriptNames, EveryEventOfAControlCanBeHeard)
{
    std::string deaf;
    for (auto type : members::types())
        for (auto& field : type->fields)
            if (auto& event = field.type();
                event.name.starts_with("UiEvent<") && !members::methods(*event.id, "add"))
                deaf += filled("{0}.{1}\n", type->name, field.name);
    EXPECT_EQ(deaf, "");
}

/// Scripts would get a copy of what has no description, and call that.
TEST_F(ScriptNames, NoPartWithMethodsCanBeCopied)
{
    auto names = methodNames();
    auto hasMethods = [&](const std::type_info& part) {
        return eachClass(part, nullptr, [&](const std::type_info& base, void*) {
            return names.contains(className(base));
        });
    };
    std::string copied;
    for (auto type : members::types())
        for (auto& field : type->fields) {
            auto& part = field.type();
            // Singles out class instances: other kinds, functions and types with a lookInto drop
            // out. Such a field is an offence if its type can be copied and the class or one of
            // its bases has a method.
            bool isObject = part.kind == Kind::Other && part.id && !part.function && !part.lookInto;
            if (isObject && part.copy && hasMethods(*part.id))
                copied += filled("{0}.{1}\n", type->name, field.name);
        }
    EXPECT_EQ(copied, "");
}

TEST_F(ScriptNames, MethodsCanBeCalledWithoutArguments)
{
    // A call without its arguments may bring down the process, so the calls run in another one.
    // Exceptions are swallowed below: a method may refuse, but must not crash.
    inOwnProcess([] {
        HotSource::load(tries);
        auto names = methodNames();
        for (auto type : members::types()) {
            Any object = type->enumeration ? Any() : madeOf(*type);
            if (object.isNone() || !type->id)
                continue;
            std::set<std::string> own;
            // Answering false keeps the walk going through the bases, and the set holds an
            // overridden name once. The calls then share one object, so an earlier one can change
            // what a later one meets.
            eachClass(*type->id, nullptr, [&](const std::type_info& base, void*) {
                if (auto found = names.find(className(base)); found != names.end())
                    own.insert(found->second.begin(), found->second.end());
                return false;
            });
            for (auto& name : own) {
                std::cerr << type->name << "." << name << std::endl; // shown if it is the last
                try {
                    attempt("Call", {object, name});
                } catch (const std::exception&) {
                }
            }
        }
    });
}

TEST_F(ScriptNames, LeadToObjectsThatAnswer)
{
    struct {
        const char *expression, *expected;
    } cases[] = {
        {"TextUpdate('Wait', '..', 1).GetCurrent", "Wait"},
        {"AutoTextUpdate('Wait', '..', 1).GetCurrent", "Wait"},
        {"#TQ.UI.State.StateToggleInfo().list", "0"},
        {"TQ.UI.ScrollBarBindObj(bar, bar.object, 5, function() end).maxIndex", "5"},
        {"TQ.AssetPools():Get()", "nil"},
        {"TQ.AssetCache():isDone()", "true"},
        {"tag('w=30 h=2'):getValueAsInteger('w', 1)", "30"},
        {"tag('w=30 h=2'):getValue('x')", "nil"},
        {"Cell{X = 3, Y = 4}.Y", "4"},
        {"Config.TimeEvent.ReaderBinary('0.5;fire').sfeid", "fire"},
        {"Config.TimeEvent.ReaderBinary('')", "nil"},
        {"Lang.To('{0}/{1} {2}', 5, 'a', 0.5)", "5/a 0.5"},
        {"Lang.To('{0}/{1}', {5, 6})", "5/6"},
        {"Lang.To('{0}')", "{0}"},
        {"TQ.SignFacade.MODULE", "33"},
        {"TQ.LoginServerMgr.Instance", "nil"},
    };
    Any bar = Ref(SceneObject::create("bar").add(*members::type("Scrollbar")));
    for (auto& [expression, expected] : cases) {
        // The two raw strings open and close the parentheses of tostring around the expression, so
        // answers are compared as text: Cell{X = 3, Y = 4}.Y gives "4", and a missing object gives
        // "nil". Loading Hot.Tries again replaces Answer for the next case.
        HotSource::load(R"({name = 'Hot.Tries', methods = {{'Answer', function(bar)
            local function tag(text)
                local attributes = QEL.TagAttributes()
                attributes:Add(text)
                return attributes
            end
            return tostring()" +
                        std::string(expression) + R"() end, static = true}}})");
        EXPECT_EQ(attempt("Answer", {bar}), Any(std::string(expected))) << expression;
    }
}
