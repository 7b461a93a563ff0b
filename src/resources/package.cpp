#include "resources/package.h"

#include "engine/files.h"
#include "engine/folders.h"

namespace Tovu {

static std::string pathOf(std::string_view file)
{
    return folders().streamingAssets + "/" + std::string(file);
}

bool StreamingAssetLoad::IsExistFile(std::string_view file)
{
    return files::isFile(pathOf(file));
}

std::optional<Bytes> StreamingAssetLoad::GetFileBytes(std::string_view file)
{
    return files::read(pathOf(file));
}

ProgramConfig& ProgramConfig::Default()
{
    static ProgramConfig config;
    return config;
}

} // namespace Tovu
