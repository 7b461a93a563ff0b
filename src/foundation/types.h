#pragma once
#include <cstdint>

/// The byte in front of each value of a message: the high half tells its kind, the low one how it is
/// written.
namespace Types {

inline constexpr uint8_t OBJECT = 0xF0;
inline constexpr uint8_t STRING = 0xE0;
inline constexpr uint8_t ARRAY = 0xD0;
inline constexpr uint8_t MAP = 0xC0;
inline constexpr uint8_t BYTE_ARRAY = 0xB0;
inline constexpr uint8_t DATE_TIME = 0xA0;
inline constexpr uint8_t COLLECTION = 0x90;
inline constexpr uint8_t ENUM = 0x50;
inline constexpr uint8_t BOOLEAN = 0x20;
inline constexpr uint8_t NUMBER = 0x10;
inline constexpr uint8_t NULL_ = 0x01;
inline constexpr uint8_t UNKOWN = 0x00;

} // namespace Types
