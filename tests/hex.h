/*
 * Turns bytes into spaced upper-case hex digits and back.
 */
#pragma once
#include "engine/files/bytes.h"

#include <string>

/// "FF 0A 00": bytes as tests write them down.
inline std::string hex(ByteView bytes)
{
    std::string text;
    for (uint8_t byte : bytes) {
        text += text.empty() ? "" : " ";
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
    return text;
}

// Moves three characters at a time, two digits and a separator; a single digit left at the end is
// ignored.
inline Bytes unhex(std::string_view text)
{
    Bytes bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 3)
        bytes.push_back(uint8_t(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}
