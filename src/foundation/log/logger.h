#pragma once
#include "engine/console.h"
#include "engine/files/files.h"
#include "engine/time/date_time.h"
#include "foundation/log/log.h"
#include "foundation/scene/singleton.h"

/// The log file: "Logger{date and time}.log" in the client's own temporary folder.
///
/// Callers only append a record; a thread of its own writes them five times a second. What the
/// engine logs lands there too. A file that cannot be written costs the log, not the client. The
/// end of the program releases the logger, so the last lines are in the file.
class Logger : public Singleton<Logger> {
public:
    using Level = console::Level;

    Logger();
    ~Logger();
    /// A logger that had to give up makes way for a new one.
    static void CreateInstance();
    /// Writes what is queued, closes the file and forgets the instance.
    void Release();

    const std::string& logfile() const { return logfile_; }

    static std::string RootPath();
    static std::string GetNowTime();
    static void RemoveLogFile();

    template <class... T>
    static void LogDebug(std::string_view format, const T&... args)
    {
        LogInfo(Level::Log, filled(format, args...));
    }
    template <class... T>
    static void LogWarning(std::string_view format, const T&... args)
    {
        LogInfo(Level::Warning, filled(format, args...));
    }
    template <class... T>
    static void LogError(std::string_view format, const T&... args)
    {
        LogInfo(Level::Error, filled(format, args...));
    }
    static void LogException(const std::exception& error,
                             std::source_location place = std::source_location::current());
    static void LogException(const Log::Failure& failure);

    /// Drops the text while there is no logger.
    static void LogInfo(Level level, std::string text);
    /// The terminal and tests hear every text here, with or without a logger.
    static inline void (*heard)(Level level, const std::string& text) = nullptr;

private:
    struct LogData {
        Level level;
        int32_t threadid;
        DateTime time;
        std::string text;
    };

    void write(Level level, std::string text);
    void updateThread();
    void writeBatch(const std::vector<LogData>& batch);
    void writeHead();
    void append(std::string_view text);
    void stop();

    std::string logfile_;
    File file_;
    int64_t position_ = 0;

    std::mutex mutex_;
    std::condition_variable wake_;
    std::vector<LogData> queue_;
    bool isRun_ = true; // false: the thread writes the rest and ends
    std::atomic<bool> isThreadEnd_ = false;

    std::thread thread_;
    std::shared_ptr<void> engineHook_;
};

namespace TQ {

/// The sink of the running client: all but debug messages go to the log file.
class CommonLog : public Log::I {
public:
    void Debug(std::string_view, Log::Args) override {}
    void Warning(std::string_view format, Log::Args args) override;
    void Error(std::string_view format, Log::Args args) override;
    void Exception(const Log::Failure& failure) override;
};

} // namespace TQ
