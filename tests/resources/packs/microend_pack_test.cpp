#include "engine/files/digest.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "foundation/utility/files.h"
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/needs.h"
#include "resources/packs/microend_pack.h"
#include "resources/published_files.h"
#include "resources/update/ab_server_info.h"

using namespace Tovu;
using StandIn::Fault;

namespace {

/// A client that loads its content on demand; "AB/..." is not fetched at the start.
struct MicroendTest : ClientFolders {
    MicroendTest()
    {
        // Asks for the instance in each frame, since restart() replaces the timer manager while
        // this callback stays joined.
        Engine::current().join(Engine::Phase::LateUpdate, "late",
                               [] { XTools::TimerMgrObj::Instance()->LateUpdate(); });
        ABServerInfo::current().microend_url = web.url("/");
        web.serve("/version.txt", "1");
        // Each line holds a name, the size in bytes and a check number. The sizes must match what
        // is served below, or the download counts as failed.
        web.serve("/filelist.txt", "resoruce_config\t3\t1\nAB/a\t2\t1\nAB/b\t2\t1\n");
        web.serve("/resoruce_config", "1.0");
        web.serve("/AB/a", "aa");
        web.serve("/AB/b", "bb");
        // Stands in for the dialog: keeps the action of the button and returns a function that
        // tells whether the notice is still up. A second notice while one is shown fails the test.
        needs::oneButton = [this](auto&, auto&, auto&, bool closable, auto action) {
            EXPECT_FALSE(closable);
            EXPECT_FALSE(isShown) << "one notice at a time";
            ++notices;
            isShown = true;
            confirm = action;
            return [this] { return isShown; };
        };
        install("Data.awb", pack("1.0", {}));
    }
    ~MicroendTest()
    {
        restart();
        ABServerInfo::instance = nullptr;
    }

    void open()
    {
        bool isOpen = false;
        Routine routine = ResourcesPack::InitMicroend(
            std::make_shared<ResourcesPack::MicroendInitInfo>(), [&] { isOpen = true; });
        // The routine advances one step per check. A notice that comes up meanwhile is pressed, so
        // a passing fault delays the opening but doesn't stop it.
        EXPECT_TRUE(engine.until([&] {
            routine.step();
            if (!isOpen)
                press();
            return isOpen;
        }));
    }
    /// The button of the notice, if there is one.
    void press()
    {
        // The flag is cleared before the action runs, because the action may fail again and show
        // the next notice at once.
        if (std::exchange(isShown, false))
            confirm();
    }
    /// The client is ended and begins anew, with nothing but its files.
    void restart()
    {
        // Retries that still wait are run off first, so that none is left for the next client. The
        // packs go after that, and the timers last.
        MicroendPack::OnNetSucce();
        ResourcesPack::Release();
        XTools::TimerMgrObj::ReleaseInstance();
        XTools::TimerMgrObj::CreateInstance();
        // Answers are dropped but the count of notices is kept, so a test sees the total over its
        // restarts.
        heard.clear();
        isShown = false;
    }
    void find(const std::string& name)
    {
        // The answer may come at once or many frames later. An entry without a readable file is
        // noted as "-", as in "none=-;".
        ResourcesPack::Find(name, [this, name](const PackEntry& entry) {
            heard += name + "=" + files::readText(entry.path).value_or("-") + ";";
        });
    }

    // Answers in order of arrival, each as name, "=", content and ";".
    std::string heard;
    std::function<void()> confirm;
    int notices = 0;
    bool isShown = false;
};

} // namespace

TEST_F(MicroendTest, FetchesAnEntryOnceForAllWhoAsk)
{
    open();
    // A plain lookup doesn't fetch, it just tells what is already there.
    EXPECT_EQ(found("AB/a"), "-");
    find("AB/a");
    find("AB/a");
    find("none");
    // A name that isn't in the list is answered at once, while the two for AB/a wait for one
    // download.
    EXPECT_EQ(heard, "none=-;");
    EXPECT_TRUE(engine.until([&] { return heard == "none=-;AB/a=aa;AB/a=aa;"; })) << heard;
    find("AB/a");
    EXPECT_EQ(heard, "none=-;AB/a=aa;AB/a=aa;AB/a=aa;");
    // One request from the first byte on has served all three who asked.
    EXPECT_EQ(web.seen("/AB/a"), "0-");
    open(); // as the next start
    EXPECT_EQ(found("AB/a"), "aa");
}

