#pragma once
#include "config/records/combat/dungeon.h"
#include "engine/ui/dropdown.h"
#include "net/messages/ranking.h"
#include "panels/widgets/role_widgets.h"

namespace TQ::UI {

/// The row of a CommonRankItemVo in the ranking that was fetched last.
class RankingCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> state_Rank;  // 0 to 2: medals, 3: a number, 4: outside of the list
    Ref<StateRoot> state_Value; // 0: one text, 1: a title and a value
    Ref<Text> txt_Rank, txt_Name, txt_Sect, txt_Value, txt_DoubleTitle, txt_DoubleValue;
    Ref<RoleIcon> roleIcon;
    // Of the progress in the dungeons that it shows:
    Ptr<const Config::DungeonMapConfigLO> dungeonMapConfigLO;
    Ptr<const Config::DungeonChapterConfigLO> dungeonChapterConfigLO;

protected:
    void Show(const NetProto::CommonRankItemVo& entry, bool isListed);
    virtual std::string StarsText(const std::string& stage, std::optional<int32_t> stars) const;

private:
    void ShowValue(NetProto::RankingType type, int64_t value);
    void ShowOne(const std::string& value);
    void ShowTwo(const std::string& title, const std::string& value);
    void ShowMap(int32_t mapId);
    void ShowTraining(int32_t level);

    REFLECT_DERIVED(RankingCompontent, ItemComponentBase, state_Rank, state_Value, txt_Rank,
                    txt_Name, txt_Sect, txt_Value, txt_DoubleTitle, txt_DoubleValue, roleIcon,
                    dungeonMapConfigLO, dungeonChapterConfigLO)
};

/// The player's own row below the list, from what the client knows of the player.
class RankSelf : public RankingCompontent {
public:
    using RankingCompontent::SetData;
    void SetData();

protected:
    std::string StarsText(const std::string& stage, std::optional<int32_t> stars) const override;

    REFLECT_DERIVED(RankSelf, RankingCompontent)
};

/// The first places of each ranking. It is shown with a RankingType.
class RankingPanel : public UIPanelBase {
public:
    static constexpr int32_t PLACES = 100;

    void RefreshData();

    Ref<Dropdown> dropdown; // its options in the order of the types
    Ref<Text> txt_Name, txt_TitleValue;
    Ref<ItemTileView> ranking_TileView;
    Ref<RankSelf> rankSelf;
    int32_t CurrentRanking = 0;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void Choose(int32_t ranking);

    REFLECT_DERIVED(RankingPanel, UIPanelBase, dropdown, txt_Name, txt_TitleValue, ranking_TileView,
                    rankSelf, CurrentRanking, RefreshData, PLACES)
};

} // namespace TQ::UI
