#include "panels/equip/equip_test.h"

#include "modules/vitality/vitality_module.h"
#include "panels/equip/batch_use_panels.h"
#include "panels/equip/equip_operate_panel.h"
#include "panels/equip/gem_synthesis_panel.h"
#include "panels/equip/reslove_panels.h"
#include "panels/equip/suit_attribute_panel.h"
#include "panels/player/player_panel.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

struct Forge : EquipTest {
    // Signs in by itself, because piece() needs the pack, so a test using this must not call
    // enter() as well.
    EquipOperatePanel& openOn(EquipOperateType tab)
    {
        enter();
        return open<EquipOperatePanel>(EquipOperateData{tab, piece(10019)});
    }
    // The gain is added only while it is visible: "攻击92+4" has one, "攻击116" stands for a line with
    // nothing more to gain.
    static std::string lineOf(const Ref<AttributeItem>& line)
    {
        return line->nameTxt->text() + line->valueTxt->text() +
               (seen(line->diffObj) ? line->diffValueTxt->text() : "");
    }
};
using Bag = EquipTest;

} // namespace

TEST_F(Bag, BelongsToWhoeverSignsIn)
{
    // Changed before signing in, so that ownership has to follow the id of this session and not a
    // fixed one.
    world.player.id = 7'000'500;
    enter();
    auto worn = piece(10019);
    EXPECT_TRUE(worn->BelongMe());
    EXPECT_TRUE(piece(10037)->BelongMe());
}

TEST_F(Bag, HoldsAnEntryForEachThingThatDoesNotStack)
{
    // Three of 701 and three of 1051 become six entries of amount 1, while the three of 1002 share
    // the seventh. That is why index 2 holds 1 and index 6 holds 3.
    auto given = world.give("4_701_3,2_1051_3,2_1002_3");
    ASSERT_EQ(given.size(), 7u);
    EXPECT_EQ(given[2].amount, 1);
    EXPECT_EQ(given[6].amount, 3);
    enter();
    EXPECT_EQ(std::ranges::count(ItemModule::instance->GetAll(PackType::All), 1051,
                                 [](auto& entry) { return entry->code; }),
              4 + 3);
    // The three join the 600 already in the pack. Other tests count on the same 600.
    EXPECT_EQ(owned(1002), 603);
}

TEST_F(Forge, UpgradesThePartOfTheChosenPiece)
{
    enter();
    openTips(piece(10019));
    tap("强化");
    auto& panel = shown<EquipOperatePanel>();
    auto& page = *panel.upgradePage;
    EXPECT_EQ(lineOf(page.basicAttrs[0]), "攻击92+4");
    picture("upgrade");
    tap(page.upgradeBtn);
    EXPECT_EQ(page.levelTxt->text(), "等级：9/30");
    EXPECT_EQ(lineOf(page.basicAttrs[0]), "攻击96+4");
    // The result mark comes only after the effect, so it is missing right after the tap and there
    // 1.2 seconds later.
    EXPECT_FALSE(seen(panel.endPos));
    pass(1.2);
    EXPECT_TRUE(seen(panel.endPos));
    picture("upgraded");
    hidePanel("EquipOperatePanel");
    settle();
    open<EquipOperatePanel>(EquipOperateData{EquipOperateType::Upgrade, piece(10019)});
    // The panel object is reused, so a mark left from the last upgrade would still show here.
    EXPECT_FALSE(seen(panel.endPos)) << "nothing was upgraded";

    tap(row<EquipItemComponent>(panel.equipList, 1).button);
    tap(page.superUpgradeBtn);
    EXPECT_EQ(page.levelTxt->text(), "等级：15/30");
    EXPECT_EQ(piece(10020)->GetLevel(), 15);

    // Drops the earlier requests, so the empty read below proves that a lack of scrap is noticed
    // before anything is sent.
    asked();
    ItemModule::instance->itemVos.clear();
    tap(page.upgradeBtn);
    EXPECT_TRUE(reads("废铁不足"));
    EXPECT_EQ(asked(), "");

    // Levels are kept by part, not by piece, so this write reaches the piece on show. At 60 it is
    // beyond the limit of 30, where the difference to the limit would be negative and must be
    // hidden.
    EquipModule::instance->WearedLvs[NetProto::PartType::CLOTHES] = 60;
    // The write above tells nobody, so the event makes the page read the level again.
    EventSet::Global().fireEvent(EventID::UpdatePackItem);
    EXPECT_TRUE(seen(page.maxTips) && !seen(page.upgradeBtn) && !seen(page.superUpgradeBtn));
    EXPECT_FALSE(seen(page.basicAttrs[0]->diffObj)) << "a loss shown as a gain";
}

