/*
 * Runs the logger against real files in a temporary folder with a fixed calendar, so that names
 * and times in the log can be compared literally. Log passes texts on to the Logger singleton,
 * which writes them to its file; the tests call Release before they read it, so that the last
 * lines are on disk. Others cover a missing folder, a full disk, four writing threads, the sink
 * and script hook of the log calls, the folder names and the Singleton base.
 */
#include "engine/files/folders.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/calendar.h"
#include "foundation/log/logger.h"
#include "foundation/log/tovu_log.h"
#include "foundation/resources_path.h"
#include "log_guard.h"
#include "temp_folder.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>

namespace {

/// A client's own folders, at 3 May 2024, 09:07:02.
struct LogWorld {
    // Is destroyed after the destructor's body, so the logger has been released before the folder
    // goes.
    TempFolder root;

    LogWorld()
    {
        setFolders(Folders::under(root.path));
        files::createFolder(Logger::RootPath());
        calendar::set(calendar::dateTime({2024, 5, 3, 9, 7, 2}));
    }
    ~LogWorld()
    {
        Logger::ReleaseInstance();
        calendar::reset();
    }
    std::string logText()
    {
        return files::readText(Logger::RootPath() + "Logger2024-5-3-9-7-2.log").value_or("");
    }
};

std::string times(int count, std::string_view text)
{
    std::string all;
    while (count--)
        all += text;
    return all;
}

} // namespace

TEST(Logger, WritesItsFileDownToTheLastLine)
{
    LogWorld world;
    // An older log is gone by the end of the test, while a file of another name stays.
    files::write(Logger::RootPath() + "Logger2023-1-1-0-0-0.log", std::string_view("old"));
    files::write(Logger::RootPath() + "keep.txt", std::string_view("other"));
    expectError("nobody writes yet");
    Log::Error("nobody writes {0}", "yet");

    Logger::CreateInstance();
    Logger::CreateInstance(); // one is enough
    expectError("no item");
    Log::Debug("dropped");
    Log::Error("no item {0} at {1}", 7); // one argument too few
    Log::Warning("{0} as written");
    Logger::LogDebug("kept {0}", 1);
    console::warning("of the engine");
    expectError("broken");
    Log::Exception(std::runtime_error("broken"));
    Log::Warning("the last line");
    Logger::Instance()->Release();
    Log::Warning("too late");

    std::string text = world.logText();
    std::string rule = times(39, "+-") + "+\n";
    std::string head = "\xEF\xBB\xBF"
                       "2024-05-03 09:07:02\n" +
                       rule + "+" + times(77, " ") + "+\n+" + times(25, " ") +
                       "Logger singleton created." + times(27, " ") + "+\n+" + times(53, " ") +
                       "\t" + times(20, " ") + "+\n" + rule;
    EXPECT_EQ(text.substr(0, head.size()), head);
    // substr throws beyond the end, so the minimum turns a file that is too short into a failed
    // comparison.
    std::string body = text.substr(std::min(text.size(), head.size()));
    // The thread id differs from run to run. It is read off the first line and cut out wherever it
    // recurs, which works because one thread logs everything here.
    std::string tid = body.substr(0, body.find(' ') + 1);
    EXPECT_TRUE(tid.starts_with("tid:"));
    for (size_t at; (at = body.find(tid)) != body.npos;)
        body.erase(at, tid.size());
    // The stack trace holds line numbers of this source, so it is cut out, checked for the file
    // name alone and put back into the expected text.
    auto place = body.substr(std::min(body.find("StackTrace:"), body.size()));
    place = place.substr(0, place.find(" Source"));
    EXPECT_NE(place.find("log_test.cpp:"), place.npos) << place;
    EXPECT_EQ(body, "Error:2024-5-3,9:7:2 no item 7 at {1}\r\n"
                    "Warning:2024-5-3,9:7:2 {0} as written\r\n"
                    "Log:2024-5-3,9:7:2 kept 1\r\n"
                    "Warning:2024-5-3,9:7:2 condition:of the engine, stackTrace:\r\n"
                    "Exception:2024-5-3,9:7:2 Message:broken " +
                        place +
                        " Source:std.runtime_error\r\n"
                        "Warning:2024-5-3,9:7:2 the last line\r\n");
    EXPECT_FALSE(files::isFile(Logger::RootPath() + "Logger2023-1-1-0-0-0.log"));
    EXPECT_TRUE(files::isFile(Logger::RootPath() + "keep.txt"));
    EXPECT_FALSE(Logger::IsHas());
}

