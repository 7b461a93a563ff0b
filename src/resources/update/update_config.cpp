#include "resources/update/update_config.h"

#include "engine/files/json.h"
#include "engine/reflection/hotfix.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"
#include "resources/packs/package.h"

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
