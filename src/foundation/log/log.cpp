/*
 * Passes texts and exceptions to the one active sink, or drops them if there is none. An exception
 * is first turned into a Failure with message, place and type, so sinks need not know exception
 * classes.
 */
#include "foundation/log/log.h"

#include "engine/guard.h"
#include "engine/place.h"
#include "engine/reflection/type_name.h"
#include "engine/repeats.h"
#include "foundation/events/delegate_info.h"

namespace {

std::mutex mutex;
Shared<Log::I> active;

Shared<Log::I> sink()
{
    // The copy keeps the sink alive through the caller's use, even if Set replaces it meanwhile,
    // and the lock is not held while the sink works.
    std::lock_guard lock(mutex);
    return active;
}

void report(const std::exception& error, const char* callback, std::source_location place)
{
    auto held = sink();
    if (!held)
        return;
    auto failure = Log::Describe(error, place);
    if (callback)
        failure.stackTrace += ", " + XTools::Utility::writtenIn(callback);
    held->Exception(failure);
}

} // namespace

void Log::Set(Shared<I> next)
{
    std::lock_guard lock(mutex);
    // The former sink is now in the parameter and is let go after the lock, so its destructor may
    // log without locking the mutex twice.
    active.swap(next);
}

void Log::write(void (I::*how)(std::string_view, Args), std::string_view format, Args args)
{
    if (auto held = sink())
        (*held.*how)(format, args);
}

void Log::Exception(const std::exception& error, std::source_location place)
{
    report(error, nullptr, place);
}

void Log::Caught(const char* callback, std::source_location place)
{
    if (isOldNews())
        return;
    try {
        // Throwing again sorts the current exception by type. Outside a catch block this would end
        // the program.
        throw;
    } catch (const Gone&) {
        logCaught(place);
    } catch (const std::exception& error) {
        report(error, callback, place);
    } catch (...) {
        report(std::runtime_error("unknown exception"), callback, place);
    }
}

void Log::CaughtNamed(const Name& name, Args args)
{
    try {
        // This only looks at the type; the exception is still being handled afterwards, so Caught
        // can throw it again.
        throw;
    } catch (const Gone&) { // which is no error
    } catch (...) {
        write(&I::Error, name.format, args);
    }
    Caught(nullptr, name.place);
}

Log::Failure Log::Describe(const std::exception& error, std::source_location place)
{
    return {error.what(), GetStackTraceAsset(place), dynamicTypeName(error)};
}

std::string Log::GetStackTraceAsset(std::source_location place)
{
    return placeText(place);
}

std::string Log::Fill(std::string_view format, Args args)
{
    return args.size() ? fillText(format, args) : std::string(format);
}
