#pragma once
#include <map>
#include <set>
#include <string>
#include <string_view>

/// Which assets lead to which others.
class References {
public:
    /// Finds the assets that a template, a scene or a controller names in its text.
    void add(const std::string& path, std::string_view text);
    /// Every template may need this one, though none names it.
    void addForTemplates(const std::string& path) { templates_.insert(path); }

    /// The asset and all that it leads to.
    std::set<std::string> from(const std::string& path) const;

private:
    void collect(const std::string& path, std::set<std::string>& found) const;

    std::map<std::string, std::set<std::string>> named_;
    std::set<std::string> templates_;
};

bool isTemplate(std::string_view path);
