/*
 * Lists which files become which assets: both extensions give a Template, made by loadTemplate.
 */
#include "engine/asset.h"

#include "engine/content/template.h"

std::span<const AssetKind> assetKinds()
{
    static const std::vector<AssetKind> kinds = {
        {".object", &typeOf<Template>, loadTemplate, false},
        {".scene", &typeOf<Template>, loadTemplate, false},
    };
    return kinds;
}
