/*
 * Lets the player preview, buy, put on and take off fashion, and shows the talent that comes with
 * clothes. The state is shared through FashionModule: clothsId and armsId are what the model wears
 * in the preview, and selectId marks a row. OnShow starts the preview from what is worn, a choice
 * in the list overwrites it and redraws, and OnHide resets all three. Requests from a row set
 * selectId in their callback.
 */
#include "panels/player/fashion_panel.h"

#include "config/records/combat/buff.h"
#include "config/records/content/store.h"
#include "modules/common/common_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using Config::FashionConfigLO;
using NetProto::FashionType;

void FashionTalentPanel::SetData(int32_t fashionId)
{
    HOTFIX(SetData, fashionId);
    auto row = FashionConfigLO::TryGetValue(fashionId);
    if (!row)
        return;
    // Only clothes with a buff id above 0 have a talent. In other cases buff stays null, which
    // hides the button and folds both parts.
    bool hasTalent = row->type == FashionType::CLOTHES && row->talentBuffId > 0;
    auto buff = hasTalent ? Config::BuffEffectConfigLO::Get(row->talentBuffId) : nullptr;
    setShown(btn_Talent, buff);
    // The flags are passed back in, so a redraw keeps unfolded what the player has unfolded.
    Unfold(buff && isShow, buff && isShowTalentSkill);
    if (!buff)
        return;
    txt_Name->setText(buff->name.text());
    txt_Desc->setText(row->describe.text());
    txt_TalentSkillDesc->setText(buff->desc.text());
    setSprite(img_Icon, buff->icon);
    attributePanel->Init();
    attributePanel->SetData(row->talentPropertyStr);
    // Each click turns one flag and hands the other on unchanged, so the two parts open
    // independently.
    onClick(btn_Talent, this,
            [](auto& self) { self.Unfold(!self.isShow, self.isShowTalentSkill); });
    onClick(btn_TalenSkill, this,
            [](auto& self) { self.Unfold(self.isShow, !self.isShowTalentSkill); });
}

// Stores the flags while it shows the parts, which keeps the next toggle in step with the screen.
void FashionTalentPanel::Unfold(bool details, bool skill)
{
    HOTFIX(Unfold, details, skill);
    setShown(obj_Ground, isShow = details);
    setShown(obj_TalentSkill, isShowTalentSkill = skill);
}

void FashionTalentPanel::onDisabled()
{
    HOTFIX(onDisabled);
    // Only the flags are cleared; the next SetData passes them to Unfold and so starts folded.
    isShow = isShowTalentSkill = false;
}

void FashionComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<FashionItemData>();
    if (!data)
        return;
    auto& row = *data->FashionConfigLO;
    state_Select->SetState(row.id == FashionModule::instance->selectId);
    commonIcon->SetData(ItemIconFactory::Create(NetProto::RCVEnum::FASHION, row.id, 1));
    txt_Name->setText(row.name.text());
    std::string lines;
    for (auto& [attribute, value] : row.propertyStr) {
        auto info = Config::AttributeCommon::GetAttributeInfo(attribute, value);
        lines += (lines.empty() ? "" : "\n") + Lang::To("{0}：{1}", info.name, value);
    }
    txt_Attribute->setText(lines);
    ShowOffer(*data);
}

// Decides which button a row gets. What is already active can be put on or off; what is not can be
// bought only if it has no text on how to get it.
static FashionComponent::Offer offerOf(const FashionItemData& data)
{
    using enum FashionComponent::Offer;
    if (!data.CanActive)
        return Nothing;
    if (data.HasActive)
        return FashionModule::instance->HasWearFashion(data.FashionConfigLO->id) ? PutOff : PutOn;
    return data.FashionConfigLO->getdes.text().empty() ? Buy : Nothing;
}

void FashionComponent::ShowOffer(const FashionItemData& data)
{
    HOTFIX(ShowOffer, data);
    auto row = data.FashionConfigLO;
    state_Btn->SetState(offerOf(data));
    text_Open->setText(data.CanActive ? row->getdes.text() : "DOTO");

    // Holds one cost at most, the first of the goods, and the same one is shown here and checked
    // at the click. Without goods it stays empty and the cost is hidden.
    std::vector<Config::CostSO> price;
    auto goods = Config::StoreGoodsConfigLO::TryGetValue(row->storeId);
    if (goods && !goods->trueCostStr.empty()) {
        price = {goods->trueCostStr[0]};
        commonCost->SetData(price[0], true);
    }
    setShown(commonCost, !price.empty());

    // The id is captured by value, because the callback may run when the row already shows
    // something else.
    auto select = [id = row->id] { FashionModule::instance->selectId = id; };
    onClick(btn_PutOn, [=] { FashionModule::instance->SendWearAndTakeOff(row->id, select); });
    onClick(btn_PutOff, [=] { FashionModule::instance->SendTakeoff(row->type, select); });
    onClick(btn_Active, [=] {
        if (CommonModule::Enough(price, true))
            FashionModule::instance->SendBuy(row->storeId, select);
    });
}

