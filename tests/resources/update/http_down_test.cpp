/*
 * Checks both ways of downloading a file, against a server that breaks off, sends error pages or
 * ignores ranges. The first way keeps a record of the expected size beside an unfinished file,
 * under the same name with _size_ behind it; a file without a record counts as complete. The
 * second has no record and relies on the server's answer to the range. Each test compares the
 * bytes on the disk and the ranges that were asked for.
 */
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/update/web_request_down.h"

using namespace Tovu;
using StandIn::Fault;

namespace {

struct HttpDownTest : ClientFolders {
    // Without a file the bytes stay in memory. It waits for the end, good or bad; the caller looks
    // at the error.
    HttpDown run(const std::string& path, const std::string& file = {})
    {
        HttpDown down = file.empty() ? HttpFactory::Down(web.url(path), 0)
                                     : HttpFactory::Down(web.url(path), file, 0);
        EXPECT_TRUE(engine.until([&] { return down->isDone(); })) << path;
        return down;
    }

    // The folder deep does not exist at first, so a download has to create it.
    const std::string file = folders().temporaryCache + "/deep/file";
    const std::string content = "0123456789";
};

} // namespace

TEST_F(HttpDownTest, DownloadsIntoMemory)
{
    web.serve("/a.txt", content);
    auto down = run("/a.txt");
    EXPECT_EQ(textOf(down->bytes), content);
    EXPECT_EQ(down->error, "");
    EXPECT_EQ(down->size, 10);
    EXPECT_EQ(down->progress(), 1);

    expectError("Status Code: 404-Not Found Message: not found");
    down = run("/none");
    EXPECT_TRUE(down->error.starts_with(
        "Request finished Successfully, but the server sent an error. Status Code: 404"));
    // The error page belongs to the message and must not be taken for content.
    EXPECT_TRUE(down->bytes.empty());
}

/// What an earlier download left, what goes wrong then, and what is asked for until it is there.
TEST_F(HttpDownTest, EveryFaultEndsInTheRightBytes)
{
    allowError("url:");
    // A record of 0 stands for an unknown size. With a known size of 10 and ten bytes present,
    // nothing is asked for; with an unknown one, 10- finds nothing and the file is fetched from 0.
    // A record of 12 for a file of 10 means another file, so the part is dropped. After a part of
    // 4 and a break after 3 bytes more, the next request starts at 7.
    struct {
        const char* what;
        std::optional<std::string> present, record;
        std::optional<std::pair<Fault, int64_t>> fault;
        std::string ranges;
    } cases[] = {
        {"nothing there", {}, {}, {}, "0-"},
        {"a part", "0123", "10", {}, "4-"},
        {"a part of unknown size", "0123", "0", {}, "4-"},
        {"all but the record's end", content, "10", {}, ""},
        {"all, of unknown size", content, "0", {}, "10- 0-"},
        {"a record that is none", "0123", "x", {}, "-"},
        {"another file now", "abcd", "12", {}, "4- 0-"},
        {"more than there is", "0123456789abc", "20", {}, "13- 0-"},
        {"an empty file", "", "10", {}, "0-"},
        {"an error page", {}, {}, {{Fault::Status, 503}}, "0- 0-"},
        {"an error page behind a part", "0123", "10", {{Fault::Status, 500}}, "4- 4-"},
        {"a break", {}, {}, {{Fault::BreakAfter, 3}}, "0- 3-"},
        {"a second break", "0123", "10", {{Fault::BreakAfter, 3}}, "4- 7-"},
        {"an ignored range", "abcd", "10", {{Fault::IgnoreRange, 0}}, "4-"},
        {"no length", {}, {}, {{Fault::NoLength, 0}}, "0-"},
        {"no length behind a part", "abcd", "0", {{Fault::NoLength, 0}}, "4-"},
    };
    int number = 0;
    for (auto& [what, present, record, fault, ranges] : cases) {
        files::remove(folders().temporaryCache);
        if (present)
            files::write(file, *present);
        if (record)
            files::write(file + "_size_", *record);
        // Each case has its own address, so that the server's notes of the ranges begin empty.
        std::string path = "/" + std::to_string(++number);
        web.serve(path, content);
        if (fault)
            web.fault(path, fault->first, fault->second);
        if (ranges == "-") { // a file without a record is complete
            // The record x tells no size and is treated like none: the four bytes are taken as the
            // whole file.
            EXPECT_EQ(run(path, file)->size, int64_t(present->size()));
            EXPECT_EQ(web.seen(path), "");
            continue;
        }
        HttpDown down = run(path, file);
        if (!down->error.empty()) {
            // A part that is left without its record would pass as complete in the next run.
            EXPECT_TRUE(!files::isFile(file) || files::isFile(file + "_size_")) << what;
            down = run(path, file);
        }
        EXPECT_EQ(down->error, "") << what;
        EXPECT_EQ(files::readText(file), content) << what;
        EXPECT_EQ(down->bytesDownloaded, 10) << what;
        EXPECT_EQ(web.seen(path), ranges) << what;
        // Only the file itself is left; the record goes when the download is complete.
        EXPECT_EQ(files::list(folders().temporaryCache).size(), 1) << what;
    }
}

