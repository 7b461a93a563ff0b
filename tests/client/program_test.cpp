#include "client/test_client.h"

#include "app/hot_source.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/text/text.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// The client as a program of its own, whose user lives in the folder and starts it there. Whoever
/// read its output has gone.
class Program {
public:
    Program(const std::string& home, const std::string& package,
            const char* display = "SDL_VIDEODRIVER=offscreen")
        : logs_(home + "/.cache/")
    {
        std::string variable = "HOME=" + home, program = CLIENT_PROGRAM;
        const char* const arguments[] = {program.c_str(), package.c_str(), nullptr};
        const char* const environment[] = {variable.c_str(), "SDL_AUDIODRIVER=dummy", display,
                                           nullptr};
        id_ = fork();
        if (id_ == 0) {
            setpgid(0, 0);
            signal(SIGHUP, SIG_DFL); // `nohup ./check` ignores it
            int pipe[2];
            if (::pipe(pipe) == 0 && dup2(pipe[1], STDOUT_FILENO) > 0)
                ::close(pipe[0]);
            if (chdir(home.c_str()) == 0)
                execve(program.c_str(), const_cast<char**>(arguments),
                       const_cast<char**>(environment));
            _exit(127);
        }
        setpgid(id_, id_); // whoever waits for the group may come first
    }

    std::string log(const std::string& program = "client") const
    {
        std::string text, folder = logs_ + program;
        for (auto& name : files::list(folder))
            if (name.ends_with(".log"))
                text += files::readText(folder + "/" + name).value_or("");
        return text;
    }
    /// Asks it to end, as closing its window does, and whatever it has started. Answers the highest
    /// exit code.
    int close(int signal = SIGTERM) const
    {
        kill(-id_, signal);
        return wait();
    }
    int wait() const
    {
        int highest = 0, status = 0;
        while (waitpid(-id_, &status, 0) > 0)
            highest =
                std::max(highest, WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status));
        return highest;
    }

private:
    std::string logs_;
    pid_t id_;
};

} // namespace

TEST(DrawProgram, StartsAndEndsWithoutAnError)
{
    TestClient servers;
    Program program(servers.folder.string(), servers.operators.package);
    EXPECT_TRUE(servers.until(
        [&] { return program.log().find("初始化所有模块数据") != std::string::npos; }, 30));
    EXPECT_EQ(program.close(SIGHUP), 0) << "its terminal was closed";
    EXPECT_EQ(program.log().find(" Error:"), std::string::npos) << program.log();
    EXPECT_EQ(program.log().find(" Exception:"), std::string::npos) << program.log();
}

/// A download is under way at the end, and what is left of the client would call the script.
TEST(DrawProgram, EndsWithoutTheScriptsThatHoldOnToIt)
{
    TestClient servers([](packs::Entries& pack) {
        pack["Data/DyncDll.dll"] = bytesIn(R"(
            local save
            return {
              {name = 'hot.hotApp'},
              {name = 'hot.App', attributes = {{'qel.ReplaceType', 'TQ.App'}}, methods = {
                {'OnApplicationQuit', function()
                  save = TQ.GameQuality.Save
                  Tovu.StartInit.DownFile('http://127.0.0.1:1/', function() end)
                end, static = true, attributes = {{'qel.ReplaceFunction'}}}}},
              {name = 'hot.Down', attributes = {{'qel.ReplaceType', 'Tovu.ResumableHttpDown'}},
               fields = {{'__Hotfix_OnDispose', 'qel.Hotfix', static = true}}, methods = {
                {'OnDispose', function(down)
                  if save then save() end
                  hot.Down.__Hotfix_OnDispose:Invoke(down)
                end, static = true, attributes = {{'qel.ReplaceFunction'}}}}}})");
    });
    Program program(servers.folder.string(), servers.operators.package);
    EXPECT_TRUE(servers.until(
        [&] { return program.log().find("初始化所有模块数据") != std::string::npos; }, 30));
    EXPECT_EQ(program.close(), 0);
}

TEST(DrawProgram, DoesNotRunUnseen)
{
    TestClient servers;
    EXPECT_EQ(Program(servers.folder.string(), servers.operators.package, nullptr).wait(), 1);
}

TEST(DrawProgram, AsAgentFetchesTheNewestClientAndStartsIt)
{
    prctl(PR_SET_CHILD_SUBREAPER, 1); // for the client, which outlives the agent
    TestClient servers;
    // A hot fix of a game that is started by the same program could leave this as the download.
    auto size = files::size(CLIENT_PROGRAM);
    std::string planted = "#!/bin/sh\nexit 1\n", version = filled("Client.exe\t{0}\t1", size);
    planted.resize(size_t(size), '\n');
    files::write(filled("{0}/.cache/client/UpdateTemp/{1}.downing", servers.folder.string(),
                        md5(bytesOf(version))),
                 planted);
    Program agent(servers.folder.string(), servers.operators.publishDesktop(CLIENT_PROGRAM));
    EXPECT_TRUE(servers.until(
        [&] { return agent.log("Client").find("初始化所有模块数据") != std::string::npos; }, 60))
        << agent.log("client.agent");
    EXPECT_EQ(agent.close(), 0);
    EXPECT_EQ(agent.log("client.agent").find(" Exception:"), std::string::npos)
        << agent.log("client.agent");
}
