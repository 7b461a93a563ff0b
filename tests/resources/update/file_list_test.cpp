/*
 * Gives the file cache a folder of loose files and a server with a version and a list, and checks
 * how it sorts the names: "local" for what is good on the disk, "server" for what has to be
 * fetched. The fixture's run() turns both callbacks into one string, in the order of the calls, or
 * gives "failed". The notes that the cache keeps beside the files stay between two runs of a test,
 * and several tests depend on what the run before has left there.
 */
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/update/file_cache.h"

using namespace Tovu;
using StandIn::Fault;
using namespace std::string_literals;

namespace {

/// A folder of loose files and a server that lists what should be in it.
struct FileCacheTest : ClientFolders {
    std::string run()
    {
        heard.clear();
        FileList current;
        bool succeeded = false;
        // Makes one callback for each kind. It holds the pointer to a literal, which lives as long
        // as the program.
        auto hear = [this](const char* what) {
            return [this, what](auto& name, auto& info) {
                heard += filled("{0} {1} {2};", what, name, info.size);
            };
        };
        // The routine writes to current and succeeded after this call, so both are declared before
        // it. The question in the middle always agrees; it is there to count how often it is put,
        // over all runs of a test.
        Routine routine = FileCache::Init(
            current,
            {local, web.url("/"), [this] { return ++asked > 0; }, hear("local"), hear("server")},
            succeeded);
        EXPECT_TRUE(engine.until([&] { return !routine.step(); }));
        return succeeded ? heard : "failed";
    }

    const std::string local = folders().persistent + "/Microend/";
    std::string heard;
    int asked = 0;
};

} // namespace

TEST_F(FileCacheTest, FindsOutWhatIsThere)
{
    expectError("no line of a file list: cut off");
    // The notes say what the files are supposed to be. Only same agrees in notes, size and list;
    // short has two bytes instead of three, older has another number on the server, stray is not
    // in the notes, gone/deep is no longer listed. The largest 32-bit number has to be accepted as
    // well.
    files::write(local + "current_filelist.txt",
                 "\xEF\xBB\xBF"
                 "same\t3\t7\nshort\t3\t7\nolder\t3\t7\ngone/deep\t3\t7\ncut off\t");
    for (auto name : {"same", "older", "gone/deep", "stray"})
        files::write(local + name, "abc");
    files::write(local + "short", "ab");
    web.serve("/version.txt", "1");
    web.serve("/filelist.txt", "same\t3\t7\r\nshort\t3\t7\r\nolder\t3\t4294967295\r\nstray\t3\t1");
    EXPECT_EQ(run(), "local same 3;server short 3;server older 3;server stray 3;");
    // What is not good is deleted at once, and the notes shrink to the files that are left.
    EXPECT_EQ(files::list(local),
              (std::vector<std::string>{"current_filelist.txt", "filelist.md5", "filelist.txt",
                                        "same", "version.txt"}));
    EXPECT_EQ(files::readText(local + "current_filelist.txt"), "\xEF\xBB\xBF"
                                                               "same\t3\t7\n");
    // The same version again: its list is at hand.
    EXPECT_EQ(run(), "local same 3;server short 3;server older 3;server stray 3;");
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(web.seen("/filelist.txt"), "0-");
}

TEST_F(FileCacheTest, AServerThatIsWrongChangesNothing)
{
    allowError("no line of a file list: ");
    allowError("Status Code: 500");
    web.serve("/version.txt", "1");
    web.serve("/filelist.txt", "a\t3\t7");
    EXPECT_EQ(run(), "server a 3;");
    // The version has to differ, or the list at hand would be used without a request. As each
    // failure leaves version 1 in place, each round asks again.
    web.serve("/version.txt", "2");
    allowError("filelist.txt is empty");
    // Nothing, a page, a missing column, a size that is no number, a name listed twice, and an
    // empty line at the end. A single line break at the end would be fine.
    for (std::string list : {"", "<html>", "a\t3", "a\tx\t7", "a\t3\t7\na\t3\t7", "a\t3\t7\n\n"}) {
        web.serve("/filelist.txt", list);
        EXPECT_EQ(run(), "failed") << list;
    }
    web.fault("/filelist.txt", Fault::Status, 500);
    EXPECT_EQ(run(), "failed");
    web.fault("/version.txt", Fault::Status, 500);
    EXPECT_EQ(run(), "failed");
    EXPECT_EQ(files::readText(local + "version.txt"), "1");
    EXPECT_EQ(files::readText(local + "filelist.txt"), "a\t3\t7");
}

