#pragma once
#include "engine/files/bytes.h"

/// Two checksums of 16 bits.
namespace CRC16 {

/// Lowest bit first, polynomial 0x8005.
uint16_t Calc(ByteView data, uint16_t preval = 0xFFFF);
/// Stores it with the high byte first.
void Calc(ByteView data, std::span<uint8_t, 2> crc16, uint16_t preval);

/// Highest bit first, polynomial 0x1021. Stores it with the low byte first, too.
uint16_t crc_ccitt(ByteView data, std::span<uint8_t, 2> crc16);
/// Whether the data have the checksum that crc_ccitt stored.
bool crc_diff(ByteView data, std::span<const uint8_t, 2> crc16);

} // namespace CRC16
