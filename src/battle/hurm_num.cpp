/*
 * Shows a number for a set span of real time and then hides its object. `Begin` writes the text
 * that `label` chooses and notes the start; `onLateUpdate` measures from there and moves the state
 * from shown to fading to hidden. The subclasses change just the text.
 */
#include "battle/hurm_num.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "foundation/time/frame_timer.h"

namespace TQ {

using XTools::TimerMgrObj;

void HurmNum::Begin(int32_t value, float time, const std::string& colorcode)
{
    HOTFIX(Begin, value, time, colorcode);
    this->value->setText(label(value, colorcode));
    sr->CurrentState(1);
    startTime = TimerMgrObj::realtimeSinceStartup();
    totalTime = time;
}

void HurmNum::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    float passed = TimerMgrObj::realtimeSinceStartup() - startTime;
    // With 0.7 and a time of 2 seconds the fading starts after 1.4. The cap at 1 makes a larger
    // share start at the end instead of after it.
    if (passed >= totalTime * std::min(startHidePercent, 1.0f))
        sr->CurrentState(2);
    if (passed < totalTime)
        return;
    // Smoothing is off just for this switch, since the object is hidden right after it and has no
    // frames left for a transition.
    sr->isSmooth = false;
    sr->CurrentState(0);
    sr->isSmooth = true;
    object().setActive(false); // and back into its pool
}

std::string HurmNum::AppendColor(const Any& value, const std::string& color)
{
    HOTFIX_STATIC(AppendColor, value, color);
    // 25 with "#ff0000" becomes "<color=#ff0000>25</color>".
    return filled("<color={0}>{1}</color>", color, value);
}

std::string HurmNum::label(int32_t value, const std::string& colorcode) const
{
    HOTFIX(label, value, colorcode);
    return std::to_string(value);
}

std::string HurmNum_Crit::label(int32_t value, const std::string& colorcode) const
{
    HOTFIX(label, value, colorcode);
    return filled("{0}!", value);
}

std::string HurmNum_Eva::label(int32_t value, const std::string& colorcode) const
{
    HOTFIX(label, value, colorcode);
    // The number is not shown, just the translated word.
    return filled("{0}!", Lang::To("闪避"));
}

std::string HurmNum_Kill::label(int32_t value, const std::string& colorcode) const
{
    HOTFIX(label, value, colorcode);
    return filled("{0}!", Lang::To("秒杀"));
}

std::string HurmNum_Property::label(int32_t value, const std::string& colorcode) const
{
    HOTFIX(label, value, colorcode);
    if (colorcode.empty())
        return std::to_string(value);
    return AppendColor(value, colorcode);
}

} // namespace TQ
