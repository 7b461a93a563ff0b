/*
 * Runs Lua scripts against small native classes and checks what scripts can read, write, call and
 * replace, and how a domain stops those that go on too long or take too much. The fixture makes an
 * engine, a domain and a Keeper for each test; load wraps the text of methods into the class hot.T
 * and run calls one of them by name. Tests with many cases mostly load them into new domains,
 * since a script's globals live as long as its domain. Slots outlive a domain, so the fixture
 * empties them at the end.
 */
#include "log_guard.h"
#include "test_engine.h"

#include "engine/console.h"
#include "engine/guard.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/routine.h"
#include "engine/script/lua_domain.h"
#include "engine/script/members.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"

#include <gtest/gtest.h>

namespace Zoo {

struct Food {
    int32_t amount = 1;
    std::string kind = "hay";
    void eat() { --amount; }
    REFLECT(Food, amount, kind, eat)
};

// Converts to its shown text, so a script sees a text where the member is; the fields are reached
// as title_lang and title_shown.
struct Title {
    std::string lang = "饲养员", shown = "keeper";
    operator const std::string&() const { return shown; }
    REFLECT(Title, lang, shown)
};

/// Only the client makes one.
struct Sack {
    explicit Sack(int32_t left) : left(left) {}
    int32_t left;
    REFLECT(Sack, left)
};

/// Tells how many of it there were at a time.
struct Ledger {
    Ledger() { most = std::max(most, ++all); }
    // Goes through the default constructor, so that copies count too. Assignment changes no count,
    // since no object comes or goes.
    Ledger(const Ledger& other) : Ledger() { pages = other.pages; }
    Ledger& operator=(const Ledger&) = default;
    ~Ledger() { --all; }

    static inline int32_t all = 0, most = 0;
    int32_t pages = 1;
    REFLECT(Ledger, pages)
};

class Keeper : public Referable {
public:
    int32_t feed(int32_t times)
    {
        HOTFIX(feed, times);
        fed += times;
        return fed;
    }
    void fail() { throw std::out_of_range("no more hay"); }
    // An empty function is allowed and leaves -1 in heard; otherwise heard is what the listener
    // makes of 7.
    void onFed(std::function<int32_t(int32_t)> listener)
    {
        HOTFIX(onFed, listener);
        heard = listener ? listener(7) : -1;
    }
    float weigh(float more)
    {
        HOTFIX(weigh, more);
        return weight + more;
    }
    int32_t take(Sack& sack)
    {
        HOTFIX(take, sack);
        return --sack.left;
    }
    const Ledger& ledger() const { return ledger_; }
    static std::string motto() { return "feed first"; }
    std::string greet(std::string_view text) const { return std::string(text) + "!"; }

    int32_t fed = 0, heard = 0;
    float weight = 1.5f;
    Food food;
    std::vector<Food> stock{{2, "oats"}};
    OrderedMap<std::string, int32_t> counts;
    OrderedMap<Kind, Food> pens;
    Title title;
    std::optional<Food> spare = Food{3, "corn"};
    std::optional<int32_t> age;
    bool rests = true;
    Shared<Food> lunch;
    REFLECT(Keeper, feed, fail, onFed, motto, greet, fed, heard, weight, food, stock, counts, pens,
            title, spare, age, rests, lunch, ledger)

private:
    Ledger ledger_;
};

/// A component, which only objects have.
class Bell : public Component {
public:
    // Runs the hook before add has given the component its object, so a replacement can't use
    // object() yet.
    Bell() { HOTFIX_CTOR(); }
    void ring()
    {
        HOTFIX(ring);
        object().setName("rung");
    }
    // Names the object after the changed member, which lets a test read from outside what was
    // reported.
    void onFieldChanged(std::string_view name) override
    {
        HOTFIX(onFieldChanged, name);
        object().setName(name);
    }

    std::vector<Food> bribes{{}};
    REFLECT_DERIVED(Bell, Component, bribes)
};

/// Hears of everything that is written to it.
class Jar : public Referable {
public:
    // Writes hay whatever the name is; told lists the names, so a write that went around this
    // method can be noticed.
    void SetItem(std::string_view name, double value)
    {
        HOTFIX(SetItem, name, value);
        told += std::string(name) + " ";
        hay = value;
    }
    int32_t size() const { return size_; }
    // Caps at 9, so a script that writes 20 reads back 9; that tells a call of the setter from a
    // plain write.
    void size(int32_t size) { size_ = std::min(size, 9); }

    double hay = 0;
    std::string told;
    Shared<Food> lunch;
    Any notes = AnyList{1};
    Ref<Keeper> keeper;
    REFLECT(Jar, hay, told, lunch, notes, keeper)

private:
    int32_t size_ = 1;
};

/// A class that describes nothing: its methods are known by their hooks alone.
class Stall {
public:
    virtual ~Stall() = default;

