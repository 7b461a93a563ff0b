#pragma once
#include <exception>
#include <string>

/// What may fail in every frame, as scripts do, is logged once a minute.

/// Whether this is the first time within a minute.
bool isNews(const std::string& text);
/// The failure is logged only if its text is news by then.
void logSeldom(std::exception_ptr failure, std::string text);
/// Whether the exception that is being handled was told a moment ago.
bool isOldNews();
