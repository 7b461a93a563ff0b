#include "app/markers/badge.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "net/messages/pet.h"

namespace TQ {

int32_t Badge::Sum(const Any& about) const
{
    HOTFIX(Sum, about);
    int32_t count = 0;
    for (auto& question : BadgeFactory::Questions().at(type))
        increase(count, question.Ask(about));
    return count;
}

int32_t MainMenuBadge::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return Mode == own_ ? 0 : Sum();
}

int32_t AchievementTabBadge::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return Type == own_ ? 0 : Sum();
}

int32_t ChatUIChat::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return ChatId < 1 ? 0 : Sum(ChatId);
}

int32_t BarrackUICanActive::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return Sum(SectId);
}

int32_t ShopUITreasureBoxFree::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return IsFree;
}

int32_t GemSynthesisUIGem::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return Sum(GemId);
}

int32_t SectSkillItemBadge::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return sectSkillId < 1 ? 0 : Sum(sectSkillId);
}

int32_t PetUpgradeBadge::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return petVo ? Sum(petVo) : 0;
}

Shared<IBadge> BadgeFactory::CreateBadge(BadgeType type)
{
    HOTFIX_STATIC(CreateBadge, type);
    using enum BadgeType;
    auto menu = [type](UI::ShowMode own) { return std::make_shared<MainMenuBadge>(type, own); };
    auto tab = [type](UI::AchievementType own) {
        return std::make_shared<AchievementTabBadge>(type, own);
    };
    switch (type) {
    case MainUIBarrack:
        return menu(UI::ShowMode::SocialContact);
    case MainUIShop:
        return menu(UI::ShowMode::Shop);
    case MainUIPlayer:
        return menu(UI::ShowMode::Player);
    case MainUIChallenge:
        return menu(UI::ShowMode::Challege);
    case MainUISkill:
        return menu(UI::ShowMode::Skill);
    case MainUISect:
        return menu(UI::ShowMode::Sect);
    case LevelAchievementBadge:
        return tab(UI::AchievementType::Level);
    case PersonalAchievementBadge:
        return tab(UI::AchievementType::Personal);
    case BadgeType::ChatUIChat:
        return std::make_shared<TQ::ChatUIChat>(type);
    case BadgeType::BarrackUICanActive:
        return std::make_shared<TQ::BarrackUICanActive>(type);
    case BadgeType::ShopUITreasureBoxFree:
        return std::make_shared<TQ::ShopUITreasureBoxFree>(type);
    case BadgeType::GemSynthesisUIGem:
        return std::make_shared<TQ::GemSynthesisUIGem>(type);
    case BadgeType::SectSkillItemBadge:
        return std::make_shared<TQ::SectSkillItemBadge>(type);
    case BadgeType::PetUpgradeBadge:
        return std::make_shared<TQ::PetUpgradeBadge>(type);
    default:
        return Questions().contains(type) ? std::make_shared<Badge>(type) : nullptr;
    }
}

} // namespace TQ
