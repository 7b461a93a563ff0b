#pragma once
#include "engine/scene/routine.h"
#include "resources/update/file_list.h"
#include "resources/update/http_down.h"

#include <deque>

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
    /// One file on its way.
    struct Data {
        std::string file;
        FileList::Info info;
        std::string url;
        HttpDown http;

        std::string dst_file() const; // as it is downloaded
    };
    using Files = std::deque<Data>;

    static Routine run(OnEnd onEnd);
    static Routine findServer(std::string* server);
    static Routine compare(std::string server, Ptr<FileList> present, Ptr<Files> missing);
    static Routine download(Files files, Ptr<FileList> present);
    static bool take(const Data& data, FileList& present);
};

} // namespace Tovu
