/*
 * Keeps the states of screens in step with the notch and the way the phone is held. Enabled
 * screens stand in a shared list, and one late update callback calls their UpdateData when either
 * value changes. The first screen enabled starts it, and it ends when the list is empty.
 */
#include "ui/widgets/lh_screen.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/widgets/i_phone_x.h"

void LHScreen::onEnabled()
{
    HOTFIX(onEnabled);
    CustomState::onEnabled();
    isSetStart = false;
    // Starts from the values last seen; if they are out of date, the next check updates all listed
    // screens.
    UpdateData(is_iPhoneX, is_left);
    lists.push_back(this);
    if (!late_update_frame)
        late_update_frame = XTools::TimerMgrObj::Instance()->AddLateUpdate(check);
}

void LHScreen::onDisabled()
{
    HOTFIX(onDisabled);
    CustomState::onDisabled();
    // One that is being destroyed is none already.
    std::erase_if(lists, [this](auto& screen) { return !screen || screen == this; });
    if (lists.empty())
        late_update_frame.end();
}

/// One look a frame for all of them.
bool LHScreen::check()
{
    bool notch = iPhoneX::isPhoneX(), left = iPhoneX::isLeftPhoneX();
    if (notch == is_iPhoneX && left == is_left)
        return true;
    is_iPhoneX = notch;
    is_left = left;
    // A copy, since UpdateData may enable or disable screens and so change the list during the
    // loop.
    for (auto& screen : std::vector(lists))
        if (screen)
            Log::Guard([&] { screen->UpdateData(notch, left); });
    return true;
}

void iPhoneXLR::UpdateData(bool isIPhoneX, bool isLeft)
{
    HOTFIX(UpdateData, isIPhoneX, isLeft);
    // 0: no notch; 1: notch, top to the left; 2: notch, held any other way.
    SetCurrentState(!isIPhoneX ? 0 : isLeft ? 1 : 2, true);
}

void iPhoneXSR::UpdateData(bool isIPhoneX, bool isLeft)
{
    HOTFIX(UpdateData, isIPhoneX, isLeft);
    CurrentState(isIPhoneX ? 1 : 0);
}
