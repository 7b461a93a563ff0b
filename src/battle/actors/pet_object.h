#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct PetConfigLO;
}

namespace TQ {

/// A pet of the player: follows its owner and shoots the nearest monster.
class PetObject : public ObjectBase {
public:
    PetObject(const ObjID& oid, IObject* owner, const Config::PetConfigLO* config);

    const Config::PetConfigLO* const config;
    const Ref<IObject> owner;
};

} // namespace TQ
