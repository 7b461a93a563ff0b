#include "engine/files/digest.h"
#include "engine/platform/device.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "engine/types.h"
#include "engine/ui/canvas.h"
#include "foundation/log/logger.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "recording_bridge.h"
#include "resources/client_folders.h"
#include "resources/needs.h"
#include "resources/packs/kept_packs.h"
#include "resources/types.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/start_init.h"
#include "test_files.h"

#include <csignal>
#include <sys/resource.h>

using namespace Tovu;
using StandIn::Fault;

namespace {

std::string textFrom(const Bytes& bytes)
{
    return std::string(textOf(bytes));
}

/// With all art that it may show.
std::string packedFirstScene()
{
    auto content = AssetArchive::openFolder(testFile("../content").string());
    std::vector<std::pair<std::string, Bytes>> files;
    for (auto& entry : content->entries())
        for (auto folder : {"Start/", "Arts/Shapes/", "Arts/UIData/", "Fonts/", "Tovu/Plain/"})
            if (entry.path.starts_with(std::string("Assets/") + folder))
                files.emplace_back(entry.path, content->read(entry));
    return textFrom(writeArchive(files));
}

/// The whole start, from the installed package to the main scene.
struct StartInitTest : ClientFolders {
    StartInitTest()
    {
        registerEngineTypes();
        registerResourceTypes();
        // Packed once for all tests, since the content does not change between them.
        static const std::string firstScene = packedFirstScene();
        install("start", firstScene);
        install("LoginURL.txt", web.url("/info"));
        install("program_config", "1.2.3\nofficial\n");
        serveInfo();
        // The same version as in the package, so no newer program is announced unless a test
        // serves another row.
        web.serve("/programs", "official\t1.2.3\thttp://page/\n");
        web.serve("/patches", "");
        // The start screen goes only when the first panel is there. Here it is there as soon as
        // the main scene is; a test that always says no keeps the screen.
        needs::panelExists = [](auto& name) {
            return name == "LoginPanel" && Scene::current().find("Main");
        };
    }
    ~StartInitTest()
    {
        // These outlive a test, and the next one installs other packs under the same names.
        AssetManager::Clear();
        TQ::SpritesLoad::Clear();
        SpriteAtlasInfo::Clear();
        IntGroup::Clear();
        ABServerInfo::instance = nullptr;
        if (auto logger = Logger::Instance())
            logger->Release();
    }

    // The extra lines come last, and a later line overrides an earlier one: isMicroend=1 in them
    // wins over the 0 above. Tests change a single setting that way.
    void serveInfo(const std::string& more = {})
    {
        std::string text = "// settings\r\n40\r\nisMicroend=0\r\nerrorTitle=Error\r\n"
                           "errorContent=Try again\r\nerrorBtn=Again\r\nprogramTitle=New\r\n"
                           "programBtn=Get it\r\nmobileTitle=Mobile\r\nmobileContent={0}?\r\n";
        text += "program_url=" + web.url("/programs") + "\r\nresources_url=" + web.url("/patches") +
                "\r\npatch_url=" + web.url() + "\r\n" + more;
        web.serve("/info", text);
    }

    /// What every client needs to reach the main scene.
    static Entries content()
    {
        using Content = TestContent;
        std::string scene = "Assets/Arts/Levels/main.scene";
        // Tests rely on the order: the bundle with the main scene comes first, and the file a,
        // whose text shows which pack was read, comes last.
        return {{"AB/levels", textFrom(writeArchive(
                                  {{scene, Content::bytes(R"({"children": {"Main": {}}})")}}))},
                {"AB/allshader.shader", textFrom(writeArchive({}))},
                {"allassets", textFrom(Content::indexOf({"levels", scene, "allshader.shader"},
                                                        {2, 0, 1, 1, 0, 2, 0, 0}))},
                {"atlasinfo", textFrom(Content::indexOf({}, {0, 0, 0}))},
                {"a", "old"}};
    }
    /// The same for a client that fetches it file by file.
    void serveMicro()
    {
        std::string list;
        for (auto& [name, text] : content()) {
            // The sizes are those of the served files. The number behind them is the same for all;
            // it only has to differ from the client's notes where a file should count as changed.
            list += filled("{0}\t{1}\t7\n", name, text.size());
            web.serve("/micro/" + name, text);
        }
        web.serve("/micro/version.txt", "1");
        web.serve("/micro/filelist.txt", list);
        serveInfo("isMicroend=1\nmicroend_url=" + web.url("/micro/"));
    }
    std::string row(const std::string& version, const std::string& path, const Entries& entries)
    {
        // Serves the pack and returns its line for the list of patches, with the digest and size
        // of just these bytes. The list itself has to be served by the caller.
        std::string bytes = pack(version, entries);
        web.serve(path, bytes);
        return filled("{0}\t{1}\t{2}\t{3}\n", version, path, md5(bytesOf(bytes)), bytes.size());
    }

