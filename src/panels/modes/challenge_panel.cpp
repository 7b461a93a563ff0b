/*
 * Runs the page from which a chapter is entered or swept, and the record lines about who has
 * cleared it. OnShow settles currentChapter before anything is drawn, because the chapter details,
 * the records and the battle and sweep buttons all read it. Listen then ties each event to the
 * part it affects, so that a change redraws that part alone. A record line picks its source by
 * recordType and builds coloured rich text from small helpers. The cache is shared state: OnShow
 * may write the chapter into it, and OnHide saves it.
 */
#include "panels/modes/challenge_panel.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/dungeon/challenge_cache_data.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/fight/fight_module.h"
#include "modules/icon/cost_name.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "panels/answers.h"
#include "panels/modes/common.h"
#include "panels/modes/sweep_panel.h"
#include "panels/widgets/fight_tips.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

using Config::DungeonChapterConfigLO;
using NetProto::ChapterRecordVo;
using NetProto::Sex;
using Cache = PCD<ChallengeCacheData>;

// Records

static std::string uncleared(const std::string& prefix)
{
    return filled("<color=#a3bdffff>{0}{1}</color>", Lang::To(prefix), Lang::To("尚未通关"));
}

std::string ChallengeRecord::GetImgString(const std::string& sprite) const
{
    HOTFIX(GetImgString, sprite);
    return filled("<color=#ffffffff><sprite n={0} w=26 h=28></color>", sprite);
}

std::string ChallengeRecord::ClearedBy(const std::string& prefix, Sex sex,
                                       const std::string& name) const
{
    HOTFIX(ClearedBy, prefix, sex, name);
    // Any sex other than MALE gets the second sprite.
    return filled("<color=#a3bdffff>{0}{1}{2}</color>", Lang::To(prefix),
                  GetImgString(sex == Sex::MALE ? "img_nan" : "img_nv"), name);
}

std::string ChallengeRecord::WithPower(int64_t fight) const
{
    HOTFIX(WithPower, fight);
    return filled("{0}<color=#ffc000ff>{1}</color>", GetImgString("img_zhali"), fight);
}

std::string ChallengeRecord::OnDay(int64_t timeStamp) const
{
    HOTFIX(OnDay, timeStamp);
    // The stamp is in milliseconds. Month and day are padded to two digits, so month 3 and day 7
    // read 03-07.
    auto day = calendar::fieldsOf(XTools::Utility::MsToWallClock(timeStamp));
    return filled("{0}<color=#eaf3ffff>{1:D4}-{2:D2}-{3:D2}</color>", GetImgString("img_time"),
                  day.year, day.month, day.day);
}

/// In one line: a long name has smaller letters.
void ChallengeRecord::ShowClear(const std::string& prefix, Sex sex, const std::string& name,
                                const std::string& rest)
{
    HOTFIX(ShowClear, prefix, sex, name, rest);
    constexpr int32_t smallest = 8;
    descTxt->setText(ClearedBy(prefix, sex, name) + rest);
    // Each pass measures the text set before it and rebuilds the line from the plain name, so the
    // size tags never nest. With a font size of 24 the name is tried at 23, 22 and so on until the
    // line fits or 8 has been used; at 8 it stays, even if the line is still too wide. The prefix
    // and the rest keep their size. A font size of 8 or less skips the loop.
    for (int32_t size = descTxt->fontSize() - 1;
         size >= smallest && descTxt->preferredWidth() > descTxt->rect().size().x; --size) {
        auto small = filled("<size={0}>{1}</size>", size, name);
        descTxt->setText(ClearedBy(prefix, sex, small) + rest);
    }
}

void ChallengeRecord::Init()
{
    HOTFIX(Init);
}

void ChallengeRecord::Refresh(int32_t chapterId)
{
    HOTFIX(Refresh, chapterId);
    auto record = DungeonModule::instance->GetGlobalChapterRecord(chapterId);
    // Self does not use the global record; it asks the module about the player's own clear by
    // chapter id.
    switch (recordType) {
    case RecordType::First:
        return SetFirstRecord(record.get());
    case RecordType::Perfect:
        return SetPerfectRecord(record.get());
    case RecordType::Self:
        return SetSelfRecord(chapterId);
    }
}

