#include "battle/end_reports.h"

#include "engine/reflection/hotfix.h"
#include "modules/fight/fight_module.h"
#include "modules/player/player_module.h"

namespace TQ {

void EndReports::Send(const NetProto::FightEndVo& report, OnAnswer onAnswer)
{
    HOTFIX(Send, report, onAnswer);
    int64_t player = PlayerModule::instance->GetLongId();
    unanswered_.push_back(std::make_shared<Report>(Report{player, report, std::move(onAnswer)}));
    send(unanswered_.back());
}

void EndReports::SendAgain()
{
    HOTFIX(SendAgain);
    for (auto& report : std::vector(unanswered_)) {
        bool isLost = !report->sender || report->sender->isDestroy;
        if (isLost && report->player == PlayerModule::instance->GetLongId())
            send(report);
    }
}

void EndReports::send(const Shared<Report>& report)
{
    report->sender = FightModule::instance.get();
    FightModule::instance->send_fightEnd(report->content,
                                         [self = Ref(this), report](const auto& reply) {
                                             if (std::erase(self->unanswered_, report))
                                                 report->onAnswer(reply);
                                         });
}

} // namespace TQ
