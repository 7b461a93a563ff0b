/*
 * Ends the waiting loads, finds full paths by group and short name, and answers a change of
 * language at once.
 */
#include "resources/asset_manager.h"

#include "engine/text.h"

namespace Tovu {

void AssetManager::Finish(Asset* asset)
{
    // The list is emptied first, so a load begun by a callback waits for the next Finish.
    for (auto& [request, onEnd] : std::exchange(loads, {})) {
        request->asset = asset;
        request->isDone = true;
        onEnd(request);
    }
}

bool IntGroup::tryGetValue(std::string_view group, std::string_view name, std::string& path)
{
    auto known = paths.find(filled("{0}/{1}", group, name));
    if (known != paths.end())
        path = known->second;
    return known != paths.end();
}

} // namespace Tovu

void TQ::SpritesLoad::SetLang(std::string_view, std::string_view, std::function<void()> onEnd)
{
    onEnd();
}
