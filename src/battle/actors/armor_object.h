#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct ArmorConfigLO;
}

namespace TQ {

/// The worn armour as a companion that follows its owner and never fights.
class ArmorObject : public ObjectBase {
public:
    ArmorObject(const ObjID& oid, IObject* owner, const Config::ArmorConfigLO* config);

    const Config::ArmorConfigLO* const config;
    const Ref<IObject> owner;
};

} // namespace TQ