TEST_F(Forge, RecastsUpToTheLastStep)
{
    auto& panel = openOn(EquipOperateType::Recast);
    auto& page = *panel.recastPage;
    EXPECT_EQ(lineOf(page.basicAttrs[0]), "攻击92+12");
    EXPECT_EQ(lineOf(page.additionalAttrs[0]), "治疗量8+4");
    EXPECT_FALSE(seen(panel.recastTips));
    tap(page.recastBtn);
    picture("recast");
    tap(page.recastBtn);
    // Two steps of 12 lead from 92 to 116, and two of 4 from 8 to 16. No gain follows because
    // there is no further step.
    EXPECT_EQ(lineOf(page.basicAttrs[0]), "攻击116");
    EXPECT_EQ(lineOf(page.additionalAttrs[0]), "治疗量16");
    EXPECT_TRUE(seen(panel.recastTips) && seen(page.maxTips) && !seen(page.recastBtn));
    tap(panel.upgradeBtn);
    // The tips belong to the panel and not to the recast page, so changing the tab has to hide
    // them separately.
    EXPECT_FALSE(seen(panel.recastTips));
}

TEST_F(Forge, SetsOnlyGemsThatFit)
{
    auto& slots = openOn(EquipOperateType::Mosaic).mosaicPage->gemList;
    ASSERT_EQ(slots->rowCount(), 2);
    picture("inlay");
    tap(row<MosaicItemComponent>(slots, 1).addBtn);
    auto& gems = shown<GemSelectPanel>().itemList;
    EXPECT_EQ(gems->rowCount(), 6) << "the two of life are for clothes";
    picture("gems");
    tap(row<GemSelectComponent>(gems, 4).mosaicBtn);
    EXPECT_FALSE(shows("GemSelectPanel"));
    EXPECT_EQ(lineOf(row<MosaicItemComponent>(slots, 1).attributeItem), "攻击+36");

    tap(row<MosaicItemComponent>(slots, 0).removeBtn);
    EXPECT_TRUE(seen(row<MosaicItemComponent>(slots, 0).addTips));
    // The 1052 taken out of the first slot is back in the pack, and the only 1053 now sits in the
    // second.
    EXPECT_EQ(std::pair(owned(1052), owned(1053)), std::pair(1, 0));
}

TEST_F(Forge, StandsWithoutAnythingWorn)
{
    enter();
    auto& suits = open<SuitAttributePanel>();
    EXPECT_EQ(suits.currentSuit->suitInfoTxt->text(), "(当前)10级优秀套装");
    EXPECT_EQ(suits.nextSuit->suitInfoTxt->text(), "(下一级)10级精良套装");
    picture("suits");
    tap(suits.closeUbutton);

    // Empty places are null entries, not a shorter list, so the panels must cope with null in each
    // of them.
    std::ranges::fill(EquipModule::instance->WearedEquips, nullptr);
    open<SuitAttributePanel>();
    EXPECT_TRUE(reads("需要装备6件") && reads("品质已满"));
    EXPECT_EQ(suits.currentSuit->attributeList->rowCount(), 0);

    auto& panel = open<EquipOperatePanel>();
    EXPECT_FALSE(seen(panel.upgradePage));
    open<EquipOperatePanel>(EquipOperateData{EquipOperateType::Upgrade, piece(10037)});
    // A refresh must keep the chosen piece, even though nothing is worn that the panel could fall
    // back on.
    EventSet::Global().fireEvent(EventID::UpdatePackItem);
    EXPECT_TRUE(seen(panel.upgradePage) && panel.currentEquip == piece(10037));
}

