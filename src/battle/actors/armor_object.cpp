/*
 * Dresses a companion in the skin and name of an armour's row and takes the fighting out of it:
 * near its owner it turns towards the owner, where the base class would look for a target.
 */
#include "battle/actors/armor_object.h"

#include "config/records/combat/role.h"
#include "config/records/growth/armor.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

ArmorObject::ArmorObject(const ObjID& oid, Ptr<IObject> owner,
                         Ptr<const Config::ArmorConfigLO> config)
    : Companion(oid, owner), config(config)
{
    // The row is read already here, so `config` must not be null.
    configid = config->id;
    HOTFIX_CTOR(oid, owner, config);
}

Ptr<const Config::RoleSkinLO> ArmorObject::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return Config::RoleSkinLO::Get(config->skinId);
}

std::string ArmorObject::GetShowName() const
{
    HOTFIX(GetShowName);
    return config->name;
}

void ArmorObject::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    SetEnableCollider(false);
}

void ArmorObject::OnNear()
{
    HOTFIX(OnNear);
    RotTo(owner->position());
}

int32_t ArmorObject::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    return 0;
}

} // namespace TQ

DESCRIBE(TQ::ArmorObject);
