#include "app/types.h"

#include "app/hot/hot_mgr.h"
#include "app/hot/hotfix.h"

void registerAppTypes()
{
    registerTypes({
        &typeOf<qel::hotMgr>(),
        &typeOf<qel::Hotfix>(),
        &typeOf<qel::RefType>(),
    });
}