TEST(Logger, CostsOnlyTheLogWhereItCantWrite)
{
    LogWorld world;
    files::remove(Logger::RootPath());
    files::write(folders().temporaryCache, std::string_view("a file where the folder should be"));
    Logger::CreateInstance();
    EXPECT_FALSE(Logger::IsHas());
    Log::Warning("nobody hears this");
}

TEST(Logger, GivesUpOnAFullDisk)
{
    LogWorld world;
    Logger::CreateInstance();
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    // Writing past the limit raises SIGXFSZ, which would end the process; with the signal ignored,
    // the write fails with an error instead.
    auto handler = std::signal(SIGXFSZ, SIG_IGN);
    // The header compared in the first test takes 420 bytes, which leaves 180 for lines of at
    // least 39 bytes, so a hundred are far too many. The hard limit keeps its value, since the
    // soft one can't be raised beyond it afterwards.
    rlimit full{600, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    auto first = Logger::Instance();
    for (int i = 0; i < 100; ++i)
        Log::Warning("more than fits");
    // The logger doesn't give up within the Warning calls, so the test polls for it, up to 500
    // times 10 ms or about 5 seconds.
    for (int i = 0; i < 500 && Logger::Instance() == first; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Logger::CreateInstance(); // takes the place of one that gave up
    }
    EXPECT_NE(Logger::Instance(), first);
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);

    Log::Warning("space again");
    Logger::Instance()->Release();
    EXPECT_TRUE(world.logText().ends_with("space again\r\n"));
}

TEST(Logger, KeepsEachThreadsOrder)
{
    LogWorld world;
    Logger::CreateInstance();
    {
        std::vector<std::jthread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([t] {
                for (int i = 0; i < 500; ++i)
                    Log::Warning("<{0}:{1}>", t, i);
            });
    }
    Logger::Instance()->Release();
    std::string text = world.logText();
    for (int t = 0; t < 4; ++t) {
        size_t at = 0;
        // Each search starts at the previous hit: lines of other threads may come between, but an
        // own line out of order is not found.
        for (int i = 0; i < 500 && at != text.npos; ++i)
            at = text.find(filled("<{0}:{1}>", t, i), at);
        EXPECT_NE(at, text.npos) << "thread " << t;
    }
}

TEST(Log, GoesWhereItsSinkSays)
{
    Log::Set(nullptr);
    Log::Error("dropped");
    // The call and __LINE__ have to stay on one source line.
    EXPECT_EQ(Log::GetStackTraceAsset(), filled("tests/foundation/log/log_test.cpp:{0}", __LINE__));

    expectError("of the resources");
    Tovu::LOG::Error("of the resources {0}", 5); // reaches the engine's log
    auto slot = hotfix::find("Tovu.LOG", "__Hotfix_Error");
    ASSERT_TRUE(slot);
    std::string heard;
    // The script function gets the finished text. It refers to a local string, so the slot must be
    // cleared before the test ends.
    slot->fill([&](std::span<Any> args) {
        heard = args[0].to<std::string>();
        return Any();
    });
    Tovu::LOG::Error("to the script {0}", 6);
    slot->clear();
    EXPECT_EQ(heard, "to the script 6");
}

TEST(ResourcesPath, NamesTheFolders)
{
    LogWorld world;
    EXPECT_EQ(ResourcesPath::LocalBasePath(), world.root / "persistent/");
    EXPECT_EQ(ResourcesPath::WritePath(), ResourcesPath::LocalBasePath());
    EXPECT_EQ(ResourcesPath::LocalDataPath(), world.root / "persistent/Data/");
    EXPECT_EQ(ResourcesPath::LocalTempPath(), Logger::RootPath());
    EXPECT_EQ(ResourcesPath::projectPath(), world.root / "data/../");
}

namespace {

struct Shy : Singleton<Shy> {
    // During construction the singleton already counts as present, yet Instance() is null until
    // the constructor has returned.
    Shy() { EXPECT_TRUE(IsHas() && !Instance()); }
};

} // namespace

TEST(Singleton, IsMadeOnceUntilItIsReleased)
{
    EXPECT_FALSE(Shy::IsHas());
    Shy::CreateInstance();
    auto first = Shy::Instance();
    Shy::CreateInstance();
    EXPECT_TRUE(first && first == Shy::Instance());
    Shy::ReleaseInstance();
    EXPECT_TRUE(!Shy::IsHas() && !Shy::Instance());
    Shy::CreateInstance();
    EXPECT_NE(Shy::Instance(), first);
    Shy::ReleaseInstance();
}