    // Null once the start is over, which is how the tests recognise the end.
    static StartInit* screen() { return Scene::current().findAny<StartInit>(); }
    /// The title of the dialog that the player sees sooner or later.
    std::string dialog()
    {
        // Also ends when the screen is gone, so that a start which asks nothing gives "none" at
        // once and not after the time limit.
        bool isShown = engine.until([] { return !screen() || screen()->dialog.isVisable(); });
        return isShown && screen() ? screen()->dialog.title->text() : "none";
    }
    /// With a finger.
    void press()
    {
        auto& button = screen()->dialog.ok->object();
        auto camera = button.inParents<Canvas>()->camera();
        // From the middle of the button through the world to the screen, so that the press takes
        // the way of a real touch through the canvas.
        Vector2 point = camera->worldToScreen(button.toWorld(button.rect()->rect().center())).xy();
        // Each phase gets a frame of its own, or the button would not see the finger go down and
        // up.
        for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
            input::setTouch(0, phase, point);
            engine.frames(1);
        }
    }
    bool reachesTheGame()
    {
        return engine.until([] { return !screen() && Scene::current().find("Main"); });
    }
};

} // namespace

TEST_F(StartInitTest, BringsAnEmptyClientUpToDate)
{
    allowError("url:");
    allowError("版本更新失败:补丁:1.0.2:");
    install("Data.awb", pack("1.0.0", content()));
    // Two patches in a row: the second replaces a and leaves b from the first, which gives newest
    // and b further down. It breaks after 20 bytes, so the first start ends in an error with one
    // patch complete.
    web.serve("/patches", row("1.0.1", "/1.awb", {{"a", "new"}, {"b", "b"}}) +
                              row("1.0.2", "/2.awb", {{"a", "newest"}}));
    web.fault("/2.awb", Fault::BreakAfter, 20);
    StartInit::Open();
    EXPECT_EQ(dialog(), "Error");
    web.serve("/dll", "script"); // a new hot fix, meanwhile
    std::string digest = md5(bytesOf("script"));
    serveInfo("update_dll_url=" + web.url("/dll") + "\nupdate_dll_md5=" + digest);
    // The player closes the game with the error still open and starts it again.
    screen()->object().destroy();
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(found("a") + found("b"), "newestb");
    // The complete patch is not fetched twice, and the broken one goes on at byte 20.
    EXPECT_EQ(web.seen("/1.awb") + "," + web.seen("/2.awb"), "0-,0- 20-");
    EXPECT_EQ(persistent(), "ABServerInfo.txt d/" + digest + " patchs.awb patchs.awb.md5");
    // The parts are removed once they have been merged into the one pack of patches.
    EXPECT_FALSE(files::isFolder(folders().temporaryCache + "/UpdateTemp"));

    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(found("a"), "newest");
    // Unchanged since the second start: a third one finds the patches installed. The three lists
    // below are read at each of the three starts.
    EXPECT_EQ(web.seen("/1.awb") + "," + web.seen("/2.awb"), "0-,0- 20-");
    EXPECT_EQ(web.seen("/info") + web.seen("/programs") + web.seen("/patches"),
              "0- 0- 0-0- 0- 0-0- 0- 0-");
}

