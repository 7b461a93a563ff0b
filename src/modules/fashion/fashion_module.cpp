/*
 * Keeps the fashions that the player owns and wears, asks the server to change them, and derives
 * looks, a weapon skill and attributes from them. The shared state is fashionLoginInfo:
 * OnServerSync replaces it whole, FASHION rewards write its wardrobe, and successful replies to
 * wear and take-off requests write its wear map. Those replies then pass through OnChanged, which
 * runs the caller's action and tells the listeners. The const questions combine this state with
 * the config tables at the moment they are asked, so nothing derived from the wardrobe has to be
 * refreshed after a change.
 */
#include "modules/fashion/fashion_module.h"

#include "config/records/content/condition.h"
#include "config/records/content/guide.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/equip/equip_module.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/store/store_module.h"

namespace TQ {

using Config::AttributeMap;
using Config::EquipConfigLO;
using Config::FashionConfigLO;
using NetProto::FashionType;
using NetProto::PartType;
using NetProto::Sex;

void FashionFacade::send_wearAndTakeOff(int32_t fashionId, OnCode onReply)
{
    HOTFIX(send_wearAndTakeOff, fashionId, onReply);
    Send(WEAR_AND_TAKEOFF, Params{{"fashionId", fashionId}}, std::move(onReply));
}

void FashionFacade::send_takeoff(FashionType fashionType, OnCode onReply)
{
    HOTFIX(send_takeoff, fashionType, onReply);
    Send(TAKEOFF, Params{{"fashionType", fashionType}}, std::move(onReply));
}

void FashionModule::OnAwake()
{
    HOTFIX(OnAwake);
    // A reward sets the entry to its amount and does not add to it: code 7 with amount 1, received
    // twice, leaves wardrobe[7] at 1. The entry is written before the event, so a view that
    // redraws on it already finds the fashion owned.
    Event.Subscribe(NetProto::RewardType::FASHION,
                    [self = Ref(this)](const NetProto::RewardResult& reward) {
                        self->fashionLoginInfo.wardrobe[reward.code] = reward.amount;
                        self->Event.fireEvent(EventID::OnRefreshFashionView);
                        needs::showFightGain();
                    });
}

void FashionModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::FashionLoginInfo>(data);
    // Data without a readable record empties the wardrobe and the wear map, so nothing of an
    // earlier state survives a sync.
    fashionLoginInfo = info ? *info : NetProto::FashionLoginInfo();
}

void FashionModule::SendWearAndTakeOff(int32_t fashionId, Action onDone)
{
    HOTFIX(SendWearAndTakeOff, fashionId, onDone);
    // The row is needed for its type, the key under which the reply is stored. With an unknown id
    // nothing is sent and onDone does not run.
    auto row = FashionConfigLO::Get(fashionId);
    if (!row)
        return;
    send_wearAndTakeOff(
        fashionId, onSuccess([self = Ref(this), type = row->type, fashionId, onDone] {
            // The wear map changes on success alone, so a refused request leaves the hero as it
            // was.
            self->fashionLoginInfo.wear[type] = fashionId;
            (type == FashionType::CLOTHES ? self->clothsId : self->armsId) = fashionId;
            self->OnChanged(onDone);
            self->Event.FireEvent(EventID::CheckGA, GAType::ActiveFashion);
            needs::showFightGain();
        }));
}

void FashionModule::SendTakeoff(FashionType type, Action onDone)
{
    HOTFIX(SendTakeoff, type, onDone);
    send_takeoff(type, onSuccess([self = Ref(this), type, onDone] {
                     // Erasing the key makes GetWorn answer NONE for this type, and the try-on id
                     // is set to the same value so that both agree.
                     self->fashionLoginInfo.wear.erase(type);
                     (type == FashionType::CLOTHES ? self->clothsId : self->armsId) = NONE;
                     self->OnChanged(onDone);
                     needs::showFightGain();
                 }));
}

void FashionModule::SendBuy(int32_t goodsId, Action onDone)
{
    HOTFIX(SendBuy, goodsId, onDone);
    // One piece is bought. The wardrobe is not written here: that happens in the FASHION
    // subscription of OnAwake or in OnServerSync. Notify gets the rewards first, so what it sets
    // off comes before onDone and the refresh events.
    StoreModule::instance->send_buy(
        goodsId, 1, onSuccess([self = Ref(this), onDone](const NetProto::StoreBuyVo& bought) {
            CommonModule::Notify(bought.rewardResults);
            self->OnChanged(onDone);
            needs::showFightGain();
        }));
}

