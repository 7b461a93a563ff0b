#pragma once
#include "config/table.h"

namespace TQ {

/// What an achievement measures.
enum class GAType : int32_t { PlayerLevel, FightPower, DungeonClear, ActiveFashion, EquipWear };

} // namespace TQ

namespace Config {

/// What the player is to do, and with which element: "click;bag_button".
struct GOperat {
    std::string type;
    std::string param;
    REFLECT(GOperat, type, param)

    static std::optional<GOperat> Init(std::string_view text);
    friend std::string toText(const GOperat& operat)
    {
        return filled("type:{0} param:{1}", operat.type, operat.param);
    }
};

/// Several of them, with '|' between them.
struct GuideOperats {
    std::vector<GOperat> operats;
    REFLECT(GuideOperats, operats)

    static GuideOperats ReaderBinary(std::string_view text);
};

/// A condition: "level;10".
struct GuideLimit {
    std::string type;
    int32_t param = 0;
    REFLECT(GuideLimit, type, param)

    /// A second part that is no number throws.
    static std::optional<GuideLimit> Init(std::string_view text);
};

/// A tutorial: its steps in their order.
struct GuideConfigLO : Table<GuideConfigLO, int32_t> {
    int32_t id = 0;
    std::string condition;
    int32_t guideTalkId = 0;
    std::vector<int32_t> steps;
    REFLECT(GuideConfigLO, id, condition, guideTalkId, steps)
};

/// One step of a tutorial.
struct GuideContentConfigLO : Table<GuideContentConfigLO, int32_t> {
    int32_t id = 0;
    GuideOperats action; // the first one counts
    bool forceGuide = false;
    bool showBGMask = false;
    int32_t Guideposition = 0;
    int32_t effect = 0;
    std::string guideDesc;
    REFLECT(GuideContentConfigLO, id, action, forceGuide, showBGMask, Guideposition, effect,
            guideDesc)
};

/// An achievement of the platform's game service.
struct GAConfigLO : Table<GAConfigLO, std::string> {
    std::string id;
    TQ::GAType type{};
    int32_t condition = 0;
    std::string icon;
    LangText name;
    REFLECT(GAConfigLO, id, type, condition, icon, name)
};

} // namespace Config
