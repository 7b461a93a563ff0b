#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>

namespace TQ {
namespace Battle {
class Fly;
}

/// What happens to a projectile under way.
struct FlyHelp {
    /// Turns one that flies straight on clockwise, and back after so many seconds unless that is 0.
    static void ChangeDir(Ptr<Battle::Fly> fly, float angle, float restoreTime);
    static void AddChangeDir(Ptr<Battle::Fly> fly, float time, float angle);
    /// Another one from the same place, turned counter-clockwise.
    static void Create(Ptr<Battle::Fly> fly, int32_t flyid, float angle);
    REFLECT(FlyHelp, ChangeDir, AddChangeDir, Create)
};

} // namespace TQ
