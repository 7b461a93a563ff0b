/*
 * Gives a pet its name, skin, skill and attributes. Name and skin follow from its config row,
 * while PetModule supplies the skill and the merged attributes, which OnLoadEnd writes into the
 * attribute set.
 */
#include "battle/actors/pet_object.h"

#include "battle/skills/att_set.h"
#include "config/records/combat/role.h"
#include "config/records/growth/attribute.h"
#include "config/records/growth/pet.h"
#include "engine/reflection/hotfix.h"
#include "modules/pet/pet_module.h"

namespace TQ {

PetObject::PetObject(const ObjID& oid, Ptr<IObject> owner, Ptr<const Config::PetConfigLO> config)
    : Companion(oid, owner), config(config)
{
    configid = config->id;
    HOTFIX_CTOR(oid, owner, config);
}

int32_t PetObject::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    auto skills = PetModule::instance->CurrentBattlePetSkill(config->id, config->quality);
    // Just the first skill counts; 0 means that there is none.
    return skills.empty() || !skills.front() ? 0 : skills.front()->skillEffectId;
}

Ptr<const Config::RoleSkinLO> PetObject::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return Config::RoleSkinLO::Get(config->modelId);
}

std::string PetObject::GetShowName() const
{
    HOTFIX(GetShowName);
    return config->name;
}

/// Its attributes are the player's; only its HP is its own.
void PetObject::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    auto merged = PetModule::instance->PetMergeAttributesDic(oid.unitId);
    Config::AttributeMap base;
    // Goes through all configured attributes, so one that the merge lacks keeps the value it
    // already has in attSet.
    for (auto& [name, row] : Config::AttributeConfigLO::GetAll()) {
        auto own = merged.find(name);
        base[name] = own == merged.end() ? float(attSet->Item(name)) : own->second;
    }
    // A maximum of 100 or less is replaced: 100 becomes 10000, while 101 stays.
    double hp = attSet->HP_MAX > 100 ? attSet->HP_MAX : 10000;
    // Must follow the loop, as it overwrites the HP_MAX put there.
    base["HP_MAX"] = float(hp);
    attSet->InitBaseAtt(base, false);
    attSet->InitAtt("CURRENT_HP", hp);
}

} // namespace TQ

DESCRIBE(TQ::PetObject);
