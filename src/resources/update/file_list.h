#pragma once
#include "engine/files/stream.h"
#include "engine/ordered_map.h"
#include "foundation/utility/collections.h"

#include <functional>

namespace Tovu {

/// The files of a folder with their sizes, check values and perhaps digests, as a text: one line a
/// file, its cells separated by tabs. Names that lead out of the folder are logged and left out.
class FileList {
public:
    struct Info {
        int32_t size = 0;
        uint32_t crc32 = 0; // compared between lists, never computed
        std::string md5;    // of the file on this device, if anybody took it
        bool operator==(const Info& other) const
        {
            return size == other.size && crc32 == other.crc32;
        }
    };
    using Files = OrderedMap<std::string, Info>;
    using Entry = Files::value_type;

    /// An empty list if there is no such file. Both throw FormatError for what is no list, and keep
    /// the lines that are sound.
    void Init(const std::string& path);
    void Init(Stream& stream);
    void Save(const std::string& path) const;
    /// Adds or changes one entry, here and in the file that the list was saved to.
    void Record(const std::string& path, const std::string& name, const Info& info);

    /// Throws if it is there already.
    void Add(const std::string& name, const Info& info);
    bool Remove(const std::string& name);
    bool has(const std::string& name) const;
    /// All 0 if it is not there.
    bool TryGetValue(const std::string& name, int32_t& size, uint32_t& crc32) const;

    /// First those that are in both, then those of this list alone, then the others. The callbacks
    /// may change the lists.
    void Compare(const FileList& other,
                 const std::function<void(const Entry& own, const Entry& other)>& common,
                 const std::function<void(const Entry&)>& onlyHere,
                 const std::function<void(const Entry&)>& onlyThere) const;
    /// The same for any two maps.
    template <class Map, class Common, class Here, class There>
    static void Comparer(const Map& here, const Map& there, const Common& common,
                         const Here& onlyHere, const There& onlyThere)
    {
        XTools::Utility::Compare(here, there, common, onlyHere, onlyThere);
    }

    /// Whether it names a file below its folder, and one that a disk can hold.
    static bool isSafe(std::string_view name);
    /// The name in an address: they hold blanks, "#" and Chinese characters.
    static std::string toUrl(std::string_view name);

    Files fileToCrc32;

private:
    bool addLine(std::string_view line); // false if it is none, or names a file twice
};

} // namespace Tovu
