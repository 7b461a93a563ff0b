#pragma once
#include "net/messages/help.h"

/// The lists of everything that the server's schema may name. Each record stands in one of them;
/// they are apart because the compiler takes a while to describe so many classes.

namespace TQ::NetProto {

using ProtoTypes = OrderedMap<std::string, ProtoType>;

void addGoodsRecords(ProtoTypes& types);
void addGrowthRecords(ProtoTypes& types);
void addPeopleRecords(ProtoTypes& types);

template <class... T>
void addProtoTypes(ProtoTypes& types)
{
    auto add = [&types]<class Proto>(std::type_identity<Proto>) {
        ProtoType entry{&typeOf<Proto>()};
        if constexpr (!std::is_enum_v<Proto>)
            entry.share = [] { return Any(std::make_shared<Proto>()); };
        types.emplace(std::string(plainName(*entry.type)), entry);
    };
    (add(std::type_identity<T>()), ...);
}

} // namespace TQ::NetProto
