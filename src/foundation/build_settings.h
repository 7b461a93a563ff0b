#pragma once
#include "engine/reflect.h"

#include <string>
#include <vector>

/// What differs from one build to the next: addresses, keys, logins. The start-up sequence fills it
/// from the installed package. An empty address switches its feature off.
struct BuildSettings {
    std::vector<uint32_t> teaKey; // four words; it enciphers the index of a pack
    std::string logServer;        // the FTP folder that receives uploaded logs
    REFLECT(BuildSettings, teaKey, logServer)
};

inline BuildSettings buildSettings;
