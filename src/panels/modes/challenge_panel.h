#pragma once
#include "panels/main/common_main.h"
#include "panels/modes/team.h"
#include "panels/widgets/common_cost.h"
#include "ui/panels/sub_panel.h"
#include "ui/richtext/symbol_text.h"

namespace TQ::NetProto {
struct ChapterRecordVo;
}

namespace TQ::UI {

/// One line about who has cleared a chapter.
class ChallengeRecord : public Component {
public:
    enum class RecordType : int32_t { First, Perfect, Self };

    void Refresh(int32_t chapterId);

    RecordType recordType{};
    Ref<QEL::SymbolText> descTxt;

private:
    // Null: nobody has.
    void SetFirstRecord(Ptr<const NetProto::ChapterRecordVo> record);
    void SetPerfectRecord(Ptr<const NetProto::ChapterRecordVo> record);
    void SetSelfRecord(int32_t chapterId);

    REFLECT_DERIVED(ChallengeRecord, Component, recordType, descTxt, Refresh)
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
    static std::string ToFormatStr(const Config::CostSO& cost);

    REFLECT_DERIVED(ChallengePanel, SubPanel, commonMain, icon, nameTxt, stageTxt, iconBtn,
                    travelBtn, sweepBtn, battleBtn, cost, teamInviteInfo, teamInfo,
                    challengeRecords, currentChapter)
};

} // namespace TQ::UI
