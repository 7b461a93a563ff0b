#pragma once
#include <string>
#include <string_view>

/// The test expects an error whose text contains `part`: it must come, and it does no harm.
void expectError(std::string_view part);
/// The same, for tests that only may cause it, and as often as it likes.
void allowError(std::string_view part);
/// An error has come that will fail the test.
bool hasSurprise();
/// Counts as an error in the log; the logs above the engine report theirs here.
void hearError(const std::string& text);
