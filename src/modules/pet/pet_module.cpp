/*
 * Holds the player's pets as the server reports them and answers the screens' questions from that
 * list and the config tables. The login fills petVos, rewards and costs add and remove entries,
 * and growth requests swap a pet's record for the one in the reply through Store. Entries must
 * never be null, since the queries and badges dereference them or rely on it when matching. After
 * a successful request the list is changed first, and only then do callbacks, refresh events and
 * the fight gain follow.
 */
#include "modules/pet/pet_module.h"

#include "config/records/combat/role.h"
#include "engine/reflection/hotfix.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/needs.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

using NetProto::PetVo;

void PetModule::OnAwake()
{
    HOTFIX(OnAwake);
    // Ties the PET type of rewards and costs to the two private handlers, which keep petVos
    // current between logins.
    hear(*this, NetProto::RewardType::PET, &PetModule::RewardPet);
    hear(*this, NetProto::CostType::PET, &PetModule::CostPet);
}

void PetModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<NetProto::PetLoginInfoVo>(data);
    petLoginInfoVo = info ? *info : NetProto::PetLoginInfoVo();
    // Nulls go out once here, so that loops such as the one in CurrentBattlePets need no check of
    // their own.
    std::erase(petLoginInfoVo.petVos, nullptr);
}

void PetModule::RewardPet(const NetProto::RewardResult& reward)
{
    HOTFIX(RewardPet, reward);
    if (auto pet = recordOf<PetVo>(reward.contents))
        petLoginInfoVo.petVos.push_back(pet);
    else
        Log::Error("pet:{0} has come without its record", reward.code);
    Event.fireEvent(EventID::OnRefreshPet);
}

void PetModule::CostPet(const NetProto::CostItemResult& cost)
{
    HOTFIX(CostPet, cost);
    auto spent = recordOf<PetVo>(cost.contents);
    // The cost carries a record of its own, and shared pointers compare by address, so the list's
    // pointer is first found by id. An unknown id gives null, which matches no entry, and the
    // error is logged.
    if (!spent || !std::erase(petLoginInfoVo.petVos, GetPetVo(spent->id)))
        Log::Error("petVo不存在");
    Event.fireEvent(EventID::OnRefreshPet);
}

// Requests

void PetModule::Store(const Pet& grown)
{
    HOTFIX(Store, grown);
    // Swaps the pointer in the same slot, so the pet keeps its place in the list. A pet that is
    // not in the list is not added: GetPetVo gives null and nothing matches. Pointers taken
    // earlier still show the old record.
    if (grown)
        std::ranges::replace(petLoginInfoVo.petVos, GetPetVo(grown->id), grown);
}

// Shared ending of the requests that change a pet. Call it after the list is up to date, because
// onDone and the listeners may read it.
void PetModule::OnChanged(const Action& onDone)
{
    HOTFIX(OnChanged, onDone);
    run(onDone);
    Event.fireEvent(EventID::OnRefreshPet);
    needs::showFightGain();
    Event.fireEvent(EventID::UpdatePackItem);
}

void PetModule::SendResetPet(int64_t petId, Action onDone)
{
    HOTFIX(SendResetPet, petId, onDone);
    send_resetPet(petId, onSuccess([self = Ref(this), onDone](const NetProto::PetResetVo& reset) {
                      // Stored before the tips, the callback and the events. This request does not
                      // use OnChanged, as its tips come in between and the fight gain comes last.
                      self->Store(reset.petVo);
                      CommonModule::ShowRewardTips(reset.rewardResults);
                      run(onDone);
                      self->Event.fireEvent(EventID::OnRefreshPet);
                      self->Event.fireEvent(EventID::UpdatePackItem);
                      needs::showFightGain();
                  }));
}

void PetModule::SendUpgradeLevel(int64_t petId, Action onDone)
{
    HOTFIX(SendUpgradeLevel, petId, onDone);
    send_upgradeLevel(petId,
                      onSuccess([self = Ref(this), onDone](const NetProto::UpgradeLevelVo& grown) {
                          self->Store(grown.petVo);
                          self->OnChanged(onDone);
                      }));
}

void PetModule::SendDevour(int64_t petId, const std::vector<int64_t>& petIds, Action onDone)
{
    HOTFIX(SendDevour, petId, petIds, onDone);
    send_devour(petId, petIds,
                onSuccess([self = Ref(this), onDone](const NetProto::UpgradeQualityVo& grown) {
                    // Only the grown pet is stored; the devoured ones are not taken out here.
                    // Removal is CostPet's work.
                    self->Store(grown.petVo);
                    self->OnChanged(onDone);
                }));
}

