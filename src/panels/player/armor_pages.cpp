/*
 * Fills the three armour pages for level, enhancements and stars, and sends their requests. OnInit
 * binds buttons and prepares lists and has to come first; OnShow then activates the page and reads
 * everything anew, so it can be repeated after each change, while OnHide only deactivates. The
 * pages do not draw the model themselves: showModel fires a global event with the armour. Rows get
 * their data through SetData and leave their contents alone if it is of another type.
 */
#include "panels/player/armor_pages.h"

#include "modules/armor/armor_common.h"
#include "modules/armor/armor_module.h"
#include "modules/attributes.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/attribute_common.h"
#include "modules/rows.h"
#include "panels/widgets/cells.h"

#include <ranges>

namespace TQ::UI {

using Config::ArmorComcmon;
using NetProto::ArmorInfo;

// Each text gets one attribute, wrapped as a map with a single entry because ToAttributeStr
// formats a whole map.
static void showLines(const std::vector<Ref<Text>>& lines, const Config::AttributeMap& attributes)
{
    fillCells(lines, attributes, [](Text& line, auto& one) {
        line.setText(Config::AttributeCommon::ToAttributeStr({one}));
    });
}

static void showModel(const ArmorInfo& armor)
{
    EventSet::Global().FireEvent(EventID::OnArmorModelShow, armor);
}

// Shows at most one of the two buttons, and neither for id 0. If armour 3 is worn, id 3 offers to
// take it off and id 5 offers to wear it. The clicks are bound again on each call, because the id
// is captured by value.
static void offerWearing(int32_t armorId, const Ref<Button>& wear, const Ref<Button>& takeOff)
{
    auto& info = ArmorModule::instance->LoginInfo;
    // Without login info nothing counts as worn.
    bool isWorn = info && info->wearArmor == armorId;
    setShown(wear, armorId && !isWorn);
    setShown(takeOff, armorId && isWorn);
    onClick(wear, [armorId] { ArmorModule::instance->SendWear(armorId); });
    onClick(takeOff, [] { ArmorModule::instance->SendTakeOff(); });
}

// The level

void ArmorLevelUpPage::OnInit()
{
    HOTFIX(OnInit);
    onClick(levelUpBtn, [] {
        if (ArmorComcmon::CanLevelUp(true))
            ArmorModule::instance->SendLevelUp();
    });
}

void ArmorLevelUpPage::OnShow(const ArmorInfo& armor)
{
    HOTFIX(OnShow, armor);
    object().setActive(true);
    Data = armor;
    nameLvTxt->setText(ArmorComcmon::GetArmorLevelName());
    ShowAttributes();
    ShowCosts();
    offerWearing(Data.armorId, wearBtn, takeOffBtn);
    showModel(Data);
}

void ArmorLevelUpPage::OnHide()
{
    HOTFIX(OnHide);
    object().setActive(false);
}

void ArmorLevelUpPage::ShowAttributes()
{
    HOTFIX(ShowAttributes);
    auto level = ArmorComcmon::GetLevelUpAttributes();
    speedValTxt->setText(filled("+{0}%", level.speed));
    // Before there are present attributes the next ones supply the names, so the page still lists
    // what the level will bring.
    auto& listed = level.present.empty() ? level.next : level.present;
    fillCells(attributes, listed, [&](AttributeItem& line, auto& one) {
        auto& name = one.first;
        float value = valueOf(level.present, name);
        line.SetDataWithAttrId(name, value);
        // With 50 now and 80 next the line shows 50 and a difference of 30. A name that the next
        // level lacks gets a difference of 0.
        line.SetDiffValue(level.next.contains(name) ? level.next[name] - value : 0);
    });
}

void ArmorLevelUpPage::ShowCosts()
{
    HOTFIX(ShowCosts);
    auto costs = ArmorComcmon::GetLevelUpCost();
    // An empty cost list stands for the highest level: it sets state 1 and hides the material area
    // and the coins.
    levelUpState->SetState(costs.empty());
    setShown(materialArea, !costs.empty());
    setShown(coinCost, costs.size() > 1);
    if (costs.size() > 1)
        coinCost->SetData(costs[1], true);
    auto material = costs.empty() ? nullptr : ItemIconFactory::Create(costs[0]);
    if (!material)
        return;
    materialIcon->SetData(material);
    materialNameTxt->setText(material->GetName());
    materialNumTxt->setText(filled("{0}/{1}", material->GetOwnedAmount(), material->amount));
}

// Enhancements

void ArmorEnhanceComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto step = item.as<const Config::ArmorEnhancePropertyConfigLO>();
    if (!step)
        return;
    auto material =
        step->enhanceCost.empty() ? nullptr : ItemIconFactory::Create(step->enhanceCost[0]);
    setShown(icon, !!material);
    icon->SetData(material);
    nameTxt->setText(material ? material->GetName() : "");

