#pragma once
#include "config/rewards.h"
#include "modules/icon/item_icon_factory.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Shows the first of some rewards and whether it is still to come, due or drawn. While it is due
/// the button draws it, else it tells of it.
template <class Claim>
void showClaim(const Ref<CommonIcon>& icon, StateRoot& state, const Ref<Button>& button,
               const std::vector<Config::RewardSO>& rewards, Claim claim,
               std::function<void()> draw)
{
    setShown(icon, !rewards.empty());
    if (!rewards.empty())
        icon->SetData(ItemIconFactory::Create(rewards[0]));
    state.SetState(int32_t(claim));
    auto tell = [icon] {
        if (icon->object().activeSelf())
            icon->ShowTips();
    };
    onClick(button, claim == Claim::CanDraw ? std::move(draw) : tell);
}

} // namespace TQ::UI
