#pragma once
#include "engine/files/files.h"

#include <stdexcept>

class BadZip : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Reads a zip file, or a folder that stands in for one. Usable from several threads at once.
class ZipReader {
public:
    struct Entry {
        std::string name; // "assets/Data.awb"
        int64_t size = 0;
        bool stored = true; // its bytes lie in the file as they are

        int64_t header = 0, packedSize = 0;
        uint32_t crc = 0;
    };
    struct Place {
        std::string file;
        int64_t offset, size;
    };

    /// Throws std::system_error if it can't be read and BadZip if it is none.
    explicit ZipReader(const std::string& path);

    /// The files in the zip's own order, without the folders; a damaged zip may name one twice.
    const std::vector<Entry>& entries() const { return entries_; }
    /// Where the bytes of a stored entry lie.
    Place placeOf(const Entry& entry) const;
    /// Throws BadZip for damaged entries and for those larger than `most` bytes.
    Bytes read(const Entry& entry, size_t most) const;

private:
    void readDirectory();

    std::string path_;
    File file_; // none for a folder
    std::vector<Entry> entries_;
};
