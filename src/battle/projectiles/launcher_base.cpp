/*
 * Runs the life of a launcher and maps the type of a config row to the factory that builds it.
 * Begin stores the aim and the room before OnBegin, as the timers hang on that room. The timers
 * also keep the launcher alive, until End releases them. HotLauncher leaves the work to a class of
 * the hot-fix assembly.
 */
#include "battle/projectiles/launcher_base.h"

#include "app/hot/script_listeners.h"
#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/skill_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void LauncherBase::Begin(Shared<SkillBase> skill, Vector2 startPos, Vector2 dir)
{
    HOTFIX(Begin, skill, startPos, dir);
    this->skill = std::move(skill);
    this->startPos = startPos;
    this->dir = dir;
    room = BattleMgr::instance->logic();
    OnBegin();
}

void LauncherBase::End()
{
    HOTFIX(End);
    auto self = shared_from_this(); // its timers may be all that holds it
    if (timer)
        timer->Release();
    OnEnd();
}

// Made on first use as a child of the room's timer, so it needs a Begin that found a room.
qTimer::ITimerMgr& LauncherBase::Timer()
{
    HOTFIX(Timer);
    if (!timer)
        timer = std::make_unique<qTimer::SimpleTimer>(&room->Timer());
    return *timer;
}

static qel::RefType made(const std::string& typeName, Ptr<LauncherBase> launcher)
{
    Any parent = Ref(launcher);
    return qel::RefType(typeName, &parent);
}

HotLauncher::HotLauncher(Ptr<const Config::LauncherConfigLO> config, const std::string& typeName)
    : LauncherBase(config), refType(made(typeName, this))
{
    HOTFIX_CTOR(config, typeName);
}

void HotLauncher::OnBegin()
{
    HOTFIX(OnBegin);
    constexpr float never = 1e9;
    // The callback is empty; its captured pointer is what matters. It is registered before the
    // class runs, so the launcher is already held by then.
    if (room) // nobody else holds the launcher until it ends, or its room
        Timer().Register(never, 1, [self = shared_from_this()] {});
    refType.InvokeMethod("OnBegin");
}

void HotLauncher::OnEnd()
{
    HOTFIX(OnEnd);
    refType.InvokeMethod("OnEnd");
}

using Factorys = std::map<std::string, LauncherFactory::Factory>;

static Factorys ownFactorys()
{
    return {{"1", [](auto config) { return std::make_shared<RectLauncher>(config); }}};
}

// Built on first use, so it is ready whenever Create or Reg is first called.
static Factorys& factorys()
{
    static Factorys all = ownFactorys();
    return all;
}

Shared<ILauncher> LauncherFactory::Create(Ptr<const Config::LauncherConfigLO> config)
{
    HOTFIX_STATIC(Create, config);
    auto factory = factorys().find(config->type);
    if (factory != factorys().end())
        return factory->second(config);
    Log::Error("config:{0} type:{1} not find factory!", config->id, config->type);
    return nullptr;
}

void LauncherFactory::Reg(const std::string& type, Factory factory)
{
    HOTFIX_STATIC(Reg, type, factory);
    if (factory)
        factorys()[type] = std::move(factory);
    else
        factorys().erase(type);
    // Puts the built-in table back when the scripts end, which drops their factories and undoes a
    // replaced or removed "1".
    qel::endWithScripts([] { return false; }, [] { factorys() = ownFactorys(); });
}

} // namespace TQ
