#pragma once
#include "engine/draw/texture.h"

/// One texture of many small pictures. It grows as they come in; what is placed stays where it is.
class GlyphAtlas {
public:
    struct Place {
        uint16_t x = 0, y = 0, width = 0, height = 0;
    };
    static constexpr int limit = 4096; // what every phone's textures can hold
    static constexpr int start = 256;

    /// False: it has to grow first.
    bool add(int width, int height, Place& place);
    /// False: it is as large as it may be.
    bool grow();
    void clear();

    Texture& texture() { return texture_; }
    const Texture& texture() const { return texture_; }

private:
    struct Shelf {
        int y, height, used;
    };
    Shelf* shelfFor(int width, int height);

    int top_ = 0;
    std::vector<Shelf> shelves_;
    Texture texture_{start, start, Texture::Format::Alpha};
};
