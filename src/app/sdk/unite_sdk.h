#pragma once
#include "app/sdk/base_sdk.h"

/// Holds the bridge to the platform's publisher.
///
///     UniteSDK::current->OnTrackEvent(TrackEvent::af_login);
class UniteSDK {
public:
    /// Makes the platform's bridge. The callback gets true once that is ready, maybe after the
    /// player has tried again.
    static void Init(BaseSDK::Done sdkInitEnd);

    static inline Ref<BaseSDK> current; // none before `Init`
    REFLECT(UniteSDK, current)
};
