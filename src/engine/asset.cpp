/*
 * Describes Asset to the engine's reflection, with no fields listed.
 */
#include "engine/asset.h"

DESCRIBE(Asset);