    // The overloads differ in the kind or the number of their arguments, and each answers with a
    // word of its own, which shows the one that a script's call has reached.
    std::string clean(int32_t times)
    {
        HOTFIX(clean, times);
        return "times " + std::to_string(times);
    }
    std::string clean(const std::string& tool)
    {
        HOTFIX(clean, tool);
        return "with " + tool;
    }
    std::string clean(const std::string& tool, const Food& reward)
    {
        HOTFIX(clean, tool, reward);
        return "for " + reward.kind;
    }
    virtual std::string animal() const
    {
        HOTFIX(animal);
        return "none";
    }
    bool tryFind(int32_t place, std::string& name)
    {
        HOTFIX(tryFind, place, name);
        name = "Bo";
        return place == 1;
    }
    // Calls visit until it answers false, with amount going up from 1. A callback that answers
    // amount < 3 sees 1, 2 and 3, and visits grows by 2.
    void each(const std::function<bool(const Food&, Stall*)>& visit)
    {
        HOTFIX(each, visit);
        for (Food food; visit(food, this); ++food.amount)
            ++visits;
    }
    double hay_level() const
    {
        HOTFIX(hay_level);
        return hay_;
    }
    // Together with hay_level this acts as one property in scripts: s.hay_level = 99 ends up here
    // and is cut to 10.
    void setHayLevel(double level)
    {
        HOTFIX(setHayLevel, level);
        hay_ = std::min(level, 10.0);
    }
    static int32_t price(int32_t size)
    {
        HOTFIX_STATIC(price, size);
        return size * 100;
    }

    int32_t visits = 0;

private:
    double hay_ = 1;
};

class HorseStall : public Stall, public Referable {
public:
    // The parameter has been moved from by then, so the hook is given the member.
    explicit HorseStall(std::string name) : name(std::move(name)) { HOTFIX_CTOR(this->name); }
    std::string animal() const override
    {
        HOTFIX(animal);
        return "horse";
    }
    std::string name;
    static inline int32_t built = 3;
    REFLECT(HorseStall, name, built)
};

/// Lets a replacement run the body that it replaces.
struct Original {
    hotfix::Slot* slot = nullptr;
    Any invoke(MoreArguments args) { return slot->callOriginal(args); }
    REFLECT(Original, invoke)
};

} // namespace Zoo

using namespace Zoo;

namespace {

struct ScriptTest : testing::Test {
    ScriptTest() { registerTypes({&typeOf<Keeper>(), &typeOf<Food>()}); }
    // Replacements capture locals of the tests and this fixture. The body runs before domain and
    // keeper are destroyed, so no slot is left that could call into them later.
    ~ScriptTest()
    {
        for (auto slot : hotfix::slots())
            slot->clear();
    }
    void load(const std::string& methods)
    {
        ASSERT_TRUE(domain->load(bytesOf("return {{name='hot.T', methods={" + methods + "}}}")));
    }
    Any run(std::string_view method, std::vector<Any> args = {})
    {
        return domain->invoke(*domain->find("hot.T")->method(method), {}, args);
    }

    TestEngine engine;
    std::unique_ptr<IScriptDomain> domain = makeLuaDomain();
    Keeper keeper;
};

} // namespace

TEST_F(ScriptTest, LoopsGoThroughListsAndMapsInTheirOrder)
{
    load(R"({'all', function(keeper)
        local text = keeper:greet('hello')
        for name, count in pairs(keeper.counts) do text = text .. ' ' .. name .. count end
        for i, food in pairs(keeper.stock) do text = text .. ' ' .. i .. food.kind end
        return text
    end, static = true})");
    // apples comes after hay though it sorts before it: a loop follows the order of insertion.
    // Lists count from 1.
    keeper.counts = {{"hay", 2}, {"apples", 1}};
    EXPECT_EQ(run("all", {&keeper}), Any("hello! hay2 apples1 1oats"));
}

TEST_F(ScriptTest, AReplacementCallsTheOriginalAndReadsFields)
{
    ASSERT_TRUE(domain->load(bytesOf(R"(return {{
        name = 'hot.Fix', fields = {{'original', 'Zoo.Original', static = true}},
        methods = {{'feed', function(keeper, times)
            local before = keeper.fed
            return hot.Fix.original:invoke(keeper, times * 10) + before
        end, static = true}}}})")));
    auto& fix = *domain->find("hot.Fix");
    Original original{hotfix::find("Zoo.Keeper", "__Hotfix_feed")};
    ASSERT_TRUE(original.slot);
    // The script calls the replaced body through this static field, so it has to be set before the
    // first call of feed.
    domain->set(*fix.field("original"), fix, {}, &original);
    original.slot->fill(
        [&](std::span<Any> args) { return domain->invoke(*fix.method("feed"), {}, args); });
    keeper.fed = 3;
    EXPECT_EQ(keeper.feed(2), 26); // (3 + 20) + 3
    original.slot->clear();
    EXPECT_EQ(keeper.feed(1), 24);
}

