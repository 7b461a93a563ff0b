#pragma once
#include "engine/files/bytes.h"
#include "engine/math.h"

#include <stdexcept>

/// A picture in memory: red, green, blue and alpha of each pixel, the lowest row first.
struct Pixels {
    int32_t width = 0, height = 0;
    Bytes data;

    Pixels() = default;
    Pixels(int32_t width, int32_t height, Color32 fill = {0, 0, 0, 0});

    Color32 at(int32_t x, int32_t y) const;
    void set(int32_t x, int32_t y, Color32 color);
    uint8_t* row(int32_t y) { return data.data() + size_t(y) * width * 4; }
    const uint8_t* row(int32_t y) const { return data.data() + size_t(y) * width * 4; }
    /// Copies a picture in, its lower left corner at (x, y); what lies outside is left out.
    void paste(const Pixels& picture, int32_t x, int32_t y);
};

/// Thrown for files that are no picture, are broken, or whose picture is absurdly large.
class BadPicture : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The longest side of a picture.
inline constexpr int32_t maxPictureSide = 8192;

/// Reads PNG and JPEG. Usable on every thread.
Pixels decodePicture(ByteView file);
Bytes encodePng(const Pixels& pixels);
