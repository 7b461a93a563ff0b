/*
 * Runs the tests and ties each one to the errors in the log. LogGuard listens to the console and
 * to hearError, ticks off the errors a test has announced, and at the test's end turns the
 * surprises and the missing ones into failures. main has to install the guard before the tests
 * run, since the announcing functions use it without a check.
 */
#include "log_guard.h"
#include "test_files.h"

#include "engine/console.h"
#include "engine/engine.h"

#include <gtest/gtest.h>

namespace {

struct Announced {
    std::string part;
    bool must;
    int seen = 0;
};

/// Fails a test on each error in the log that it did not announce, and on each that did not come.
class LogGuard : public testing::EmptyTestEventListener {
public:
    void expect(std::string_view part, bool must)
    {
        std::lock_guard lock(mutex_);
        announced_.push_back({std::string(part), must});
    }

    void hear(const std::string& text)
    {
        std::lock_guard lock(mutex_);
        // The first announcement that fits takes the error. Announcing the same part twice
        // therefore fails, as the second is never seen.
        for (auto& one : announced_)
            if (text.find(one.part) != std::string::npos) {
                ++one.seen;
                return;
            }
        surprises_.push_back(text);
    }

    bool hasSurprise()
    {
        std::lock_guard lock(mutex_);
        return !surprises_.empty();
    }

private:
    void OnTestStart(const testing::TestInfo&) override
    {
        announced_.clear();
        surprises_.clear();
    }

    void OnTestEnd(const testing::TestInfo&) override
    {
        std::lock_guard lock(mutex_);
        for (auto& text : surprises_)
            ADD_FAILURE() << "unexpected error in the log: " << text;
        for (auto& [part, must, seen] : announced_)
            if (must && !seen)
                ADD_FAILURE() << "this error did not come: " << part;
    }

    std::mutex mutex_;
    std::vector<Announced> announced_;
    std::vector<std::string> surprises_;
    // Declared last, so the mutex and the lists exist before the first entry can arrive.
    std::shared_ptr<void> ear_ = console::listen([this](const console::Entry& entry) {
        if (entry.level != console::Level::Warning && entry.level != console::Level::Log)
            hear(entry.text + (entry.stack.empty() ? "" : " at " + entry.stack));
    });
};

LogGuard* guard = nullptr;

} // namespace

void expectError(std::string_view part)
{
    guard->expect(part, true);
}

void allowError(std::string_view part)
{
    guard->expect(part, false);
}

bool hasSurprise()
{
    return guard->hasSurprise();
}

std::filesystem::path testFile(std::string_view path)
{
    return std::filesystem::path(TESTS_FOLDER) / path;
}

void hearError(const std::string& text)
{
    // The log can report before main has created the guard.
    if (guard)
        guard->hear(text);
}

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    guard = new LogGuard; // gtest owns it
    testing::UnitTest::GetInstance()->listeners().Append(guard);
    int result = RUN_ALL_TESTS();
    bool isShared = std::getenv("GTEST_TOTAL_SHARDS"); // some processes may get none
    // A filter that matches nothing would otherwise count as success.
    if (!isShared && testing::UnitTest::GetInstance()->test_to_run_count() == 0) {
        std::cerr << "no test has that name" << std::endl;
        result = 1;
    }
    Engine::current().shutDown(); // objects that tests have left behind
    return result;
}