TEST_F(ScriptTest, AReplacementHandsOverWhatTheMethodTakes)
{
    load(R"(
        {'weigh', function(keeper, more) return original:invoke(keeper, 2) + more end,
         static = true},
        {'onFed', function(keeper, listener)
            original:invoke(keeper, function(n) return listener(n) * 10 end)
            first = keeper.heard
            original:invoke(keeper, nil)
        end, static = true},
        {'use', function(value) original = value end, static = true},
        {'first', function() return first end, static = true})");
    for (std::string name : {"weigh", "onFed"}) {
        Original original{hotfix::find("Zoo.Keeper", "__Hotfix_" + name)};
        run("use", {original});
        original.slot->fill(
            [&](std::span<Any> args) { return run(name, std::vector(args.begin(), args.end())); });
        // weigh: the body gets 2 for more and returns 3.5, to which the script adds 0.25. onFed:
        // the wrapped listener makes 7 into 8 and then 80, kept in first; the second call with nil
        // leaves -1.
        if (name == "weigh")
            EXPECT_EQ(keeper.weigh(0.25f), 3.75f);
        else
            keeper.onFed([](int32_t n) { return n + 1; });
        original.slot->clear();
    }
    EXPECT_EQ(run("first"), Any(80));
    EXPECT_EQ(keeper.heard, -1);
}

TEST_F(ScriptTest, ReachesNativeObjectsByName)
{
    // stock begins with one item, so writing at 2 adds a second; the write to stock[1].kind has to
    // reach the item in the vector and not a copy.
    load(R"(
        {'go', function(keeper)
            keeper.weight = 2
            keeper.food.amount = 5                      -- a part of the object itself
            keeper.stock[1].kind = 'corn'
            keeper.stock[2] = Zoo.Food()
            keeper.counts.a = 3
            keeper:onFed(function(n) return n * 2 end)
            return #keeper.stock .. Zoo.Keeper.motto() .. keeper:feed(4) .. tostring(keeper)
        end, static = true},
        {'keep', function(keeper) kept = keeper end, static = true},
        {'use', function() return kept.fed end, static = true})");
    EXPECT_EQ(run("go", {&keeper}), Any("2feed first4Zoo.Keeper"));
    EXPECT_EQ(keeper.weight, 2);
    EXPECT_EQ(keeper.food.amount, 5);
    EXPECT_EQ(keeper.stock[0].kind, "corn");
    EXPECT_EQ(keeper.stock[1].kind, "hay");
    EXPECT_EQ(keeper.counts.at("a"), 3);
    EXPECT_EQ(keeper.heard, 14);

    auto other = std::make_unique<Keeper>();
    // A Ref notices that its object is gone, so the kept value throws instead of reading freed
    // memory.
    run("keep", {Ref(other.get())});
    other = nullptr;
    EXPECT_THROW(run("use"), ScriptError);
}

TEST_F(ScriptTest, WritesAsTheClientDoes)
{
    // The two size methods become one property that reads with one and writes with the other.
    // addName makes Jar known under a second, nested name.
    members::addProperty<Jar, int32_t>("size", &Jar::size, &Jar::size);
    members::addName("Zoo.Keeper.Jar", typeOf<Jar>());
    load(R"({'go', function(jar)
        jar.hay = jar.hay + 2
        jar.size = 20
        jar.notes[2] = jar.size
        return jar.lunch == nil and Zoo.Keeper.Jar ~= nil
    end, static = true})");
    Jar jar;
    EXPECT_EQ(run("go", {&jar}), Any(true));
    EXPECT_EQ(jar.hay, 2);
    EXPECT_EQ(jar.told, "hay ");
    // Index 2 is one past the single note, so it appends; the value is the capped 9.
    EXPECT_EQ(jar.notes, Any(AnyList{1, 9}));
}