TEST_F(Bag, ThreeGemsOfAKindMakeTheNext)
{
    enter();
    auto& panel = open<GemSynthesisPanel>();
    // Taps a row and describes the outcome: three marks for the slots, then five for the first
    // rows, with o for chosen, x for locked and a dot for free. "oo_ oo..x" means two slots
    // filled, rows 0 and 1 chosen, rows 2 and 3 free, and row 4 locked as another kind.
    auto pick = [&](int32_t index) {
        tap(row<GemItemComponent>(panel.gemList, index).button);
        std::string state;
        for (auto& slot : panel.gemIcons)
            state += seen(slot) ? "o" : "_";
        state += " ";
        for (int32_t i = 0; i < 5; ++i) {
            auto& gem = row<GemItemComponent>(panel.gemList, i);
            state += seen(gem.selected) ? "o" : seen(gem.locked) ? "x" : ".";
        }
        return state;
    };
    EXPECT_TRUE(seen(row<GemItemComponent>(panel.gemList, 0).badge->rootObj));
    EXPECT_FALSE(seen(row<GemItemComponent>(panel.gemList, 4).badge->rootObj));
    EXPECT_EQ(pick(4), "o__ xxxxo");
    EXPECT_EQ(pick(4), "___ .....");
    EXPECT_EQ(pick(0), "o__ o...x");
    // A tap on a locked row changes nothing.
    EXPECT_EQ(pick(4), "o__ o...x");
    EXPECT_EQ(pick(1), "oo_ oo..x");
    picture("synthesis");
    // With three chosen, row 3 is locked too although it is of the same kind.
    EXPECT_EQ(pick(2), "ooo oooxx");
    // Taking out the middle gem leaves a gap, and the others don't move up. The next choice fills
    // that gap.
    EXPECT_EQ(pick(1), "o_o o.o.x");
    tap(panel.synthesisBtn);
    EXPECT_TRUE(reads("请选择要合成的宝石"));
    EXPECT_EQ(pick(3), "ooo oxoox");
    tap(panel.synthesisBtn);
    // The request names the kind that is used up, 1051, and not the 1052 that comes out.
    EXPECT_EQ(asked(), R"(21/9 {"targetGemId":1051})");
    EXPECT_EQ(owned(1052), 1);
    // Three rows leave and one comes, so eight become six.
    EXPECT_EQ(panel.gemList->rowCount(), 6);
    EXPECT_FALSE(seen(panel.gemIcons[0]));
}

TEST_F(Bag, ARefusalLeavesTheGemsWhereTheyAre)
{
    // The refusal is thrown inside the answer, so the request does go out and the panels have to
    // deal with a failed reply: the gems stay in their slots, no effect plays and the selection
    // remains open.
    auto refuse = [](auto&) -> Any { throw StandIn::Refusal{-2}; };
    world.answer(21, 7, refuse);
    world.answer(21, 9, refuse);
    enter();
    auto& synthesis = open<GemSynthesisPanel>();
    for (int32_t index : {0, 1, 2})
        tap(row<GemItemComponent>(synthesis.gemList, index).button);
    tap(synthesis.synthesisBtn);
    EXPECT_TRUE(seen(synthesis.gemIcons[2]) && !seen(synthesis.effect));

    auto& gems = open<GemSelectPanel>(GemSelectData{piece(10019), 1});
    tap(row<GemSelectComponent>(gems.itemList, 0).mosaicBtn);
    EXPECT_TRUE(shows("GemSelectPanel"));
}

