/*
 * Tests which pack wins when several hold the same name, and when a pack is deleted, left out or
 * read inside the installed package. Each test writes packs to the places where the client looks
 * for them, opens them together and compares the content found, the version and the files that
 * remain. The installed package is tried both as a folder and as a zip file.
 */
#include "hex.h"
#include "log_guard.h"
#include "resources/assets/bundle_load.h"
#include "resources/client_folders.h"

#include <sys/resource.h>
#include <zip.h>

using namespace Tovu;

namespace {

struct Packs : ClientFolders {
    void put(const std::string& file, const std::string& version, const Entries& entries)
    {
        files::write(file, pack(version, entries));
    }
    /// What the opened packs hold of these names, and their version.
    static std::string opened()
    {
        // Opens the packs anew at each call, so a test can change the files and call it again.
        ResourcesPack::InitUnite();
        std::string text;
        for (auto name : {"a", "b", "c", "d"})
            text += found(name) + " ";
        // The version is absent if no pack could be opened.
        auto& version = ResourcesPack::config.version;
        return text + (version ? toText(*version) : "none");
    }

    const std::string patches = ResourcesPath::LocalBasePath() + "patchs.awb";
    const std::string debug = ResourcesPath::LocalTempPath() + "extended.wp";
    const std::string fullData = ResourcesPath::LocalBasePath() + "FullData.awb";
};

void writeZip(const std::string& path, const std::string& name, const std::string& content,
              bool stored)
{
    // An existing archive would be opened and extended, so the old one is removed first.
    files::remove(path);
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    // The last argument leaves the buffer with the caller. It is read when the archive is closed,
    // so the content must live until then.
    auto source = zip_source_buffer(zip, content.data(), content.size(), 0);
    auto index = zip_uint64_t(zip_file_add(zip, name.c_str(), source, 0));
    zip_set_file_compression(zip, index, stored ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
    ASSERT_EQ(zip_close(zip), 0);
}

} // namespace

TEST_F(Packs, NewerOnesWinAndOldPatchesGo)
{
    // Within one pack the first of two entries with the same name wins, so "a" is "base".
    install("Data.awb", pack("1.1", {{"a", "base"}, {"a", "again"}, {"b", "base"}, {"c", "base"}}));
    EXPECT_EQ(opened(), "base base base - 1.1");
    put(patches, "1.2", {{"b", "patch"}, {"c", "patch"}, {"d", "patch"}});
    EXPECT_EQ(opened(), "base patch patch patch 1.2");
    // The debug pack goes before the others whatever its version, and its 0.1 becomes the version
    // of the whole.
    put(debug, "0.1", {{"c", "debug"}});
    EXPECT_EQ(opened(), "base patch debug patch 0.1");
    files::remove(debug);

    std::string names;
    ResourcesPack::InitUnite();
    ResourcesPack::EachAllFile([&](const std::string& name) { names += name + " "; });
    // Names come from the patch first, then those that just the base has. Each is listed once,
    // although both packs hold b and c.
    EXPECT_EQ(names, "resoruce_config b c d a ");
    EXPECT_TRUE(ResourcesPack::IsExistFile("a"));
    EXPECT_FALSE(ResourcesPack::IsExistFile("A"));

    // A patch must be newer than the base. With the same version it is ignored and deleted.
    put(patches, "1.1", {{"b", "old"}});
    EXPECT_EQ(opened(), "base base base - 1.1");
    EXPECT_FALSE(files::isFile(patches));
    // Without a version it can't be compared, so it is reported and deleted too.
    put(patches, "", {{"b", "no version"}});
    expectError("外部包没有版本文件!删除掉!");
    EXPECT_EQ(opened(), "base base base - 1.1");
    EXPECT_FALSE(files::isFile(patches));
}

/// The player has started the game a second time, which has installed a newer patch.
TEST_F(Packs, AreReadOnWhenOthersTakeTheirPlace)
{
    std::string bundle(textOf(writeArchive({{"Assets/Tovu/A.object", {}}})));
    install("Data.awb", pack("1.0", {}));
    put(patches, "1.1", {{"AB/panels", bundle}});
    ResourcesPack::InitUnite();
    // The extra entry in front moves the bundle to another offset. Opening the path again with the
    // old offset would read wrong bytes, so the file that was opened first must stay in use.
    put(patches, "1.2", {{"a", "newer"}, {"AB/panels", bundle}});
    Shared<AssetArchive> opened;
    auto timer = XTools::TimerMgrObj::Instance();
    // Loading goes on in the timer's update, so without this the wait below would not end with a
    // loaded bundle.
    Engine::current().join(Engine::Phase::Update, "timer", [timer] { timer->Update(); });
    BundleLoad::GetOrLoad("panels", [&](auto& archive) { opened = archive; });
    engine.until([] { return BundleLoad::Get("panels")->isDone; });
    EXPECT_TRUE(opened && opened->find("Assets/Tovu/A.object"));
    // The test's own reference is given up before the bundles are unloaded.
    opened = nullptr;
    BundleLoad::UnloadAll();
}

TEST_F(Packs, AreLeftOutIfTheyCannotBeOpened)
{
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "the sanitizer opens files itself";
#endif
    install("Data.awb", pack("1.1", {{"a", "base"}}));
    put(patches, "1.2", {{"a", "patch"}});
    EXPECT_EQ(opened(), "patch - - - 1.2");
    allowError("Too many open files");
    allowError("资源包失败!");
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    // Just the soft limit becomes 0. The hard one is kept, as a process without privileges
    // couldn't raise it again.
    rlimit none{0, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    EXPECT_NO_THROW(ResourcesPack::InitUnite());
    // Restored before the checks, since the last one has to open the packs again.
    setrlimit(RLIMIT_NOFILE, &files);
    EXPECT_FALSE(ResourcesPack::IsVaild());
    EXPECT_EQ(opened(), "patch - - - 1.2");
}

TEST_F(Packs, APackageIsReadInPlaceIfItsPackIsStored)
{
    put(fullData, "2.0", {{"a", "downloaded"}});
    std::string base = pack("1.0", {{"a", std::string(50, 'x')}});
    // The fixture made a folder at this path, and the zip file has to take its place.
    files::remove(folders().data);
    // A stored pack lies in the zip byte for byte and is read there, even though the full download
    // has the higher version. A compressed one can't be read in place, so the download takes over.
    for (bool stored : {true, false}) {
        writeZip(folders().data, "assets/Data.awb", base, stored);
        StreamingAssetLoad::Release();
        ResourcesPack::InitUnite();
        EXPECT_EQ(found("a"), stored ? std::string(50, 'x') : "downloaded");
        EXPECT_TRUE(StreamingAssetLoad::IsExistFile("Data.awb"));
        EXPECT_EQ(StreamingAssetLoad::GetFileBytes("Data.awb"), Bytes(base.begin(), base.end()));
        PackEntry place = ResourcesPack::Find("a");
        EXPECT_EQ(place.path, stored ? folders().data : fullData);
        // Reads the raw bytes at the reported path, offset and length. For the stored pack that
        // offset has to count from the start of the zip file.
        Bytes bytes(size_t(place.length), 0);
        File(place.path).read(place.offset, bytes);
        EXPECT_EQ(textOf(bytes), found("a"));
    }
}

TEST_F(Packs, WithoutAnyNothingIsFound)
{
    expectError("file: assets/Data.awb not find!");
    expectError("查找内部资源包失败!");
    expectError("查找内外部资源包失败!");
    EXPECT_EQ(opened(), "- - - - none");
    EXPECT_FALSE(ResourcesPack::packRead);
    // The callback is given an entry that tests as false, so callers must check it before they use
    // its path.
    ResourcesPack::Find("a", [](const PackEntry& entry) { EXPECT_FALSE(entry); });
}
