#pragma once
#include "engine/reflection/enum.h"

#include <cstdint>
#include <string>

namespace TQ::Module {

/// The features by their ids on the wire, named after their classes.
enum class All : int32_t {
    GmModule = -999,
    SystemModule = 0,
    CurrencyModule = 1,
    PlayerModule = 11,
    AccountModule,
    FightModule,
    TaskModule,
    VitalityModule = 16,
    ItemModule = 19,
    FriendModule,
    EquipModule,
    DungeonModule,
    ChatModule,
    EmailModule,
    StoreModule,
    TeamModule,
    SectModule,
    PartnerModule,
    SkillModule,
    TrainModule,
    FashionModule,
    BoxModule,
    SignModule,
    BarrackModule,
    RankingModule,
    PetModule,
    TravelModule,
    WelfareCardModule,
    GiftModule = 40,
    FirstChargeModule,
    ActivityModule,
    AdventureModule,
    CrusadeModule,
    StoreScoreModule,
    GoogleAchievementModule,
    OrderModule,
    ArmorModule,
    CountModule = 50
};

namespace Help {

/// "EquipModule(21)", for the log.
std::string GetName(int32_t id);

} // namespace Help
} // namespace TQ::Module

template <>
inline constexpr EnumRange enumRange<TQ::Module::All>{-999, 50};
