/*
 * Picks the state named by the current language's code on creation, without notifying.
 */
#include "ui/state/multi_lang.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"

void MultiLang::onCreated()
{
    HOTFIX(onCreated);
    StateRoot::onCreated();
    // Otherwise onStart would set the state again and notify.
    isSetStart = false;
    SetCurrentState(Lang::current->code, false);
}
