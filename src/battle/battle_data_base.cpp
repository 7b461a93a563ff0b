/*
 * Keeps the progress of a battle in a file and brings it back. Save writes the common fields and
 * then the kind's own part through OnWriter; the private Reader takes them back in exactly that
 * order, so the two must change together. ReaderCache asks the registered kinds in turn for a
 * blank object and lets each try its own file. During a room, rewards gather in rewardings, and
 * OnBattleEnd moves them to monsterRewards, the only one of the two lists that reaches the file.
 */
#include "battle/battle_data_base.h"

#include "app/hot/script_listeners.h"
#include "battle/actors/local_player.h"
#include "battle/chapter_battle_data.h"
#include "battle/single_logic_battle.h"
#include "battle/skills/att_set.h"
#include "config/needs.h"
#include "engine/files/files.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/events/game_events.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

using namespace BinaryWRExtensions;

namespace TQ {

bool BattleDataBase::isCanSave() const
{
    HOTFIX(isCanSave);
    return false;
}

std::vector<RewardData> BattleDataBase::GetTotalRewards() const
{
    HOTFIX(GetTotalRewards);
    return monsterRewards;
}

float BattleDataBase::FixRatio() const
{
    HOTFIX(FixRatio);
    return 1;
}

std::string BattleDataBase::GetFileSuffix() const
{
    HOTFIX(GetFileSuffix);
    return std::string(shortName(dynamicTypeName(*this)));
}

std::string BattleDataBase::temp_file() const
{
    HOTFIX(temp_file);
    auto player = needs::player();
    // Suffix and player id keep kinds and players apart: suffix "X" and id 42 give "X_42_bd.bytes"
    // after the base path. Without a player the id is 0.
    return filled("{0}{1}_{2}_bd.bytes", ResourcesPath::LocalBasePath(), GetFileSuffix(),
                  player ? player->longId : 0);
}

void BattleDataBase::Save() const
{
    HOTFIX(Save);
    if (!isCanSave())
        return;
    // The bytes are gathered in memory first, so if Writer or a kind's OnWriter throws,
    // files::write is not reached and the earlier file stays as it was.
    Log::Guard([this] {
        BinaryWriter writer;
        Writer(writer);
        files::write(temp_file(), writer.bytes);
    });
}

bool BattleDataBase::Reader()
{
    HOTFIX(Reader);
    if (!isCanSave())
        return false;
    auto bytes = files::read(temp_file());
    if (!bytes)
        return false;
    BinaryReader reader(*bytes);
    // A throw from any field makes the guard return false, and the file is deleted so that the
    // next start does not stumble over it again. This object may be half filled by then and must
    // not be used.
    if (Log::Guard([&] { Reader(reader); }))
        return true;
    DeleteTemp();
    return false;
}

void BattleDataBase::DeleteTemp() const
{
    HOTFIX(DeleteTemp);
    Log::Guard([this] { files::remove(temp_file()); });
}

void BattleDataBase::Writer(BinaryWriter& writer) const
{
    HOTFIX(Writer, writer);
    writer.write(fightId);
    Write7BitEncodedInt(writer, int32_t(fightType));
    Write7BitEncodedInt(writer, int32_t(monsterRewards.size()));
    for (auto& reward : monsterRewards)
        reward.Writer(writer);
    WriteString(writer, logicFileName);
    Write7BitEncodedInt(writer, int32_t(buffers.size()));
    for (int32_t buff : buffers)
        Write7BitEncodedInt(writer, buff);
    // A living hero with 0.4 health is saved with 1, so it does not come back dead; 0 stays 0.
    Write7BitEncodedInt(writer, saturate<int32_t>(wholeHp(currentHp)));
    Write7BitEncodedInt(writer, saturate<int32_t>(currentMp));
    Write7BitEncodedInt(writer, int32_t(skillCdDic.size()));
    for (auto& [skill, left] : skillCdDic) {
        Write7BitEncodedInt(writer, skill);
        // Stored as a whole number, so fractions of a second do not survive the file.
        Write7BitEncodedInt(writer, saturate<int32_t>(left));
    }
    OnWriter(writer);
}

void BattleDataBase::Reader(BinaryReader& reader)
{
    HOTFIX(Reader, reader);
    fightId = reader.read<int64_t>();
    fightType = NetProto::FightType(Read7BitEncodedInt(reader));
    // Entries are appended, so this needs a fresh object, or old and read rewards would mix. A
    // count of zero or less adds nothing.
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left)
        monsterRewards.push_back(RewardData::Reader(reader));
    logicFileName = ReadString(reader);
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left)
        buffers.push_back(Read7BitEncodedInt(reader));
    currentHp = Read7BitEncodedInt(reader);
    currentMp = Read7BitEncodedInt(reader);
    for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
        int32_t skill = Read7BitEncodedInt(reader);
        skillCdDic[skill] = float(Read7BitEncodedInt(reader));
    }
    OnReader(reader);
}

