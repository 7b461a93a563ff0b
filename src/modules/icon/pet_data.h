#pragma once
#include "config/records/combat/role.h"
#include "config/records/growth/pet.h"
#include "modules/icon/icon_data.h"
#include "net/messages/pet.h"

namespace TQ {

/// A pet: one to be had, which shows at its first quality, or one of the player's.
class PetData final : public IconDataBase {
public:
    PetData(int32_t code, int64_t amount);
    explicit PetData(Shared<NetProto::PetVo> vo);

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetName() const override;
    UI::IconType GetIconType() const override;

    int32_t GetGrade() const;
    int32_t GetLevel() const;
    int32_t GetModelId() const;
    bool IsBattle() const; // it fights beside the hero

    // Never null:
    Ptr<const Config::PetConfigLO> petConfigLO;
    Ptr<const Config::PetQualityConfigLO> petQualityConfigLO;
    Ptr<const Config::RoleSkinLO> roleSkinLO;
    Shared<NetProto::PetVo> petVo; // none for one to be had

    REFLECT_DERIVED(PetData, IconDataBase, petConfigLO, petQualityConfigLO, roleSkinLO, petVo)

private:
    PetData(int32_t code, int64_t amount, int32_t quality);
};

} // namespace TQ

DESCRIBED_ONCE(TQ::PetData);
