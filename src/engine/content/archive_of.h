#pragma once
#include "engine/content/asset_archive.h"

/// An archive of these assets, the font of the content, and all that their texts name.
Bytes archiveOf(const AssetArchive& content, std::vector<std::string> paths);
