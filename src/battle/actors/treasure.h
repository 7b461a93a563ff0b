#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterConfigLO;
}

namespace TQ {

/// A chest that shows itself when the hero comes near and opens once. `Init` takes what then
/// happens, an `OnFire`.
class Treasure : public ObjectBase {
public:
    using OnFire = std::function<void(const Config::MonsterConfigLO* config)>;

    Treasure(const ObjID& oid, const Config::MonsterConfigLO* config);

    const Config::MonsterConfigLO* const config;
};

} // namespace TQ
