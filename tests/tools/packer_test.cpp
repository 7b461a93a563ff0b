/*
 * Checks that the client's own loaders can read what the packer makes, and that the packer reports
 * what they could not. The fixture writes a small content folder, packed() turns it into entries
 * and a package, and install() puts these where the client reads and starts its loaders. The tests
 * change single files and then look at sprites, texts, the patch or the list of problems.
 */
#include "log_guard.h"
#include "packer/packer.h"

#include "engine/scene/scene.h"
#include "engine/types.h"
#include "engine/ui/image.h"
#include "foundation/resources_path.h"
#include "game/test_content.h"
#include "resources/assets/ra_load.h"
#include "resources/packs/package.h"
#include "resources/packs/text_load.h"
#include "resources/update/program_config.h"
#include "resources/update/start_init.h"

#include <gtest/gtest.h>

using namespace Tovu;

namespace {

/// A content folder that is packed and then read by the client.
struct PackerTest : testing::Test, TestContent {
    PackerTest()
    {
        registerEngineTypes();
        put("program_config", "1.3.0\nshop\n");
        put("Data/a.txt", "first");
        put("Start/first.scene",
            R"({"children": {"Logo": {"include": "Assets/Tovu/UI/Coin.object"}}})");
        put("Tovu/Panel.object",
            R"({"children": {"Coin": {"include": "Assets/Tovu/UI/Coin.object"}}})");
        put("Tovu/UI/Coin.object", R"({"Image": {"sprite": "Assets/Arts/Icons/coin.png"}})");
        put("Atlas/icons.spriteatlas", R"({"folders": ["Arts/Icons"]})");
        put("Arts/Icons/coin.png", textOf(picture(5, 4)));
    }
    ~PackerTest()
    {
        // This state is static, so it would otherwise reach into the next test.
        StreamingAssetLoad::Release();
        ProgramConfig::instance = nullptr;
    }

    void put(const std::string& file, std::string_view text) const
    {
        files::write(content + "/" + file, text);
    }
    // Expects packing to report no problem. `package` is replaced at each call, so it belongs to
    // the version packed last.
    packs::Entries packed(const std::string& version)
    {
        Packer packer(content);
        auto entries = packs::complete(packer.pack(), version);
        EXPECT_EQ(packer.problems, std::vector<std::string>());
        package = packer.package();
        return entries;
    }
    // `base` lies outside the client's data folder, so a later patch can still be compared with
    // it. Data.awb must be in `package` before that is written, and the old assets are released
    // before open() so that the new files are read.
    void install(const packs::Entries& entries)
    {
        packs::write(base, entries);
        package["Data.awb"] = *files::read(base);
        files::remove(folders().data);
        packs::writePackage(folders().data, package);
        StreamingAssetLoad::Release();
        open();
    }
    static void open()
    {
        ResourcesPack::InitUnite();
        IntGroup::Clear();
        ABManager::Initialize();
        TQ::SpritesLoad::Init();
    }

    const std::string content = folder.string() + "/content", base = folder.string() + "/Data.awb";
    packs::Entries package;
};

} // namespace

TEST_F(PackerTest, TheClientFindsEverythingInItsPackage)
{
    install(packed("1.0.7"));
    // There are two versions: 1.3.0 comes from program_config, 1.0.7 from the call to packed().
    EXPECT_EQ(toText(ProgramConfig::Default().version), "1.3.0");
    EXPECT_EQ(toText(*ResourcesPack::config.version), "1.0.7");
    EXPECT_EQ(TQ::TextLoad::GetString("a.txt"), "first");
    EXPECT_EQ(TQ::SpritesLoad::Get("coin")->width(), 5);

    SceneObject* panel = nullptr;
    RALoad::InstantiateTemplate("Panel", [&](SceneObject* made) { panel = made; });
    ASSERT_TRUE(until([&] { return panel; }));
    auto shown = panel->find("Coin")->get<Image>()->sprite();
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->size(), Vector2(5, 4));
    EXPECT_TRUE(AssetManager::GetRequest("Assets/Atlas/icons.spriteatlas")); // in the background
}

TEST_F(PackerTest, LeavesOutWhatEditorsLeave)
{
    put("Tables/ConfigValueLO.json", R"([{"id":"A","content":"new"}])");
    // Packed with the genuine table already in place, so only the leftovers can make a difference.
    auto clean = packed("1.0.0");
    for (auto file : {"Tables/ConfigValueLO.json~", "Tables/.ConfigValueLO.json.swp", "Tables/4913",
                      "Data/a.txt~", "Tovu/.Panel.object.swp", "build_settings~"})
        put(file, "[]");
    EXPECT_EQ(packed("1.0.0"), clean);
    // The comparison covers the entries but not `package`, which is checked separately.
    EXPECT_FALSE(package.contains("build_settings~"));
}

