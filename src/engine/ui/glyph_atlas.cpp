/*
 * Packs pictures into horizontal shelves that are stacked from y = 0 upwards and filled from left
 * to right. When add finds no room, the caller must grow or clear and try again; clearing makes
 * every earlier place void.
 */
#include "engine/ui/glyph_atlas.h"

bool GlyphAtlas::add(int width, int height, Place& place)
{
    Shelf* shelf = shelfFor(width + 1, height + 1); // a free pixel keeps neighbours apart
    if (!shelf)
        return false;
    place = {uint16_t(shelf->used), uint16_t(shelf->y), uint16_t(width), uint16_t(height)};
    shelf->used += width + 1;
    return true;
}

/// The lowest shelf that fits without much waste, or a new one.
GlyphAtlas::Shelf* GlyphAtlas::shelfFor(int width, int height)
{
    Shelf* best = nullptr;
    // For a height of 20, shelves from 20 to 27 will do.
    for (auto& shelf : shelves_)
        if (shelf.height >= height && shelf.height <= height + height / 4 + 2 &&
            shelf.used + width <= texture_.width() && (!best || shelf.height < best->height))
            best = &shelf;
    if (best || top_ + height > texture_.height() || width > texture_.width())
        return best;
    shelves_.push_back({top_, height, 0});
    top_ += height;
    return &shelves_.back();
}

bool GlyphAtlas::grow()
{
    // Doubles one side at a time: 256 x 256, 512 x 256, 512 x 512.
    int width = texture_.width(), height = texture_.height();
    if (width == limit && height == limit)
        return false;
    (width == height ? width : height) *= 2;
    texture_.resize(width, height);
    return true;
}

void GlyphAtlas::clear()
{
    shelves_.clear();
    top_ = 0;
}
