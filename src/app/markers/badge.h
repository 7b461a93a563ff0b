#pragma once
#include "app/markers/badge_type.h"
#include "engine/reflection/any.h"

namespace TQ {

namespace NetProto {
struct PetVo;
}
namespace UI {
/// The pages of the main screen.
enum class ShowMode : int32_t { SocialContact, Shop, Player, Challege, Skill, Sect };
/// The tabs of the achievements.
enum class AchievementType : int32_t { Level, Personal };
} // namespace UI

/// A question to a live module: a method or a field, by name. A flag counts 1, a list its length,
/// and a module that is not there, or not open to the player yet, 0.
struct BadgeQuestion {
    std::string_view module, member;
    Any argument;

    /// `about` stands in for the argument.
    int32_t Ask(const Any& about = {}) const;
};

/// How much there is to do somewhere.
class IBadge {
public:
    virtual ~IBadge() = default;
    virtual int32_t GetBadgeCount() const = 0;
};

/// Adds up the answers to the questions of its type.
class Badge : public IBadge {
public:
    explicit Badge(BadgeType type) : type(type) {}
    int32_t GetBadgeCount() const override;

    const BadgeType type;

protected:
    int32_t Sum(const Any& about = {}) const;
};

/// The button of a page of the main screen: nothing to say while that page is shown.
class MainMenuBadge : public Badge {
public:
    MainMenuBadge(BadgeType type, UI::ShowMode own) : Badge(type), own_(own) {}
    int32_t GetBadgeCount() const override;

    UI::ShowMode Mode{}; // the page that is shown

private:
    const UI::ShowMode own_;

    REFLECT(MainMenuBadge, Mode)
};

/// The same for the tabs of the achievements.
class AchievementTabBadge : public Badge {
public:
    AchievementTabBadge(BadgeType type, UI::AchievementType own) : Badge(type), own_(own) {}
    int32_t GetBadgeCount() const override;

    UI::AchievementType Type{};

private:
    const UI::AchievementType own_;

    REFLECT(AchievementTabBadge, Type)
};

// Those of a row or a window, which sets what they are about:

class ChatUIChat final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    int64_t ChatId = 0;
    REFLECT(ChatUIChat, ChatId)
};

class BarrackUICanActive final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    int32_t SectId = 0;
    REFLECT(BarrackUICanActive, SectId)
};

class ShopUITreasureBoxFree final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    bool IsFree = false;
    REFLECT(ShopUITreasureBoxFree, IsFree)
};

class GemSynthesisUIGem final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    int32_t GemId = 0;
    REFLECT(GemSynthesisUIGem, GemId)
};

class SectSkillItemBadge final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    int32_t sectSkillId = 0;
    REFLECT(SectSkillItemBadge, sectSkillId)
};

class PetUpgradeBadge final : public Badge {
public:
    using Badge::Badge;
    int32_t GetBadgeCount() const override;
    Shared<NetProto::PetVo> petVo;
    REFLECT(PetUpgradeBadge, petVo)
};

/// The class of a badge, and what it adds up. Those of rows and windows ask about what these have
/// set.
struct BadgeKind {
    const Type* type;
    Shared<IBadge> (*make)(BadgeType type);
    std::vector<BadgeQuestion> questions;
};

struct BadgeFactory {
    /// Null for what is no type of a badge.
    static Shared<IBadge> CreateBadge(BadgeType type);
    static const std::map<BadgeType, BadgeKind>& Kinds();
};

} // namespace TQ
