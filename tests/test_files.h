#pragma once
#include <filesystem>

/// A file or folder below tests/, wherever the test runs.
std::filesystem::path testFile(std::string_view path);