void FashionModule::OnChanged(const Action& onDone)
{
    HOTFIX(OnChanged, onDone);
    // The caller's action runs before the events, so listeners see whatever it has changed.
    run(onDone);
    Event.fireEvent(EventID::OnRefreshFashion);
    Event.fireEvent(EventID::UpdatePackItem);
}

// The wardrobe

static int32_t wornOf(const FashionModule::Worn& worn, FashionType type)
{
    auto found = worn.find(type);
    // A stored id of 0 or less counts as nothing worn, just like a missing key: {CLOTHES: 0} gives
    // -1. Callers therefore have one value to test for.
    return found == worn.end() || found->second <= 0 ? FashionModule::NONE : found->second;
}

bool FashionModule::HasActiveFashion(int32_t fashionId) const
{
    HOTFIX(HasActiveFashion, fashionId);
    return fashionLoginInfo.wardrobe.contains(fashionId);
}

bool FashionModule::CanActiveFashion(int32_t fashionId) const
{
    HOTFIX(CanActiveFashion, fashionId);
    return true;
}

bool FashionModule::HasWearFashion(int32_t fashionId) const
{
    HOTFIX(HasWearFashion, fashionId);
    // Searches the worn ids rather than the types, so the caller need not know which type the
    // fashion has.
    return std::ranges::any_of(fashionLoginInfo.wear,
                               [&](auto& worn) { return worn.second == fashionId; });
}

int32_t FashionModule::GetWorn(FashionType type) const
{
    HOTFIX(GetWorn, type);
    return wornOf(fashionLoginInfo.wear, type);
}

int32_t FashionModule::GetFashionSkillId(int32_t subType) const
{
    HOTFIX(GetFashionSkillId, subType);
    auto row = FashionConfigLO::TryGetValue(GetWorn(FashionType::ARMS));
    // Three things must hold: a look is worn, it is made for this kind of weapon, and its row
    // names a skill. A look with fashionGetType 2 asked about subType 3 gives NONE, even if its
    // equipSkill is set.
    return row && row->fashionGetType == subType && row->equipSkill > 0 ? row->equipSkill : NONE;
}

const OrderedMap<int32_t, FashionModule::Rows>& FashionModule::FashionConfigDic() const
{
    HOTFIX(FashionConfigDic);
    // The map is a mutable member, so it can be filled from this const method. Callers get a
    // reference to it, not a copy of the groups.
    return grouped(fashionConfigDic, &FashionConfigLO::fashionGetType);
}

std::vector<FashionItemData> FashionModule::GetFashionDataList(int32_t category) const
{
    HOTFIX(GetFashionDataList, category);
    std::vector<FashionItemData> all;
    for (auto row : valueIn(FashionConfigDic(), category))
        all.push_back(
            {row, CanActiveFashion(row->id), HasActiveFashion(row->id), row->id == selectId});
    // The pairs compare ownership first and quality second, and std::greater puts the larger pair
    // in front. Owned 2, unowned 9 and owned 5 come out as owned 5, owned 2, unowned 9. The stable
    // sort keeps the config order among equals, so the list doesn't jump between two openings.
    std::ranges::stable_sort(all, std::greater(), [](auto& one) {
        return std::pair(one.HasActive, one.FashionConfigLO->quality);
    });
    return all;
}

// What players look like

static HeroLook lookOf(int32_t clothesId, int32_t armsId, Sex sex, Ptr<const EquipConfigLO> weapon)
{
    // Ids of 0 or less, NONE among them, mean nothing is worn and are not looked up.
    auto clothes = clothesId > 0 ? FashionConfigLO::TryGetValue(clothesId) : nullptr;
    auto arms = armsId > 0 ? FashionConfigLO::TryGetValue(armsId) : nullptr;
    auto role = Config::RoleConfigLO::TryGetValue(sex);

    // HeroLook starts with skin 1, which would pass for a real skin in the test below. NONE makes
    // the fallback work when there are no clothes.
    HeroLook look{.skinId = FashionModule::NONE};
    if (clothes)
        look.skinId = sex == Sex::MALE ? clothes->modelMaleId : clothes->modelFemaleId;
    // This also catches clothes whose model id for this sex is 0 or less. The role's row comes
    // first, then PlayerModule's skin for the sex.
    if (look.skinId <= 0)
        look.skinId = role ? role->skinId : PlayerModule::GetRoleSkinID(sex);

    // Empty slots in a parts list are skipped, so look.parts holds real parts only.
    auto hold = [&](auto& parts) {
        for (auto& part : parts)
            if (part)
                look.parts.push_back(*part);
    };
    // The first case that applies decides alone, and parts of two sources are not mixed: the
    // look's weapon, then the real weapon, then what the role holds by default. A look without
    // weapon parts falls through to the real weapon.
    if (arms && !arms->weaponParts.empty())
        hold(arms->weaponParts);
    else if (weapon && weapon->part == PartType::ARMS)
        hold(weapon->models);
    else if (role)
        hold(role->parts);
    return look;
}

