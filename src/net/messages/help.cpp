/*
 * Keeps one map from short names to message types and answers lookups from it. The first use
 * builds the map from the built-in enumerations and records; hot-fix records are merged in later,
 * and both lookups then see them.
 */
#include "net/messages/help.h"

#include "foundation/log/log.h"
#include "foundation/values/netenums.h"
#include "net/messages/proto_types.h"
#include "net/messages/result.h"

namespace TQ::NetProto {

namespace {

void addEnumerations(ProtoTypes& types)
{
    addProtoTypes<AccountState, DeviceType, IncomeRate, ActivityState, ActivityType, ChannelType,
                  MsgType, RCVEnum, Key, CostType, PlusType, CurrencyType, EmailState, PartType,
                  FashionType, FightType, Property, TalentType, PetPosition, Quality, Sex,
                  RankingType, AdditionType, RewardType, SkillType, SkillWearPosition, RefreshType,
                  TaskState, TaskType, TeamTargetType, BaseType, SystemOpenKey>(types);
}

// Accepts only types directly in the namespace: "Hot.NetProto.EquipVo" has 20 characters, 13 for
// the prefix and 7 for the short name. A deeper namespace makes the sum fail.
bool isHot(const Type& type)
{
    constexpr std::string_view space = "Hot.NetProto.";
    return type.name.size() == space.size() + type.shortName().size() &&
           type.name.starts_with(space);
}

} // namespace

OrderedMap<std::string, Any> Help::send_data;

ProtoTypes& Help::types()
{
    static ProtoTypes types = Init();
    return types;
}

/// One takes the place of ours only where the assembly says so. What a schema knows already stays
/// as it is for the whole run.
void Help::AddHotRecords(const HotRecords& hot)
{
    HOTFIX_STATIC(AddHotRecords, hot);
    for (size_t i = 0; i < hot.replaces.size(); ++i) {
        // Pointers in both lists must not be null.
        const Type& type = *hot.replaces[i];
        if (!isHot(type))
            Log::Error("ProtoType.Replaces[{0}] is {1} not in Hot.NetProto NameSpace!", i,
                       type.name);
        else if (auto& known = types()[std::string(type.shortName())];
                 !known.type || !isHot(*known.type))
            known = {&type};
    }
    for (const Type* type : hot.all)
        if (isHot(*type))
            types().emplace(std::string(type->shortName()), ProtoType{type});
}

// Runs while the static in types() is being initialised, so nothing called here may use types() or
// Get.
ProtoTypes Help::Init()
{
    HOTFIX_STATIC(Init);
    ProtoTypes types;
    addEnumerations(types);
    addProtoTypes<Result<>, ResultStr, ResultArray<Any>>(types);
    addPeopleRecords(types);
    addGrowthRecords(types);
    addGoodsRecords(types);
    return types;
}

const ProtoType* Help::Get(std::string_view typeName)
{
    HOTFIX_STATIC(Get, typeName);
    auto at = Types().find(typeName);
    return at == Types().end() ? nullptr : &at->second;
}

const ProtoType* Help::GetByDef(std::string_view typeName)
{
    HOTFIX_STATIC(GetByDef, typeName);
    // Without a point, rfind gives npos, and adding 1 wraps to 0, which keeps the whole name.
    return Get(typeName.substr(typeName.rfind('.') + 1));
}

} // namespace TQ::NetProto
