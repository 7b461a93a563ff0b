/*
 * Puts the client through three kinds of strain from scripts and replaced methods: random calls
 * and writes by a script, replacements that fail or answer nothing, and replacements that only
 * pass on to the original. For the first, the constructor gathers the names of classes and
 * members, `load` brings in the script class `Hot.Author`, and `act` draws a target with arguments
 * and sends them through `attempt`. Script and fixture share numbered places: the script holds the
 * values, `kept_` their classes. Exceptions from the random steps are printed and swallowed, so
 * one failing call does not stop the rest.
 */
#include "battle/battle_test.h"
#include "own_process.h"
#include "seeds.h"

#include "app/hot_source.h"
#include "engine/random.h"
#include "engine/script/members.h"

#include <iostream>
#include <random>

// SEEDS=100-199 tries other scripts than the usual ones, CALLS=5000 longer ones.

using namespace TQ;

namespace {

/// An author who calls and writes whatever has a name, with whatever is at hand. What the client
/// answers stays with the script, which goes on using it.
class RandomScript : public BattleTest, public testing::WithParamInterface<uint32_t> {
protected:
    RandomScript()
    {
        allowError("");
        chance::seed(GetParam());
        // Names come from three sources: methods, slots that can be replaced, and fields. The
        // sources may overlap, which `addMember` settles by keeping a name once per class.
        members::eachMethod([this](std::string_view owner, const Method& method) {
            addMember(owner, method.name, method.isStatic);
        });
        for (auto slot : hotfix::slots())
            addMember(slot->owner(), slot->method().name, slot->isStatic());
        for (auto type : members::types())
            for (auto& field : type->fields)
                addMember(type->name, field.name, field.fixed);
    }
    ~RandomScript() override { qel::hotMgr::ReleaseAll(); }

    // Must run before the first `attempt`, which looks the class up by its name.
    static void load()
    {
        // A text such as "kept 12" stands for the value at place 12, and `Real` swaps it in just
        // before use. An empty place, or one that holds false, leaves the text as it is. `Keep`
        // answers true only if it stored something, so a nil result leaves the old value at its
        // place and the caller gets nil. `Class` follows a dotted name from the globals, part by
        // part.
        HotSource::load(R"({name = "Hot.Author",
            fields = {{"kept", "object", static = true}}, methods = {
            {"Real", function(value)
              local place = type(value) == 'string' and value:match('^kept (%d+)$')
              return place and Hot.Author.kept[tonumber(place)] or value
            end, static = true},
            {"Class", function(name)
              local found = _ENV
              for part in name:gmatch('[^.]+') do found = found[part] end
              return found
            end, static = true},
            {"Keep", function(place, value)
              Hot.Author.kept = Hot.Author.kept or {}
              if value == nil then return end
              Hot.Author.kept[place] = value
              return true
            end, static = true},
            {"Make", function(place, class)
              return Hot.Author.Keep(place, Hot.Author.Class(class)())
            end, static = true},
            {"Write", function(place, object, name, value)
              Hot.Author.Real(object)[name] = Hot.Author.Real(value)
            end, static = true},
            {"Call", function(place, object, name, a, b, c)
              local real = Hot.Author.Real
              object = real(object)
              local member = object[name]
              if type(member) == 'function' then
                member = member(object, real(a), real(b), real(c))
              end
              return Hot.Author.Keep(place, member) and member
            end, static = true},
            {"CallClass", function(place, class, name, a, b, c)
              local real = Hot.Author.Real
              local answer = Hot.Author.Class(class)[name](real(a), real(b), real(c))
              return Hot.Author.Keep(place, answer) and answer
            end, static = true}}})");
    }

    // One random step. The place is drawn first, since the target may be made there and the answer
    // is stored there. A target without members, such as an empty place, makes the step do
    // nothing.
    void act()
    {
        int32_t place = below(kept_.size());
        auto [what, object, names] = target(place);
        if (names.empty())
            return;
        // An object is written to in one of five steps, otherwise its member is called, or just
        // read if it is no function. A class without an object is only called.
        bool isStatic = object.isNone(), writes = !isStatic && below(5) == 0;
        AnyList args{place, isStatic ? Any(what) : object, names[below(names.size())]};
        std::string trail = filled("{0}{1}.{2}", writes ? "write " : "", what, args[2]);
        for (int32_t left = writes ? 1 : below(4); left > 0; --left) {
            args.push_back(value());
            trail += " " + (args.back().isNone() ? "nil" : args.back().text());
        }
        // The script's functions take up to six arguments: place, target, name, a, b, c. Those
        // that were not drawn are filled up with none.
        args.resize(6);
        std::cerr << trail.substr(0, 200) << std::endl; // shown if it is the last
        // `Write` answers nothing, and a failure or a nil comes back as none too. `kept_` then
        // stays as it was, as does the script's value.
        Any answer = attempt(writes ? "Write" : isStatic ? "CallClass" : "Call", args);
        if (!answer.isNone())
            kept_[place] = classOf(answer);
    }

private:
    // `members` refers to a list inside the fixture's maps or to `none_`, so a target must not
    // outlive the fixture.
    struct Target {
        std::string what;
        Any object; // none: the class
        const std::vector<std::string>& members;
    };

