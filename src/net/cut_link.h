#pragma once

namespace TQ {

/// Closes the transport behind the game connection's back, which then finds its link lost.
void cutLink();

} // namespace TQ
