#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"

namespace TQ {

/// The request that rates the game.
class StoreScoreFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 45;
    enum : int16_t { COMMIT_ANSWER = 1 };

    void send_commitAnswer(const std::string& configId, OnCode onReply);

    REFLECT_DERIVED(StoreScoreFacade, ModuleBase)
};

/// Asks players of some experience, at calm moments and once a login, to rate the game.
class StoreScoreModule : public StoreScoreFacade {
public:
    static inline Shared<StoreScoreModule> instance;

    void OnServerSync(const Any& data) override;

    /// Of a row of StoreScoreAnswerConfigLO.
    void SendCommitAnswer(const std::string& configId, Action onDone);
    bool IsShowStoreScorePanel() const; // now is the time to ask
    void UpdateStoreScoreData(const std::string& id);

    int32_t STORE_SCORE() const; // the lowest level
    std::string INTRODUCE() const;
    std::string REWAED() const;

    std::string StoreScoreId;       // the answer that the server has
    std::string SelectStoreScoreId; // on the screen
    bool IsShowPanel = true;        // not asked yet

    static constexpr std::tuple outlives{&StoreScoreModule::IsShowPanel};

    REFLECT_DERIVED(StoreScoreModule, StoreScoreFacade, instance, StoreScoreId, SelectStoreScoreId,
                    IsShowPanel)
};

} // namespace TQ
