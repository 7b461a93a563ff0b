/*
 * Runs the file functions on real temporary folders: writing, listing, copying, moving and
 * removing, then open files, the engine's folders and the fence around them. Listing gives paths
 * relative to its folder, files only, and serves throughout as proof that nothing else was left
 * behind. Reading something absent gives an empty result, while writing, copying and moving throw
 * std::system_error when they fail.
 */
#include "temp_folder.h"
#include "test_engine.h"

#include "engine/files/folders.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

using Names = std::vector<std::string>;

TEST(Files, WritesCreateFoldersReplaceAndLeaveNothingBeside)
{
    TempFolder temp;
    std::string path = temp / "a/背景/x.txt";
    EXPECT_EQ(files::size(path), -1);
    EXPECT_FALSE(files::read(path));
    files::write(path, "a long first text");
    // The second text is shorter, so any rest of the first would show.
    files::write(path, "second");
    EXPECT_EQ(files::readText(path), "second");
    EXPECT_EQ(files::list(temp.path), Names{"a/背景/x.txt"});
    EXPECT_FALSE(files::readText(temp / "a")) << "a folder is no file";
}

TEST(Files, AFailedWriteKeepsTheOldFile)
{
    TempFolder temp;
    files::write(temp / "f/old", "old");
    files::createFolder(temp / "f/taken/below");
    // A folder that is not empty can't be replaced by a file, and below, a file can't serve as a
    // folder. The list afterwards also shows that neither failure left a half-written file.
    EXPECT_THROW(files::write(temp / "f/taken", "x"), std::system_error);
    EXPECT_THROW(files::write(temp / "f/old/x", "x"), std::system_error);
    EXPECT_EQ(files::list(temp.path), Names{"f/old"});
    EXPECT_EQ(files::readText(temp / "f/old"), "old");
}

TEST(Files, WhatAWriterHasLeftGoesAfterADay)
{
    TempFolder temp;
    auto yesterday = std::filesystem::file_time_type::clock::now() - std::chrono::hours(25);
    // Only the first name has the full form: a file name, two numbers joined by a dash, then
    // ".new". The others lack both numbers, the second number, or the name in front, so they stay
    // despite their age.
    for (auto name : {"a/x.txt.12-3.new", "a/x.txt.new", "x.12.new", "12-3.new"}) {
        files::write(temp / name, "x");
        std::filesystem::last_write_time(temp / name, yesterday);
    }
    // This name fits but the file is fresh, so age has to count as well.
    files::write(temp / "y.12-4.new", "another client writes it now");
    files::removeUnfinished(temp.path);
    EXPECT_EQ(files::list(temp.path), (Names{"12-3.new", "a/x.txt.new", "x.12.new", "y.12-4.new"}));
}

TEST(Files, FoldersAreCopiedMovedAndRemovedWithoutFollowingLinks)
{
    TempFolder temp, outside;
    files::write(outside / "precious", "p");
    files::write(temp / "from/a", "1");
    files::write(temp / "from/sub/b", "2");
    std::filesystem::create_directory_symlink(outside.path, temp / "from/link");
    // This link leads back to the folder above, so following it would never end.
    std::filesystem::create_directory_symlink(temp.path, temp / "from/circle");

    EXPECT_EQ(files::list(temp / "from"), (Names{"a", "sub/b"}));
    // The target already has a file of this name: copying merges into the folder and replaces it.
    files::write(temp / "to/a", "stays a file, gets new content");
    files::copy(temp / "from", temp / "to");
    EXPECT_EQ(files::list(temp / "to"), (Names{"a", "sub/b"}));
    EXPECT_EQ(files::readText(temp / "to/a"), "1");

    files::move(temp / "to/a", temp / "new/folder/a");
    EXPECT_EQ(files::readText(temp / "new/folder/a"), "1");
    EXPECT_FALSE(files::isFile(temp / "to/a"));
    EXPECT_THROW(files::move(temp / "to/a", temp / "x"), std::system_error);

    // Removing takes the link itself, not what it points to, and a path that does not exist is no
    // error.
    files::remove(temp / "from");
    files::remove(temp / "never was");
    EXPECT_FALSE(files::isFolder(temp / "from"));
    EXPECT_EQ(files::list(outside.path), Names{"precious"});
}

TEST(Files, MovesAcrossVolumes)
{
    struct stat here, there;
    // A rename can't cross file systems, so a move has to copy and then delete. The test makes
    // sense only if both places are on different devices.
    if (stat("/dev/shm", &there) != 0 || stat("/tmp", &here) != 0 || here.st_dev == there.st_dev)
        GTEST_SKIP() << "one volume only";
    TempFolder temp;
    std::string far = "/dev/shm/" + std::filesystem::path(temp.path).filename().string();
    files::write(far + "/a/b", "1");
    files::write(temp / "file", "old");
    files::move(far + "/a/b", temp / "file");
    EXPECT_EQ(files::readText(temp / "file"), "1");
    files::write(far + "/a/b", "2");
    // This moves the whole folder, so nothing stays behind in shared memory.
    files::move(far, temp / "tree");
    EXPECT_EQ(files::list(temp.path), (Names{"file", "tree/a/b"}));
    EXPECT_FALSE(files::isFolder(far));
}

