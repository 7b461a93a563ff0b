/*
 * Logs four of the folders, each line labelled with the name of the function that yields it.
 */
#include "foundation/resources_path.h"

#include "engine/console.h"

void ResourcesPath::Announce()
{
    console::info("streamingAssetsPath:{0}", streamingAssetsPath());
    console::info("LocalBasePath:{0}", LocalBasePath());
    console::info("LocalDataPath:{0}", LocalDataPath());
    console::info("LocalTempPath:{0}", LocalTempPath());
}
