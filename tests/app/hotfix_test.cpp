#include "app/hot/hot_mgr.h"
#include "app/hot/hotfix.h"
#include "app/hot_source.h"
#include "app/types.h"
#include "engine/console.h"
#include "engine/guard.h"
#include "engine/text/text.h"
#include "foundation/codes/md5.h"
#include "foundation/events/game_events.h"
#include "log_guard.h"
#include "resources/update/update_config.h"
#include "test_engine.h"
#include "test_files.h"

#include <gtest/gtest.h>

namespace Hall {

struct Price {
    int32_t amount = 5;
    REFLECT(Price, amount)
};

/// A class of the client with one method of every kind that can be replaced.
class Speaker {
public:
    explicit Speaker(int32_t start = 1) : volume(start) { HOTFIX_CTOR(start); }
    virtual ~Speaker() = default;

    int32_t Louder(int32_t by)
    {
        HOTFIX(Louder, by);
        return volume += by;
    }
    std::string Say(const std::string& text)
    {
        HOTFIX(Say, text);
        return text;
    }
    std::string Say(const std::string& text, float seconds)
    {
        HOTFIX(Say, text, seconds);
        return filled("{0} {1}s", text, seconds);
    }
    virtual std::string Name()
    {
        HOTFIX(Name);
        return "speaker";
    }
    bool TryGet(int32_t key, std::string& found)
    {
        HOTFIX(TryGet, key, found);
        found = "own";
        return key == 1;
    }
    Ptr<const Price> Cost() const
    {
        HOTFIX(Cost);
        return &price;
    }
    static int64_t Count(int64_t from)
    {
        HOTFIX_STATIC(Count, from);
        return from + 1;
    }

    int32_t volume;
    Price price, reduced{3};
    static inline Speaker* last = nullptr;
    REFLECT(Speaker, volume, price, reduced, last, Louder)
};

class Megaphone : public Speaker {
public:
    std::string Name() override
    {
        HOTFIX(Name);
        return "mega" + Speaker::Name();
    }
    REFLECT_DERIVED(Megaphone, Speaker)
};

} // namespace Hall

using namespace Hall;
using TQ::EventAgent, TQ::EventID, TQ::EventSet;

namespace {

struct HotfixTest : testing::Test {
    HotfixTest()
    {
        registerAppTypes();
        registerTypes({&typeOf<Speaker>()});
    }
    ~HotfixTest() { qel::hotMgr::ReleaseAll(); }

    /// One type that replaces methods of the speaker.
    static void replace(const std::string& methods, const std::string& more = "")
    {
        HotSource::load(
            "{name = 'hot.Fix', attributes = {{'qel.ReplaceType', 'Hall.Speaker'}}, methods = {" +
            methods + "}, " + more + "}");
    }
    /// What every kind of method answers, in one text.
    static std::string answers()
    {
        Megaphone speaker;
        int32_t start = speaker.volume;
        std::string found;
        bool isFound = speaker.TryGet(2, found);
        return filled("{0} {1}, {2}, {3}, {4}, {5} {6}, {7}", start, speaker.Louder(2),
                      speaker.Say("a"), speaker.Say("a", 0.5f), speaker.Name(), found, isFound,
                      Speaker::Count(1));
    }

    TestEngine engine;
};

} // namespace

