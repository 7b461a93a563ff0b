/*
 * Checks the layers below the codec: the header and body of a Packet, the two buffers that hold
 * bytes, and the arithmetic of variable-length integers. Packets are compared as hex in both
 * directions; writing puts the length in front, while reading starts behind it. The buffers must
 * grow when written past their first size and throw when read past their end.
 */
#include "hex.h"
#include "log_guard.h"

#include "engine/text/text.h"
#include "net/compute_size.h"
#include "net/needs.h"
#include "net/packet.h"
#include "net/protocol_byte_buffer.h"

#include <gtest/gtest.h>

using namespace Network;

namespace {

std::string written(const Packet& packet)
{
    // Eight bytes are fewer than any header takes, so each packet also makes the stream grow.
    BitStream stream(8);
    packet.Write(stream);
    return hex(stream.Unread());
}

Packet readFrame(std::string_view bytes, std::string& body)
{
    auto stream = BitStream::CreateReader(unhex(bytes));
    Packet packet;
    packet.Read(stream);
    body = hex(stream.GetBytes());
    return packet;
}

} // namespace

TEST(Frame, HasTheBytesOfTheServer)
{
    Packet nothing(12, 2);
    nothing.sn = 5;
    // After the length come 5 bytes, the number in 8, another 8, then the command and the module
    // in 2 each: 25 in all. With the body 01 that makes 1A, or 26; the 9 bytes of the map below
    // make 22, or 34.
    EXPECT_EQ(written(nothing), "00 00 00 1A 00 00 00 00 00 00 00 00 00 00 00 00 05 "
                                "00 00 00 00 00 00 00 00 00 02 00 0C 01");
    Packet sign(33, 1);
    sign.sn = 2;
    sign.obj = OrderedMap<std::string, Any>{{"day", 3}};
    EXPECT_EQ(written(sign), "00 00 00 22 00 00 00 00 00 00 00 00 00 00 00 00 02 "
                             "00 00 00 00 00 00 00 00 00 01 00 21 C0 01 E0 03 64 61 79 11 03");
}

TEST(Frame, IsReadWhateverItsSpareFieldsHold)
{
    std::string body;
    Packet push = readFrame("07 00 00 00 12 FF FF FF FF FF FF FF FE 09 09 09 09 09 09 09 09 "
                            "FF FF 00 0C AB CD",
                            body);
    EXPECT_EQ(push.sn, -2);
    EXPECT_EQ(push.cmdid, -1);
    EXPECT_EQ(push.moduleid, 12);
    EXPECT_TRUE(push.isCompress);
    EXPECT_TRUE(push.isRaw);
    EXPECT_EQ(body, "AB CD");

    needs::moduleName = [](int16_t id) { return filled("AccountModule({0})", id); };
    expectError("module:AccountModule(12), cmdid:2 服务器处理出错!");
    Packet failed = readFrame("00 00 01 00 02 00 00 00 00 00 00 00 03 00 00 00 00 00 00 00 00 "
                              "00 02 00 0C",
                              body);
    EXPECT_TRUE(failed.isError);
    EXPECT_FALSE(failed.isCompress); // there is nothing to unpack
    EXPECT_EQ(failed.sn, 3);

    EXPECT_THROW(readFrame("00 00 00", body), std::out_of_range);
    // The hook for module names is global, so it is put back for later tests.
    NeedBase::resetAll();
}

TEST(Frame, ShowsItsBodyInTheLog)
{
    EXPECT_EQ(Packet::ToString({}), "null");
    EXPECT_EQ(Packet::ToString(5), "5");
    EXPECT_EQ(Packet::ToString("text"), "text");
    EXPECT_EQ(Packet::ToString(std::vector<int32_t>{1, 2}), "[1,2]");
}

