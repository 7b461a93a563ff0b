/*
 * Checks how texts become enum values and how members are reached through their names at run time.
 * The types in ByName exist for this: their REFLECT lists supply the names, among them a private
 * static field, an inherited field and a method that throws. Lookups that are expected to log are
 * announced first, so the ones without an announcement also prove that they stay silent.
 */
#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"
#include "foundation/values/static_ref.h"
#include "foundation/values/str2enum.h"
#include "log_guard.h"

#include <gtest/gtest.h>

namespace ByName {

// The values are single bits, so a list of names can be combined: fire, water and Ice give 1 + 2 +
// 4 = 7.
enum class Element : int32_t { None, Fire, Water, Ice = 4 };

struct Base {
    int32_t own = 3;
    REFLECT(Base, own, hidden)

private:
    static inline int32_t hidden = 7;
};

struct Table : Base {
    static inline int loads = 0;
    static void OnReload() { ++loads; }
    static void OnAllLoadEnd() { throw std::runtime_error("a broken table"); }
    int32_t doubled() { return own * 2; }
    REFLECT_DERIVED(Table, Base, OnReload, OnAllLoadEnd, doubled)
};

// Puts the arguments into the text in reverse order, which shows that each reached its own
// parameter: (2, "b") gives "b2".
struct Place {
    Place(int32_t row, const std::string& name) : text(filled("{0}{1}", name, row))
    {
        HOTFIX_CTOR(row, name);
    }
    std::string text;
    REFLECT(Place, text)
};

} // namespace ByName

using namespace ByName;

TEST(Str2Enum, ReadsNamesAndNumbers)
{
    struct {
        const char* text;
        int32_t value;
    } cases[] = {{"fire", 1}, {"FIRE", 1}, {" Water ", 2}, {"fire, water,Ice", 7},
                 {"99", 99},  {"-1", -1},  {"", 0}};
    for (auto& [text, value] : cases)
        EXPECT_EQ(int32_t(Str2Enum::To<Element>(text)), value) << text;

    expectError("3a not to ByName.Element!");
    EXPECT_EQ(Str2Enum::To<Element>("3a"), Element::None);
    expectError("earth not to ByName.Element!");
    EXPECT_EQ(Str2Enum::To<Element>("earth", Element::Ice), Element::Ice);
    EXPECT_EQ(Str2Enum::To<Element>("", Element::Ice), Element::Ice);
    Element value = Element::Ice;
    // This form reports failure by its result alone, without a log entry, and overwrites the old
    // value with None.
    EXPECT_FALSE(Str2Enum::To("fire,", &value));
    EXPECT_EQ(value, Element::None);
    EXPECT_TRUE(Str2Enum::To("water", &value));
    EXPECT_EQ(value, Element::Water);

    Any any;
    EXPECT_TRUE(Str2Enum::To("water", &any, typeOf<Element>()));
    EXPECT_EQ(any, Any(Element::Water));
    EXPECT_FALSE(Str2Enum::To("", &any, typeOf<Element>()));
    EXPECT_TRUE(any.isNone());
    expectError("wind not to ByName.Element!");
    EXPECT_EQ(Str2Enum::To("wind", Element::Ice, typeOf<Element>()), Any(Element::Ice));
}

TEST(StaticRef, ReachesMembersByName)
{
    const Type& type = typeOf<Table>();
    // The counter is static and would keep its value when the test is repeated in one process.
    Table::loads = 0;
    StaticRef::InvokeMethod(type, "OnReload");
    EXPECT_EQ(Table::loads, 1);
    StaticRef::InvokeMethod(type, "OnNothing");
    // The log guard credits an error to one announcement only, so these two stand for two separate
    // log entries.
    expectError("InvokeMethodReturn type:Table name:OnAllLoadEnd");
    expectError("a broken table");
    StaticRef::InvokeMethod(type, "OnAllLoadEnd");

    Table table;
    table.own = 5;
    EXPECT_EQ(StaticRef::GetField(type, "hidden").to<int32_t>(), 7);
    EXPECT_EQ(StaticRef::GetField(type, "own", &table).to<int32_t>(), 5);
    EXPECT_EQ(StaticRef::GetProperty(type, "doubled", &table).to<int32_t>(), 10);
    // An instance field without an object is logged and yields an empty value.
    expectError("type:ByName.Table field:own not find!");
    EXPECT_TRUE(StaticRef::GetField(type, "own").isNone());
    EXPECT_EQ(StaticRef::Create(type).as<Table>()->own, 3);
    AnyList args{2, "b"};
    EXPECT_EQ(StaticRef::Create(typeOf<Place>(), args).as<Place>()->text, "b2");
    EXPECT_THROW(StaticRef::Create(type, args), BadValue);
}
