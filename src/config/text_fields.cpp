/*
 * Turns a bad field into a FormatError for the caller, or logs a fault together with the exception
 * behind it.
 */
#include "config/text_fields.h"

#include "foundation/log/log.h"

void Config::fields::fail(std::string_view text)
{
    throw FormatError(filled("a field is wrong or missing: {0}", text));
}

void Config::fields::logFailure(std::string_view fault, std::string_view text,
                                const std::exception& error)
{
    Log::Error(fault, text);
    Log::Exception(error);
}