TEST_F(Bag, FiltersPickWhatIsTakenApartOnce)
{
    enter();
    auto& panel = open<BatchReslovePanel>();
    EXPECT_EQ(panel.equipList->rowCount(), 10) << "without the locked one";
    tap(panel.resloveBtn);
    EXPECT_EQ(asked(), "");
    // Values are positions in the two dropdowns. Position 0 sets no limit, but with both at 0
    // nothing is picked. Two filters narrow each other, and the selection starts afresh each time:
    // 4 pieces for {2, 3}, then 9 for {3, 0}.
    struct {
        int32_t grade, quality;
        size_t picked;
    } cases[] = {{0, 3, 8}, {2, 3, 4}, {3, 0, 9}, {0, 0, 0}};
    for (auto [grade, quality, picked] : cases) {
        panel.gradeDpd->setValue(grade);
        panel.qualityDpd->setValue(quality);
        EXPECT_EQ(panel.selectedEquips.size(), picked) << grade << " " << quality;
    }
    tap(panel.qualityDpd);
    picture("dismantle_filter");
    tap("普通及以下");
    // Written directly into the module, so the tap on a row that follows is what makes the rewards
    // show it.
    EquipModule::instance->DecompositionAmount = 7;
    tap(row<ResloveItemComponent>(panel.equipList, 0).btn);
    EXPECT_EQ(panel.rewards[0]->num->text() + panel.rewards[1]->num->text(), "x45x7");
    picture("dismantle");

    pass(0.1); // from here on the frames make the time
    tap(panel.resloveBtn);
    // Throws away what the first tap sent. The second tap falls into the running effect and must
    // add nothing.
    asked();
    tap(panel.resloveBtn);
    EXPECT_EQ(asked(), "") << "while the sparks fly";
    pass(1.1);
    EXPECT_TRUE(reads("装备分解成功"));
    EXPECT_EQ(panel.equipList->rowCount(), 6);
    // The 45 shown beforehand on top of the 600 in the pack.
    EXPECT_EQ(owned(1002), 645);
}

TEST_F(Bag, LeavingWhileTheSparksFlyEndsTheWait)
{
    enter();
    auto& bag = page<PlayerPanel>();
    tap(bag.equipBtn);
    int32_t all = bag.itemView->rowCount();
    auto& panel = open<BatchReslovePanel>();
    tap(row<ResloveItemComponent>(panel.equipList, 0).btn);
    pass(0.1);
    tap(panel.resloveBtn);
    // The piece still counts while the effect runs. Hiding the panel must end the wait at once, or
    // the bag would keep showing something that is gone.
    EXPECT_EQ(bag.itemView->rowCount(), all);
    panel.Hide(false);
    EXPECT_EQ(bag.itemView->rowCount(), all - 1);
}

TEST_F(Bag, OnePieceIsTakenApartFromItsTips)
{
    enter();
    auto& bag = page<PlayerPanel>();
    tap(bag.equipBtn);
    int32_t all = bag.itemView->rowCount();
    openTips(piece(10029));
    tap("分解");
    auto& panel = shown<SingleReslovePanel>();
    EXPECT_EQ(panel.rewards[0]->num->text(), "x20");
    EXPECT_FALSE(seen(panel.rewards[2]));
    picture("dismantle_one");
    tap(panel.resloveBtn);
    EXPECT_FALSE(piece(10029) || shows("SingleReslovePanel"));
    EXPECT_EQ(bag.itemView->rowCount(), all - 1);
}

