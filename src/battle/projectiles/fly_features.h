#pragma once
#include "engine/math.h"

namespace Config {
struct FlyFeatureConfigLO;
}
namespace TQ {
namespace Battle {

class Fly;

/// What a projectile does some time after its start. The ids are of FlyFeatureConfigLO.
void BeginFeatures(Ptr<Fly> fly, const std::vector<int32_t>& featureid);

using Feature = std::function<void(const Config::FlyFeatureConfigLO& row, Ptr<Fly> fly)>;
/// For one type of rows; none removes it.
void RegFeature(int32_t type, Feature feature);

} // namespace Battle

struct FlyHelp {
    /// Turns one that flies straight on clockwise, and back after so many seconds unless that is 0.
    static void ChangeDir(Ptr<Battle::Fly> fly, float angle, float restoreTime);
    static void AddChangeDir(Ptr<Battle::Fly> fly, float time, float angle);
    /// Another one from the same place, turned counter-clockwise.
    static void Create(Ptr<Battle::Fly> fly, int32_t flyid, float angle);
    REFLECT(FlyHelp, ChangeDir, AddChangeDir, Create)
};

} // namespace TQ
