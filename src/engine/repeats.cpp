/*
 * Holds back failures that repeat: logSeldom notes one for its thread, and isOldNews later asks
 * isNews, whose texts all threads share under a lock.
 */
#include "engine/repeats.h"

/// The last one that is logged seldom, by its text.
static thread_local std::pair<std::exception_ptr, std::string> repeating;

bool isNews(const std::string& text)
{
    using Clock = std::chrono::steady_clock;
    static std::mutex mutex;
    static std::unordered_map<std::string, Clock::time_point> told;
    std::lock_guard lock(mutex);
    auto now = Clock::now();
    // A refused repeat doesn't renew its time, so a steady failure is news again after a minute.
    std::erase_if(told, [&](auto& one) { return now - one.second > std::chrono::minutes(1); });
    return told.emplace(text, now).second;
}

void logSeldom(std::exception_ptr failure, std::string text)
{
    repeating = {std::move(failure), std::move(text)};
}

bool isOldNews()
{
    if (!repeating.first || std::current_exception() != repeating.first)
        return false;
    // Cleared by the first question, so asking again about the same exception gives false.
    auto [failure, text] = std::exchange(repeating, {});
    return !isNews(text);
}
