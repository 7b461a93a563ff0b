#include "hex.h"
#include "net/world.h"

#include "engine/files/files.h"
#include "engine/files/quicklz.h"
#include "engine/files/zlib.h"
#include "engine/text/text.h"
#include "net/messages/player.h"
#include "net/proto_describe.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

// Kind 01, code 00 07, length 00 0C for the 12 characters of a.b.PlayerVo, then 00 02 fields, each
// a two-byte length and its text. The enum below has the same layout with kind 00.
constexpr const char* playerRecord =
    "01 00 07 00 0C 61 2E 62 2E 50 6C 61 79 65 72 56 6F 00 02 00 02 69 64 00 04 6E 61 6D 65";
constexpr const char* sexRecord = "00 00 08 00 05 61 2E 53 65 78 00 02 00 01 46 00 01 4D";

Bytes packed(std::string_view records)
{
    // Deflate comes first and QuickLZ wraps the result, so a reader has to undo them in the
    // opposite order.
    return quicklz::compress(zlib::deflate(unhex(records)));
}

std::string described(const auto& def)
{
    ProtocolByteBuffer buffer;
    def.describe(buffer);
    return hex(buffer.Flip().Written());
}

} // namespace

TEST(Schema, HasTheBytesOfTheServer)
{
    EXPECT_EQ(described(TypeDef::valueOf(7, "a.b.PlayerVo", {"id", "name"})), playerRecord);
    EXPECT_EQ(described(EnumDef::valueOf(8, "a.Sex", {"F", "M"})), sexRecord);

    Description description; // with a byte between the records that means nothing
    description.Describe(packed(filled("{0} 02 {1}", playerRecord, sexRecord)));
    auto player = description.getTypeDef(7);
    ASSERT_NE(player, nullptr);
    EXPECT_EQ(description.getTypeDef("a.b.PlayerVo"), player);
    EXPECT_EQ(description.getTypeDef(typeOf<PlayerVo>()), player);
    EXPECT_EQ(player->fields[1].name, "name");
    EXPECT_EQ(player->fields[1].code, 1);
    EXPECT_EQ(description.getEnumDef(typeOf<Sex>())->getValue(1), "M");
    EXPECT_EQ(description.getTypeDef(8), nullptr);
}

TEST(Schema, BindsOnlyWhatTheClientKnowsByThatName)
{
    // The last part of the name is not enough: a.Sex is bound in the test above, a.service.Sex is
    // not. The next name belongs to a class, which an enum cannot bind to.
    EXPECT_EQ(EnumDef::valueOf(1, "a.service.Sex", {}).client, nullptr);
    EXPECT_EQ(EnumDef::valueOf(1, "a.PlayerVo", {}).client, nullptr);
    EXPECT_EQ(TypeDef::valueOf(1, "a.Nobody", {}).client, nullptr);
    EXPECT_EQ(TypeDef::valueOf(1, "PlayerVo", {}).client, Help::Get("PlayerVo"));
}

TEST(Schema, RefusesWhatIsDefinedTwice)
{
    Description description;
    description.add(TypeDef::valueOf(7, "a.PlayerVo", {}));
    // These three repeat one thing each of the first record: its name, its code, or, through
    // b.PlayerVo, the client class it binds to.
    EXPECT_THROW(description.add(TypeDef::valueOf(8, "a.PlayerVo", {})), FormatError);
    EXPECT_THROW(description.add(TypeDef::valueOf(7, "a.Other", {})), FormatError);
    EXPECT_THROW(description.add(TypeDef::valueOf(9, "b.PlayerVo", {})), FormatError);
    description.add(EnumDef::valueOf(1, "a.Sex", {}));
    expectError("TQ.NetProto.Sex has a second definition: b.Sex");
    description.add(EnumDef::valueOf(2, "b.Sex", {})); // is known by name and code alone
    EXPECT_EQ(description.getEnumDef(typeOf<Sex>())->code, 1);
    EXPECT_NE(description.getEnumDef(2), nullptr);
}

