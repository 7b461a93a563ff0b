/*
 * Fills a message from its format and arguments in the templates, then hands the finished text to
 * the plain overloads, which pass it to the current sink. Exceptions are first turned into a
 * Log::Failure and then go the same way.
 */
#pragma once
#include "foundation/log/log.h"

namespace Tovu {

/// The log of the resource framework, shaped like Log; its first sink writes to the engine's log.
class LOG {
public:
    using I = Log::I;

    static void Set(Shared<I> sink);

    static void Debug(const std::string& text);
    static void Warning(const std::string& text);
    static void Error(const std::string& text);
    // `First` keeps a call with text alone out of the template, so the call inside reaches the
    // plain overload and does not recurse.
    template <class First, class... More>
    static void Debug(std::string_view format, const First& first, const More&... more)
    {
        Debug(filled(format, first, more...));
    }
    template <class First, class... More>
    static void Warning(std::string_view format, const First& first, const More&... more)
    {
        Warning(filled(format, first, more...));
    }
    template <class First, class... More>
    static void Error(std::string_view format, const First& first, const More&... more)
    {
        Error(filled(format, first, more...));
    }
    // The default argument is evaluated where the call stands, so `place` names the caller's line.
    static void Exception(const std::exception& error,
                          std::source_location place = std::source_location::current())
    {
        Exception(Log::Describe(error, place));
    }
    static void Exception(const Log::Failure& failure);

    static std::string
    GetStackTraceAsset(std::source_location place = std::source_location::current())
    {
        return Log::GetStackTraceAsset(place);
    }
};

} // namespace Tovu
