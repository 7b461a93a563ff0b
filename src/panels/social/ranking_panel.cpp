/*
 * Shows one ranking at a time together with the player's own row. Choose sets the headings and
 * requests the entries, and its callback runs RefreshData, which fills the list and then RankSelf.
 * Entries don't carry the type of their ranking: ShowValue gets it from the module's rankingVo, so
 * that record decides how each value is read. RankSelf builds an entry from the player's modules
 * and draws it through the same Show; it dereferences rankingVo, so its callers check that first.
 */
#include "panels/social/ranking_panel.h"

#include "config/records/content/sect.h"
#include "engine/reflection/adapt.h"
#include "modules/adventure/adventure_module.h"
#include "modules/crusade/crusade_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/player/player_module.h"
#include "modules/ranking/ranking_module.h"
#include "modules/sect/sect_module.h"
#include "modules/train/train_module.h"
#include "panels/widgets/fight_tips.h"

namespace TQ::UI {
namespace {

using NetProto::CommonRankItemVo;
using NetProto::RankingType;
using enum RankingType;

std::string sectText(int32_t sectId)
{
    // Ids below 1 stand for no sect and aren't looked up; a lookup that gives null ends in the
    // same text.
    auto sect = sectId < 1 ? nullptr : Config::SectConfigLO::Get(sectId);
    return sect ? Lang::To("基地：{0}", sect->name.text()) : Lang::To("基地：无");
}

/// 0 before the first one.
int32_t furthestMap(Config::ChapterDifficult difficulty)
{
    int32_t chapter = 0, map = 0;
    // The map counts only if the call reports progress; the chapter isn't needed, since ShowMap
    // finds it through the map.
    return DungeonModule::instance->GetDifficcultyProgress(difficulty, chapter, map) ? map : 0;
}

// The result must mean what ShowValue expects for the type: a map id for the three dungeon
// rankings, a level for training, a plain number for the others.
int64_t ownValue(RankingType type)
{
    auto& training = TrainModule::instance->trainInfoVo;
    switch (type) {
    case PLAYER_LEVEL:
        return PlayerModule::instance->GetLevel();
    case DUNGEON_EASY:
        return furthestMap(Config::ChapterDifficult::EASY);
    case DUNGEON_ELITE:
        return furthestMap(Config::ChapterDifficult::ELITE);
    case DUNGEON_EPIC:
        return furthestMap(Config::ChapterDifficult::EPIC);
    case TRAIN_LEVEL:
        // Without training info the player counts as level 1.
        return training ? training->currentLv : 1;
    case PLAYER_FIGHT:
        return PlayerModule::instance->GetFight();
    case CRUSADE:
        return CrusadeModule::instance->crusadeBossInfoVo.dailyAccumulativeDamage;
    case ADVENTURE:
        return AdventureModule::instance->LoginInfo.currentDayLevel;
    }
    return 0;
}

} // namespace

void RankingCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // Ranks start at 0, so the listed ones run from 0 to PLACES - 1.
    if (auto entry = item.as<CommonRankItemVo>())
        Show(*entry, entry->rank >= 0 && entry->rank < RankingPanel::PLACES);
}

void RankingCompontent::Show(const CommonRankItemVo& entry, bool isListed)
{
    HOTFIX(Show, entry, isListed);
    // Ranks 0, 1 and 2 have a state each and all later ones share 3: rank 7 gives 3. State 4 is
    // for an entry that isn't listed.
    state_Rank->CurrentState(isListed ? std::min(entry.rank, 3) : 4);
    // Rank 0 is written as 1. It is widened before adding, so the largest int32_t can't overflow.
    txt_Rank->setText(entry.rank < 0 ? Lang::To("未上榜")
                                     : std::to_string(int64_t(entry.rank) + 1));
    roleIcon->SetData(entry.sex, entry.level);
    txt_Name->setText(entry.name);
    txt_Sect->setText(sectText(entry.camp));
    // A row may be filled again, and ShowMap and ShowTraining draw nothing when their lookup gives
    // null; the former value would then stay.
    ShowOne(""); // of a value that no table explains
    if (auto& ranking = RankingModule::instance->rankingVo)
        ShowValue(ranking->type, entry.value);
}

void RankingCompontent::ShowValue(RankingType type, int64_t value)
{
    HOTFIX(ShowValue, type, value);
    auto& ranking = *RankingModule::instance;
    // Ids and levels are int32_t. Clamping keeps a huge value from wrapping round to the id of
    // some other record.
    auto id = saturate<int32_t>(value);
    switch (type) {
    case PLAYER_LEVEL:
        return ShowOne(Lang::To("LV.{0}", value));
    case DUNGEON_EASY:
        // 0 means that no map has been reached, as furthestMap returns it, and is shown as the
        // first map of the difficulty.
        return ShowMap(id ? id : ranking.DUNGEONCHAPTER_EASY_FIRST());
    case DUNGEON_ELITE:
        return ShowMap(id ? id : ranking.DUNGEONCHAPTER_ELITE_FIRST());
    case DUNGEON_EPIC:
        return ShowMap(id ? id : ranking.DUNGEONCHAPTER_EPIC_FIRST());
    case TRAIN_LEVEL:
        return ShowTraining(id);
    case PLAYER_FIGHT:
    case CRUSADE:
        // Fight and damage are written from the full 64-bit value, not from the clamped id.
        return ShowOne(std::to_string(value));
    case ADVENTURE:
        return ShowOne(Lang::To("{0}关", value));
    }
}

