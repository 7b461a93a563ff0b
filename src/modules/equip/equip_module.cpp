/*
 * Keeps the player's equipment in step with the server: worn pieces by slot, the bag, the slots'
 * levels and the attributes they add up to. The login data fills the slots and levels, then
 * OnStart asks for the list that fills the bag. The Send methods change nothing until a successful
 * reply, whose handler moves pieces or edits records and then recomputes AttrDict where needed. A
 * piece should be either in allEquips or in WearedEquips, and its wear flag has to agree. Records
 * are shared with the user interface, so edits to them are seen there too.
 */
#include "modules/equip/equip_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "config/records/content/guide.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/equip/equip_common.h"
#include "modules/fashion/fashion_module.h"
#include "modules/icon/item_data.h"
#include "modules/item/item_module.h"
#include "modules/needs.h"
#include "modules/rows.h"

namespace TQ {

using Config::EquipCommon;
using NetProto::EquipVo;

void EquipModule::OnAwake()
{
    HOTFIX(OnAwake);
    // Pieces spent or gained through other features reach the bag by these two handlers.
    hear(*this, NetProto::CostType::EQUIP, &EquipModule::CostEquip);
    hear(*this, NetProto::RewardType::EQUIP, &EquipModule::RewardEquip);
}

void EquipModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::EquipLoginInfo>(data);
    // Data of another kind leaves the present state as it is.
    if (!info)
        return;
    // Goes through every slot, not just those sent, so that a slot now empty loses its old piece.
    for (size_t i = 0; i < PARTS; ++i) {
        auto part = PartType(i);
        auto worn = info->partEquip.find(part);
        bool isWorn = worn != info->partEquip.end() && worn->second;
        WearedEquips[i] = isWorn ? std::make_shared<EquipData>(worn->second) : nullptr;
        WearedLvs[part] = info->partEnhanceLv[part];
    }
    // Has to follow the loop, because the attributes depend on the levels as well as on the
    // pieces.
    UpdateAttribute();
    DecompositionAmount = info->decompositionAmount;
}

void EquipModule::OnStart(const Any& data)
{
    HOTFIX(OnStart, data);
    SendGetAllEquipInfo();
}

void EquipModule::SendGetAllEquipInfo()
{
    HOTFIX(SendGetAllEquipInfo);
    // Worn pieces are left out, as OnServerSync has already put them into their slots.
    send_getAllEquipInfo(onSuccess([self = Ref(this)](auto& all) {
        for (auto& vo : all)
            if (vo && !vo->wear)
                self->AddToBag(std::make_shared<EquipData>(vo));
    }));
}

void EquipModule::SendWearEquip(EquipPtr equip)
{
    HOTFIX(SendWearEquip, equip);
    send_wearEquip(equip->Vo->id, onSuccess([self = Ref(this), equip] {
                       self->RemoveFromBag(equip->Vo->id);
                       auto& worn = self->WearedEquips.at(size_t(equip->GetPartType()));
                       // Puts the new piece into the slot and yields the old one in one step; an
                       // empty slot yields null and nothing goes back to the bag.
                       if (auto old = std::exchange(worn, equip)) {
                           old->Vo->wear = false;
                           self->AddToBag(old);
                       }
                       equip->Vo->wear = true;
                       // Needs the slot already swapped, and comes before the notices so that
                       // listeners read the new sums.
                       self->UpdateAttribute();
                       self->Event.fireEvent(EventID::UpdatePackItem);
                       self->Event.FireEvent(EventID::CheckGA, GAType::EquipWear);
                       needs::showFightGain();
                   }));
}

void EquipModule::SendTakeOffEquip(EquipPtr equip)
{
    HOTFIX(SendTakeOffEquip, equip);
    send_takeOffEquip(equip->Vo->id, onSuccess([self = Ref(this), equip] {
                          self->WearedEquips.at(size_t(equip->GetPartType())) = nullptr;
                          equip->Vo->wear = false;
                          // The gems don't stay with a piece that is taken off, so its slots read
                          // as empty from here on.
                          equip->Vo->gems.clear();
                          self->AddToBag(equip);
                          self->OnGrown();
                      }));
}

void EquipModule::SendLockOrUnlockEquip(EquipPtr equip, Action onDone)
{
    HOTFIX(SendLockOrUnlockEquip, equip, onDone);
    send_lockOrUnlockEquip(equip->Vo->id, onSuccess([self = Ref(this), equip, onDone] {
                               // The reply doesn't tell the new state, so it is taken as the
                               // opposite of what the record holds when the reply arrives.
                               self->SetLock(*equip->Vo, !equip->Vo->equipLock);
                               self->Event.fireEvent(EventID::UpdatePackItem);
                               run(onDone);
                           }));
}

