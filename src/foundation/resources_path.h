#pragma once
#include "engine/files/folders.h"

/// The standard folders of the client. All but `dataPath` end with "/".
namespace ResourcesPath {

inline constexpr const char* PlatformKey = "Android";

inline std::string dataPath()
{
    return folders().data;
}
inline std::string streamingAssetsPath()
{
    return folders().streamingAssets + "/";
}
inline std::string WritePath()
{
    return folders().persistent + "/";
}
inline std::string LocalBasePath()
{
    return WritePath();
}
inline std::string LocalDataPath()
{
    return LocalBasePath() + "Data/";
}
inline std::string LocalTempPath()
{
    return folders().temporaryCache + "/";
}
inline std::string MicroendPath()
{
    return LocalBasePath() + "Microend/";
}
inline std::string projectPath()
{
    return dataPath() + "/../";
}

/// Writes the folders to the engine's log; the start-up does it once.
void Announce();

} // namespace ResourcesPath