/// A cache on the way may still have the list of another version.
TEST_F(FileCacheTest, AsksForTheListOfThatVersion)
{
    std::map<std::string, std::string> cache;
    auto publish = [&](const std::string& version, const std::string& list) {
        web.serve("/version.txt", version);
        web.answer("/filelist.txt", [&cache, list](auto& request) {
            // The first answer for an address is kept for good. If both versions asked for the
            // same address, the second run would hear of old again.
            return StandIn::WebAnswer{200, cache.try_emplace(request.target, list).first->second};
        });
    };
    publish("1", "old\t3\t7");
    EXPECT_EQ(run(), "server old 3;");
    publish("2", "new\t3\t7");
    EXPECT_EQ(run(), "server new 3;");
}

/// One of several servers may be late with it, even for the new address.
TEST_F(FileCacheTest, AListOfTheLastVersionIsAskedForAgain)
{
    web.serve("/version.txt", "1");
    web.serve("/filelist.txt", "old\t3\t7");
    run();
    web.serve("/version.txt", "2");
    // The list is taken, but not noted as that of version 2: the next run asks for it again
    // although the version has not changed.
    EXPECT_EQ(run(), "server old 3;");
    web.serve("/filelist.txt", "new\t3\t7");
    EXPECT_EQ(run(), "server new 3;");
}

/// Whatever byte of its notes the disk changes, the client asks for what it no longer knows.
TEST_F(FileCacheTest, LivesWithDamagedNotes)
{
    allowError("file list");
    allowError("is not allowed");
    web.serve("/version.txt", "1");
    web.serve("/filelist.txt", "a\t3\t7\nb/c\t3\t8\n");
    // The third file is the client's own notes; one line has a fourth column and the other has
    // none, and both have to be read.
    std::map<std::string, std::string> sound = {
        {"a", "abc"},
        {"b/c", "abc"},
        {"current_filelist.txt", "a\t3\t7\t" + std::string(32, 'd') + "\nb/c\t3\t8\n"}};
    auto restore = [&] {
        for (auto& [name, text] : sound)
            files::write(local + name, text);
    };
    restore();
    EXPECT_EQ(run(), "local a 3;local b/c 3;");
    for (std::string name :
         {"version.txt", "filelist.txt", "filelist.md5", "current_filelist.txt"}) {
        // Taken as the last run wrote it, and added to the sound files so that later rounds
        // restore this one, too.
        std::string notes = sound[name] = files::readText(local + name).value();
        for (size_t i = 0; i < notes.size(); ++i) {
            restore();
            std::string damaged = notes;
            // The literal holds a zero byte, a 9 and a line break: the octal escape ends after
            // three digits.
            damaged[i] = "\0009\n"[i % 3];
            files::write(local + name, damaged);
            std::string end = run();
            // The space before the name fits both local and server. Damage may move a file to the
            // server's side, but may not make it vanish from both.
            bool isWhole = end.find(" a 3;") != end.npos && end.find(" b/c 3;") != end.npos;
            EXPECT_TRUE(isWhole) << name << " " << i << ": " << end;
            if (name != "current_filelist.txt") {
                EXPECT_EQ(end, "local a 3;local b/c 3;") << name << " " << i;
            }
        }
    }
}

TEST_F(FileCacheTest, NamesThatLeadElsewhereAreLeftOut)
{
    allowError("is not allowed");
    files::write(folders().persistent + "/x", "mine");
    std::string outside = engine.folder.string() + "/x";
    files::write(outside, "mine");
    // All of these lead out of the folder, name the folder itself, or would do so on another
    // system. The suffix of the last one keeps the zero byte in the string.
    std::string list,
        names[] = {"../x", "a/../../x", outside, "..", "", "c:x", "a\\x", "a/..", "/", "a\0x"s};
    for (auto& name : names)
        list += name + "\t3\t7\n";
    files::write(local + "current_filelist.txt", list);
    // Added after the local notes were written, so only the server lists these two: a path of
    // 38001 characters and a name of 256.
    for (auto& name : {std::string(38000, '/').insert(0, "a"), std::string(256, 'a')})
        list += name + "\t3\t7\n"; // no disk takes them
    web.serve("/version.txt", "1");
    // Dots inside a name lead nowhere else, so this one alone is left.
    web.serve("/filelist.txt", list + "..a/b..\t3\t7");
    EXPECT_EQ(run(), "server ..a/b.. 3;");
    // The bad names were in the local notes, too, where a file that is not good is deleted. These
    // two have four bytes and not three, and must survive.
    EXPECT_EQ(files::readText(folders().persistent + "/x"), "mine");
    EXPECT_EQ(files::readText(outside), "mine");
}
