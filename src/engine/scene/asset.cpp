/*
 * Applies DESCRIBE to Asset, which its header marks with DESCRIBED_ONCE.
 */
#include "engine/scene/asset.h"

DESCRIBE(Asset);
