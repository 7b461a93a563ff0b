#pragma once
#include <string>
#include <string_view>

/// Small texts by key that survive restarts. Main thread only.
namespace preferences {

bool has(std::string_view key);
std::string get(std::string_view key, std::string_view otherwise = "");
void set(std::string_view key, std::string_view text); // and saves

} // namespace preferences