TEST_F(MicroendTest, OneNoticeServesAllThatFail)
{
    allowError("url:");
    open();
    // Four faults wait for each file, one for each of its next four requests.
    for (int i = 0; i < 4; ++i) {
        web.fault("/AB/a", Fault::LoginPage); // of another length
        web.fault("/AB/b", Fault::Status, 500);
    }
    int waiting = 0;
    // Counts the calls and passes them on to the original, to know when both files have given up
    // and wait for the notice.
    auto asking = hotfix::find("Tovu.MicroendPack", "__Hotfix_BeginNetCheck");
    asking->fill([&](std::span<Any> args) {
        ++waiting;
        return asking->callOriginal(args);
    });
    find("AB/a");
    find("AB/b");
    EXPECT_TRUE(engine.until([&] { return waiting == 2; }));
    // The hook refers to local variables, so it is removed as soon as it has counted.
    asking->clear();
    EXPECT_EQ(heard, "");
    EXPECT_EQ(notices, 1);
    // Taken away without its button being pressed, so both still wait and a new notice must come
    // up.
    isShown = false; // a change of language destroys all dialogs
    engine.frames(3);
    EXPECT_EQ(notices, 2);
    press();
    // "AB/a=aa;" has 8 characters, so 16 means that both answers are there, in either order.
    EXPECT_TRUE(engine.until([&] { return heard.size() == 16; })) << heard;
    // Each file takes four faulty requests and a good one: 2 * 5 = 10.
    EXPECT_EQ(web.requests("/AB/a").size() + web.requests("/AB/b").size(), 10u);
}

TEST_F(MicroendTest, TheNextPacksAnswerWhoStillWaits)
{
    open();
    find("AB/a");
    ResourcesPack::Release(); // as a reload of the debug pack does
    // No packs are open now, so the request must be kept without an answer until the next ones
    // are.
    engine.frames(3);
    EXPECT_EQ(heard, "");
    open();
    EXPECT_TRUE(engine.until([&] { return heard == "AB/a=aa;"; })) << heard;
}

/// The next packs may download the same file.
TEST_F(MicroendTest, DownloadsEndWithTheirPacks)
{
    open();
    web.answer("/AB/a", [](auto&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return StandIn::WebAnswer{200, "aa"};
    });
    find("AB/a");
    // The packs are released just when the server has the request, so the download is really under
    // way.
    ASSERT_TRUE(engine.until([&] { return web.requests("/AB/a").size() == 1; }));
    ResourcesPack::Release();
    // The condition never holds, so this lets 0.2 seconds pass, longer than the 0.1 the server
    // waits. An answer taken too late would leave a file behind.
    engine.until([] { return false; }, 0.2);
    EXPECT_TRUE(files::list(XTools::Utility::GetUpdateTempPath()).empty());
}

/// Hundreds would follow at once.
TEST_F(MicroendTest, AFileOfAnotherSizeHoldsUpTheNext)
{
    allowError("url:");
    // The list claims 9 bytes but "short" has 5, so the download of either file would fail.
    web.serve("/filelist.txt", "Data/a\t9\t1\nData/b\t9\t1\n");
    web.serve("/Data/a", "short");
    web.serve("/Data/b", "short");
    Routine opening =
        ResourcesPack::InitMicroend(std::make_shared<ResourcesPack::MicroendInitInfo>());
    // The step must still report that it goes on when the notice appears. An opening that gave up
    // would never meet the condition.
    EXPECT_TRUE(engine.until([&] { return opening.step() && notices > 0; }));
    EXPECT_TRUE(web.requests("/Data/b").empty());
}

TEST_F(MicroendTest, AsksAgainForListsThatCannotBeFetched)
{
    allowError("version.txt");
    web.fault("/version.txt", Fault::Status, 500);
    open();
    // The fault hits one request. The button, pressed by open(), starts the second attempt, which
    // succeeds.
    EXPECT_EQ(notices, 1);
    EXPECT_EQ(found("resoruce_config"), "1.0");
}

