/*
 * Keeps an effect around an actor and lets it stop projectiles or hurt enemies. Add picks a free
 * component on the actor's root and Open loads the template, which take then prepares. From there
 * onUpdate moves the effect with its owner, and strike hits enemies inside its areas, with Damage
 * working out the result from the buff. Close puts the effect away and disables the component;
 * onDisabled clears it for the next use. A static list of the open components lets SetPause reach
 * them.
 */
#include "battle/projectiles/bind_effect_conig.h"

#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/block.h"
#include "battle/projectiles/effect_areas.h"
#include "battle/projectiles/explode.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/layer.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "config/records/combat/buff_effects.h"
#include "engine/animation/animator.h"
#include "engine/reflection/hotfix.h"

Ptr<TQ::BindEffectConig> Config::EffectConfigLO::Add(Ptr<const EffectConfigLO> config,
                                                     Ptr<TQ::ObjectBase> obj,
                                                     Ptr<const BuffEffectConfigLO> buffConfig)
{
    HOTFIX_STATIC(Add, config, obj, buffConfig);
    if (!obj->root)
        return nullptr;
    auto effect = TQ::BindEffectConig::GetOrCreate(*obj->root);
    // Open leaves this field alone, and Damage gives an empty result without it.
    effect->buffConfig = buffConfig;
    effect->Open(config, obj);
    return effect;
}

namespace TQ {

using Config::EffectType;

static std::vector<Ref<BindEffectConig>>& Alls() // that are open
{
    static std::vector<Ref<BindEffectConig>> all;
    return all;
}

Ptr<BindEffectConig> BindEffectConig::GetOrCreate(SceneObject& go)
{
    HOTFIX_STATIC(GetOrCreate, go);
    for (auto present : go.getAll<BindEffectConig>())
        if (!present->isEnabled()) {
            // A disabled component counts as free, so enabling it here reserves it before the next
            // call looks.
            present->setEnabled(true);
            return present;
        }
    return &go.add<BindEffectConig>();
}

void BindEffectConig::SetPause(bool value)
{
    HOTFIX_STATIC(SetPause, value);
    for (auto& open : Alls())
        if (open && open->effectRoot)
            Battle::Fly::SetPause(*open->effectRoot, value);
}

// It comes and goes

void BindEffectConig::Open(Ptr<const Config::EffectConfigLO> config, Ptr<IObject> obj)
{
    HOTFIX(Open, config, obj);
    // Opening twice without a Close must not list the component twice.
    std::erase(Alls(), this);
    Alls().emplace_back(this);
    this->obj = obj;
    this->config = config;
    opening.renew();
    // Loading may outlast this use. The callback looks at `run` before it touches the component,
    // and a template that comes too late is only hidden.
    BattleMgr::instance->assetCache.LoadTemplate(
        config->resPath, [this, run = Ref(&opening)](Ptr<SceneObject> effect) {
            if (effect && run)
                take(*effect);
            else if (effect)
                effect->setActive(false);
        });
}

void BindEffectConig::take(SceneObject& effect)
{
    if (config->effectType == EffectType::BlockBullet)
        block(effect);
    if (config->effectType == EffectType::Attack) {
        areas = &effect;
        for (auto area : effect.allInChildren<ICustomCollider>(true))
            customCollider.emplace_back(area);
        for (auto collider : effect.allInChildren<Collider>(true))
            colliders.emplace_back(collider);
    }
    effectRoot = Lent(effect);
    effect.setPosition({10000, 0, 0}); // until it follows the owner
    effect.setRotation({});
    // isRot reads effectRoot, so this has to follow its assignment.
    isSpreadDue = isRot();
    // An effect that arrives during a pause has missed the call of SetPause.
    if (FightTime::isPause)
        Battle::Fly::SetPause(effect, true);
}

/// Only the owner's own projectiles pass.
void BindEffectConig::block(SceneObject& effect)
{
    layer = effect.layer();
    effect.setLayer(Layer::block, true);
    for (auto one : effect.allInChildren<BlockMono>(true)) {
        one->ignoreObjs.clear(); // its last use may have ended by itself
        one->AddIgnoreObj(obj.get());
        BlockMonos.emplace_back(one);
    }
}

void BindEffectConig::Close()
{
    HOTFIX(Close);
    // Emptied before the component is disabled; otherwise onDisabled would find the effect and
    // destroy it instead of leaving it merely put away.
    if (auto effect = std::exchange(effectRoot, {})) {
        for (auto& one : BlockMonos)
            if (one)
                one->RemoveIgnoreObj(obj.get());
        // -1 means that the layer was never changed.
        if (layer != -1)
            effect->setLayer(layer, true);
        effect->setActive(false);
    }
    // Comes last, because onDisabled clears the owner and the layer that the steps above need.
    setEnabled(false);
}

void BindEffectConig::onDisabled()
{
    HOTFIX(onDisabled);
    opening.renew();
    std::erase(Alls(), this);
    if (effectRoot) // not by `Close`
        effectRoot->destroy();
    effectRoot = {};
    config = nullptr;
    buffConfig = nullptr;
    obj = nullptr;
    layer = -1;
    BlockMonos.clear();
    areas = nullptr;
    colliders.clear();
    customCollider.clear();
    effectObjs.clear();
}

// It follows its owner and hits

void BindEffectConig::onUpdate()
{
    HOTFIX(onUpdate);
    // Areas are checked as well, since an attack goes on striking after effectRoot has become
    // empty.
    if (FightTime::isPause || (!effectRoot && !areas))
        return;
    if (!obj || !obj->root)
        return object().remove(*this);
    if (effectRoot)
        effectRoot->setPosition(obj->root->position());
    if (areas && FightTime::deltaTime > 0)
        strike();
}

static Bounds onFloor(Bounds bounds)
{
    // Actors and areas at different depths should still meet, so only x and y of the centres
    // count. The size stays as it is.
    bounds.center.z = 0;
    return bounds;
}

void BindEffectConig::strike()
{
    currentBounds.clear();
    for (auto& collider : colliders)
        if (collider)
            currentBounds.push_back(onFloor(collider->bounds()));
    auto visit = [this](Ptr<IObject> target) {
        if (target == obj || !obj->isEnemy(target))
            return true;
        auto last = effectObjs.find(target->oid);
        // With a spaceTime of 0.5, an enemy hit at 10.0 is passed over at 10.3 and can be hit
        // again from 10.5. The time is tested first, which spares the area test.
        if ((last != effectObjs.end() && FightTime::time - last->second < config->spaceTime) ||
            !IsInArea(*target))
            return true;
        // Noted before the hit, which may close this effect and clear the map.
        effectObjs[target->oid] = FightTime::time;
        target->OnHit(this);
        return areas && obj; // which the hit may have ended
    };
    if (auto logic = BattleMgr::instance->logic())
        logic->ForEach(std::ref(visit));
}

bool BindEffectConig::IsInArea(const IObject& target) const
{
    if (!target.model || !target.model->collider)
        return false;
    Bounds body = onFloor(target.model->collider->bounds());
    // The areas may stand elsewhere than the owner, so the body is shifted by the same distance.
    // With the owner at x 5 and the areas at x 105, a body at x 6 is tested at x 106.
    body.center += Vector3((areas->position() - obj->root->position()).xy());
    return std::ranges::any_of(currentBounds, [&](auto& area) { return area.intersects(body); }) ||
           std::ranges::any_of(customCollider,
                               [&](auto& area) { return area && area->isInArea(body); });
}

void BindEffectConig::Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter,
                             Battle::DamageResult& result)
{
    HOTFIX(Damage, target, hitter, result);
    // Cleared first, so a buff of another type leaves an empty result and not an old one.
    result = {};
    auto param = buffConfig && buffConfig->buffType == Config::BuffType::PropertyDamage
                     ? buffConfig->GetBuffParam<Config::PropertyDamageParam>()
                     : nullptr;
    if (!param)
        return;
    // The damage may end this effect and clear `obj`; the local reference still leads to the
    // owner, if it lives.
    Ref owner = obj;
    AttHelp::BuffDamage(owner.get(), target, param->damageType, param->damageRate, result);
    if (param->buffId > 0)
        target->buffMgr->AddDeBuff(param->buffId);
    if (param->damageType == Battle::PropertyDamageType::IMPACT && owner)
        Config::FlyExplodeConfigLO::Fire(owner.get(), SkillTarget(target));
}

