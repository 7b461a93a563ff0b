/*
 * Pins down how Any stores, compares and converts values, and how described types open their
 * fields, methods and enum names to callers that know only text. The small types at the top are
 * the samples: a class family for pointers and bases, a record for plain values and an enum with
 * gaps. Conversion comes in three strengths: to wants the exact kind and throws BadValue
 * otherwise, number converts between numeric kinds and from text, and adapt takes loosely typed
 * input and answers with a bool.
 */
#include "engine/reflection/any.h"

#include <gtest/gtest.h>

namespace {

// The names lose a trailing underscore, so None_ reads "None". The values are negative and have a
// gap, so a name cannot be found by counting from 0.
enum class Shade : int8_t { None_ = -1, Red, Green = 5 };

struct Animal : Referable {
    virtual ~Animal() = default;
    virtual std::string sound() const { return "?"; }
    int32_t legs = 4;
    REFLECT(Animal, legs, sound)
};

struct Dog : Animal {
    std::string sound() const override { return "woof"; }
    int32_t fetch(int32_t times, std::string& log)
    {
        log += "fetched";
        return times * 2;
    }
    static int32_t count(int32_t a) { return a + 1; }
    // A static member is listed among the fields and is read without an object.
    inline static int32_t alive = 3;
    // A C++ keyword cannot name a member, hence the underscore; by name it is found as "template".
    std::string template_ = "t";
    Shade color = Shade::Red;
    REFLECT_DERIVED(Dog, Animal, template_, color, fetch, count, alive)
};

struct Puppy : Dog {}; // undescribed: still a Dog to everybody

struct Record {
    int32_t a = 1;
    std::vector<int32_t> list;
    Shared<Record> next;
    bool operator==(const Record&) const = default;
    REFLECT(Record, a, list, next)
};

} // namespace

TEST(Any, KeepsWhatTheWireTellsApart)
{
    EXPECT_NE(Any(5), Any(int64_t{5}));
    EXPECT_NE(Any(1.0f), Any(1.0));
    EXPECT_NE(Any(""), Any());
    EXPECT_NE(Any(Bytes{1}), Any(std::vector<int32_t>{1}));
    EXPECT_NE(Any(Array<int32_t>{1}), Any(std::vector<int32_t>{1}));
    EXPECT_EQ(Any("中文"), Any(std::string("中文")));
    EXPECT_EQ(Any(Shade::Green).kind(), Kind::Enum);
    // An empty shared pointer is kept as None, without a trace of its type.
    EXPECT_EQ(Any(Shared<Record>()).kind(), Kind::None);
    AnyMap map;
    map[1] = "one";
    map["1"] = 2.5;
    EXPECT_EQ(map.at(Any(1)), Any("one"));
    // The width of a number is part of the key, so an int64_t 1 does not find the int32_t 1.
    EXPECT_EQ(map.find(Any(int64_t{1})), map.end());
}

TEST(Any, ConvertsByTheRulesOfSubscribers)
{
    EXPECT_EQ(Any(5).to<int32_t>(), 5);
    // Even a widening that loses nothing is refused here; number is the way to ask for it.
    EXPECT_THROW(Any(5).to<int64_t>(), BadValue);
    EXPECT_THROW(Any().to<int32_t>(), BadValue);
    EXPECT_THROW(Any().to<Record>(), BadValue);
    EXPECT_THROW(Any("5").to<int32_t>(), BadValue);
    // None turns into whatever has an empty state, such as a text, list, pointer or function, but
    // not into a number or a Record, as the throws above show.
    EXPECT_EQ(Any().to<std::string>(), "");
    EXPECT_EQ(Any().to<std::vector<int32_t>>().size(), 0u);
    EXPECT_EQ(Any().to<Shared<Record>>(), nullptr);
    EXPECT_FALSE(Any().to<std::function<void()>>());
    EXPECT_EQ(Any(5).number<int64_t>(), 5);
    // 3e10 lies beyond INT32_MAX, 2147483647, and stops at that limit instead of wrapping around.
    EXPECT_EQ(Any(3e10).number<int32_t>(), INT32_MAX);
    EXPECT_EQ(Any(Shade::None_).number<int32_t>(), -1);
    EXPECT_EQ(Any("12.5").number<float>(), 12.5f);
}

