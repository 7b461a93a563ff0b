/*
 * Works out the program's folders and decides which paths may be touched. Folders are kept as
 * tidied absolute text, and the fence tidies a path in the same way before comparing, so both
 * sides must go through `tidy`. The folders and the fence are state of the whole process, without
 * a lock.
 */
#include "engine/files/folders.h"

#include <pwd.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

std::string userFolder(const char* variable, const char* belowHome)
{
    // A relative value counts as unset, since it would depend on the working directory.
    const char* set = std::getenv(variable);
    if (set && *set == '/')
        return set;
    const char* home = std::getenv("HOME");
    if (home && *home == '/')
        return std::string(home) + belowHome;
    const passwd* user = getpwuid(getuid()); // not /tmp, where anybody can leave files for us
    return (user && *user->pw_dir == '/' ? std::string(user->pw_dir) : "/var/empty") + belowHome;
}

std::string tidy(const std::string& path)
{
    // Works on the text alone, without resolving links: "/a/b/../c//" becomes "/a/c". The root
    // keeps its slash.
    std::string text = fs::absolute(path).lexically_normal().generic_string();
    while (text.size() > 1 && text.back() == '/')
        text.pop_back();
    return text;
}

Folders& currentFolders()
{
    static Folders folders = Folders::ofThisProgram();
    return folders;
}

bool isFenced = false;
std::vector<std::string> otherFolders;

/// What `device` looks up.
constexpr std::string_view machineFacts[] = {"/proc/cpuinfo", "/etc/os-release",
                                             "/sys/devices/virtual/dmi/id/product_name"};

bool isBelow(const std::string& path, const std::string& folder)
{
    // The added slash keeps "/save2" from passing as a place below "/save".
    return path == folder || path.starts_with(folder + "/");
}

/// As the system reads it: up to a zero byte. A path with ".." is none: behind a link of the
/// player's it leads elsewhere than it says, and folders are made on its way.
std::string placeOf(const std::string& path)
{
    fs::path read = path.c_str();
    return std::ranges::count(read, "..") ? "" : tidy(read);
}

} // namespace

Folders Folders::ofThisProgram()
{
    std::error_code error;
    // The link names the running program wherever it was started from: "/opt/game/play" gives
    // "/opt/game/data" and a folder "play" under the user's own.
    fs::path program = fs::read_symlink("/proc/self/exe", error);
    std::string name = "/" + program.stem().string();
    std::string data = tidy(program.parent_path() / "data");
    return {data, data + "/assets", tidy(userFolder("XDG_DATA_HOME", "/.local/share") + name),
            tidy(userFolder("XDG_CACHE_HOME", "/.cache") + name)};
}

Folders Folders::under(const std::string& root)
{
    std::string base = tidy(root);
    return {base + "/data", base + "/data/assets", base + "/persistent", base + "/cache"};
}

void Folders::makePrivate() const
{
    for (auto& folder : {persistent, temporaryCache}) {
        fs::create_directories(folder);
        // Set on folders that already existed, too; replaces their former permissions with full
        // access for the owner alone.
        fs::permissions(folder, fs::perms::owner_all);
    }
}

const Folders& folders()
{
    return currentFolders();
}

void setFolders(Folders folders)
{
    for (auto path :
         {&folders.data, &folders.streamingAssets, &folders.persistent, &folders.temporaryCache})
        *path = tidy(*path);
    currentFolders() = std::move(folders);
}

FileFence::FileFence(std::vector<std::string> others)
{
    // There is one list for the process, so a second fence would replace the first one's folders,
    // and the end of either lifts both.
    otherFolders = std::move(others);
    for (auto& path : otherFolders)
        path = tidy(path);
    isFenced = true;
}

FileFence::~FileFence()
{
    isFenced = false;
}

bool FileFence::stands()
{
    return isFenced;
}

void FileFence::check(const std::string& path)
{
    if (!isFenced)
        return;
    std::string place = placeOf(path);
    auto holdsIt = [&](auto& folder) { return isBelow(place, folder); };
    if (!holdsIt(folders().persistent) && !holdsIt(folders().temporaryCache) &&
        std::ranges::none_of(otherFolders, holdsIt))
        throw std::system_error(std::make_error_code(std::errc::permission_denied), path);
}

void FileFence::checkReading(const std::string& path)
{
    if (!isFenced)
        return;
    std::string place = placeOf(path);
    // The machine's facts must match exactly, not as folders. What is left is passed to `check`,
    // so whatever may be written may also be read.
    if (!isBelow(place, folders().data) && !isBelow(place, folders().streamingAssets) &&
        !std::ranges::count(machineFacts, place))
        check(path);
}
