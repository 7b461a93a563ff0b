/*
 * Keeps the player's armour state and the attributes that come from it. OnServerSync stores the
 * login record, OnStart computes AttrDict for the first time, and successful requests then change
 * the record, recompute AttrDict and fire their event, in that order. The badge methods combine
 * the record with ArmorComcmon's table lookups and ask about costs silently.
 */
#include "modules/armor/armor_module.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/armor/armor_common.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/or_new.h"
#include "modules/rows.h"

namespace TQ {

using Config::ArmorComcmon;

void ArmorModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    LoginInfo = recordOf<NetProto::ArmorLoginInfo>(data);
    if (!LoginInfo)
        return;
    // Entries without an armour are dropped here, since GetWearedArmor and HasUpStarBadge rely on
    // the rest being non-null. erase returns the next entry, so the loop does not advance by
    // itself then.
    for (auto armor = LoginInfo->armorInfos.begin(); armor != LoginInfo->armorInfos.end();)
        armor = armor->second ? std::next(armor) : LoginInfo->armorInfos.erase(armor);
}

void ArmorModule::OnStart(const Any& data)
{
    HOTFIX(OnStart, data);
    UpdateAttribute();
}

void ArmorModule::SendLevelUp()
{
    HOTFIX(SendLevelUp);
    send_levelUp(onSuccess([self = Ref(this)] {
        increase(orNew(self->LoginInfo).level);
        self->OnGrown(EventID::OnArmorLevelUp);
    }));
}

void ArmorModule::SendWear(int32_t armorId)
{
    HOTFIX(SendWear, armorId);
    send_wear(armorId, onSuccess([self = Ref(this), armorId] {
                  orNew(self->LoginInfo).wearArmor = armorId;
                  self->UpdateAttribute();
                  self->Event.fireEvent(EventID::OnArmorWear);
              }));
}

void ArmorModule::SendTakeOff()
{
    HOTFIX(SendTakeOff);
    send_takeOff(onSuccess([self = Ref(this)] {
        // Zero means that none is worn. GetWearedArmor then falls back to the first owned armour,
        // so AttrDict need not become empty.
        orNew(self->LoginInfo).wearArmor = 0;
        self->UpdateAttribute();
        self->Event.fireEvent(EventID::OnArmorTakeOff);
    }));
}

void ArmorModule::SendEnhance()
{
    HOTFIX(SendEnhance);
    send_enhance(onSuccess([self = Ref(this)](const NetProto::ArmorEnhanceVo& got) {
        // The reply carries the levels of the lines as a whole, so they replace the old map
        // instead of being added to it.
        orNew(self->LoginInfo).enhanceLevel = got.enhanceProperty;
        self->OnGrown(EventID::OnArmorEnhance);
    }));
}

void ArmorModule::SendUpStar(int32_t armorId)
{
    HOTFIX(SendUpStar, armorId);
    send_upStar(armorId, onSuccess([self = Ref(this), armorId] {
                    auto armor = valueIn(orNew(self->LoginInfo).armorInfos, armorId);
                    // For an armour that is not in the record nothing grows and no event is fired.
                    if (!armor)
                        return;
                    increase(armor->starLevel);
                    self->OnGrown(EventID::OnArmorUpStar);
                }));
}

void ArmorModule::OnGrown(EventID event)
{
    HOTFIX(OnGrown, event);
    // Has to come before the event, or listeners would read the old AttrDict.
    UpdateAttribute();
    Event.fireEvent(event);
}

Ptr<const NetProto::ArmorInfo> ArmorModule::GetWearedArmor() const
{
    HOTFIX(GetWearedArmor);
    if (!LoginInfo || LoginInfo->armorInfos.empty())
        return nullptr;
    auto& owned = LoginInfo->armorInfos;
    // With no armour worn the first owned one is taken; a worn id that is not among the owned ones
    // leads to the last.
    auto worn = LoginInfo->wearArmor == 0 ? owned.begin() : owned.find(LoginInfo->wearArmor);
    return worn == owned.end() ? owned.back().second.get() : worn->second.get();
}

void ArmorModule::UpdateAttribute()
{
    HOTFIX(UpdateAttribute);
    // Cleared first, so that a player without armour does not keep the former sums.
    AttrDict = {};
    auto armor = GetWearedArmor();
    if (!armor)
        return;
    auto [star, wear] = ArmorComcmon::GetUpStarAttrs(*armor);
    Config::AttributeMap all = star;
    all += wear;
    auto& lines = Config::ArmorEnhancePropertyConfigLO::ArmorEnhanceTypeDict();
    // LoginInfo cannot be null here, since an armour was found. A line adds just the row of its
    // own level: at level 3 the row for 3 counts, while those for 1 and 2 add nothing.
    for (auto& [type, level] : LoginInfo->enhanceLevel)
        if (auto line = lines.find(type); line != lines.end())
            for (auto row : line->second)
                if (row->level == level)
                    all += row->enhanceProperty;
    AttrDict = std::move(all);
}

bool ArmorModule::HasLevelUpBadge() const
{
    HOTFIX(HasLevelUpBadge);
    return LoginInfo && ArmorComcmon::CanLevelUp(false);
}

bool ArmorModule::HasEnhanceBadge() const
{
    HOTFIX(HasEnhanceBadge);
    auto [rows, costs] = ArmorComcmon::GetEnhanceItems();
    bool isOpen =
        std::ranges::any_of(rows, [this](auto row) { return row->armorLv <= GetLevel(); });
    // Without rows this is true and isOpen is false, so an empty table shows no badge.
    bool isAtTop =
        std::ranges::all_of(rows, [](auto row) { return ArmorComcmon::IsMaxEnhance(*row); });
    // SendEnhance names no single line, and the costs of all listed rows must be affordable
    // together.
    return LoginInfo && isOpen && !isAtTop && CommonModule::Enough(costs, false);
}

bool ArmorModule::HasUpStarBadge() const
{
    HOTFIX(HasUpStarBadge);
    return LoginInfo && std::ranges::any_of(LoginInfo->armorInfos, [](auto& owned) {
               // The row of the present star holds the price of the next one, so the top star has
               // to be ruled out separately.
               auto star = ArmorComcmon::GetStar(*owned.second);
               return star && !ArmorComcmon::IsMaxStar(*owned.second) &&
                      CommonModule::Enough(star->upStartCost, false);
           });
}

} // namespace TQ

DESCRIBE(TQ::ArmorModule);
