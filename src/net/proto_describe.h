#pragma once
#include "engine/reflection/hotfix.h"

namespace TQ {

/// The server's schema as the last run left it on the disk.
class ProtoDescribe {
public:
    struct Cached {
        Bytes schema; // as the server sent it
        std::string md5;
    };

    static std::string cache_file();
    static bool Has();
    /// None if there is no file, or a damaged one.
    static std::optional<Cached> GetCurrent();
    static void Save(ByteView schema);
};

} // namespace TQ