void ChallengeRecord::SetFirstRecord(Ptr<const ChapterRecordVo> record)
{
    HOTFIX(SetFirstRecord, record);
    // A missing record, an empty list and a null first entry all read as uncleared. Of several
    // players only the first is named.
    auto first = record && !record->firstPassInfo.empty() ? record->firstPassInfo[0] : nullptr;
    if (!first)
        return descTxt->setText(uncleared("全服首通："));
    ShowClear("全服首通：", first->sex, first->name, OnDay(record->firstPassTime));
}

void ChallengeRecord::SetPerfectRecord(Ptr<const ChapterRecordVo> record)
{
    HOTFIX(SetPerfectRecord, record);
    auto best = record ? record->optimalPlayerInfo : nullptr;
    if (!best)
        return descTxt->setText(uncleared("最佳通关："));
    ShowClear("最佳通关：", best->sex, best->name, WithPower(record->optimalFight));
}

void ChallengeRecord::SetSelfRecord(int32_t chapterId)
{
    HOTFIX(SetSelfRecord, chapterId);
    auto& dungeon = *DungeonModule::instance;
    auto& player = *PlayerModule::instance;
    if (!dungeon.IsComplete(chapterId))
        return descTxt->setText(uncleared("我的通关："));
    ShowClear("我的通关：", player.GetSex(), PlayerName(player.GetName()),
              WithPower(dungeon.GetPassFight(chapterId)));
}

// The page

void ChallengePanel::OnInit()
{
    HOTFIX(OnInit);
    commonMain->OnInit();
    onClick(iconBtn, this, &ChallengePanel::OnChooseBtnClick);
    onClick(travelBtn, this, &ChallengePanel::OnTravelBtnClick);
    onClick(sweepBtn, this, &ChallengePanel::OnSweepBtnClick);
    onClick(battleBtn, this, &ChallengePanel::OnBattleBtnClick);
    teamInfo->Init();
    for (auto& record : challengeRecords)
        record->Init();
}

void ChallengePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // A reference into the cache, so the assignment below stores the fallback there too.
    int32_t& chosen = Cache::data().chapter;
    // The first show takes the module's current chapter, even over a cached one. With 12 cached
    // and 15 current, 15 is shown and cached; if 9 is then put into the cache, the next show takes
    // 9. A cached 0 counts as no choice and falls back in the same way.
    if (currentChapter == 0 || chosen == 0)
        chosen = DungeonModule::instance->GetCurrentChapter();
    currentChapter = chosen;
    Listen();
    commonMain->OnShow();
    commonMain->UpdateInfo();
    UpdateChapterInfo();
    teamInviteInfo->UpdateInfo();
    UpdateRecord();
}

void ChallengePanel::Listen()
{
    HOTFIX(Listen);
    // Handlers that touch a single widget hold that widget, not the page; those that call methods
    // of the page hold the page.
    auto updateMain = [main = commonMain] { main->UpdateInfo(); };
    for (auto change :
         {EventID::PlayerLevelChange, EventID::UpdateActivities, EventID::UpdateFirstChargeInfo})
        Event.Subscribe(change, updateMain);
    Event.Subscribe(NetProto::CostType::VITALITY, updateMain);
    onPowerChange(Event, [card = commonMain->roleInfo] { card->UpdateSelf(); });
    Event.Subscribe(EventID::UpdateTeamInvites, [info = teamInviteInfo] { info->UpdateInfo(); });
    Event.Subscribe(EventID::UpdateTeamInfo, [info = teamInfo] { info->UpdateInfo(); });
    for (auto change : {EventID::OnChapterLevelChange, EventID::OnRefreshVitality})
        Event.Subscribe(change, [self = Ref(this)] { self->UpdateChapterInfo(); });
    Event.Subscribe(EventID::OnChapterRecordChange, [self = Ref(this)] { self->UpdateRecord(); });
}

void ChallengePanel::OnHide()
{
    HOTFIX(OnHide);
    Cache::Save();
}

