#pragma once
#include "foundation/time/owned_frame.h"
#include "foundation/time/timer.h"
#include "modules/system/system_facade.h"
#include "net/auto_reg_net.h"
#include "net/server_get_time.h"

namespace TQ {

/// Knows what time it is on the server, runs the timers that go by it, and keeps the connection
/// alive.
class SystemModule : public SystemFacade {
public:
    static inline Shared<SystemModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;
    void OnRelease() override;

    DateTime currentServerTime() const;

    void onRec_systemTime(int64_t time);
    void onRec_zeroHour(DateTime now);
    void onRec_fiveHour(DateTime now);
    void onRec_openServer(DateTime time);
    /// No command leads here, and it fails.
    void onRec_pushWorldLevel(int32_t worldLevel);

    Shared<NetProto::SystemVo> data; // of the login
    Shared<ServerGetTime> serverGetTime;
    std::unique_ptr<qTimer::ITimerMgr> serverTime;

    static constexpr std::tuple pushes{NetCmd{PUSH_SYSTEM_TIME, &SystemModule::onRec_systemTime},
                                       NetCmd{PUSH_ZERO_HOUR, &SystemModule::onRec_zeroHour},
                                       NetCmd{PUSH_FIVE_HOUR, &SystemModule::onRec_fiveHour},
                                       NetCmd{PUSH_OPEN_SERVER, &SystemModule::onRec_openServer}};

private:
    void OnUpdate();

    XTools::OwnedFrame timerFrame; // from the first snapshot on

    REFLECT_DERIVED(SystemModule, SystemFacade, instance, data, serverGetTime, serverTime)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SystemModule);
