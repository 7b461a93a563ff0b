#pragma once
#include "app/module/module_base.h"

namespace TQ {

/// Tells the server how far new players come, for its statistics.
class CountModule : public ModuleBase {
public:
    static constexpr int16_t MODULE = 50;
    enum : int16_t { ENTRY_NEWBIE_CHAPTER = 1, FINISH_NEWBIE_CHAPTER };

    static inline Shared<CountModule> instance;

    void send_entryNewbieChapter();
    void send_finishNewbieChapter();

    REFLECT_DERIVED(CountModule, ModuleBase, instance)
};

} // namespace TQ