TEST(Any, SeesObjectsBehindEveryPointerAndAsTheirBases)
{
    // Puppy has no description of its own, so each lookup has to settle for Dog, its nearest
    // described base.
    auto dog = std::make_shared<Puppy>();
    Shared<Animal> animal = dog;
    EXPECT_EQ(Any(dog).to<Shared<Animal>>(), animal);
    EXPECT_EQ(Any(animal).to<Shared<Dog>>(), dog); // downwards, by its real class
    EXPECT_EQ(Any(Ref<Animal>(dog.get())).to<Dog*>(), dog.get());
    EXPECT_EQ(Any(dog.get()).to<Ref<Animal>>()->sound(), "woof");
    EXPECT_EQ(Any(Record{7, {}, {}}).as<Record>()->a, 7);
    // as answers a wrong type with null, where to throws.
    EXPECT_EQ(Any(Record{}).as<Dog>(), nullptr);
    EXPECT_THROW(Any(std::make_shared<Animal>()).to<Dog*>(), BadValue);
}

TEST(Type, ReachesFieldsAndMethodsByName)
{
    Dog dog;
    const Type& type = typeOf<Dog>();
    EXPECT_EQ(type.name, "Dog");
    EXPECT_EQ(&dynamicTypeOf<Animal>(dog), &type);
    EXPECT_EQ(type.field("template")->get(&dog), Any("t"));
    type.field("legs")->set(&dog, 3);
    EXPECT_EQ(dog.legs, 3);
    EXPECT_THROW(type.field("legs")->set(&dog, "3"), BadValue);
    EXPECT_EQ(type.field("alive")->get(nullptr), Any(3));
    EXPECT_EQ(type.field("wings"), nullptr);

    // This has to be a variable, since fetch writes its log back into args[1]. The result is 21 *
    // 2 = 42.
    std::vector<Any> args{21, "log: "};
    EXPECT_EQ(type.method("fetch")->call(&dog, args), Any(42));
    EXPECT_EQ(args[1], Any("log: fetched")); // a reference parameter writes back
    EXPECT_EQ(type.method("sound")->call(static_cast<Animal*>(&dog), {}), Any("woof"));
    // count takes one argument and the list still holds two: the one too many is ignored, and 21 +
    // 1 = 22. Too few arguments throw, as the next check shows.
    EXPECT_EQ(type.method("count")->call(nullptr, args), Any(22));
    EXPECT_THROW(type.method("fetch")->call(&dog, {}), BadValue);

    std::string names;
    type.eachField([&](const Field& field) { names += std::string(field.name) + " "; });
    // Fields of the base come first, then the own ones in the order of their description; methods
    // are left out.
    EXPECT_EQ(names, "legs template color alive ");
}

TEST(Type, AdaptsWhatFilesAndScriptsHand)
{
    Dog dog;
    EXPECT_TRUE(adapt(typeOf<Shade>(), &dog.color, "Green"));
    EXPECT_EQ(dog.color, Shade::Green);
    EXPECT_TRUE(adapt(typeOf<Shade>(), &dog.color, int64_t{-1}));
    EXPECT_EQ(dog.color, Shade::None_);
    EXPECT_FALSE(adapt(typeOf<Shade>(), &dog.color, "Blue"));
    std::vector<int32_t> list;
    // An int64_t, a double and an int32_t all become int32_t here, which to would refuse.
    EXPECT_TRUE(adapt(typeOf<std::vector<int32_t>>(), &list, AnyList{int64_t{1}, 2.0, 3}));
    EXPECT_EQ(list, (std::vector<int32_t>{1, 2, 3}));
    OrderedMap<std::string, float> map;
    EXPECT_TRUE(adapt(typeOf<OrderedMap<std::string, float>>(), &map, AnyMap{{"a", 1}}));
    EXPECT_EQ(map.at("a"), 1.0f);
}

TEST(Enum, NamesItsValues)
{
    EXPECT_EQ(toText(Shade::None_), "None");
    EXPECT_EQ(toText(Shade::Green), "Green");
    // A value without a name is written as its number.
    EXPECT_EQ(toText(Shade(3)), "3");
    EXPECT_EQ(fromText<Shade>("Red"), Shade::Red);
    EXPECT_EQ(fromText<Shade>("red"), std::nullopt);
}

TEST(Any, AValueMayChangeItsPlaceWhileItEnds)
{
    Any place;
    // The deleter runs when 5 replaces the pointer, and writes to the same place. Its text
    // survives only if 5 is already stored when the old value ends; the other order would write 5
    // over it.
    place = Shared<int32_t>(new int32_t(1), [&place](int32_t* number) {
        delete number;
        place = "last words";
    });
    place = 5;
    EXPECT_EQ(place.text(), "last words");
}