TEST(Files, AnOpenFileIsReadWhileAnotherWrites)
{
    TempFolder temp;
    File writer(temp / "log/x", File::Create);
    writer.append(bytesOf("hello "));
    File reader(temp / "log/x");
    writer.append(bytesOf("world"));
    writer.write(0, bytesOf("H"));
    uint8_t buffer[20];
    // The buffer is longer than the file, so the count tells where it ends: 6 + 5 = 11 bytes, with
    // the first one overwritten in place. From 8 on there are 3 left, and beyond the end none.
    ASSERT_EQ(reader.read(0, buffer), 11u);
    EXPECT_EQ(textOf({buffer, 11}), "Hello world");
    EXPECT_EQ(reader.read(8, buffer), 3u);
    EXPECT_EQ(reader.read(100, buffer), 0u);
    // Extend keeps the content; the writer is still open at this time.
    EXPECT_EQ(File(temp / "log/x", File::Extend).size(), 11);
    EXPECT_THROW(File(temp / "none"), std::system_error);
    EXPECT_FALSE(File());
}

TEST(Files, AreReadToTheirEndEvenIfTheyTellNoSize)
{
    // Files under /proc report a size of 0, so a reader that trusts the size would return nothing.
    std::ifstream facts("/proc/cpuinfo"); // whose numbers change, but not its lines
    auto lines = std::count(std::istreambuf_iterator<char>(facts), {}, '\n');
    EXPECT_GT(lines, 0);
    EXPECT_EQ(std::ranges::count(files::readText("/proc/cpuinfo").value(), '\n'), lines);
}

TEST(Folders, AreAbsoluteWithoutASlashAtTheEnd)
{
    // The folders are shared by the whole process and must be put back at the end.
    Folders before = folders();
    EXPECT_EQ(before.persistent.front(), '/');
    EXPECT_NE(before.persistent, before.temporaryCache);
    setFolders({"/a/b/../package.zip", "/a//assets/", "/p/", "/"});
    EXPECT_EQ(folders().data, "/a/package.zip");
    EXPECT_EQ(folders().streamingAssets, "/a/assets");
    EXPECT_EQ(folders().persistent, "/p");
    setFolders(before);
}

TEST(FileFence, KeepsTheGameAwayFromOtherFiles)
{
    TestEngine engine;
    TempFolder home;
    files::write(home / "diary", std::string_view("5"));
    std::string own = folders().persistent + "/own";
    files::createFolder(home / "large");
    files::createFolder(folders().persistent);
    // The link is made before the fence stands, as its target lies outside.
    std::filesystem::create_directory_symlink(home / "large", folders().persistent + "/link");
    {
        FileFence fence;
        files::write(own, std::string_view("1"));
        // Climbs out of the allowed folder with ".." and down into the other one.
        std::string around =
            folders().persistent + "/../.." + home.path.substr(home.path.rfind('/'));
        // System calls stop at the zero byte and see only the diary, while the whole text seems to
        // end at the allowed file.
        std::string cut = (home / "diary") + std::string(1, 0) + "/../../../../../../.." + own;
        // As text this stays inside, but the system follows the link to home/large first, whose
        // parent is home.
        std::string behind = folders().persistent + "/link/../diary";
        for (auto& path : {home / "diary", around + "/diary", cut, behind}) {
            EXPECT_EQ(files::readText(path), std::nullopt);
            EXPECT_THROW(File{path}, std::system_error);
            EXPECT_THROW(files::copy(path, own), std::system_error);
            EXPECT_THROW(files::write(path, std::string_view("6")), std::system_error);
            EXPECT_THROW(files::remove(path), std::system_error);
            EXPECT_THROW(files::move(path, own), std::system_error);
            EXPECT_THROW(files::copy(own, path), std::system_error);
            EXPECT_THROW(File(path, File::Create), std::system_error);
        }
        EXPECT_THROW(files::createFolder(home / "new"), std::system_error);
        // The path ends at the allowed file, yet writing it would create "new" on the way, which
        // is checked below.
        std::string back = home / "new/../../../../../../../../.." + own;
        EXPECT_THROW(files::write(back, std::string_view("6")), std::system_error);
        EXPECT_FALSE(files::isFolder(home / "new"));
        // A link within the allowed folder may still be used, even though it leads outside.
        EXPECT_NO_THROW(files::write(folders().persistent + "/link/pack", std::string_view("7")));
        EXPECT_THROW(files::list(home.path), std::system_error);
        EXPECT_TRUE(files::readText("/proc/cpuinfo")) << "the client asks what machine this is";
    }
    // The fence ended with its block, so the diary can be read again and proves unchanged.
    EXPECT_EQ(files::readText(home / "diary"), "5");
    EXPECT_EQ(files::readText(own), "1");
}
