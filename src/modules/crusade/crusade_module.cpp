/*
 * Sends the crusade requests and keeps the result in crusadeBossInfoVo. The login data and the
 * answer to SendGetInfo replace that record as a whole; the other answers change only the fields
 * they concern. Where an event is fired, it comes after the record was changed, so that listeners
 * read the new state. The two prices come from text in the constants table.
 */
#include "modules/crusade/crusade_module.h"

#include "app/app.h"
#include "config/records/combat/crusade.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/fight/fight_module.h"
#include "modules/rows.h"

namespace TQ {

using Config::CostSO;
using Config::CrusadeConstantConfigLO;
using NetProto::ContinueChallengeVo;
using NetProto::CostItemResult;
using NetProto::CrusadeBossInfoVo;
using NetProto::CrusadeBuyTimesVo;
using NetProto::CrusadeChallengeBossVo;
using NetProto::CrusadeFightEndVo;
using NetProto::CrusadeUpdateBossInfoVo;

// Takes any answer that has these three fields, here those to a challenge and to its continuation.
// The counters in `info` are left alone.
static void takeBoss(CrusadeBossInfoVo& info, const auto& boss)
{
    info.currentBossConfigId = boss.currentBossConfigId;
    info.bossRemainderHp = boss.bossRemainderHp;
    info.ratioConfigId = boss.ratioConfigId;
}

void CrusadeFacade::send_buyTimes(OnReply<CrusadeBuyTimesVo> onReply)
{
    HOTFIX(send_buyTimes, onReply);
    // HOTFIX gets `onReply` too, so the move has to come after it.
    Send(BUY_TIMES, {}, std::move(onReply));
}

void CrusadeFacade::send_challengeBoss(OnReply<CrusadeChallengeBossVo> onReply)
{
    HOTFIX(send_challengeBoss, onReply);
    Send(CHALLENGE_BOSS, {}, std::move(onReply));
}

void CrusadeFacade::send_reRandomSkill(OnReply<std::vector<CostItemResult>> onReply)
{
    HOTFIX(send_reRandomSkill, onReply);
    Send(RE_RANDOM_SKILL, {}, std::move(onReply));
}

void CrusadeFacade::send_getInfo(OnReply<CrusadeBossInfoVo> onReply)
{
    HOTFIX(send_getInfo, onReply);
    Send(GET_BOSS_INFO, {}, std::move(onReply));
}

void CrusadeFacade::send_continueChallenge(const CrusadeFightEndVo& result,
                                           OnReply<ContinueChallengeVo> onReply)
{
    HOTFIX(send_continueChallenge, result, onReply);
    Send(CONTINUE_CHALLENGE, Params{{"result", result}}, std::move(onReply));
}

void CrusadeModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // Data without such a record leaves the earlier one as it was.
    if (auto info = recordOf<CrusadeBossInfoVo>(data))
        crusadeBossInfoVo = *info;
}

void CrusadeModule::SendBuyTimes()
{
    HOTFIX(SendBuyTimes);
    // The answer's content is not used: both counters are raised here, and only on success. A
    // later SendGetInfo overwrites them with the server's numbers.
    send_buyTimes(onSuccess([self = Ref(this)] {
        increase(self->crusadeBossInfoVo.dailyBuyTimes);
        increase(self->crusadeBossInfoVo.leaveBuyTimes);
        self->Event.fireEvent(EventID::OnSendBuyTimes);
    }));
}

void CrusadeModule::SendChallengeBoss()
{
    HOTFIX(SendChallengeBoss);
    // The boss is stored before the module starts to wait for the fight. No event is fired on this
    // path.
    send_challengeBoss(onSuccess([self = Ref(this)](const CrusadeChallengeBossVo& boss) {
        takeBoss(self->crusadeBossInfoVo, boss);
        FightModule::instance->AwaitFight();
    }));
}

