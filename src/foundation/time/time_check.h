#pragma once
#include "engine/time/calendar.h"

/// A stopwatch on the device's clock. Each reading is also the start for the next `delayLast`.
class TimeCheck {
public:
    explicit TimeCheck(bool b = false)
    {
        if (b)
            begin();
    }

    void begin() { time_ = lastTime_ = now(); }

    float delay() { return read(time_) * 0.0000001f; }
    float delayMS() { return read(time_) * 0.0001f; }
    float delayLast() { return read(lastTime_) * 0.0000001f; }
    float delayLastMS() { return read(lastTime_) * 0.0001f; }
    /// Answers `delay` and starts again.
    float renew()
    {
        float past = delay();
        begin();
        return past;
    }

private:
    static int64_t now() { return calendar::now().ticks; }
    float read(int64_t since)
    {
        lastTime_ = now();
        return float(lastTime_ - since);
    }

    int64_t time_ = 0;
    int64_t lastTime_ = 0;
};
