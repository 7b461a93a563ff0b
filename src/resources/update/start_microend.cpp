// The part of StartInit for clients that load their content on demand.
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/utility/text.h"
#include "resources/packs/microend_pack.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/start_init.h"
#include "resources/update/turn.h"

namespace Tovu {

using XTools::Utility::ToMb;

/// The preparation of the packs as the player sees it.
struct StartInit::Microend {
    MicroendPack::InitInfo info;
    bool isCanUpdate = false; // the player allowed the download
    bool isDone = false;
    double sampleTime = 0; // when the speed was last taken
    int64_t sampleSize = 0;
    int32_t speed = 0;

    void takeSpeed()
    {
        double passed = Clock::realTime() - sampleTime;
        if (passed < 0.5)
            return;
        auto gained = std::max<int64_t>(info.currentSize - sampleSize, 0); // one may begin anew
        speed = saturate<int32_t>(double(gained) / passed);
        sampleTime = Clock::realTime();
        sampleSize = info.currentSize;
    }
};

/// Asks on every network; false as long as there is no answer.
bool StartInit::mayDownload(const Shared<Microend>& microend)
{
    if (microend->info.totalSize == 0 || microend->isCanUpdate)
        return true;
    auto& info = ABServerInfo::current();
    if (!dialog.isVisable())
        dialog.Show(info.mobileTitle, filled(info.mobileContent, ToMb(microend->info.totalSize)),
                    info.mobileBtn, [microend] { microend->isCanUpdate = true; });
    return false;
}

Routine StartInit::openMicroend()
{
    co_await waitForTurn(&turn);
    auto microend = std::make_shared<Microend>();
    microend->info.isCanDowning = [self = Ref(this), weak = std::weak_ptr(microend)] {
        return self->mayDownload(weak.lock());
    };
    start(ResourcesPack::InitMicroend({microend, &microend->info},
                                      [microend] { microend->isDone = true; }));
    microend->sampleTime = Clock::realTime();
    microend->sampleSize = microend->info.currentSize;
    while (!microend->isDone) {
        if (microend->isCanUpdate) {
            microend->takeSpeed();
            auto& [total, current, totalSize, currentSize, isCanDowning] = microend->info;
            UpdateSliderAndText(filled(ABServerInfo::current().resContent, ToMb(currentSize),
                                       ToMb(totalSize), ToMb(microend->speed)),
                                totalSize ? float(double(currentSize) / double(totalSize)) : 0);
        }
        co_await nextFrame;
    }
}

} // namespace Tovu
