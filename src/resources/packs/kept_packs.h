#pragma once
#include <string>

namespace Tovu {

/// The archives that were downloaded for good, and what the disk may have made of them since.
/// Beside each stands a record with its digest. Of one without a record nothing is known: older
/// programs wrote none.
struct KeptPacks {
    /// Notes the digest of the file that takes the archive's place next. What was valid stays so:
    /// the client may be ended in between, more than once.
    static void Seal(const std::string& archive, const std::string& next);
    static void Remove(const std::string& archive);
    /// Has the next update replace those that are damaged; false if there are none. Patches without
    /// a record are if they are `suspected`. Usable from every thread.
    static bool ForgetDamaged(bool suspected = false);
    /// The same without the full data, which take much longer to read.
    static bool ForgetDamagedPatches(bool suspected = false);
    /// For whoever can't read a part of the packs. Looks for damage while the game runs on, and
    /// tells the player to start anew if there is some. During the start that waits for its end.
    static void Suspect();
    /// Once the start has read them: writes the record that is missing.
    static void OnStarted();

    static constexpr const char* record = ".md5"; // behind the archive's name
    static inline bool isSuspected = false;       // since the packs were opened
};

} // namespace Tovu
