#pragma once
#include "engine/files/stream.h"
#include "resources/update/version.h"

namespace Tovu {

/// The installed program as its package describes it: five lines in the entry "program_config".
class ProgramConfig {
public:
    static constexpr const char* filename = "program_config";

    Version version{0, 0, 0};
    std::string packType = "editor"; // the channel
    std::string configType, langType;
    std::string configName; // empty: the default one
    REFLECT(ProgramConfig, version, packType, configType, langType, configName, Default,
            isRunVersion, ServerVersion, instance)

    /// Read from the package at first use. One without the entry is version 10.0.0.
    static ProgramConfig& Default();
    /// Whether the server gives out just this version.
    static bool isRunVersion();
    /// Throws FormatError, with nothing changed, if the text does not begin with a version.
    void Load(Stream& text);

    static inline std::unique_ptr<ProgramConfig> instance; // tests empty it
    static inline std::optional<Version> ServerVersion;    // none before the server was asked
};

} // namespace Tovu
