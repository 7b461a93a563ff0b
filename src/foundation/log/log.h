#pragma once
#include "engine/text/text.h"

#include <exception>
#include <memory>
#include <source_location>

/// The front through which every part of the client reports trouble; its sink decides where to.
///
///     Log::Error("no item {0}", id);     // texts with data in them go in as an argument
///     Log::Exception(error);
///     Log::Guard([&] { callback(); });   // a failure is logged and goes no further
///
/// Logging never throws and may be done on any thread. Without arguments a text stays as it is.
class Log {
public:
    using Args = std::initializer_list<TextArg>;

    struct Failure {
        std::string message;
        std::string stackTrace; // the place that caught it, and the callback that failed
        std::string source;     // the exception's type
    };

    class I {
    public:
        virtual ~I() = default;
        virtual void Debug(std::string_view format, Args args) = 0;
        virtual void Warning(std::string_view format, Args args) = 0;
        virtual void Error(std::string_view format, Args args) = 0;
        virtual void Exception(const Failure& failure) = 0;
    };

    /// The first sink drops everything, as does none.
    static void Set(Shared<I> sink);

    template <class... T>
    static void Debug(std::string_view format, const T&... args)
    {
        write(&I::Debug, format, {TextArg(args)...});
    }
    template <class... T>
    static void Warning(std::string_view format, const T&... args)
    {
        write(&I::Warning, format, {TextArg(args)...});
    }
    template <class... T>
    static void Error(std::string_view format, const T&... args)
    {
        write(&I::Error, format, {TextArg(args)...});
    }
    static void Exception(const std::exception& error,
                          std::source_location place = std::source_location::current());
    /// Logs the exception that is being handled; the use of a Ref to something gone is a warning.
    /// Who runs the callbacks of others tells which one it was, as `typenames::compilerText`.
    static void Caught(const char* callback = nullptr,
                       std::source_location place = std::source_location::current());

    /// Answers whether the callback ended well.
    template <class F>
    static bool Guard(F&& callback, std::source_location place = std::source_location::current())
    {
        try {
            callback();
            return true;
        } catch (...) {
            Caught(nullptr, place);
            return false;
        }
    }

    /// A text, and the place that gives it.
    struct Name {
        Name(const char* format, std::source_location place = std::source_location::current())
            : format(format), place(place)
        {
        }
        std::string_view format;
        std::source_location place;
    };
    /// The same. A line in front of the failure tells what has failed.
    template <class F, class... T>
    static bool GuardNamed(F&& callback, Name name, const T&... args)
    {
        try {
            callback();
            return true;
        } catch (...) {
            CaughtNamed(name, {TextArg(args)...});
            return false;
        }
    }

    /// The caller's place as "file:line".
    static std::string
    GetStackTraceAsset(std::source_location place = std::source_location::current());

    static Failure Describe(const std::exception& error, std::source_location place);
    static std::string Fill(std::string_view format, Args args);

private:
    static void CaughtNamed(const Name& name, Args args);
    static void write(void (I::*how)(std::string_view, Args), std::string_view format, Args args);
};
