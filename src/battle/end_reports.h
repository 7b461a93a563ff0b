#pragma once
#include "net/messages/fight.h"
#include "net/messages/result.h"

namespace TQ {

class FightModule;

/// What the server is told of the ends of fights. It knows each fight, so a report is kept until
/// its answer has come: if the line is lost first, the same player's next login sends it once more.
class EndReports : public Referable {
public:
    using OnAnswer = std::function<void(const NetProto::Result<NetProto::FightResultVo>&)>;
    using Writer = std::function<NetProto::FightEndVo()>;

    void Send(const NetProto::FightEndVo& report, OnAnswer onAnswer);
    /// For a battle that the lost line has taken along: the same player's next login sends it.
    void Prepare(Writer write, OnAnswer onAnswer);
    /// Those whose answers were lost with the line.
    void SendAgain();

private:
    struct Report {
        int64_t player;
        Writer write;
        OnAnswer onAnswer;
        Ref<FightModule> sender; // ends with the line
    };
    void send(const Shared<Report>& report);

    std::vector<Shared<Report>> unanswered_;
};

} // namespace TQ
