#pragma once
#include "engine/asset.h"

/// Assets by their paths. For now a load ends when Finish is called for its path.
namespace Tovu {

struct IAsset {
    std::string assetPath;
    Ref<Asset> asset; // null until the load has ended, and after one that failed
    bool isDone = false;
};
/// Keeps the asset loaded.
using AssetRef = std::shared_ptr<IAsset>;

class AssetManager {
public:
    using Action = std::function<void(const AssetRef&)>;

    template <class T>
    static AssetRef Load(const std::string& path, Action onEnd)
    {
        auto request = std::make_shared<IAsset>();
        request->assetPath = path;
        loads.push_back({request, std::move(onEnd)});
        return request;
    }
    static void Finish(Asset* asset);

private:
    struct Loading {
        AssetRef request;
        Action onEnd;
    };
    static inline std::vector<Loading> loads;
};

/// The full paths of assets by group and short name.
class IntGroup {
public:
    static bool tryGetValue(std::string_view group, std::string_view name, std::string& path);
    static inline OrderedMap<std::string, std::string> paths; // "Tovu/Font_英语.ttf" and its path
};

} // namespace Tovu

namespace TQ {

class SpritesLoad {
public:
    /// Shows the sprites of a language, given by its code and its suffix.
    static void SetLang(std::string_view code, std::string_view res, std::function<void()> onEnd);
};

} // namespace TQ
