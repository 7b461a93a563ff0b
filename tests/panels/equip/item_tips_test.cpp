#include "panels/equip/equip_test.h"

#include "modules/icon/item_icon_factory.h"
#include "modules/player/player_module.h"
#include "panels/equip/item_tips.h"

using namespace TQ;
using namespace TQ::UI;
using NetProto::RCVEnum;

namespace {

struct Tips : EquipTest {
    /// The parts that are seen and the captions of the buttons; "-" for hidden tips.
    static std::string partsOf(const Ref<ItemTips>& tips)
    {
        if (!seen(tips))
            return "-";
        std::string all;
        // The order here fixes the order in the result, whatever the layout; each seen part adds
        // three letters of its object's name, as in "des acc ".
        for (auto& part : {tips->description, tips->access, tips->basicAttribute,
                           tips->additionalAttribute, tips->preciousStones, tips->suitSeries})
            all += seen(part) ? part->name().substr(0, 3) + " " : "";
        all += seen(tips->lockBtn) ? "lock " : "";
        for (auto& button : tips->operates)
            all += seen(button) ? button->btnTxt->text() : "";
        return all;
    }
};

} // namespace

TEST_F(Tips, ShowWhatSuitsTheThing)
{
    enter();
    auto foreign = std::make_shared<EquipData>(std::make_shared<NetProto::EquipVo>(
        NetProto::EquipVo{.id = 1, .owner = 2, .baseId = 10001, .baseAttrsId = 111}));
    // The same text serves two cases: piece 10037 brings up the worn one beside it, and piece
    // 10019 is worn itself.
    const char* worn = "bas add pre sui lock 卸下强化";
    struct {
        const char* what;
        IconDataPtr thing;
        const char *current, *used;
    } cases[] = {
        {"compared", piece(10037), "bas add pre sui lock 穿戴分解", worn},
        {"worn", piece(10019), "-", worn},
        {"foreign", foreign, "bas pre ", "-"},
        {"item", item(1010), "des acc 使用", "-"},
        {"reward", ItemIconFactory::Create(RCVEnum::EQUIP, 10029, 1), "bas pre sui ", "-"},
        {"fashion", ItemIconFactory::Create(RCVEnum::FASHION, 2, 1), "des ", "-"},
        {"currency", ItemIconFactory::Create(RCVEnum::CURRENCY, 0, 5), "des ", "-"},
        {"experience", ItemIconFactory::Create(RCVEnum::EXP, 0, 5), "", "-"},
    };
    for (auto& [what, thing, current, used] : cases) {
        openTips(thing);
        auto& panel = shown<ItemTipsPanel>();
        EXPECT_EQ(partsOf(panel.currentItemTips), current) << what;
        EXPECT_EQ(partsOf(panel.usedItemTips), used) << what;
        // The code is compared first, so the attribute line is looked at for the reward alone.
        EXPECT_FALSE(thing->code == 10029 && seen(panel.currentItemTips->basicAttrs[0]))
            << "it has no record yet";
        picture(filled("tips_{0}", what));
        tap(panel.closeUbutton);
    }
}

TEST_F(Tips, ListEveryAttribute)
{
    enter();
    auto worn = piece(10019);
    worn->Vo->additionAttrs = {11, 21, 31, 41, 51};
    openTips(worn);
    auto& lines = shown<ItemTipsPanel>().usedItemTips->additionAttrs;
    EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return seen(line); }), 5);
}

TEST_F(Tips, AnArrowMarksWhatIsWorthWearing)
{
    enter();
    openTips(piece(10037));
    auto& icon = *shown<ItemTipsPanel>().currentItemTips->itemIcon;
    icon.equipIcon->showUpArrow = true;
    // Feeds the same icon again at each call, so the answer follows the level and the worn pieces
    // of that moment.
    auto isMarked = [&](const EquipPtr& equip) {
        icon.SetData(equip);
        return icon.equipIcon->upArrow->activeSelf();
    };
    auto better = piece(10037), worn = piece(10019);
    // A copy of the record, so that stripping it leaves the worn piece as it was; without
    // additional attributes it is the weaker of the two.
    auto worse = std::make_shared<EquipData>(std::make_shared<NetProto::EquipVo>(*worn->Vo));
    worse->Vo->id = 99;
    worse->Vo->wear = false;
    worse->Vo->additionAttrs.clear();
    EXPECT_TRUE(isMarked(better));
    EXPECT_FALSE(isMarked(worn));
    EXPECT_FALSE(isMarked(worse));
    PlayerModule::instance->playerVo->level = 29;
    EXPECT_FALSE(isMarked(better)) << "not yet";
    std::ranges::fill(EquipModule::instance->WearedEquips, nullptr);
    EXPECT_TRUE(isMarked(worse)) << "better than nothing";
}

TEST_F(Tips, TellOfGemsAndSuitAndLock)
{
    enter();
    openTips(piece(10019));
    auto& tips = *shown<ItemTipsPanel>().usedItemTips;
    EXPECT_EQ(tips.basicAttrs[0]->valueTxt->text(), "92") << "60, and 8 levels of 4";
    EXPECT_EQ(tips.gemAttrs[0]->nameTxt->text() + tips.gemAttrs[0]->valueTxt->text(), "攻击18");
    EXPECT_EQ(tips.gemAttrs[1]->nameTxt->text(), "未装配");
    EXPECT_FALSE(seen(tips.gemAttrs[2]));
    EXPECT_EQ(tips.suitTitle->text(), "3阶·游骑兵");
    EXPECT_EQ(tips.suitAttrTxts[2]->text(), "【6件】闪避率:+5%");
    // Red is 0 in a line whose bonus is reached and 1 in one that still lacks pieces.
    EXPECT_EQ(tips.suitAttrTxts[0]->color().r, 0) << "three pieces are worn";
    EXPECT_EQ(tips.suitAttrTxts[1]->color().r, 1);

    tap(tips.lockBtn);
    EXPECT_TRUE(piece(10019)->IsLocked());
    EXPECT_EQ(tips.lockState->CurrentState(), 1);
}

TEST_F(Tips, ButtonsActOnTheThingOfTheirOwnSide)
{
    enter();
    openTips(piece(10037));
    // Only the worn side has this caption, so the tap must take off 10019 though the tips were
    // opened for 10037.
    tap("卸下");
    EXPECT_FALSE(piece(10019)->IsWeared());
    EXPECT_EQ(owned(1052), 1) << "its gem";
    openTips(piece(10037));
    tap("穿戴");
    EXPECT_TRUE(piece(10037)->IsWeared());
    EXPECT_FALSE(shows("ItemTipsPanel"));

    openTips(item(1013));
    tap("使用");
    EXPECT_TRUE(piece(10028));
    EXPECT_EQ(owned(1013), 0);
}
