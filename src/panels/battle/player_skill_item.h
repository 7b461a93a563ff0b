#pragma once
#include "config/records/combat/skill.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The button of a worn skill. It cools down by the battle's clock, and the battle's data keeps
/// the time that is left.
class PlayerSkillItem : public Component {
public:
    enum Look : int32_t { Empty, Unusable, Ready, Cooling }; // of skillState

    /// -1: the slot is empty.
    void Init(int32_t skillId);
    void UpdateMPState();
    void OnClick();

    Ref<Button> btn;
    Ref<Image> icon, cdMask;
    Ref<Text> cdTxt, mpTxt;
    Ref<StateRoot> skillState;
    Ptr<const Config::SkillLevelConfigLO> skillLevelConfigLO; // none: nothing to cast
    float cdTime = 0;                                         // seconds left
    bool skillAvalaible = false;

private:
    bool Cast();
    void CoolDown(float time);
    /// False when it is over.
    bool TickCooldown();

    float endCdTime = 0; // battle time

    REFLECT_DERIVED(PlayerSkillItem, Component, btn, icon, cdMask, cdTxt, mpTxt, skillState,
                    skillLevelConfigLO, cdTime, skillAvalaible, Init, UpdateMPState, OnClick)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::PlayerSkillItem);
