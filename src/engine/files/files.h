#pragma once
#include "engine/files/bytes.h"

#include <optional>
#include <string>
#include <vector>

/// Files and folders by UTF-8 paths with "/". Questions about what is not there answer none;
/// whatever changes the disk throws std::system_error when it fails. Links are never followed into
/// folders. Usable from every thread.
namespace files {

bool isFile(const std::string& path);
bool isFolder(const std::string& path);
int64_t size(const std::string& path); // -1 if it is no file

std::optional<Bytes> read(const std::string& path);
std::optional<std::string> readText(const std::string& path);
/// Creates the folders and replaces the file at once: a crash leaves the old content or the new.
void write(const std::string& path, ByteView bytes);
void write(const std::string& path, std::string_view text);
/// Deletes what `write` and `move` have left below the folder because the program was ended in the
/// middle, a day ago or earlier.
void removeUnfinished(const std::string& folder);

/// Every file below the folder as "sub/name", sorted.
std::vector<std::string> list(const std::string& folder);

void createFolder(const std::string& path); // with those above it
void createFolderOf(const std::string& file);
void copy(const std::string& from, const std::string& to); // a file or a whole folder
/// Replaces a file at the target; works across volumes.
void move(const std::string& from, const std::string& to);
void remove(const std::string& path); // a file or a whole folder; none there is fine

} // namespace files

/// An open file, read and written at absolute positions. Others may read or write it meanwhile, and
/// several threads may read through one object.
class File {
public:
    enum Mode {
        Read,
        Create, // empties what is there; creates the folders
        Extend  // keeps what is there; creates the folders
    };

    File() = default;
    /// Throws std::system_error if it cannot be opened.
    explicit File(const std::string& path, Mode mode = Read);
    File(File&& other) noexcept : handle_(std::exchange(other.handle_, -1)) {}
    File& operator=(File&& other) noexcept
    {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~File() { close(); }

    explicit operator bool() const { return handle_ >= 0; }
    int64_t size() const;
    /// Answers how many bytes were read: fewer than asked for at the end only.
    size_t read(int64_t position, std::span<uint8_t> to) const;
    void write(int64_t position, ByteView bytes);
    void append(ByteView bytes) { write(size(), bytes); }
    void flush(); // down to the disk
    /// False while another `File` has locked the same file or folder. Closing it unlocks.
    bool tryLock();
    void close();

private:
    int handle_ = -1;
};
