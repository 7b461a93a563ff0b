#pragma once
#include <string>

namespace Tovu {

/// The archives that were downloaded for good, and what the disk may have made of them since.
/// Beside each stands a record with its digest.
struct KeptPacks {
    /// Writes the record of an archive that has just been made.
    static void Seal(const std::string& archive);
    static void Remove(const std::string& archive);
    /// Has the next update replace those that are damaged; false if there are none. Usable from
    /// every thread.
    static bool ForgetDamaged();
    /// For whoever can't read a part of the packs. Looks for damage while the game runs on, and
    /// tells the player to start anew if there is some.
    static void Suspect();

    static constexpr const char* record = ".md5"; // behind the archive's name
    static inline bool isSuspected = false;       // since the packs were opened
};

} // namespace Tovu
