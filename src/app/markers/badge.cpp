/*
 * Works out the number behind a badge. The base class takes the questions that
 * BadgeFactory::Kinds() lists for its type and adds up the answers; the subclasses first decide
 * whether to ask at all, or pass on the id they were given. The factory makes the badges from the
 * same table.
 */
#include "app/markers/badges.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "net/messages/pet.h"

namespace TQ {

// A type that has no row in the table makes at() throw; a row without questions gives 0.
int32_t Badge::Sum(const Any& about) const
{
    HOTFIX(Sum, about);
    int32_t count = 0;
    for (auto& question : BadgeFactory::Kinds().at(type).questions)
        increase(count, question.Ask(about));
    return count;
}

int32_t Badge::GetBadgeCount() const
{
    HOTFIX(GetBadgeCount);
    return Sum();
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
    // The flag is the whole count, 1 or 0, and no module is asked.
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
    auto kind = Kinds().find(type);
    return kind == Kinds().end() ? nullptr : kind->second.make(type);
}

} // namespace TQ
