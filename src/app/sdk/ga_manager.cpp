/*
 * Unlocks the platform's achievements as the player progresses. The saved list is loaded when the
 * GameIn state begins; from then on a CheckGA event on Android leads to Check, which compares the
 * rows of the table with the player. GAData::OnComplete then keeps the id, saves the list and
 * passes the id to UniteSDK.
 */
#include "app/sdk/ga_manager.h"

#include "app/sdk/unite_sdk.h"
#include "config/config_value.h"
#include "engine/platform/device.h"

namespace TQ {

bool GAData::isComplete(const std::string& id) const
{
    HOTFIX(isComplete, id);
    return std::ranges::find(completes, id) != completes.end();
}

void GAData::OnComplete(const std::string& id)
{
    HOTFIX(OnComplete, id);
    if (isComplete(id))
        return;
    completes.push_back(id);
    GAManager::current->gaData.Save();
    UniteSDK::current->UnlockAchievement(id);
}

GAManager::GAManager()
{
    current = this;
    eventAgent.Subscribe(StateEvent::Begin, AppStateType::GameIn, [this] { gaData.Init(); });
    eventAgent.Subscribe(EventID::CheckGA, [this](GAType type) {
        if (device::platform() == device::Platform::Android)
            Check(type);
    });
    HOTFIX_CTOR();
}

void GAManager::Check(GAType type)
{
    HOTFIX(Check, type);
    // An empty save_file is taken to mean that the player's list is not loaded yet.
    bool isLoaded = !gaData.save_file.empty();
    if (!Config::ConfigValue::IsGAOpen() || !isLoaded)
        return;
    // The first match ends the call. With open rows for levels 10 and 20 and a player at level 25,
    // one call unlocks one of them and the next call the other.
    for (auto& [id, row] : Config::GAConfigLO::GetAll())
        if (row->type == type && !gaData.data.isComplete(id) && IsComplate(type, row->condition)) {
            if (!id.empty())
                gaData.data.OnComplete(id);
            return;
        }
}

bool GAManager::IsComplate(GAType type, int32_t condition) const
{
    HOTFIX(IsComplate, type, condition);
    auto player = needs::player();
    // Without a player the answer is false; a level equal to the condition is enough.
    if (type == GAType::PlayerLevel)
        return player && player->level >= condition;
    if (type == GAType::FightPower)
        return player && player->fight >= condition;
    return needs::achieved(type, condition);
}

} // namespace TQ

std::string PlatformCharge::GetChargeId(const std::string& androidId, const std::string& iosId)
{
    HOTFIX_STATIC(GetChargeId, androidId, iosId);
    // Every platform other than iOS, a desktop included, gets the Android id.
    return device::platform() == device::Platform::IOS ? iosId : androidId;
}
