#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterConfigLO;
}

namespace TQ {

/// A monster that fights for its owner with a share of the owner's attributes, for a while.
class FriendlyObject : public ObjectBase {
public:
    FriendlyObject(const ObjID& oid, IObject* owner, const Config::MonsterConfigLO* config,
                   float attrate);

    const Config::MonsterConfigLO* const config;
    const Ref<IObject> owner;
};

} // namespace TQ
