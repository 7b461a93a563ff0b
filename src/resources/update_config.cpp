/*
 * Loads buildSettings from the streaming asset "build_settings"; if that is absent or yields no
 * bytes, the settings keep the values they had.
 */
#include "resources/update_config.h"

#include "engine/hotfix.h"
#include "engine/json.h"
#include "foundation/build_settings.h"
#include "foundation/log.h"
#include "resources/package.h"

void Tovu::UpdateConfig::ReadBuildSettings()
{
    HOTFIX_STATIC(ReadBuildSettings);
    if (!StreamingAssetLoad::IsExistFile("build_settings"))
        return;
    Log::Guard([] {
        if (auto json = StreamingAssetLoad::GetFileBytes("build_settings"))
            buildSettings = fromJson<BuildSettings>(textOf(*json));
    });
}
