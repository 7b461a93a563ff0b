/*
 * Fills three small widgets: a portrait, a summary of the player and a name with a mark of the
 * sex. A sex becomes a sprite name, by PlayerModule for portraits and by CommonName for its mark.
 * The values are read once per call, so a later change shows only after another call.
 */
#include "panels/widgets/role_widgets.h"

#include "modules/player/player_module.h"

namespace TQ::UI {

using NetProto::Sex;

void RoleIcon::onCreated()
{
    HOTFIX(onCreated);
    setShown(level, showLevel);
}

void RoleIcon::SetData(Sex sex, int32_t playerLevel)
{
    HOTFIX(SetData, sex, playerLevel);
    if (showLevel)
        level->setText(Lang::To("lv.{0}", playerLevel));
    SetData(sex);
}

void RoleIcon::SetData(Sex sex)
{
    HOTFIX(SetData, sex);
    SetIcon(PlayerModule::GetIcon(sex));
}

void RoleIcon::SetIcon(const std::string& sprite)
{
    HOTFIX(SetIcon, sprite);
    setSprite(icon, sprite);
}

void RoleInfo::UpdateSelf()
{
    HOTFIX(UpdateSelf);
    auto& player = *PlayerModule::instance;
    setSprite(roleIcon, PlayerModule::GetIconEx(player.GetSex()));
    nameTxt->setText(player.GetName());
    levelTxt->setText(Lang::To("{0}级", player.GetLevel()));
    // A float holds whole numbers exactly up to 16777216; greater amounts are rounded, which
    // touches the bar alone.
    expSld->setMaxValue(float(player.GetMaxExp()));
    expSld->setValue(float(player.GetExp()));
    fightTxt->setText(Lang::To("战<size=18>:{0}</size>", player.GetFight()));
}

void CommonName::SetData(const std::string& name)
{
    HOTFIX(SetData, name);
    // Hides the mark that an earlier call with a sex may have left.
    setShown(sexIcon, false);
    nameTxt->setText(name);
}

void CommonName::SetData(const std::string& name, Sex sex)
{
    HOTFIX(SetData, name, sex);
    setShown(sexIcon, true);
    setSprite(sexIcon, sex == Sex::FEMALE ? "img_nv" : "img_nan");
    nameTxt->setText(name);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::RoleIcon);
DESCRIBE(Ref<TQ::UI::RoleIcon>);
DESCRIBE(TQ::UI::CommonName);
DESCRIBE(Ref<TQ::UI::CommonName>);
