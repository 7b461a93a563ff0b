/*
 * Shows one effect at a time on an actor's root; its loading may outlast the state that asked for
 * it.
 */
#include "battle/actors/state_effect.h"

#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void StateEffect::Open(StateBase& state, const std::string& resName)
{
    HOTFIX(Open, state, resName);
    Close();
    // Close renews showing, which empties the Ref taken here, so a load begun before a Close hides
    // its object instead of attaching it.
    auto show = [this, state = Ref(&state), run = Ref(&showing)](Ptr<SceneObject> loaded) {
        if (!loaded)
            return;
        if (!run || !state->isVaild()) // it was closed meanwhile
            return loaded->setActive(false);
        object = Lent(*loaded);
        loaded->setParent(state->owner().root.get(), false);
        loaded->setLocalPosition({});
        loaded->setLocalRotation({});
    };
    BattleMgr::instance->assetCache.LoadTemplate(resName, show);
}

void StateEffect::Close()
{
    HOTFIX(Close);
    showing.renew();
    if (auto shown = std::exchange(object, {}))
        shown->setActive(false); // back to its pool
}

} // namespace TQ
