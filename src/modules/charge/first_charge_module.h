#pragma once
#include "engine/time/date_time.h"
#include "modules/charge/first_charge_facade.h"
#include "net/auto_reg_net.h"

namespace TQ {

/// The three rewards that follow the first payment, one a day.
class FirstChargeModule : public FirstChargeFacade {
public:
    static inline Shared<FirstChargeModule> instance;

    void OnServerSync(const Any& data) override;

    /// The day for the next one has come, also after the last one.
    bool CanGetReward() const;
    bool HasGetCount() const; // one of them is left
    /// Until that day, in ticks.
    int64_t NextRewardTime() const;
    void SendDrawReward();
    /// The next reward is a fashion; its id is 0 otherwise.
    bool HasFashionReward(int32_t& fashionId) const;

    /// The next moment on the server at which the cron text fires.
    DateTime GetDrawDateTime(const std::string& cron) const;
    std::string SYSTEM_DAILY_RESET_CORN() const;
    int64_t GetDrawTimeSpan() const; // until the next daily reset, in ticks

    void onRec_pushFirstChargeDate(int64_t firstDate);

    bool HasFirstCharged = false;
    int64_t FirstChargeTime = 0; // milliseconds since 1970; 0: never
    int32_t getCount = 0;        // drawn so far

    static constexpr std::tuple pushes{
        NetCmd{PUSH_FIRST_CHARGE_DATE, &FirstChargeModule::onRec_pushFirstChargeDate}};

private:
    void OnDrawn(const std::vector<NetProto::RewardResult>& rewards);

    REFLECT_DERIVED(FirstChargeModule, FirstChargeFacade, instance, HasFirstCharged,
                    FirstChargeTime, getCount)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::FirstChargeModule);
