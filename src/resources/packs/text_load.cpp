/*
 * Reads pack entries through ResourcesPack under two kinds of names. `GetStream`, `GetBytes` and
 * `GetString` put "Data/" before the key, while `GetTextByPath` and `has` take the full name.
 * `ForEach` hands out full names, so these fit the second group and would get the folder twice in
 * the first.
 */
#include "resources/packs/text_load.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "resources/packs/packs.h"

namespace TQ {

using Tovu::ResourcesPack;

static const std::string folder = "Data/";

std::unique_ptr<Stream> TextLoad::GetTextByPath(const std::string& key)
{
    HOTFIX_STATIC(GetTextByPath, key);
    return ResourcesPack::FindBaseStream(key);
}

bool TextLoad::has(const std::string& key)
{
    HOTFIX_STATIC(has, key);
    return ResourcesPack::IsExistFile(key);
}

std::unique_ptr<Stream> TextLoad::GetStream(const std::string& key)
{
    HOTFIX_STATIC(GetStream, key);
    return ResourcesPack::FindBaseStream(folder + key);
}

bool TextLoad::GetBytes(const std::string& key, Bytes& bytes)
{
    HOTFIX_STATIC(GetBytes, key, bytes);
    auto stream = GetStream(key);
    if (!stream)
        return false;
    bytes.resize(size_t(stream->length()));
    // Cuts the buffer down to what `read` delivered, in case that is less than the stated length.
    bytes.resize(stream->read(bytes));
    return true;
}

std::string TextLoad::GetString(const std::string& key)
{
    HOTFIX_STATIC(GetString, key);
    Bytes bytes;
    // The answer is dropped, so a missing entry reads like an empty one; `GetBytes` tells them
    // apart.
    GetBytes(key, bytes);
    return textOfMarked(textOf(bytes));
}

void TextLoad::ForEach(const std::function<bool(const std::string& name)>& visitor)
{
    HOTFIX_STATIC(ForEach, visitor);
    bool goesOn = true;
    // The walk itself is not stopped: after a false answer the remaining names are passed over
    // without calling the visitor.
    ResourcesPack::EachAllFile([&](const std::string& name) {
        if (goesOn && name.starts_with(folder))
            goesOn = visitor(name);
    });
}

} // namespace TQ
