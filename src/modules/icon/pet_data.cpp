/*
 * Shows a pet from three config rows, its kind, its quality and its model's skin, plus the
 * player's own record when there is one. The two public constructors delegate to the private one,
 * which fills the rows and replaces missing ones by empty rows, so that only petVo needs a null
 * test.
 */
#include "modules/icon/pet_data.h"

#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

// roleSkinLO is looked up through petConfigLO and so must stay declared after it.
PetData::PetData(int32_t code, int64_t amount, int32_t quality)
    : IconDataBase(NetProto::RCVEnum::PET, code, amount),
      petConfigLO(rowOrEmpty(Config::PetConfigLO::Get(code))),
      petQualityConfigLO(rowOrEmpty(Config::PetQualityConfigLO::Get(quality))),
      roleSkinLO(rowOrEmpty(Config::RoleSkinLO::Get(petConfigLO->modelId)))
{
}

PetData::PetData(int32_t code, int64_t amount) : PetData(code, amount, 1)
{
    HOTFIX_CTOR(code, amount);
}

PetData::PetData(Shared<NetProto::PetVo> vo) : PetData(vo->baseId, 1, vo->qualityId)
{
    // Moved only now, as the arguments of the delegated constructor are read from vo.
    petVo = std::move(vo);
    HOTFIX_CTOR(petVo);
}

std::string PetData::GetIcon() const
{
    HOTFIX(GetIcon);
    return petConfigLO->icon;
}

std::string PetData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(petQualityConfigLO->grade);
}

UI::IconType PetData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Pet;
}

int32_t PetData::GetGrade() const
{
    HOTFIX(GetGrade);
    return petQualityConfigLO->var;
}

int32_t PetData::GetLevel() const
{
    HOTFIX(GetLevel);
    return petVo ? petVo->level : 1;
}

int32_t PetData::GetModelId() const
{
    HOTFIX(GetModelId);
    return roleSkinLO->id;
}

std::string PetData::GetName() const
{
    HOTFIX(GetName);
    static constexpr std::string_view colors[] = {"eaf3ff", "1ee719", "235cf7",
                                                  "d137e4", "ea8314", "e81414"};
    // A negative grade wraps to a huge number and fails the test below, as 6 does.
    auto grade = size_t(GetGrade());
    if (grade >= std::size(colors))
        return {};
    return filled("<color=#{0}>{1}</color>", colors[grade], roleSkinLO->name);
}

bool PetData::IsBattle() const
{
    HOTFIX(IsBattle);
    return petVo && petVo->position != NetProto::PetPosition::PACK;
}

} // namespace TQ

DESCRIBE(TQ::PetData);
