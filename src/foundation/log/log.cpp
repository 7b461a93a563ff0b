#include "foundation/log/log.h"

#include "engine/guard.h"
#include "engine/place.h"
#include "engine/reflection/type_name.h"
#include "engine/repeats.h"

namespace {

std::mutex mutex;
Shared<Log::I> active;

Shared<Log::I> sink()
{
    std::lock_guard lock(mutex);
    return active;
}

} // namespace

void Log::Set(Shared<I> next)
{
    std::lock_guard lock(mutex);
    active.swap(next);
}

void Log::write(void (I::*how)(std::string_view, Args), std::string_view format, Args args)
{
    if (auto held = sink())
        (*held.*how)(format, args);
}

void Log::Exception(const std::exception& error, std::source_location place)
{
    if (auto held = sink())
        held->Exception(Describe(error, place));
}

void Log::Caught(std::source_location place)
{
    if (isOldNews())
        return;
    try {
        throw;
    } catch (const Gone&) {
        logCaught(place);
    } catch (const std::exception& error) {
        Exception(error, place);
    } catch (...) {
        Exception(std::runtime_error("unknown exception"), place);
    }
}

void Log::CaughtNamed(const Name& name, Args args)
{
    try {
        throw;
    } catch (const Gone&) { // which is no error
    } catch (...) {
        write(&I::Error, name.format, args);
    }
    Caught(name.place);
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