void PetModule::SendPetInBattle(int64_t petId, Position position, Action onDone)
{
    HOTFIX(SendPetInBattle, petId, position, onDone);
    send_petInBattle(petId, position, onSuccess([self = Ref(this), petId, position, onDone] {
                         // The former pet must leave before the new one is placed. In the other
                         // order the search by position could find the new pet and send it back to
                         // the pack. If pet 5 stands on the left and pet 8 is sent there, 5 goes
                         // to PACK and 8 takes LEFT; a pet sent to its own place ends up there
                         // again.
                         if (auto former = self->GetPetVoByPosition(position))
                             former->position = Position::PACK;
                         if (auto pet = self->GetPetVo(petId))
                             pet->position = position;
                         self->OnChanged(onDone);
                     }));
}

// The tables

int32_t PetModule::PetServiceMaxPetNum() const
{
    HOTFIX(PetServiceMaxPetNum);
    return numberIn(Config::PetConfigValueLO::Get("PetService:maxPetNum"));
}

int32_t PetModule::PetMaxLevel() const
{
    HOTFIX(PetMaxLevel);
    return numberIn(Config::PetConfigValueLO::Get("PetMaxLevel"));
}

int32_t PetModule::PetMaxQuality() const
{
    HOTFIX(PetMaxQuality);
    return numberIn(Config::PetConfigValueLO::Get("PetMaxQuality"));
}

std::string PetModule::PetDevourRewardNum() const
{
    HOTFIX(PetDevourRewardNum);
    return textIn(Config::PetConfigValueLO::Get("PetDevour:rewardNum"));
}

std::string PetModule::PetRestRewardNum() const
{
    HOTFIX(PetRestRewardNum);
    return textIn(Config::PetConfigValueLO::Get("PetRest:rewardNum"));
}

const PetModule::ByPet<PetModule::LevelRow>& PetModule::PetlevelConfigDic() const
{
    HOTFIX(PetlevelConfigDic);
    // The cache member is mutable because it is handed over from a const method to hold the
    // grouped rows.
    return grouped(petlevelConfigDic, &LevelRow::petId);
}

const PetModule::ByPet<PetModule::QualityRow>& PetModule::PetQualityConfigDic() const
{
    HOTFIX(PetQualityConfigDic);
    return grouped(petQualityConfigDic, &QualityRow::petId);
}

Ptr<const PetModule::LevelRow> PetModule::GetPetLevelConfigLO(int32_t petId, int32_t level) const
{
    HOTFIX(GetPetLevelConfigLO, petId, level);
    // Two steps: the pet's own rows, then the first of them with that level.
    return firstWith(valueIn(PetlevelConfigDic(), petId), &LevelRow::level, level);
}

Ptr<const PetModule::QualityRow> PetModule::GetPetQualityConfigLO(int32_t petId,
                                                                  int32_t quality) const
{
    HOTFIX(GetPetQualityConfigLO, petId, quality);
    return firstWith(valueIn(PetQualityConfigDic(), petId), &QualityRow::quality, quality);
}

std::vector<Ptr<const Config::PetSkillConfigLO>>
PetModule::CurrentBattlePetSkill(int32_t petId, int32_t quality) const
{
    HOTFIX(CurrentBattlePetSkill, petId, quality);
    std::vector<Ptr<const Config::PetSkillConfigLO>> skills;
    // A skill without a row still takes its place in the list, so skills[i] belongs to
    // skillIds[i]. Without a quality row the list is empty.
    if (auto row = GetPetQualityConfigLO(petId, quality))
        for (int32_t id : row->skillIds)
            skills.push_back(Config::PetSkillConfigLO::TryGetValue(id));
    return skills;
}

// The player's pets

PetModule::Pet PetModule::GetPetVo(int64_t id) const
{
    HOTFIX(GetPetVo, id);
    return firstWith(petLoginInfoVo.petVos, &PetVo::id, id);
}

PetModule::Pet PetModule::GetPetVoByPosition(Position position) const
{
    HOTFIX(GetPetVoByPosition, position);
    // Many pets can be in PACK, and for that position this is merely the first of them.
    return firstWith(petLoginInfoVo.petVos, &PetVo::position, position);
}

bool PetModule::PetPositionHasPet(Position position) const
{
    HOTFIX(PetPositionHasPet, position);
    return GetPetVoByPosition(position) != nullptr;
}

bool PetModule::PetPositionHasOpen(Position position) const
{
    HOTFIX(PetPositionHasOpen, position);
    auto row = Config::PetInBattlePositionConfigLO::Get(filled("{0}", position));
    // A position without a row counts as closed. The level itself is enough: if the row says 20, a
    // player of level 20 may use it.
    return row && PlayerModule::instance->GetLevel() >= row->level;
}

