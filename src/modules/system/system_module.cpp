/*
 * Keeps a clock set by the server and runs timers on it. OnAwake makes the clock and the timers,
 * the login data sets the clock and starts the update, and OnRelease stops both. While the player
 * is in the game, the update checks the timers and asks for the time after a long silence, which
 * also corrects the clock.
 */
#include "modules/system/system_module.h"

#include "app/app.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ {

static constexpr float longestSilence = 30; // seconds without a request

void SystemFacade::send_requestDescription(std::function<void(const Bytes&)> onReply)
{
    HOTFIX(send_requestDescription, onReply);
    Send(REQUEST_DESCRIPTION, {}, std::move(onReply));
}

void SystemFacade::send_md5Description(std::function<void(const std::string&)> onReply)
{
    HOTFIX(send_md5Description, onReply);
    Send(MD5_DESCRIPTION, {}, std::move(onReply));
}

void SystemFacade::send_getSystemTime(std::function<void(const DateTime&)> onReply)
{
    HOTFIX(send_getSystemTime, onReply);
    Send(COMMAND_SYSTEM_TIME, {}, std::move(onReply));
}

void SystemModule::OnAwake()
{
    HOTFIX(OnAwake);
    // The clock comes first because the timer manager is built on it; OnServerSync and
    // currentServerTime use it without a null check.
    serverGetTime = std::make_shared<ServerGetTime>();
    serverTime = std::make_unique<qTimer::TimerMgr>(serverGetTime);
}

void SystemModule::OnServerSync(const Any& share)
{
    HOTFIX(OnServerSync, share);
    data = recordOf<NetProto::SystemVo>(share);
    if (data)
        serverGetTime->SetCurrentServerTime(data->systemTime);
    // Later snapshots only set the clock: a second registration would run the update twice a
    // frame.
    if (timerFrame)
        return;
    timerFrame = XTools::TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this)] {
        Log::Guard([&] { self->OnUpdate(); });
        return bool(self);
    });
}

void SystemModule::OnRelease()
{
    HOTFIX(OnRelease);
    // The update ends before the timers are released, so that it cannot check them afterwards.
    timerFrame.end();
    serverTime->Release();
}

DateTime SystemModule::currentServerTime() const
{
    HOTFIX(currentServerTime);
    return serverGetTime->currentServerTime();
}

void SystemModule::OnUpdate()
{
    HOTFIX(OnUpdate);
    // Outside the game neither the timers nor the request for the time run.
    if (App::my->appStateMgr.curState() != AppStateType::GameIn)
        return;
    serverTime->CheckTimer();
    // With the last request at second 100, nothing is sent at 129, and the time is asked for from
    // 130 on.
    if (Clock::realtimeSinceStartup() - App::my->socket->last_send_timer < longestSilence)
        return;
    send_getSystemTime([self = Ref(this)](const DateTime& now) {
        self->serverGetTime->SetCurrentServerTime(now);
    });
}

// Pushes that change nothing here

void SystemModule::onRec_systemTime(int64_t time)
{
    HOTFIX(onRec_systemTime, time);
}

void SystemModule::onRec_zeroHour(DateTime now)
{
    HOTFIX(onRec_zeroHour, now);
}

void SystemModule::onRec_fiveHour(DateTime now)
{
    HOTFIX(onRec_fiveHour, now);
}

void SystemModule::onRec_openServer(DateTime time)
{
    HOTFIX(onRec_openServer, time);
}

void SystemModule::onRec_pushWorldLevel(int32_t worldLevel)
{
    HOTFIX(onRec_pushWorldLevel, worldLevel);
    throw std::logic_error("onRec_pushWorldLevel is not implemented");
}

} // namespace TQ

DESCRIBE(TQ::SystemModule);
