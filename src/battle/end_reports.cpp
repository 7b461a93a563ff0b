/*
 * Keeps each report of a fight's end in a list until an answer takes it out. `Send` and `Prepare`
 * both add an entry, but `Prepare` leaves the sending to `SendAgain`, which picks the current
 * player's reports whose sender is gone. Answers and drops meet in the same `take`, so a report's
 * callback runs at most once however often it was sent.
 */
#include "battle/end_reports.h"

#include "app/app.h"
#include "engine/reflection/hotfix.h"
#include "modules/fight/fight_module.h"
#include "modules/player/player_module.h"

namespace TQ {

void EndReports::Send(const NetProto::FightEndVo& report, OnAnswer onAnswer)
{
    HOTFIX(Send, report, onAnswer);
    Prepare([report] { return report; }, std::move(onAnswer));
    send(unanswered_.back());
}

void EndReports::Prepare(Writer write, OnAnswer onAnswer)
{
    HOTFIX(Prepare, write, onAnswer);
    int64_t player = PlayerModule::instance->GetLongId();
    unanswered_.push_back(
        std::make_shared<Report>(Report{player, std::move(write), std::move(onAnswer)}));
}

void EndReports::SendAgain()
{
    HOTFIX(SendAgain);
    // Goes over a copy, because `take` erases from the list itself.
    for (auto& report : std::vector(unanswered_)) {
        // A prepared report has no sender yet, so it counts as lost and goes out here for the
        // first time.
        bool isLost = !report->sender || report->sender->isDestroy;
        if (isLost && report->player == PlayerModule::instance->GetLongId())
            send(report);
    }
}

static bool isLineUp()
{
    auto socket = App::my ? App::my->socket.get() : nullptr;
    return socket && socket->state == LoginSocket::State::Connected && !socket->isOffline;
}

void EndReports::send(const Shared<Report>& report)
{
    using Answer = NetProto::Result<NetProto::FightResultVo>;
    auto take = [self = Ref(this), report](const Answer& answer) {
        if (std::erase(self->unanswered_, report))
            report->onAnswer(answer);
    };
    // Stays false until `send_fightEnd` has returned, so a handler dropped during that call leaves
    // the report in the list for `SendAgain`.
    auto isSent = std::make_shared<bool>(false);
    report->sender = FightModule::instance.get();
    auto onDropped = [take, isSent, sender = report->sender] {
        bool isSameLine = sender && !sender->isDestroy && isLineUp();
        if (*isSent && isSameLine) // there was an answer, but nobody could read it
            Log::Guard([&] { take(Answer{{-1}}); });
    };
    FightModule::instance->send_fightEnd(
        report->write(), [take, handler = lease(onDropped)](auto& answer) { take(answer); });
    *isSent = App::my && App::my->netMgr.IsAwaitingReply(); // else the line was down
}

} // namespace TQ
