/*
 * Holds the three armour pages and the model above them. Tab changes and armour events lead to
 * ShowPage, which calls OnShow on the page of the current tab and OnHide on the others. The model
 * takes its own path through ShowModel, fed by OnArmorModelShow, which the pages fire, and by
 * OnArmorWear.
 */
#include "panels/player/armor_panel.h"

#include "modules/armor/armor_common.h"
#include "modules/armor/armor_module.h"
#include "modules/means.h"
#include "modules/player/attribute_common.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using Config::ArmorComcmon;
using NetProto::ArmorInfo;

void ArmorPanel::OnInit()
{
    HOTFIX(OnInit);
    levelUpPage->OnInit();
    enhancePage->OnInit();
    upStarPage->OnInit();
    bindTabs(tabs, {levelUpTabBtn, enhanceTabBtn, upStarTabBtn}, LevelUp);
    tabs->onStateChange.add([self = Ref(this)] { self->ShowPage(); });
}

void ArmorPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    using enum EventID;
    for (auto change : {OnArmorWear, OnArmorTakeOff, OnArmorLevelUp, OnArmorEnhance, OnArmorUpStar})
        Event.Subscribe(change, [self = Ref(this)] { self->ShowPage(); });
    onMeansChange(Event, [self = Ref(this)] { self->ShowPage(); });
    // The star page does not fire the model event when it is shown, so the armour just put on is
    // passed to ShowModel here.
    Event.Subscribe(OnArmorWear, [self = Ref(this)] {
        if (auto worn = ArmorModule::instance->GetWearedArmor())
            self->ShowModel(*worn);
    });
    Event.Subscribe(OnArmorModelShow,
                    [self = Ref(this)](const ArmorInfo& armor) { self->ShowModel(armor); });
    // Comes last, since setting the tab can draw a page whose model event must find its
    // subscriber.
    OnRefresh(args);
}

void ArmorPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    tabs->SetState(LevelUp);
}

void ArmorPanel::ShowPage()
{
    HOTFIX(ShowPage);
    auto& armors = *ArmorModule::instance;
    fightTxt->setText(filled("{0}", Config::AttributeCommon::GetArmorFight(armors.AttrDict)));
    auto worn = armors.GetWearedArmor();
    int32_t tab = tabs->CurrentState();
    tab == LevelUp ? levelUpPage->OnShow(worn ? *worn : ArmorInfo()) : levelUpPage->OnHide();
    tab == Enhance ? enhancePage->OnShow() : enhancePage->OnHide();
    tab == UpStar ? upStarPage->OnShow() : upStarPage->OnHide();
}

void ArmorPanel::ShowModel(const ArmorInfo& armor)
{
    HOTFIX(ShowModel, armor);
    nameTxt->setText(ArmorComcmon::GetArmorName(armor));
    // A skin id of 0 means there is no model to show, so the current one is released.
    if (int32_t skin = ArmorComcmon::GetSkinId(armor))
        role->Set(skin);
    else
        role->ReleaseCurrent();
}

} // namespace TQ::UI