/// As in a table, what a script has read stays what it was when its place gets another value.
TEST_F(ScriptTest, ListsCanBeSorted)
{
    // left is the amounts in order after the code has run; the list starts as 24130. In the case
    // of the copy, s[2] = f stores a copy with 2, f.amount = 9 changes s[1] alone, and once s[1]
    // is a new record, writing 8 to f reaches no place in the list: 52130.
    struct {
        const char *what, *code, *left;
    } cases[] = {
        {"sorted", "table.sort(s, function(a, b) return a.amount < b.amount end)", "01234"},
        {"two are swapped", "k.stock[1], k.stock[2] = k.stock[2], k.stock[1]", "42130"},
        {"one is taken out", "s[5] = table.remove(s, 2)", "21304"},
        {"the last one is", "table.insert(s, 1, table.remove(s))", "02413"},
        {"two of a map are swapped",
         "local p = k.pens p.Text, p.Map = s[1], s[2] p[Kind.Text], p.Map = p.Map, p[Kind.Text] "
         "k.stock = {p.Text, p.Map}",
         "42"},
        {"another list", "k.stock = {s[1], {amount = 8}, s[4]} s[1].amount = 9", "283"},
        {"a part of what is replaced",
         "j.notes[1] = {food = s[1]} local f = j.notes[1].food "
         "for i = 1, 1e5 do local garbage = {} end j.notes[1] = {} k.stock = {f}",
         "2"},
        {"who has read one finds it after sorting",
         "local f = s[2] table.sort(s, function(a, b) return a.amount < b.amount end) f.amount = 9",
         "01239"},
        {"after swapping", "local f = s[1] s[1], s[2] = s[2], s[1] f.amount = 9", "49130"},
        {"behind a new one", "local f = s[3] table.insert(s, 1, {amount = 8}) f.amount = 9",
         "824930"},
        {"after moving", "local f = table.remove(s, 3) table.insert(s, 1, f) f.amount = 9",
         "92430"},
        {"but not its copy",
         "local f = s[1] s[2] = f f.amount = 9 s[1] = {amount = 5} f.amount = 8", "52130"},
        {"nor a copy from before a method changed it",
         "local f = s[1] s[2] = f f:eat() s[1] = {amount = 5} s[4] = f", "52110"},
        {"the same again", "local f = s[1] s[1] = f f.amount = 7", "74130"},
        {"nothing that fits", "local f = s[1] pcall(function() s[1] = 5 end) f.amount = 7",
         "74130"},
    };
    // The map case uses keys of Kind, by name as p.Text and by value as p[Kind.Text]; both mean
    // the same entry.
    registerTypes({&typeOf<Kind>()});
    for (auto& [what, code, left] : cases) {
        domain = makeLuaDomain();
        // i * 7 % 5 gives 2, 4, 1, 3, 0: five different amounts out of order, so each record can
        // be told apart in the result.
        load(filled("{'go', function(k, j) local s = k.stock "
                    "for i = 1, 5 do s[i] = {amount = i * 7 % 5} end {0} "
                    "local left = '' for _, food in ipairs(k.stock) do left = left .. food.amount "
                    "end return left end, static = true}",
                    code));
        Keeper fresh;
        Jar jar;
        EXPECT_EQ(run("go", {&fresh, &jar}).text(), left) << what;
    }
}

TEST_F(ScriptTest, AComponentHearsWhatChangesInsideOfItsMembers)
{
    // refuse empties the list from within the report of a change to one of its items. Its check
    // for an empty list keeps it from writing again should the new list be reported in turn.
    load("{'go', function(bell) bell.bribes[1].amount = 5 end, static = true}, "
         "{'refuse', function(bell) if #bell.bribes > 0 then bell.bribes = {} end end, "
         "static = true}");
    auto& bell = SceneObject::create("tower").add<Bell>();
    run("go", {&bell});
    EXPECT_EQ(bell.object().name(), "bribes");

    hotfix::find("Zoo.Bell", "__Hotfix_onFieldChanged")->fill([&](std::span<Any> args) {
        return run("refuse", {args[0]});
    });
    run("go", {&bell});
    EXPECT_TRUE(bell.bribes.empty());
}

TEST_F(ScriptTest, ARecordThatIsHandedOverMayChange)
{
    load(
        R"({'take', function(keeper, sack) return keeper:take(sack) + sack.left end, static = true},
            {'fill', function(keeper, sack) sack.left = 7 return 0 end, static = true})");
    // The method lowers left to 4 and returns it, and the script then reads the same 4: 8
    // together. With a copy it would be 4 + 5.
    Any given[] = {&keeper, Sack(5)};
    EXPECT_EQ(run("take", {given[0], given[1]}), Any(8));
    auto slot = hotfix::find("Zoo.Keeper", "__Hotfix_take");
    slot->fill([&](std::span<Any> args) {
        return domain->invoke(*domain->find("hot.T")->method("fill"), {}, args);
    });
    Sack sack(5);
    keeper.take(sack);
    EXPECT_EQ(sack.left, 7);
}

TEST_F(ScriptTest, SeesAClassThatStandsForATextAsOne)
{
    load(R"({'title', function(k) return k.title .. k.title_lang .. k.title_shown end,
             static = true},
            {'other', function(k) return k.title_other end, static = true})");
    EXPECT_EQ(run("title", {&keeper}), Any("keeper饲养员keeper"));
    EXPECT_THROW(run("other", {&keeper}), ScriptError);
}

TEST_F(ScriptTest, KeepsNativeExceptionsAndScriptValues)
{
    load(R"(
        {'fail', function(keeper) keeper:fail() end, static = true},
        {'catch', function(keeper) return tostring(select(2, pcall(keeper.fail, keeper))) end,
         static = true},
        {'bad', function(keeper) keeper.fed = 'many' end, static = true},
        {'same', function(value) return value end, static = true},
        {'values', function() return {1, 2.5, 'a', {x = true}} end, static = true})");
    EXPECT_THROW(run("fail", {&keeper}), std::out_of_range);
    EXPECT_EQ(run("catch", {&keeper}), Any("no more hay"));
    EXPECT_THROW(run("bad", {&keeper}), BadValue);
    // A value keeps its type on the way through Lua: 5 stays a small integer, 1 << 40 needs 64
    // bits, 2.5 is a fraction.
    for (Any value : {Any(5), Any(int64_t{1} << 40), Any(2.5), Any("中"), Any(true), Any(Food())})
        EXPECT_EQ(run("same", {value}).type().name, value.type().name);
    // A table with items 1 to n comes back as a list, one with named keys as a map.
    AnyList list = run("values").to<AnyList>();
    ASSERT_EQ(list.size(), 4u);
    EXPECT_EQ(list[1], Any(2.5));
    EXPECT_EQ(list[3].to<AnyMap>().at("x"), Any(true));
}

