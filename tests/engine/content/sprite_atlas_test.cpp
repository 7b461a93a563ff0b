/*
 * Packs nineteen small pictures into an atlas, loads it back through an archive and finds each one
 * again by name with its size, border and colour.
 */
#include "test_engine.h"

#include "engine/content/asset_archive.h"
#include "engine/content/sprite_atlas.h"

#include <gtest/gtest.h>

TEST(SpriteAtlas, KeepsEachPictureWhole)
{
    TestEngine engine;
    std::vector<SpriteAtlas::Source> sources;
    for (int i = 1; i < 20; ++i) {
        // Widths run from 1 to 17 and heights from 1 to 13; the first picture is 4 by 6. Each has
        // a red value of its own, so a pixel taken from a neighbour would show.
        Pixels pixels(i * 3 % 17 + 1, i * 5 % 13 + 1, Color32(uint8_t(i), 0, 0));
        sources.push_back({"s" + std::to_string(i), pixels, {1, 0, 0, 0}});
    }
    auto archive = AssetArchive::openBytes(
        writeArchive({{"Assets/Atlas/a.spriteatlas", SpriteAtlas::pack(sources)}}));
    auto atlas = archive->loadNow<SpriteAtlas>("Assets/Atlas/a.spriteatlas");
    ASSERT_TRUE(atlas);
    Pixels sheet = atlas->texture().pixels();
    for (auto& [name, pixels, border] : sources) {
        auto sprite = atlas->find(name);
        ASSERT_TRUE(sprite) << name;
        EXPECT_EQ(sprite->size(), Vector2(pixels.width, pixels.height));
        EXPECT_EQ(sprite->border(), border);
        Vector2 low = sprite->rect().min(), high = sprite->rect().max();
        // The pixels around it count when it is drawn larger.
        for (auto [x, y] : {std::pair(low.x, low.y), std::pair(high.x, high.y),
                            std::pair(std::max(low.x - 1, 0.0f), high.y)})
            EXPECT_EQ(sheet.at(int32_t(x), int32_t(y)), pixels.at(0, 0)) << name;
    }
    EXPECT_EQ(atlas->find("s0"), nullptr);
    EXPECT_EQ(atlas->sprites().size(), sources.size());
}
