/*
 * Two monster states built on Move. Stealth starts an animation whose events decide when the owner
 * is hidden and free to move, while one timer keeps turning it and another makes it strike the
 * hero. Flee turns the owner towards its home point, and once that turn is done corrects the
 * heading at intervals, leaving the walking itself to Move.
 */
#include "battle/actors/stealth.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/fight_time.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_base.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/skill_mgr.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

Stealth::Stealth() = default;
Stealth::~Stealth() = default;

void Stealth::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    isCanMove = false;
    owner().model->SetAnimInteger("StateID", 40);
    // Hidden, untouchable and mobile go together: the owner stands still until BeginStealth and
    // again after EndStealth.
    auto setHidden = [this](bool isHidden) {
        hold().Set({.isUntouchable = isHidden});
        isCanMove = isHidden;
    };
    aeAgent = std::make_unique<AEAgent>(owner().model->animEvent.get());
    aeAgent->Subscribe(AnimEvent::BeginStealth, [setHidden] { setHidden(true); });
    aeAgent->Subscribe(AnimEvent::EndStealth, [setHidden] { setHidden(false); });
    // The strike comes once, the turns repeat: a draw of 7 leaves room for turns at 2, 4 and 6.
    timer().Register(float(chance::between(3, 10)), 1, [this] { OnTimeEnd(); });
    timer().Register(2, qTimer::Registration::forever, [this] { OnChangeDir(); });
}

void Stealth::OnLeave()
{
    HOTFIX(OnLeave);
    if (aeAgent)
        aeAgent->Release();
}

void Stealth::OnTimeEnd()
{
    HOTFIX(OnTimeEnd);
    auto hero = LocalPlayer::instance.get();
    if (!hero)
        return;
    owner().SetRot(hero->position());
    owner().skillMgr->Fire(owner().defaultSkillid(), std::make_shared<SkillTarget>(hero));
}

void Stealth::OnChangeDir()
{
    HOTFIX(OnChangeDir);
    // The draw is added to the present angle, so the turns go one way round: from 90, a draw of 30
    // leads to 120.
    owner().RotTo(owner().angle() + chance::between(20.0f, 90.0f));
}

void Flee::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    Move::OnEnter(p);
    last_rot_time = 0;
    isRotEnd = false;
    auto monster = cast<Monster>(&owner());
    auto npc = monster ? monster->data.as<SceneLogicConfig::Npc>() : nullptr;
    // Without a spawn record, home is the spot where the flight begins.
    home = npc ? npc->position : owner().position();
    owner().RotTo(home, [self = Ref(this)](bool) { self->isRotEnd = true; });
}

void Flee::OnUpdate()
{
    HOTFIX(OnUpdate);
    // Waits for the first turn to finish, since SetRot would cut it short.
    if (isRotEnd && FightTime::time - last_rot_time >= 0.5f) {
        last_rot_time = FightTime::time;
        owner().SetRot(home);
    }
    Move::OnUpdate();
}

} // namespace TQ