TEST_F(PackerTest, ATranslatedPictureBearsTheNameOfItsOriginal)
{
    // The two pictures share a name, so their widths of 5 and 7 tell which one is shown.
    put("Arts/UIData/Sprites/ok.png", textOf(picture(5, 4)));
    put("Arts/UIData/lang/英语/ok.png", textOf(picture(7, 4)));
    put("Atlas/ui.spriteatlas", R"({"folders": ["Arts/UIData/Sprites"]})");
    put("Atlas/lang_atlas_en_a.spriteatlas", R"({"folders": ["Arts/UIData/lang/英语"]})");
    install(packed("1.0.0"));
    auto shownIn = [&](const std::string& code) {
        // There are two things to wait for: the language being set, and then the sprite's picture,
        // which can be null at first.
        bool isSet = false;
        TQ::SpritesLoad::SetLang(code, "en", [&] { isSet = true; });
        EXPECT_TRUE(until([&] { return isSet; }));
        auto sprite = TQ::SpritesLoad::Get("ok");
        EXPECT_TRUE(until([&] { return sprite->Get(); }));
        return sprite->Get()->size();
    };
    EXPECT_EQ(shownIn("中文"), Vector2(5, 4));
    EXPECT_EQ(shownIn("英语"), Vector2(7, 4));
    // Going back shows that the translated picture does not stay.
    EXPECT_EQ(shownIn("中文"), Vector2(5, 4));
}

TEST_F(PackerTest, TheFirstSceneNeedsNoPack)
{
    // Without install(), nothing adds Data.awb to the package, so the scene has to open without
    // it.
    packed("1.0.0");
    packs::writePackage(folders().data + ".zip", package);
    files::remove(folders().data);
    files::move(folders().data + ".zip", folders().data);
    StreamingAssetLoad::Release();
    StartInit::Open();
    auto logo = Scene::current().find("Logo");
    ASSERT_TRUE(logo);
    EXPECT_EQ(logo->get<Image>()->sprite()->size(), Vector2(5, 4));
}

TEST_F(PackerTest, ReportsWhatTheClientCouldNotRead)
{
    put("Tovu/Bad.object", "{\n  \"Imgae\": {},\n  \"active\": \"yes\", \"children\": [1]\n}");
    put("Tovu/Loop.object", "{\n  \"include\": \"Assets/Tovu/Loop.object\"\n}");
    put("Tovu/Short.object", "{\n");
    put("Arts/torn.png", "no picture");
    for (auto expected :
         {"Arts/torn.png", "Tovu/Bad.object", "Tovu/Loop.object", "Tovu/Short.object"})
        allowError(expected);
    Packer packer(content);
    packer.pack();
    const char* expected[] = {
        "Arts/torn.png can't be loaded: neither PNG nor JPEG",
        "Tovu/Bad.object:2: there is no component Imgae",
        "Tovu/Bad.object:3: \"yes\" does not fit bool",
        "Tovu/Bad.object:3: children must stand in braces, by their names",
        "Tovu/Loop.object can't be loaded: the template includes itself",
        "Tovu/Loop.object:2: there is no template Assets/Tovu/Loop.object",
        "Tovu/Short.object can't be loaded: line 2: syntax error",
    };
    // Asserted before the loop, which indexes by the expected count. The problems must come in
    // this order, but only their beginnings are compared.
    ASSERT_EQ(packer.problems.size(), std::size(expected));
    for (size_t i = 0; i < std::size(expected); ++i)
        EXPECT_TRUE(packer.problems[i].starts_with(content + "/" + expected[i]))
            << packer.problems[i];
}

TEST_F(PackerTest, RefusesATableThatIsThereTwice)
{
    // Only the same file name in another folder counts as a clash; the .cn file beside the first
    // is not reported.
    for (auto file : {"ConfigValueLO.json", "ConfigValueLO.cn.json", "old/ConfigValueLO.json"})
        put(std::string("Tables/") + file, "[]");
    Packer packer(content);
    packer.pack();
    EXPECT_EQ(packer.problems,
              std::vector{content + "/Tables/old/ConfigValueLO.json:1: " + content +
                          "/Tables/ConfigValueLO.json is the same table"});
}

TEST_F(PackerTest, NeedsAFirstScene)
{
    // The whole folder is absent, and still the missing scene is the one problem reported.
    Packer packer(content + "/nowhere");
    packer.pack();
    EXPECT_EQ(packer.problems, std::vector{content + "/nowhere/Start/first.scene is missing"});
}

TEST_F(PackerTest, APatchHoldsWhatHasChanged)
{
    install(packed("1.0.0"));
    put("Data/a.txt", "second");
    put("Data/b.txt", "new");
    auto patch = packs::changes(packed("1.0.1"), packs::read(base));
    std::string names;
    for (auto& [name, bytes] : patch)
        names += name + " ";
    // The order is that of the entries. Besides the two texts, resoruce_config and filelist.txt
    // differ as well, while untouched files such as Panel.object stay out.
    EXPECT_EQ(names, "Data/a.txt Data/b.txt resoruce_config filelist.txt ");
    packs::write(ResourcesPath::LocalBasePath() + "patchs.awb", patch);
    open();
    EXPECT_EQ(TQ::TextLoad::GetString("a.txt"), "second");
    EXPECT_EQ(TQ::TextLoad::GetString("b.txt"), "new");
    // The panel is not in the patch, so it must still be found through the base.
    EXPECT_TRUE(ABManager::HasAssetPath("Assets/Tovu/Panel.object"));
}
