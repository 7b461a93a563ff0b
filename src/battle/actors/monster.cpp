/*
 * Builds an enemy from its row of the monster table and, if the row names one, drives it by an
 * ObjectAI. Creation keeps the Npc that placed it, InitAtt sets its attributes and lets the battle
 * adjust them, and OnLoadEnd starts the AI and ties the speed to MOVE_SPEED. The two helpers at
 * the top also serve other actors made from such a row.
 */
#include "battle/actors/monster.h"

#include "battle/actors/object_ai.h"
#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/skills/att_set.h"
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

using Config::MonsterAIConfigLO;

int32_t drawSkill(const Config::MonsterConfigLO& config)
{
    auto& skills = config.skillids;
    // Relies on the upper bound being left out: with three skills the index is 0, 1 or 2.
    return skills.empty() ? 0 : skills[size_t(chance::between(0, int32_t(skills.size())))];
}

Ptr<const Config::RoleSkinLO> skinOf(const Config::MonsterConfigLO& config, std::string_view kind)
{
    auto skin = Config::RoleSkinLO::Get(config.model);
    if (!skin)
        Log::Error("{0} id:{1} modelid:{2} not find!", kind, config.id, config.model);
    return skin;
}

Monster::Monster(const ObjID& oid, Ptr<const Config::MonsterConfigLO> config)
    : ObjectBase(oid), config(config),
      aiConfig(config->ai_id.empty() ? nullptr : MonsterAIConfigLO::Get(config->ai_id))
{
    configid = config->id;
    name = config->name;
    HOTFIX_CTOR(oid, config);
}

Monster::~Monster() = default;

int32_t Monster::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    return config->skillids.empty() ? ObjectBase::GetDefaultSkill() : drawSkill(*config);
}

Ptr<const Config::RoleSkinLO> Monster::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return skinOf(*config, "Monster");
}

bool Monster::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    // A pet counts only while its PET_BULLET is at least 1. Friendly objects and other monsters
    // are never enemies.
    return obj && (obj->oid.type == ObjectType::Player ||
                   (obj->oid.type == ObjectType::Pet && obj->attSet->PET_BULLET >= 1));
}

std::string Monster::GetShowName() const
{
    HOTFIX(GetShowName);
    return filled("#cFFFF33<so x=2 y=-1>{0}</so>", config->name);
}

std::string Monster::GetTitleRes() const
{
    HOTFIX(GetTitleRes);
    return "Title/Monster";
}

void Monster::OnCreateModel(const Any& data, LoadEnd fun)
{
    HOTFIX(OnCreateModel, data, fun);
    // Other kinds of data still reach the base class, but aren't kept here.
    this->data = data.as<SceneLogicConfig::Npc>() ? data : Any();
    ObjectBase::OnCreateModel(data, std::move(fun));
}

void Monster::InitAtt()
{
    HOTFIX(InitAtt);
    // Holds only until OnLoadEnd, where MOVE_SPEED takes its place.
    speed = 5;
    attSet->InitAtt("BULLET_SPEED", 1, true);
    ObjectBase::InitAtt();
    // Comes after the base class, so the battle works on finished attributes.
    if (auto battle = BattleMgr::instance->current.get())
        battle->OnMonsterInitAtt(this);
}

void Monster::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    if (aiConfig)
        ai_obj = std::make_unique<ObjectAI>(*this, *aiConfig);
    eventSet.SubscribeAtt("MOVE_SPEED", [this] { UpdateAttProperty(); });
    // The subscription covers later changes only; this call takes over the present value.
    UpdateAttProperty();
}

void Monster::UpdateAttProperty()
{
    HOTFIX(UpdateAttProperty);
    // Zero or less becomes 1, so a monster that is slowed too far still creeps forward.
    speed = attSet->MOVE_SPEED > 0 ? float(attSet->MOVE_SPEED) : 1;
}

void Monster::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (ai_obj)
        ai_obj->Update();
}

bool Monster::IsCanRepel() const
{
    HOTFIX(IsCanRepel);
    return config->isRepel && ObjectBase::IsCanRepel();
}

bool Monster::isCanSelect() const
{
    HOTFIX(isCanSelect);
    // Stealth hides it only in the Patrol state; in any other state it can be targeted, and
    // touching the hero counts.
    return !(aiConfig && aiConfig->isStealth && isIn(StateType::Patrol));
}

void Monster::OnHitHpEffect()
{
    HOTFIX(OnHitHpEffect);
    auto skin = roleSkinConfig();
    if (!skin || skin->hpEffect.empty())
        return;
    // The template may arrive after the monster has gone. It is then switched off, or it would
    // stay visible with nothing to follow.
    auto show = [root = root](Ptr<SceneObject> effect) {
        if (!effect)
            return;
        if (!root)
            return effect->setActive(false);
        effect->setParent(root.get(), false);
        effect->setLocalPosition({});
        effect->setLocalScale({1, 1, 1});
    };
    BattleMgr::instance->assetCache.LoadTemplate(skin->hpEffect, show);
}

} // namespace TQ

DESCRIBE(TQ::Monster);