// Several turning effects share the circle

bool BindEffectConig::isRot() const
{
    auto info = isEnabled() && effectRoot ? effectRoot->get<EffectConfigInfo>() : nullptr;
    return info && info->isRot;
}

void BindEffectConig::onLateUpdate()
{
    // Waits for the late update, so effects that arrive together are spread in one go: the first
    // call clears the flag of the others.
    if (isSpreadDue && !FightTime::isPause)
        ResetRot(object());
}

void BindEffectConig::ResetRot(SceneObject& go)
{
    HOTFIX_STATIC(ResetRot, go);
    auto all = go.getAll<BindEffectConig>();
    std::erase_if(all, [](auto one) { return !one->isRot(); });
    // Ordered by config id, so the places don't depend on which effect loaded first; equal ids
    // keep the order of their components.
    std::ranges::stable_sort(all, {}, [](auto one) { return one->config->id; });
    for (size_t i = 0; i < all.size(); ++i) {
        auto& effect = *all[i]->effectRoot;
        all[i]->isSpreadDue = false;
        // Spreads them evenly over half a turn: three effects stand at 0, 60 and 120 degrees.
        effect.setLocalEulerAngles({0, 0, float(i) * 180 / float(all.size())});
        // All animations start over together, or effects that began at different times would not
        // keep these distances.
        for (auto animator : effect.allInChildren<Animator>(true))
            animator->rebind();
        if (auto pair = effect.get<RotEffectCombine>())
            pair->Reset();
    }
}

} // namespace TQ
