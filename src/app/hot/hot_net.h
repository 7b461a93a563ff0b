#pragma once

namespace TQ {
class NetMgr;
}

namespace qel {

/// Registers the static methods of the hot-fix assembly's types in the namespace "Hot" that carry
/// the attribute {"NetMonitor", moduleid, cmdid} as handlers of that message. They get its body.
void RegHotNet(TQ::NetMgr& netMgr);

} // namespace qel