void RankingCompontent::ShowOne(const std::string& value)
{
    HOTFIX(ShowOne, value);
    state_Value->CurrentState(0);
    txt_Value->setText(value);
}

void RankingCompontent::ShowTwo(const std::string& title, const std::string& value)
{
    HOTFIX(ShowTwo, title, value);
    state_Value->CurrentState(1);
    txt_DoubleTitle->setText(title);
    txt_DoubleValue->setText(value);
}

void RankingCompontent::ShowMap(int32_t mapId)
{
    HOTFIX(ShowMap, mapId);
    auto map = dungeonMapConfigLO = Config::DungeonMapConfigLO::Get(mapId);
    // The chapter is reached through the map, so an unknown map id leaves both members null and
    // the row's value empty.
    auto chapter = dungeonChapterConfigLO =
        map ? Config::DungeonChapterConfigLO::Get(map->chapterId) : nullptr;
    if (chapter)
        ShowTwo(chapter->name.text(), Lang::To("{0}关", map->lv));
}

void RankingCompontent::ShowTraining(int32_t level)
{
    HOTFIX(ShowTraining, level);
    constexpr int32_t stageLevels = 11;
    if (auto row = Config::TrainLevelConfigLO::Get(level))
        ShowTwo(row->name.text(),
                StarsText(row->var.text(),
                          row->needExp ? std::optional(level % stageLevels) : std::nullopt));
}

/// Without stars: the highest level.
std::string RankingCompontent::StarsText(const std::string& stage,
                                         std::optional<int32_t> stars) const
{
    HOTFIX(StarsText, stage, stars);
    return stars ? Lang::To("({0}{1}星)", stage, *stars) : Lang::To("({0}10星)", stage);
}

// Differs from the list rows in its full-width brackets and in calling the highest level full
// instead of writing 10 stars.
std::string RankSelf::StarsText(const std::string& stage, std::optional<int32_t> stars) const
{
    HOTFIX(StarsText, stage, stars);
    return stars ? Lang::To("（{0}{1}星）", stage, *stars) : Lang::To("（{0}满星）", stage);
}

void RankSelf::SetData()
{
    HOTFIX(SetData);
    auto& player = *PlayerModule::instance;
    auto& ranking = *RankingModule::instance->rankingVo;
    // Only the rank comes from the last answer; the rest is read from the modules now, so a change
    // shows without a new request. Here a rank beyond PLACES still counts as listed.
    Show({.rank = ranking.rank,
          .name = player.GetName(),
          .level = player.GetLevel(),
          .value = ownValue(ranking.type),
          .sex = player.GetSex(),
          .camp = SectModule::instance->sectInfoVo->sectId},
         ranking.rank >= 0);
}

void RankingPanel::OnInit()
{
    HOTFIX(OnInit);
    ranking_TileView->Init();
    setShown(rankSelf, false); // until a ranking has come
    // This is a copy, so the translated texts take effect only through setOptions below.
    auto options = dropdown->options();
    for (auto& option : options)
        option.text = Lang::To(option.text);
    dropdown->setOptions(options);
    dropdown->onValueChanged.add([self = Ref(this)](int32_t ranking) { self->Choose(ranking); });
}

void RankingPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    onPowerChange(Event, [self = Ref(this)] {
        // Power can change before the first answer has come, when there is no ranking to
        // dereference.
        if (RankingModule::instance->rankingVo)
            self->rankSelf->SetData();
    });
    OnRefresh(args);
}

void RankingPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto type = fit<RankingType>(args); // scripts know its number
    // Set silently so that the listener doesn't call Choose as well. The explicit call below also
    // works when the dropdown already has this value. Arguments without a type select ranking 0.
    dropdown->setSilently(type ? int32_t(*type) : 0);
    Choose(dropdown->value());
}

void RankingPanel::Choose(int32_t ranking)
{
    HOTFIX(Choose, ranking);
    // Indexed by the ranking's number, so the order has to follow RankingType.
    static constexpr struct {
        const char *title, *column;
    } headings[] = {
        {"等级排行榜", "等级"},     {"进度排行榜", "进度"},     {"进度排行榜", "进度"},
        {"进度排行榜", "进度"},     {"训练排行榜", "训练"},     {"战力排行榜", "战力"},
        {"讨伐排行榜", "累计伤害"}, {"探险排行榜", "今日最高"},
    };
    CurrentRanking = ranking;
    // The cast turns a negative number into a huge one, so a single comparison rejects both ends;
    // the headings then stay as they are.
    if (size_t(ranking) < std::size(headings)) {
        txt_Name->setText(Lang::To(headings[ranking].title));
        txt_TitleValue->setText(Lang::To(headings[ranking].column));
    }
    RankingModule::instance->SendGetRankList(RankingType(ranking), 0, PLACES - 1,
                                             [self = Ref(this)] { self->RefreshData(); });
}

void RankingPanel::RefreshData()
{
    HOTFIX(RefreshData);
    if (!RankingModule::instance->rankingVo)
        return;
    // A copy: dropping the null entries leaves the module's own list untouched.
    auto entries = RankingModule::instance->commonRankItemVoList();
    std::erase(entries, nullptr);
    ranking_TileView->SetDatas(entries); // first: the old entries mean nothing in the new ranking
    ranking_TileView->ScrollToTop();
    setShown(rankSelf, true);
    rankSelf->SetData();
}

} // namespace TQ::UI
