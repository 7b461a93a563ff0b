/*
 * Turns a RewardData into bytes and back. Writer puts mid, level and the number of rewards in
 * front of the entries, and Reader takes them in the same order. Nothing in the bytes names a
 * field, so a change to one side needs the same change on the other.
 */
#include "battle/reward_data.h"

#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"

using namespace BinaryWRExtensions;
using TQ::NetProto::Reward;

namespace TQ {

static void WriteReward(BinaryWriter& writer, const Reward& reward)
{
    Write7BitEncodedInt(writer, int32_t(reward.type));
    Write7BitEncodedInt(writer, reward.code);
    Write7BitEncodedInt(writer, reward.amount);
    WriteString(writer, reward.content);
    // Written in the width of the field itself and read back as four bytes, unlike its packed
    // neighbours, so the type of postId must stay a 32-bit integer.
    writer.write(reward.postId);
    Write7BitEncodedInt(writer, reward.additionAmount);
}

static Reward ReaderReward(BinaryReader& reader)
{
    Reward reward;
    reward.type = NetProto::RewardType(Read7BitEncodedInt(reader));
    reward.code = Read7BitEncodedInt(reader);
    reward.amount = Read7BitEncodedInt(reader);
    reward.content = ReadString(reader);
    reward.postId = reader.read<int32_t>();
    reward.additionAmount = Read7BitEncodedInt(reader);
    return reward;
}

void RewardData::Writer(BinaryWriter& writer) const
{
    HOTFIX(Writer, writer);
    Write7BitEncodedInt(writer, mid);
    Write7BitEncodedInt(writer, level);
    Write7BitEncodedInt(writer, int32_t(rewards.size()));
    for (auto& reward : rewards)
        WriteReward(writer, reward);
}

RewardData RewardData::Reader(BinaryReader& reader)
{
    HOTFIX_STATIC(Reader, reader);
    RewardData data;
    data.mid = Read7BitEncodedInt(reader);
    data.level = Read7BitEncodedInt(reader);
    // A count of 0 or less leaves the list empty.
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left)
        data.rewards.push_back(ReaderReward(reader));
    return data;
}

} // namespace TQ