TEST_F(MicroendTest, DrawsTheNoticeWhereThereAreNoDialogs)
{
    // Without a dialog the notice has to appear as an object in the scene instead.
    needs::oneButton = [](auto&&...) { return nullptr; };
    int retries = 0;
    MicroendPack::BeginNetCheck([&] { ++retries; });
    // The second caller joins the notice that is already there, and the end of the failure runs
    // both retries.
    MicroendPack::BeginNetCheck([&] { ++retries; });
    EXPECT_TRUE(Scene::current().find("netcheckgui"));
    engine.frames(1);
    MicroendPack::OnNetSucce();
    EXPECT_EQ(retries, 2);
    // The position counts from the middle of the screen to the middle of the box: x = 750 / 2 + 0
    // - 200 / 2 = 275 and y = 1334 / 2 + 100 - 50 / 2 = 742.
    EXPECT_EQ(MicroendPack::ToScenePoint({0, 100}, {200, 50}, {750, 1334}),
              (Rect{275, 742, 200, 50}));
}

/// The server publishes anew while the client runs, has ended in the middle, or gets ready.
TEST_F(MicroendTest, FetchesWhatIsPublishedNow)
{
    allowError("url:");
    PublishedFiles server(web, "/", "/");
    server.publish({{"resoruce_config", "1.0"}, {"AB/a", "oldold"}, {"AB/b", "bb"}});
    open();
    // The client still has the old list with 6 bytes for this file. It must accept the new content
    // without a notice.
    server.publish({{"AB/a", "longer than before"}});
    find("AB/a");
    EXPECT_TRUE(engine.until([&] { return heard == "AB/a=longer than before;"; })) << heard;
    EXPECT_EQ(notices, 0);

    // The file vanishes from the list and the server while the client believes in it. The answer
    // is then an empty entry, not a notice that would come up for ever.
    web.serve("/version.txt", "none any more");
    web.serve("/filelist.txt", "resoruce_config\t3\t1\n");
    web.answer("/AB/b", nullptr);
    find("AB/b");
    EXPECT_TRUE(engine.until([&] { return heard.ends_with("AB/b=-;"); })) << heard;
    EXPECT_EQ(notices, 0);

    restart();
    server.publish({{"AB/a", "oldold"}});
    open();
    web.fault("/AB/a", Fault::Silence, 4);
    find("AB/a");
    size_t before = web.requests("/AB/a").size();
    EXPECT_TRUE(engine.until([&] { return web.requests("/AB/a").size() > before; }));
    engine.frames(20);
    restart();
    // As long as the content that was broken off, so the size can't tell them apart. A download
    // that resumed the old part would give a mix of both.
    server.publish({{"AB/a", "NEWNEW"}});
    open();
    find("AB/a");
    EXPECT_TRUE(engine.until([&] { return heard == "AB/a=NEWNEW;"; })) << heard;

    restart();
    server.publish({{"Data/1", "old"}, {"Data/2", "old"}});
    // The first request for Data/2 publishes both files anew before it is answered. Had Data/1
    // already arrived as "old", it must be fetched again, or the client would hold files of two
    // versions.
    web.answer("/Data/2", [&, isFirst = true](auto&) mutable { // while the client gets ready
        if (std::exchange(isFirst, false))
            std::thread([&] { server.publish({{"Data/1", "new"}, {"Data/2", "new"}}); }).join();
        return StandIn::WebAnswer{200, "new"};
    });
    open();
    EXPECT_EQ(found("Data/1") + found("Data/2"), "newnew");
}

TEST_F(MicroendTest, KeepsWhatHasArrivedWhateverElseIsMissing)
{
    open();
    // This file gets no answer, and AB/b must neither wait for it nor be lost with it.
    web.fault("/AB/a", Fault::Silence);
    find("AB/a");
    find("AB/b");
    EXPECT_TRUE(engine.until([&] { return heard == "AB/b=bb;"; }));
    restart();
    open();
    find("AB/b");
    // Checked without a frame in between, so the answer comes from the file kept before the
    // restart.
    EXPECT_EQ(heard, "AB/b=bb;");
    EXPECT_EQ(web.seen("/AB/b"), "0-");
}

