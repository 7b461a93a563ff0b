#pragma once
#include "app/cache_data.h"
#include "config/records/content/guide.h"
#include "foundation/game_events.h"

namespace TQ {

/// The platform's achievements that a player has unlocked.
struct GAData {
    std::vector<std::string> completes;
    REFLECT(GAData, completes)

    bool isComplete(const std::string& id) const;
};

/// Unlocks the platform's achievements, one at each EventID::CheckGA.
class GAManager : public Referable {
public:
    GAManager();
    void Check(GAType type);
    /// Whether the player has come that far.
    bool IsComplate(GAType type, int32_t condition) const;

    PlayerCacheData<GAData> gaData;

private:
    void OnComplete(const std::string& id);

    EventAgent eventAgent;

    REFLECT(GAManager, Check, IsComplate)
};

} // namespace TQ

namespace PlatformCharge {

/// The id under which the running platform's store sells a product.
std::string GetChargeId(const std::string& androidId, const std::string& iosId);

} // namespace PlatformCharge
