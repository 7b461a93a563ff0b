#include "client/test_client.h"

#include "engine/files.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// The client as a program of its own, whose user lives in the folder.
class Program {
public:
    Program(const std::string& home, const std::string& package) : log_(home + "/.cache/client")
    {
        std::string variable = "HOME=" + home, program = CLIENT_PROGRAM;
        const char* const arguments[] = {program.c_str(), package.c_str(), nullptr};
        const char* const environment[] = {variable.c_str(), "SDL_VIDEODRIVER=offscreen",
                                           "SDL_AUDIODRIVER=dummy", nullptr};
        id_ = fork();
        if (id_ == 0) {
            execve(program.c_str(), const_cast<char**>(arguments), const_cast<char**>(environment));
            _exit(127);
        }
    }

    std::string log() const
    {
        std::string text;
        for (auto& name : files::list(log_))
            if (name.ends_with(".log"))
                text += files::readText(log_ + "/" + name).value_or("");
        return text;
    }
    /// Asks it to end, as closing its window does, and answers its exit code.
    int close() const
    {
        kill(id_, SIGTERM);
        int status = 0;
        waitpid(id_, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    }

private:
    std::string log_;
    pid_t id_;
};

} // namespace

TEST(DrawProgram, StartsAndEndsWithoutAnError)
{
    TestClient servers;
    Program program(servers.folder.string(), servers.operators.package);
    EXPECT_TRUE(servers.until(
        [&] { return program.log().find("初始化所有模块数据") != std::string::npos; }, 30));
    EXPECT_EQ(program.close(), 0);
    EXPECT_EQ(program.log().find(" Error:"), std::string::npos) << program.log();
    EXPECT_EQ(program.log().find(" Exception:"), std::string::npos) << program.log();
}
