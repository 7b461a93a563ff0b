/*
 * Judges by the display's cutouts whether the phone has a notch and keeps the answer in
 * isPhoneXValue as 0 or 1. The orientation is asked for on each call, since it can change while
 * the program runs.
 */
#include "ui/widgets/i_phone_x.h"

#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"

static bool isHole(const Rect& cutout)
{
    return cutout.width <= 128 && cutout.height <= 128; // pixels
}

bool iPhoneX::isPhoneX()
{
    HOTFIX_STATIC(isPhoneX);
    if (isPhoneXValue < 0) {
        auto& cutouts = device::cutouts();
        // Two cutouts count whatever their size. A single one must exceed 128 in width or height:
        // 100 by 100 is a hole, 300 by 90 a notch.
        isPhoneXValue = cutouts.size() > 1 || (cutouts.size() == 1 && !isHole(cutouts[0]));
    }
    return isPhoneXValue == 1;
}

bool iPhoneX::isLeftPhoneX()
{
    HOTFIX_STATIC(isLeftPhoneX);
    return device::orientation() == device::Orientation::LandscapeLeft;
}

static std::string text(const Rect& rect)
{
    return filled("(x:{0:0.00}, y:{1:0.00}, width:{2:0.00}, height:{3:0.00})", rect.x, rect.y,
                  rect.width, rect.height);
}

std::string iPhoneX::DebugInfo()
{
    HOTFIX_STATIC(DebugInfo);
    auto& cutouts = device::cutouts();
    std::string all = filled("cutouts:{0}\n", cutouts.size());
    for (auto& cutout : cutouts)
        all += text(cutout) + "\n";
    all += "safeArea:" + text(device::safeArea()) + "\n";
    return all + filled("isPhoneXValue:{0}", isPhoneXValue);
}
