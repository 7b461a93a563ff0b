/*
 * Describes the protocol's enums and records in the bytes that a client reads before it can decode
 * anything. Codes count up from firstCode through both kinds, in the order of Help::Types. The
 * caller's description is filled along the way, so that what it encodes afterwards matches the
 * bytes.
 */
#include "standin/game_server.h"

#include "engine/files/quicklz.h"
#include "engine/files/zlib.h"

namespace StandIn {

namespace {

/// Fields in reverse: a client that trusts its own order fails at once.
TQ::TypeDef typeDef(int32_t code, const std::string& name, const Type& type)
{
    std::vector<std::string> fields;
    type.eachField([&](const Field& field) {
        if (!field.fixed)
            fields.emplace_back(field.name);
    });
    std::ranges::reverse(fields);
    return TQ::TypeDef::valueOf(code, "standin.vo." + name, fields);
}

TQ::EnumDef enumDef(int32_t code, const std::string& name, const Type& type)
{
    std::vector<std::string> values;
    for (auto& [valueName, value] : type.enumeration()) {
        // The place in the list stands for the value. With A = 0 and B = 3 the list becomes A, _1,
        // _2, B. This needs values in rising order; negative ones are left out.
        while (int64_t(values.size()) < value) // numbers that nothing has
            values.push_back("_" + std::to_string(values.size()));
        if (value >= 0)
            values.emplace_back(valueName);
    }
    return TQ::EnumDef::valueOf(code, "standin.type." + name, values);
}

} // namespace

Bytes schemaBytes(TQ::Description& description, int32_t firstCode)
{
    ProtocolByteBuffer buffer(64 << 10);
    int32_t code = firstCode;
    for (auto& [name, proto] : TQ::NetProto::Help::Types()) {
        if (proto.type->kind == Kind::Enum)
            description.add(enumDef(code++, name, *proto.type));
        else
            description.add(typeDef(code++, name, *proto.type));
    }
    for (auto& [name, def] : description.enumDefs)
        def->describe(buffer);
    for (auto& [name, def] : description.typeDefs)
        def->describe(buffer);
    // A reader undoes the two in reverse: first quicklz, then zlib.
    return quicklz::compress(zlib::deflate(buffer.Flip().Written()));
}

} // namespace StandIn
