#pragma once
#include "resources/packs/int_group.h"

#include <functional>

namespace Tovu {

/// Which atlases an asset needs, and which sprites an atlas holds: the pack's index "atlasinfo".
class SpriteAtlasInfo {
public:
    using Paths = std::vector<Name>;
    /// Reads what stands behind the index.
    using OnReader = std::function<void(const StrKeyReader& names, BinaryReader& reader)>;

    /// Throws for a damaged index; a missing one is logged.
    static void Init(const OnReader& onReaderSR);
    static bool HasSprite(const std::string& path) { return spriteToAtlas.contains(path); }
    static const Paths& GetSpritesByAtlas(const std::string& atlas);
    /// Of a sprite the one that holds it; of anything else those that must be loaded before.
    static const Paths& GetByAssetPath(const std::string& path);
    static void Clear();

private:
    static inline std::unordered_map<std::string, Paths> spriteToAtlas, atlasSprites, assetToAtlas;
};

} // namespace Tovu
