/*
 * Runs the hero of a battle. The joystick calls BeginMove, SetAngle and EndMove; in between,
 * OnUpdate looks for contacts with monsters, checks the ground and the target, and attacks
 * whenever the state is Idle. The target links these parts: moving drops it, FindTarget picks the
 * nearest and fires at it, and FireSkill aims at it. Changes of target go through setTargetObj,
 * which keeps the markers on the models in step with it.
 */
#include "battle/actors/local_player.h"

#include "app/app.h"
#include "battle/actors/friendly_object.h"
#include "battle/actors/monster.h"
#include "battle/actors/move.h"
#include "battle/actors/normal_attack.h"
#include "battle/actors/pet_object.h"
#include "battle/actors/player_ai.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/bind_pos_effect.h"
#include "battle/scene/layer.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "engine/physics/casts.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/player/player_module.h"

namespace TQ {

using Config::RoleSkinLO;

/// A marker bound to a model.
static ModelEffectBase::Key marker(const char* resPath, const Vector3& offset)
{
    return std::make_shared<BindPosEffect::ResData>(resPath, offset);
}
// Made once and shared, as the target markers are handed to Open and later to Close as the key of
// the effect to take away.
static const auto local_bind = marker("zhishi_03", {0, 0, 0});
static const auto target_select_bind_top = marker("zhishi_01", {0, 2, 0});
static const auto target_select_bind_bottom = marker("zhishi_02", {0, 0, 0});

Ptr<const RoleSkinLO> IPlayer::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return RoleSkinLO::Get(1);
}

LocalPlayer::LocalPlayer(const ObjID& oid) : IPlayer(oid)
{
    isMy = true;
    instance = this;
    HOTFIX_CTOR(oid);
}

LocalPlayer::~LocalPlayer() = default;

Ptr<const RoleSkinLO> LocalPlayer::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return RoleSkinLO::Get(PlayerModule::GetRoleSkinID(PlayerModule::instance->GetSex()));
}

std::string LocalPlayer::GetTitleRes() const
{
    HOTFIX(GetTitleRes);
    return "Title/Player";
}

int32_t LocalPlayer::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    int32_t skill = EquipModule::instance->GetArmSkillId();
    // 0 means that the weapon brings no skill of its own.
    return skill != 0 ? skill : ObjectBase::GetDefaultSkill();
}

Ptr<const StateFactory> LocalPlayer::GetStateFactory() const
{
    HOTFIX(GetStateFactory);
    return StateMisc::GetLocalFactory();
}

void LocalPlayer::OnInitModelData(ModelData& md)
{
    HOTFIX(OnInitModelData, md);
    auto look = FashionModule::instance->GetRoleModelInfo();
    // Kept for rendererSkinConfig. It may differ from roleSkinConfig, which goes by the sex of the
    // player and not by what is worn.
    rendererSkin = RoleSkinLO::Get(look.skinId);
    // InitByRoleSkin replaces the whole of md, so the title has to be carried across.
    auto title = std::move(md.titleName);
    md = ModelData::InitByRoleSkin(rendererSkin);
    md.titleName = std::move(title);
    md.modelParts = look.parts;
}

void LocalPlayer::OnCreateModel(const Any& data, LoadEnd fun)
{
    HOTFIX(OnCreateModel, data, fun);
    name = PlayerModule::instance->GetName();
    ObjectBase::OnCreateModel(data, std::move(fun));
}

void LocalPlayer::InitAtt()
{
    HOTFIX(InitAtt);
    attSet->InitBaseAtt(PlayerModule::instance->GetTotalAttrDict(), false);
    // Needs HP_MAX from the line above, and lets the hero start with full health. The event comes
    // last so that its listeners find both in place.
    attSet->InitAtt("CURRENT_HP", attSet->HP_MAX, true);
    EventSet::Global().FireEvent(EventID::LocalPlayerInitAtt, Ref(this));
}

void LocalPlayer::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    eventSet.SubscribeAtt("CURRENT_HP_ADD", [] { BattleMgr::instance->OnCureHP(); });
    ModelEffectBase::Open<BindPosEffect>(model.get(), local_bind);
}

void LocalPlayer::SetAngle(float stick)
{
    HOTFIX(SetAngle, stick);
    // The stick's angle is a quarter turn behind the facing: 30 becomes 120 before CheckAngle.
    setAngle(Move::CheckAngle(stick + 90));
}

void LocalPlayer::BeginMove()
{
    HOTFIX(BeginMove);
    // Entering Move would end the Frozen state early.
    if (isIn(StateType::Frozen) || !stateMgr)
        return;
    // With the target dropped, EndMove chooses again from where the hero stops.
    setTargetObj(nullptr);
    stateMgr->Enter(StateType::Move);
}

