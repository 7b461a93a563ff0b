#include "battle/types.h"

#include "battle/fight_time.h"
#include "battle/hurm_num.h"
#include "battle/models/anim_event.h"
#include "battle/models/custom_anim_event.h"
#include "battle/models/effect_parts.h"
#include "battle/models/hit_look.h"
#include "battle/models/image_model.h"
#include "battle/models/model_element.h"
#include "battle/models/rt_model.h"
#include "battle/models/sprite_anim.h"
#include "battle/models/title_base.h"
#include "battle/models/title_parts.h"

void registerBattleTypes()
{
    // One a line: that merges well.
    // clang-format off
    registerTypes({
        // The battle
        &typeOf<TQ::FightTime>(),
        &typeOf<TQ::HurmNum>(),
        &typeOf<TQ::HurmNum_Crit>(),
        &typeOf<TQ::HurmNum_Eva>(),
        &typeOf<TQ::HurmNum_Kill>(),
        &typeOf<TQ::HurmNum_Property>(),
        // Actors
        // Skills
        // Projectiles
        // Rooms
        // Models
        &typeOf<TQ::ActiveAnim>(),
        &typeOf<TQ::AnimEvent>(),
        &typeOf<TQ::AnimSpriteRenderer>(),
        &typeOf<TQ::BindingTarget>(),
        &typeOf<TQ::CustomAnimEvent>(),
        &typeOf<TQ::DestroyOrDisableDelay>(),
        &typeOf<TQ::DisableAction>(),
        &typeOf<TQ::EnableAction>(),
        &typeOf<TQ::HittedMatEffect>(),
        &typeOf<TQ::HitShake>(),
        &typeOf<TQ::ImageModel>(),
        &typeOf<TQ::KeepModel>(),
        &typeOf<TQ::LRWidth>(),
        &typeOf<TQ::ModelBase>(),
        &typeOf<TQ::MonsterBloodBar>(),
        &typeOf<TQ::PlayerBloodBar>(),
        &typeOf<TQ::PlayerTitle>(),
        &typeOf<TQ::ProgressBar>(),
        &typeOf<TQ::RACs>(),
        &typeOf<TQ::RTModel>(),
        &typeOf<TQ::SceneChat>(),
        &typeOf<TQ::TeamLeader>(),
        &typeOf<TQ::Title2DSystem>(),
        &typeOf<TQ::Title3DSystem>(),
        &typeOf<TQ::Title::BattleFlag>(),
        &typeOf<TQ::TitleTaskFlag>(),
    });
    // clang-format on
}