TEST_F(HotfixTest, ReplacesEveryKindOfMethod)
{
    const std::string own = "1 3, a, a 0.5s, megaspeaker, own False, 2";
    ASSERT_EQ(answers(), own);
    struct {
        const char *what, *method, *attributes, *expected;
    } cases[] = {
        {"a plain method", "'Louder', function(self, by) return self.volume * 100 + by end", "",
         "1 102, a, a 0.5s, megaspeaker, own False, 2"},
        {"an overload", "'Say_1', function(self, text, time) return text .. time * 2 end", "",
         "1 3, a, a1.0, megaspeaker, own False, 2"},
        {"a static one", "'Count', function(from) return from * 1.5 end", "",
         "1 3, a, a 0.5s, megaspeaker, own False, 1"},
        {"a virtual one", "'Name', function(self) return 'phone' end", "",
         "1 3, a, a 0.5s, megaphone, own False, 2"},
        {"a constructor", "'made', function(self, start) self.volume = start + 7 end",
         ", '_c__Hotfix_ctor'", "8 10, a, a 0.5s, megaspeaker, own False, 2"},
        {"an out parameter",
         "'TryGet', function(args) local key = args[2] args[2] = 'new' return key == 2 end", "",
         "1 3, a, a 0.5s, megaspeaker, new True, 2"},
        {"a computed value", "'get_Name', function(self) return 'phone' end", "",
         "1 3, a, a 0.5s, megaphone, own False, 2"},
        {"of this platform", "'Name', function(self) return 'phone' end",
         "}, {'qel.Platform', 'IOS'}, {'qel.Platform', 'Desktop'",
         "1 3, a, a 0.5s, megaphone, own False, 2"},
        {"of another platform", "'Name', function(self) return 'phone' end",
         "}, {'qel.Platform', 'IOS'", own.c_str()},
        {"of another class", "'Name', function(self) return 'phone' end", ", 'Hall.Megaphone'",
         "1 3, a, a 0.5s, phone, own False, 2"},
    };
    for (auto& [what, method, attributes, expected] : cases) {
        replace(std::string("{") + method +
                ", static = true, attributes = {{'qel.ReplaceFunction'" + attributes + "}}}");
        EXPECT_EQ(answers(), expected) << what;
        qel::hotMgr::ReleaseAll();
        EXPECT_EQ(answers(), own) << what << ", after the release";
    }
}

TEST_F(HotfixTest, AReplacementRunsTheBodyThatItReplaced)
{
    replace(R"(
        {'Louder', function(self, by)
            local fix = hot.Fix.__Hotfix_Louder
            local both = fix:Run(function() return self:Louder(1) + self:Louder(1) end)
            return fix:Invoke(self, by * 10) * 1000 + both
        end, static = true, attributes = {{'qel.ReplaceFunction'}}},
        {'Say_1', function(self, text, time)
            return hot.Fix.__Hotfix_Say_1:Invoke(self, text .. '!', time * 2)
        end, static = true, attributes = {{'qel.ReplaceFunction'}}},
        {'TryGet', function(args)
            local isFound = hot.Fix.__Hotfix_TryGet:Invoke(args)
            args[2] = args[2] .. ' and new'
            return isFound
        end, static = true, attributes = {{'qel.ReplaceFunction'}}})",
            R"(fields = {{'__Hotfix_Louder', 'qel.Hotfix', static = true},
                         {'__Hotfix_Say_1', 'qel.Hotfix', static = true},
                         {'__Hotfix_TryGet', 'qel.Hotfix', static = true}})");
    Speaker speaker(0);
    EXPECT_EQ(speaker.Louder(2), 22'003); // 0 + 1 + 1 + 20, and 1 + 2
    EXPECT_EQ(speaker.Say("a", 0.25f), "a! 0.5s");
    std::string found;
    EXPECT_TRUE(speaker.TryGet(1, found));
    EXPECT_EQ(found, "own and new");
}

TEST_F(HotfixTest, AFailureEndsTheCallAndNothingElse)
{
    replace(R"(
        {'Louder', function(self, by)
            if by == 1 then while true do end end
            if by == 2 then local all = {} while true do all[#all + 1] = {} end end
            return hot.Fix.__Hotfix_Louder:Invoke(self, 'much') -- no number
        end, static = true, attributes = {{'qel.ReplaceFunction'}}})",
            "fields = {{'__Hotfix_Louder', 'qel.Hotfix', static = true}}");
    Speaker speaker;
    EXPECT_THROW(speaker.Louder(1), ScriptError);
    EXPECT_THROW(speaker.Louder(2), ScriptError);
    expectError("BadValue");
    EXPECT_THROW(speaker.Louder(3), BadValue); // none is no number either
    expectError("InvokeMethodReturn type:Hall.Speaker name:Louder");
    expectError("too many steps");
    qel::RefType::Of(&speaker).InvokeMethod("Louder", 1);
    EXPECT_EQ(speaker.volume, 1);
}

