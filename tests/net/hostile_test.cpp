/*
 * Damages valid bytes at random and feeds them to the decoder, the schema readers, the schema
 * cache and a logged-in client. Samples are encoded or framed first and damaged afterwards, so
 * most of each input still looks right and gets deep into the reading code. The first test accepts
 * a std::exception as an answer; the second goes through a real socket and also limits the memory
 * used.
 */
#include "net/world.h"

#include "engine/files/quicklz.h"
#include "engine/files/zlib.h"
#include "net/messages/equip.h"
#include "net/messages/friend.h"
#include "net/messages/player.h"
#include "net/messages/result.h"
#include "net/proto_describe.h"

#include <random>
#include <sys/resource.h>

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// Always the same accidents.
struct Accidents {
    // Needs end >= 1: with 0, end - 1 wraps round to the largest size_t.
    size_t below(size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random); }

    // Makes one to four changes to its own copy: overwrites a byte, flips a bit, cuts the tail off
    // or inserts one to eight equal bytes. A cut at 0 leaves nothing, which must end the loop
    // because below() has no range for it. The result may equal the input, as an overwrite can
    // pick the old value.
    Bytes happenTo(Bytes bytes)
    {
        for (size_t times = 1 + below(4); times > 0 && !bytes.empty(); --times) {
            size_t at = below(bytes.size());
            switch (below(4)) {
            case 0:
                bytes[at] = uint8_t(below(256));
                break;
            case 1:
                bytes[at] ^= uint8_t(1 << below(8));
                break;
            case 2:
                bytes.resize(at);
                break;
            default:
                bytes.insert(bytes.begin() + ptrdiff_t(at), 1 + below(8), uint8_t(below(256)));
            }
        }
        return bytes;
    }

    std::mt19937 random{7};
};

std::vector<Any> samples()
{
    auto equip = std::make_shared<EquipVo>();
    equip->additionAttrs = {1, 2, 300};
    equip->gems = {{1, 2}, {3, 4}};
    EquipLoginInfo worn;
    worn.partEquip = {{PartType::ARMS, equip}, {PartType::RING, equip}};
    worn.partEnhanceLv = {{PartType::ARMS, 5}};
    OtherPlayerVo player;
    player.baseInfo = std::make_shared<PlayerBaseVo>();
    player.baseInfo->name = "somebody";
    player.notice = "somebody";
    player.wearEquip = worn.partEquip;
    player.propertyMap = {{NetProto::Property::HP_MAX, 1.5}};
    FriendLoginInfoVo friends;
    friends.acceptList = {std::make_shared<BaseFriendInfoVo>()};
    return {worn, player, friends, AnyList{1, "x", Bytes{1}, DateTime(), 1.5f, player}};
}

template <class F>
void attempt(F&& call)
{
    try {
        call();
    } catch (const std::exception&) {
    }
}

} // namespace

TEST(Hostile, DamagedDataDoNoHarm)
{
    allowError("");
    NetWorld world;
    Accidents accidents;
    Transfer peer;
    Bytes schema = StandIn::schemaBytes(peer.desc);
    // Unpacked here so that damage reaches DescribeRecords directly instead of ending in the
    // decompression.
    Bytes plain = zlib::inflate(quicklz::decompress(schema, 1 << 20), 1 << 20);

    for (auto& sample : samples()) {
        Bytes body = peer.Encode(sample);
        for (int i = 0; i < 5000; ++i) {
            Bytes bad = accidents.happenTo(body);
            Any target = Any::make(sample.type());
            attempt([&] { peer.Decode(bad, sample.type(), target.data()); });
            attempt([&] { peer.Decode(bad, typeOf<Any>(), &target); });
        }
    }
    for (int i = 0; i < 300; ++i) {
        attempt([&] { Description().Describe(accidents.happenTo(schema)); });
        attempt([&] { Description().DescribeRecords(accidents.happenTo(plain)); });
        // Saved again in each round, because the round before left a damaged file.
        ProtoDescribe::Save(schema);
        auto file = *files::read(ProtoDescribe::cache_file());
        files::write(ProtoDescribe::cache_file(), ByteView(accidents.happenTo(file)));
        auto cached = ProtoDescribe::GetCurrent();
        // A damaged cache may be dropped, but one that is accepted must hold exactly the saved
        // schema.
        EXPECT_TRUE(!cached || cached->schema == schema);
    }
}

TEST(Hostile, ABrokenServerDoesNoHarm)
{
    allowError("");
    StandIn::GameServer server;
    NetWorld world;
    Accidents accidents;
    world.netMgr.Reg<EquipLoginInfo>(33, -1, [](auto&) {});
    for (int i = 0; i < 60; ++i) {
        world.accountReady = false;
        EXPECT_TRUE(world.login(server.port())) << "after accident " << i;
        Bytes all;
        // Twenty frames in one stream: a byte lost or inserted in one shifts those after it.
        for (int j = 0; j < 20; ++j) {
            Bytes frame = server.frame(33, -1, samples()[0]);
            all.insert(all.end(), frame.begin(), frame.end());
        }
        server.sendRaw(accidents.happenTo(all));
        world.until([&] { return world.socket.isOffline; }, 0.01f);
        world.socket.Close();
    }
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
    // The limit is 300 MB, as ru_maxrss counts KB on Linux. It is the peak of the whole process,
    // so tests that ran earlier in it count too.
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    EXPECT_LT(usage.ru_maxrss, 300 << 10); // in KB
#endif
}
