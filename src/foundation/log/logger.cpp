/*
 * Writes log records to a file from a thread of its own. Any thread may queue a record through
 * write; updateThread takes the whole queue each cycle and appends it as one text. The mutex
 * covers the queue and isRun_, while the file and its position belong to one thread at a time: the
 * constructor before the thread starts, the thread, and stop after joining it. A failed write sets
 * isThreadEnd_, which ends the thread and closes the queue to new records.
 */
#include "foundation/log/logger.h"

#include "engine/files/folders.h"
#include "engine/platform/threads.h"
#include "engine/time/calendar.h"

namespace {

using namespace std::chrono_literals;

constexpr auto cycle = 200ms;
// 200 cycles of 200 ms make a sign of life about every 40 seconds.
constexpr int cyclesPerHeartbeat = 200;

void releaseAtExit()
{
    enumEntries<Logger::Level>(); // made before, they are there for the last lines, too
    // The static makes this happen once, however many loggers follow; the handler looks up
    // whichever instance is there at the end.
    static bool registered = std::atexit([] {
                                 if (auto logger = Logger::Instance())
                                     logger->Release();
                             }) == 0;
    (void)registered;
}

std::string dateText(std::string_view format, DateTime time)
{
    auto at = calendar::fieldsOf(time);
    return filled(format, at.year, at.month, at.day, at.hour, at.minute, at.second);
}

} // namespace

std::string Logger::RootPath()
{
    return folders().temporaryCache + "/";
}

std::string Logger::GetNowTime()
{
    // Numbers are not padded: five past nine gives "9-5". Hyphens replace the colons that some
    // file systems refuse in names.
    return dateText("{0}-{1}-{2}-{3}-{4}-{5}", calendar::now());
}

void Logger::RemoveLogFile()
{
    // With the error code, a folder that cannot be opened yields no entries. The first file that
    // cannot be removed ends the clearing.
    std::error_code error;
    for (auto& entry : std::filesystem::directory_iterator(RootPath(), error))
        if (entry.path().extension() == ".log")
            if (std::filesystem::remove(entry.path(), error); error)
                return;
}

void Logger::CreateInstance()
{
    // Only a failed write sets this flag. Without the release the dead logger would stay and go on
    // dropping records.
    if (auto present = Instance(); present && present->isThreadEnd_)
        present->Release();
    Singleton::CreateInstance();
}

Logger::Logger() : logfile_(RootPath() + filled("Logger{0}.log", GetNowTime()))
{
    try {
        // The old files must go before the new one is made, as it has the same extension.
        RemoveLogFile();
        file_ = File(logfile_, File::Create);
        // The head is written before the thread starts, because append uses the file and the
        // position without a lock.
        writeHead();
        thread_ = std::thread([this] { updateThread(); });
        engineHook_ = console::listen([](const console::Entry& entry) {
            if (auto logger = Instance())
                logger->write(entry.level,
                              filled("condition:{0}, stackTrace:{1}", entry.text, entry.stack));
        });
        releaseAtExit();
    } catch (const std::exception& error) {
        console::warning("no log file: {0}", error.what());
        stop();
        ReleaseInstance();
    }
}

Logger::~Logger()
{
    // After Release the thread is already joined and is skipped here. Without a join, destroying a
    // running thread would end the program.
    stop();
}

void Logger::Release()
{
    stop();
    ReleaseInstance();
}

void Logger::stop()
{
    // The order matters: first the engine's entries cease, then the thread is told to finish, and
    // only after the join is the file closed, since the last batch is still written to it.
    engineHook_.reset();
    {
        // Changing the flag under the mutex keeps the thread from missing the wake-up between its
        // test and its wait.
        std::lock_guard lock(mutex_);
        isRun_ = false;
    }
    wake_.notify_all();
    if (thread_.joinable())
        thread_.join();
    file_.close();
}

void Logger::LogInfo(Level level, std::string text)
{
    // This comes first because the text is moved away below.
    if (heard)
        heard(level, text);
    if (auto logger = Instance())
        logger->write(level, std::move(text));
}

void Logger::LogException(const std::exception& error, std::source_location place)
{
    LogException(Log::Describe(error, place));
}

void Logger::LogException(const Log::Failure& failure)
{
    LogInfo(Level::Exception, filled("Message:{0} StackTrace:{1} Source:{2}", failure.message,
                                     failure.stackTrace, failure.source));
}

void Logger::write(Level level, std::string text)
{
    // Time and thread id are taken here, on the caller's thread, and before the lock to keep it
    // short. Records of different threads may therefore be queued slightly out of time order.
    LogData data{level, threads::id(), calendar::now(), std::move(text)};
    std::lock_guard lock(mutex_);
    // Once the thread is ending nobody would empty the queue, and it would only grow.
    if (isRun_ && !isThreadEnd_)
        queue_.push_back(std::move(data));
}

void Logger::updateThread()
{
    std::vector<LogData> batch;
    int lifeCount = 0;
    for (bool last = false; !last && !isThreadEnd_;) {
        if (++lifeCount == cyclesPerHeartbeat) {
            // This must stay outside the block below: write locks the same mutex, which cannot be
            // locked twice by one thread.
            write(Level::Log, "UpdateThread Life!");
            lifeCount = 0;
        }
        {
            std::unique_lock lock(mutex_);
            wake_.wait_for(lock, cycle, [this] { return !isRun_; });
            // The flag is read under the same lock as the swap. As write refuses records once it
            // is false, this last batch holds all that were accepted.
            last = !isRun_;
            // The batch is empty here, so the queue starts afresh and callers need not wait for
            // the disk.
            batch.swap(queue_);
        }
        writeBatch(batch);
        batch.clear();
    }
}

void Logger::writeBatch(const std::vector<LogData>& batch)
{
    std::string text;
    for (auto& data : batch)
        text += filled("tid:{3} {0}:{1} {2}\r\n", data.level,
                       dateText("{0}-{1}-{2},{3}:{4}:{5}", data.time), data.text, data.threadid);
    // An exception that left the thread's function would end the whole program.
    try {
        append(text);
    } catch (const std::exception&) {
        isThreadEnd_ = true; // the disk is full: from here on every record is dropped
    }
}

void Logger::writeHead()
{
    // The title line fills 25 + 25 + 27 = 77 columns; with both plus signs that is 79, the length
    // of the rule: 39 pairs and a final plus.
    auto line = [](size_t before, std::string_view text, size_t after) {
        return filled("+{0}{1}{2}+\n", std::string(before, ' '), text, std::string(after, ' '));
    };
    std::string rule;
    for (int i = 0; i < 39; ++i)
        rule += "+-";
    rule += "+\n";
    append("\xEF\xBB\xBF" + dateText("{0}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}\n", calendar::now()) +
           rule + line(77, "", 0) + line(25, "Logger singleton created.", 27) + line(53, "\t", 20) +
           rule);
}

void Logger::append(std::string_view text)
{
    file_.write(position_, bytesOf(text));
    // The size counts bytes, not characters. A write that throws leaves the position where it was.
    position_ += int64_t(text.size());
}

void TQ::CommonLog::Warning(std::string_view format, Log::Args args)
{
    // The text is filled in here, so LogInfo gets it finished and braces in the data are not read
    // as places.
    Logger::LogInfo(Logger::Level::Warning, Log::Fill(format, args));
}

void TQ::CommonLog::Error(std::string_view format, Log::Args args)
{
    Logger::LogInfo(Logger::Level::Error, Log::Fill(format, args));
}

void TQ::CommonLog::Exception(const Log::Failure& failure)
{
    Logger::LogException(failure);
}