void CrusadeModule::SendReRandomSkill()
{
    HOTFIX(SendReRandomSkill);
    send_reRandomSkill(onSuccess([self = Ref(this)] {
        // GetRandomSkillCost picks its price by this counter, so it must rise before the event; a
        // listener that asks for the price then gets that of the next draw.
        increase(self->crusadeBossInfoVo.randomSkillTimes);
        self->Event.fireEvent(EventID::OnReRandomSkill);
    }));
}

void CrusadeModule::SendGetInfo()
{
    HOTFIX(SendGetInfo);
    send_getInfo(onSuccess([self = Ref(this)](const CrusadeBossInfoVo& info) {
        self->crusadeBossInfoVo = info;
        self->Event.fireEvent(EventID::OnCrusadeGetInfo);
    }));
}

void CrusadeModule::SendContinueChallenge(const CrusadeFightEndVo& endVo, OnNextBoss func,
                                          Action onRefused)
{
    HOTFIX(SendContinueChallenge, endVo, func, onRefused);
    // Must exist before the request goes out; it is a local that lasts to the end of the method
    // and so covers the send.
    auto passing = letPass(MODULE, CONTINUE_CHALLENGE); // it is asked while the hero walks on
    // Shared, because the reply handler and `onDropped` each hold a copy and must see the same
    // flag.
    auto isRead = std::make_shared<bool>(false);
    auto onDropped = [onRefused, isRead] {
        auto line = App::my ? App::my->socket.get() : nullptr;
        // A handler that has run needs nothing more. If the line is gone or offline, the refusal
        // is not reported either, which keeps the promise that neither callback runs when the line
        // is lost.
        if (!*isRead && line && line->state == LoginSocket::State::Connected && !line->isOffline)
            Log::Guard([&] { run(onRefused); }); // nobody could read the answer
    };
    // The handler owns the lease on `onDropped`, which ties that callback to the handler's own
    // lifetime. The flag is set first, before any return.
    send_continueChallenge(endVo, [=, self = Ref(this), handler = lease(onDropped)](auto& reply) {
        *isRead = true;
        // An error and an answer without content both count as refused: the stored boss stays and
        // no event is fired.
        if (reply.isError() || !reply.content)
            return run(onRefused);
        // The order matters: `func` may already read the new boss from the module, and the event
        // comes last.
        takeBoss(self->crusadeBossInfoVo, *reply.content);
        if (func)
            func(*reply.content);
        self->Event.fireEvent(EventID::OnSendContinueChallenge);
    });
}

void CrusadeModule::onRec_pushUpdateBossInfo(const CrusadeUpdateBossInfoVo& info)
{
    HOTFIX(onRec_pushUpdateBossInfo, info);
}

void CrusadeModule::onRec_pushKillAllBoss()
{
    HOTFIX(onRec_pushKillAllBoss);
}

static CostSO costOf(std::string_view text)
{
    // Text that can't be read as a cost gives a default CostSO instead of an empty optional.
    return CommonModule::CreateCostSO(text).value_or(CostSO());
}

CostSO CrusadeModule::GetRandomSkillCost() const
{
    HOTFIX(GetRandomSkillCost);
    auto text = textIn(CrusadeConstantConfigLO::Get("RE_RANDOM_SKILL_COST_STR"));
    auto costs = split(text, ",");
    // The list has one price for each draw, and the last one holds for all further draws. With
    // "2_1001_5,2_1001_10,2_1001_20", no draws so far gives index 0 and a price of 5; after 7
    // draws min(7, 2) gives index 2 and a price of 20.
    size_t draw = std::min(size_t(crusadeBossInfoVo.randomSkillTimes), costs.size() - 1);
    return costOf(costs[draw]);
}

CostSO CrusadeModule::GetBuyTimesCost() const
{
    HOTFIX(GetBuyTimesCost);
    // A single price, whatever number of times has been bought already.
    return costOf(textIn(CrusadeConstantConfigLO::Get("BUY_TIMES_COST_STR")));
}

} // namespace TQ

DESCRIBE(TQ::CrusadeModule);