/// Over a plain line anybody may have swapped it.
TEST_F(MicroendTest, TakesAScriptOnlyFromWhomItTrusts)
{
    allowError("is not https");
    struct {
        const char* what;
        bool allowHttp;
        std::string md5, found;
        // Without a digest a plain line isn't even asked. With a digest the file is fetched first
        // and dropped if it doesn't match.
        size_t downloads; // in two starts
    } cases[] = {{"a plain line", false, "", "-", 0},
                 {"another digest", false, std::string(32, 'a'), "-", 1},
                 {"its digest", false, md5(bytesOf("script")), "script", 1},
                 {"a build that allows it", true, "", "script", 1}};
    web.serve("/filelist.txt", "resoruce_config\t3\t1\nData/DyncDll.dll\t6\t1\n");
    web.serve("/Data/DyncDll.dll", "script");
    for (auto& [what, allowHttp, md5, expected, downloads] : cases) {
        // Takes away what the case before has stored, so that each one begins with nothing
        // downloaded.
        files::remove(ResourcesPath::MicroendPath());
        // The server's record of requests grows over all cases, so the count before is subtracted
        // below.
        size_t before = web.requests("/Data/DyncDll.dll").size();
        buildSettings.allowHttp = allowHttp;
        ABServerInfo::current().update_dll_md5 = md5;
        open();
        EXPECT_EQ(found("Data/DyncDll.dll"), expected) << what;
        EXPECT_EQ(files::isFile(ResourcesPath::MicroendPath() + "Data/DyncDll.dll"),
                  expected != "-")
            << what;
        // The second start must not fetch the file again, even if the first has refused it.
        open();
        EXPECT_EQ(web.requests("/Data/DyncDll.dll").size() - before, downloads) << what;
    }
}

/// Lines break, servers publish anew, clients are ended in the middle: the next undisturbed start
/// has what is published.
TEST_F(MicroendTest, EndsWithWhatIsPublishedWhateverHappens)
{
    allowError("");
    PublishedFiles server(web, "/", "/");
    server.publish({{"resoruce_config", "1.0"},
                    {"Data/1", "1"},
                    {"Data/2", "22"},
                    {"AB/a", "aaaaaaaaaa"},
                    {"AB/b", "bbbbbbbbbb"},
                    {"AB/c", "c"}});
    // The fixed seed gives the same run of faults, lengths and publications each time, so a
    // failure can be repeated.
    std::mt19937 random(7);
    for (int game = 0; game < 150; ++game) {
        for (int i = random() % 4; i > 0; --i)
            server.disturb(random);
        Routine opening =
            ResourcesPack::InitMicroend(std::make_shared<ResourcesPack::MicroendInitInfo>());
        // A game lasts up to 59 frames but the moment of publishing goes up to 119, so in about
        // three of four games nothing is published.
        int end = int(random() % 60), publishing = int(random() % 120);
        bool asked = false;
        for (int frame = 0; frame < end; ++frame) {
            bool isOpen = !opening.step();
            press();
            // Asks once per game, in the first frame in which the opening has finished.
            if (isOpen && !std::exchange(asked, true))
                for (auto name : {"AB/a", "AB/b", "AB/c"})
                    find(name);
            if (frame == publishing)
                server.publishSome(random);
            // False at the first check and true at the second, so one frame passes.
            engine.until([&, n = 0]() mutable { return n++ > 0; });
        }
        // The routine is dropped before the packs and timers it works with, wherever it stood.
        opening = {};
        restart();
    }
    // Faults of earlier games may still wait for their requests, so this start presses notices
    // too, until all have been answered.
    open();
    for (auto& [name, content] : server.content())
        find(name);
    EXPECT_TRUE(engine.until([&] {
        press();
        return std::ranges::count(heard, ';') == int(server.content().size());
    }));
    // Compares the stored files themselves, so that leftovers of an older publication are noticed
    // even if the lookups were answered.
    for (auto& [name, content] : server.content())
        EXPECT_EQ(files::readText(ResourcesPath::MicroendPath() + name), content) << name;
}
