#pragma once
#include "config/table.h"
#include "engine/math.h"

namespace TQ {
class SkillBase;
class SkillTarget;
} // namespace TQ

/// How many projectiles a skill fires at once, from where and whereto. Angles are in degrees and
/// begin at the caster's aim.
namespace Config {

struct SkillFrameEventConfigLO;

/// Where a layout has its origin: at the caster or at the target.
enum class BulletCoordinate : int32_t { Fire, Target };

enum class BulletLayout : int32_t {
    Point,
    Round,
    Sector,
    RoundRandom,
    SectorRandom,
    SectorSortRandom
};

/// How the targets of a layout of points are spread.
enum class BulletTargetType : int32_t {
    Round,
    RoundRandom,
    Sector,
    SectorRandom,
    SectorSpaceRandom
};

/// The pattern of a layout: "5" for that many points, or "Sector;5;60;0".
struct StartBullet {
    BulletLayout layout{};
    int32_t count = 0;
    float param = 0;
    float param2 = 0;
    REFLECT(StartBullet, layout, count, param, param2)

    static std::optional<StartBullet> ReaderBinary(std::string_view text);
};

/// A bullet placed by hand: "2;-10;10;0;0".
struct CustomBullet {
    int32_t distace = 0; // of its start from the origin
    float angleMin = 0;
    float angleMax = 0;
    float targetDis = 0; // of its target from the aim point
    float targetAngle = 0;
    REFLECT(CustomBullet, distace, angleMin, angleMax, targetDis, targetAngle)

    static std::optional<CustomBullet> ReaderBinary(std::string_view text);
    Vector2 GetStart(Vector2 point, float angle) const;
    Vector2 GetTarget(Vector2 point, float angle) const;
};

struct BulletLayoutConfigLO : Table<BulletLayoutConfigLO, int32_t> {
    int32_t id = 0;
    BulletCoordinate coordinate{};
    bool isRebel = false;
    float spaceTime = 0; // seconds from one bullet to the next
    float cycleCount = 0;
    std::optional<StartBullet> startBullet;
    std::string startBoneName;
    bool isTargetByStart = false;
    BulletTargetType targetType{};
    float targetParam = 0;
    std::vector<std::optional<CustomBullet>> customBullets;
    REFLECT(BulletLayoutConfigLO, id, coordinate, isRebel, spaceTime, cycleCount, startBullet,
            startBoneName, isTargetByStart, targetType, targetParam, customBullets)

    /// How often it goes round.
    float CycleCount() const;
    /// Of the part where it begins; the event's, which may be null, unless it has its own.
    const std::string& GetBoneName(Ptr<const SkillFrameEventConfigLO> event) const;
    /// Points around the aim, or in a sector as far away as the aim.
    void GetTargetPoint(Vector2 start, Vector2 aim, float angle, int32_t count,
                        const std::function<void(Vector3 point)>& add) const;
};

/// A group of a launcher's slots: "0.5;3;2", or "0.5;3" with the same distance to the next group.
struct SpaceInfo {
    float space = 0;
    int32_t count = 0;
    float nextSpace = 0;
    REFLECT(SpaceInfo, space, count, nextSpace)

    static std::optional<SpaceInfo> ReaderBinary(std::string_view text);
    friend std::string toText(const SpaceInfo& info)
    {
        return filled("space:{0} count:{1} nextSpace:{2}", info.space, info.count, info.nextSpace);
    }
};

/// Slots in lines across the aim, each with a projectile.
struct LauncherConfigLO : Table<LauncherConfigLO, int32_t> {
    int32_t id = 0;
    std::string type; // names the launcher that runs it
    int32_t fly = 0;
    std::vector<std::optional<SpaceInfo>> spaceInfos;
    int32_t lineCount = 0;
    float ooTime = 0; // above 0: slot by slot, so many seconds apart
    float lineSpaceTime = 0;
    float lineHeight = 0;
    float spaceTime = 0;
    int32_t totalCount = 0;
    OrderedMap<int32_t, std::vector<int32_t>> featureIds; // by the slot's number
    REFLECT(LauncherConfigLO, id, type, fly, spaceInfos, lineCount, ooTime, lineSpaceTime,
            lineHeight, spaceTime, totalCount, featureIds)
};

/// An object beside the caster that fires at several enemies in turn.
struct ArtilleryConfigLO : Table<ArtilleryConfigLO, int32_t> {
    int32_t id = 0;
    std::string resPath;
    int32_t flyId = 0;
    float targetRadius = 0; // 0 or less: without limit
    int32_t targetCount = 0;
    REFLECT(ArtilleryConfigLO, id, resPath, flyId, targetRadius, targetCount)

    static void Fire(Shared<TQ::SkillBase> skill, int32_t id, Shared<TQ::SkillTarget> fire,
                     Shared<TQ::SkillTarget> target);
};

} // namespace Config
