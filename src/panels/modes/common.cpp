/*
 * Words the titles and lengths of chapters for the mode screens, asks before an attempt is bought,
 * and wires the ranking buttons.
 */
#include "panels/modes/common.h"

#include "modules/common/common_module.h"
#include "modules/icon/cost_name.h"
#include "panels/answers.h"

namespace TQ::UI {

using Config::CostSO;

std::string titleOf(const Config::DungeonChapterConfigLO& chapter)
{
    return Lang::To("{0}.{1}", chapter.chapterType, std::string(chapter.name));
}

int32_t lengthOf(const Config::DungeonChapterConfigLO& chapter)
{
    auto maps = Config::DungeonMapConfigLO::GetChapter(chapter.id);
    // A chapter without maps has the length 0.
    return maps ? maps->last()->level : 0;
}

void offerAttempt(const Component& asker, const std::string& question, const CostSO& price,
                  int32_t left, Action buy)
{
    // Price and action are captured by value, since the answer comes after this call has returned.
    // Whether the player can pay is checked only on agreement.
    auto pay = [price, buy] {
        if (CommonModule::Enough(price, true))
            buy();
    };
    confirm(asker, Lang::To("提示"), Lang::To(question, price.amount, costName(price), left), pay);
}

void bindRanking(const Ref<Button>& ranking, const Ref<Button>& rewards, NetProto::RankingType type)
{
    onClick(ranking, [type] { showPanel("RankingPanel", type); });
    onClick(rewards, [type] { showPanel("RankingRewardPanel", type); });
}

} // namespace TQ::UI
