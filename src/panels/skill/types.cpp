/*
 * Registers the reflected panels, rows and slots of skills and training in one call; the abstract
 * SkillRow is not among them.
 */
#include "panels/types.h"

#include "panels/skill/skill_panel.h"
#include "panels/skill/train_panel.h"

using namespace TQ::UI;

void registerSkillPanelTypes()
{
    registerTypes({
        &typeOf<SkillActiveTips>(),
        &typeOf<SkillActiveTipsCompontent>(),
        &typeOf<SkillCompontent>(),
        &typeOf<SkillPanel>(),
        &typeOf<SkillTips>(),
        &typeOf<SkillWearEx>(),
        &typeOf<TrainMonster>(),
        &typeOf<TrainPanel>(),
    });
}
