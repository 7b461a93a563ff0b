/*
 * Reads the index of atlases into three maps: sprite to atlas, atlas to sprites, and other asset
 * to the atlases it needs. Init empties them, fills them from the stream and then hands the reader
 * on to its caller for what follows. The getters return references into these maps, which Clear
 * and a new Init make invalid.
 */
#include "resources/assets/sprite_atlas_info.h"

#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "resources/packs/int_group.h"
#include "resources/packs/packs.h"

namespace Tovu {
namespace {

const SpriteAtlasInfo::Paths&
pathsOf(const std::unordered_map<std::string, SpriteAtlasInfo::Paths>& map, const std::string& key)
{
    // Static, because the function returns a reference that must outlive the call.
    static const SpriteAtlasInfo::Paths Empty;
    auto found = map.find(key);
    return found == map.end() ? Empty : found->second;
}

void addOnce(std::unordered_map<std::string, SpriteAtlasInfo::Paths>& map, const std::string& key,
             SpriteAtlasInfo::Paths paths)
{
    if (!map.try_emplace(key, std::move(paths)).second)
        throw FormatError("the index of atlases names twice " + key);
}

} // namespace

using BinaryWRExtensions::Read7BitEncodedInt;

void SpriteAtlasInfo::Init(const OnReader& onReaderSR)
{
    HOTFIX_STATIC(Init, onReaderSR);
    Clear();
    auto stream = ResourcesPack::FindBaseStream("atlasinfo");
    if (!stream)
        return Log::Error("atlasinfo stream == null");
    Bytes bytes = readAll(*stream);
    BinaryReader reader(bytes);
    StrKeyReader names(reader);
    // Each record is an atlas name and its list of sprites; the count stands in front of the
    // records.
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        auto& atlas = names.next(reader);
        auto sprites = names.nextList(reader);
        for (auto& sprite : sprites)
            addOnce(spriteToAtlas, *sprite, {atlas});
        // The list is moved only now, as the loop above still reads it.
        addOnce(atlasSprites, *atlas, std::move(sprites));
    }
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        auto& asset = names.next(reader);
        // A path may not be both sprite and other asset: GetByAssetPath looks among the sprites
        // first and would never reach the second entry.
        if (HasSprite(*asset))
            throw FormatError("the index of atlases names twice " + *asset);
        addOnce(assetToAtlas, *asset, names.nextList(reader));
    }
    // Must come last, as the reader now stands just behind the index. It is not reached if the
    // stream is missing.
    onReaderSR(names, reader);
}

const SpriteAtlasInfo::Paths& SpriteAtlasInfo::GetSpritesByAtlas(const std::string& atlas)
{
    HOTFIX_STATIC(GetSpritesByAtlas, atlas);
    return pathsOf(atlasSprites, atlas);
}

const SpriteAtlasInfo::Paths& SpriteAtlasInfo::GetByAssetPath(const std::string& path)
{
    HOTFIX_STATIC(GetByAssetPath, path);
    return HasSprite(path) ? pathsOf(spriteToAtlas, path) : pathsOf(assetToAtlas, path);
}

void SpriteAtlasInfo::Clear()
{
    HOTFIX_STATIC(Clear);
    spriteToAtlas.clear();
    atlasSprites.clear();
    assetToAtlas.clear();
}

} // namespace Tovu
