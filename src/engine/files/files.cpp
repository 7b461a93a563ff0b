/*
 * Reads and changes files through POSIX handles and std::filesystem, asking the FileFence before
 * it lists, opens, copies, moves or deletes. New content is first made complete under a temporary
 * name beside its target and then renamed over it; `write` and moves between volumes share this
 * way, and `removeUnfinished` knows such names by their form. `File` owns one handle and goes on
 * after partial or interrupted transfers.
 */
#include "engine/files/files.h"

#include "engine/files/folders.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

[[noreturn]] void fail(const std::string& what)
{
    throw std::system_error(errno, std::generic_category(), what);
}

template <class Buffer>
std::optional<Buffer> readWhole(const std::string& path)
{
    // Only regular files go further: a folder can be opened for reading too, and opening a pipe
    // could block.
    if (!files::isFile(path))
        return {};
    try {
        File file(path);
        Buffer bytes(size_t(file.size()), 0);
        // The file may have shrunk since its size was asked, so the buffer is cut to what really
        // came.
        bytes.resize(file.read(0, {reinterpret_cast<uint8_t*>(bytes.data()), bytes.size()}));
        if (!bytes.empty())
            return bytes;
        uint8_t more[4096]; // files of "/proc" tell no size
        while (size_t got = file.read(int64_t(bytes.size()), more))
            bytes.insert(bytes.end(), more, more + got);
        return bytes;
    } catch (const std::system_error&) {
        return {};
    }
}

/// A name beside the file that no other writer takes.
std::string besideOf(const std::string& path)
{
    // The process id keeps programs apart and the atomic counter threads: "a.txt" may become
    // "a.txt.4711-3.new".
    static std::atomic<int> count;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".new";
}

/// Whether it is such a name.
bool isBeside(std::string_view name)
{
    constexpr std::string_view ending = ".new", digits = "0123456789";
    if (!name.ends_with(ending))
        return false;
    name.remove_suffix(ending.size());
    // Goes from the end: "a.txt.4711-3" has its last non-digit at "-", and the one before that
    // must be the "." in front of the process id.
    auto count = name.find_last_not_of(digits);
    if (count == name.npos || name[count] != '-')
        return false;
    auto process = name.find_last_not_of(digits, count - 1);
    return process != name.npos && name[process] == '.';
}

void copyFolder(const fs::path& from, const fs::path& to)
{
    fs::create_directories(to);
    for (auto& entry : fs::directory_iterator(from)) {
        // Asked first, for the questions below follow a link and would answer for its target.
        if (entry.is_symlink())
            continue;
        if (entry.is_directory())
            copyFolder(entry.path(), to / entry.path().filename());
        else if (entry.is_regular_file())
            fs::copy_file(entry.path(), to / entry.path().filename(),
                          fs::copy_options::overwrite_existing);
    }
}

/// What rename cannot do: the copy appears at the target complete or not at all.
void moveAcrossVolumes(const std::string& from, const std::string& to)
{
    // Beside the target means on the target's volume, where the final rename works.
    std::string beside = besideOf(to);
    try {
        files::copy(from, beside);
        if (files::isFile(beside))
            File(beside, File::Extend).flush();
        fs::rename(beside, to);
    } catch (...) {
        std::error_code ignored;
        fs::remove_all(beside, ignored);
        throw;
    }
    // The source goes last, so a failure up to here leaves it whole.
    fs::remove_all(from);
}

} // namespace

