/*
 * Turns the texts of bullet patterns, hand-placed bullets and launcher groups into values, and
 * works out the points and defaults that a layout needs. The readers hand their parsing to
 * parseOrLog with a message of their own, while the methods on the parsed records only compute
 * from the fields.
 */
#include "config/records/combat/bullet_layout.h"

#include "config/records/combat/skill_effect.h"
#include "config/text_fields.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "foundation/values/str2enum.h"

namespace Config {

using XTools::Utility::ToDir;

static std::optional<StartBullet> parseStart(std::string_view text)
{
    if (text.empty())
        return {};
    auto parts = split(text, ";");
    // A lone number keeps the default layout: "5" is Point with a count of 5. In "Sector;5;60;0"
    // the further parts become param and param2, which stay 0 where missing.
    if (parts.size() == 1)
        return StartBullet{.count = fieldAs<int32_t>(text)};
    StartBullet start{Str2Enum::To<BulletLayout>(parts[0]), fieldAs<int32_t>(parts[1])};
    if (parts.size() > 2)
        start.param = fieldAs<float>(parts[2]);
    if (parts.size() > 3)
        start.param2 = fieldAs<float>(parts[3]);
    return start;
}

std::optional<StartBullet> StartBullet::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return parseOrLog("StartBullet text:{0}", text, parseStart);
}

std::optional<CustomBullet> CustomBullet::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return parseOrLog("CustomBullet text:{0}", text, readFields<CustomBullet, ';'>);
}

Vector2 CustomBullet::GetStart(Vector2 point, float angle) const
{
    HOTFIX(GetStart, point, angle);
    // "2;-10;10;0;0" at angle 90 starts 2 away from the point, between 80 and 100 degrees. Each
    // call draws anew, so keep the result if it is needed twice.
    float turn = angleMin == angleMax ? angleMin : chance::between(angleMin, angleMax);
    return point + ToDir(turn + angle) * float(distace);
}

Vector2 CustomBullet::GetTarget(Vector2 point, float angle) const
{
    HOTFIX(GetTarget, point, angle);
    return point + ToDir(targetAngle + angle) * targetDis;
}

float BulletLayoutConfigLO::CycleCount() const
{
    HOTFIX(CycleCount);
    return cycleCount > 0 ? cycleCount : 1;
}

const std::string& BulletLayoutConfigLO::GetBoneName(Ptr<const SkillFrameEventConfigLO> event) const
{
    HOTFIX(GetBoneName, event);
    // With neither an own name nor an event, this is the row's empty name.
    return startBoneName.empty() && event ? event->boneName : startBoneName;
}

std::optional<SpaceInfo> SpaceInfo::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    auto info =
        parseOrLog("SpaceInfo:{0} ReaderBinary Error!", text, readFields<SpaceInfo, ';', 2>);
    // Counts separators because the parsed value can't tell a missing field from a written 0:
    // "0.5;3" gets 0.5, but "0.5;3;0" keeps 0.
    if (info && std::ranges::count(text, ';') == 1)
        info->nextSpace = info->space;
    return info;
}

} // namespace Config
