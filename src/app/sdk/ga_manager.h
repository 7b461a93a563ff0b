#pragma once
#include "app/cache_data.h"
#include "config/records/content/guide.h"
#include "foundation/events/game_events.h"

namespace TQ {

/// The platform's achievements that a player has unlocked.
struct GAData {
    std::vector<std::string> completes;
    REFLECT(GAData, completes)

    bool isComplete(const std::string& id) const;
    /// The player has come that far: keeps it, and tells the platform.
    void OnComplete(const std::string& id);
};

/// Unlocks the platform's achievements, one at each EventID::CheckGA.
class GAManager : public Referable {
public:
    GAManager();
    void Check(GAType type);
    /// Whether the player has come that far.
    bool IsComplate(GAType type, int32_t condition) const;

    static inline Ref<GAManager> current; // the newest one
    PlayerCacheData<GAData> gaData;

private:
    EventAgent eventAgent;

    REFLECT(GAManager, Check, IsComplate, current, gaData)
};

} // namespace TQ

class PlatformCharge {
public:
    /// The id under which the running platform's store sells a product.
    static std::string GetChargeId(const std::string& androidId, const std::string& iosId);
    REFLECT(PlatformCharge, GetChargeId)
};
