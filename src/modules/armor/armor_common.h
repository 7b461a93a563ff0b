#pragma once
#include "config/records/growth/armor.h"

namespace TQ::NetProto {
struct ArmorInfo;
}

namespace Config {

/// What the tables say of the player's armour. All armours share one level.
class ArmorComcmon {
    using ArmorInfo = TQ::NetProto::ArmorInfo;
    using EnhanceRow = ArmorEnhancePropertyConfigLO;

public:
    static int32_t GetSkinId(const ArmorInfo& info); // of RoleSkinLO
    static std::string GetArmorName(const ArmorInfo& info);
    static std::string GetArmorLevelName();

    static std::vector<CostSO> GetLevelUpCost();
    /// With `notify` the player reads what is missing.
    static bool CanLevelUp(bool notify);
    /// What the level gives and what the next one will. The speed stands apart.
    struct LevelAttributes {
        AttributeMap present, next;
        float speed = 0;
        REFLECT(LevelAttributes, present, next, speed)
    };
    static LevelAttributes GetLevelUpAttributes();

    /// The step that each line of enhancement has reached, and what the next ones cost together.
    struct EnhanceItems {
        std::vector<Ptr<const EnhanceRow>> rows;
        std::vector<CostSO> costs;
        REFLECT(EnhanceItems, rows, costs)
    };
    static EnhanceItems GetEnhanceItems();
    /// The highest step that the level of the armour allows; -1 for none.
    static int32_t GetTotalLevelByEnhanceType(std::string_view enhanceType);
    static int32_t GetCurrentByEnhanceType(std::string_view enhanceType);
    static bool IsMaxEnhance(const EnhanceRow& row);

    /// Null above the highest star.
    static Ptr<const ArmorStarConfigLO> GetStar(const ArmorInfo& info);
    static bool IsMaxStar(const ArmorInfo& info);
    /// The player reads what is missing.
    static bool CanUpStar(const ArmorInfo& info);
    struct StarAttributes {
        AttributeMap star, wear;
        REFLECT(StarAttributes, star, wear)
    };
    static StarAttributes GetUpStarAttrs(const ArmorInfo& info);

    REFLECT(ArmorComcmon)
};

} // namespace Config
