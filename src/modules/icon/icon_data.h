#pragma once
#include "config/records/content/portal.h"
#include "foundation/values/netenums.h"

namespace TQ {

namespace UI {

/// What the icon of a thing looks like beside its picture.
enum class IconType : int32_t {
    None,
    Item,
    Equip,
    Pet,
    Fashion,
    Currency,
    Vitality,
    Skill,
    WelfcareCard,
    Exp,
    Armor,
    Barrack
};

} // namespace UI

/// Whatever is given, taken or held, as its icon and its tips show it. By itself it is a thing that
/// shows nothing; each kind of thing has a class of its own.
class IconDataBase {
public:
    IconDataBase(NetProto::RCVEnum type, int32_t code, int64_t amount);
    virtual ~IconDataBase() = default;

    // Names of sprites:
    virtual std::string GetIcon() const;
    virtual std::string GetIconBG() const;
    virtual std::string GetTipsBG() const;

    virtual std::string GetName() const; // may carry a colour
    virtual std::string GetDesc() const;
    virtual int32_t GetQuality() const;
    virtual std::string GetQualityStr() const;
    virtual std::string GetInfo1() const;
    virtual std::string GetInfo2() const;
    virtual std::string GetInfo3() const;
    virtual std::string GetInfo4() const;
    virtual UI::IconType GetIconType() const;
    /// The buttons of the tips.
    virtual std::vector<Ptr<const Config::PortalLO>> GetOperates() const;
    virtual int64_t GetOwnedAmount() const;
    int64_t GetAmount() const;

    NetProto::RCVEnum type;
    int32_t code;   // the id of its row
    int64_t amount; // given, taken or held

    REFLECT(IconDataBase, type, code, amount)
};

using IIconData = IconDataBase;
using IconDataPtr = Shared<IIconData>;

namespace UI {

/// What ItemTipsPanel is shown with.
struct ItemTipsData {
    IconDataPtr iconData;
    bool showCompare = false; // with what is worn
    bool showEquipOperate = false;
    REFLECT(ItemTipsData, iconData, showCompare, showEquipOperate)
};

} // namespace UI

// The backgrounds of most kinds, by quality.
inline std::string iconBackground(int32_t quality)
{
    return filled("quality_{0}", quality);
}
inline std::string tipsBackground(int32_t quality)
{
    return filled("tips_bg0{0}", quality);
}

} // namespace TQ

DESCRIBED_ONCE(TQ::IconDataBase);
