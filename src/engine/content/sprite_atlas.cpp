/*
 * Packs sprites into one file and cuts them out again. pack() lays the pictures out on a sheet and
 * writes the length of the index, the index as JSON and the sheet as PNG; load() reads them in
 * that same order, so the two must change together. The constructor then makes a Sprite for each
 * place in the index, on the one texture that the atlas owns.
 */
#include "engine/content/sprite_atlas.h"

#include "engine/files/binary.h"
#include "engine/files/json.h"
#include "engine/text/text.h"

SpriteAtlas::SpriteAtlas(std::unique_ptr<Texture> texture, const std::vector<Place>& places)
    : texture_(std::move(texture))
{
    for (auto& [name, rect, border] : places) {
        auto sprite = std::make_unique<Sprite>(*texture_, rect, Vector2(0.5f, 0.5f), border);
        sprite->setName(name);
        // The first of two equal names stays.
        sprites_.try_emplace(name, std::move(sprite));
    }
}

Ptr<Sprite> SpriteAtlas::find(std::string_view name) const
{
    auto at = sprites_.find(name);
    return at == sprites_.end() ? nullptr : at->second.get();
}

std::vector<Sprite*> SpriteAtlas::sprites() const
{
    std::vector<Sprite*> all;
    for (auto& [name, sprite] : sprites_)
        all.push_back(sprite.get());
    return all;
}

/// With its outermost pixels once more around it: a stretched sprite is blended with them.
static void pasteWithEdge(Pixels& sheet, const Pixels& picture, const Rect& place)
{
    // Each paste covers part of the earlier ones: the picture at 0, 0 must come last to stay
    // whole, and the sides before it cover what the corners put there.
    for (auto [x, y] : {std::pair(-1, -1),
                        {1, -1},
                        {-1, 1},
                        {1, 1}, // the corners first
                        {-1, 0},
                        {1, 0},
                        {0, -1},
                        {0, 1},
                        {0, 0}})
        sheet.paste(picture, int32_t(place.x) + x, int32_t(place.y) + y);
}

/// In rows of about the same height, with room between them for their edges.
static Pixels layOut(std::vector<SpriteAtlas::Source>& sources,
                     std::vector<SpriteAtlas::Place>& places)
{
    constexpr int32_t gap = 2;
    // Tallest first, so that a row wastes little height; stable, so that equal heights keep their
    // order.
    std::ranges::stable_sort(sources, std::greater(), [](auto& one) { return one.pixels.height; });
    int64_t area = 0;
    int32_t widest = 0;
    for (auto& one : sources) {
        area += int64_t(one.pixels.width + gap) * (one.pixels.height + gap);
        widest = std::max(widest, one.pixels.width);
    }
    // At least the widest picture with its gap, so that one always fits in an empty row. Three of
    // 30 x 30 take 3072 pixels with gaps; the root, 55, is rounded up to 64, which gives rows of
    // two and one.
    auto width = int32_t(std::bit_ceil(uint32_t(std::max<double>(widest + gap, std::sqrt(area)))));
    int32_t x = 0, y = 0, rowHeight = 0;
    for (auto& one : sources) {
        if (x + one.pixels.width + gap > width) {
            y += rowHeight;
            x = rowHeight = 0;
        }
        Rect rect{float(x), float(y), float(one.pixels.width), float(one.pixels.height)};
        places.push_back({one.name, rect, one.border});
        x += one.pixels.width + gap;
        rowHeight = std::max(rowHeight, one.pixels.height + gap);
    }
    // Without sources the sheet is still 2 x 1.
    Pixels sheet(width, std::max(y + rowHeight, 1));
    // Places were added in the sorted order, so both lists share their indexes.
    for (size_t i = 0; i < sources.size(); ++i)
        pasteWithEdge(sheet, sources[i].pixels, places[i].rect);
    return sheet;
}

Bytes SpriteAtlas::pack(std::vector<Source> sources)
{
    std::vector<Place> places;
    Pixels sheet = layOut(sources, places);
    if (sheet.width > maxPictureSide || sheet.height > maxPictureSide)
        throw BadPicture(filled("the sprites need {0} x {1} pixels", sheet.width, sheet.height));
    BinaryWriter writer;
    std::string index = toJson(places);
    writer.write<uint32_t>(uint32_t(index.size()));
    writer.writeText(index);
    writer.writeBytes(encodePng(sheet));
    return std::move(writer.bytes);
}

std::unique_ptr<Asset> SpriteAtlas::load(ByteView file, const std::string&)
{
    BinaryReader reader(file);
    auto places = fromJson<std::vector<Place>>(reader.readText(reader.read<uint32_t>()));
    auto texture = std::make_unique<Texture>();
    texture->load(reader.readBytes(int64_t(reader.left())));
    return std::make_unique<SpriteAtlas>(std::move(texture), places);
}
