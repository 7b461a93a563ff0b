#pragma once
#include "engine/files/bytes.h"
#include "resources/update/version.h"

#include <functional>

namespace Tovu {

/// The server's list of programs: one row a channel, its cells separated by tabs.
struct ProgramVersion {
    struct Data {
        Version version;
        std::string url; // where the player finds the new package
        std::string text;
        REFLECT(Data, version, url, text)
    };
    /// The row with the installed version, or else the last one of the channel.
    static std::optional<Data> Load(ByteView bytes, const std::string& channel);
};

/// The server's list of patches: version, address, digest and size.
struct PatchVersionCheck {
    struct Data {
        Version version;
        std::string url; // below `patch_url`
        std::string md5;
        int32_t size = 0; // for the display alone
        REFLECT(Data, version, url, md5, size)

        std::string toString() const;
        /// `real` gets the file's own digest; empty if there is no such file.
        bool Md5Check(const std::string& file, std::string& real) const;
    };
    /// Those newer than the present packs, the oldest first. None if the list cannot be read.
    static std::optional<std::vector<Data>> Load(ByteView bytes,
                                                 const std::optional<Version>& current);
};

struct CheckVersion {
    enum class UpdateType : int32_t { Program, Resources, Null };
    using OnChecked = std::function<void(UpdateType, const ProgramVersion::Data*)>;

    /// The row of the channel, or else of channel "0".
    static std::optional<ProgramVersion::Data> InitProgramData(ByteView bytes,
                                                               const std::string& channel);
    /// Only finds out what there is to update.
    static void CheckUpdate(OnChecked onChecked);
};

} // namespace Tovu
