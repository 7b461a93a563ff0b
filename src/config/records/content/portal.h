#pragma once
#include "config/table.h"

namespace Config {

/// What a configured button does with the thing that its caller hands over.
struct ExeUnit : IConfig {
    using Action = std::function<void(const ExeUnit& self, const Any& param)>;

    /// What a panel opened by `ui` is shown with.
    struct UIParam {
        Ptr<const ExeUnit> self;
        Any param;
        REFLECT(UIParam, self, param)
    };

    std::string ct; // the name of an action, if `ui` is empty
    int32_t mapid = 0;
    int32_t npcid = 0;
    std::string page;
    std::string param;
    std::string ui; // the name of a panel
    REFLECT(ExeUnit, ct, mapid, npcid, page, param, ui)

    /// A failure of the action is logged.
    void Exe(const Any& param) const;
    /// A name that is there already throws.
    static void AddCustomFunc(const std::string& name, Action action);
    /// The number that a text holds, else the default.
    static int32_t GetParam(int32_t byDefault, const Any& param);
};

/// A button of an item's or equipment's tips.
struct PortalLO : Table<PortalLO, int32_t> {
    int32_t id = 0;
    std::optional<ExeUnit> exeUnit;
    LangText typeName;
    LangText btnName;
    std::string icon;
    REFLECT(PortalLO, id, exeUnit, typeName, btnName, icon)
};

/// A button named by a text, with what to hand over: "12_bag".
struct ConfigTarget {
    int32_t id = 0;
    std::string param;
    REFLECT(ConfigTarget, id, param)

    /// None, with an error in the log, for a text without a number in front.
    static std::optional<ConfigTarget> Init(std::string_view text);
    static void Exe(std::string_view text);
};

} // namespace Config

DESCRIBED_ONCE(Config::PortalLO);
