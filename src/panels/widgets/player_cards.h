#pragma once
#include "battle/models/rt_model.h"
#include "modules/common/player_data.h"
#include "modules/reply.h"
#include "panels/widgets/common_icon.h"
#include "panels/widgets/role_widgets.h"

namespace TQ::UI {

/// The card that says who a player is.
class CommonPlayerInfo : public Component {
public:
    void Init();
    /// Without an action the notice has no button.
    void SetData(const PlayerInfoData& player, Action onSignClick);

    Ref<RoleIcon> roleIcon;
    Ref<CommonName> commonName;
    Ref<Text> combatPowerValue, signTxt, idTxt, sectTxt, fightRankTxt, levelProgressTxt;
    Ref<Button> signBtn;
    Action OnSignClick;
    REFLECT_DERIVED(CommonPlayerInfo, Component, roleIcon, commonName, combatPowerValue, signTxt,
                    idTxt, sectTxt, fightRankTxt, levelProgressTxt, signBtn, OnSignClick, Init,
                    SetData)
};

/// A hero amid what it wears. The model is the local player's until the owner sets another.
class CommonPlayerEquip : public Component {
public:
    void Init();
    /// Without an action there is no button for the attributes.
    void SetData(const PlayerEquipData& data, Action onAttrInfoClick);
    void UpdateData(const PlayerEquipData& data);
    void UpdateWearedEquip();

    Ref<Text> levelTxt, fightTxt;
    Ref<RTModel> role;
    std::vector<Ref<CommonIcon>> equipIcons; // by part
    Ref<Button> attrInfoBtn;
    PlayerEquipData Data;
    Action OnAttrInfoClick;
    REFLECT_DERIVED(CommonPlayerEquip, Component, levelTxt, fightTxt, role, equipIcons, attrInfoBtn,
                    OnAttrInfoClick, Init, SetData, UpdateData, UpdateWearedEquip, Data)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::CommonPlayerInfo);
DESCRIBED_ONCE(TQ::UI::CommonPlayerEquip);
