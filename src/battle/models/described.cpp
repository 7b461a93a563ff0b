#include "battle/actors/object_base.h"
#include "battle/models/anim_event.h"
#include "battle/models/hit_look.h"
#include "battle/models/model_element.h"
#include "battle/models/rt_camera.h"
#include "battle/models/title.h"
#include "battle/models/title_system.h"
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"

// Only here all parts of a model are known.
DESCRIBE(TQ::ModelBase);
DESCRIBE(TQ::AnimEvent);
DESCRIBE(TQ::HittedMatEffect);
