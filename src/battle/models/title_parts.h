#pragma once
#include "battle/actors/object_base.h"
#include "battle/models/title.h"
#include "engine/ui/image.h"
#include "ui/richtext/symbol_text.h"
#include "ui/state/state_root.h"

namespace TQ {

/// Shows how the actor's task stands.
class TitleTaskFlag : public Component, public ITitleSetEvent {
public:
    void Init(ITitle& title) override;
    void OnSetTaskFlag(int32_t state);

    Ref<Image> flag;
    Ref<UI::StateRoot> sr;
    REFLECT_DERIVED(TitleTaskFlag, Component, flag, sr)
};

namespace Title {

/// Shown while the actor fights.
class BattleFlag : public Component, public ITitleSetEvent {
public:
    void Init(ITitle& title) override;
    void SetBattleFalg(bool value);

    REFLECT_DERIVED(BattleFlag, Component)
};

} // namespace Title

/// Marks the flag of a team's leader.
class TeamLeader : public Component {
    REFLECT_DERIVED(TeamLeader, Component)
};

/// A bar whose front jumps to a new value; its back follows and shows what was lost.
class ProgressBar : public Component {
public:
    float value() const { return currentValue; }
    void setValue(float value); // 0 to 1

    void onCreated() override;
    void onUpdate() override;

    Ref<Image> first, second; // front and back
    float time = 0.5f;        // seconds that the back needs

private:
    float currentValue = 0;
    float speed = 0; // of the back

    REFLECT_DERIVED(ProgressBar, Component, first, second, time, value, setValue)
};

/// Shows an actor's life.
class BloodBarBase : public Component, public ITitleSetEvent {
public:
    void Init(ITitle& title) override;
    virtual void UpdateData();
    void onDestroyed() override;

    Ref<ProgressBar> bloodBar;

protected:
    Ref<IObject> owner;

private:
    ObjEventAgent Event{[this] { return owner ? &owner->eventSet : nullptr; }};

    REFLECT_DERIVED(BloodBarBase, Component, bloodBar)
};

class MonsterBloodBar : public BloodBarBase {
    REFLECT_DERIVED(MonsterBloodBar, BloodBarBase)
};

/// With the number.
class PlayerBloodBar : public BloodBarBase {
public:
    void UpdateData() override;

    Ref<Text> currentValue;
    REFLECT_DERIVED(PlayerBloodBar, BloodBarBase, currentValue)
};

/// What an actor says, for a few seconds.
class SceneChat : public Component, public ITitleSetEvent {
public:
    void Init(ITitle& title) override;
    void SetData(const std::string& text);
    void onDisabled() override { object().setActive(false); } // also together with the title

    Ref<QEL::SymbolText> content;
    float minWidthContent = 60, maxWidthContent = 240, minHeightContent = 24;

private:
    void fit();
    static Routine fade(Ref<SceneChat> self);

    REFLECT_DERIVED(SceneChat, Component, content, minWidthContent, maxWidthContent,
                    minHeightContent)
};

} // namespace TQ