void ChallengePanel::UpdateChapterInfo()
{
    HOTFIX(UpdateChapterInfo);
    using Config::ChapterDifficult;
    auto& dungeon = *DungeonModule::instance;
    auto chapter = DungeonChapterConfigLO::Get(currentChapter);
    // The button needs all three: the cached type is EASY, the chapter is EASY and it is complete.
    // This stands before the null check so that an unknown chapter hides the button, while the
    // other widgets keep their content.
    setShown(sweepBtn, Cache::data().currentType == ChapterDifficult::EASY && chapter &&
                           chapter->difficult == ChapterDifficult::EASY &&
                           dungeon.IsComplete(currentChapter));
    if (!chapter)
        return;
    nameTxt->setText(titleOf(*chapter));
    stageTxt->setText(Lang::To("最高层数：{0}/{1}", dungeon.GetCurrentProgress(currentChapter),
                               lengthOf(*chapter)));
    Helper::SetSprite(icon.get(), chapter->icon, true);
    // Only the first cost is shown; an empty list leaves the widget unchanged.
    if (!chapter->challengeCostStr.empty())
        cost->SetData(chapter->challengeCostStr.front(), true);
    setShown(teamInfo, chapter->team);
    if (chapter->team)
        teamInfo->UpdateInfo();
}

void ChallengePanel::UpdateRecord()
{
    HOTFIX(UpdateRecord);
    for (auto& record : challengeRecords)
        record->Refresh(currentChapter);
}

void ChallengePanel::OnChooseBtnClick()
{
    HOTFIX(OnChooseBtnClick);
    showPanel("ChapterSelectPanel");
}

void ChallengePanel::OnTravelBtnClick()
{
    HOTFIX(OnTravelBtnClick);
    showPanel("TravelTips");
}

void ChallengePanel::OnBattleBtnClick()
{
    HOTFIX(OnBattleBtnClick);
    // The wait for the fight begins in the success callback, not on the tap.
    DungeonModule::instance->send_startChallenge(
        currentChapter, onSuccess([] { FightModule::instance->AwaitFight(); }));
}

void ChallengePanel::OnSweepBtnClick()
{
    HOTFIX(OnSweepBtnClick);
    auto chapter = DungeonChapterConfigLO::Get(currentChapter);
    if (!chapter)
        return;
    bool hasVitality = false;
    int32_t withItems = 0, withCurrency = 0;
    // The returned count is not needed here; the call is made for hasVitality.
    SweepCostProxy::GetMaxSweepCount(*chapter, hasVitality);
    // Asks about a single sweep and fills the two counters, which choose the price to quote:
    // withItems of 1 takes the item price below, 0 the currency price.
    bool isPaid = SweepCostProxy::CanSweepAll(*chapter, 1, withItems, withCurrency);
    if (!maySweep(*chapter, hasVitality, isPaid))
        return;
    auto& price = withItems > 0 ? chapter->sweepItemCostStr : chapter->sweepCurrencyCostStr;
    auto question = Lang::To("{0}{1}{2}{3}{4}<color=#00eaffff>{5}</color>{6}?",
                             Lang::To("是否花费"), ToFormatStr(entryOf(chapter->challengeCostStr)),
                             Lang::To("和"), ToFormatStr(entryOf(price)), Lang::To("进行一次"),
                             std::string(chapter->name), Lang::To("扫荡"));
    // The chapter id is copied, so the sweep opened after the confirmation is for the chapter
    // named in the question, even if currentChapter has changed since.
    auto sweep = [id = currentChapter] { showPanel("SweepPanel", SweepPanel::OpenData{id, true}); };
    confirm(*this, Lang::To("扫荡"), question, sweep);
}

std::string ChallengePanel::ToFormatStr(const Config::CostSO& cost)
{
    HOTFIX_STATIC(ToFormatStr, cost);
    using enum NetProto::CostType;
    // costName is asked for these three types only; any other type shows its amount with an empty
    // name.
    bool isNamed = cost.type == VITALITY || cost.type == ITEM || cost.type == CURRENCY;
    return filled("<color=#00eaffff>{0}</color>{1}<color=#1ee719ff>{2}</color>", cost.amount,
                  Lang::To("个"), isNamed ? costName(cost) : "");
}

} // namespace TQ::UI
