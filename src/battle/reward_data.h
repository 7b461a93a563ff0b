#pragma once
#include "foundation/values/netreward.h"

class BinaryReader;
class BinaryWriter;

namespace TQ {

/// What one monster or box gave.
struct RewardData {
    int32_t mid = 0;   // of the monster table
    int32_t level = 0; // the map or level where it was earned
    std::vector<NetProto::Reward> rewards;
    REFLECT(RewardData, mid, level, rewards)

    void Writer(BinaryWriter& writer) const;
    static RewardData Reader(BinaryReader& reader);
};

} // namespace TQ
