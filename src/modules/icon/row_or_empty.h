#pragma once

namespace TQ {

/// Things whose row the tables lack are shown without a name and a picture.
template <class Row>
const Row* rowOrEmpty(const Row* row)
{
    static const Row empty;
    return row ? row : &empty;
}

} // namespace TQ
