#pragma once
#include "engine/draw/sprite.h"

/// Many sprites on one texture, by the names of their files.
class SpriteAtlas final : public Asset {
public:
    /// Where a sprite lies on the atlas.
    struct Place {
        std::string name;
        Rect rect; // in pixels, y up
        Vector4 border;
        REFLECT(Place, name, rect, border)
    };
    /// A picture on its way into an atlas.
    struct Source {
        std::string name;
        Pixels pixels;
        Vector4 border;
    };

    SpriteAtlas(std::unique_ptr<Texture> texture, const std::vector<Place>& places);

    Ptr<Sprite> find(std::string_view name) const;
    std::vector<Sprite*> sprites() const;
    Texture& texture() const { return *texture_; }

    /// Lays the pictures on one texture and writes the atlas as a file.
    static Bytes pack(std::vector<Source> sources);
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

private:
    std::unique_ptr<Texture> texture_;
    OrderedMap<std::string, std::unique_ptr<Sprite>> sprites_;

public:
    REFLECT_DERIVED(SpriteAtlas, Asset)
};
