/*
 * Fires a block of projectiles, in lines across the aim, in one or more batches. OnBegin works out
 * the positions, which later batches use again. CreateAndEmission asks for one projectile per
 * position and waits on late updates until they have arrived; BeginEmission then releases them one
 * by one, line by line or together. The last release leads to OnNextEmission, which ends the
 * launcher or starts another batch. The slots in flys, the count in pending and the cursor next
 * belong to the current batch.
 */
#include "battle/battle_mgr.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/launcher_base.h"
#include "battle/skills/skill_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/time/frame_timer.h"
#include "foundation/values/counts.h"
#include "ui/input/joystick.h"

namespace TQ {

void RectLauncher::OnBegin()
{
    HOTFIX(OnBegin);
    CalculationEmissionPos();
    if (!emissionPos.empty())
        CreateAndEmission();
}

/// The lines lie across the aim, the first one before the others.
void RectLauncher::CalculationEmissionPos()
{
    HOTFIX(CalculationEmissionPos);
    std::vector<float> places; // in a line, from its first one
    float x = 0, width = 0, gap = 0;
    // Groups of 3 and 2 with a space of 10, the first with a nextSpace of 20, give the places 0,
    // 10, 20, 40 and 50 and a width of 50. Less half the width they run from -25 to 25, centred on
    // the aim.
    for (auto& info : config->spaceInfos) {
        if (!info)
            continue;
        int32_t count = bounded(info->count, 100, "projectiles in a line");
        for (int32_t i = 0; i < count; ++i)
            places.push_back(x + float(i) * info->space);
        width += gap + info->space * float(info->count - 1);
        gap = info->nextSpace;
        x += info->space * float(std::max(info->count - 1, 0)) + gap;
    }
    lineNumber = int32_t(places.size());

    Quaternion aim = Quaternion::euler({0, 0, UI::Joystick::Angle(dir) - 90});
    int32_t lines = bounded(config->lineCount, 100, "lines of projectiles");
    // Three lines with a height of 10 get y 15, 5 and -5, from front to back. A count of 0 still
    // gives one line, at y 0.
    float y = config->lineHeight * float(config->lineCount) * 0.5f;
    for (int32_t line = 0; line < std::max(lines, 1); ++line, y -= config->lineHeight)
        for (float place : places)
            emissionPos.push_back(startPos + (aim * Vector3(place - width / 2, y)).xy());
}

// A batch is created, and then released in parts

void RectLauncher::CreateAndEmission()
{
    HOTFIX(CreateAndEmission);
    // The new number comes before the requests: a late arrival from an older batch then no longer
    // matches and leaves pending and flys alone.
    ++currentBatch;
    next = 0;
    pending = emissionPos.size();
    flys.assign(pending, {});
    for (size_t i = 0; i < emissionPos.size(); ++i)
        CreateFly(i);
    auto self = std::static_pointer_cast<RectLauncher>(shared_from_this());
    // The check answers true while the batch is incomplete, and false once BeginEmission has run
    // or the room is gone, so that no batch is begun twice.
    XTools::TimerMgrObj::Instance()->AddLateUpdate([self] {
        if (!self->room)
            return false;
        if (!self->isWaiting())
            self->BeginEmission();
        return self->next == 0 && self->isWaiting();
    });
}

void RectLauncher::CreateFly(size_t index)
{
    HOTFIX(CreateFly, index);
    auto arrive = [self = std::static_pointer_cast<RectLauncher>(shared_from_this()), index,
                   batch = currentBatch](Ptr<Battle::Fly> fly) {
        fly->isBegin = false;
        fly->isApart = true; // by the time it begins
        if (batch == self->currentBatch) {
            --self->pending;
            self->flys[index] = {fly, &fly->flight};
        }
    };
    // A refused request gives up its place in pending, or the batch would wait for it as long as
    // the caster lives. Its slot in flys stays empty.
    if (!BattleMgr::instance->flyMgr->FireFlyDir(config->fly, emissionPos[index], dir,
                                                 skill->fire(), skill, arrive, true))
        --pending;
}

/// What has not arrived when the caster is gone never will.
bool RectLauncher::isWaiting() const
{
    auto fire = skill->fire();
    return pending > 0 && fire && !fire->isDestroy();
}

void RectLauncher::BeginEmission()
{
    HOTFIX(BeginEmission);
    // The first interval above 0 decides. Two lines of 5 go out in 10 ticks of 1 with ooTime, in 2
    // ticks of 5 with lineSpaceTime, and otherwise in 1 tick of 10.
    if (config->ooTime > 0)
        emit(config->ooTime, 1);
    else if (config->lineSpaceTime > 0)
        emit(config->lineSpaceTime, size_t(lineNumber));
    else
        emit(config->spaceTime, flys.size());
}

void RectLauncher::emit(float interval, size_t count)
{
    auto self = std::static_pointer_cast<RectLauncher>(shared_from_this());
    // Each count that BeginEmission passes divides the number of slots exactly, so next lands on
    // the size at the last tick and OnNextEmission runs.
    Timer().Register(interval, int32_t(flys.size() / count), [self, count] {
        for (size_t i = 0; i < count; ++i)
            self->OnBeginFire(self->next++);
        if (self->next == self->flys.size())
            self->OnNextEmission();
    });
}

void RectLauncher::OnBeginFire(size_t index)
{
    HOTFIX(OnBeginFire, index);
    auto& [fly, flight] = flys[index];
    // A slot without a projectile still uses up its turn, which keeps the rhythm of the others.
    if (!flight)
        return;
    fly->isBegin = true;
    // Features are keyed by the index over the whole batch: with 5 in a line, key 7 is the third
    // one of the second line. A feature of the projectile's own goes first.
    auto features = config->featureIds.find(int32_t(index));
    if (!fly->config->isHasFeature() && features != config->featureIds.end())
        Config::FlyFeatureConfigLO::Begin(fly.get(), features->second);
}

void RectLauncher::OnNextEmission()
{
    HOTFIX(OnNextEmission);
    // The test comes after a release, so even a total of 0 gives one batch.
    if (currentBatch >= config->totalCount)
        return End();
    auto self = std::static_pointer_cast<RectLauncher>(shared_from_this());
    Timer().Register(config->spaceTime, 1, [self] { self->CreateAndEmission(); });
}

} // namespace TQ
