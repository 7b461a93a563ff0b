/*
 * Looks up sprites and moving pictures by their short names and follows them through a change of
 * language. The index written as "atlasinfo" ties picture paths to atlases, and SpritesLoad::Init
 * runs after it is in place. Switching the language changes which path a name leads to, while
 * sprites handed out earlier keep their picture.
 */
#include "game/test_content.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using TQ::SpritesLoad;

namespace {

const std::string root = "Assets/Arts/UIData/Sprites/", english = "Assets/Arts/UIData/lang/英语/";

/// Four sprites; of "ok" there is an English one.
struct Sprites : testing::Test, TestContent {
    Sprites()
    {
        const std::string pictures[] = {root + "common/ok.png", root + "anim_3_1.png",
                                        root + "anim_3_2.png", root + "x/item@coin.png"};
        // The default pictures are 4 by 4 and the English one is 6 by 6, so a size tells which
        // atlas a sprite came from.
        addBundle("atlas", {{"Assets/Atlas/a.spriteatlas",
                             atlasOf({"ok", "anim_3_1", "anim_3_2", "item@coin"}, 4)}});
        addBundle("english", {{"Assets/Atlas/lang_atlas_en_a.spriteatlas", atlasOf({"ok"}, 6)}});
        open();
        write("atlasinfo",
              indexOf({"Assets/Atlas/a.spriteatlas", pictures[0], pictures[1], pictures[2],
                       pictures[3], "Assets/Atlas/lang_atlas_en_a.spriteatlas",
                       english + "common/ok.png"},
                      {2, 0, 4, 1, 2, 3, 4, 5, 1, 6, 0, 4, 1, 4, 4, 2, 7, 8, 3, 4, 4, 4, 4, 4}));
        SpritesLoad::Init();
    }
    static Bytes atlasOf(const std::vector<std::string>& names, int32_t size)
    {
        std::vector<SpriteAtlas::Source> sources;
        for (auto& name : names)
            sources.push_back({name, Pixels(size, size, Color32(9, 9, 9)), {}});
        return SpriteAtlas::pack(std::move(sources));
    }
    void choose(const std::string& code, const std::string& res)
    {
        bool ended = false;
        // The switch ends through a callback, and lookups before that could still see the old
        // language.
        SpritesLoad::SetLang(code, res, [&] { ended = true; });
        EXPECT_TRUE(until([&] { return ended; }));
    }
    Sprite* loaded(const QEL::ISprite::Pointer& sprite)
    {
        // Get() is empty until the picture has arrived, so it is polled; on a timeout the caller
        // gets null.
        until([&] { return sprite->Get(); });
        return sprite->Get();
    }
};

} // namespace

TEST_F(Sprites, AreFoundByNameAndLoadedOnce)
{
    auto sprite = QEL::Tools::s_get_sprite("ok");
    EXPECT_EQ(sprite, SpritesLoad::TryGet("ok"));
    // The width is read before anything has waited for the picture.
    EXPECT_EQ(sprite->width(), 4);
    EXPECT_EQ(loaded(sprite)->size(), Vector2(4, 4));
    EXPECT_TRUE(SpritesLoad::TryGet("coin"));
    expectError("Sprite:none not find!");
    EXPECT_FALSE(SpritesLoad::Get("none"));
    expectError("name:ok other/ok.png repat!");
    // A second path for a known name is reported and ignored; the first one stays.
    SpritesLoad::AddSpriteName("other/ok.png", 1, 1);
    EXPECT_EQ(SpritesLoad::GetAssetPathByName("ok"), root + "common/ok.png");
}

TEST_F(Sprites, FollowTheLanguage)
{
    auto chinese = SpritesLoad::TryGet("ok");
    Sprite* shown = loaded(chinese);
    SpritesLoad::AddSpriteName("other/far.png", 1, 1); // no translation can be found for it
    choose("英语", "en");
    EXPECT_EQ(SpritesLoad::GetAssetPathByName("far"), "other/far.png");
    EXPECT_EQ(SpritesLoad::GetAssetPathByName("ok"), english + "common/ok.png");
    // Without an English version the default path remains in force.
    EXPECT_EQ(SpritesLoad::GetAssetPathByName("coin"), root + "x/item@coin.png");
    EXPECT_EQ(loaded(SpritesLoad::TryGet("ok"))->size(), Vector2(6, 6));
    EXPECT_EQ(chinese->Get(), shown); // for those who still hold it
    // Leads from a sprite already on display to its counterpart in the chosen language; back in
    // the default language it returns the same sprite.
    EXPECT_EQ(SpritesLoad::LangTo(shown)->size(), Vector2(6, 6));
    choose("中文", "");
    EXPECT_EQ(SpritesLoad::GetAssetPathByName("ok"), root + "common/ok.png");
    EXPECT_EQ(SpritesLoad::LangTo(shown), shown);
}

TEST_F(Sprites, MakeMovingPictures)
{
    // Gathers anim_3_1 and anim_3_2 under the number between the underscores. Its size of 7 by 8
    // is its own and not that of its 4 by 4 frames.
    auto cartoon = QEL::Tools::s_get_cartoon("3");
    ASSERT_TRUE(cartoon);
    EXPECT_EQ(cartoon->sprites.size(), 2);
    EXPECT_EQ(cartoon->width, 7);
    EXPECT_EQ(cartoon->height, 8);
    EXPECT_FALSE(TQ::CartoonLoad::Get("4"));
    std::vector<QEL::Cartoon::Pointer> all;
    TQ::CartoonLoad::GetAllCartoon(all);
    // The list is added to and not cleared first, so two calls give the one cartoon twice.
    TQ::CartoonLoad::GetAllCartoon(all);
    EXPECT_EQ(all, (std::vector{cartoon, cartoon}));
}
