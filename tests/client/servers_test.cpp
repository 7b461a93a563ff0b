/*
 * Runs the server program as a child process, once to see that it clears its files away and once
 * as the far end of a small game. Servers starts it, reads the package's path from its output and
 * ends it with a hang-up signal. The path must be read and set as the data folder before the
 * client enters.
 */
#include "client/screen_test.h"
#include "temp_folder.h"

#include "engine/files/folders.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/fight/fight_module.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_module.h"
#include "net/messages/dungeon.h"
#include "net/messages/fight.h"

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// The program that ./play starts beside the client. It leaves its files in the folder.
class Servers {
public:
    explicit Servers(const std::string& folder)
    {
        std::string variable = "TMPDIR=" + folder;
        // TMPDIR is the program's whole environment, so nothing else is inherited from the test's
        // own.
        const char* const environment[] = {variable.c_str(), nullptr};
        int pipe[2];
        if (::pipe(pipe) != 0)
            throw std::runtime_error("there is no pipe");
        id_ = fork();
        if (id_ == 0) {
            dup2(pipe[1], STDOUT_FILENO);
            ::close(pipe[0]);
            ::close(pipe[1]);
            execle(SERVERS_PROGRAM, SERVERS_PROGRAM, nullptr, environment);
            // Reached just when execle fails; _exit leaves the parent's exit handlers and buffers
            // alone.
            _exit(127);
        }
        ::close(pipe[1]);
        output_ = pipe[0];
    }
    ~Servers() { close(); }

    /// Where the client's package lies, once it is there.
    std::string package() const
    {
        std::string path;
        // Waits for a whole line or the end of the output; reading single bytes leaves what
        // follows the line unread.
        for (char next; read(output_, &next, 1) == 1 && next != '\n';)
            path += next;
        return path;
    }
    void stopReading() { ::close(std::exchange(output_, -1)); }
    /// As the terminal does when it is closed. Answers how it has ended.
    int close()
    {
        int status = 0;
        if (id_ > 0) {
            // The id is cleared on the way, so a second call, as from the destructor, neither
            // signals nor waits.
            kill(id_, SIGHUP);
            waitpid(std::exchange(id_, 0), &status, 0);
            stopReading();
        }
        return status;
    }

private:
    pid_t id_ = 0;
    int output_ = -1;
};

struct SmallGame : ScreenTest {
    // Declared before the servers, so it outlives them.
    TempFolder folder;
    Servers servers{folder.path};
};

} // namespace

TEST(Servers, LeaveNoFilesWhenTheirTerminalIsClosed)
{
    TempFolder folder;
    Servers servers(folder.path);
    servers.stopReading();
    // Up to 600 times 50 ms, thus about 30 seconds.
    for (int tries = 0; tries < 600 && std::filesystem::is_empty(folder.path); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(std::filesystem::is_empty(folder.path)) << "its files so far";
    EXPECT_EQ(servers.close(), 0);
    EXPECT_TRUE(std::filesystem::is_empty(folder.path));
}

TEST_F(SmallGame, RemembersThePowerThatSufficedForAChapter)
{
    Folders folders = Folders::under(client.folder.string());
    folders.data = servers.package();
    setFolders(folders);
    enter();
    FightModule::instance->send_fightEnd({.moduleResult = ChallengeEndParam{2, 5}}, {});
    settle();
    int32_t power = PlayerModule::instance->GetFight();
    // Raises the present power, so the last check can tell the remembered value from the current
    // one.
    SkillModule::instance->SendUpgradeSkill(402);
    settle();
    EXPECT_GT(PlayerModule::instance->GetFight(), power);
    enter();
    EXPECT_EQ(DungeonModule::instance->GetPassFight(2), power);
}
