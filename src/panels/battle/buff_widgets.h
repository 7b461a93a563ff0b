#pragma once
#include "config/records/combat/buff.h"
#include "engine/animation/tween.h"
#include "panels/screen.h"

#include <deque>

namespace TQ::UI {

using BuffRow = Ptr<const Config::BuffEffectConfigLO>;
using BuffRows = Config::BuffEffectConfigLO::List;

/// A buff that may be chosen. Like a slot machine it can roll through others first.
class BuffEffectIcon : public Component {
public:
    /// Null hides it. With candidates it rolls, the longer the greater its index is.
    void Set(BuffRow buff, std::function<void(BuffRow)> onClick = {}, BuffRows candidates = {},
             float delay = 0, int32_t index = 0);
    void OnClickBtn();

    void onDisabled() override;

    Ref<Image> Icon;
    Ref<Text> Name, Desc;                // may be left out
    std::vector<Ref<Image>> randomIcons; // that roll, from the lowest; copies of Icon if left out
    int32_t max_count = 18;              // steps of the longest roll
    float finish_offset = 20;            // so far the last one overshoots
    BuffRow config = nullptr;
    bool canClick = false;

private:
    void Describe(BuffRow buff);
    void SetRolling(bool isRolling);
    void Step(float delay);
    void EndStep(BuffRow arrived);
    Tween& RollTo(float offset, float duration);
    void Place(float offset);

    std::function<void(BuffRow)> OnClick;
    BuffRows randomList;
    int32_t count = 0, cur_max = 0; // steps left, and in all
    float rolled = 0;               // how far the lowest image is below Icon
    Tween tween;

    REFLECT_DERIVED(BuffEffectIcon, Component, Icon, Name, Desc, randomIcons, max_count,
                    finish_offset, config, canClick, OnClickBtn)
};

/// Tells of each buff that the player has chosen, one after the other.
class BuffTips : public Component {
public:
    void Init();
    void UpdateTips(BuffRow buff);

    void onDisabled() override;

    Ref<SceneObject> tipsRoot;
    Ref<Text> titleTxt, contentTxtt;
    Ref<StateRoot> animState; // 0 shown, 1 hidden

private:
    Routine ShowBuffTips();
    static Routine tellAll(Ref<BuffTips> self);
    void HideTips();

    std::deque<BuffRow> buffList; // the first one is being told
    EventAgent Event;

    REFLECT_DERIVED(BuffTips, Component, tipsRoot, titleTxt, contentTxtt, animState, UpdateTips)
};

/// The row of a buff.
class RandomSkillComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Image> icon;
    Ref<Text> name;
    REFLECT_DERIVED(RandomSkillComponent, ItemComponentBase, icon, name)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::BuffEffectIcon);
DESCRIBED_ONCE(TQ::UI::BuffTips);
DESCRIBED_ONCE(TQ::UI::RandomSkillComponent);
