#pragma once
#include "engine/reflection/hotfix.h"

namespace TQ::NetProto {

/// A record or enumeration that the server's schema may name.
struct ProtoType {
    const Type* type = nullptr;
    Any (*share)() = nullptr; // a new record behind a shared_ptr

    Any make() const { return share ? share() : Any::make(*type); }
};

/// "Result" of "TQ.NetProto.Result<TQ.NetProto.EquipVo>": servers know no other form.
inline std::string_view plainName(const Type& type)
{
    return type.shortName().substr(0, type.shortName().find('<'));
}

/// The hot-fix assembly's own message records, all of namespace Hot.NetProto.
struct HotRecords {
    std::vector<const Type*> replaces; // those that stand in for one of ours
    std::vector<const Type*> all;
};

/// Finds the client's class for a name of the server's schema.
class Help {
public:
    /// By short name; null if there is none.
    static const ProtoType* Get(std::string_view typeName);
    /// By what stands behind the last point of a server's name.
    static const ProtoType* GetByDef(std::string_view typeName);

    /// The arguments of the request that is being sent. Whoever fills it clears it right after.
    static OrderedMap<std::string, Any> send_data;

    static const OrderedMap<std::string, ProtoType>& Types() { return types(); }
    /// Schemas that come later may name them.
    static void AddHotRecords(const HotRecords& hot);

private:
    static OrderedMap<std::string, ProtoType>& types();
    static OrderedMap<std::string, ProtoType> Init();
};

} // namespace TQ::NetProto
