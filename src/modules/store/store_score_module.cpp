/*
 * Decides whether to ask the player for a rating, and sends the chosen answer. The login data
 * brings the answer that the server holds, and having one switches the question off. Otherwise the
 * player's level is measured against a row of the condition table.
 */
#include "modules/store/store_score_module.h"

#include "config/records/content/condition.h"
#include "config/records/content/store.h"
#include "engine/reflection/hotfix.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

void StoreScoreFacade::send_commitAnswer(const std::string& configId, OnCode onReply)
{
    HOTFIX(send_commitAnswer, configId, onReply);
    Send(COMMIT_ANSWER, Params{{"configId", configId}}, std::move(onReply));
}

void StoreScoreModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // No data leaves both the answer and IsShowPanel as they were.
    if (data.isNone())
        return;
    StoreScoreId = data.text();
    // Only ever switched off here; an empty answer does not switch it on again.
    if (!StoreScoreId.empty())
        IsShowPanel = false;
}

void StoreScoreModule::SendCommitAnswer(const std::string& configId, Action onDone)
{
    HOTFIX(SendCommitAnswer, configId, onDone);
    send_commitAnswer(configId, onSuccess([onDone] { run(onDone); }));
}

bool StoreScoreModule::IsShowStoreScorePanel() const
{
    HOTFIX(IsShowStoreScorePanel);
    return IsShowPanel && PlayerModule::instance->GetLevel() >= STORE_SCORE();
}

void StoreScoreModule::UpdateStoreScoreData(const std::string& id)
{
    HOTFIX(UpdateStoreScoreData, id);
    // Set before the event, so that listeners read the new choice.
    SelectStoreScoreId = id;
    Event.fireEvent(EventID::StorescoreRefresh);
}

int32_t StoreScoreModule::STORE_SCORE() const
{
    HOTFIX(STORE_SCORE);
    auto row = Config::ConditionSettingLO::Get("STORE_SCORE");
    // Without the row the bar is the highest int32_t, which in effect keeps the question away.
    // With onlyPlayerLevel 20, level 19 is refused and 20 passes.
    return row ? row->onlyPlayerLevel : std::numeric_limits<int32_t>::max();
}

std::string StoreScoreModule::INTRODUCE() const
{
    HOTFIX(INTRODUCE);
    return textIn(Config::StoreScoreConstantConfigLO::Get("INTRODUCE"));
}

std::string StoreScoreModule::REWAED() const
{
    HOTFIX(REWAED);
    return textIn(Config::StoreScoreConstantConfigLO::Get("REWAED"));
}

} // namespace TQ