TEST_F(HotfixTest, AnswersAPointerToARecordOfItsOwn)
{
    for (std::string answer : {"{amount = 3}", "Hall.Price{amount = 3}", "self.reduced"}) {
        replace("{'Cost', function(self) return " + answer +
                " end, static = true, attributes = {{'qel.ReplaceFunction'}}}");
        Speaker speaker;
        EXPECT_EQ(speaker.Cost()->amount, 3) << answer;
        EXPECT_EQ(speaker.price.amount, 5) << answer;
    }
}

TEST_F(HotfixTest, AFailedCallLeavesTheScriptNothingOfTheCallers)
{
    replace(R"({'TryGet', function(args) kept = args error('no') end, static = true,
                attributes = {{'qel.ReplaceFunction'}}},
               {'left', function() return #kept end, static = true})");
    std::string found;
    EXPECT_THROW(Speaker().TryGet(1, found), ScriptError);
    EXPECT_EQ(qel::RefType(*qel::IL::Help::GetTypeByFullName("hot.Fix")).InvokeMethod("left"),
              Any(0));
}

TEST_F(HotfixTest, AWrongAnswerIsLoggedSeldom)
{
    replace("{'Louder', function() return {} end, static = true, "
            "attributes = {{'qel.ReplaceFunction'}}}");
    int lines = 0;
    auto ear = console::listen([&](auto&) { ++lines; });
    expectError("hot.Fix.Louder must answer number");
    for (int frame = 0; frame < 5; ++frame)
        guarded([] { Speaker().Louder(1); });
    EXPECT_EQ(lines, 1);
}

TEST_F(HotfixTest, FiresWhatAMethodWouldTake)
{
    auto& events = EventSet::Global();
    int32_t heard = 0;
    EventAgent agent;
    agent.Subscribe(EventID::UpdateChatMessage,
                    [&](const Shared<Price>& price) { heard += price->amount; });
    agent.Subscribe(EventID::UpdateChatMessage,
                    [&](const Price& price) { heard += price.amount * 100; });
    agent.Subscribe(EventID::OnSelectedBuff, [&](float part) { heard += int32_t(part * 10'000); });
    Any day;
    agent.Subscribe(EventID::OnRefreshSign, [&](const Any& fired) { day = fired; });
    HotSource::load(R"({name = 'hot.Fix', methods = {{'fire', function(events)
        local told
        events:Subscribe(TQ.EventID.UpdateChatMessage, function(price) told = told or price end)
        events:FireEvent(TQ.EventID.UpdateChatMessage, Hall.Price{amount = 2})
        events:FireEvent(TQ.EventID.UpdateChatMessage, {amount = 3})
        events:FireEvent(TQ.EventID.OnSelectedBuff, 0.5)
        events:FireEvent(TQ.EventID.OnRefreshSign, 5)
        return told
    end, static = true}}})");
    Any told =
        qel::RefType(*qel::IL::Help::GetTypeByFullName("hot.Fix")).InvokeMethod("fire", &events);
    EXPECT_EQ(heard, 5'505);
    EXPECT_EQ(day, Any(5));
    EXPECT_TRUE(told.get<Price>()) << "scripts hear the record itself, which can be sent on";
}

TEST_F(HotfixTest, WhatIsWrongWithAMethodLeavesOutThatOneAlone)
{
    struct {
        const char *method, *error;
    } cases[] = {
        {"'Name', function() end, attributes = {{'qel.ReplaceFunction'}}",
         "type:hot.Fix method:Name is not static fun!"},
        {"'Sing', function() end, static = true, attributes = {{'qel.ReplaceFunction'}}",
         "hotType:hot.Fix method:Sing not find srcType:Hall.Speaker.__Hotfix_Sing hot field!"},
        {"'Name', function() end, static = true, attributes = {{'qel.ReplaceFunction', 'No.Body'}}",
         "type:No.Body not find!"},
    };
    for (auto& [method, error] : cases) {
        expectError(error);
        allowError("type:hot.Fix method:Name not set srcType!");
        replace(std::string("{") + method + R"(},
            {'Louder', function() return 5 end, static = true,
             attributes = {{'qel.ReplaceFunction'}}})");
        EXPECT_EQ(Speaker().Louder(1), 5) << method;
        qel::hotMgr::ReleaseAll();
    }
    expectError("type:hot.Other method:Name not set srcType!");
    HotSource::load("{name = 'hot.Other', methods = {{'Name', function() end, static = true, "
                    "attributes = {{'qel.ReplaceFunction'}}}}}");
}

TEST_F(HotfixTest, RunsItsEntryPointsInOrder)
{
    auto source = std::make_shared<HotSource>(R"(
        local function step(name) return function() trace = (trace or '') .. name .. ' ' end end
        local both = {{'qel.AutoInitAndRelease'}}
        return {
            {name = 'hot.hotApp', methods = {{'Init', step('app')}, {'ReleaseAll', step('end')},
                                             {'trace', function() return trace end}}},
            {name = 'hot.A', attributes = both, methods = {{'Init', step('A'), static = true}}},
            {name = 'hot.B', methods = {{'Init', step('B'), static = true}}},
            {name = 'hot.C', attributes = both, methods = {
                {'Release', function() Hall.Speaker.last.volume = #trace end, static = true},
                {'Init', step('C'), static = true}}},
        })");
    qel::hotMgr::Init(source);
    EXPECT_EQ(qel::hotMgr::refType.InvokeMethod("trace"), Any("app A C "));
    auto other = std::make_shared<HotSource>("return {}");
    qel::hotMgr::Init(other); // there is one already
    EXPECT_EQ(other->asked, "");
    EXPECT_EQ(source->asked, "Data/DyncDll.dll");
    Speaker speaker;
    Speaker::last = &speaker;
    qel::hotMgr::ReleaseAll();
    EXPECT_EQ(speaker.volume, 12); // "app A C end "
}

TEST_F(HotfixTest, ScriptsChangeSlotsWhileTheyRun)
{
    HotSource::load(R"({name = 'hot.Fix', methods = {
        {'on', function() return qel.hotMgr.ReplaceFunc('Hall.Speaker', 'Louder',
            function(self, by) return -by end) end, static = true},
        {'off', function() return qel.hotMgr.ReplaceFunc('Hall.Speaker', 'Louder') end,
         static = true},
        {'wrong', function() return qel.hotMgr.ReplaceFunc('Hall.Speaker', 'Sing') end,
         static = true}}})");
    qel::RefType fix(*qel::IL::Help::GetTypeByFullName("hot.Fix"));
    EXPECT_EQ(fix.InvokeMethod("on"), Any(true));
    EXPECT_EQ(Speaker().Louder(5), -5);
    EXPECT_EQ(fix.InvokeMethod("off"), Any(true));
    EXPECT_EQ(Speaker().Louder(5), 6);
    expectError("ReplaceField type:Hall.Speaker fieldName:__Hotfix_Sing not find!");
    EXPECT_EQ(fix.InvokeMethod("wrong"), Any(false));

    fix.InvokeMethod("on"); // stays when the scripts are released
    qel::hotMgr::ReleaseAll();
    EXPECT_EQ(Speaker().Louder(5), -5);
    qel::hotMgr::ReplaceFunc("Hall.Speaker", "Louder", nullptr);
}

TEST_F(HotfixTest, ScriptsReplaceWhatTheyNameThemselves)
{
    HotSource::load(R"({name = 'hot.Fix', methods = {
        {'Louder', function(self, by) return -by end, static = true},
        {'on', function()
            right = qel.Hotfix.Replace('Hall.Speaker', 'Louder', 'hot.Fix', '')
            wrong = qel.Hotfix.Replace('Hall.Speaker', 'Sing', 'hot.Fix', 'Louder')
        end, static = true},
        {'off', function()
            wrong:Release()
            right:Release()
            return wrong:Invoke(1)
        end, static = true}}})");
    qel::RefType fix(*qel::IL::Help::GetTypeByFullName("hot.Fix"));
    expectError("type field:Hall.Speaker.__Hotfix_Sing not find!");
    fix.InvokeMethod("on");
    EXPECT_EQ(Speaker().Louder(5), -5);
    EXPECT_EQ(fix.InvokeMethod("off"), Any());
    EXPECT_EQ(Speaker().Louder(5), 6);
}

