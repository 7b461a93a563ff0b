#pragma once
#include "engine/files/bytes.h"

#include <stdexcept>

/// Blocks of QuickLZ 1.5 as servers and content files carry them: reads levels 1 and 3, writes
/// level 1.
namespace quicklz {

class BadBlock : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Throws BadBlock for damaged data and for results larger than `most` bytes.
Bytes decompress(ByteView block, size_t most);
Bytes compress(ByteView plain);

} // namespace quicklz
