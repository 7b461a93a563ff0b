/*
 * Holds the type, code and amount of a thing and supplies the neutral answers that the icon and
 * tips get where a derived class has none of its own: empty texts, no buttons, nothing owned.
 */
#include "modules/icon/icon_data.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

IconDataBase::IconDataBase(NetProto::RCVEnum type, int32_t code, int64_t amount)
    : type(type), code(code), amount(amount)
{
    HOTFIX_CTOR(type, code, amount);
}

std::string IconDataBase::GetIcon() const
{
    HOTFIX(GetIcon);
    return {};
}

std::string IconDataBase::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return {};
}

std::string IconDataBase::GetTipsBG() const
{
    HOTFIX(GetTipsBG);
    return {};
}

std::string IconDataBase::GetName() const
{
    HOTFIX(GetName);
    return {};
}

std::string IconDataBase::GetDesc() const
{
    HOTFIX(GetDesc);
    return {};
}

// The lowest step rather than 0, so that a background named by quality, as iconBackground does it,
// would read "quality_1".
int32_t IconDataBase::GetQuality() const
{
    HOTFIX(GetQuality);
    return 1;
}

std::string IconDataBase::GetQualityStr() const
{
    HOTFIX(GetQualityStr);
    return {};
}

std::string IconDataBase::GetInfo1() const
{
    HOTFIX(GetInfo1);
    return {};
}

std::string IconDataBase::GetInfo2() const
{
    HOTFIX(GetInfo2);
    return {};
}

std::string IconDataBase::GetInfo3() const
{
    HOTFIX(GetInfo3);
    return {};
}

std::string IconDataBase::GetInfo4() const
{
    HOTFIX(GetInfo4);
    return {};
}

UI::IconType IconDataBase::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::None;
}

std::vector<Ptr<const Config::PortalLO>> IconDataBase::GetOperates() const
{
    HOTFIX(GetOperates);
    return {};
}

int64_t IconDataBase::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    return 0;
}

// Not virtual, unlike GetOwnedAmount: it is the amount this object was made with or has since been
// set to, not what the player holds in total.
int64_t IconDataBase::GetAmount() const
{
    HOTFIX(GetAmount);
    return amount;
}

} // namespace TQ

DESCRIBE(TQ::IconDataBase);
