#pragma once
#include "engine/reflection/hotfix.h"

namespace qel {

/// Scripts reach no files. They may replace the client's methods that take a path, but call neither
/// them nor the replaced body with a path of their own. A second fence is engine/files/folders.h.
/// And a component's life is the engine's to tell.
void fenceScripts();
bool isClosedToScripts(const hotfix::Slot& slot);

/// Stands while a script runs in place of such a method, and knows what the client has given it.
class GivenPaths {
public:
    GivenPaths(const hotfix::Slot& slot, std::span<const Any> args);
    GivenPaths(const GivenPaths&) = delete;
    ~GivenPaths();

    /// Throws BadValue for a text that is neither an address nor one of those.
    static void check(const hotfix::Slot& slot, std::span<const Any> args);
};

} // namespace qel
