/*
 * Checks the mapping between the server's codes and the client's enums, and the packing of two
 * numbers into one. Every listed enum value is sent to its code and back, so a new entry without a
 * counterpart fails here.
 */
#include "engine/reflection/enum.h"
#include "foundation/values/netenums.h"

#include <gtest/gtest.h>

using namespace TQ::NetProto;

TEST(NetEnums, ConvertTheCodesOfTheServer)
{
    EXPECT_EQ(CodeToEnum::ToCostType(4), CostType::PET);
    EXPECT_EQ(CodeToEnum::ToRewardType(13), RewardType::ARMOR);
    for (auto& [name, value] : enumEntries<CostType>())
        EXPECT_EQ(int64_t(CodeToEnum::ToCostType(int32_t(CodeToEnum::ToRCV(CostType(value))))),
                  value)
            << name;
    for (auto& [name, value] : enumEntries<RewardType>())
        EXPECT_EQ(int64_t(CodeToEnum::ToRewardType(int32_t(CodeToEnum::ToRCV(RewardType(value))))),
                  value)
            << name;
    for (int32_t code : {1, 5, 6, 8, 11, -1})
        EXPECT_THROW(CodeToEnum::ToCostType(code), std::runtime_error) << code;
    for (int32_t code : {5, 8, 14})
        EXPECT_THROW(CodeToEnum::ToRewardType(code), std::runtime_error) << code;
    // EXPECT_THROW would check the type alone; the message matters here too.
    try {
        CodeToEnum::ToRCV(CostType(99));
        ADD_FAILURE() << "no counterpart, but no error";
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "99 not to RCVEnum!");
    }
}

TEST(NetEnums, CombineModuleAndCommand)
{
    // The module fills the upper 16 bits and the command the lower 16. A negative command is cut
    // to FFFF, so its sign does not spill into the module.
    EXPECT_EQ(TQ::Combine(1, 2), 0x00010002);
    EXPECT_EQ(TQ::Combine(-1, -2), -2);
    EXPECT_EQ(TQ::Combine(3, -1), 0x0003FFFF);
}
