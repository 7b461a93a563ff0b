#pragma once
#include "config/rewards.h"
#include "config/table.h"

class SceneObject;
namespace TQ {
class BindEffectConig;
class ObjectBase;
namespace Battle {
class Fly;
}
} // namespace TQ

namespace Config {

struct BuffEffectConfigLO;

/// What an effect does besides showing.
enum class EffectType : int32_t { Null, BlockBullet, Attack };

/// An effect around the owner of a buff.
struct EffectConfigLO : Table<EffectConfigLO, int32_t> {
    int32_t id = 0;
    std::string resPath;
    EffectType effectType{};
    float spaceTime = 0; // the least seconds between two hits of the same actor
    REFLECT(EffectConfigLO, id, resPath, effectType, spaceTime)

    /// Shows it around an actor for a buff; none without a model.
    static Ptr<TQ::BindEffectConig> Add(Ptr<const EffectConfigLO> config, Ptr<TQ::ObjectBase> obj,
                                        Ptr<const BuffEffectConfigLO> buffConfig);
};

/// An effect that follows a projectile.
struct AppentBuffEffectLO : Table<AppentBuffEffectLO, int32_t> {
    int32_t id = 0;
    std::string resPath;
    std::string bindName; // the child that it follows; else the projectile itself
    REFLECT(AppentBuffEffectLO, id, resPath, bindName)

    /// Nothing for the id 0.
    static void AddEffect(int32_t id, Ptr<TQ::Battle::Fly> fly);
    /// `instance`: the flight that it was loaded for.
    static void OnLoadEnd(Ptr<const AppentBuffEffectLO> config, Ptr<TQ::Battle::Fly> fly,
                          Ptr<SceneObject> object, int32_t instance);
};

struct PlayerBuffConfigLO : Table<PlayerBuffConfigLO, std::string> {
    std::string id;
    LangText name;
    std::string icon;
    int32_t describe = 0;
    LangText addition;
    std::vector<RewardSO> rewards;
    std::string type;
    int32_t sortId = 0;
    REFLECT(PlayerBuffConfigLO, id, name, icon, describe, addition, rewards, type, sortId)
};

/// A record for columns.
struct EffectValueLO : IConfig {
    std::string target;
    std::string type;
    std::string value;
    REFLECT(EffectValueLO, target, type, value)
};

} // namespace Config
