#pragma once
#include "engine/reflection/reflect.h"

#include <string>
#include <vector>

/// What differs from one build to the next: addresses, keys, logins. The start-up sequence fills it
/// from the installed package. An empty address switches its feature off.
struct BuildSettings {
    std::vector<uint32_t> teaKey; // four words; it enciphers the index of a pack
    std::string logServer;        // the FTP folder that receives uploaded logs

    std::string serverInfo;     // the operators' settings, where the package names no address
    std::string microendServer; // the content of a micro-client, where those settings name none
    std::string debugServer;    // the debug pack; ends with "/"
    std::string loginHost, chargeHost; // "http://login.example.com"
    std::string key;

    std::string desktopVersion; // the text that names the newest build for desktops
    bool allowHttp = false;     // for the desktop's update, which downloads programs

    // the publisher's
    std::string reportUrl; // hears once of each installation
    std::string gameId, packageId;
    int32_t androidChannelId = 0, iosChannelId = 0;
    std::string androidStorePage, iosStorePage, socialPage;
    std::string testUserId; // where an iOS client runs without its platform
    REFLECT(BuildSettings, teaKey, logServer, serverInfo, microendServer, debugServer, loginHost,
            chargeHost, key, desktopVersion, allowHttp, reportUrl, gameId, packageId,
            androidChannelId, iosChannelId, androidStorePage, iosStorePage, socialPage, testUserId)
};

inline BuildSettings buildSettings;