/// What the operators have corrected leads on with the next press.
TEST_F(StartInitTest, TheRetryButtonReadsTheSettingsAgain)
{
    allowError("");
    install("Data.awb", pack("1.0.0", content()));
    web.serve("/dll", "script");
    std::string none = web.url("/none"), digest = md5(bytesOf("script"));
    // Ends with the name of the digest, so that a row only has to append a right or a wrong one.
    std::string hotfix = "update_dll_url=" + web.url("/dll") + "\nupdate_dll_md5=";
    struct {
        const char* what;
        // The wrong digest has the proper length, so it is refused by comparison and not by its
        // form. In the second row the list stays out of reach, but the update is skipped and does
        // not need it.
        std::string wrong, right;
    } cases[] = {
        {"the address of a list", "resources_url=" + none, ""},
        {"the same, and no update for now", "resources_url=" + none,
         "skipUpdate=1\nresources_url=" + none},
        {"the digest of a hot fix", hotfix + std::string(32, 'a'), hotfix + digest},
        {"its address", "update_dll_url=" + none + "\nupdate_dll_md5=" + digest, hotfix + digest},
        {"a hot fix that is taken back", hotfix + std::string(32, 'a'), ""},
    };
    auto check = [&] {
        for (auto& [what, wrong, right] : cases) {
            // Each row starts as a new client, or a hot fix of the row above would already be
            // there.
            files::remove(folders().persistent);
            serveInfo(wrong);
            StartInit::Open();
            EXPECT_NE(dialog(), "none") << what;
            // Served before the press: the game can be reached only if the button reads the
            // settings again, and not just the list that failed.
            serveInfo(right);
            press();
            EXPECT_TRUE(reachesTheGame()) << what;
        }
    };
    check();

    files::remove(folders().data + "/assets/Data.awb");
    // The list of the package's files is kept, and would still name the archive that was just
    // removed.
    StreamingAssetLoad::Release();
    std::string bytes = pack("1.0.0", content());
    // The version file lies beside the archive, with its ending replaced: full.awb has
    // full.version.txt. For none.awb there is no such file, hence the dialog.
    web.serve("/full.version.txt", "1.0\t" + md5(bytesOf(bytes)));
    web.serve("/full.awb", bytes);
    serveInfo("complete_data_url=" + web.url("/none.awb"));
    StartInit::Open();
    EXPECT_EQ(dialog(), "更新");
    serveInfo("complete_data_url=" + web.url("/full.awb"));
    press();
    EXPECT_TRUE(reachesTheGame());
}

TEST_F(StartInitTest, SpeaksThePlayersLanguageFromTheBeginning)
{
    allowError("url:");
    install("Data.awb", pack("1.0.0", content()));
    install("ABServerInfo.txt", "\n40\nupdataContent=[40:请等待][10:Wait]\nerrorTitle=[40:更新]"
                                "[10:Update]\nerrorContent=[40:失败][10:It failed]\n");
    needs::language = [] { return 10; };
    // The server takes the request and says nothing, so what the screen shows can only come from
    // the settings in the package.
    web.fault("/info", Fault::Silence);
    StartInit::Open();
    EXPECT_TRUE(engine.until([&] { return !web.seen("/info").empty(); }));
    EXPECT_EQ(screen()->text->text(), "Wait");
    screen()->object().destroy();
    // Now there is no connection at all, and the error, too, has to be told in the texts of the
    // package.
    web.close();
    StartInit::Open();
    EXPECT_EQ(dialog(), "Update");
    EXPECT_EQ(screen()->dialog.content->text(), "It failed");
    web.open();
    press();
    EXPECT_TRUE(reachesTheGame());
}

