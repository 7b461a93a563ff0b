/*
 * Logs the exception being handled, sorted by type, and remembers the places of Gone for the whole
 * run.
 */
#include "engine/guard.h"

#include "engine/place.h"
#include "engine/repeats.h"

namespace {

bool firstTime(const void* place)
{
    static std::mutex mutex;
    static std::set<const void*> seen;
    std::lock_guard lock(mutex);
    return seen.insert(place).second;
}

} // namespace

void logCaught(std::source_location place)
{
    if (isOldNews())
        return;
    try {
        // Throws the current exception again to learn its type; outside of a catch block this
        // would terminate the program.
        throw;
    } catch (const Gone& gone) {
        if (firstTime(gone.place))
            console::warning("{0}, callback ended ({1})", gone.what(), placeText(place));
    } catch (const std::exception& error) {
        console::exception(error, place);
    } catch (...) {
        console::exception(std::runtime_error("unknown exception"), place);
    }
}