void LocalPlayer::EndMove()
{
    HOTFIX(EndMove);
    if (isIn(StateType::Frozen) || isDeath())
        return;
    if (UpdateByAlpha())
        FindTarget();
    // Comes after FindTarget, whose skill may already have changed the state. Idle is entered only
    // if the hero is still in Move, so a shot just begun isn't cut off.
    if (isIn(StateType::Move))
        stateMgr->Enter(StateType::Idle);
}

/// Also while it shoots at somebody, as it does by itself; not while a kill makes it shoot.
bool LocalPlayer::isStanding() const
{
    HOTFIX(isStanding);
    auto attack = stateMgr ? cast<NormalAttack>(stateMgr->current.get()) : nullptr;
    return isIn(StateType::Idle) || (attack && attack->isAimed());
}

void LocalPlayer::setTargetObj(Ptr<IObject> target)
{
    HOTFIX(setTargetObj, target);
    // Keeps the markers from being opened a second time on the same target.
    if (targetObj_ == target)
        return;
    // A target that no longer exists reads as none here, so nothing is closed on its model.
    if (targetObj_)
        CloseTargetEffect(targetObj());
    targetObj_ = target;
    if (target)
        OpenTargetEffect(target);
}

void LocalPlayer::OpenTargetEffect(Ptr<IObject> target)
{
    HOTFIX_STATIC(OpenTargetEffect, target);
    for (auto& mark : {target_select_bind_top, target_select_bind_bottom})
        ModelEffectBase::Open<BindPosEffect>(target->model.get(), mark);
}

void LocalPlayer::CloseTargetEffect(Ptr<IObject> target)
{
    HOTFIX_STATIC(CloseTargetEffect, target);
    for (auto& mark : {target_select_bind_top, target_select_bind_bottom})
        ModelEffectBase::Close<BindPosEffect>(target->model.get(), mark);
}

void LocalPlayer::FindTarget()
{
    HOTFIX(FindTarget);
    // A living target is kept while a skill runs at it; otherwise the nearest is chosen again,
    // even if the old one still lives.
    if (!BattleMgr::instance->isBeginBattle() || !isCanSkill() ||
        (targetObj_ && !targetObj_->isDeath() && isIn(StateType::Skill)))
        return;
    // May find nobody. The old markers are then closed and nothing is fired.
    setTargetObj(BattleMgr::instance->logic()->GetDis(position()));
    if (targetObj_)
        skillMgr->Fire(defaultSkillid(), std::make_shared<SkillTarget>(targetObj()));
}

bool LocalPlayer::FireSkill(int32_t skillid)
{
    HOTFIX(FireSkill, skillid);
    // Only a dead target is replaced. If there was none to begin with, the skill fails even with
    // monsters nearby.
    if (targetObj_ && targetObj_->isDeath())
        setTargetObj(BattleMgr::instance->logic()->GetDis(position()));
    return targetObj_ && skillMgr->FireGlobal(skillid, std::make_shared<SkillTarget>(targetObj()));
}

void LocalPlayer::setIsAutoBattle(bool isAutoBattle)
{
    HOTFIX(setIsAutoBattle, isAutoBattle);
    // Switching on twice keeps the PlayerAI that is already running.
    if (!isAutoBattle)
        playerAI = nullptr;
    else if (!playerAI)
        playerAI = std::make_unique<PlayerAI>(*this);
}

void LocalPlayer::AddBuff(Ptr<const Config::BuffEffectConfigLO> buff, bool isAddToBattle,
                          bool isInit)
{
    HOTFIX(AddBuff, buff, isAddToBattle, isInit);
    if (!buff)
        return;
    // The battle hears of the buff only on request, but the hero gets it either way.
    if (auto battle = BattleMgr::instance->current.get(); battle && isAddToBattle)
        battle->OnAddBuff(buff->id);
    buffMgr->AddBuff(buff->id, isInit);
}

bool LocalPlayer::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    if (obj && obj->oid.type == ObjectType::Friendly) // also one that has just left
        return false;
    // Whatever is neither friendly nor one of its pets counts as an enemy, so callers must leave
    // out the hero themselves.
    return !std::ranges::any_of(petObjects, [obj](auto& pet) { return pet.get() == obj; });
}

bool LocalPlayer::isCanSkill() const
{
    HOTFIX(isCanSkill);
    return !isIn(StateType::Death) && !isIn(StateType::Prison);
}

void LocalPlayer::Revival(float rate)
{
    HOTFIX(Revival, rate);
    ObjectBase::Revival(rate);
    // Loading may end after the hero has gone, so the callback holds the root instead of the hero
    // and checks it first.
    auto show = [root = root](Ptr<SceneObject> effect) {
        if (!effect || !root)
            return;
        effect->setPosition(root->position());
        effect->setLocalScale({1, 1, 1});
    };
    BattleMgr::instance->assetCache.LoadTemplate("rd_fuhuo", show);
}

