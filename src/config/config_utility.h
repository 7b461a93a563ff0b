#pragma once
#include "engine/files/binary.h"
#include "engine/reflection/any.h"

/// Finds the file of all tables, decompresses it and hands each table its part.
///
/// The file holds one block a table, and a block one or several variants. Which one is read
/// depends on the channel and on the review mode.
class ConfigUtility {
public:
    /// Reads the rows of one table, which end with the reader's data; an empty one skips its block.
    using Reader = std::function<void(BinaryReader&)>;

    static inline std::string packType; // the channel; only scripts set it
    static inline bool isReview = false;

    static void LoadAllConfig();
    /// Shows the texts of all tables in the current language.
    static void LangTo();

    static void Init(const std::vector<Reader>& readers);
    /// A column that cannot be read throws and ends the load; tables after it keep what they held.
    static void ReadBlocks(ByteView file, const std::vector<Reader>& readers);
    /// Reads further tables from another file of the packs. False if it is not there.
    static bool ReadConfig(std::string_view name, const std::vector<Reader>& readers);

    /// The file as it stands in the packs, compressed; none if it is nowhere.
    static std::optional<Bytes> GetConfigBytes();
    /// The same as the client came with it, whatever patches have made of it.
    static std::optional<Bytes> GetInstalledBytes();
    /// Moves to the variant to read; false if the block has none that fits.
    static bool MoveToCategory(BinaryReader& reader);

    REFLECT(ConfigUtility, packType, isReview, LoadAllConfig, LangTo)
};
