/*
 * Declares the chapter page and its record lines. ChallengePanel holds the id of the chapter in
 * view and hands it to its ChallengeRecords, each of which decides by recordType whose clear it
 * describes. The page calls Init on them from its own OnInit, and Refresh at every show and record
 * change.
 */
#pragma once
#include "panels/main/common_main.h"
#include "panels/modes/team.h"
#include "panels/widgets/common_cost.h"
#include "ui/panels/sub_panel.h"
#include "ui/richtext/symbol_text.h"

namespace TQ::NetProto {
// Used here only behind pointers, so the header needs no full definition.
struct ChapterRecordVo;
}

namespace TQ::UI {

/// One line about who has cleared a chapter.
class ChallengeRecord : public Component {
public:
    // First is 0 and therefore what a recordType holds until it is set.
    enum class RecordType : int32_t { First, Perfect, Self };

    void Init();
    void Refresh(int32_t chapterId);

    RecordType recordType{};
    Ref<QEL::SymbolText> descTxt;

private:
    // Null: nobody has.
    void SetFirstRecord(Ptr<const NetProto::ChapterRecordVo> record);
    void SetPerfectRecord(Ptr<const NetProto::ChapterRecordVo> record);
    void SetSelfRecord(int32_t chapterId);
    // Shared by all three kinds; rest is the ending that differs, a day for First and a power for
    // the others.
    void ShowClear(const std::string& prefix, NetProto::Sex sex, const std::string& name,
                   const std::string& rest);
    std::string GetImgString(const std::string& sprite) const;
    std::string ClearedBy(const std::string& prefix, NetProto::Sex sex,
                          const std::string& name) const;
    std::string WithPower(int64_t fight) const;
    std::string OnDay(int64_t timeStamp) const;

    REFLECT_DERIVED(ChallengeRecord, Component, recordType, descTxt, Init, Refresh)
};

/// The page of the main screen from which the player sets out into a chapter.
class ChallengePanel : public SubPanel {
public:
    Ref<CommonMain> commonMain;
    Ref<Image> icon;
    Ref<Text> nameTxt, stageTxt;
    Ref<Button> iconBtn, travelBtn, sweepBtn, battleBtn;
    Ref<CommonCost> cost;
    Ref<TeamInviteInfoBtn> teamInviteInfo;
    Ref<TeamInfo> teamInfo;
    std::vector<Ref<ChallengeRecord>> challengeRecords;
    Ref<StateRoot> redState;
    // Set in OnShow, which takes 0 as the sign to start from the module's current chapter instead
    // of the cached one.
    int32_t currentChapter = 0; // before the first show

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void Listen();
    void UpdateChapterInfo();
    void UpdateRecord();
    void OnChooseBtnClick();
    void OnTravelBtnClick();
    void OnSweepBtnClick();
    void OnBattleBtnClick();
    // Static because the result depends on the cost alone.
    static std::string ToFormatStr(const Config::CostSO& cost);

    REFLECT_DERIVED(ChallengePanel, SubPanel, commonMain, icon, nameTxt, stageTxt, iconBtn,
                    travelBtn, sweepBtn, battleBtn, cost, teamInviteInfo, teamInfo,
                    challengeRecords, redState, currentChapter)
};

} // namespace TQ::UI
