#include "battle/actors/object_base.h"
#include "battle/models/anim_event.h"
#include "battle/models/hit_look.h"
#include "engine/animation/animator.h"
#include "engine/draw/material.h"
#include "engine/draw/skinned_mesh_renderer.h"
#include "engine/physics/collider.h"

// Only here all parts of a model are known.
template const Type& typeOf<TQ::ModelBase>();
template const Type& typeOf<TQ::AnimEvent>();
template const Type& typeOf<TQ::HittedMatEffect>();
