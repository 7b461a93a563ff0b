/*
 * Turns a row of the monster table into a fighter on the hero's side. Name, skin, skills and AI
 * come from the row, while health and attack come from the owner. It goes for the hero's target
 * first, so both tend to fight the same monster.
 */
#include "battle/actors/friendly_object.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/object_ai.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_set.h"
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

FriendlyObject::FriendlyObject(const ObjID& oid, Ptr<IObject> owner,
                               Ptr<const Config::MonsterConfigLO> config, float attrate)
    : Companion(oid, owner), config(config), attrate(attrate)
{
    configid = config->id;
    HOTFIX_CTOR(oid, owner, config, attrate);
}

FriendlyObject::~FriendlyObject() = default;

int32_t FriendlyObject::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    // Drawn anew on each call, so two calls may name different skills.
    return config->skillids.empty() ? ObjectBase::GetDefaultSkill() : drawSkill(*config);
}

Ptr<const Config::RoleSkinLO> FriendlyObject::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return skinOf(*config, "FriendlyObject");
}

std::string FriendlyObject::GetShowName() const
{
    HOTFIX(GetShowName);
    return config->name;
}

Ptr<IObject> FriendlyObject::GetEnemy() const
{
    HOTFIX(GetEnemy);
    auto hero = LocalPlayer::instance.get();
    auto target = hero ? hero->targetObj() : nullptr;
    // Without a hero, or while the hero has no target, the choice goes by this object's own
    // position.
    return target ? target : BattleMgr::instance->logic()->GetDis(position());
}

Ptr<const StateFactory> FriendlyObject::GetStateFactory() const
{
    HOTFIX(GetStateFactory);
    return StateMisc::GetFriendlyFactorys();
}

void FriendlyObject::InitAtt()
{
    HOTFIX(InitAtt);
    // With attrate 0.5, an owner with HP_MAX 1000 and CURRENT_HP 600 gives 500 and 300: a wounded
    // owner gets a wounded helper.
    for (auto name : {"HP_MAX", "ATTACK", "CURRENT_HP"})
        attSet->InitAtt(name, owner->attSet->Item(name) * attrate);
}

void FriendlyObject::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    // ai_obj stays null for an empty id as well as for an id without a row.
    if (config->ai_id.empty())
        return;
    if (auto ai = Config::MonsterAIConfigLO::Get(config->ai_id))
        ai_obj = std::make_unique<ObjectAI>(*this, *ai);
}

} // namespace TQ

DESCRIBE(TQ::FriendlyObject);
