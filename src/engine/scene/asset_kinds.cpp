/*
 * Ties file extensions to the asset types that can be read from them. Each entry of the table
 * pairs an extension with a function that gives the type's description and a loader that makes an
 * asset of the file's bytes. The small loaders here adapt types whose own loading has another
 * signature. An extension may stand for several types, so it doesn't settle the loader by itself:
 * ".png" leads to a Texture or to a Sprite.
 */
#include "engine/scene/asset.h"

#include "engine/animation/animator_controller.h"
#include "engine/content/sprite_atlas.h"
#include "engine/content/template.h"
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/draw/shader.h"
#include "engine/files/json.h"
#include "engine/platform/audio.h"
#include "engine/ui/font.h"

namespace {

std::unique_ptr<Asset> loadTexture(ByteView file, const std::string&)
{
    auto texture = std::make_unique<Texture>();
    texture->load(file);
    return texture;
}

// The sprite takes over a texture of its own, loaded from the bytes again, not the one that
// loadTexture makes.
std::unique_ptr<Asset> loadSprite(ByteView file, const std::string&)
{
    auto texture = std::make_unique<Texture>();
    texture->load(file);
    return std::make_unique<Sprite>(std::move(texture));
}

std::unique_ptr<Asset> loadShader(ByteView file, const std::string&)
{
    auto shader = std::make_unique<Shader>();
    readJson(textOf(file), typeOf<Shader>(), shader.get());
    return shader;
}

std::unique_ptr<Asset> loadFont(ByteView file, const std::string&)
{
    return Font::load(file);
}

} // namespace

std::span<const AssetKind> assetKinds()
{
    // Built by the first call and kept, so the span stays valid.
    static const std::vector<AssetKind> kinds = {
        {".object", &typeOf<Template>, loadTemplate, false},
        {".scene", &typeOf<Template>, loadTemplate, false},
        {".png", &typeOf<Texture>, loadTexture},
        {".jpg", &typeOf<Texture>, loadTexture},
        {".png", &typeOf<Sprite>, loadSprite},
        {".jpg", &typeOf<Sprite>, loadSprite},
        {".spriteatlas", &typeOf<SpriteAtlas>, SpriteAtlas::load},
        {".mesh", &typeOf<Mesh>, Mesh::load},
        {".shader", &typeOf<Shader>, loadShader},
        {".material", &typeOf<Material>, Material::load, false},
        {".anim", &typeOf<AnimationClip>, AnimationClip::load, false},
        {".controller", &typeOf<AnimatorController>, AnimatorController::load, false},
        {".ttf", &typeOf<Font>, loadFont, false},
        {".ttc", &typeOf<Font>, loadFont, false},
        {".wav", &typeOf<AudioClip>, AudioClip::load},
    };
    return kinds;
}