    void addMember(std::string_view owner, std::string_view name, bool isStatic)
    {
        // A class is listed when its first name arrives, so it is there once however many members
        // it has, and is drawn no more often for having many. Overloads share one entry.
        auto add = [&](auto& members, auto& classes) {
            auto& all = members[std::string(owner)];
            if (all.empty())
                classes.emplace_back(owner);
            if (!std::ranges::count(all, name))
                all.emplace_back(name);
        };
        add(members_, classes_);
        if (isStatic)
            add(statics_, staticClasses_);
    }
    // From 0 to count - 1. `count` must not be 0, since it is the divisor.
    int32_t below(size_t count) { return int32_t(dice_() % count); }

    static Any attempt(std::string_view method, std::span<Any> args)
    {
        auto type = qel::IL::Help::TryGetTypeByFullName("Hot.Author");
        try {
            return type->domain->invoke(*type->hot->method(method), {}, args);
        } catch (const std::exception& error) {
            std::cerr << "    " << error.what() << std::endl;
            return {};
        }
    }

    Target target(int32_t place)
    {
        // Of ten lots, 0 to 3 take a component of the scene, 4 to 6 something the script has kept,
        // and 9 a class for its static members. Lots 7 and 8 pass all three conditions and make a
        // new object.
        int32_t lot = below(10);
        if (lot < 4) { // one of each class that is there, so that texts and pictures don't prevail
            std::map<std::string_view, Component*> all;
            for (auto part : Scene::current().findAll<Component>(true))
                all.emplace(part->type().name, part);
            if (all.empty())
                return {"", {}, none_};
            auto& [name, part] = *std::next(all.begin(), below(all.size()));
            return {std::string(name), Ref(part), membersOf(part->type().id)};
        }
        if (lot < 7) {
            int32_t other = below(kept_.size());
            return {kept_[other] ? std::string(className(*kept_[other])) : "",
                    filled("kept {0}", other), membersOf(kept_[other])};
        }
        if (lot == 9) {
            auto& name = staticClasses_[below(staticClasses_.size())];
            return {name, {}, statics_[name]};
        }
        // A component is added to a scene object of its own. Anything else is made by the script
        // and lies at `place`, where the answer of the coming call may replace it.
        auto& name = classes_[below(classes_.size())];
        auto type = members::type(name);
        if (type && type->is(typeOf<Component>()))
            return {name, Ref(SceneObject::create("Tried").add(*type)), membersOf(type->id)};
        Any args[] = {place, name};
        if (attempt("Make", args).isNone())
            return {name, {}, none_};
        // The script has stored the object by now, so its class is noted at once. A class without
        // a known type becomes null, which gives no members to try.
        kept_[place] = type ? type->id : nullptr;
        return {name, filled("kept {0}", place), membersOf(kept_[place])};
    }
    /// Null for what is no object.
    static const std::type_info* classOf(const Any& value)
    {
        // A pointer is followed first, so that the class is that of the object and not of the
        // pointer. Where the type can tell, `real` gives the class the object was made as, which
        // may be derived from the declared one.
        const Type* type = &value.type();
        void* address = const_cast<void*>(value.data());
        if (type->pointer) {
            address = type->pointer->get(address);
            type = &type->element();
        }
        return address && type->real ? &type->real(address) : type->id;
    }
    const std::vector<std::string>& membersOf(const std::type_info* type)
    {
        // Draws one list among those of the class and its bases, and the caller then draws a name
        // from it. A base with hundreds of members thus does not crowd out the few of a derived
        // class.
        std::vector<const std::vector<std::string>*> all;
        if (type)
            eachClass(*type, nullptr, [&](const std::type_info& base, void*) {
                if (auto at = members_.find(className(base)); at != members_.end())
                    all.push_back(&at->second);
                return false;
            });
        return all.empty() ? none_ : *all[below(all.size())];
    }
    Any value()
    {
        const Any plain[] = {{},  false, true,      0,          -1,        7,
                             1,   101,   1e12,      0.5,        "",        "1",
                             "x", "ATK", "Monster", "BagPanel", AnyList{}, AnyList{1, "x"}};
        // Four in ten values are references to kept places, which may be empty; the others are
        // plain values, among them nil, a negative number and empty lists.
        int32_t lot = below(10);
        if (lot < 4)
            return filled("kept {0}", below(kept_.size()));
        return plain[below(std::size(plain))];
    }