TEST(BitStream, GrowsAndCountsFromTheRightEnd)
{
    BitStream stream(2);
    stream.WriteInt(0x01020304);
    stream.WriteInt(Converter::GetBigEndian(0x01020304));
    stream.WriteRawVarint32(300);
    stream.WriteRawVarint32(-1);
    // WriteInt puts the lowest byte first unless the value was swapped before. 300 is split into
    // groups of seven bits, the lowest first: 2C with the continuation bit is AC, then 02.
    EXPECT_EQ(hex(stream.Unread()), "04 03 02 01 01 02 03 04 AC 02 FF");
    EXPECT_EQ(stream.ReadInt32(), 0x01020304);
    stream.Move(stream.mReadPos);
    EXPECT_EQ(hex(stream.GetBytes()), "01 02 03 04 AC 02 FF");
    try {
        // Of 11 bytes written, 4 were dropped by Move, and the 7 left are too few for a long.
        stream.ReadLong();
        FAIL();
    } catch (const std::out_of_range& error) {
        EXPECT_STREQ(error.what(), "CheckReadSize size:8 7");
    }
}

TEST(ProtocolByteBuffer, GrowsByDoubling)
{
    ProtocolByteBuffer buffer(4);
    buffer.writeBytes(Bytes(20, 7));
    // 20 bytes don't fit into 4, 8 or 16, so the capacity ends at 32.
    EXPECT_EQ(buffer.capacity, 32);
    buffer.writeShort(0x0102);
    EXPECT_EQ(buffer.Flip().Remaining(), 22);
    buffer.position = 20;
    EXPECT_EQ(buffer.readShort(), 0x0102);
    EXPECT_THROW(buffer.readByte(), std::out_of_range);
    EXPECT_EQ(buffer.Clear().Remaining(), 32);
}

TEST(ComputeSize, CountsGroupsOfSevenBits)
{
    using qProtobuf::ComputeSize;
    EXPECT_EQ(ComputeSize::ComputeRawVarint32Size(0), 1);
    EXPECT_EQ(ComputeSize::ComputeRawVarint32Size(127), 1);
    EXPECT_EQ(ComputeSize::ComputeRawVarint32Size(128), 2);
    // This value has 29 bits and needs a fifth group. A negative int32 is extended to 64 bits and
    // takes 10 bytes, while the zigzag form turns -1 into 1.
    EXPECT_EQ(ComputeSize::ComputeRawVarint32Size(1u << 28), 5);
    EXPECT_EQ(ComputeSize::ComputeInt32Size(-1), 10);
    EXPECT_EQ(ComputeSize::ComputeRawVarint64Size(1ull << 62), 9);
    EXPECT_EQ(ComputeSize::ComputeRawVarint64Size(1ull << 63), 10);
    EXPECT_EQ(ComputeSize::ComputeSInt32Size(-1), 1);
    EXPECT_EQ(ComputeSize::ComputeStringSize("中文"), 7);
}

TEST(ComputeSize, ReadsWhatItWrites)
{
    using qProtobuf::ComputeSize;
    struct {
        int64_t value;
        const char* bytes;
    } cases[] = {{1, "01"}, {300, "AC 02"}, {-1, "FF FF FF FF FF FF FF FF FF 01"}};
    for (auto& [value, text] : cases) {
        Bytes bytes(ComputeSize::ComputeInt64Size(value));
        ComputeSize::WriteRawVarint64(bytes, 0, value);
        EXPECT_EQ(hex(bytes), text);
        int32_t start = 0;
        EXPECT_EQ(ComputeSize::ReadRawVarint64(bytes, start), value);
        EXPECT_EQ(start, int32_t(bytes.size()));
    }
    int32_t start = 0;
    // In 11 bytes of FF the number never ends within the 10 it may have; two such bytes just break
    // off. The two errors must stay distinct.
    EXPECT_THROW(ComputeSize::ReadRawVarint64(Bytes(11, 0xFF), start), FormatError);
    start = 0;
    EXPECT_THROW(ComputeSize::ReadRawVarint64(Bytes(2, 0xFF), start), EndOfStream);
}
