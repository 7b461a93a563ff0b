#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class BinaryReader;

namespace Tovu {

/// Finds the full path of an asset by its group folder and the path below it: "UI/Login.object" of
/// the group "Tovu" is "Assets/Tovu/UI/Login.object". It keeps hashes, not the short names.
class IntGroup {
public:
    static constexpr const char* Tovu = "Tovu"; // the game's own assets
    static constexpr const char* Shader = "ShaderExport";

    /// Files a path under the first group whose folder begins at `start` or behind.
    static void AddFile(const std::string& file, size_t start = 0);
    static bool tryGetValue(std::string_view group, std::string_view name, std::string& path);
    /// The same, and logs a miss.
    static bool TryGetValue(std::string_view group, std::string_view name, std::string& path);
    /// What stands behind the group folder; empty without one.
    static std::string GetAssetName(std::string_view file);
    static void Clear();

private:
    using Group = std::unordered_map<int32_t, std::string>;
    static inline std::unordered_map<int32_t, Group> Groups;
};

/// A text that many entries of an index share.
using Name = Shared<const std::string>;

/// Texts that binary indexes name by their positions.
class StrKeyReader {
public:
    /// Throws EndOfStream or FormatError for what is no such table.
    explicit StrKeyReader(BinaryReader& reader);

    /// Throws std::out_of_range for a position outside the table.
    const Name& operator[](int32_t position) const { return list.at(size_t(position)); }
    /// Reads a position and answers its text.
    const Name& next(BinaryReader& reader) const;
    /// The same for a count and as many positions.
    std::vector<Name> nextList(BinaryReader& reader) const;

    std::vector<Name> list;
};

} // namespace Tovu