/// The player's own piece may be another record than that of a link in the chat.
void EquipModule::SetLock(EquipVo& equip, bool isLocked)
{
    HOTFIX(SetLock, equip, isLocked);
    equip.equipLock = isLocked;
    // Asks for the worn pieces too, and with false the bag isn't sorted on the way. The list is a
    // copy, but its pointers lead to the real pieces.
    for (auto& own : GetAll(false))
        if (own->Vo->id == equip.id)
            own->Vo->equipLock = isLocked;
}

void EquipModule::SendDecomposition(const std::vector<EquipPtr>& equips, Action onDone)
{
    HOTFIX(SendDecomposition, equips, onDone);
    // The ids are copied out before sending, so the reply removes just what was asked for even if
    // the caller's list has changed by then.
    std::vector<int64_t> ids;
    for (auto& equip : equips)
        ids.push_back(equip->Vo->id);
    send_decomposition(
        ids, onSuccess([self = Ref(this), ids, onDone](const NetProto::EquipDecompositionVo& got) {
            for (int64_t id : ids)
                self->RemoveFromBag(id);
            // The pieces have left the bag by now, so the callback can redraw from it.
            run(onDone);
            self->DecompositionAmount = got.decompositionAmount;
            CommonModule::Notify(got.rewardResults);
        }));
}

void EquipModule::SendSynthesisGem(int32_t gemId, Action onDone)
{
    HOTFIX(SendSynthesisGem, gemId, onDone);
    send_synthesisGem(gemId,
                      onSuccess([self = Ref(this), onDone](const NetProto::CostAndRewardVo& got) {
                          CommonModule::Notify(got.rewards);
                          run(onDone);
                          self->Event.fireEvent(EventID::UpdatePackItem);
                      }));
}

void EquipModule::SendEquipEnhance(PartType part, bool isSuper, Action onDone)
{
    HOTFIX(SendEquipEnhance, part, isSuper, onDone);
    send_equipEnhance(part, isSuper ? 10 : 1,
                      onSuccess([self = Ref(this), onDone](const NetProto::EquipEnhanceVo& got) {
                          // Takes the level from the reply instead of adding 1 or 10 to the old
                          // one, so the server decides how far the slot got.
                          self->WearedLvs[got.partType] = got.currentLevel;
                          // Runs before OnGrown, so the callback sees the new level but not yet
                          // the new AttrDict.
                          run(onDone);
                          needs::toast(Lang::To("升级成功"));
                          self->OnGrown();
                      }));
}

void EquipModule::SendEquipRecast(EquipPtr equip, Action onDone)
{
    HOTFIX(SendEquipRecast, equip, onDone);
    send_equipRecast(equip->Vo->id,
                     onSuccess([self = Ref(this)](const NetProto::EquipRecastVo& got) {
                         if (!got.equipVo)
                             return;
                         // Makes a new object, so anyone still holding the old EquipPtr keeps the
                         // piece as it was before the recast.
                         auto recast = std::make_shared<EquipData>(got.equipVo);
                         // The id decides where the new object goes: over the bag entry that has
                         // it, or else into the slot of its part.
                         auto inBag = std::ranges::find(self->allEquips, recast->Vo->id,
                                                        [](auto& one) { return one->Vo->id; });
                         bool isWorn = inBag == self->allEquips.end(); // or taken off meanwhile
                         auto part = size_t(recast->GetPartType());
                         (isWorn ? self->WearedEquips.at(part) : *inBag) = recast;
                         self->OnGrown("改装成功");
                     }));
}

void EquipModule::SendMosaic(EquipPtr equip, int32_t gemId, int32_t index, Action onDone)
{
    HOTFIX(SendMosaic, equip, gemId, index, onDone);
    send_mosaic(equip->Vo->id, gemId, index,
                onSuccess([self = Ref(this), equip, gemId, index, onDone] {
                    // Replaces any gem already recorded at that index. If the piece is in the bag,
                    // AttrDict stays the same, as only worn pieces count.
                    equip->Vo->gems[index] = gemId;
                    self->OnGrown("配件装配成功", onDone);
                }));
}

