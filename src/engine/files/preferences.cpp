/*
 * Keeps text pairs in one JSON file: the first access loads it through SettingsFile, and set
 * writes the whole file again, where a failure is logged and not thrown.
 */
#include "engine/files/preferences.h"

#include "engine/files/settings_file.h"

namespace preferences {

static SettingsFile<OrderedMap<std::string, std::string>> file("preferences.json");

bool has(std::string_view key)
{
    return file.value().contains(std::string(key));
}

std::string get(std::string_view key, std::string_view otherwise)
{
    auto found = file.value().find(std::string(key));
    return found == file.value().end() ? std::string(otherwise) : found->second;
}

void set(std::string_view key, std::string_view text)
{
    file.value()[std::string(key)] = text;
    file.save();
}

} // namespace preferences
