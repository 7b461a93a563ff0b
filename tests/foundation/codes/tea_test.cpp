/*
 * Checks the Tea ciphers on single blocks and on streams. Blocks are eight bytes and are
 * enciphered in place; a shorter tail stays plain, so the length never changes. The stream tests
 * compare work done in pieces with one Tea::encrypt over the whole range. Where no key is passed,
 * the global build settings matter, so the test that changes them puts them back.
 */
#include "foundation/build_settings.h"
#include "foundation/codes/tea.h"
#include "hex.h"

#include <gtest/gtest.h>

using namespace Encrypt;

namespace {

Bytes counted(size_t size)
{
    Bytes bytes(size);
    // The values wrap from 255 to 0, so long inputs repeat after 256 bytes.
    std::iota(bytes.begin(), bytes.end(), uint8_t(1));
    return bytes;
}

} // namespace

TEST(Tea, EnciphersTheBlocksThatPacksHold)
{
    Encrypt::Key zero{}, published{0x00112233, 0x44556677, 0x8899AABB, 0xCCDDEEFF};
    struct {
        void (*encrypt)(std::span<uint8_t>, const Encrypt::Key&);
        void (*decrypt)(std::span<uint8_t>, const Encrypt::Key&);
        Encrypt::Key key;
        // Of 11 bytes the first 8 are enciphered and 01 02 03 remain; 7 bytes make no block and
        // come out as they went in.
        const char *plain, *enciphered;
    } cases[] = {
        {Tea::encrypt, Tea::decrypt, zero, "00 00 00 00 00 00 00 00", "0A 3A EA 41 40 A9 BA 94"},
        {Tea16::encrypt, Tea16::decrypt, zero, "00 00 00 00 00 00 00 00",
         "98 F7 89 A8 83 80 2D 18"},
        {Tea::encrypt, Tea::decrypt, zero, "00 00 00 00 00 00 00 00 01 02 03",
         "0A 3A EA 41 40 A9 BA 94 01 02 03"},
        {Tea::encrypt, Tea::decrypt, published, "04 03 02 01 08 07 06 05",
         "A2 C0 B1 DE B3 5D 74 7E"},
        {Tea::encrypt, Tea::decrypt, published, "01 02 03 04 05 06 07", "01 02 03 04 05 06 07"},
    };
    for (auto& [encrypt, decrypt, key, plain, enciphered] : cases) {
        Bytes bytes = unhex(plain);
        encrypt(bytes, key);
        EXPECT_EQ(hex(bytes), enciphered);
        decrypt(bytes, key);
        EXPECT_EQ(hex(bytes), plain);
    }
}

TEST(Tea, StreamsAreEncipheredInPlaceAndReadBack)
{
    // EncryptStream and TeaStream take no key as an argument; this one is what the explicit key
    // below must match.
    buildSettings.teaKey = {1, 2, 3, 4};
    const Bytes plain = counted(5003);
    MemoryStream stream(plain);
    // Room for two blocks and three bytes over: pieces must be cut at whole blocks, or the result
    // would differ from enciphering at once.
    Bytes buffer(19);
    Tea::EncryptStream(stream, 8, 4099, buffer);

    Bytes expected = plain;
    // 4099 is 512 blocks and 3 bytes, so the last three of the range stay plain, as does all
    // outside it.
    Tea::encrypt(std::span(expected).subspan(8, 4099), {1, 2, 3, 4});
    EXPECT_EQ(stream.bytes, expected);
    // 5000 + 8 passes the end at 5003; the next call fails because its buffer is smaller than a
    // block.
    EXPECT_THROW(Tea::EncryptStream(stream, 5000, 8, buffer), std::runtime_error);
    EXPECT_THROW(Tea::EncryptStream(stream, 0, 8, std::span(buffer).first(7)),
                 std::invalid_argument);

    MemoryStream index(Bytes(expected.begin() + 8, expected.begin() + 8 + 4099));
    TeaStream reader(index);
    // The first read ends inside a block, so the reader has to keep the other three deciphered
    // bytes for the next; 5 + 4094 is the whole range.
    Bytes first(5), rest(4094), more(1);
    EXPECT_EQ(reader.read(first), 5u);
    EXPECT_EQ(reader.read(rest), 4094u);
    EXPECT_EQ(reader.read(more), 0u);
    first.insert(first.end(), rest.begin(), rest.end());
    EXPECT_EQ(first, Bytes(plain.begin() + 8, plain.begin() + 8 + 4099));
    EXPECT_THROW(reader.seek(0), std::logic_error);
    // Global settings would otherwise carry this key into later tests.
    buildSettings = {};
}

TEST(Tea, PiecesOfAnyLengthBecomeOneEncipheredStream)
{
    const Bytes plain = counted(27);
    MemoryStream stream;
    EncryptInputBuffer buffer(stream);
    // Pieces of 5 straddle the blocks of 8, so bytes must be gathered across calls; the last piece
    // has 2.
    for (size_t i = 0; i < plain.size(); i += 5)
        buffer.WriteRawBuffer(ByteView(plain).subspan(i, std::min<size_t>(5, plain.size() - i)));
    // Ends the input: 27 bytes are three blocks and a tail of 3, which must be in the stream as
    // well before it is compared.
    buffer.Full();

    Bytes expected = plain;
    Tea::encrypt(expected);
    EXPECT_EQ(stream.bytes, expected);
}

TEST(Tea, BuffersHoldWholeBlocks)
{
    MemoryStream stream;
    // A request of 1000 gets 1024, and 5003 is cut down to 625 blocks, so the buffer can be larger
    // or smaller than asked.
    EXPECT_EQ(DecryptInputBuffer(stream, 1000).RawData().size(), 1024u);
    EXPECT_EQ(DecryptInputBuffer(stream, 5003).RawData().size(), 5000u);
}
