/*
 * Passes each log call to one exchangeable sink, which starts as the class below. The mutex guards
 * only the pointer: a call copies it under the lock and writes after letting go, so a sink
 * replaced meanwhile lives until the calls that hold it are done. With a null sink the messages
 * are dropped.
 */
#include "foundation/log/tovu_log.h"

#include "engine/console.h"
#include "engine/reflection/hotfix.h"

namespace Tovu {
namespace {

/// Writes to the engine's log.
class DL : public LOG::I {
    void Debug(std::string_view format, Log::Args args) override
    {
        // The filled text goes in as an argument, so braces in it are not taken for places to
        // fill.
        console::info("{0}", Log::Fill(format, args));
    }
    void Warning(std::string_view format, Log::Args args) override
    {
        console::warning("{0}", Log::Fill(format, args));
    }
    void Error(std::string_view format, Log::Args args) override
    {
        console::error("{0}", Log::Fill(format, args));
    }
    void Exception(const Log::Failure& failure) override
    {
        console::write(console::Level::Exception,
                       filled("{0}: {1}", failure.source, failure.message), failure.stackTrace);
    }
};

std::mutex mutex;
Shared<LOG::I> active = std::make_shared<DL>();

Shared<LOG::I> sink()
{
    std::lock_guard lock(mutex);
    return active;
}

} // namespace

void LOG::Set(Shared<I> next)
{
    HOTFIX_STATIC(Set, next);
    std::lock_guard lock(mutex);
    // The old sink leaves in `next`, which is destroyed after `lock`; its destructor may therefore
    // log without a deadlock.
    active.swap(next);
}

void LOG::Debug(const std::string& text)
{
    HOTFIX_STATIC(Debug, text);
    if (auto held = sink())
        held->Debug(text, {});
}

void LOG::Warning(const std::string& text)
{
    HOTFIX_STATIC(Warning, text);
    if (auto held = sink())
        held->Warning(text, {});
}

void LOG::Error(const std::string& text)
{
    HOTFIX_STATIC(Error, text);
    if (auto held = sink())
        held->Error(text, {});
}

void LOG::Exception(const Log::Failure& failure)
{
    HOTFIX_STATIC(Exception, failure);
    if (auto held = sink())
        held->Exception(failure);
}

} // namespace Tovu
