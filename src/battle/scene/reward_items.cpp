/*
 * Brings a dropped reward into the room, lays it on the ground and flies it to the hero. The
 * Create methods of SceneLogic hand a template's name to drop, whose load ends in OnRewardEnd;
 * that places the object, calls Set and keeps the item in rewardItems. Set picks the picture
 * through UpdateData, onStart throws the item to its landing place, and To begins the flight that
 * ends in arrive. Derived items change these steps through the virtual methods. Set has to come
 * before To, since arrive reads the reward that Set stored.
 */
#include "battle/scene/reward_items.h"

#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_help.h"
#include "config/records/combat/buff.h"
#include "config/records/growth/card.h"
#include "config/records/growth/item.h"
#include "config/records/growth/pet.h"
#include "engine/animation/tween.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/scene/class_extension.h"
#include "modules/equip/equip_common.h"

namespace TQ {

// Shown sizes, in pixels of a sprite
static constexpr int32_t default_size_frame = 64;
static constexpr int32_t default_size_icon = 32; // within a frame
static constexpr int32_t default_size_alone = 60;

// Both fields are stored before UpdateData runs, because the overrides look up their row by value
// and GreenLeafItem already takes off from there.
void RewardItemBase::Set(int32_t value, const std::optional<NetProto::Reward>& reward)
{
    HOTFIX(Set, value, reward);
    this->value = value;
    this->reward = reward;
    UpdateData();
}

void RewardItemBase::onStart()
{
    HOTFIX(onStart);
    popOut();
}

/// Where it comes to lie.
Vector3 RewardItemBase::landing() const
{
    HOTFIX(landing);
    Vector3 place = transform().position();
    if (auto terrain = TerrainLoad::currentTerran.get())
        return {terrain->PointRandom(place.xy(), 0.8f), place.z};
    return place;
}

void RewardItemBase::popOut()
{
    HOTFIX(popOut);
    tween::position(object(), landing(), 0.3f);
}

// A leaf's UpdateData, OnRewardEnd and collectRewards may call this for the same item; the flag
// lets the first call through, so two flights don't pull at one object.
void RewardItemBase::To()
{
    HOTFIX(To);
    if (!std::exchange(isFlying, true))
        takeOff();
}

void RewardItemBase::takeOff()
{
    HOTFIX(takeOff);
    start(fly(delay));
}

// Stops at the target instead of passing it, which also keeps the division away from a distance of
// 0. From (0,0) to (3,4) with a step of 1, 5 are left, so the result lies 1/5 of the way along, at
// (0.6,0.8).
static Vector2 towards(Vector2 from, Vector2 to, float step)
{
    float left = distance(from, to);
    return left <= step ? to : lerp(from, to, step / left);
}

// Aims anew in each frame, so the item follows a hero that moves. If the hero is gone at the head
// of the loop, the routine ends without arrive and the item stays where it is; isFlying remains
// set, so To doesn't start it again.
Routine RewardItemBase::fly(float wait)
{
    for (; wait > 0; wait -= FightTime::deltaTime)
        co_await nextFrame;
    for (float t = 0; LocalPlayer::instance; t += FightTime::deltaTime) {
        // t stands still while the game is paused, so the flight goes on with the step it had
        // reached.
        while (FightTime::isPause)
            co_await nextFrame;
        // With the default startSpeed 1 and accel 2, the step at t = 0.5 is 0.5 + 0.8 * 2 * 0.25 =
        // 0.9.
        float step = startSpeed * t + 0.8f * accel * t * t;
        Vector2 hero = LocalPlayer::instance->position();
        Vector2 place = towards(transform().position().xy(), hero, step);
        transform().setPosition(place);
        onStep(step);
        if (distance(place, hero) <= 0.1f) {
            arrive();
            co_return;
        }
        co_await nextFrame;
    }
}

void RewardItemBase::arrive()
{
    HOTFIX(arrive);
    // Other rewards have nothing applied to the hero here; their item just vanishes. A heal whose
    // content is not a number adds 0.
    bool isHeal = reward && reward->type == NetProto::RewardType::EMPTY && reward->code == 0;
    if (isHeal)
        AttHelp::SetCureHPAdd(*LocalPlayer::instance->attSet,
                              parseNumber<int32_t>(reward->content).value_or(0));
    object().destroy();
}

void GodsItem::UpdateData()
{
    HOTFIX(UpdateData);
    transform().setLocalScale({scale, scale, scale});
}

void GodsItem::popOut()
{
    HOTFIX(popOut);
    App::my->soundMgr.PlayOnceSound("掉落");
    if (anim)
        anim->speed = 10;
    god->setLocalPosition({0, 1, 0});
    hop(0);
    tween::position(object(), landing(), 0.5f);
    // Replaces the value the object came with: at t = 0.5 the step is now 0.5 + 0.8 * 20 * 0.25 =
    // 4.5.
    accel = 20;
}

/// The coin jumps, falls and bounces once.
void GodsItem::hop(size_t step)
{
    HOTFIX(hop, step);
    // Each row is a height to reach and the time to get there from the row before. The seven rows
    // take 0.4 seconds together, so the coin is at rest before the 0.5 seconds of popOut's slide
    // are over.
    static constexpr struct {
        float height, seconds;
    } way[] = {{7.4f, 0.14f}, {0.5f, 0.14f},  {-0.02f, 0.01f}, {0, 0.01f},
               {0.5f, 0.02f}, {0.63f, 0.02f}, {0, 0.06f}};
    if (step < std::size(way))
        tween::localPosition(*god, {0, way[step].height, 0}, way[step].seconds)
            .onEnd([self = Ref(this), step] { self->hop(step + 1); });
    else if (anim)
        anim->speed = 1;
}

// Lifts the coin off the ground first and flies when that has ended. The wait is part of the
// tween, so fly gets 0 and the delay field plays no part for coins.
void GodsItem::takeOff()
{
    HOTFIX(takeOff);
    tween::localPosition(*god, {0, 1, 0}, 0.3f).delay(0.5f).onEnd([self = Ref(this)] {
        self->start(self->fly(0));
    });
}

// The height is worked out afresh from 0.8 each time and not added up: a step of 0.3 leaves 0.5,
// and from a step of 0.8 on the coin is level with its object.
void GodsItem::onStep(float step)
{
    HOTFIX(onStep, step);
    god->setLocalPosition(towards({0, 0.8f}, {0, 0}, step));
}

void GreenLeafItem::UpdateData()
{
    HOTFIX(UpdateData);
    transform().setLocalScale({scale, scale, scale});
    // A leaf doesn't wait for the room to end. It still lies for the base class's delay, 1.5
    // seconds by default, which leaves time for the 0.3 seconds of popOut.
    To();
}

void FramedItem::show(const std::string& frameName, const std::string& iconName)
{
    HOTFIX(show, frameName, iconName);
    ClassExtension::SetSprite(frame.get(), frameName, default_size_frame);
    ClassExtension::SetSprite(icon.get(), iconName, default_size_icon);
}

// Equipment is looked up first, so an id found in both tables shows as equipment. An unknown id is
// logged and leaves the pictures untouched.
void PropsItem::UpdateData()
{
    HOTFIX(UpdateData);
    auto showQuality = [this](int32_t quality, const std::string& picture) {
        show(filled("quality_{0}", quality), picture);
    };
    if (auto equip = Config::EquipConfigLO::TryGetValue(value))
        showQuality(Config::EquipCommon::GetQuality(*equip), equip->icon);
    else if (auto item = Config::ItemConfigLO::TryGetValue(value))
        showQuality(item->quality, item->icon);
    else
        Log::Error("id:{0} not find!", value);
}

void BarrackCardItem::UpdateData()
{
    HOTFIX(UpdateData);
    if (auto card = Config::BarrackCardConfigLO::TryGetValue(value))
        show(filled("img_ka_kuang_{0}", card->quality), card->icon);
    else
        Log::Error("id:{0} not find!", value);
}

void ScenePetItem::UpdateData()
{
    HOTFIX(UpdateData);
    auto pet = Config::PetConfigLO::Get(value);
    ClassExtension::SetSprite(icon.get(), pet ? pet->icon : "", default_size_alone);
}

void BuffEffectItem::UpdateData()
{
    HOTFIX(UpdateData);
    auto buff = Config::BuffEffectConfigLO::Get(value);
    ClassExtension::SetSprite(icon.get(), buff ? buff->icon : "", default_size_alone);
}

// What the room drops

void SceneLogic::CreateGolds(int32_t value, Vector2 position)
{
    HOTFIX(CreateGolds, value, position);
    drop("掉落金币", value, position);
}

void SceneLogic::CreateItem(int32_t id, Vector2 position)
{
    HOTFIX(CreateItem, id, position);
    drop("掉落道具", id, position);
}

void SceneLogic::CreateGreenLeaf(int32_t value, Vector2 position, const NetProto::Reward& reward)
{
    HOTFIX(CreateGreenLeaf, value, position, reward);
    drop("掉落绿叶", value, position, reward);
}

void SceneLogic::CreateBuffEffect(int32_t value, Vector2 position)
{
    HOTFIX(CreateBuffEffect, value, position);
    drop("掉落技能", value, position);
}

void SceneLogic::CreatePet(int32_t value, Vector2 position)
{
    HOTFIX(CreatePet, value, position);
    drop("掉落宠物", value, position);
}

void SceneLogic::CreateBarrackCard(int32_t value, Vector2 position)
{
    HOTFIX(CreateBarrackCard, value, position);
    drop("掉落卡牌", value, position);
}

void SceneLogic::drop(const std::string& res, int32_t value, Vector2 position,
                      const std::optional<NetProto::Reward>& reward)
{
    HOTFIX(drop, res, value, position, reward);
    // The load may end after this call has returned, so the lambda holds copies of its arguments.
    BattleMgr::instance->assetCache.LoadTemplate(res, [=, self = Ref(this)](Ptr<SceneObject> go) {
        if (!go)
            return;
        // If the room was released during the load, nobody would clear this object away later, so
        // it is destroyed here.
        if (self && !self->isDestroy)
            self->OnRewardEnd(*go, value, position, reward);
        else
            go->destroy();
    });
}

void SceneLogic::OnRewardEnd(SceneObject& go, int32_t value, Vector2 position,
                             const std::optional<NetProto::Reward>& reward)
{
    HOTFIX(OnRewardEnd, go, value, position, reward);
    if (TerrainLoad::currentTerran)
        go.setParent(&TerrainLoad::currentTerran->object());
    go.setPosition({position, -95});
    if (auto item = go.get<RewardItemBase>()) {
        item->Set(value, reward);
        rewardItems.emplace_back(item);
        // collectRewards has already gone through the list by then, so an item whose load ends
        // later has to be sent off here.
        if (isCollecting)
            item->To();
    }
}

} // namespace TQ
