#pragma once
#include <cstddef>
#include <cstdint>

/// What a server may ask of the client's memory. Breaking one of these ends the message.
namespace limits {

inline constexpr int32_t frame = 16 << 20;   // bytes behind the length field
inline constexpr size_t reply = 16 << 20;    // bytes of an answer over HTTP
inline constexpr size_t inflated = 64 << 20; // anything decompressed
inline constexpr size_t unfolded = 64 << 20; // a message's values in memory
inline constexpr size_t valueWeight = 32;    // each value counts as this many bytes at least
inline constexpr int32_t nesting = 64;

} // namespace limits