TEST_F(HotfixTest, TheClientRunsWithoutAnAssembly)
{
    struct NoFile : qel::IResLoad {
        std::unique_ptr<Stream> GetStream(const std::string&) override { return nullptr; }
    };
    expectError("type:hot.hotApp not find!");
    qel::hotMgr::Init(std::make_shared<NoFile>());
    EXPECT_TRUE(qel::IL::Help::GetTypeByFullName("Hall.Speaker"));
    qel::hotMgr::ReleaseAll();
    expectError("the hot-fix script is refused");
    for (auto text : {"\x1bLua", "return 5", "MZ\x90"}) {
        qel::hotMgr::Init(std::make_shared<HotSource>(text));
        EXPECT_EQ(Speaker().Louder(5), 6);
        qel::hotMgr::ReleaseAll();
    }
}

TEST_F(HotfixTest, RefusesADownloadThatIsNotTheOneThatWasPublished)
{
    const std::string text = "return {{name = 'hot.hotApp'}}";
    auto& info = ABServerInfo::current();
    auto read = [&](const std::string& md5, const std::string& content) {
        info.update_dll_md5 = md5;
        files::write(Tovu::UpdateConfig::local_update_dll() + md5, content);
        auto stream = qel::UpdateHotResLoad().GetStream("Data/DyncDll.dll");
        return stream ? std::string(textOf(readAll(*stream))) : "refused";
    };
    EXPECT_EQ(read(Md5::MD5Encode(text), text), text);
    expectError("the downloaded hot fix is damaged");
    EXPECT_EQ(read(Md5::MD5Encode(text), text + " "), "refused");
    expectError("update_dll_md5 is no md5");
    EXPECT_EQ(read("../x", text), "refused");
    EXPECT_EQ(qel::UpdateHotResLoad().GetStream("Data/DyncDll.pdb"), nullptr);
    info.update_dll_md5.clear();
}

