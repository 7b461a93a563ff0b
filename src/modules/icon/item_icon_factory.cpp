/*
 * Turns a kind, a code and an amount into the icon data class that shows them. The overloads for
 * costs and rewards translate their own type with CodeToEnum::ToRCV and end in the first Create,
 * whose switch is the single place where a kind is tied to a class. Of these overloads only the
 * one for a RewardResult passes contents along, and only equipment reads them.
 */
#include "modules/icon/item_icon_factory.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "modules/armor/armor_data.h"
#include "modules/barrack/barrack_data.h"
#include "modules/equip/equip_data.h"
#include "modules/icon/exp_data.h"
#include "modules/icon/fashion_data.h"
#include "modules/icon/item_data.h"
#include "modules/icon/pet_data.h"
#include "modules/reply.h"
#include "modules/vitality/vitality_data.h"
#include "modules/wallet/currency_data.h"

namespace TQ {

using NetProto::CodeToEnum;
using NetProto::RCVEnum;

// With an EquipVo in the contents the icon shows that very piece; without one, as for a price or a
// configured reward, it falls back to code and amount.
static IconDataPtr equipData(int32_t code, int64_t amount, const Any& contents)
{
    if (auto vo = recordOf<NetProto::EquipVo>(contents))
        return std::make_shared<EquipData>(vo);
    return std::make_shared<EquipData>(code, amount);
}

IconDataPtr ItemIconFactory::Create(RCVEnum type, int32_t code, int64_t amount, const Any& contents)
{
    HOTFIX_STATIC(Create, type, code, amount, contents);
    switch (type) {
    case RCVEnum::CURRENCY:
        return std::make_shared<CurrencyData>(code, amount);
    case RCVEnum::EXP:
        return std::make_shared<ExpData>(code, amount);
    case RCVEnum::ITEM:
        return std::make_shared<ItemData>(code, amount);
    case RCVEnum::EQUIP:
        return equipData(code, amount, contents);
    case RCVEnum::PET:
        return std::make_shared<PetData>(code, amount);
    case RCVEnum::EMPTY:
        // An empty slot has no class of its own; the base, given the type, stands for it.
        return std::make_shared<IconDataBase>(type, code, amount);
    case RCVEnum::VITALITY:
        // Vitality is made from its amount alone, so the code is dropped.
        return std::make_shared<VitalityData>(amount);
    case RCVEnum::FASHION:
        return std::make_shared<FashionData>(code, amount);
    case RCVEnum::BARRACK_CARD:
        return std::make_shared<BarrackData>(code, amount);
    case RCVEnum::ARMOR:
        return std::make_shared<ArmorData>(code, amount);
    default:
        // Callers get null here and must test for it before they use the result.
        Log::Error("ItemIconData Create错误，RCVEnum:{0},code:{1},amount:{2}", type, code, amount);
        return nullptr;
    }
}

IconDataPtr ItemIconFactory::Create(const Config::CostSO& cost)
{
    HOTFIX_STATIC(Create, cost);
    return Create(CodeToEnum::ToRCV(cost.type), cost.code, cost.amount);
}

IconDataPtr ItemIconFactory::Create(const Config::RewardSO& reward)
{
    HOTFIX_STATIC(Create, reward);
    return Create(CodeToEnum::ToRCV(reward.type), reward.code, reward.amount);
}

IconDataPtr ItemIconFactory::Create(const NetProto::CostItemResult& cost)
{
    HOTFIX_STATIC(Create, cost);
    return Create(CodeToEnum::ToRCV(cost.type), cost.code, cost.amount);
}

IconDataPtr ItemIconFactory::Create(const NetProto::RewardResult& reward)
{
    HOTFIX_STATIC(Create, reward);
    return Create(CodeToEnum::ToRCV(reward.type), reward.code, reward.amount, reward.contents);
}

} // namespace TQ
