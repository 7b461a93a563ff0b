#pragma once
#include "engine/draw/sprite_renderer.h"

namespace TQ {

/// Puts sprites on renderers by their names. An empty name clears the renderer.
class ClassExtension {
public:
    using OnEnd = std::function<void(Ptr<SpriteRenderer>, Ptr<Sprite>)>;

    static void SetSprite(Ptr<SpriteRenderer> sr, const std::string& name);
    /// The sprite is left to the callback, which may get none.
    static void SetSprite(Ptr<SpriteRenderer> sr, const std::string& name, OnEnd onend);
    /// Scales the object so that the sprite is `sz` pixels wide.
    static void SetSprite(Ptr<SpriteRenderer> sr, const std::string& name, int32_t sz);
};

} // namespace TQ
