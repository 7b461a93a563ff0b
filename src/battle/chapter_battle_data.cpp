/*
 * Holds what a chapter battle must remember between rooms and writes it to a save or reads it
 * back. OnWriter and OnReader must keep the same fields in the same order, since nothing in the
 * stream names them. FixRatio works apart from that: it derives a strength factor from the present
 * map and keeps it until the map changes.
 */
#include "battle/chapter_battle_data.h"

#include "battle/chapter_battle.h"
#include "battle/scene/scene_logic_config.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"

using namespace BinaryWRExtensions;
using Config::DungeonMapConfigLO;

namespace TQ {

Shared<BattleBase> ChapterBattleData::Create()
{
    HOTFIX(Create);
    return std::make_shared<ChapterBattle>(
        std::static_pointer_cast<ChapterBattleData>(shared_from_this()));
}

void ChapterBattleData::Init(Ptr<const DungeonMapConfigLO::Chapter> chapter,
                             const CustomRandom2& rewards)
{
    HOTFIX(Init, chapter, rewards);
    Chapter = chapter;
    InitRandom(rewards);
}

bool ChapterBattleData::isCanSave() const
{
    HOTFIX(isCanSave);
    return true;
}

float ChapterBattleData::FixRatio() const
{
    HOTFIX(FixRatio);
    // The exchange stores the present map and compares the former one with it, so the ratio is
    // computed once per map. A change in the player's power counts from the next map on.
    if (std::exchange(ratioMap, mapConfig) != mapConfig) // every actor asks in every frame
        ratio = computeRatio();
    return ratio;
}

/// The chapter's power against the player's. The newbie chapter is the same for everybody.
float ChapterBattleData::computeRatio() const
{
    auto row = mapConfig && mapConfig->chapterId != 0
                   ? Config::DungeonChapterConfigLO::TryGetValue(mapConfig->chapterId)
                   : nullptr;
    auto player = needs::player();
    if (!row || !player)
        return 1;
    float power = float(row->controlFight) / float(player->fight);
    // The root softens the difference and the clamp bounds it: 12100 against 10000 gives 1.21 and
    // a ratio of 1.1, while four times the power gives 2, cut to 1.2. A power of zero or below
    // gives the lower bound.
    return power > 0 ? std::clamp(std::sqrt(power), 0.9f, 1.2f) : 0.9f;
}

void ChapterBattleData::OnWriter(BinaryWriter& writer) const
{
    HOTFIX(OnWriter, writer);
    writer.write(random.Seed);
    Write7BitEncodedInt(writer, Chapter ? Chapter->id : 0);
    Write7BitEncodedInt(writer, mapConfig ? mapConfig->id : 0);
    Write7BitEncodedInt(writer, int32_t(logics.size()));
    for (auto& room : logics)
        WriteString(writer, room);
    Write7BitEncodedInt(writer, sceneExpValue);
}

void ChapterBattleData::OnReader(BinaryReader& reader)
{
    HOTFIX(OnReader, reader);
    InitRandom(CustomRandom2(0));
    // The saved state replaces the 0 from the line above, so the draws go on where they stopped.
    random.Seed = reader.read<int64_t>();
    // It must still be read, or the map's id after it would be taken from the wrong place.
    Read7BitEncodedInt(reader); // the chapter's id: the map knows it
    int32_t map = Read7BitEncodedInt(reader);
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left)
        logics.emplace_back(ReadString(reader));
    sceneExpValue = Read7BitEncodedInt(reader);
    // An unknown id gives null here and is refused below, before Chapter is taken from the map.
    mapConfig = DungeonMapConfigLO::TryGetValue(map);
    // Content may have changed since then, and a battle without its room would end at once.
    if (!mapConfig || !mapConfig->chapter || !SceneLogicConfig::Has(logicFileName))
        throw FormatError(
            filled("there is no map {0} with a room {1} to go on in", map, logicFileName));
    Chapter = mapConfig->chapter;
}

} // namespace TQ