void EquipModule::SendDismountGem(EquipPtr equip, int32_t index, Action onDone)
{
    HOTFIX(SendDismountGem, equip, index, onDone);
    send_dismountGem(equip->Vo->id, index,
                     onSuccess([self = Ref(this), equip, onDone](const NetProto::DismountVo& got) {
                         if (got.equipVo)
                             equip->Vo = got.equipVo;
                         self->OnGrown("配件卸下成功", onDone);
                     }));
}

void EquipModule::SendViewEquip(int64_t equipId)
{
    HOTFIX(SendViewEquip, equipId);
    // Takes the whole result instead of using onSuccess, because a reply can succeed and still
    // bring no piece, which gets its own message. Replies with an error code are dropped here.
    send_viewEquip(equipId, [](const NetProto::Result<EquipVo>& reply) {
        if (reply.code != 0)
            return;
        if (!reply.content)
            return needs::toast(Lang::To("无法查到改装备"));
        UI::ItemTipsData tips{std::make_shared<EquipData>(reply.content)};
        needs::showPanel("ItemTipsPanel", {tips}, true);
    });
}

void EquipModule::CostEquip(const NetProto::CostItemResult& cost)
{
    HOTFIX(CostEquip, cost);
    // A cost carries just the id of the piece; an id that isn't in the bag removes nothing.
    RemoveFromBag(cost.contents.number<int64_t>());
    Event.fireEvent(EventID::UpdatePackItem);
}

void EquipModule::RewardEquip(const NetProto::RewardResult& reward)
{
    HOTFIX(RewardEquip, reward);
    auto vo = recordOf<EquipVo>(reward.contents);
    if (!vo)
        return;
    AddToBag(std::make_shared<EquipData>(vo));
    Event.fireEvent(EventID::UpdatePackItem);
}

/// A piece may come twice: by itself and in the list that the start asks for.
void EquipModule::AddToBag(EquipPtr equip)
{
    HOTFIX(AddToBag, equip);
    // Keeps ids unique in the bag: the later record wins and goes to the end. The parameter holds
    // its own reference, so the piece survives even if it was the entry just erased.
    RemoveFromBag(equip->Vo->id);
    allEquips.push_back(std::move(equip));
}

void EquipModule::RemoveFromBag(int64_t id)
{
    HOTFIX(RemoveFromBag, id);
    std::erase_if(allEquips, [id](auto& equip) { return equip->Vo->id == id; });
}

void EquipModule::UpdateAttribute()
{
    HOTFIX(UpdateAttribute);
    // Summed afresh and then swapped in, so bonuses of pieces no longer worn can't linger. Suit
    // and quality bonuses aren't part of the sum.
    Config::AttributeMap all;
    for (auto& equip : WearedEquips) {
        if (!equip)
            continue;
        all += EquipCommon::GetAllAttributes(*equip->Vo);
        // A gem id without a row adds nothing.
        for (auto [index, gem] : equip->Vo->gems)
            if (auto row = Config::GemConfigLO::TryGetValue(gem))
                all += row->property;
    }
    AttrDict = std::move(all);
}

void EquipModule::OnGrown(std::string_view notice, const Action& onDone)
{
    HOTFIX(OnGrown, notice, onDone);
    // Comes first so that the callback, the listeners and the fight gain all find the new
    // attributes. Callers must have changed the slot, record or level before this call.
    UpdateAttribute();
    run(onDone);
    Event.fireEvent(EventID::UpdatePackItem);
    if (!notice.empty())
        needs::toast(Lang::To(notice));
    needs::showFightGain();
}

int32_t EquipModule::GetEnhanceLv(PartType part) const
{
    HOTFIX(GetEnhanceLv, part);
    return valueIn(WearedLvs, part);
}

Ptr<const Config::CostSO> EquipModule::GetEnhanceCost(PartType part) const
{
    HOTFIX(GetEnhanceCost, part);
    // The row of the present level holds the price of the next step: at level 4 the cost is read
    // from row 4.
    auto row = Config::EquipEnhanceConfigLO::TryGetValue(GetEnhanceLv(part));
    return row && !row->cost.empty() ? &row->cost[0] : nullptr;
}

float EquipModule::GetAttrValue(std::string_view name) const
{
    HOTFIX(GetAttrValue, name);
    return valueOf(AttrDict, name);
}

EquipPtr EquipModule::HasEquipOnPart(PartType part) const
{
    HOTFIX(HasEquipOnPart, part);
    // A negative part becomes a huge number in the cast, so it too gives null instead of reading
    // outside the slots.
    return size_t(part) < PARTS ? WearedEquips[size_t(part)] : nullptr;
}

