#pragma once
#include "engine/bytes.h"

#include <optional>

/// The files and settings of the installed package. For now the package is a plain folder.
namespace Tovu {

class StreamingAssetLoad {
public:
    static bool IsExistFile(std::string_view file);
    static std::optional<Bytes> GetFileBytes(std::string_view file);
};

struct ProgramConfig {
    std::string configName; // empty: the default one

    static ProgramConfig& Default();
};

} // namespace Tovu
