#include "foundation/codes/bit_set.h"

#include "engine/text/text.h"

namespace CommonBase {

void ArrayBit::check(int32_t pos) const
{
    if (pos < 0 || pos >= size)
        throw std::out_of_range(filled("ArrayBit Index Range! pos:{0}/{1}", pos, size));
}

bool ArrayBit::Get(int32_t pos) const
{
    check(pos);
    return BitHelp::Get(bytes[size_t(pos / 8)], pos % 8);
}

void ArrayBit::Set(int32_t pos, bool value)
{
    check(pos);
    uint8_t& byte = bytes[size_t(pos / 8)];
    byte = BitHelp::Set(byte, pos % 8, value);
}

bool ArrayBit::isZero() const
{
    return std::ranges::all_of(bytes, [](uint8_t byte) { return byte == 0; });
}

void ArrayBit::SetAll(bool value)
{
    std::ranges::fill(bytes, uint8_t(value ? 0xFF : 0));
}

std::unique_ptr<IBit> BitHelp::Create(int32_t size)
{
    if (size <= 8)
        return std::make_unique<Int8Bit>();
    if (size <= 16)
        return std::make_unique<Int16Bit>();
    if (size <= 32)
        return std::make_unique<Int32Bit>();
    return std::make_unique<ArrayBit>(size);
}

} // namespace CommonBase
