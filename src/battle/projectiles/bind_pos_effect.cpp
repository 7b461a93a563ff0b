/*
 * Loads an effect, parks it far away, then keeps it at an offset from a model each frame without
 * turning it. OnInit() takes the data that OnOpen() loads from, and OnClose() hides the effect
 * again. Two small components likewise copy the position of another object.
 */
#include "battle/projectiles/bind_pos_effect.h"

#include "battle/actors/object_mono.h"
#include "battle/battle_mgr.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void BindPosEffect::OnInit()
{
    HOTFIX(OnInit);
    data = cast<const ResData>(key);
    if (!data)
        Log::Error("BindPosEffect data == null");
}

void BindPosEffect::OnOpen()
{
    HOTFIX(OnOpen);
    if (!data)
        return;
    BattleMgr::instance->assetCache.LoadTemplate(
        data->resPath, [self = Ref(this)](Ptr<SceneObject> effect) {
            if (!effect)
                return;
            // A load can finish after the close, or after another load has filled effectRoot. Its
            // effect is then hidden instead of kept.
            if (!self || !self->isEnabled() || self->effectRoot)
                return effect->setActive(false);
            self->effectRoot = Lent(*effect);
            effect->setPosition({10000, 0, 0}); // until it follows the model
        });
}

void BindPosEffect::OnClose()
{
    HOTFIX(OnClose);
    if (auto effect = std::exchange(effectRoot, {}))
        effect->setActive(false);
}

void BindPosEffect::onUpdate()
{
    auto shown = effectRoot && model ? model->renderRoot() : nullptr;
    if (!shown)
        return;
    effectRoot->setPosition(shown->toWorld(data->offset));
    // Set in each frame, so the effect stays upright while the model turns.
    effectRoot->setRotation({});
}

void EffectBindObject::onUpdate()
{
    if (obj && obj->target)
        transform().setPosition(obj->transform().toWorld(offset));
}

void EffectCollider::onLateUpdate()
{
    if (auto parent = transform().parent())
        transform().setPosition(parent->position().xy());
}

} // namespace TQ
