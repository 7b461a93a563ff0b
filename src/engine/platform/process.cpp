/*
 * Starts other programs through one shared spawn() and collects their results. run() blocks until
 * its program ends and turns the status into a number; start() returns at once, and a later
 * start() collects what has ended by then.
 */
#include "engine/platform/process.h"

#include <spawn.h>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>

namespace process {
namespace {

struct Actions : posix_spawn_file_actions_t {
    Actions() { posix_spawn_file_actions_init(this); }
    ~Actions() { posix_spawn_file_actions_destroy(this); }
};

pid_t spawn(const std::string& program, const std::vector<std::string>& arguments,
            const std::string& folder)
{
    // The argument list has the program first and a null last. Its pointers lead into the caller's
    // strings, which must outlive the spawn call.
    std::vector<char*> texts{const_cast<char*>(program.c_str())};
    for (auto& argument : arguments)
        texts.push_back(const_cast<char*>(argument.c_str()));
    texts.push_back(nullptr);

    Actions actions;
    if (!folder.empty())
        posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    // The program inherits only standard input, output and error (0 to 2).
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);
    pid_t id;
    if (int error = posix_spawnp(&id, program.c_str(), &actions, nullptr, texts.data(), environ))
        throw std::system_error(error, std::generic_category(), program);
    return id;
}

} // namespace

void start(const std::string& program, const std::vector<std::string>& arguments,
           const std::string& folder)
{
    static std::vector<pid_t> started; // those that ended want to be asked for their result
    // waitpid() answers 0 while a program still runs. An id or an error means that nothing is left
    // to wait for.
    std::erase_if(started, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });
    started.push_back(spawn(program, arguments, folder));
}

int run(const std::string& program, const std::vector<std::string>& arguments,
        const std::string& folder)
{
    pid_t id = spawn(program, arguments, folder);
    int status = 0;
    // A signal may interrupt the wait, which then starts again.
    while (waitpid(id, &status, 0) < 0 && errno == EINTR)
        ;
    // A program that exits with 3 gives 3; one ended by signal 9 gives 137.
    return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

} // namespace process
