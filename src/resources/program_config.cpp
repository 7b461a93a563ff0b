/*
 * Holds the one shared ProgramConfig, built on the first call of `Default`.
 */
#include "resources/program_config.h"

Tovu::ProgramConfig& Tovu::ProgramConfig::Default()
{
    static ProgramConfig config;
    return config;
}