TEST_F(ScriptTest, MakesObjectsWithFieldsBasesAndParents)
{
    // Child names its base, and twice is declared there alone, so the calls below go through
    // inheritance. Constructors are told apart by the parent's type: the empty name is for none,
    // Zoo.Keeper for one made from a keeper.
    ASSERT_TRUE(domain->load(bytesOf(R"(return {
        {name = 'hot.Base', fields = {{'n', 'int'}, {'all', 'int', static = true}},
         attributes = {{'qel.ReplaceType', 'Zoo.Keeper', 3}},
         methods = {{'twice', function(self) return self.n * 2 end}}},
        {name = 'hot.Child', base = 'hot.Base', fields = {{'text', 'string'}},
         constructors = {{'', function(self) self.n = 1 end},
                         {'Zoo.Keeper', function(self, keeper) self.n = keeper.fed end}}},
    })")));
    EXPECT_EQ(domain->types().size(), 2u);
    auto& base = *domain->types()[0];
    auto& child = *domain->types()[1];
    EXPECT_EQ(base.attribute("qel.ReplaceType")->arguments[1], Any(3));
    Any plain = domain->construct(child);
    // n is 1 from the constructor without a parent; with the keeper below it is fed, 21, doubled
    // to 42.
    EXPECT_EQ(domain->invoke(*child.method("twice"), plain, {}), Any(2));
    keeper.fed = 21;
    Any parent = &keeper;
    Any made = domain->construct(child, &parent);
    EXPECT_EQ(domain->invoke(*child.method("twice"), made, {}), Any(42));
    EXPECT_EQ(domain->get(*child.field("text"), child, made), Any(""));
    domain->set(*child.field("n"), child, made, 5);
    EXPECT_EQ(domain->get(*child.field("n"), child, made), Any(5));
    domain->set(*base.field("all"), base, {}, &keeper); // a native object in a static field
    EXPECT_EQ(domain->get(*base.field("all"), base, {}).as<Keeper>(), &keeper);
    domain = nullptr; // `made` outlives it
}

TEST_F(ScriptTest, RunsCoroutinesAsRoutines)
{
    load(R"({'go', function(keeper) return coroutine.create(function()
                keeper.fed = 1; coroutine.yield(); keeper.fed = 2; coroutine.yield(0.5)
                keeper.fed = 3 end) end, static = true})");
    auto routine = run("go", {&keeper}).to<Shared<Routine>>();
    ASSERT_TRUE(routine);
    std::string steps;
    // Time moves 0.3 after a step. The second step sets 2 and waits 0.5, which is not over at the
    // third step, 0.3 later, but is at the fourth, 0.6 later: 1, 2, 2, 3.
    for (bool goesOn = true; goesOn; Clock::advance(0.3)) {
        goesOn = routine->step();
        steps += std::to_string(keeper.fed);
    }
    EXPECT_EQ(steps, "1223");
}

TEST_F(ScriptTest, CallsWhateverCanBeReplaced)
{
    HorseStall horse("Max");
    // Handed over as a Stall, which describes nothing; the script still has to find name and the
    // overridden animal of the real class.
    Stall& stall = horse;
    struct {
        const char *what, *code;
        Any answer;
    } cases[] = {
        {"an overload by the kind of its argument", "s:clean(2) .. s:clean('broom')",
         "times 2with broom"},
        {"an overload by the number, with a record", "s:clean('', {kind = 'corn'})", "for corn"},
        {"a virtual method", "s:animal()", "horse"},
        {"the same, read like data", "s.animal", "horse"},
        {"data, called like a method", "s:name()", "Max"},
        {"what a method leaves in an argument", "select(2, s:tryFind(1))", "Bo"},
        {"a callback",
         "(function() local n = 0 s:each(function(food, stall) n = n + food.amount return "
         "food.amount < 3 and stall == s end) return n end)()",
         6},
        {"a property", "(function() s.hay_level = 99 return s.hay_level end)()", 10.0},
        {"a static method", "Zoo.Stall.price(2)", 200},
        {"a static member",
         "(function() Zoo.HorseStall.built = 4 return Zoo.HorseStall.built end)()", 4},
        {"a constructor", "Zoo.HorseStall('Ida').name", "Ida"},
        {"a record by its fields", "Zoo.Food({amount = 3}).amount", 3},
        {"the value of an enumeration", "Kind.Text", int32_t(Kind::Text)},
    };
    registerTypes({&typeOf<Kind>()});
    for (auto& [what, code, answer] : cases) {
        domain = makeLuaDomain();
        load(filled("{'go', function(s) return {0} end, static = true}", code));
        EXPECT_EQ(run("go", {&stall}), answer) << what;
    }
    // From the callback case: amounts 1 and 2 answered true and 3 ended the loop, which also makes
    // its sum 6.
    EXPECT_EQ(horse.visits, 2);
}

