#include "temp_folder.h"

#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

TEST(Servers, LeaveNoFilesWhenTheirTerminalIsClosed)
{
    TempFolder folder;
    std::string variable = "TMPDIR=" + folder.path;
    const char* const environment[] = {variable.c_str(), nullptr};
    pid_t servers = fork();
    if (servers == 0) {
        int pipe[2]; // whose reader has gone
        if (::pipe(pipe) == 0 && dup2(pipe[1], STDOUT_FILENO) > 0 && ::close(pipe[0]) == 0)
            execle(SERVERS_PROGRAM, SERVERS_PROGRAM, nullptr, environment);
        _exit(127);
    }
    for (int tries = 0; tries < 600 && std::filesystem::is_empty(folder.path); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(std::filesystem::is_empty(folder.path)) << "its files so far";
    kill(servers, SIGHUP);
    int status = 0;
    waitpid(servers, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_TRUE(std::filesystem::is_empty(folder.path));
}