/// What a server sends beyond what was listed, and what it says of its troubles.
TEST_F(HttpDownTest, TakesNoMoreThanItMust)
{
    allowError("url:");
    struct {
        const char* what;
        std::optional<Fault> fault;
        int64_t most;
        bool isGood;
    } cases[] = {{"as long as listed", {}, 10, true},
                 {"longer", {}, 9, false},
                 {"longer without a word", Fault::NoLength, 9, false}};
    for (auto& [what, fault, most, isGood] : cases) {
        files::remove(folders().temporaryCache);
        web.serve("/a", content);
        if (fault)
            web.fault("/a", *fault);
        HttpDown down = HttpFactory::Down(web.url("/a"), file, 0);
        // Set before the engine gets its next turn, while nothing has arrived yet.
        down->mostBytes = most;
        EXPECT_TRUE(engine.until([&] { return down->isDone(); })) << what;
        EXPECT_EQ(down->error.empty(), isGood) << what;
        EXPECT_EQ(files::list(folders().temporaryCache).size(), size_t(isGood)) << what;
    }
    web.answer("/page", [](auto&) { return StandIn::WebAnswer{500, std::string(9 << 20, 'x')}; });
    // The page has 9 << 20 = 9437184 bytes; the message takes just a little of it, in memory as
    // well as with a file.
    EXPECT_LT(run("/page")->error.size(), 400u);
    EXPECT_LT(run("/page", folders().temporaryCache + "/page")->error.size(), 400u);
}

TEST_F(HttpDownTest, AFullDiskIsAnErrorAndNoFile)
{
    allowError("cannot create directories");
    // No folder can be created where a plain file has that name, so the download cannot even open
    // its file.
    files::write(folders().temporaryCache + "/deep", "a file in the folder's place");
    web.serve("/a", content);
    EXPECT_NE(run("/a", file)->error, "");
    EXPECT_FALSE(files::isFile(file));
}

TEST_F(HttpDownTest, ADroppedDownloadGoesOnLater)
{
    web.serve("/a", content);
    web.fault("/a", Fault::Silence, 4);
    HttpDown down = HttpFactory::Down(web.url("/a"), file, 0);
    EXPECT_TRUE(engine.until([&] { return down->bytesDownloaded == 4; }));
    EXPECT_FALSE(down->isDone());
    EXPECT_EQ(down->size, 10);
    down.reset();
    engine.frames(2);
    // The record has to be on the disk already; it is what lets the next download begin at 4 and
    // not take the four bytes for the whole.
    EXPECT_EQ(files::readText(file + "_size_"), "10");
    run("/a", file);
    EXPECT_EQ(files::readText(file), content);
    EXPECT_EQ(web.seen("/a"), "0- 4-");
}

TEST_F(HttpDownTest, TheOtherWayNeedsNoRecord)
{
    struct {
        const char* what;
        std::string present;
        std::optional<Fault> fault;
        std::string result;
    } cases[] = {
        {"nothing there", "", {}, "0123456789"},
        {"a part", "0123", {}, "0123456789"},
        {"all", "0123456789", {}, "0123456789"},
        {"more than there is", "0123456789a", {}, "responseCode:416"},
        {"an ignored range", "abcd", Fault::IgnoreRange, "0123456789"},
        {"an error page", "0123", Fault::Status, "responseCode:500"},
    };
    // The number goes into the address as a query. Drawing one here tells where the count stands,
    // and each row must use exactly the next.
    int32_t number = WebRequestDown::GetNextRandom();
    for (auto& [what, present, fault, result] : cases) {
        files::write(file, present);
        web.serve("/a", content);
        if (fault)
            web.fault("/a", *fault, 500);
        HttpDown down = WebRequestDown::Down(web.url("/a"), file, 0);
        EXPECT_TRUE(engine.until([&] { return down->isDone(); })) << what;
        EXPECT_EQ(down->error.empty() ? files::readText(file) : down->error, result) << what;
        EXPECT_EQ(web.requests("/a").back().target, filled("/a?{0}", ++number)) << what;
    }
    // The last row failed with an error page, which must not be appended to the part.
    EXPECT_EQ(files::readText(file), "0123"); // to go on with
}