TEST_F(HotfixTest, CallsAndReadsByName)
{
    HotSource::load(
        R"({name = 'hot.Base', methods = {{'Twice', function(self, n) return n * 2 end}}},
        {name = 'hot.Item', base = 'hot.Base', fields = {{'count', 'int'}},
         constructors = {{'', function(self) self.count = 1 end},
                         {'Hall.Speaker', function(self, s) self.count = s.volume end}}})");
    Speaker speaker(7);
    Any parent = &speaker;
    qel::RefType item("hot.Item", &parent), plain("hot.Item"), client = qel::RefType::Of(&speaker);
    EXPECT_EQ(item.GetField("count"), Any(7));
    EXPECT_EQ(plain.GetField("count"), Any(1));
    EXPECT_EQ(item.InvokeMethod("Twice", 4), Any(8));
    EXPECT_EQ(client.InvokeMethod("Louder", 2.0), Any(9));
    client.SetField("volume", 3);
    EXPECT_EQ(client.GetProperty("volume"), Any(3));
    EXPECT_EQ(item.TryInvokeMethod("None"), Any());
    expectError("type:hot.Item field:None not find!");
    EXPECT_EQ(item.InvokeMethod("None"), Any());
    expectError("type:hot.Missing not find!");
    expectError("type:hot.Missing field:Awake not find!");
    qel::RefType("hot.Missing").InvokeMethod("Awake");

    EXPECT_EQ(qel::IL::Help::GetTypeByFullName("int")->fullName, "System.Int32");
    EXPECT_EQ(qel::IL::Help::Create(*qel::IL::Help::GetTypeByFullName("string")), Any(""));
}

TEST_F(HotfixTest, AHotTypeHidesTheClientsOfThatName)
{
    expectError("error:Hall.Speaker");
    HotSource::load("{name = 'Hall.Speaker'}");
    EXPECT_TRUE(qel::IL::Help::GetTypeByFullName("Hall.Speaker")->hot);
}

TEST_F(HotfixTest, TheAssemblyOfTheContentIsSound)
{
    auto text = files::readText(testFile("../content/Data/DyncDll.dll").string());
    ASSERT_TRUE(text);
    qel::hotMgr::Init(std::make_shared<HotSource>(*text));
    EXPECT_EQ(qel::hotMgr::refType.InvokeMethod("isContinue"), Any(true));
}
