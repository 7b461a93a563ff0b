#pragma once
#include "foundation/build_settings.h"
#include "foundation/resources_path.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/program_config.h"

namespace Tovu {

/// What the start-up derives from the build and the operators' settings.
struct UpdateConfig {
    /// Fills the settings of the build from the entry "build_settings" of the package, if it has
    /// one.
    static void ReadBuildSettings();

    /// Programs come over https only; a setting of the build allows http.
    static bool MayBringPrograms(std::string_view url)
    {
        return url.starts_with("https://") ||
               (buildSettings.allowHttp && url.starts_with("http://"));
    }

    static const std::string& login_channel() { return ProgramConfig::Default().packType; }
    /// Where downloaded hot fixes are kept, each under its digest.
    static std::string local_update_dll() { return ResourcesPath::LocalBasePath() + "d/"; }
    static std::string local_dll_file()
    {
        return local_update_dll() + ABServerInfo::current().update_dll_md5;
    }

    REFLECT(UpdateConfig, login_channel, local_update_dll)
};

} // namespace Tovu