void BattleDataBase::AddReward(RewardData reward)
{
    HOTFIX(AddReward, reward);
    rewardings.push_back(std::move(reward));
    // Fired after the reward is in the list, so a listener that calls GetShowRewards already finds
    // it.
    EventSet::Global().fireEvent(EventID::OnSceneRewardChange);
}

std::vector<RewardData> BattleDataBase::GetShowRewards() const
{
    HOTFIX(GetShowRewards);
    auto all = monsterRewards;
    all.insert(all.end(), rewardings.begin(), rewardings.end());
    return all;
}

void BattleDataBase::UpdateSkillCd(int32_t skillId, int32_t cd)
{
    HOTFIX(UpdateSkillCd, skillId, cd);
    skillCdDic[skillId] = float(cd);
}

void BattleDataBase::OnBattleEnd()
{
    HOTFIX(OnBattleEnd);
    // Without a hero the values of the last room stay as they are.
    if (auto hero = LocalPlayer::instance.get()) {
        currentHp = hero->attSet->CURRENT_HP;
        currentMp = hero->attSet->CURRENT_MP;
    }
    std::ranges::move(rewardings, std::back_inserter(monsterRewards));
    // Moving the elements leaves emptied ones behind, which GetShowRewards would still list.
    rewardings.clear();
}

std::vector<Shared<BattleDataBase::Factory>>& BattleDataBase::Factorys()
{
    // Built on the first call, so registering does not depend on the order in which static objects
    // start. These two kinds stand before the registered ones, and ReaderCache tries them first.
    static std::vector<Shared<Factory>> all{
        std::make_shared<Factory>(std::make_shared<ChapterBattleData>),
        std::make_shared<Factory>(std::make_shared<SingleBattleData>)};
    return all;
}

Shared<BattleDataBase::Factory> BattleDataBase::Reg(std::function<Shared<BattleDataBase>()> create)
{
    HOTFIX_STATIC(Reg, create);
    auto kind = Factorys().emplace_back(std::make_shared<Factory>(std::move(create)));
    // The first function tells whether the kind has gone already, the second takes it out. Kinds
    // are compared by pointer, so Remove needs the very handle returned here.
    qel::endWithScripts([kind] { return !std::ranges::count(Factorys(), kind); },
                        [kind] { std::erase(Factorys(), kind); }); // nobody else adds any
    return kind;
}

bool BattleDataBase::Remove(const Shared<Factory>& factory)
{
    HOTFIX_STATIC(Remove, factory);
    return std::erase(Factorys(), factory) > 0;
}

Shared<BattleDataBase> BattleDataBase::ReaderCache()
{
    HOTFIX_STATIC(ReaderCache);
    Shared<BattleDataBase> saved;
    auto read = [&saved](const Factory& kind) {
        if (auto data = kind.create(); data && data->Reader())
            saved = data;
    };
    // Walks a copy, because create may run code that registers or removes a kind, which would
    // invalidate the iterators. Each kind has a guard of its own, so one that throws does not keep
    // the next from its turn.
    for (auto& kind : std::vector(Factorys()))
        if (!saved)
            Log::Guard([&] { read(*kind); });
    return saved;
}

} // namespace TQ

DESCRIBE(TQ::BattleDataBase);
