#pragma once
#include "engine/files/bytes.h"

#include <stdexcept>

/// Deflated data, with the header of zlib or bare as inside a zip file.
namespace zlib {

class BadData : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Throws BadData for damaged or cut data and for results larger than `most` bytes.
Bytes inflate(ByteView packed, size_t most);
Bytes inflateBare(ByteView packed, size_t most);
Bytes deflate(ByteView plain);

uint32_t crc32(ByteView bytes);

} // namespace zlib