TEST_F(ScriptTest, TellsTheLineOfAMistakeAndGoesOn)
{
    auto horse = std::make_unique<HorseStall>("Max");
    struct {
        const char *what, *code;
    } cases[] = {{"no such method", "s:sing()"},
                 {"no overload for it", "s:clean({}, {}, {})"},
                 {"a wrong argument", "s:setHayLevel('much')"},
                 {"too few arguments", "s:setHayLevel()"},
                 {"an assignment that can't be made", "s.name = {}"},
                 {"a member that isn't there", "s.nmae = 'Ida'"},
                 {"a call of nothing", "shwo(s)"},
                 {"a call of a number", "s.hay_level(1)"},
                 {"an object that is gone", "s.name"}};
    for (auto& [what, code] : cases) {
        Any object = horse.get();
        load(filled("{'keep', function(s) kept = s end, static = true}, "
                    "{'go', function() local s = kept\n\n local x {0} end, static = true}",
                    std::string_view(code).find('=') == std::string_view::npos
                        ? std::string("= ") + code
                        : std::string("; ") + code));
        run("keep", {object});
        // Has to be the last case, since the object is gone from here on.
        if (std::string_view(what).ends_with("gone"))
            horse = nullptr;
        std::string text;
        // The place may be told in the log or in the exception, so both are gathered into text.
        auto ear = console::listen([&](const console::Entry& entry) { text += entry.text; });
        try {
            run("go");
            ADD_FAILURE() << what;
        } catch (const std::exception& error) {
            text += error.what();
        }
        EXPECT_NE(text.find("hot:3:"), text.npos) << what << ": " << text;
        domain = makeLuaDomain();
    }
}

TEST_F(ScriptTest, RefusesWhatCouldHarmTheClient)
{
    // stubborn catches the error that ends its inner loop and starts again, so one catchable error
    // is not enough. text asks for 2^40 bytes at once, deep for endless stack; last loops in a
    // finalizer, which can run after its function has returned, and twice calls a finalizer by
    // hand.
    load(R"(
        {'loop', function() while true do end end, static = true},
        {'stubborn', function() while true do pcall(function() while true do end end) end end,
         static = true},
        {'hog', function() local t = {} for i = 1, 1e9 do t[i] = {i} end end, static = true},
        {'text', function() return string.rep('x', 1 << 40) end, static = true},
        {'deep', function() local function f() return 1 + f() end return f() end, static = true},
        {'system', function() return os.execute('true') end, static = true},
        {'file', function() return io.open('/etc/passwd') end, static = true},
        {'last', function() setmetatable({}, {__gc = function() while true do end end}) end,
         static = true},
        {'twice', function() local v = Zoo.Food() getmetatable(v).__gc(v) end, static = true},
        {'good', function() local n = {0} for i = 1, 1e6 do n[1] = n[1] + 1 end return n[1] end,
         static = true},
        {'miser', function() kept = {} for i = 1, 1e9 do kept[i] = {i} end end, static = true},
        {'take', function(text) end, static = true})");
    for (auto name :
         {"loop", "stubborn", "hog", "text", "deep", "system", "file", "last", "twice"}) {
        EXPECT_THROW(run(name), ScriptError) << name;
        // The same domain must still work after each of them. The million rounds also mean that a
        // limit on steps has to leave room for that many.
        EXPECT_EQ(run("good"), Any(1'000'000)) << name;
    }
    // Comes last because kept is a global: what it holds is not let go with the error. The next
    // call brings 100 MiB more, which must fail as a ScriptError too.
    EXPECT_THROW(run("miser"), ScriptError);
    EXPECT_THROW(run("take", {std::string(100 << 20, 'x')}), ScriptError);
}

TEST_F(ScriptTest, LoadsOnlySourceTextOfTypes)
{
    expectError("the hot-fix script is refused");
    // The first text starts like a precompiled Lua chunk. The others are no list of classes, don't
    // parse, lack a name or a function, inherit from themselves, misspell a key, or fail or loop
    // while they are run or read. load answers false to these and doesn't throw.
    for (std::string_view text :
         {"\x1bLua", "return 5", "x = = 1", "return {{}}", "return {5}", "error('no')",
          "while true do end", "return {{name='a', base='a'}}",
          "return {{name='a', methods={{'f'}}}}", "return {{name='a', atributes={}}}",
          "return {setmetatable({}, {__index = function() while true do end end})}"})
        EXPECT_FALSE(makeLuaDomain()->load(bytesOf(text))) << text;
}

