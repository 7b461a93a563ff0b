#pragma once
#include "engine/reflection/need.h"

#include <functional>
#include <string>

class Sprite;
class SpriteRenderer;

/// What this floor calls on the ones above.
namespace needs {

/// Loads the sprite of that name for the renderer, which shows a transparent one meanwhile, and
/// hands both to the callback: none where nothing was found. A newer name drops an older load.
inline Need<void(SpriteRenderer& renderer, const std::string& name,
                 std::function<void(Ptr<SpriteRenderer>, Ptr<Sprite>)> onend)>
    loadSprite;

} // namespace needs
