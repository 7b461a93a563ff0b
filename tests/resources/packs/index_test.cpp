/*
 * Tests the lookup tables that lead from names to content: paths by group and name, assets by
 * bundle, and sprites by atlas. Well-formed tables are queried first. Then each binary index is
 * replaced by damaged copies and read again, where a cut one must be refused with an exception and
 * an altered one must at least not crash.
 */
#include "game/test_content.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Tovu;

namespace {

struct Index : testing::Test, TestContent {
    static std::string find(std::string_view group, std::string_view name)
    {
        // Stays "-" if the lookup finds nothing, so a miss can stand in the table of cases like
        // any path.
        std::string path = "-";
        IntGroup::tryGetValue(group, name, path);
        return path;
    }
};

} // namespace

TEST_F(Index, FindsPathsByGroupAndName)
{
    // The name begins after the last "Tovu/" folder, so "old/Tovu/b.png" is known as "b.png"
    // alone. ShaderExport is a group just for paths without a Tovu folder, and a path that starts
    // with "Tovu/" belongs to none.
    for (auto file : {"Assets/Tovu/UI/Login.object", "Assets/Tovu/old/Tovu/b.png",
                      "Assets/ShaderExport/Tovu/both.shader", "Assets/ShaderExport/grey.shader",
                      "Assets/Tovu/ShaderExport/odd.shader", "Tovu/none.png", "Assets/other.png"})
        IntGroup::AddFile(file);
    struct {
        const char *group, *name, *path;
    } cases[] = {
        {"Tovu", "UI/Login.object", "Assets/Tovu/UI/Login.object"},
        {"Tovu", "b.png", "Assets/Tovu/old/Tovu/b.png"},
        {"Tovu", "old/Tovu/b.png", "-"},
        {"Tovu", "both.shader", "Assets/ShaderExport/Tovu/both.shader"},
        {"ShaderExport", "grey.shader", "Assets/ShaderExport/grey.shader"},
        {"Tovu", "ShaderExport/odd.shader", "Assets/Tovu/ShaderExport/odd.shader"},
        {"ShaderExport", "odd.shader", "-"},
        {"Tovu", "none.png", "-"},
    };
    for (auto& [group, name, path] : cases)
        EXPECT_EQ(find(group, name), path) << group << " " << name;

    // A second file with the same group and name is reported, and the first path stays.
    expectError("资源组:Tovu b.png重复了!");
    IntGroup::AddFile("Assets/Tovu/b.png");
    EXPECT_EQ(find("Tovu", "b.png"), "Assets/Tovu/old/Tovu/b.png");
}

// The literal holds a zero byte, at which a string_view made without a length would end, so the
// length of 20 is given and must follow any change of the bytes.
TEST_F(Index, TellsWhatIsInABundle)
{
    // Literal bytes, as packers write them: names, then bundle 0 with assets 1 and 2, needing 3.
    write("allassets", std::string_view("\4\1x\3a/b\3a/c\1y\1\0\2\1\2\1\3", 20));
    ABManager::Initialize();
    EXPECT_EQ(ABManager::GetABNameByAssetPath("a/c"), "x");
    // Bundle names and asset paths share one list of names, but a bundle's name must not pass for
    // an asset.
    EXPECT_FALSE(ABManager::HasAssetPath("x"));
    ASSERT_EQ(ABManager::GetDependencies("x").size(), 1);
    EXPECT_EQ(*ABManager::GetDependencies("x")[0], "y");
    EXPECT_TRUE(ABManager::GetDependencies("y").empty());
}

/// Cuts the index at every length and changes every byte.
static void attack(const TestContent& client, const std::string& entry, void (*read)())
{
    auto stream = ResourcesPack::FindBaseStream(entry);
    // Copied before the first try, because each try overwrites the entry in the client's files.
    Bytes whole = readAll(*stream);
    auto tryIt = [&](ByteView bytes) {
        client.write(entry, bytes);
        // Paths added by the try before would otherwise be reported as duplicates.
        IntGroup::Clear();
        try {
            read();
        } catch (const std::exception&) {
            return false;
        }
        return true;
    };
    // Starts with the empty index and ends one byte short of the whole one; each of these must
    // throw.
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(tryIt(ByteView(whole).first(length))) << length;
    // An altered byte may still give a valid index, so the result is ignored. Anything but a
    // std::exception would still end the test.
    for (size_t i = 0; i < whole.size(); ++i)
        for (int change : {1, 0x7f, 0x80, 0xff}) {
            Bytes changed = whole;
            changed[i] ^= uint8_t(change);
            tryIt(changed);
        }
}

TEST_F(Index, HostileOnesAreRefused)
{
    allowError("");
    // The first bundle has two assets and a dependency, so the damage also reaches these parts of
    // the index.
    addBundle("one", {{"Assets/Tovu/a.object", {}}, {"Assets/Tovu/b.object", {}}}, {"two"});
    addBundle("two", {{"Assets/c.object", {}}});
    open();
    attack(*this, "allassets", &ABManager::Initialize);
    write("atlasinfo", indexOf({"Assets/a.spriteatlas", "Assets/gold.png", "Assets/x.object"},
                               {1, 0, 1, 1, 1, 2, 1, 0, 1, 1, 30, 20}));
    attack(*this, "atlasinfo", &TQ::SpritesLoad::Init);
}
