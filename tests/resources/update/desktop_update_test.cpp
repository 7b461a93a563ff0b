#include "engine/engine.h"
#include "engine/scene/scene.h"
#include "foundation/log/logger.h"
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/packs/microend_pack.h"
#include "resources/published_files.h"
#include "resources/update/agent_exe.h"

using namespace Tovu;
using StandIn::Fault;

namespace {

struct DesktopUpdateTest : ClientFolders {
    DesktopUpdateTest()
    {
        files::createFolder(started);
        // Changing to a folder that does not exist throws, so it is created first. The agent
        // folder that the tests look into lies below this one.
        std::filesystem::current_path(started);
        buildSettings.desktopVersion = web.url("/version");
        buildSettings.allowHttp = true;
        web.serve("/version", "\xEF\xBB\xBF" + web.url("/build7") + " \r\n"); // as editors save it
        web.serve("/build7/version.txt", "7");
        // Name, size and a number, with tabs between them. The sizes have to agree with what is
        // served below: the script has 9 + 1 + 7 = 17 bytes, abc has 3.
        web.serve("/build7/filelist.txt", "Client.exe\t17\t1\ndata/a b.bin\t3\t1\n");
        web.serve("/build7_dw/Client.exe.dw", "#!/bin/sh\necho $1");
        web.serve("/build7_dw/data/a b.bin.dw", "abc");
    }
    ~DesktopUpdateTest()
    {
        // The destructors of the members and of the base run after this body; by then the process
        // has left the test's folder.
        std::filesystem::current_path(before);
        if (auto logger = Logger::Instance())
            logger->Release();
    }

    // The routine tells its result through the callback, which writes to a local. That local is
    // declared before the routine and so outlives it.
    CheckUpdateByPC::Type run()
    {
        std::optional<CheckUpdateByPC::Type> end;
        Routine routine = CheckUpdateByPC::Begin([&](auto type) { end = type; });
        EXPECT_TRUE(engine.until([&] { return advance(routine); }));
        return *end;
    }

    /// A frame of the agent; its pauses pass quickly. True at the end.
    static bool advance(Routine& routine)
    {
        // At 0.1 seconds a step, a pause of two seconds is over after about 20 steps.
        Clock::setRealTime(Clock::realTime() + 0.1);
        return !routine.step();
    }

    // Initialised before the constructor's body changes the folder, so it still holds the old one.
    // The order of these three matters: data is built from started.
    const std::filesystem::path before = std::filesystem::current_path();
    const std::string started = (engine.folder / "started").string();
    const std::string data = started + "/agent/data/a b.bin";
};

} // namespace

TEST_F(DesktopUpdateTest, FetchesWhatIsMissing)
{
    allowError("url:");
    // Faults are used up in order. The first request breaks after one byte, the second asks from
    // byte 1 and gets a 500, the third brings the remaining bc: 0- 1- 1-. Nothing of a login page
    // may be kept, so the program is asked for from 0 twice.
    web.fault("/build7_dw/data/a b.bin.dw", Fault::BreakAfter, 1);
    web.fault("/build7_dw/data/a b.bin.dw", Fault::Status, 500);
    web.fault("/build7_dw/Client.exe.dw", Fault::LoginPage);
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateEnd);
    EXPECT_EQ(files::readText(data), "abc");
    EXPECT_EQ(web.seen("/build7_dw/data/a b.bin.dw"), "0- 1- 1-");
    EXPECT_EQ(web.seen("/build7_dw/Client.exe.dw"), "0- 0-");
    EXPECT_EQ(run(), CheckUpdateByPC::Type::None);
    EXPECT_EQ(web.seen("/build7_dw/Client.exe.dw"), "0- 0-");
}

TEST_F(DesktopUpdateTest, NeverMixesTwoBuilds)
{
    allowError("url:");
    PublishedFiles server(web, "/build7/", "/build7_dw/", ".dw");
    server.publish({{"Client.exe", "oldold"}, {"a", "a"}});
    // Four of six bytes arrive, then nothing more. Continued with the next build they would become
    // oldoEW: the right size, but neither build.
    web.fault("/build7_dw/Client.exe.dw", Fault::Silence, 4);
    std::optional<Routine> agent = CheckUpdateByPC::Begin([](auto) {});
    EXPECT_TRUE(engine.until([&] {
        advance(*agent);
        return files::isFile(started + "/agent/a");
    }));
    for (int i = 0; i < 20; ++i)
        engine.frames(1), advance(*agent);
    agent.reset(); // it is closed in the middle
    server.publish({{"Client.exe", "NEWNEW"}});
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateEnd);
    EXPECT_EQ(files::readText(started + "/agent/Client.exe"), "NEWNEW");
    EXPECT_EQ(web.seen("/build7_dw/a.dw"), "0-"); // had arrived before
}

TEST_F(DesktopUpdateTest, WaitsBeforeItTriesAgain)
{
    allowError("url:");
    web.answer("/build7_dw/Client.exe.dw", nullptr);
    Routine agent = CheckUpdateByPC::Begin([](auto) {});
    // The comma drops the answer of advance; the wait ends with the first request, not with the
    // agent.
    engine.until([&] { return advance(agent), web.requests("/build7_dw/Client.exe.dw").size(); });
    double begun = Clock::realTime();
    engine.until(
        [&] { return advance(agent), web.requests("/build7_dw/Client.exe.dw").size() > 1; });
    // Measured on the clock that advance moves, so the pause shows without two real seconds going
    // by.
    EXPECT_GT(Clock::realTime() - begun, 2);
}

