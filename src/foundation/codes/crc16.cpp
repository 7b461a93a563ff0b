#include "foundation/codes/crc16.h"

namespace CRC16 {
namespace {

using Table = std::array<uint16_t, 256>;

template <class Step>
constexpr Table makeTable(int shift, Step step)
{
    Table table{};
    for (int i = 0; i < 256; ++i) {
        auto value = uint16_t(i << shift);
        for (int bit = 0; bit < 8; ++bit)
            value = step(value);
        table[size_t(i)] = value;
    }
    return table;
}

constexpr Table lowFirst =
    makeTable(0, [](uint16_t v) { return uint16_t(v & 1 ? v >> 1 ^ 0xA001 : v >> 1); });
constexpr Table highFirst =
    makeTable(8, [](uint16_t v) { return uint16_t(v & 0x8000 ? v << 1 ^ 0x1021 : v << 1); });

uint16_t ccitt(ByteView data)
{
    uint16_t crc = 0;
    for (uint8_t byte : data)
        crc = uint16_t(crc << 8 ^ highFirst[size_t(crc >> 8 ^ byte)]);
    return crc ^ 0xFFFF;
}

} // namespace

uint16_t Calc(ByteView data, uint16_t preval)
{
    for (uint8_t byte : data)
        preval = uint16_t(preval >> 8 ^ lowFirst[uint8_t(preval ^ byte)]);
    return preval;
}

void Calc(ByteView data, std::span<uint8_t, 2> crc16, uint16_t preval)
{
    uint16_t crc = Calc(data, preval);
    crc16[0] = uint8_t(crc >> 8);
    crc16[1] = uint8_t(crc);
}

uint16_t crc_ccitt(ByteView data, std::span<uint8_t, 2> crc16)
{
    uint16_t crc = ccitt(data);
    crc16[0] = uint8_t(crc);
    crc16[1] = uint8_t(crc >> 8);
    return crc;
}

bool crc_diff(ByteView data, std::span<const uint8_t, 2> crc16)
{
    return ccitt(data) == (crc16[0] | crc16[1] << 8);
}

} // namespace CRC16