void FashionPanel::OnInit()
{
    HOTFIX(OnInit);
    bindTabs(state_Fashion, {btn_js, btn_sdq, btn_ssq, btn_hjt, btn_dsn});
    state_Fashion->onStateChange.add([self = Ref(this)] { self->OnTabsChanged(); });
    fashion_TileView->Init();
    fashion_TileView->onSelect.add(
        [self = Ref(this)](const ListChoice& choice) { self->OnSelectFashion(choice.index); });
}

void FashionPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto& fashion = *FashionModule::instance;
    fashion.clothsId = fashion.GetWorn(FashionType::CLOTHES);
    fashion.armsId = fashion.GetWorn(FashionType::ARMS);
    Event.Subscribe(EventID::OnRefreshFashionView, [self = Ref(this)] { self->OnTabsChanged(); });
    Event.Subscribe(EventID::OnRefreshFashion, [self = Ref(this)] { self->RefreshData(); });
    rTModel->SetLocalPlayer();
    // Needs clothsId from above, since the first tab shows the talent of those clothes.
    SetFashionData();
}

void FashionPanel::OnHide()
{
    HOTFIX(OnHide);
    // The module may be gone by the time the panel is hidden, hence the test that the other
    // methods do without.
    if (auto& fashion = FashionModule::instance)
        fashion->clothsId = fashion->armsId = fashion->selectId = FashionModule::NONE;
}

void FashionPanel::SetFashionData()
{
    HOTFIX(SetFashionData);
    auto& fashion = *FashionModule::instance;
    int32_t tab = state_Fashion->CurrentState();
    fashion_TileView->SetDatas(fashion.GetFashionDataList(tab));
    // Other tabs pass NONE, which hides the talent panel.
    ShowTalent(tab == 0 ? fashion.clothsId : FashionModule::NONE);
}

void FashionPanel::OnTabsChanged()
{
    HOTFIX(OnTabsChanged);
    SetFashionData();
}

void FashionPanel::ShowTalent(int32_t fashionId)
{
    HOTFIX(ShowTalent, fashionId);
    bool isShown = fashionId != FashionModule::NONE;
    setShown(fashionTalentPanel, isShown);
    if (isShown)
        fashionTalentPanel->SetData(fashionId);
}

void FashionPanel::RefreshData()
{
    HOTFIX(RefreshData);
    rTModel->SetLocalPlayerFashion(FashionModule::instance->clothsId,
                                   FashionModule::instance->armsId);
    // The rows are set again as well, because each compares itself with selectId only in its
    // SetData.
    SetFashionData();
}

void FashionPanel::OnSelectFashion(int32_t index)
{
    HOTFIX(OnSelectFashion, index);
    auto row = fashion_TileView->GetData<FashionItemData>(index).FashionConfigLO;
    if (!row)
        return;
    auto& fashion = *FashionModule::instance;
    // Everything that is not clothes goes into armsId, so one piece of each kind can be previewed
    // together.
    bool isClothes = row->type == FashionType::CLOTHES;
    (isClothes ? fashion.clothsId : fashion.armsId) = row->id;
    fashion.selectId = row->id;
    // Runs after the ids are stored, as both the model and the marked row are drawn from them.
    RefreshData();
    // Has to follow RefreshData, which hides the talent on all tabs but the first; clothes chosen
    // on another tab get it back here.
    if (isClothes)
        ShowTalent(row->id);
}

void RoleRewardPanel::OnInit()
{
    HOTFIX(OnInit);
    onClick(gotoBtn, this, [](auto& self) {
        self.Hide(true);
        showPanel("FashionPanel");
    });
}

void RoleRewardPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // The argument is the id of a fashion; without a row for it the panel hides itself again.
    auto row = FashionConfigLO::TryGetValue(args.number<int32_t>());
    if (!row)
        return Hide(false);
    role->Set(FashionModule::instance->GetRoleModelInfo(row->id, FashionModule::NONE).skinId);
    talentPanel->SetData(row->id);
}

} // namespace TQ::UI
