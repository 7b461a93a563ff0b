/*
 * Sends two requests without parameters, for entering and finishing the newbie chapter, each with
 * an empty reply callback.
 */
#include "modules/system/count_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/reply.h"

namespace TQ {

void CountFacade::send_entryNewbieChapter()
{
    HOTFIX(send_entryNewbieChapter);
    Send(ENTRY_NEWBIE_CHAPTER, {}, OnCode());
}

void CountFacade::send_finishNewbieChapter()
{
    HOTFIX(send_finishNewbieChapter);
    Send(FINISH_NEWBIE_CHAPTER, {}, OnCode());
}

} // namespace TQ
