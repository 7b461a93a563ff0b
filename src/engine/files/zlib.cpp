/*
 * Wraps the zlib library for whole buffers in memory. Both ways of inflating share unpack and
 * differ only in the window bits; failures come out as BadData or std::bad_alloc.
 */
#include "engine/files/zlib.h"

#include "engine/numbers.h"

#include <zlib.h>

namespace {

struct Inflater {
    explicit Inflater(int windowBits)
    {
        if (inflateInit2(&stream, windowBits) != Z_OK)
            throw std::bad_alloc();
    }
    // Frees zlib's state also when unpack throws midway.
    ~Inflater() { inflateEnd(&stream); }

    z_stream stream{};
};

Bytes unpack(ByteView packed, size_t most, int windowBits)
{
    Inflater inflater(windowBits);
    z_stream& stream = inflater.stream;
    stream.next_in = const_cast<uint8_t*>(packed.data());
    stream.avail_in = saturate<uInt>(packed.size());
    Bytes plain;
    size_t done = 0;
    for (int result = Z_OK; result != Z_STREAM_END;) {
        // 2000 packed bytes start with room for 6000, then 12000, unless most + 1 is less.
        if (done == plain.size()) // one byte more than allowed shows that there is too much
            plain.resize(std::min(std::max({2 * done, 3 * packed.size(), size_t(4096)}), most + 1));
        stream.next_out = plain.data() + done;
        stream.avail_out = saturate<uInt>(plain.size() - done);
        result = inflate(&stream, Z_NO_FLUSH);
        done = size_t(stream.next_out - plain.data());
        if (done > most)
            throw zlib::BadData("deflated data is too large");
        // Input that ends too early gives Z_BUF_ERROR without a message, hence the text for that
        // case.
        if (result != Z_OK && result != Z_STREAM_END)
            throw zlib::BadData(stream.msg ? stream.msg : "deflated data is cut short");
    }
    plain.resize(done);
    return plain;
}

} // namespace

namespace zlib {

Bytes inflate(ByteView packed, size_t most)
{
    return unpack(packed, most, MAX_WBITS);
}

Bytes inflateBare(ByteView packed, size_t most)
{
    // Negative window bits tell zlib to expect neither header nor checksum.
    return unpack(packed, most, -MAX_WBITS);
}

Bytes deflate(ByteView plain)
{
    // The bound covers the worst case, so a failure below means lack of memory.
    uLongf size = compressBound(plain.size());
    Bytes packed(size);
    if (compress(packed.data(), &size, plain.data(), plain.size()) != Z_OK)
        throw std::bad_alloc();
    packed.resize(size);
    return packed;
}

uint32_t crc32(ByteView bytes)
{
    return uint32_t(crc32_z(0, bytes.data(), bytes.size()));
}

} // namespace zlib
