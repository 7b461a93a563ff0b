#pragma once
#include "engine/stream.h"

/// Entries of the packs by their full names. For now the packs are a plain folder.
class RALoad {
public:
    /// Null if the packs hold no such entry.
    static std::unique_ptr<Stream> GetStream(std::string_view name);
};

namespace TQ {

/// The data files that the packs keep under "Data/".
class TextLoad {
public:
    static std::unique_ptr<Stream> GetStream(std::string_view key);
    /// False, with `bytes` untouched, if the packs hold no such entry.
    static bool GetBytes(std::string_view key, Bytes& bytes);
};

} // namespace TQ
