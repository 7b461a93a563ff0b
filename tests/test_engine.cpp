/*
 * Starts each test from reset needs, clocks and screen size, in a folder made unique by the
 * process id and a running count. Tests drive the engine by frames() or until(). The destructor
 * shuts the engine down before it removes the folder, and ignores errors there because a
 * destructor must not throw.
 */
#include "test_engine.h"

#include "engine/draw/screen.h"
#include "engine/files/folders.h"
#include "engine/reflection/need.h"
#include "engine/time/calendar.h"
#include "engine/time/clock.h"

#include <chrono>
#include <thread>
#include <unistd.h>

static std::filesystem::path emptyFolder()
{
    static int count = 0;
    auto folder = std::filesystem::temp_directory_path() /
                  ("client_test_" + std::to_string(getpid()) + "_" + std::to_string(++count));
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}

TestEngine::TestEngine() : folder(emptyFolder())
{
    NeedBase::resetAll();
    Clock::reset();
    calendar::reset();
    screen::setSize({540, 960});
    setFolders(Folders::under(folder));
}

TestEngine::~TestEngine()
{
    Engine::current().shutDown();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
}

void TestEngine::frames(int count, double seconds)
{
    for (int i = 0; i < count; ++i)
        Engine::current().frame(seconds);
}

bool TestEngine::until(const std::function<bool()>& condition, double limit, double frame)
{
    // The limit is real time, while `frame` is the time the engine is told. The short sleep below
    // lets other threads get on.
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(limit);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        frames(1, frame);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
