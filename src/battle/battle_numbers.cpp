/*
 * Shows numbers for damage and healing, shakes the camera and plays effects over the scene.
 * FireHurl chooses a pool by the kind of hit, OnCureHP uses the one for healing, and both end in
 * show, which binds the number to a fixed point in the world. Effects arrive through callbacks
 * that can run after the hero or the room has gone, so these hold Refs and test them first.
 */
#include "battle/actors/local_player.h"
#include "battle/battle_mgr.h"
#include "battle/hurm_num.h"
#include "battle/models/title_system.h"
#include "battle/scene/camera_manager.h"
#include "battle/skills/att_help.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"

/// What the battle manager shows over the scene.
namespace TQ {

/// The point where a floating number stays, as long as it is shown.
class HurmTarget final : public ITarget {
public:
    HurmTarget(SceneObject& title, Vector3 point) : title(&title), point(point) {}

    bool isVisable() const override { return title && title->activeSelf(); }
    Vector3 position() const override { return point; }
    // Hidden counts as destroyed: the target is over as soon as its number is switched off, even
    // though the object still exists.
    bool isDestroy() const override { return !isVisable(); }
    int32_t GetInstanceID() const override { return id; }

private:
    const Ref<SceneObject> title;
    const Vector3 point;
    const int32_t id = nextInstanceId();
};

static void show(AssetPools& pool, Ptr<IObject> obj, Vector2 offset, int32_t value,
                 const std::string& colorcode)
{
    auto titles = IBindSys::Get(BindType::Two);
    // The conditions come before Get, so nothing is taken from the pool that could not be shown.
    // The pool itself may also give null.
    Ptr<SceneObject> shown = titles && obj && obj->root ? pool.Get() : nullptr;
    if (!shown)
        return;
    auto number = shown->get<HurmNum>();
    if (!number) {
        Log::Error("{0} has no number", shown->name());
        // Switched off, or it would stay in view with nothing to end it.
        return shown->setActive(false);
    }
    number->Begin(value, 1, colorcode);
    // Worked out once, so the number does not follow the actor. For an unturned, unscaled actor at
    // (10, 4), an offset of (1, 2) gives (11, 6).
    Vector3 point = obj->root->toWorld({offset.x, offset.y, 0});
    titles->Bind(std::make_unique<HurmTarget>(*shown, point), *shown);
}

void BattleMgr::FireHurl(Ptr<IObject> obj, Vector2 offset, const Battle::DamageResult& damageResult)
{
    HOTFIX(FireHurl, obj, offset, damageResult);
    auto& result = damageResult;
    // A hit without damage shows nothing, unless it was evaded.
    if (result.damage_value <= 0 && !result.target_EVA)
        return;
    auto value = saturate<int32_t>(result.damage_value);
    // The order of these tests decides which number is seen. Property damage comes first, so even
    // a fatal one appears in its colour; a critical hit that kills shows the kill number and
    // returns before the camera shakes.
    if (result.damageType != Battle::PropertyDamageType::NULL_)
        return show(hurmNum_property, obj, offset, value,
                    AttHelp::GetPropertyDamageColor(result.damageType));
    if (result.fire_KILL)
        return show(hurmNum_kill, obj, offset, value, {});
    // Shown at the local player, whatever obj is; without a player, show does nothing.
    if (result.target_EVA)
        return show(hurmNum_eva, LocalPlayer::instance.get(), offset, value, {});
    if (result.fire_CRIT)
        shakeCamera();
    show(result.fire_CRIT ? hurmNum_crit : hurmNum, obj, offset, value, {});
}

void BattleMgr::shakeCamera()
{
    shakeTW.finish(); // or the camera would keep its tilt
    shakeTW = tween::punchRotation(CameraManager::instance->object(), {0, 0, 0.6f}, 0.3f, 10, 1);
}

void BattleMgr::OnCureHP()
{
    HOTFIX(OnCureHP);
    auto hero = LocalPlayer::instance.get();
    if (!hero)
        return;
    // The random offset keeps heals in quick succession from standing exactly on each other.
    Vector2 offset{chance::between(-1.0f, 1.0f), chance::between(2.0f, 3.0f)};
    show(hurmNum_cure, hero, offset, saturate<int32_t>(hero->attSet->CURRENT_HP_ADD), {});
    assetCache.LoadTemplate("jiaxue", [hero = Ref(hero)](Ptr<SceneObject> effect) {
        if (!effect || !hero || !hero->root)
            return;
        // The parent is set first, because the position and scale below are relative to it.
        effect->setParent(hero->root.get(), false);
        effect->setLocalPosition({0, 0, 0});
        effect->setLocalScale({1, 1, 1});
    });
}

void BattleMgr::PlayFullScreenEffect(const std::string& effect, std::function<void()> onend)
{
    HOTFIX(PlayFullScreenEffect, effect, onend);
    // Remembers the room of this moment: onend is skipped if that room has gone, or if there was
    // none. A failed load still calls it, so whoever waits for the end of the effect can go on.
    assetCache.LoadTemplate(effect, [onend, room = Ref(logic())](Ptr<SceneObject> shown) {
        if (shown) {
            Vector3 place = CameraManager::instance->TerrainCamera()->object().position();
            shown->setPosition({place.x, place.y, -50});
        }
        if (onend && room)
            onend();
    });
}

} // namespace TQ