int32_t EquipModule::GetArmSkillId() const
{
    HOTFIX(GetArmSkillId);
    auto weapon = HasEquipOnPart(PartType::ARMS);
    if (!weapon)
        return 0;
    auto& config = *weapon->equipConfigLO;
    auto& fashion = FashionModule::instance;
    // A fashion for this kind of weapon may bring its own skill, which then replaces the weapon's.
    // NONE, also used while there is no fashion module, means the weapon keeps its own.
    int32_t skill = fashion ? fashion->GetFashionSkillId(config.subType) : FashionModule::NONE;
    return skill == FashionModule::NONE ? config.equipSkill : skill;
}

int32_t EquipModule::GetCountInSuit(int32_t suitType) const
{
    HOTFIX(GetCountInSuit, suitType);
    return int32_t(std::ranges::count_if(WearedEquips, [suitType](auto& equip) {
        return equip && equip->equipConfigLO->suitType == suitType;
    }));
}

std::vector<EquipPtr> EquipModule::GetAll(bool excludeWeared)
{
    HOTFIX(GetAll, excludeWeared);
    if (excludeWeared) {
        // Sorts the bag itself and not just the result, so the new order also shows in later calls
        // that read allEquips. Equal pieces keep their order.
        std::ranges::stable_sort(allEquips, {}, [](auto& equip) {
            auto& config = *equip->equipConfigLO;
            // Negated so that higher values come first, in 64 bits so that no value overflows.
            // Grade 4 with quality 3 gives (-4, -3) and precedes (-4, -2); ties go by part,
            // ascending.
            return std::tuple(-int64_t{EquipCommon::GetGrade(config)},
                              -int64_t{EquipCommon::GetQuality(config)}, config.part);
        });
        return allEquips;
    }
    auto all = allEquips;
    std::ranges::copy_if(WearedEquips, std::back_inserter(all),
                         [](auto& equip) { return !!equip; });
    return all;
}

std::vector<EquipPtr> EquipModule::GetResloveEquips() const
{
    HOTFIX(GetResloveEquips);
    auto all = allEquips;
    // Filters a copy of the bag, so worn pieces aren't offered and the bag keeps its locked ones.
    std::erase_if(all, [](auto& equip) { return equip->IsLocked(); });
    return all;
}

int32_t EquipModule::GetEquipAmount(int32_t baseId) const
{
    HOTFIX(GetEquipAmount, baseId);
    return int32_t(
        std::ranges::count_if(allEquips, [&](auto& equip) { return equip->code == baseId; }));
}

static constexpr int32_t GEMS_FOR_ONE = 3;

bool EquipModule::HasGemCanSynthesis() const
{
    HOTFIX(HasGemCanSynthesis);
    std::unordered_map<int32_t, int32_t> entries;
    // Stops at the first gem id to reach its third entry. For the codes 7, 8, 7, 7 the counts run
    // 1, 1, 2, 3 and the last one ends the search.
    return std::ranges::any_of(ItemModule::instance->GetAllGems(false),
                               [&](auto& gem) { return ++entries[gem->code] == GEMS_FOR_ONE; });
}

bool EquipModule::CanSynthesis(int32_t gemId) const
{
    HOTFIX(CanSynthesis, gemId);
    auto& bag = ItemModule::instance->itemVos;
    // Counts entries of the bag with this id, not any amount that an entry may hold.
    return std::ranges::count(bag, gemId, &NetProto::ItemVo::baseId) >= GEMS_FOR_ONE;
}

EquipModule::QualityStages EquipModule::GetQualityAttrs() const
{
    HOTFIX(GetQualityAttrs);
    // Start values above what pieces are expected to have, so the first worn piece sets both.
    // Empty slots are passed over and don't lower them.
    int32_t level = 99999, quality = 99999;
    for (auto& equip : WearedEquips) {
        if (!equip)
            continue;
        // The two minimums are independent: pieces of level 30 with quality 4 and level 40 with
        // quality 2 give level 30 and quality 2. The present stage is then the row for 30 and 2,
        // and the next the row for 30 and 3.
        level = std::min(level, equip->equipConfigLO->equipLv);
        quality = std::min(quality, EquipCommon::GetQuality(*equip->equipConfigLO));
    }
    QualityStages stages;
    for (auto& [id, row] : QualityRow::GetAll()) {
        if (row->equipLv == level && row->quality == quality)
            stages.current = row;
        else if (row->equipLv == level && row->quality == quality + 1)
            stages.next = row;
    }
    return stages;
}

} // namespace TQ

DESCRIBE(TQ::EquipModule);
