/*
 * Records which asset paths are quoted in an asset's text and follows them, depth first, to all
 * that can be reached.
 */
#include "packer/references.h"

bool isTemplate(std::string_view path)
{
    return path.ends_with(".object") || path.ends_with(".scene");
}

void References::add(const std::string& path, std::string_view text)
{
    if (!isTemplate(path) && !path.ends_with(".controller") && !path.ends_with(".material"))
        return;
    auto& named = named_[path];
    // Stepping past the opening quote lets the next search find the closing one. If that is
    // missing, the name runs to the end of the text.
    for (size_t at = 0; (at = text.find("\"Assets/", at)) != text.npos;) {
        auto end = std::min(text.find('"', ++at), text.size());
        named.emplace(text.substr(at, end - at));
    }
}

std::set<std::string> References::from(const std::string& path) const
{
    std::set<std::string> found;
    collect(path, found);
    return found;
}

void References::collect(const std::string& path, std::set<std::string>& found) const
{
    // Stops at assets already found, so circles of references end.
    if (!found.insert(path).second)
        return;
    if (auto named = named_.find(path); named != named_.end())
        for (auto& next : named->second)
            collect(next, found);
    if (isTemplate(path))
        for (auto& next : templates_)
            collect(next, found);
}
