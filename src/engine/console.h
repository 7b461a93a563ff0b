#pragma once
#include "engine/text/text.h"

#include <functional>
#include <source_location>

/// The engine's log: every message becomes one event on the thread that logs.
namespace console {

enum class Level { Error, Assert, Warning, Log, Exception };

struct Entry {
    std::string text;
    std::string stack;
    Level level;
};

/// Hears every entry until the returned token is destroyed. May be called from any thread.
using Listener = std::function<void(const Entry&)>;
[[nodiscard]] std::shared_ptr<void> listen(Listener listener);

void write(Level level, std::string text, std::string stack = {});

template <class... Args>
void info(std::string_view format, const Args&... args)
{
    write(Level::Log, filled(format, args...));
}

template <class... Args>
void warning(std::string_view format, const Args&... args)
{
    write(Level::Warning, filled(format, args...));
}

template <class... Args>
void error(std::string_view format, const Args&... args)
{
    write(Level::Error, filled(format, args...));
}

/// The place that caught the exception stands in for its stack.
void exception(const std::exception& error,
               std::source_location place = std::source_location::current());

} // namespace console
