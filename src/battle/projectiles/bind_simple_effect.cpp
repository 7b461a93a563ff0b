/*
 * Plays an effect at a fixed point and may hit the enemies around it once after a delay. Add()
 * reuses or creates a component on the owner's root and calls Open(), which starts the load;
 * onUpdate() then strikes and closes by battle time. A run ends by disabling the component:
 * onDisabled() hides the effect and drops the owner.
 */
#include "battle/projectiles/bind_simple_effect.h"

#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

Ptr<BindSimpleEffect> BindSimpleEffect::Add(Ptr<IObject> obj, SimpleEffectData effectData)
{
    HOTFIX_STATIC(Add, obj, effectData);
    if (!obj || !obj->root)
        return nullptr;
    Ptr<BindSimpleEffect> effect = nullptr;
    // Enabled ones are still running, so one root can carry several at once; only a disabled one
    // is taken over.
    for (auto present : obj->root->getAll<BindSimpleEffect>())
        if (!present->isEnabled())
            effect = present;
    if (!effect)
        effect = &obj->root->add<BindSimpleEffect>();
    effect->setEnabled(true);
    effect->Open(std::move(effectData), obj);
    return effect;
}

void BindSimpleEffect::Open(SimpleEffectData data, Ptr<IObject> owner)
{
    effectData = std::move(data);
    obj = owner;
    room = BattleMgr::instance->logic();
    startTime = FightTime::time;
    isShown = settlement = false;
    // Cuts off a load from an earlier run, so it must come before the new callback takes its Ref.
    opening.renew();
    BattleMgr::instance->assetCache.LoadTemplate(
        effectData.resPath, [this, run = Ref(&opening)](Ptr<SceneObject> effect) {
            if (!effect)
                return;
            if (!run)
                return effect->setActive(false);
            effectRoot = Lent(*effect);
            isShown = true;
            effect->setPosition({effectData.center, 50});
            effect->setRotation({});
        });
}

void BindSimpleEffect::onUpdate()
{
    HOTFIX(onUpdate);
    if (!room)
        return Close();
    if (!isShown || FightTime::isPause) // its moment may have come with the last frame before
        return;
    if (!obj)
        return object().remove(*this);
    // Time counts from Open(), not from the end of the load: with a delay of 0.5 and a load of 0.8
    // seconds, the strike comes in the first unpaused update after the load.
    float time = FightTime::time - startTime;
    if (time > effectData.damageDely && !std::exchange(settlement, true))
        strike();
    if (effectData.duration > 0 && time > effectData.duration)
        Close();
}

void BindSimpleEffect::strike()
{
    auto logic = effectData.damageRate > 0 ? BattleMgr::instance->logic() : nullptr;
    if (!logic)
        return;
    auto visit = [this](Ptr<IObject> target) {
        // raduis is already squared, so no root is needed: at 9, a target 2 by 2 units away gives
        // 8 and is hit.
        Vector2 way = target->position() - effectData.center;
        if (target != obj && obj->isEnemy(target) && dot(way, way) <= effectData.raduis &&
            !target->isDeath())
            target->OnHit(this);
        return bool(obj); // which the hit may have ended
    };
    logic->ForEach(std::ref(visit));
}

void BindSimpleEffect::Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter,
                              Battle::DamageResult& result)
{
    HOTFIX(Damage, target, hitter, result);
    result = {};
    if (effectData.damageRate > 0)
        AttHelp::BuffDamage(obj.get(), target, Battle::PropertyDamageType::NULL_,
                            effectData.damageRate, result);
}

void BindSimpleEffect::Close()
{
    HOTFIX(Close);
    setEnabled(false);
}

void BindSimpleEffect::onDisabled()
{
    HOTFIX(onDisabled);
    opening.renew();
    if (auto effect = std::exchange(effectRoot, {}))
        effect->setActive(false);
    obj = nullptr;
}

} // namespace TQ
