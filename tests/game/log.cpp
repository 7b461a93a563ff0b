#include "foundation/events/game_events.h"
#include "foundation/log/logger.h"
#include "log_guard.h"

#include <gtest/gtest.h>

namespace {

/// Begins each test with no subscriber and the log of the running client, and lets the log guard
/// hear its errors.
class GameLog : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override
    {
        Logger::heard = [](Logger::Level level, const std::string& text) {
            if (level != Logger::Level::Warning && level != Logger::Level::Log)
                hearError(text);
        };
        Log::Set(std::make_shared<TQ::CommonLog>());
        TQ::EventSet::Global().removeAllEvents();
    }
};

[[maybe_unused]] const bool installed = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new GameLog); // gtest owns it
    return true;
}();

} // namespace