std::vector<PetModule::Pet> PetModule::CurrentBattlePets() const
{
    HOTFIX(CurrentBattlePets);
    // Copies the list of pointers, so erasing here leaves petVos whole, while the records
    // themselves are shared.
    auto pets = petLoginInfoVo.petVos;
    std::erase_if(pets, [](auto& pet) { return pet->position == Position::PACK; });
    return pets;
}

Config::AttributeMap PetModule::PetMergeAttributesDic(int64_t id) const
{
    HOTFIX(PetMergeAttributesDic, id);
    Config::AttributeMap all;
    auto pet = GetPetVo(id);
    if (!pet)
        return all;
    // Quality and level each add their share; a missing row adds nothing, and an unknown pet has
    // no attributes at all.
    if (auto quality = GetPetQualityConfigLO(pet->baseId, pet->qualityId))
        all += quality->propertyStr;
    if (auto level = GetPetLevelConfigLO(pet->baseId, pet->level))
        all += level->additionStr;
    return all;
}

float PetModule::PetSumFight() const
{
    HOTFIX(PetSumFight);
    float sum = 0;
    // Only pets outside the pack count: 1200 and 800 in battle give 2000, however strong the
    // others are.
    for (auto& pet : CurrentBattlePets())
        sum += float(pet->fight);
    return sum;
}

// Badges

int32_t PetModule::PositionBadgeCount(Position position) const
{
    HOTFIX(PositionBadgeCount, position);
    // A taken position shows a badge if its pet can be upgraded. An empty one shows it only if a
    // pet waits in the pack and the player's level opens the position.
    if (auto pet = GetPetVoByPosition(position))
        return Pet2UpgradeBadge(pet);
    return GetPetVoByPosition(Position::PACK) && PetPositionHasOpen(position);
}

int32_t PetModule::PetBadgeLeftCount() const
{
    HOTFIX(PetBadgeLeftCount);
    return PositionBadgeCount(Position::LEFT);
}

int32_t PetModule::PetBadgeRightCount() const
{
    HOTFIX(PetBadgeRightCount);
    return PositionBadgeCount(Position::RIGHT);
}

int32_t PetModule::PetUpgradeCountBadge() const
{
    HOTFIX(PetUpgradeCountBadge);
    // 1 or 0, not the number of such pets, and pets in the pack count too.
    return std::ranges::any_of(petLoginInfoVo.petVos,
                               [this](auto& pet) { return Pet2UpgradeBadge(pet); });
}

bool PetModule::Pet2UpgradeBadge(const Pet& pet) const
{
    HOTFIX(Pet2UpgradeBadge, pet);
    // The row of the current level holds the price of the next step. Without a pet or a row there
    // is no badge.
    auto row = pet ? GetPetLevelConfigLO(pet->baseId, pet->level) : nullptr;
    // At the top level there is no badge even if the items suffice: with PetMaxLevel at 30, a pet
    // of level 29 can have one, a pet of level 30 can't. If that setting is missing it reads as 0,
    // which rules out pets of every normal level.
    return row && pet->level < PetMaxLevel() && CommonModule::Enough(row->upgradeItemStr, false);
}

// The screens

void PetModule::PetReplace(bool isReplacing, Pet pet, Action action)
{
    HOTFIX(PetReplace, isReplacing, pet, action);
    // Set before the action and the event, so that both find the new choice.
    petPanelData = {isReplacing, std::move(pet)};
    run(action);
    Event.fireEvent(EventID::OnRefreshPet);
}

PetModule::Candidates PetModule::GetPetSelectDataList(const Pet& pet) const
{
    HOTFIX(GetPetSelectDataList, pet);
    Candidates all;
    for (auto& other : petLoginInfoVo.petVos)
        if (!pet || other->id != pet->id)
            all.push_back(std::make_shared<UI::PetSelectData>(UI::PetSelectData{false, other}));
    return all;
}

void PetModule::FireEventRefreshPetSelect()
{
    HOTFIX(FireEventRefreshPetSelect);
    // The same event as for changes to the pets themselves, so its listeners can't tell a new
    // selection from new data.
    Event.fireEvent(EventID::OnRefreshPet);
}

void PetModule::FireEventRefreshPetVarSelect()
{
    HOTFIX(FireEventRefreshPetVarSelect);
    // Has an event of its own, so listeners to OnRefreshPet are not called.
    Event.fireEvent(EventID::OnRefreshPetVar);
}

} // namespace TQ

DESCRIBE(TQ::PetModule);
