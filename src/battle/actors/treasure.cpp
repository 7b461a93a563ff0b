/*
 * Runs a chest from its hidden state to its single opening. The model is switched off as soon as
 * it has loaded, and a separate marker can show the place meanwhile. OnUpdate then watches how
 * near the hero is: it first reveals the chest and hides the marker, and later hands the config to
 * the stored action. Once that action is used up, the updates do nothing more.
 */
#include "battle/actors/treasure.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

Treasure::Treasure(const ObjID& oid, Ptr<const Config::MonsterConfigLO> config)
    : ObjectBase(oid), config(config)
{
    configid = config->id;
    name = config->name;
    HOTFIX_CTOR(oid, config);
}

Ptr<const Config::RoleSkinLO> Treasure::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return skinOf(*config, "Monster");
}

std::string Treasure::GetShowName() const
{
    HOTFIX(GetShowName);
    return filled("#cFFFF33<so x=2 y=-1>{0}</so>", config->name);
}

int32_t Treasure::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    return config->skillids.empty() ? ObjectBase::GetDefaultSkill() : config->skillids[0];
}

void Treasure::OnCreateModel(const Any& data, LoadEnd fun)
{
    HOTFIX(OnCreateModel, data, fun);
    // Without an OnFire in the data the action stays empty, and OnUpdate then leaves the chest
    // hidden.
    if (auto action = data.get<OnFire>())
        OnFireAction = *action;
    ObjectBase::OnCreateModel(data, std::move(fun));
}

void Treasure::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    SetEnableCollider(false);
    model->SetAnimInteger("StateID", 0);
    // An inactive root is also what tells OnUpdate that the chest has yet to be revealed.
    root->setActive(false);
}

void Treasure::ShowSign()
{
    HOTFIX(ShowSign);
    auto show = [self = Ref(this)](Ptr<SceneObject> loaded) {
        if (!loaded)
            return;
        // The marker may arrive after the chest has gone or been revealed; it is then switched off
        // and not kept.
        if (!self || self->shownTime > 0)
            return loaded->setActive(false);
        loaded->setPosition(self->position());
        self->sign = loaded;
    };
    BattleMgr::instance->assetCache.LoadTemplate("zhishi_04", show);
}

void Treasure::hideSign()
{
    // Emptying sign first makes a second call harmless, as when OnDestroy follows a reveal.
    if (auto shown = std::exchange(sign, nullptr))
        shown->setActive(false);
}

void Treasure::OnUpdate()
{
    HOTFIX(OnUpdate);
    auto hero = LocalPlayer::instance.get();
    if (!OnFireAction || !hero || hero->isDeath())
        return;
    Vector2 way = hero->position() - position();
    // Squared, so the limits below are too: 6 is about 2.45 units, 4 is 2. A hero 2 across and 1
    // up gives 5, which reveals the chest but does not open it.
    float distance = dot(way, way);
    if (distance <= 6 && !root->activeSelf()) {
        root->setActive(true);
        hideSign();
        shownTime = FightTime::time;
    }
    bool isReady = root->activeSelf() && FightTime::time - shownTime >= 1;
    // The action is moved out before it runs, so it cannot run twice.
    if (distance <= 4 && isReady)
        std::exchange(OnFireAction, {})(config);
}

void Treasure::OnDestroy()
{
    HOTFIX(OnDestroy);
    hideSign();
}

bool Treasure::IsCanRepel() const
{
    HOTFIX(IsCanRepel);
    return false;
}

std::string Treasure::GetTitleRes() const
{
    HOTFIX(GetTitleRes);
    return "";
}

} // namespace TQ

DESCRIBE(TQ::Treasure);
