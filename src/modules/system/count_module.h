#pragma once
#include "app/module/module_base.h"

namespace TQ {

/// Tells the server how far new players come, for its statistics.
class CountFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 50;
    enum : int16_t { ENTRY_NEWBIE_CHAPTER = 1, FINISH_NEWBIE_CHAPTER };

    void send_entryNewbieChapter();
    void send_finishNewbieChapter();

    REFLECT_DERIVED(CountFacade, ModuleBase)
};

class CountModule : public CountFacade {
public:
    static inline Shared<CountModule> instance;

    REFLECT_DERIVED(CountModule, CountFacade, instance)
};

} // namespace TQ