    std::mt19937 dice_{GetParam()};
    std::map<std::string, std::vector<std::string>, std::less<>> members_, statics_;
    std::vector<std::string> classes_, staticClasses_, none_;
    // Sixty null entries: 60 is no pointer, so the braces give a size here and not an element.
    std::vector<const std::type_info*> kept_{60}; // the classes of what the script has
};

} // namespace

TEST_P(RandomScript, NeverEndsTheClient)
{
    inOwnProcess([this] {
        enter();
        // Odd seeds act during a chapter, even ones on the main screen.
        if (GetParam() % 2)
            chapter();
        load();
        // With the usual 300 calls a frame follows every fourth, 75 in all, so that the client
        // also works with what the calls left behind.
        for (int32_t left = lengthBy("CALLS", 300); left > 0; --left) {
            act();
            if (left % 4 == 0)
                client.frames(1);
        }
    });
}

INSTANTIATE_TEST_SUITE_P(Some, RandomScript, seeds(4));

namespace {

/// Methods that were replaced by an author who never tried it: they fail, answer nothing, or do it
/// twice, now and then.
struct RandomFix : BattleTest, testing::WithParamInterface<uint32_t> {
    RandomFix() { allowError(""); }

    // Slots are drawn with repetition, so fewer than `count` may end up replaced.
    void replaceSome(int32_t count)
    {
        auto slots = hotfix::slots();
        while (count-- > 0) {
            auto slot = slots[dice() % slots.size()];
            std::cerr << slot->owner() << "." << slot->name() << std::endl;
            // The kind is drawn once per replacement. 0 calls the original and answers nothing, 1
            // calls it and throws, 2 calls it once or twice and passes on its answer, 3 throws,
            // half of the time after calling it.
            slot->fill([this, slot, kind = dice() % 4](std::span<Any> args) -> Any {
                if (kind < 2 || dice() % 2)
                    slot->callOriginal(args);
                if (kind % 2)
                    throw std::runtime_error("an author's mistake");
                return kind ? slot->callOriginal(args) : Any();
            });
        }
    }
    // Also catches what the steps of the fixture throw when they can't be done, so a login spoilt
    // by a replacement does not keep the later steps from being tried.
    void attempt(const std::function<void()>& step)
    {
        try {
            step();
        } catch (const std::exception& error) {
            std::cerr << "    " << error.what() << std::endl;
        }
    }

    std::mt19937 dice{GetParam()};
};

} // namespace

TEST_P(RandomFix, NeverEndsTheClient)
{
    inOwnProcess([this] {
        // Odd seeds replace six methods before the login, so that the start meets them too; even
        // seeds replace twenty once it is over.
        bool isEarly = GetParam() % 2;
        if (isEarly)
            replaceSome(6);
        attempt([this] { enter(); });
        if (!isEarly)
            replaceSome(20);
        for (int32_t i = 0; i < 20; ++i)
            attempt([this] {
                auto names = panelNames();
                auto name = names[dice() % names.size()];
                std::cerr << name << std::endl;
                TQ::UI::UISystem::instance->ShowPanel(name);
                client.frames(20);
                TQ::UI::UISystem::instance->HidePanel(name);
                client.frames(10);
            });
        attempt([this] {
            TQ::BattleMgr::instance->BeginCapter(1);
            // The result is not looked at: the frames below run whether or not a player has
            // appeared.
            client.until([] { return bool(TQ::LocalPlayer::instance); }, 2);
            client.frames(200);
            TQ::BattleMgr::instance->Release();
            client.frames(20);
        });
        attempt([this] {
            client.game.hangUp();
            client.until([] { return !App::my->socket->isReconnecting(); }, 2);
            client.frames(100);
        });
        attempt([this] { client.quit(); });
    });
}

INSTANTIATE_TEST_SUITE_P(Some, RandomFix, seeds(4));

/// Arguments and results travel through the script's side and back: with SAME_METHODS=1 through a
/// script itself.
TEST_F(BattleTest, MethodsThatAreReplacedByThemselvesDoAsBefore)
{
    allowError(""); // panels miss their arguments
    inOwnProcess([this] {
        enter();
        // A slot that is already filled keeps what it has.
        for (auto slot : hotfix::slots())
            if (!slot->isFilled())
                slot->fill([slot](std::span<Any> args) { return slot->callOriginal(args); });
        chapter(1);
        playFor(5);
        TQ::BattleMgr::instance->current->EndBattle();
        client.game.hangUp();
        // The loss is awaited before the return. Otherwise the old connection, not yet noticed as
        // lost, would pass for the new one.
        for (bool isLost : {true, false})
            EXPECT_TRUE(client.until(
                [&] { return pass(frame), App::my->socket->isReconnecting() == isLost; }));
        for (auto name : panelNames()) {
            // Not by `open`, which would throw for a panel that does not stay on the screen.
            TQ::UI::UISystem::instance->ShowPanel(name);
            client.frames(10);
            TQ::UI::UISystem::instance->HidePanel(name);
            client.frames(5);
        }
        client.quit();
    });
}
