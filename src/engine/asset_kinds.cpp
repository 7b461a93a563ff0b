#include "engine/asset.h"

std::span<const AssetKind> assetKinds()
{
    static const std::vector<AssetKind> kinds = {};
    return kinds;
}