    int32_t reached = ArmorComcmon::GetCurrentByEnhanceType(step->enhanceType);
    // A total below 0 is shown as 0.
    int32_t most = std::max(ArmorComcmon::GetTotalLevelByEnhanceType(step->enhanceType), 0);
    // The maximum is set before the value, so that the value meets its own range and not that of
    // the row shown before.
    numSld->setMaxValue(float(most));
    numSld->setValue(float(reached));
    numTxt->setText(filled("{0}/{1}", reached, most));
    showLines(attrTxt, step->enhanceProperty);
}

void ArmorEnhancePage::OnInit()
{
    HOTFIX(OnInit);
    armorList->Init();
    onClick(useBtn, this, &ArmorEnhancePage::Enhance);
}

void ArmorEnhancePage::OnShow()
{
    HOTFIX(OnShow);
    object().setActive(true);
    armorList->SetDatas(ArmorComcmon::GetEnhanceItems().rows);
    auto armor = ArmorModule::instance->GetWearedArmor();
    // With no armour worn the event still goes out, carrying an empty ArmorInfo, so that the model
    // of an earlier choice does not stay.
    showModel(armor ? *armor : ArmorInfo());
}

void ArmorEnhancePage::OnHide()
{
    HOTFIX(OnHide);
    object().setActive(false);
}

void ArmorEnhancePage::Enhance()
{
    HOTFIX(Enhance);
    // Read again at the click, because the list on screen may be older than the present steps and
    // costs.
    auto [steps, costs] = ArmorComcmon::GetEnhanceItems();
    int32_t level = ArmorModule::instance->GetLevel();
    // The tests run from the most final reason to the least, and the first that applies gives the
    // message. An empty list also ends here, since all_of is true for it.
    if (std::ranges::all_of(steps, [](auto step) { return ArmorComcmon::IsMaxEnhance(*step); }))
        return toast("已达最大等级");
    // One step within reach is enough: at level 10, steps that need 10 and 20 let the request
    // through.
    if (std::ranges::none_of(steps, [level](auto step) { return step->armorLv <= level; }))
        return toast("等级不足");
    if (!CommonModule::Enough(costs, false))
        return toast("材料不足");
    ArmorModule::instance->SendEnhance();
}

// Stars

void ArmorUpStarComponent::onCreated()
{
    // These clicks are bound once and read Data when they happen, so a row that is given another
    // armour acts for the new one.
    HOTFIX(onCreated);
    onClick(btn, this, [](auto& self) { showModel(self.Data.info); });
    onClick(upStarBtn, this, &ArmorUpStarComponent::UpStar);
}

void ArmorUpStarComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<ArmorUpStarData>();
    if (!data)
        return;
    // Stored before the rest, because ShowStars and the bound clicks read Data and not the
    // argument.
    Data = *data;
    icon->SetData(ItemIconFactory::Create(NetProto::RCVEnum::ARMOR, Data.lo->id, 1));
    nameTxt->setText(Data.lo->name.text());
    offerWearing(Data.lo->id, wearBtn, takeOffBtn);
    setShown(btnArea, Data.unlock);
    setShown(accessTipsTxt, !Data.unlock);
    accessTipsTxt->setText(Data.lo->access.text());
    ShowStars();
    auto [star, wear] = ArmorComcmon::GetUpStarAttrs(Data.info);
    showLines(upStarAttrTxts, star);
    showLines(wearAttrTxts, wear);
}

void ArmorUpStarComponent::ShowStars()
{
    HOTFIX(ShowStars);
    auto& counts = Config::ArmorStarConfigLO::ArmorStartCountDict();
    // One star fewer than the armour has rows: 6 rows give 5 stars. The lower bound keeps a count
    // of 0 from giving -1.
    int32_t most = std::max(valueIn(counts, Data.lo->id) - 1, 0);
    fillCells(stars, std::views::iota(0, most), [this](StateRoot& star, int32_t index) {
        // The index starts at 0, so star level 2 lights the stars 0 and 1.
        star.SetState(index < Data.info.starLevel);
    });
}

void ArmorUpStarComponent::UpStar()
{
    HOTFIX(UpStar);
    // If the armour is below its highest star but cannot rise, no request is sent.
    if (ArmorComcmon::IsMaxStar(Data.info))
        toast("已达最大星级");
    else if (ArmorComcmon::CanUpStar(Data.info))
        ArmorModule::instance->SendUpStar(Data.info.armorId);
}

void ArmorUpStarPage::OnInit()
{
    HOTFIX(OnInit);
    itemList->Init();
}

void ArmorUpStarPage::OnShow()
{
    HOTFIX(OnShow);
    object().setActive(true);
    auto& info = ArmorModule::instance->LoginInfo;
    std::vector<ArmorUpStarData> rows;
    for (auto& [key, row] : Config::ArmorConfigLO::GetAll()) {
        auto owned =
            info && info->armorInfos.contains(row->id) ? info->armorInfos[row->id] : nullptr;
        // An armour that is not owned gets a record with only its id, so the row can still show
        // its name, attributes and model; unlock then swaps the buttons for the hint on how to get
        // it.
        rows.push_back({owned ? *owned : ArmorInfo{row->id}, row, !!owned});
    }
    itemList->SetDatas(rows);
}

void ArmorUpStarPage::OnHide()
{
    HOTFIX(OnHide);
    object().setActive(false);
}

} // namespace TQ::UI