static Ptr<const EquipConfigLO> wornWeapon()
{
    auto weapon = EquipModule::instance->HasEquipOnPart(PartType::ARMS);
    return weapon ? weapon->equipConfigLO : nullptr;
}

HeroLook FashionModule::GetRoleModelInfo() const
{
    HOTFIX(GetRoleModelInfo);
    auto arms = FashionConfigLO::TryGetValue(GetWorn(FashionType::ARMS));
    auto weapon = wornWeapon();
    // A look with fashionGetType 3 over a weapon of subType 2 is passed on as NONE, so lookOf
    // shows the weapon's own models. Without a weapon nothing fits either, and the role's parts
    // are used.
    bool fits = arms && weapon && weapon->subType == arms->fashionGetType;
    return GetRoleModelInfo(GetWorn(FashionType::CLOTHES), fits ? arms->id : NONE);
}

HeroLook FashionModule::GetRoleModelInfo(int32_t clothes, int32_t arms) const
{
    HOTFIX(GetRoleModelInfo, clothes, arms);
    // The fit between look and weapon is not compared here, so a look can be tried on over a
    // weapon of another kind.
    return lookOf(clothes, arms, PlayerModule::instance->GetSex(), wornWeapon());
}

HeroLook FashionModule::GetRoleModelInfo(const Worn& worn, Sex sex, int32_t weapon) const
{
    HOTFIX(GetRoleModelInfo, worn, sex, weapon);
    // The raw map goes through wornOf, so missing or non-positive entries become NONE as they do
    // for the own hero.
    return lookOf(wornOf(worn, FashionType::CLOTHES), wornOf(worn, FashionType::ARMS), sex,
                  EquipConfigLO::TryGetValue(weapon));
}

// Attributes

bool FashionModule::IsOpen() const
{
    HOTFIX(IsOpen);
    auto condition = Config::ConditionSettingLO::TryGetValue("FASHION");
    // Without a condition row the feature is open from the start. With onlyPlayerLevel 20, level
    // 19 is closed and level 20 is open.
    return !condition || PlayerModule::instance->GetLevel() >= condition->onlyPlayerLevel;
}

AttributeMap FashionModule::FashionPropertyMergeAttributesDic() const
{
    HOTFIX(FashionPropertyMergeAttributesDic);
    AttributeMap all;
    // A row counts once whatever its amount: an entry with amount 3 adds its attributes a single
    // time. Ids without a config row add nothing.
    for (auto [id, amount] : fashionLoginInfo.wardrobe)
        if (auto row = FashionConfigLO::TryGetValue(id))
            all += row->propertyStr;
    return all;
}

AttributeMap FashionModule::FashionTalentPropertyMergeAttributesDic() const
{
    HOTFIX(FashionTalentPropertyMergeAttributesDic);
    AttributeMap all;
    for (auto [type, id] : fashionLoginInfo.wear)
        if (auto row = FashionConfigLO::TryGetValue(id); row && row->talentBuffId > 0)
            all += row->talentPropertyStr;
    return all;
}

float FashionModule::GetAttrValue(std::string_view name) const
{
    HOTFIX(GetAttrValue, name);
    // The level is tested here and not in the merging method, whose sums exist below that level
    // too. The sum is rebuilt on each call, so it follows the wardrobe without a cache to clear.
    return IsOpen() ? valueOf(FashionPropertyMergeAttributesDic(), name) : 0;
}

float FashionModule::GetTalntAttrValue(std::string_view name) const
{
    HOTFIX(GetTalntAttrValue, name);
    return IsOpen() ? valueOf(FashionTalentPropertyMergeAttributesDic(), name) : 0;
}

} // namespace TQ

DESCRIBE(TQ::FashionModule);