TEST(ProtocolHelper, AdoptsOnlyAWholeSchemaAndOnlyOneForGood)
{
    NetWorld world;
    auto player = std::make_shared<PlayerVo>();
    EXPECT_THROW(ProtocolHelper::SerializeObject(player), FormatError);
    // The second record is cut off.
    EXPECT_THROW(ProtocolHelper::Describe(packed(std::string(playerRecord) + " 01 00"), true),
                 std::out_of_range);
    // The record ahead of the cut was whole, yet it must not stay behind, so PlayerVo still has no
    // definition.
    EXPECT_THROW(ProtocolHelper::SerializeObject(player), FormatError);

    ProtocolHelper::Describe(packed(playerRecord));
    EXPECT_EQ(hex(ProtocolHelper::SerializeObject(player)), "F0 07 02 12 00 E0 00");
    ProtocolHelper::Describe(packed(sexRecord), true);
    ProtocolHelper::Describe(packed("damaged"), true); // not even looked at
    // Code 08 is a.Sex and 01 the position of M, which becomes Sex::MALE.
    Bytes male = unhex("50 08 01");
    EXPECT_EQ(ProtocolHelper::DeserializeObject(typeOf<Sex>(), male), Any(Sex::MALE));

    ProtocolHelper::Reopen(); // for another connection, which leaves what came before all of them
    EXPECT_THROW(ProtocolHelper::DeserializeObject(typeOf<Sex>(), male), FormatError);
    EXPECT_EQ(hex(ProtocolHelper::SerializeObject(player)), "F0 07 02 12 00 E0 00");
}

TEST(ProtocolHelper, MakesSomethingNewOfAnEmptyBody)
{
    EXPECT_EQ(ProtocolHelper::DeserializeObject(typeOf<std::string>(), {}), Any(""));
    EXPECT_EQ(ProtocolHelper::DeserializeObject(typeOf<int32_t>(), {}), Any(0));
    EXPECT_EQ(ProtocolHelper::DeserializeObject(typeOf<void>(), unhex("11 05")), Any());
    // 01 is how nothing is written, as the last check shows, so even an int32_t comes back as an
    // empty Any and not as 0.
    EXPECT_EQ(ProtocolHelper::DeserializeObject(typeOf<int32_t>(), unhex("01")), Any());
    EXPECT_EQ(hex(ProtocolHelper::SerializeObject({})), "01");
}

TEST(ProtoDescribe, KeepsTheSchemaBehindItsDigest)
{
    NetWorld world;
    EXPECT_FALSE(ProtoDescribe::Has());
    EXPECT_FALSE(ProtoDescribe::GetCurrent());
    ProtoDescribe::Save(bytesOf("abc"));
    EXPECT_TRUE(ProtoDescribe::Has());
    EXPECT_EQ(ProtoDescribe::GetCurrent()->schema, (Bytes{'a', 'b', 'c'}));
    // The file holds a length byte, 0x20 for 32 hex digits, then the MD5 digest of abc and the
    // schema itself. The literal is split because the hex escape would otherwise swallow the
    // digits after it.
    EXPECT_EQ(files::readText(ProtoDescribe::cache_file()), "\x20"
                                                            "900150983cd24fb0d6963f7d28e17f72abc");
}

TEST(StandIn, SpeaksTheSameBytes)
{
    StandIn::GameServer server;
    // The length 00 00 00 1A counts the 26 bytes after itself: 25 of header, ending in command FF
    // FF and module 00 0C, and the body 01 for nothing.
    EXPECT_EQ(hex(server.frame(12, -1, {})), "00 00 00 1A 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                                             "00 00 00 00 00 00 00 00 FF FF 00 0C 01");
    server.answer(33, 1, [](auto& p) { return p["day"]; });
    NetWorld world;
    ASSERT_TRUE(world.login(server.port()));
    int32_t day = 0;
    Help::send_data["day"] = 3;
    world.socket.SendRequest<int32_t>(33, 1, &Help::send_data, [&](int32_t reply) { day = reply; });
    // The shared map is emptied before the reply is awaited, so SendRequest has to take its
    // contents during the call.
    Help::send_data.clear();
    EXPECT_TRUE(world.until([&] { return day == 3; }));
    EXPECT_EQ(hex(server.requests().back().frame),
              "00 00 00 22 00 00 00 00 00 00 00 00 00 00 00 00 04 "
              "00 00 00 00 00 00 00 00 00 01 00 21 C0 01 E0 03 64 61 79 11 03");
}