TEST_F(DesktopUpdateTest, EndsWithWhatIsPublishedWhateverHappens)
{
    allowError("");
    PublishedFiles server(web, "/build7/", "/build7_dw/", ".dw");
    server.publish({{"Client.exe", "client"},
                    {"a", "aaaaaaaaaa"},
                    {"b/c", "cccccccccc"},
                    {"d", "d"},
                    {"e", "eeeeeeeeeeeeeeeeeeee"}});
    // A fixed seed makes the same choices in every run.
    std::mt19937 random(7);
    for (int game = 0; game < 150; ++game) {
        for (int i = random() % 4; i > 0; --i)
            server.disturb(random);
        Routine agent = CheckUpdateByPC::Begin([](auto) {});
        int publishing = int(random() % 60);
        // The agent is dropped after at most 39 frames, wherever it is by then. The frame counts
        // down, so with 30 frames and a publishing of 45 this game sees no new build.
        for (int frame = int(random() % 40); frame > 0 && !advance(agent); --frame) {
            if (frame == publishing)
                server.publishSome(random);
            // False once and then true: the engine gets a single turn between two steps.
            engine.until([&, n = 0]() mutable { return n++ > 0; });
        }
    }
    std::map<std::string, std::string> present;
    for (int start = 0; start < 100 && present != server.content(); ++start) { // some faults wait
        run();
        for (auto& [name, content] : server.content())
            present[name] = files::readText(started + "/agent/" + name).value_or("");
    }
    EXPECT_EQ(present, server.content());
}

TEST_F(DesktopUpdateTest, DownloadsAgainWhatCouldNotBeMoved)
{
    allowError("Is a directory");
    allowError("move:");
    // A folder that is not empty cannot be replaced by a file, so the move fails although the
    // download was good.
    files::createFolder(data + "/in the way");
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateEnd);
    files::remove(data);
    web.serve("/build7_dw/data/a b.bin.dw", "new"); // of the same size
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateEnd);
    EXPECT_EQ(files::readText(data), "new");
}

TEST_F(DesktopUpdateTest, TakesProgramsOverHttpsOnly)
{
    allowError("is not https");
    allowError("url:");
    buildSettings.allowHttp = false;
    // Refused by its scheme alone, before a request is made. A file address is refused even where
    // http is allowed.
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateError);
    EXPECT_EQ(web.seen("/version"), "");
    buildSettings.allowHttp = true;
    web.serve("/version", "file:///etc");
    EXPECT_EQ(run(), CheckUpdateByPC::Type::UpdateError);
    EXPECT_FALSE(files::isFolder(started + "/agent"));
}

TEST_F(DesktopUpdateTest, StartsTheClientWhateverHappened)
{
    allowError("Status Code: 500");
    std::string client = started + "/agent/Client.exe";
    files::write(client, "#!/bin/sh\necho $1 $PWD > started");
    std::filesystem::permissions(client, std::filesystem::perms::owner_all);
    web.fault("/version", Fault::Status, 500);
    SceneObject::create("Agent").add<AgentExe>();
    // The shell creates the file before echo fills it, so its size is awaited and not its
    // presence.
    EXPECT_TRUE(engine.until([&] { return files::size(started + "/agent/started") > 0; }));
    EXPECT_EQ(files::readText(started + "/agent/started"), "-R " + started + "/agent\n");
    EXPECT_TRUE(Engine::current().isQuitting());
}

TEST_F(DesktopUpdateTest, AsksThePlayerToTryAgainWhereThereIsNoClient)
{
    allowError("url:");
    allowError("connect");
    allowError("Client.exe"); // there is none to start
    web.serve("/build7_dw/Client.exe.dw", "#!/bin/sh\n>client");
    web.close();
    SceneObject::create("Agent").add<AgentExe>();
    EXPECT_TRUE(engine.until([] { return Scene::current().find("netcheckgui"); }));
    EXPECT_FALSE(Engine::current().isQuitting());
    EXPECT_TRUE(File(started + "/agent").tryLock()) << "who starts another agent is asked, too";
    web.open();
    MicroendPack::OnNetSucce(); // he does
    EXPECT_TRUE(engine.until([] { return Engine::current().isQuitting(); }));
    // The client is a process of its own and may write its file only after the engine has begun to
    // quit.
    EXPECT_TRUE(engine.until([&] { return files::isFile(started + "/agent/client"); }));
}

/// The player has started it twice at once, and wants one game.
TEST_F(DesktopUpdateTest, LeavesTheClientToTheAgentThatCameFirst)
{
    files::createFolder(started + "/agent");
    File other(started + "/agent");
    ASSERT_TRUE(other.tryLock());
    SceneObject::create("Agent").add<AgentExe>();
    EXPECT_TRUE(engine.until([] { return Engine::current().isQuitting(); }));
    EXPECT_EQ(web.seen("/version"), "") << "both would write the same files";
}
