#pragma once
#include "config/records/combat/skill.h"
#include "config/records/growth/pet.h"
#include "modules/pet/pet_facade.h"

namespace TQ {

namespace UI {

/// A pet that another one may devour.
struct PetSelectData {
    bool hasSelect = false;
    Shared<NetProto::PetVo> petVo;
    REFLECT(PetSelectData, hasSelect, petVo)
};

} // namespace UI

/// Chooses all pets of one grade to be devoured.
struct PetVarSelectData {
    std::string name;
    bool hasSelect = false;
    int32_t index = 0; // the grade
    REFLECT(PetVarSelectData, name, hasSelect, index)
};

/// A pet waits for the player to say which position it takes.
struct PetPanelData {
    bool petReplace = false;
    Shared<NetProto::PetVo> petVo;
    REFLECT(PetPanelData, petReplace, petVo)
};

/// The player's pets: how far they have grown, and which two of them fight beside the hero.
class PetModule : public PetFacade {
public:
    using Pet = Shared<NetProto::PetVo>;
    using Position = NetProto::PetPosition;
    using LevelRow = Config::PetLevelConfigLO;
    using QualityRow = Config::PetQualityConfigLO;
    using Candidates = std::vector<Shared<UI::PetSelectData>>;
    template <class Row>
    using ByPet = OrderedMap<int32_t, std::vector<Ptr<const Row>>>;

    static inline Shared<PetModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    void SendResetPet(int64_t petId, Action onDone);
    void SendUpgradeLevel(int64_t petId, Action onDone);
    void SendDevour(int64_t petId, const std::vector<int64_t>& petIds, Action onDone);
    void SendPetInBattle(int64_t petId, Position position, Action onDone);

    // What the tables say; rows go by the id of PetConfigLO and are null where there is none:
    int32_t PetServiceMaxPetNum() const;
    int32_t PetMaxLevel() const;
    int32_t PetMaxQuality() const;
    std::string PetDevourRewardNum() const; // the shares that come back, as players read them
    std::string PetRestRewardNum() const;
    Ptr<const LevelRow> GetPetLevelConfigLO(int32_t petId, int32_t level) const;
    Ptr<const QualityRow> GetPetQualityConfigLO(int32_t petId, int32_t quality) const;
    const ByPet<LevelRow>& PetlevelConfigDic() const;
    const ByPet<QualityRow>& PetQualityConfigDic() const;
    /// With null for a skill that the table lacks.
    std::vector<Ptr<const Config::PetSkillConfigLO>> CurrentBattlePetSkill(int32_t petId,
                                                                           int32_t quality) const;

    /// Null if the player has no such pet. Each growth replaces a pet's record.
    Pet GetPetVo(int64_t id) const;
    Pet GetPetVoByPosition(Position position) const;
    bool PetPositionHasPet(Position position) const;
    bool PetPositionHasOpen(Position position) const;
    std::vector<Pet> CurrentBattlePets() const;
    /// What it begins a battle with.
    Config::AttributeMap PetMergeAttributesDic(int64_t id) const;
    float PetSumFight() const;

    int32_t PetBadgeLeftCount() const;
    int32_t PetBadgeRightCount() const;
    int32_t PetUpgradeCountBadge() const;
    bool Pet2UpgradeBadge(const Pet& pet) const;

    // What the screens share:
    void PetReplace(bool isReplacing, Pet pet, Action action);
    /// All the others, none of them chosen.
    Candidates GetPetSelectDataList(const Pet& pet) const;
    void FireEventRefreshPetSelect();
    void FireEventRefreshPetVarSelect();

    NetProto::PetLoginInfoVo petLoginInfoVo;
    PetPanelData petPanelData;
    Candidates petSelectDataDevourList;
    /// By grade, in the language of the source.
    std::vector<std::string> gradeTxt{"",
                                      "白色品质宠物",
                                      "绿色品质宠物",
                                      "蓝色品质宠物",
                                      "紫色品质宠物",
                                      "橙色品质宠物",
                                      "红色品质宠物"};

private:
    void RewardPet(const NetProto::RewardResult& reward);
    void CostPet(const NetProto::CostItemResult& cost);
    void Store(const Pet& grown);
    void OnChanged(const Action& onDone);
    int32_t PositionBadgeCount(Position position) const;

    mutable ByPet<LevelRow> petlevelConfigDic;
    mutable ByPet<QualityRow> petQualityConfigDic;

    REFLECT_DERIVED(PetModule, PetFacade, instance, petLoginInfoVo, petPanelData,
                    petSelectDataDevourList, gradeTxt)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::PetModule);
