/*
 * Damages asset files at random and loads them, to see that reading, building and destroying what
 * comes out neither crashes nor lets an exception escape. The samples are a packed atlas, a tiny
 * shader and the objects, scenes, clips and controllers of the content folder. Each is spoiled a
 * hundred times and put under its own path into an intact archive in memory, so the loaders, not
 * the archive reader, meet the damage.
 */
#include "log_guard.h"
#include "test_engine.h"
#include "test_files.h"

#include "engine/content/asset_archive.h"
#include "engine/content/sprite_atlas.h"
#include "engine/content/template.h"
#include "engine/files/files.h"
#include "engine/types.h"

#include <gtest/gtest.h>
#include <random>

/// Those whose files are binary have such tests of their own.
TEST(Assets, SurviveBrokenTexts)
{
    TestEngine engine;
    registerEngineTypes();
    allowError("");
    std::string content = testFile("../content").string();
    std::vector<std::pair<std::string, Bytes>> samples{
        {"Assets/a.spriteatlas", SpriteAtlas::pack({{"a", Pixels(3, 3), {}}})},
        {"Assets/a.shader", Bytes{'{', '"', 'n', 'a', 'm', 'e', '"', ':', '5', '}'}}};
    for (auto& file : files::list(content))
        for (auto kind : {".object", ".scene", ".anim", ".controller"})
            if (file.ends_with(kind))
                samples.emplace_back("Assets/" + file, files::read(content + "/" + file).value());
    // Without this, a content folder that was not found would let the test pass with almost
    // nothing tried.
    ASSERT_GT(samples.size(), 10u);

    auto whole = AssetArchive::openFolder(content); // what the broken ones name
    constexpr std::string_view signs = "{}[]\",:-.5eE\\ \n", letters = "0123456789eAz";
    // The seed is fixed, so a failing run can be repeated with the same damage.
    std::mt19937 random(11);
    for (auto& [path, good] : samples)
        for (int round = 0; round < 100; ++round) {
            Bytes bad = good;
            // Replaces one, two or three bytes, depending on the round.
            for (int i = 0; i < 1 + round % 3; ++i) {
                uint8_t& byte = bad[random() % bad.size()];
                auto& others = std::isalnum(byte) ? letters : signs; // often remains a JSON text
                byte = uint8_t(others[random() % others.size()]);
            }
            // One round in ten also cuts the text at a random length, which may be zero.
            if (round % 10 == 0)
                bad.resize(random() % bad.size());
            // The path stays that of the original, as its ending tells what kind of asset it is.
            auto archive = AssetArchive::openBytes(writeArchive({{path, bad}}));
            if (auto asset = archive->loadNow<Template>(path))
                asset->instantiate().destroy();
            else
                archive->loadNow(path, typeOf<Asset>());
            engine.frames(1);
        }
}
