/*
 * Gives the mode screens their chapter titles, chapter lengths and cost names, and wires the
 * ranking buttons. It also puts the question before an attempt is bought, through the shared
 * two-button dialog.
 */
#include "panels/modes/mode_tools.h"

#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "ui/dialogs/dialog_panel.h"

namespace TQ::UI {

using Config::CostSO;

std::string titleOf(const Config::DungeonChapterConfigLO& chapter)
{
    return filled("{0}.{1}", chapter.chapterType, std::string(chapter.name));
}

int32_t lengthOf(const Config::DungeonChapterConfigLO& chapter)
{
    auto* maps = Config::DungeonMapConfigLO::GetChapter(chapter.id);
    // Without maps the length is 0.
    return maps ? maps->last()->level : 0;
}

CostSO firstOf(const std::vector<CostSO>& costs)
{
    // An empty list gives a default cost, so the caller gets a value in either case.
    return costs.empty() ? CostSO() : costs.front();
}

std::string nameOf(const CostSO& cost)
{
    auto data = ItemIconFactory::Create(cost);
    // If the factory makes no icon data, the name is left empty instead of being read from null.
    return data ? data->GetName() : "";
}

void offerAttempt(const std::string& question, const CostSO& price, int32_t left, Action buy)
{
    // Runs only after the player has answered, when the arguments of this call are gone, so it
    // holds copies. The means are checked at that moment.
    auto pay = [price, buy] {
        if (CommonModule::Enough(price, true))
            buy();
    };
    DialogPanel::instance->ShowDoubleBtn(
        Lang::To("提示"), Lang::To(question, price.amount, nameOf(price), left), pay, {});
}

void bindRanking(const Ref<Button>& ranking, const Ref<Button>& rewards, NetProto::RankingType type)
{
    onClick(ranking, [type] { showPanel("RankingPanel", type); });
    onClick(rewards, [type] { showPanel("RankingRewardPanel", type); });
}

} // namespace TQ::UI
