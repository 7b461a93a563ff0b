/*
 * Answers the look questions of an icon from the Look that the derived class returns; each getter
 * asks look() anew, so a class need only override that one method.
 */
#include "modules/icon/row_data.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

std::string RowData::GetIcon() const
{
    HOTFIX(GetIcon);
    return look().icon;
}

std::string RowData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(look().quality);
}

std::string RowData::GetTipsBG() const
{
    HOTFIX(GetTipsBG);
    return tipsBackground(look().quality);
}

std::string RowData::GetName() const
{
    HOTFIX(GetName);
    return look().name;
}

std::string RowData::GetDesc() const
{
    HOTFIX(GetDesc);
    return look().describe;
}

} // namespace TQ
