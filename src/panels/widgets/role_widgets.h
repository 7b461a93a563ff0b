#pragma once
#include "engine/ui/slider.h"
#include "foundation/values/netenums.h"
#include "panels/screen.h"

namespace TQ::UI {

/// A player's portrait.
class RoleIcon : public Component {
public:
    void SetData(NetProto::Sex sex, int32_t playerLevel);
    void SetData(NetProto::Sex sex);
    void SetIcon(const std::string& sprite);

    void onCreated() override;

    bool showLevel = false;
    Ref<Image> icon;
    Ref<Text> level;
    REFLECT_DERIVED(RoleIcon, Component, showLevel, icon, level, SetIcon)
};

/// Who the player is and how far it has come.
class RoleInfo : public Component {
public:
    void UpdateSelf();

    Ref<Image> roleIcon;
    Ref<Text> nameTxt, levelTxt, fightTxt;
    Ref<Slider> expSld;
    REFLECT_DERIVED(RoleInfo, Component, roleIcon, nameTxt, levelTxt, fightTxt, expSld, UpdateSelf)
};

/// A player's name, with the mark of its sex.
class CommonName : public Component {
public:
    void SetData(const std::string& name);
    void SetData(const std::string& name, NetProto::Sex sex);

    Ref<Image> sexIcon;
    Ref<Text> nameTxt;
    REFLECT_DERIVED(CommonName, Component, sexIcon, nameTxt)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::RoleIcon);
DESCRIBED_ONCE(Ref<TQ::UI::RoleIcon>);
DESCRIBED_ONCE(TQ::UI::CommonName);
DESCRIBED_ONCE(Ref<TQ::UI::CommonName>);
