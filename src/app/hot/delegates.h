#pragma once

namespace qel {

/// Lists the kinds of callbacks that scripts and the client hand each other.
void registerDelegates();

} // namespace qel
