#pragma once
#include "engine/files/stream.h"

namespace TQ {

/// The data files that the packs keep under "Data/". What is missing is not logged here.
class TextLoad {
public:
    /// An entry by its full name, without "Data/" before it; so does `has`.
    static std::unique_ptr<Stream> GetTextByPath(const std::string& key);
    static bool has(const std::string& key);

    static std::unique_ptr<Stream> GetStream(const std::string& key);
    /// False, with `bytes` untouched, if the packs hold no such entry.
    static bool GetBytes(const std::string& key, Bytes& bytes);
    static std::string GetString(const std::string& key);
    /// Visits the full names of all data files until the visitor answers false.
    static void ForEach(const std::function<bool(const std::string& name)>& visitor);
};

} // namespace TQ
