#pragma once
#include "engine/console.h"
#include "engine/reflection/reflect.h"

namespace qel {

/// The log of the hot fixes: the engine's, unless another one is set.
class L {
public:
    using Sink = std::function<void(console::Level level, const std::string& text)>;

    /// None: nothing is logged.
    static void Set(Sink sink) { active = std::move(sink); }

    static void Log(const std::string& text) { write(console::Level::Log, text); }
    static void LogError(const std::string& text) { write(console::Level::Error, text); }
    template <class... Args>
    static void LogFormat(std::string_view format, const Args&... args)
    {
        write(console::Level::Log, filled(format, args...));
    }
    template <class... Args>
    static void LogWarningFormat(std::string_view format, const Args&... args)
    {
        write(console::Level::Warning, filled(format, args...));
    }
    template <class... Args>
    static void LogErrorFormat(std::string_view format, const Args&... args)
    {
        write(console::Level::Error, filled(format, args...));
    }
    /// The one that is being handled.
    static void LogException();

    /// Answers whether the callback ended well; a failure is logged.
    template <class F>
    static bool Guard(F&& callback)
    {
        try {
            callback();
            return true;
        } catch (...) {
            LogException();
            return false;
        }
    }

private:
    static void write(console::Level level, const std::string& text)
    {
        if (active)
            active(level, text);
    }
    static Sink active;

    REFLECT(L, Log, LogError)
};

} // namespace qel
