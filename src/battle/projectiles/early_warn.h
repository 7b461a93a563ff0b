#pragma once
#include "battle/skills/skill_target.h"
#include "engine/scene/object.h"
#include "ui/widgets/object_pools.h"

class LineRenderer;
namespace Config {
struct SkillEffectConfigLO;
}
namespace TQ {

/// Shows where an attack will land. Its end gives the object back to its pool.
class EarlyWarnBase : public Component {
public:
    /// Without a target it warns of what comes from the caster, the way that it looks.
    void Begin(Ptr<const Config::SkillEffectConfigLO> config, Shared<SkillTarget> fire,
               Shared<SkillTarget> target);
    void End();

    Ptr<const Config::SkillEffectConfigLO> config;
    Shared<SkillTarget> fire, target;

protected:
    virtual void OnBegin() = 0;
    virtual void OnEnd() = 0;

    REFLECT_DERIVED(EarlyWarnBase, Component, fire, target, End)
};
using IEarlyWarn = EarlyWarnBase;

/// On the target.
class EffectEarlyWarn final : public EarlyWarnBase {
    void OnBegin() override;
    void OnEnd() override;
    REFLECT_DERIVED(EffectEarlyWarn, EarlyWarnBase)
};

/// The way that a projectile will take.
class LineEW : public Component {
public:
    void Set(const Config::SkillEffectConfigLO& config, const SkillTarget& fire, Vector2 dir);

    Ref<LineRenderer> lineRender;
    float width = 0.2f;

private:
    static int32_t GetRelexCount(const Config::SkillEffectConfigLO& config);

    REFLECT_DERIVED(LineEW, Component, lineRender, width)
};

/// Lines from the caster, one for each projectile.
class LineEarlyWarn final : public EarlyWarnBase {
public:
    void onUpdate() override;

    Ref<LineEW> lineEW; // the one that is copied

private:
    void OnBegin() override;
    void OnEnd() override;
    void UpdateData();

    std::optional<UI::ObjectPools> pools;

    REFLECT_DERIVED(LineEarlyWarn, EarlyWarnBase, lineEW)
};

} // namespace TQ
