/*
 * Turns described classes into JSON text and back, and checks which input is refused. The classes
 * below cover the kinds of fields: enum, list, map, shared object, free value and bytes, with the
 * fields of the base class written first.
 */
#include "engine/files/json.h"

#include <gtest/gtest.h>

namespace {

enum class Grade : int32_t { Low, High = 2 };

struct Device {
    std::string name = "unnamed";
    Grade grade = Grade::Low;
    REFLECT(Device, name, grade)
};

struct Settings : Device {
    bool music = true;
    float volume = 0.7f;
    std::vector<int32_t> done;
    OrderedMap<int32_t, std::string> names;
    Shared<Device> other;
    Any extra;
    Bytes raw;
    REFLECT_DERIVED(Settings, Device, music, volume, done, names, other, extra, raw)
};

} // namespace

TEST(Json, WritesAndReadsADescribedClass)
{
    Settings settings;
    settings.name = "手机";
    settings.grade = Grade::High;
    settings.done = {3, 1};
    // The keys are out of order on purpose: the map must keep the order of insertion.
    settings.names = {{7, "b"}, {2, "a"}};
    settings.other = std::make_shared<Device>();
    settings.extra = AnyMap{{"n", 1}, {"l", AnyList{"x", 2.5}}};
    settings.raw = {0, 255};
    const char* text = R"({"name":"手机","grade":2,"music":true,"volume":0.7,"done":[3,1],)"
                       R"("names":{"7":"b","2":"a"},"other":{"name":"unnamed","grade":0},)"
                       R"("extra":{"n":1,"l":["x",2.5]},"raw":[0,255]})";
    EXPECT_EQ(toJson(settings), text);
    EXPECT_EQ(toJson(fromJson<Settings>(text)), text);
    // This is 2^24 - 1 and needs all eight digits; six would turn it into 16777200.
    settings.volume = 16777215;
    EXPECT_EQ(fromJson<Settings>(toJson(settings)).volume, 16777215);
}

TEST(Json, KeepsDefaultsAndRefusesWhatDoesNotFit)
{
    // Unknown keys are passed over, null keeps the default, and an enum may be given by name as
    // well as by number.
    auto settings = fromJson<Settings>(R"({"unknown":1,"name":null,"grade":"High","volume":1})");
    EXPECT_EQ(settings.name, "unnamed");
    EXPECT_EQ(settings.grade, Grade::High);
    EXPECT_EQ(settings.volume, 1);
    for (auto bad : {"", "{", "[1]", R"({"name":[]})", R"({"done":{"a":1}})", R"({"music":"x"})",
                     R"({"done":["x"]})", R"({"raw":[256]})", R"({"raw":["x"]})"})
        EXPECT_THROW(fromJson<Settings>(bad), BadJson) << bad;
    // Endless nesting must end as BadJson before it can use up the stack.
    EXPECT_THROW(fromJson<Any>(std::string(100000, '[')), BadJson);
}
