/*
 * Turns an effect's component on or off before its kind's own hook runs.
 */
#include "battle/models/model_effect.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void ModelEffectBase::Open()
{
    HOTFIX(Open);
    setEnabled(true);
    OnOpen();
}

void ModelEffectBase::Close()
{
    HOTFIX(Close);
    setEnabled(false);
    OnClose();
}

} // namespace TQ
