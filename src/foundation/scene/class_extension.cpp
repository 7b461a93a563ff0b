/*
 * Loads sprites by name and puts them on renderers. The two forms without a callback parameter
 * build their own and go through the overload with `onend`, the one place that calls the loader.
 */
#include "foundation/scene/class_extension.h"

#include "engine/reflection/hotfix.h"
#include "engine/scene/object.h"
#include "foundation/needs.h"

namespace TQ {

void ClassExtension::SetSprite(Ptr<SpriteRenderer> sr, const std::string& name)
{
    HOTFIX_STATIC(SetSprite, sr, name);
    SetSprite(sr, name, [](Ptr<SpriteRenderer> renderer, Ptr<Sprite> sprite) {
        if (renderer)
            renderer->setSprite(sprite);
    });
}

void ClassExtension::SetSprite(Ptr<SpriteRenderer> sr, const std::string& name, OnEnd onend)
{
    HOTFIX_STATIC(SetSprite, sr, name, onend);
    // Without a renderer or a name nothing is loaded, and the callback runs before this call
    // returns.
    if (sr && !name.empty())
        return needs::loadSprite(*sr, name, onend);
    if (sr)
        sr->setSprite(nullptr);
    onend(sr, nullptr);
}

void ClassExtension::SetSprite(Ptr<SpriteRenderer> sr, const std::string& name, int32_t sz)
{
    HOTFIX_STATIC(SetSprite, sr, name, sz);
    if (sr)
        sr->setSprite(nullptr);
    SetSprite(sr, name, [sz](Ptr<SpriteRenderer> renderer, Ptr<Sprite> sprite) {
        if (!renderer || !sprite)
            return;
        renderer->setSprite(sprite);
        // With `sz` 100 and a sprite 50 wide the scale is 2, on all axes, so the proportions stay.
        float scale = float(sz) / sprite->size().x;
        renderer->object().setLocalScale({scale, scale, scale});
    });
}

} // namespace TQ
