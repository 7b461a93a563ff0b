#pragma once
#include <string>

namespace Tovu {

struct ProgramConfig {
    std::string configName; // empty: the default one

    static ProgramConfig& Default();
};

} // namespace Tovu
