#pragma once
#include "app/module/module_base.h"
#include "config/records/combat/skill.h"
#include "modules/reply.h"
#include "net/messages/skill.h"

namespace TQ {

/// The requests about the player's skills.
class SkillFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 29;
    enum : int16_t { LEARN_SKILL = 1, UPGRADE_SKILL, WEAR_SKILL };

    void send_learnSkill(int32_t skillId, bool useItem, OnReply<NetProto::CostAndRewardVo> onReply);
    void send_upgradeSkill(int32_t skillId, OnReply<NetProto::SkillUpgradeVo> onReply);
    void send_wearSkill(int32_t skillId, NetProto::SkillWearPosition position, bool wear,
                        OnReply<NetProto::SkillWearVo> onReply);

    REFLECT_DERIVED(SkillFacade, ModuleBase)
};

/// The skills that the player has learnt, their levels, and the two that go into battle.
class SkillModule : public SkillFacade {
public:
    using Skills = std::vector<Ptr<const Config::SkillConfigLO>>;
    using Levels = std::vector<Ptr<const Config::SkillLevelConfigLO>>;
    static inline Shared<SkillModule> instance;

    void OnServerSync(const Any& data) override;

    /// `useItem`: from its book, not from the sect.
    void SendLearnSkill(int32_t skillId, bool useItem, Action onDone = {});
    void SendUpgradeSkill(int32_t skillId, Action onDone = {});
    void SendWearSkill(int32_t skillId, NetProto::SkillWearPosition position, bool wear,
                       Action onDone = {});

    // What the tables hold:
    const OrderedMap<int32_t, Skills>& SkillBySectDic() const; // those that a sect shows
    const OrderedMap<int32_t, Levels>& SkillByIdDic() const;
    Ptr<const Config::SkillLevelConfigLO> GetSkillLevelConfigLO(int32_t skillId,
                                                                int32_t level) const;
    /// The skill that the book teaches; null for other items.
    Ptr<const Config::SkillConfigLO> GetSkillConfigLO(int32_t itemId) const;

    // What the player has learnt:
    std::optional<int32_t> LearntLevel(int32_t skillId) const;
    OrderedMap<SkillType, Skills> SkillByTypeDic() const;
    OrderedMap<int32_t, Skills> SkillHasLearnBySectDic() const;
    /// Whether the rank of the player's job in its sect allows it.
    bool CanLearnSkill(Ptr<const Config::SkillConfigLO> skill) const;
    bool IsSkillHasLearnFull(int32_t sectId) const;
    /// -1 for an empty slot.
    int32_t SkillSelectPositionId(NetProto::SkillWearPosition position) const;
    Config::AttributeMap SkillPropertyMergeAttributesDic() const; // of the passive ones
    Config::AttributeMap SkillMergeAttributesDic() const;
    float SkillSumFight() const;
    /// 1 if the player can pay for the next level of one of them.
    int32_t SkillBadgeCount(SkillType skillType) const;

    /// Empty before the login, and if the server has none.
    Shared<NetProto::SkillInfoVo> skillInfoVo = std::make_shared<NetProto::SkillInfoVo>();

private:
    Skills Learnt() const;
    /// The rows of the levels that the player has reached.
    Levels Reached(std::optional<SkillType> skillType = {}) const;
    void OnChanged(EventID event, const Action& onDone);

    mutable OrderedMap<int32_t, Skills> skillBySectDic;
    mutable OrderedMap<int32_t, Levels> skillByIdDic;

    REFLECT_DERIVED(SkillModule, SkillFacade, instance, skillInfoVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SkillModule);
