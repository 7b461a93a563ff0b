/*
 * Opens pack entries as plain files below "packs" in the persistent folder. TextLoad goes through
 * RALoad with "Data/" before its key, so "a.txt" is looked for at "packs/Data/a.txt".
 */
#include "resources/text_load.h"

#include "engine/folders.h"
#include "engine/text.h"

std::unique_ptr<Stream> RALoad::GetStream(std::string_view name)
{
    std::string path = filled("{0}/packs/{1}", folders().persistent, name);
    return files::isFile(path) ? std::make_unique<FileStream>(path) : nullptr;
}

namespace TQ {

std::unique_ptr<Stream> TextLoad::GetStream(std::string_view key)
{
    return RALoad::GetStream("Data/" + std::string(key));
}

bool TextLoad::GetBytes(std::string_view key, Bytes& bytes)
{
    auto stream = GetStream(key);
    if (stream)
        bytes = readAll(*stream);
    return stream != nullptr;
}

} // namespace TQ
