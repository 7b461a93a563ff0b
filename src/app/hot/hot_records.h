#pragma once
#include "net/messages/help.h"

namespace qel {

/// The message records of the hot-fix assembly: its types in the namespace "Hot.NetProto". Handlers
/// get them with the declared fields. One takes the place of a record of ours if it is named:
///
///     {name = "Hot.NetProto.RaidVo", fields = {{"id", "int"}, {"members", "list<long>"}}},
///     {name = "Hot.NetProto.RaidState", base = "System.Enum"}, -- scripts get its number
///     {name = "Hot.NetProto.ProtoType", fields = {{"Replaces", "string[]", static = true}}},
TQ::NetProto::HotRecords HotRecords();

} // namespace qel
