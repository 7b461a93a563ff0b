/*
 * Updates the shared frame timer, asking before each call whether an application exists, so that
 * the two do not both drive it.
 */
#include "resources/frame_driver.h"

#include "engine/reflection/hotfix.h"
#include "foundation/time/frame_timer.h"
#include "resources/needs.h"

namespace Tovu {

void FrameDriver::onUpdate()
{
    HOTFIX(onUpdate);
    if (!needs::applicationExists())
        XTools::TimerMgrObj::Instance()->Update();
}

void FrameDriver::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (!needs::applicationExists())
        XTools::TimerMgrObj::Instance()->LateUpdate();
}

} // namespace Tovu