/// Each case answers true.
TEST_F(ScriptTest, WritesWhatItHasReadAndTablesWouldTake)
{
    // Where a value does not fit, nothing may be left half done: in {amount = 7, kind = {}} the
    // amount alone would fit, yet food keeps its 1. Nor may a refused entry leave an empty one
    // behind in counts.
    struct {
        const char *what, *code;
    } cases[] = {
        {"a part that may be missing", "k.spare.amount = 9 return k.spare.amount == 9"},
        {"no part", "k.spare = nil return k.spare == nil"},
        {"a new part", "k.spare = {kind = 'oats'} return k.spare.kind == 'oats'"},
        {"a number that may be missing", "k.age = 5 return k.age == 5"},
        {"a number for a text", "k.food.kind = 5 return k.food.kind == '5'"},
        {"nil for false", "k.rests = nil return k.rests == false"},
        {"a record for a shared one", "k.lunch = Zoo.Food{amount = 4} return k.lunch.amount == 4"},
        {"nothing of a table that does not fit",
         "pcall(function() k.food = {amount = 7, kind = {}} end) return k.food.amount == 1"},
        {"no item that does not fit", "pcall(function() k.stock[2] = 5 end) return #k.stock == 1"},
        {"no entry that does not fit",
         "pcall(function() k.counts.a = {} end) return k.counts.a == nil and #k.counts == 0"},
        {"the end of a list", "k.stock[2] = {} table.remove(k.stock, 1) return #k.stock == 1"},
        {"the end of an entry", "k.counts.a = 1 k.counts.a = nil return #k.counts == 0"},
        {"an object as a key", "local t = {[k] = 1} return t[j.keeper] == 1"},
    };
    for (auto& [what, code] : cases) {
        domain = makeLuaDomain();
        load(filled("{'go', function(k, j) {0} end, static = true}", code));
        Keeper fresh;
        Jar jar;
        // The same object as k, reached by another way; as table keys both must be equal, or
        // t[j.keeper] would find nothing.
        jar.keeper = &fresh;
        EXPECT_EQ(run("go", {&fresh, &jar}), Any(true)) << what;
    }
}

TEST_F(ScriptTest, SpeaksOfValuesAsScriptsDo)
{
    struct {
        const char *code, *text;
    } cases[] = {
        {"k.weight = 'heavy'", "weight takes number, not text"},
        {"k.food = 5", "food takes Food, not number"},
        {"k.stock = {1}", "stock takes list of Food, not table"},
        {"k.counts = k", "counts takes table of number, not Keeper"},
        {"k:feed({})", "feed takes number, not table"},
        {"k.feed(5)", "feed is called on number"},
        {"Zoo.Bell()", "is made as a part of an object"},
    };
    registerTypes({&typeOf<Bell>()});
    for (auto& [code, text] : cases) {
        domain = makeLuaDomain();
        load(filled("{'go', function(k) {0} end, static = true}", code));
        try {
            run("go", {&keeper});
            ADD_FAILURE() << code;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(text), std::string::npos) << error.what();
        }
    }
}

TEST_F(ScriptTest, FindsPatternsInTexts)
{
    // answer holds the results joined by blanks, with a nil written out. An empty match counts
    // too: gsub('', '-') finds one before each of 3 letters and one at the end, so 4. In
    // find('a-', 2) the shortest match is empty, so it ends at 1, before its start at 2.
    struct {
        const char *code, *answer;
    } cases[] = {
        {"('key = value'):match('^(%w+)%s*=%s*(%w+)$')", "key value"},
        {"('THE (quick) fox'):find('%((%a+)%)')", "5 11 quick"},
        {"('a.b'):find('.', 1, true)", "2 2"},
        {"('a,b,,c'):gsub(',', ';')", "a;b;;c 3"},
        {"('hello world'):gsub('o', {o = '0'}, 1)", "hell0 world 1"},
        {"('abc'):gsub('%w', '%0%0')", "aabbcc 3"},
        {"('abc'):gsub('', '-')", "-a-b-c- 4"},
        {"('x = 1'):gsub('%d', function(d) return d + 1 end)", "x = 2 1"},
        {"('f(a(b)c)d'):match('%b()')", "(a(b)c)"},
        {"('THE (quick) fox'):gsub('%f[%a]%a+', 'w')", "w (w) w 3"},
        {"('[[x]]'):match('^%[(=*)%[(.-)%]%1%]$')", " x"},
        {"('a-b_c'):match('[%w_-]+')", "a-b_c"},
        {"('x^]'):match('[]^]+')", "^]"},
        {"('abcabc'):match('()c(.-)()c')", "3 ab 6"},
        {"('aaa'):find('a-', 2)", "2 1"},
        {"('  trim '):match('^%s*(.-)%s*$')", "trim"},
        {"('abc'):find('b', -1)", "nil"},
        {"('colour'):match('colou?r')", "colour"},
        {"(function() local t = '' for k, v in ('a=1, b=2'):gmatch('(%w+)=(%w+)') do "
         "t = t .. k .. v end return t end)()",
         "a1b2"},
        {"pcall(string.match, 'a', '[a')", "false malformed pattern (missing ']')"},
        {"pcall(string.match, 'a', '(a')", "false unfinished capture"},
        {"pcall(string.gsub, 'a', 'a', '%2')", "false invalid capture index %2"},
    };
    for (auto& [code, answer] : cases) {
        domain = makeLuaDomain();
        // table.pack counts nils in n as well, and tostring makes them text, since table.concat
        // takes no nil.
        load(filled("{'go', function() local all = table.pack({0}) for i = 1, all.n do "
                    "all[i] = tostring(all[i]) end return table.concat(all, ' ') end, "
                    "static = true}",
                    code));
        std::string text = run("go").text();
        EXPECT_TRUE(text.starts_with(answer)) << code << ": " << text;
    }
}