namespace files {

bool isFile(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool isFolder(const std::string& path)
{
    std::error_code error;
    return fs::is_directory(path, error);
}

int64_t size(const std::string& path)
{
    std::error_code error;
    // For what is no file, the largest unsigned value turns into -1 in the cast below, the same
    // answer as for an error.
    auto size = isFile(path) ? fs::file_size(path, error) : uintmax_t(-1);
    return error ? -1 : int64_t(size);
}

std::optional<Bytes> read(const std::string& path)
{
    return readWhole<Bytes>(path);
}

std::optional<std::string> readText(const std::string& path)
{
    return readWhole<std::string>(path);
}

void write(const std::string& path, ByteView bytes)
{
    // The `File` below checks only the temporary name, so the real target is checked here.
    FileFence::check(path);
    std::string beside = besideOf(path);
    try {
        File file(beside, File::Create);
        file.write(0, bytes);
        // Must come before the rename; otherwise a crash could leave the new name on content that
        // had not reached the disk.
        file.flush();
        file.close();
        fs::rename(beside, path);
    } catch (...) {
        std::error_code ignored;
        fs::remove(beside, ignored);
        throw;
    }
}

void write(const std::string& path, std::string_view text)
{
    write(path, bytesOf(text));
}

void removeUnfinished(const std::string& folder)
{
    // A younger file may belong to a write that is still going on.
    auto yesterday = fs::file_time_type::clock::now() - std::chrono::hours(24);
    // A failed question about the time yields the earliest time there is, which would pass as old;
    // `!error` is therefore tested after it.
    std::error_code error;
    for (auto& name : list(folder))
        if (std::string path = folder + "/" + name;
            isBeside(name) && fs::last_write_time(path, error) < yesterday && !error)
            remove(path);
}

std::vector<std::string> list(const std::string& folder)
{
    FileFence::checkReading(folder);
    std::vector<std::string> names;
    std::error_code error;
    // Without the option to follow links, the walk does not enter linked folders. A folder that
    // cannot be opened gives an empty list.
    auto options = fs::directory_options::skip_permission_denied;
    fs::recursive_directory_iterator walk(folder, options, error), end;
    for (; !error && walk != end; walk.increment(error))
        if (walk->is_regular_file(error))
            names.push_back(walk->path().lexically_relative(folder).generic_string());
    std::sort(names.begin(), names.end());
    return names;
}

void createFolder(const std::string& path)
{
    // Comes before the fence, so a folder that exists is fine even where none may be made. The
    // empty path is the parent of a bare file name.
    if (path.empty() || isFolder(path))
        return;
    FileFence::check(path);
    fs::create_directories(path);
}

void createFolderOf(const std::string& file)
{
    createFolder(fs::path(file).parent_path().string());
}

void copy(const std::string& from, const std::string& to)
{
    FileFence::checkReading(from);
    FileFence::check(to);
    if (isFolder(from))
        return copyFolder(from, to);
    createFolderOf(to);
    fs::copy_file(from, to, fs::copy_options::overwrite_existing);
}

void move(const std::string& from, const std::string& to)
{
    // Moving takes the file away from its old place, so the source too needs leave to change, not
    // just to be read.
    FileFence::check(from);
    FileFence::check(to);
    createFolderOf(to);
    std::error_code error;
    fs::rename(from, to, error);
    if (error == std::errc::cross_device_link)
        return moveAcrossVolumes(from, to);
    if (error)
        throw fs::filesystem_error("move", from, to, error);
}

void remove(const std::string& path)
{
    FileFence::check(path);
    fs::remove_all(path);
}

} // namespace files

File::File(const std::string& path, Mode mode)
{
    if (mode == Read) {
        FileFence::checkReading(path);
    } else {
        FileFence::check(path);
        files::createFolderOf(path);
    }
    // Both writing modes also allow reading. O_CLOEXEC keeps the handle from programs started
    // later by exec.
    int flags = mode == Read ? O_RDONLY : O_RDWR | O_CREAT | (mode == Create ? O_TRUNC : 0);
    handle_ = ::open(path.c_str(), flags | O_CLOEXEC, 0644);
    if (handle_ < 0)
        fail(path);
}

int64_t File::size() const
{
    struct stat facts;
    if (fstat(handle_, &facts) != 0)
        fail("size");
    return facts.st_size;
}

size_t File::read(int64_t position, std::span<uint8_t> to) const
{
    size_t done = 0;
    while (done < to.size()) {
        // pread leaves the handle's own position alone, which lets threads share it. It may
        // deliver less than asked, hence the loop; an interrupted call counts as zero bytes and is
        // repeated.
        ssize_t got = pread(handle_, to.data() + done, to.size() - done, position + off_t(done));
        if (got < 0 && errno != EINTR)
            fail("read");
        if (got == 0)
            break;
        done += size_t(std::max<ssize_t>(got, 0));
    }
    return done;
}

void File::write(int64_t position, ByteView bytes)
{
    while (!bytes.empty()) {
        ssize_t put = pwrite(handle_, bytes.data(), bytes.size(), position);
        if (put < 0 && errno != EINTR)
            fail("write");
        // Moves on by what was really written: 3000 of 8192 bytes leave 5192 for the next round.
        position += std::max<ssize_t>(put, 0);
        bytes = bytes.subspan(size_t(std::max<ssize_t>(put, 0)));
    }
}

void File::flush()
{
    if (fsync(handle_) != 0)
        fail("flush");
}

bool File::tryLock()
{
    // The lock belongs to this opening of the file, so a second `File` in the same program is
    // refused as well.
    bool isMine = flock(handle_, LOCK_EX | LOCK_NB) == 0;
    if (!isMine && errno != EWOULDBLOCK)
        fail("lock");
    return isMine;
}

void File::close()
{
    // Leaves -1 behind, so closing twice, or destroying an object that was moved from, does
    // nothing.
    if (handle_ >= 0)
        ::close(std::exchange(handle_, -1));
}
