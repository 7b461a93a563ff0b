/*
 * Packs chosen assets of one archive into a new one, with whatever their texts name. The list of
 * paths doubles as the queue: names found in a text are appended and get their turn in the same
 * loop, so references of references come along. One missing asset fails the whole.
 */
#include "engine/content/archive_of.h"

#include "engine/content/plain_elements.h"

Bytes archiveOf(const AssetArchive& content, std::vector<std::string> paths)
{
    paths.emplace_back(plainFont);
    std::vector<std::pair<std::string, Bytes>> files;
    for (size_t i = 0; i < paths.size(); ++i) { // grows
        auto* entry = content.find(paths[i]);
        if (!entry)
            throw std::runtime_error("there is no " + paths[i]);
        Bytes bytes = content.read(*entry);
        std::string_view text = textOf(bytes);
        bool isText = paths[i].ends_with(".object") || paths[i].ends_with(".scene");
        // Stepping past the opening quote moves the search on. A name without a closing quote runs
        // to the end of the text.
        for (size_t at = 0; isText && (at = text.find("\"Assets/", at)) != text.npos;) {
            auto end = std::min(text.find('"', ++at), text.size());
            std::string named(text.substr(at, end - at));
            if (std::ranges::find(paths, named) == paths.end())
                paths.push_back(std::move(named));
        }
        files.emplace_back(paths[i], std::move(bytes));
    }
    return writeArchive(files);
}
