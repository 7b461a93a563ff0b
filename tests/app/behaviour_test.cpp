/*
 * Checks how the fields of hot objects are written to bytes and merged back, first directly
 * through BehaviourSerialize and last through a template that carries such bytes. The fixture
 * registers the C++ types; a test then loads hot types from script source and makes objects of
 * them by name. Loading has to come first, since an object gets its fields and its constructor
 * from the source loaded before it.
 */
#include "app/hot/behaviour_serialize.h"
#include "app/hot/hot_mgr.h"
#include "app/hot/il_behaviour.h"
#include "app/hot_source.h"
#include "app/types.h"
#include "engine/content/template.h"
#include "engine/text/text.h"
#include "engine/types.h"
#include "engine/ui/image.h"
#include "hex.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace Farm {

// A C++ type for hot fields to hold. It has a text, a number and a list, and its defaults turn up
// in the expected bytes: a field is stored even if nobody has set it.
struct Plant {
    std::string kind = "none";
    int16_t height = 0;
    std::vector<float> leaves;
    REFLECT(Plant, kind, height, leaves)
};

} // namespace Farm

namespace {

struct Behaviour : testing::Test {
    Behaviour()
    {
        registerEngineTypes();
        registerAppTypes();
        registerTypes({&typeOf<Farm::Plant>()});
    }
    // The body of a destructor runs before the members are destroyed, so the hot types are
    // released while engine still exists.
    ~Behaviour() { qel::hotMgr::ReleaseAll(); }

    /// A hot type with these fields; its constructor may set some.
    static void load(const std::string& fields, const std::string& constructor = "")
    {
        HotSource::load("{name = 'hot.Item', fields = {{'n', 'int'}}}, {name = 'hot.Field', " +
                        ("fields = {" + fields + "}, constructors = {{'', function(self) ") +
                        constructor + " end}}}");
    }

    TestEngine engine;
    std::vector<qel::EngineObject> objs;
};

} // namespace

TEST_F(Behaviour, StoresEveryTypeInItsForm)
{
    struct {
        const char *type, *value, *bytes;
    } cases[] = {
        {"int", "7", "01 61 04 07 00 00 00"},
        {"byte", "7", "01 61 01 07"},
        {"char", "7", "01 61 02 07 00"},
        {"long", "-1", "01 61 08 FF FF FF FF FF FF FF FF"},
        {"float", "0.5", "01 61 04 00 00 00 3F"},
        {"string", "'中'", "01 61 04 03 E4 B8 AD"},
        {"string", "''", "01 61 01 00"},
        {"int[]", "{7}", "01 61 05 01 07 00 00 00"},
        {"list<int>", "{7}", "01 61 06 01 04 07 00 00 00"},
        {"string[]", "{'a', ''}", "01 61 04 02 01 61 00"},
        {"hot.Item", "nil", "01 61 00"},
        {"Farm.Plant", "Farm.Plant()",
         "01 61 1E 04 6B 69 6E 64 05 04 6E 6F 6E 65 06 68 65 69 67 68 74 02 00 00 "
         "06 6C 65 61 76 65 73 01 00"},
    };
    for (auto& [type, value, bytes] : cases) {
        // The static field and the one without a type must leave no trace: the expected bytes hold
        // a alone.
        load(std::string("{'a', '") + type + "'}, {'all', 'int', static = true}, {'any'}",
             std::string("self.a = ") + value);
        qel::RefType object("hot.Field");
        Bytes written = qel::BehaviourSerialize::WriteTo(object, objs);
        EXPECT_EQ(hex(written), bytes) << type;

        // This time no constructor sets a, so its value can only come from the merged bytes.
        load(std::string("{'a', '") + type + "'}");
        qel::RefType other("hot.Field");
        qel::BehaviourSerialize::MergeFrom(other, written, objs);
        EXPECT_EQ(hex(qel::BehaviourSerialize::WriteTo(other, objs)), bytes) << type;
    }
}

TEST_F(Behaviour, ReadsWhatStillFits)
{
    load("{'a', 'int'}, {'b', 'int'}, {'item', 'hot.Item'}, {'plant', 'Farm.Plant'}", "self.b = 5");
    qel::RefType object("hot.Field");
    auto merge = [&](const char* bytes) {
        qel::BehaviourSerialize::MergeFrom(object, unhex(bytes), objs);
        return filled("{0} {1}", object.GetField("a").text(), object.GetField("b").text());
    };
    // The unknown field is skipped and b keeps the 5 of the constructor. Neither stops the
    // reading, so a still becomes 7.
    EXPECT_EQ(merge("03 6F 6C 64 02 01 02 " // "old", which is no field any more
                    "01 62 00 "             // b without a value
                    "01 61 04 07 00 00 00"),
              "7 5");
    // The constructor leaves item alone, yet after the merge it holds an object whose n is 9.
    merge("04 69 74 65 6D 07 01 6E 04 09 00 00 00"); // item.n
    EXPECT_EQ(qel::RefType::Of(object.GetField("item")).GetField("n"), Any(9));
    expectError("EndOfStream");
    // b announces more bytes than follow. What was read before that stays, so a is 8, and b keeps
    // its 5.
    EXPECT_EQ(merge("01 61 04 08 00 00 00 01 62 04 01"), "8 5");
    expectError("elements in");
    load("{'a', 'int[]'}, {'b', 'int'}");
    // merge holds object by reference, so it now fills this new one, made with the fields just
    // loaded.
    object = qel::RefType("hot.Field");
    merge("01 61 05 FF FF FF FF 0F");
}

TEST_F(Behaviour, ATemplateBringsItsHotObject)
{
    // Awake reads the name of key, so it would fail if the fields were filled after it. The
    // constructor keeps the ILBehaviour it is given, and own looks at that one later.
    HotSource::load(R"({name = 'hot.Door',
        fields = {{'picture', 'Image'}, {'key', 'SceneObject'}, {'steps', 'string'}},
        constructors = {{'qel.ILBehaviour', function(self, parent) self.parent = parent end}},
        methods = {
            {'Awake', function(self) self.steps = self.steps .. ' awake ' .. self.key.name end},
            {'Start', function(self) self.steps = self.steps .. ' start' end},
            {'own', function(self) return self.parent.refType ~= nil end}}})");
    std::vector<ContentProblem> problems;
    auto root = readTemplate(R"({
        "qel.ILBehaviour": {"customizeData": {
            "typeName": "hot.Door",
            "objs": [{}, {"object": "Key"}, {"object": "Picture"}],
            "bytes": [7, 112, 105, 99, 116, 117, 114, 101, 2, 2, 0, 3, 107, 101, 121, 2, 1, 0,
                      5, 115, 116, 101, 112, 115, 4, 3, 110, 101, 119]}},
        "children": {"Key": {}, "Picture": {"Image": {}}}})",
                             "Door", problems);
    for (auto& problem : problems)
        ADD_FAILURE() << problem.text;
    SceneObject& door = Template(std::move(root)).instantiate();
    auto& hot = door.get<qel::ILBehaviour>()->refType();
    // No frame has run yet, so instantiate has already set the fields. The field of type Image
    // receives the component, not its object.
    EXPECT_EQ(hot.GetField("picture").as<Image>(), door.find("Picture")->get<Image>());
    engine.frames(1);
    // The text starts with the stored value, so Awake and Start added to it after the merge, in
    // this order.
    EXPECT_EQ(hot.GetField("steps"), Any("new awake Key start"));
    EXPECT_EQ(hot.InvokeMethod("own"), Any(true));
}
