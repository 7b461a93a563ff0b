#pragma once
#include "engine/scene/routine.h"
#include "resources/update/file_cache.h"

#include <deque>
#include <set>

namespace Tovu {

/// Brings the folder of the desktop client up to date with a server that lists its files. All
/// addresses must be https, since programs are among them; a setting of the build allows http.
class CheckUpdateByPC {
public:
    enum class Type : int32_t { None, UpdateEnd, UpdateError };
    using OnEnd = std::function<void(Type)>;

    /// The client's folder: "agent/" in the one where the program was started.
    static std::string dataPath();
    /// Ends when every file is there; what fails is tried again.
    static Routine Begin(OnEnd onEnd);
    /// False if that fails; then the source is deleted.
    static bool MoveFile(const std::string& source, const std::string& destination);

private:
    /// What one comparison with the server brought.
    struct Pass {
        std::string server; // empty: it cannot be reached
        bool isCompared = false;
        bool isGood = false; // everything was downloaded
        FileList present;
        std::deque<ListedDown> missing;
    };

    static Routine run(OnEnd onEnd);
    static Routine findServer(std::string* server);
    static Routine compare(Ptr<Pass> pass);
    static Routine download(Ptr<Pass> pass, Ptr<std::set<std::string>> stuck);
    static bool take(const ListedDown& down, FileList& present);
};

} // namespace Tovu
