/*
 * Packs what an event is about and which one it is into a single 64-bit key, the tag above and the
 * enum value or name hash below. Two names with the same hash and tag share a key.
 */
#include "foundation/events/event_key.h"

#include "foundation/codes/name_hash.h"

namespace TQ {
namespace {

/// Keys of enumerations have the tags 0 to 7, those of names have tags from 256 on.
template <class E>
uint64_t tagged(uint64_t tag, E value)
{
    // Tag 2 with GameIn, which is 4, gives 0x200000004. A negative value is widened with its sign,
    // and its ones cover the tag.
    return uint64_t(int64_t(value)) | tag << 32;
}

uint64_t named(uint64_t kind, int32_t subEvent, std::string_view name)
{
    // Kind 4 with Close, which is 1, has the tag 1025. A subEvent must stay below 256 or it runs
    // into the next kind.
    return (kind * 256 + uint64_t(subEvent)) << 32 | uint32_t(nameHash(name));
}

} // namespace

uint64_t EventKey::Create(EventID eid)
{
    return tagged(0, eid);
}

uint64_t EventKey::Create(AppStateType stateType)
{
    return tagged(1, stateType);
}

uint64_t EventKey::Create(StateEvent se, AppStateType stateType)
{
    return tagged(se == StateEvent::Begin ? 2 : 3, stateType);
}

uint64_t EventKey::Create(NetProto::CostType eid)
{
    return tagged(5, eid);
}

uint64_t EventKey::Create(NetProto::RewardType eid)
{
    return tagged(6, eid);
}

uint64_t EventKey::Create(NetProto::CurrencyType eid)
{
    return tagged(7, eid);
}

uint64_t EventKey::Create(PanelEvent pe, std::string_view panelType)
{
    return named(4, int32_t(pe), panelType);
}

uint64_t EventKey::CreateModuleOpen(std::string_view funcid)
{
    return named(9, 0, funcid);
}

uint64_t EventKey::Create(GuideEvent ge, std::string_view gcname)
{
    return named(10, int32_t(ge), gcname);
}

uint64_t ObjEventKey::Create(ObjEvent eid)
{
    // The tags 0 and 1 occur in EventKey as well, so keys of both kinds must not share one set:
    // Death equals EventID::Null.
    return tagged(0, eid);
}

uint64_t ObjEventKey::CreateAtt(std::string_view attid)
{
    return tagged(1, nameHash(attid));
}

} // namespace TQ