TEST_F(Bag, PiecesThatAreTakenApartGiveTheirModsBack)
{
    enter();
    auto& equips = *EquipModule::instance;
    // Counts entries, not amounts, so two mods merged into one entry would be noticed.
    auto mods = [] {
        return std::ranges::count(ItemModule::instance->GetAllGems(true), 1051,
                                  [](auto& gem) { return gem->code; });
    };
    std::vector<EquipPtr> old{piece(10026), piece(10027)};
    for (auto& one : old)
        equips.SendMosaic(one, 1051, 0, {});
    equips.SendMosaic(old[0], 1053, 1, {});
    // The requests are sent without a panel, so the replies have to be awaited before counting.
    // Two of the four loose mods are then in the pieces.
    settle();
    EXPECT_EQ(mods(), 2);
    equips.SendDecomposition(old, {});
    settle();
    EXPECT_EQ(mods(), 4) << "each in a place of its own";
    EXPECT_EQ(owned(1053), 1);
    EXPECT_EQ(owned(1002), 630);
}

TEST_F(Bag, APotionRestoresVitality)
{
    enter();
    auto& vitality = *VitalityModule::instance;
    int32_t before = vitality.Owned();
    openTips(item(1001));
    picture("potion");
    tap("使用");
    tap(shown<ItemBatchUsePanel>().maxBtn);
    tap(shown<ItemBatchUsePanel>().useBtn);
    EXPECT_EQ(vitality.Owned(), before + 15);
    EXPECT_EQ(owned(1001), 0);
}

TEST_F(Bag, AStackIsUsedInAnyAmountThatItHas)
{
    enter();
    openTips(item(1012));
    tap("使用");
    auto& panel = shown<ItemBatchUsePanel>();
    picture("use");
    // The panel starts at the full amount, so a single tap up already goes over it.
    tap(panel.addBtn);
    EXPECT_TRUE(reads("选择道具数量不能大于最大数量"));
    tap(panel.maxBtn);
    tap(panel.cutBtn);
    tap(panel.cutBtn);
    // The refused cut leaves the amount at 1, and that is what the request carries.
    EXPECT_TRUE(reads("选择数量不能小于1"));
    tap(panel.useBtn);
    EXPECT_EQ(asked(), R"(19/2 {"baseId":1012,"amount":1})");
    EXPECT_FALSE(shows("ItemBatchUsePanel"));
}

TEST_F(Bag, ABoxGivesWhatWasChosenLast)
{
    enter();
    auto& panel = open<ItemBoxBatchUsePanel>(item(1014));
    // Tapping the chosen reward again keeps it, unlike in the gem list, where a second tap takes
    // it out.
    for (int32_t index : {0, 1, 1})
        tap(row<RewardSelectItemComponent>(panel.rewardList, index).btn);
    EXPECT_FALSE(seen(row<RewardSelectItemComponent>(panel.rewardList, 0).selected));
    EXPECT_TRUE(seen(row<RewardSelectItemComponent>(panel.rewardList, 1).selected));
    picture("box");
    tap(panel.useBtn);
    EXPECT_EQ(asked(), R"(19/4 {"baseId":1014,"amount":2,"index":1})");

    open<ItemBoxBatchUsePanel>(item(1015));
    tap(panel.useBtn);
    // The same panel opens for another box, and -1 shows that the earlier choice of 1 was dropped.
    // The request is still sent, and the panel stays open with a message.
    EXPECT_EQ(asked(), R"(19/4 {"baseId":1015,"amount":1,"index":-1})");
    EXPECT_TRUE(shows("ItemBoxBatchUsePanel") && reads("请先选择奖励"));
}

TEST_F(Bag, BooksAreLearntOneByOne)
{
    world.give("2_1303_3");
    enter();
    auto& panel = open<ItemBatchUsePanel>(item(1303));
    // Three books less one cut leaves two. Each takes a request of its own, as the message has no
    // amount.
    tap(panel.cutBtn);
    tap(panel.useBtn);
    std::string learn = R"(29/1 {"skillId":403,"useItem":true})";
    EXPECT_EQ(asked(), learn + "; " + learn);
    EXPECT_FALSE(shows("ItemBatchUsePanel"));
}