/// No file grows beyond the limit.
TEST_F(StartInitTest, TellsThePlayerThatTheDiskIsFull)
{
    allowError("");
    // A write beyond the limit would end the process by this signal. With the signal ignored, the
    // write fails with an error that the client can report.
    signal(SIGXFSZ, SIG_IGN);
    auto limitFiles = [](rlim_t size) {
        // Only the soft limit changes. The hard one stays open, so that the test can raise the
        // limit again.
        rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    install("Data.awb", pack("1.0.0", content()));
    web.serve("/patches", row("1.0.1", "/1.awb", {{"b", std::string(100'000, 'b')}}));
    // Set after the package is installed, so that it hits only what the client writes.
    limitFiles(50'000);
    StartInit::Open();
    EXPECT_EQ(dialog(), "Error");
    EXPECT_TRUE(screen()->dialog.content->text().starts_with("硬盘空间不足"));
    limitFiles(RLIM_INFINITY);
    press();
    EXPECT_TRUE(reachesTheGame());
    // The 50000 bytes that fitted are kept, and the second attempt goes on behind them.
    EXPECT_EQ(web.seen("/1.awb"), "0- 50000-");
}

TEST_F(StartInitTest, SkipsTheUpdate)
{
    install("Data.awb", pack("1.0.0", content()));
    serveInfo("skipUpdate=1");
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    // Neither a patch nor a request for the list of programs: the second part is empty.
    EXPECT_EQ(found("a") + web.seen("/programs"), "old");
    // Nobody but the user may read or write there.
    EXPECT_EQ(std::filesystem::status(folders().persistent).permissions(),
              std::filesystem::perms::owner_all);
}

TEST_F(StartInitTest, StopsAtANewerProgram)
{
    auto& bridge = RecordingBridge::install();
    install("Data.awb", pack("1.0.0", content()));
    web.serve("/programs", "official\t1.2.4\thttp://page/\n");
    StartInit::Open();
    EXPECT_EQ(dialog(), "New");
    press();
    EXPECT_EQ(bridge.opened, std::vector<std::string>{"http://page/"});
    // Time enough to go on by mistake. The page is open, the dialog is gone, and the game must
    // still wait for the new program.
    engine.frames(30);
    EXPECT_TRUE(screen() && !screen()->dialog.isVisable());
    screen()->object().destroy();

    expectError("is no page");
    // The address comes from the server and is handed to the system, which would open a local file
    // as well. So the button does nothing here, and the count stays at one.
    web.serve("/programs", "official\t1.2.4\tfile:///tmp/evil.desktop\n");
    StartInit::Open();
    EXPECT_EQ(dialog(), "New");
    press();
    EXPECT_EQ(bridge.opened.size(), 1u);
}

/// A power cut may leave a file of the right length without its content.
TEST_F(StartInitTest, DownloadsAnewWhatTheDiskHasDamaged)
{
    allowError("");
    std::string bytes = pack("1.0.0", content());
    serveInfo("complete_data_url=" + web.url("/full/Data.awb"));
    web.serve("/full/Data.version.txt", "1.0\t" + md5(bytesOf(bytes)));
    web.serve("/full/Data.awb", bytes);
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    std::string archive = folders().persistent + "/FullData.awb";
    // The size and the version file still fit, so the damage shows only when the archive is read.
    // The error then has to lead to a new download, or each start would fail in the same way.
    files::write(archive, std::string(bytes.size(), 0));
    StartInit::Open();
    EXPECT_EQ(dialog(), "Error");
    press();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(web.seen("/full/Data.awb"), "0- 0-");

    files::remove(archive);
    // From here on the package holds nothing, and every file comes singly.
    install("Data.awb", pack("1.0.0", {}));
    serveMicro();
    StartInit::Open();
    // Waits for the question about the download, which the press answers.
    dialog();
    press();
    EXPECT_TRUE(reachesTheGame());
    for (std::string name : {"allassets", "AB/levels"}) {
        std::string file = ResourcesPath::MicroendPath() + name;
        files::write(file, std::string(size_t(files::size(file)), '\0'));
        AssetManager::Clear(); // or it would still be in memory
        StartInit::Open();
        // The index is read before the game can start, so its damage is an error first, then a
        // question about the download.
        for (std::string title : {"Error", "Mobile"}) // a bundle is fetched without a word
            if (name == "allassets") {
                EXPECT_EQ(dialog(), title);
                press();
            }
        EXPECT_TRUE(reachesTheGame()) << name;
        // One download when the client was new and one after the damage.
        EXPECT_EQ(web.seen("/micro/" + name), "0- 0-");
    }
}

/// What keeps the game from starting may be a hot fix.
TEST_F(StartInitTest, ARetryDownloadsAnewOnlyWhatCannotBeRead)
{
    allowError("资源包当中没有包含版本文件!");
    install("Data.awb", pack("1.0.0", {}));
    serveMicro();
    // The start never counts as finished, so its screen stays and can be asked to try again
    // although the main scene is there.
    needs::panelExists = [](auto&) { return false; };
    StartInit::Open();
    dialog();
    press();
    ASSERT_TRUE(engine.until([] { return Scene::current().find("Main"); }));
    // The number is the total so far. A plain retry fetches nothing; the first suspicion fetches
    // the file once more, and a second one adds no download.
    for (auto [isSuspected, downloads] : {std::pair{false, 1}, {true, 2}, {true, 2}}) {
        if (isSuspected)
            KeptPacks::Suspect();
        // Stepped by hand, because the test needs the end of just this attempt. The dialog's
        // button is pressed in between, or it would wait for the player.
        Routine again = screen()->TryAgain();
        EXPECT_TRUE(engine.until([&] {
            if (screen()->dialog.isVisable())
                screen()->dialog.OnOkBtnClick();
            return !again.step();
        }));
        EXPECT_EQ(web.requests("/micro/a").size(), size_t(downloads));
    }
}

TEST_F(StartInitTest, DownloadsTheFullData)
{
    allowError("url:");
    allowError("file: assets/Data.awb not find!"); // the package has none
    expectError("FullData.awb");
    std::string bytes = pack("1.0.0", content()), digest = md5(bytesOf(bytes));
    serveInfo("complete_data_url=" + web.url("/full/Data.awb"));
    StartInit::Open();
    EXPECT_EQ(dialog(), "更新"); // there is no version file
    web.serve("/full/Data.version.txt", "1.0\t" + digest + "\r\n");
    web.serve("/full/Data.awb", bytes);
    web.fault("/full/Data.awb", Fault::LoginPage);
    press();
    EXPECT_EQ(dialog(), "更新"); // another file than promised
    std::string inTheWay = folders().persistent + "/FullData.awb";
    // A folder that is not empty cannot give way to the archive, so the download is complete but
    // cannot be put in its place.
    files::createFolder(inTheWay + "/folder");
    press();
    EXPECT_EQ(dialog(), "Error");
    files::remove(inTheWay);
    press();
    EXPECT_TRUE(reachesTheGame());
    // The version file stands beside the archive and tells the next start what it has.
    EXPECT_EQ(persistent(), "ABServerInfo.txt FullData.awb FullData.awb.version.txt");

    files::remove(folders().persistent + "/FullData.awb.version.txt"); // it was ended before that
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    // The login page and the good download, and no third one: the archive that could not be moved
    // was kept until the folder was gone. The lost version file costs nothing either, as the
    // archive still has the digest that the server names.
    EXPECT_EQ(web.seen("/full/Data.awb"), "0- 0-");

    // A version that cannot be read is no reason to give up an archive that works.
    web.serve("/full/Data.version.txt", "<html>");
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(web.seen("/full/Data.awb"), "0- 0-");

    device::settings().network = device::Network::Carrier;
    Entries newer = content();
    // The last entry is a. Its new text has the same length as old, so the digest has to tell the
    // two archives apart.
    newer.back().second = "new";
    bytes = pack("1.0.0", newer);
    web.serve("/full/Data.version.txt", "1.0\t" + md5(bytesOf(bytes)));
    web.serve("/full/Data.awb", bytes);
    StartInit::Open();
    EXPECT_EQ(dialog(), "Mobile");
    press();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(found("a"), "new");
}

/// The player has started the game twice at once.
TEST_F(StartInitTest, TakesWhatAnotherOneDownloads)
{
    allowError("file: assets/Data.awb not find!"); // the package has none
    std::string bytes = pack("1.0.0", content()), version = "1.0\t" + md5(bytesOf(bytes));
    std::string digest = md5(bytesOf("script")), own = folders().persistent;
    web.serve("/full/Data.version.txt", version);
    // Stands in for loading the script, which is no real hot fix.
    needs::loadHotfix = [] { return true; };
    allowError("md5码检验出错!");
    const std::string full = "complete_data_url=" + web.url("/full/Data.awb");
    const std::string fix =
        full + "\nupdate_dll_url=" + web.url("/dll") + "\nupdate_dll_md5=" + digest;
    const struct {
        std::string path, settings;
        // What the other game has finished by the time it lets go of the folder, by path below the
        // persistent folder.
        std::map<std::string, std::string> theirs;
    } downloads[] = {
        {"/full/Data.awb",
         full,
         {{"/FullData.awb", bytes}, {"/FullData.awb.version.txt", version}}},
        {"/dll", fix, {{"/d/" + digest, "script"}}},
        {"/dll", fix, {{"/d/" + digest, "script"}}}, // the disk has damaged that of the row above
    };
    for (auto& [path, settings, theirs] : downloads) {
        serveInfo(settings);
        for (auto& [name, content] : theirs)
            if (files::isFile(own + name))
                files::write(own + name, "damaged");
        files::createFolder(own);
        File other(own);
        // Stands for the other game. Without the lock there would be nothing to wait for, so the
        // test stops here.
        ASSERT_TRUE(other.tryLock());
        StartInit::Open();
        EXPECT_TRUE(engine.until([] { return screen()->text->text().starts_with("游戏正在另"); }));
        // Written while the folder is still locked. Once it is free, the client has to look at the
        // disk again before it downloads.
        for (auto& [name, content] : theirs)
            files::write(own + name, content);
        other.close();
        EXPECT_TRUE(reachesTheGame());
        EXPECT_EQ(web.seen(path), "") << "both would write it";
    }
}

TEST_F(StartInitTest, AsksBeforeItDownloadsPatchesOverACarrier)
{
    std::set<std::string> shown;
    // Set here and read on a pool thread, which therefore does not touch the set of texts.
    std::atomic<bool> isInstallShown = false;
    auto slot = hotfix::find("Tovu.StartInit", "__Hotfix_UpdateSliderAndText");
    slot->fill([&](std::span<Any> args) {
        // The original still runs, so the screen behaves as always; the test only notes each text,
        // with the value of the bar where one is shown.
        slot->callOriginal(args);
        auto& bar = *screen()->slider;
        bool isThere = bar.object().activeSelf();
        shown.insert(args[1].text() + (isThere ? filled(" {0:F1}", bar.value()) : ""));
        isInstallShown = shown.contains("install 1/1");
        return Any();
    });
    expectError("更新之后版本与配置版本不匹配!version:1.0.1->1.0.2");
    needs::translate = [&](auto& text) { // that of the error: it holds the pool thread back
        // Installing so small a patch could be over before a frame has shown it. The thread waits
        // for the text, but for five seconds at most, so that a missing text fails the test and
        // does not hang it.
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(5);
        while (text.starts_with("更新之后") && !isInstallShown &&
               std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return text;
    };
    // Keeps the screen until the last text was shown with a full bar.
    needs::panelExists = [&](auto&) { return shown.contains("enter 99.9 1.0"); };
    serveInfo(
        "resContent={0} of {1}, {2}/s\ninstalContent=install {0}/{1}\nenterContent=enter {0}\n");
    device::settings().network = device::Network::Carrier;
    install("Data.awb", pack("1.0.0", content()));
    files::write(folders().persistent + "/patchs.awb", pack("1.0.0.1", {})); // an earlier one
    // The pack calls itself 1.0.1 and the list says 1.0.2: the first five characters of the row
    // are replaced. This brings about the message that the pool thread is held back with, and the
    // patch still counts.
    web.serve("/patches", "1.0.2" + row("1.0.1", "/1.awb", {{"a", "new"}}).substr(5));
    StartInit::Open();
    EXPECT_EQ(dialog(), "Mobile");
    EXPECT_TRUE(screen()->dialog.content->text().ends_with(" b?")); // the size
    engine.frames(10);
    // Ten frames with the question open, and not a byte is asked for.
    EXPECT_EQ(web.seen("/1.awb"), "");
    EXPECT_TRUE(std::ranges::any_of(shown, [](auto& text) {
        return text.starts_with("0") && text.ends_with("/s 0.3"); // the bar never looks empty
    }));
    press();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(found("a"), "new");
    EXPECT_TRUE(isInstallShown);
    // The slot belongs to the program and its function refers to locals of this test.
    slot->clear();
}

TEST_F(StartInitTest, LoadsTheDebugPackAnew)
{
    install("Data.awb", pack("1.0.0", content()));
    // No start runs in this test, so the flag is set here and not by the settings.
    AssetManager::isMicroend = false;
    auto reload = [this] {
        std::optional<std::string> end;
        StartInit::ReloadDebugPack([&](const std::string& error) { end = error; });
        EXPECT_TRUE(engine.until([&] { return end.has_value(); }));
        // The error, a space, and the text that a pack now gives: " debug" means no error and the
        // new content.
        return *end + " " + found("a");
    };
    EXPECT_EQ(reload(), "UpdateConfig.debug_http is null old");
    // Without a server the call ends with an error and the packs stay open as they were. From here
    // on there is one.
    buildSettings.debugServer = web.url("/");
    web.serve("/patchs/extended.wp", pack("", {{"a", "debug"}}));
    EXPECT_EQ(reload(), " debug");
}

TEST_F(StartInitTest, FetchesWhatAMicroClientNeeds)
{
    allowError("url:");
    Entries entries = content();
    entries.emplace_back("resoruce_config", "2.0");
    // An address cannot hold this name as it is: the question mark would begin a query, and the
    // number sign would cut off the rest.
    entries.emplace_back("Data/英语 #1?.csv", "%");
    std::string list, own;
    for (auto& [name, text] : entries) {
        std::string line = filled("{0}\t{1}\t7\n", name, text.size());
        list += line;
        web.serve("/micro/" + name, text);
        if (name == "a")
            own = line;
    }
    web.serve("/micro/b", "new");
    // Both versions of b have three bytes, so only the number, 7 against 8, shows that the one in
    // the package is out of date.
    list += "b\t3\t7\n";
    own += "b\t3\t8\n";
    // The package brings a list of its own. Files whose line agrees with the server's are not
    // downloaded.
    install("Data.awb", pack("1.0.0", {{"a", "old"}, {"b", "odd"}, {"filelist.txt", own}}));
    web.serve("/micro/version.txt", "1");
    web.serve("/micro/filelist.txt", list);
    web.fault("/micro/atlasinfo", Fault::BreakAfter, 1);
    web.fault("/micro/allassets", Fault::LoginPage);
    serveInfo("isMicroend=1\nmicroend_url=" + web.url("/micro/"));
    StartInit::Open();
    EXPECT_EQ(dialog(), "Mobile");
    // Nothing may be fetched before the player has agreed.
    EXPECT_EQ(web.seen("/micro/allassets"), "");
    press();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(found("a") + found("b") + found("Data/英语 #1?.csv"), "oldnew%");
    EXPECT_EQ(web.seen("/micro/a"), ""); // its base pack has it
    // The part of an interrupted file is used, while a login page is thrown away and the file
    // asked for from 0.
    EXPECT_EQ(web.seen("/micro/atlasinfo"), "0- 1-");
    EXPECT_EQ(web.seen("/micro/allassets"), "0- 0-");
    // The version comes from a file that was itself downloaded, so it is read after the downloads.
    EXPECT_EQ(ResourcesPack::config.version, Version::parse("2.0"));

    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    // As many as before, so the second start fetched nothing.
    EXPECT_EQ(web.seen("/micro/atlasinfo") + web.seen("/micro/AB/levels"), "0- 1-0-");
}

TEST_F(StartInitTest, MicroClientsStartOneAfterTheOther)
{
    allowError("资源包当中没有包含版本文件!");
    install("Data.awb", pack("1.0.0", {}));
    serveMicro();
    files::createFolder(folders().persistent);
    File other(folders().persistent);
    ASSERT_TRUE(other.tryLock());
    StartInit::Open();
    EXPECT_TRUE(engine.until([] { return screen()->text->text().starts_with("游戏正在另"); }));
    EXPECT_EQ(web.seen("/micro/version.txt"), "") << "both would write the same files";
    other.close();
    EXPECT_EQ(dialog(), "Mobile");
    EXPECT_FALSE(screen()->text->text().starts_with("游戏正在另")) << "now he has to answer";
    // The folder stays locked while the question is open, or a second game could begin the same
    // download.
    EXPECT_FALSE(File(folders().persistent).tryLock());
    press();
    EXPECT_TRUE(reachesTheGame());
    // Once the game has begun, another one may start.
    EXPECT_TRUE(File(folders().persistent).tryLock());
}

TEST_F(StartInitTest, ShowsHowALargeFileArrives)
{
    install("Data.awb", pack("1.0.0", {}));
    serveMicro();
    web.serve("/micro/filelist.txt", "a\t4096000\t7\n");
    web.serve("/micro/a", std::string(4'096'000, 'a'));
    // Shown in units of 1024 * 1024: 2048000 bytes are 1.95m and 4096000 are 3.91m. The silence
    // keeps the text at half the way until the test has seen it.
    web.fault("/micro/a", Fault::Silence, 2'048'000); // it has come half the way
    serveInfo("isMicroend=1\nresContent={0} of {1}, {2}/s\nmicroend_url=" + web.url("/micro/"));
    StartInit::Open();
    EXPECT_EQ(dialog(), "Mobile");
    press();
    bool isFast = false;
    EXPECT_TRUE(engine.until([&] {
        auto& text = screen()->text->text();
        // Remembered from any frame, because the speed falls once nothing more arrives, perhaps
        // before the size is seen.
        isFast |= text.ends_with("k/s") || text.ends_with("m/s");
        return isFast && text.starts_with("1.95m of 3.91m");
    }));
}

TEST_F(StartInitTest, FindsTheSettingsByTheLocator)
{
    install("Data.awb", pack("1.0.0", content()));
    install("ABServerInfo.txt", "\n40\nisMicroend=0\nskipUpdate=1");
    web.serve("/own", "\n40\nisMicroend=0\nskipUpdate=1");
    struct {
        // The own file in the persistent folder goes before the one in the package. Where neither
        // gives an address, the one built into the program is used. With NO, no server is asked
        // and the settings in the package decide.
        const char *what, *packaged, *own, *asked, *error;
    } cases[] = {
        {"no server", "NO", nullptr, "", ""},
        {"the tester's", "/info", "/own", "/own", ""},
        {"an empty one", "", nullptr, "/own", "LoginURL is null!"},
        {"none", nullptr, nullptr, "/own", "Find LoginURL.txt error!"},
    };
    std::string inPackage = folders().data + "/assets/LoginURL.txt";
    std::string inOwnFolder = folders().persistent + "/LoginURL.txt";
    for (auto& [what, packaged, own, asked, error] : cases) {
        files::remove(inPackage);
        files::remove(inOwnFolder);
        StreamingAssetLoad::Release(); // it keeps the list of the package's files
        // Only a path gets the server's address in front. For an empty text the first character is
        // the zero at its end, so it stays empty.
        auto url = [this](std::string path) { return path[0] == '/' ? web.url(path) : path; };
        if (packaged)
            install("LoginURL.txt", url(packaged));
        if (own)
            files::write(inOwnFolder, url(own));
        if (*error)
            expectError(error);
        buildSettings.serverInfo = web.url("/own");
        // The server counts over all rows, so each looks at the difference.
        size_t before = web.requests("/own").size();
        StartInit::Open();
        EXPECT_TRUE(reachesTheGame()) << what;
        EXPECT_EQ(web.requests("/own").size() - before, *asked ? 1u : 0u) << what;
    }
    EXPECT_EQ(web.seen("/info"), "");
}

TEST_F(StartInitTest, ALoginPageLeavesTheSettingsAlone)
{
    allowError("text:");
    allowError("no number");
    install("Data.awb", pack("1.0.0", content()));
    files::write(ABServerInfo::save_file(), "\n40\nisMicroend=0\nskipUpdate=1\nkey=mine");
    // One start tries three times, so the fourth page is left for the press: its first attempt
    // fails and its second succeeds.
    for (int i = 0; i < 4; ++i)
        web.fault("/info", Fault::LoginPage);
    StartInit::Open();
    EXPECT_EQ(dialog(), "更新");
    EXPECT_EQ(web.requests("/info").size(), 3u);
    // A page that is no settings file must not replace the saved copy, although it came with a
    // good status.
    EXPECT_TRUE(files::readText(ABServerInfo::save_file())->ends_with("key=mine"));
    press();
    EXPECT_TRUE(reachesTheGame());
}

TEST_F(StartInitTest, ChecksTheHotFixAtEveryStart)
{
    allowError("md5");
    expectError("UpdateVersion Failure");
    install("Data.awb", pack("1.0.0", content()));
    std::string digest = md5(bytesOf("script"));
    serveInfo("skipUpdate=0\nupdate_dll_url=" + web.url("/dll") + "\nupdate_dll_md5=" + digest);
    web.serve("/dll", "script");
    std::string seen;
    needs::loadHotfix = [&] {
        // Notes what lies on the disk at the moment of loading: only a file with the right digest
        // may get that far.
        seen += files::readText(folders().persistent + "/d/" + digest).value_or("none") + ";";
        // A hot fix may change the settings. It has to be loaded before the list of patches is
        // asked for, or this address would come too late.
        ABServerInfo::current().resources_url = web.url("/fixed");
        return true;
    };
    web.serve("/fixed", "");
    for (int i = 0; i < 3; ++i)
        web.fault("/dll", Fault::LoginPage);
    web.fault("/dll", Fault::Status, 500);
    expectError("local_update_dll:");
    allowError("url:");
    StartInit::Open();
    EXPECT_EQ(dialog(), "Error");
    press();
    // The dialog of the first error must be gone, or the next wait would find it again and not the
    // second error.
    EXPECT_TRUE(engine.until([] { return !screen()->dialog.isVisable(); }));
    EXPECT_EQ(dialog(), "Error");
    press();
    EXPECT_TRUE(reachesTheGame());
    files::write(folders().persistent + "/d/" + digest, "changed");
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(seen, "script;script;");
    // Three login pages, one error and a good download make five. The sixth replaces the file that
    // was changed on the disk.
    EXPECT_EQ(web.requests("/dll").size(), 6u);
    EXPECT_EQ(web.seen("/fixed") + web.seen("/patches"), "0- 0-") << "a hot fix may lead elsewhere";

    serveInfo("update_dll_url=" + web.url("/dll") + "\nupdate_dll_md5=none");
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    // With none for a digest there is no hot fix to load, although the old file is still there.
    EXPECT_EQ(seen, "script;script;");
}

TEST_F(StartInitTest, OpensDamagedPacksAnew)
{
    expectError("the packs have no index of their assets");
    expectError("UpdateVersion Failure");
    // A pack without entries opens without trouble, but the game cannot find its scene in it.
    install("Data.awb", pack("1.0.0", {}));
    StartInit::Open();
    EXPECT_EQ(dialog(), "Error");

    allowError("levels"); // the bundle of the main scene, and its path
    allowError("this is no asset archive");
    expectError("there is no scene main");
    Entries damaged = content();
    // The first entry is the bundle of the main scene; the index still names it, so this error
    // comes later than the first.
    damaged[0].second = "no archive";
    install("Data.awb", pack("1.0.0", damaged));
    press();
    // Waits until the old dialog is closed, so that the next one is surely the new error.
    EXPECT_TRUE(engine.until([] { return !screen()->dialog.isVisable(); }));
    EXPECT_EQ(dialog(), "Error");
    // Replaced while the screen is open. The press helps only if the packs are closed and read
    // from the disk again.
    install("Data.awb", pack("1.0.0", content()));
    press();
    EXPECT_TRUE(reachesTheGame());
}

TEST_F(StartInitTest, TheServerChoosesTheLanguageOfTheFirstRun)
{
    install("Data.awb", pack("1.0.0", content()));
    serveInfo("skipUpdate=1\nreplaceSystemLanguage=10\nkey=[40:中文][10:English]");
    int32_t language = 40;
    // Read and written through a local, so the choice of the server takes effect during this very
    // start.
    needs::language = [&] { return language; };
    needs::saveLanguage = [&](int32_t code) { language = code; };
    StartInit::Open();
    EXPECT_TRUE(reachesTheGame());
    EXPECT_EQ(language, 10);
    // The texts were chosen by the new language and not by the 40 that the client began with.
    EXPECT_EQ(ABServerInfo::current().key, "English");
}