/// Whether there is ground below it. Only some buffs take it elsewhere.
bool LocalPlayer::UpdateByAlpha() const
{
    HOTFIX(UpdateByAlpha);
    bool goesAnywhere = attSet->WALK_WALL > 0 || attSet->WALK_WATER > 0;
    // Without either attribute the answer is true and no ray is cast.
    return !goesAnywhere || !TerrainLoad::Raycast(position());
}

void LocalPlayer::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (playerAI)
        playerAI->Update();
    UpdateByCollider();
    bool isOnGround = UpdateByAlpha();
    model->setAlpha(isOnGround ? 1 : 0.7f);
    auto monster = cast<Monster>(targetObj());
    bool isHidden = monster && monster->initState == InitState::Inited && !monster->isCanSelect();
    if (!isOnGround || isHidden) {
        // Breaks off a skill under way, since the hero may not attack from here or the target has
        // gone out of sight.
        if (isIn(StateType::Skill))
            stateMgr->Enter(StateType::Idle);
        // Off the ground the target is kept, so it is still there when the hero comes back.
        if (isOnGround)
            setTargetObj(nullptr);
        // Leaves before FindTarget, or an idle hero would attack at once.
        return;
    }
    // Drops a target that isn't fully set up or is no longer so.
    if (targetObj_ && targetObj_->initState != InitState::Inited)
        setTargetObj(nullptr);
    // Asked on each update, so a hero left in Idle attacks again as soon as the last skill is
    // over.
    if (isIn(StateType::Idle))
        FindTarget();
}

// Moves the monster to `target` within `time` seconds of fight time, fast at first and slower
// towards the end. Halfway through, way is 0.5 and 0.5 * 1.5 = 0.75 of the distance is covered;
// capping way at 1 makes it end exactly on the target.
static Routine slide(Ref<Monster> monster, Vector2 target, float time)
{
    Vector2 from = monster->position();
    for (float passed = 0; passed < time;) {
        co_await nextFrame;
        passed += FightTime::deltaTime;
        float way = std::min(passed / time, 1.0f);
        // While fight time stands still, the position is left alone.
        if (FightTime::deltaTime > 0)
            monster->setPosition(lerp(from, target, way * (2 - way)));
    }
}

/// Monsters that touch it hurt it, and are pushed away.
void LocalPlayer::UpdateByCollider()
{
    HOTFIX(UpdateByCollider);
    lassCheckTime += FightTime::deltaTime;
    if (lassCheckTime < 0.3f)
        return;
    lassCheckTime = 0;
    // Collected first and dealt with afterwards, because damage may remove monsters while ForEach
    // is still going through them. The vector is static only to reuse its memory.
    static std::vector<Ref<Monster>> monsters;
    monsters.clear();
    BattleMgr::instance->logic()->ForEach([](Ptr<IObject> obj) {
        auto monster = cast<Monster>(obj);
        if (monster && !monster->isDeath() && monster->isCanSelect())
            monsters.push_back(monster);
        return true;
    });
    for (auto& monster : monsters)
        if (monster) // may die of the one before
            PushAway(*monster);
}

// Puts a monster that is closer than minRadius back on that circle and deals the contact damage.
// With the hero at (0, 0) and the monster at (0.5, 0), the target is (1, 0) before the terrain
// check.
void LocalPlayer::PushAway(Monster& monster)
{
    HOTFIX(PushAway, monster);
    constexpr float minRadius = 1;
    Vector2 pos = position(), way = monster.position() - pos;
    if (length(way) >= 0.9999f * minRadius) // where the last push has left it, but for rounding
        return;
    Vector2 dir = normalized(way);
    // A monster on the very same spot gives no direction, so it is pushed the way the hero faces.
    if (dir == Vector2())
        dir = XTools::Utility::ToDir(angle());
    Vector2 target = pos + dir * minRadius;
    auto& terrain = *TerrainLoad::currentTerran;
    terrain.CheckPosition(target);
    // With an obstacle in between there is neither a push nor damage.
    if (castLine(pos, target, Layer::blockMask))
        return;
    // 0.2 seconds is less than the 0.3 between two looks for contacts, so a slide is normally over
    // before the monster is measured again.
    monster.stateMgr->start(slide(&monster, target, 0.2f));
    AttHelp::OnColliderDamage(&monster);
}

Ptr<IObject> LocalPlayer::GetEnemy() const
{
    // The hero's target is in targetObj, so code that asks here gets none.
    HOTFIX(GetEnemy);
    return nullptr;
}

bool LocalPlayer::IsCanRepel() const
{
    HOTFIX(IsCanRepel);
    return false;
}

std::string LocalPlayer::GetShowName() const
{
    HOTFIX(GetShowName);
    return "";
}

Ptr<const Config::RoleSkinLO> LocalPlayer::rendererSkinConfig() const
{
    HOTFIX(rendererSkinConfig);
    // None until OnInitModelData has run.
    return rendererSkin;
}

} // namespace TQ

DESCRIBE(TQ::LocalPlayer);