TEST_F(ScriptTest, EndsWhatCountsNoSteps)
{
    // These spend much of their time inside library or native calls, where a count of Lua
    // instructions barely moves. Backtracking tries the ways to split 40 letters among 20
    // patterns; t is made of 61 tables, but each outer one holds the next twice, so walking it as
    // a tree means 2^60 leaves.
    for (std::string code :
         {"(('a'):rep(40)):match(('a-'):rep(20) .. 'b')", "(''):rep(1 << 60)",
          "table.move({}, 1, 1 << 60, 2)",
          "table.insert(setmetatable({}, {__len = function() return 1 << 60 end}), 1, 1)",
          "table.concat(setmetatable({}, {__index = tostring}), '', 1, 1 << 60)",
          "(function() local t = {1} for i = 1, 60 do t = {t, t} end k:greet(t) end)()",
          "(function() while true do pcall(k.greet, k, ('x'):rep(1000000)) end end)()",
          "(function() local function more(n) for i = 1, n > 0 and 900 or 0 do "
          "pcall(coroutine.wrap(more), n - 1) end end more(4) more(4) end)()"}) {
        domain = makeLuaDomain();
        load("{'go', function(k) local x = " + code + " end, static = true}");
        EXPECT_THROW(run("go", {&keeper}), std::exception) << code;
    }
}

TEST_F(ScriptTest, LetsGoOfWhatALoopHasOnlyLookedAt)
{
    // Reads the ledger 100,000 times in one call. If a copy from each read stayed until the call
    // ends, the peak would reach that number; staying below 20,000 means that they are released on
    // the way.
    load(
        "{'go', function(k) for i = 1, 1e5 do local seen = k.ledger.pages end end, static = true}");
    run("go", {&keeper});
    EXPECT_LT(Ledger::most, 20'000);
}

TEST_F(ScriptTest, StopsScriptsThatHoldUpEveryFrame)
{
    int stops = 0;
    domain = makeLuaDomain([&] { ++stops; });
    load("{'loop', function() while true do end end, static = true}, "
         "{'good', function() return 1 end, static = true}");
    // Nine stopped loops leave the domain at work, and good runs in between don't start the count
    // anew: the tenth ends it. The function given to makeLuaDomain must then have been called
    // once.
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(run("good"), Any(1));
        EXPECT_THROW(run("loop"), ScriptError);
    }
    EXPECT_EQ(stops, 1);
    EXPECT_THROW(run("good"), ScriptError);
}

TEST_F(ScriptTest, TrustsNoTableThatNamesItsOwnType)
{
    // __type is set by the script itself, to a real Keeper. The table still has to arrive as a
    // plain map.
    load(
        R"({'go', function(k) return setmetatable({kind = 'x'}, {__type = k}) end, static = true})");
    EXPECT_EQ(run("go", {&keeper}).to<AnyMap>().at("kind"), Any("x"));
}

TEST_F(ScriptTest, AComponentNeedsItsObject)
{
    registerTypes({&typeOf<Bell>()});
    load("{'made', function(bell) bell:ring() end, static = true}");
    // The hook runs inside Bell's constructor, where ring finds no object and the error is logged.
    // The ring() at the end comes after add has returned, when there is one.
    hotfix::find("Zoo.Bell", "_c__Hotfix_ctor")->fill([&](std::span<Any> args) {
        return domain->invoke(*domain->find("hot.T")->method("made"), {}, args);
    });
    expectError("the Bell has no object yet");
    SceneObject::create("tower").add<Bell>().ring();
}

TEST_F(ScriptTest, LogsWhatFailsInEveryFrameOnce)
{
    load("{'bad', function() error('again') end, static = true}");
    int lines = 0;
    auto ear = console::listen([&](auto&) { ++lines; });
    expectError("again");
    // guarded keeps the exception from leaving the loop; five failures with one text give a single
    // line.
    for (int frame = 0; frame < 5; ++frame)
        guarded([&] { run("bad"); });
    EXPECT_EQ(lines, 1);
}
