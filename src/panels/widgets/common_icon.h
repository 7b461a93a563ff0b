#pragma once
#include "modules/icon/icon_data.h"
#include "panels/screen.h"

namespace TQ {
class EquipData;
class PetData;
class SkillData;
} // namespace TQ

namespace TQ::UI {

// What lies over the picture of one kind of thing. Without data each is hidden.

/// How many there are.
class ItemIcon : public Component {
public:
    void SetData(Ptr<const IIconData> data);

    bool showAmount = true;
    bool showOwnedAmount = false; // where the data carries no amount
    std::string startStr;
    Ref<Text> amount;
    REFLECT_DERIVED(ItemIcon, Component, showAmount, showOwnedAmount, startStr, amount)
};

/// The marks of a piece of equipment.
class EquipIcon : public Component {
public:
    void SetData(Ptr<const EquipData> equip);
    void SetLevel(int32_t level);

    bool showWeared = false, showLock = false, showLevel = false, showGrade = false;
    bool showUpArrow = false; // if it is better than what the player wears
    Ref<SceneObject> equiped, locked, grade, upArrow;
    Ref<Text> gradeVal, levelVal;
    REFLECT_DERIVED(EquipIcon, Component, showWeared, showLock, showLevel, showGrade, showUpArrow,
                    equiped, locked, grade, upArrow, gradeVal, levelVal, SetLevel)
};

/// The marks of a pet.
class PetIcon : public Component {
public:
    void SetData(Ptr<const PetData> pet);

    bool showBattled = false, showLevel = false, showGrade = false;
    Ref<SceneObject> battled, grade;
    Ref<StateRoot> state_Grade;
    Ref<Text> level;
    REFLECT_DERIVED(PetIcon, Component, showBattled, showLevel, showGrade, battled, grade,
                    state_Grade, level)
};

/// The level of a skill.
class SkillIcon : public Component {
public:
    void SetData(Ptr<const SkillData> skill);

    bool showLevel = true;
    Ref<Text> levelVal;
    REFLECT_DERIVED(SkillIcon, Component, showLevel, levelVal)
};

/// Shows any thing in the frame of its quality; a tap tells more of it.
class CommonIcon : public Component {
public:
    /// Null changes nothing.
    void SetData(const IconDataPtr& data);
    void SetNew(bool isNew);
    void ShowTips();

    void onCreated() override;

    bool showNewMark = false, showTipsOnClick = false;
    bool dontOverrideBG = false;                 // keeps the template's frame
    bool showIconImg = true;                     // the frame
    bool showCompare = true, showOperate = true; // in the tips
    Ref<SceneObject> newMark;
    Ref<Image> iconBgImg, iconImg;
    Ref<ItemIcon> itemIcon;
    Ref<EquipIcon> equipIcon;
    Ref<PetIcon> petIcon;
    Ref<SkillIcon> skillIcon;
    Ref<Button> button;
    IconDataPtr iconData; // shown last

private:
    void ShowOverlays();
    void OnClick();

    REFLECT_DERIVED(CommonIcon, Component, showNewMark, showTipsOnClick, dontOverrideBG,
                    showIconImg, showCompare, showOperate, newMark, iconBgImg, iconImg, itemIcon,
                    equipIcon, petIcon, skillIcon, button, iconData, SetData, SetNew, ShowTips)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::CommonIcon);
DESCRIBED_ONCE(Ref<TQ::UI::CommonIcon>);
