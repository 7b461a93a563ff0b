/*
 * Loads the server's schema and finds its definitions by code, by name or by client type. Describe
 * unpacks the data, DescribeRecords reads each record through valueOf, and add enters the result
 * into the tables. The name tables own the definitions, while the code and type tables hold bare
 * pointers to them, so a definition must not leave its name table while the others still refer to
 * it. Writing values uses newPlan, which works out where the fields of a definition lie in a
 * client class.
 */
#include "net/description.h"

#include "engine/files/binary.h"
#include "engine/files/quicklz.h"
#include "engine/files/zlib.h"
#include "foundation/log/log.h"
#include "net/limits.h"

namespace TQ {

namespace {

// These values are the bytes that stand before each record, 0 and 1, so their order is part of the
// format.
enum RecordTag : uint8_t { EnumRecord, TypeRecord };

std::string readText(ProtocolByteBuffer& buffer)
{
    return std::string(textOf(buffer.readView(int16_t(buffer.readShort()))));
}

void writeText(ProtocolByteBuffer& buffer, std::string_view text)
{
    buffer.writeShort(uint16_t(text.size()));
    buffer.writeBytes(bytesOf(text));
}

// The count is read as signed, so zero and negative counts both give an empty list: FFFF is -1.
std::vector<std::string> readTexts(ProtocolByteBuffer& buffer)
{
    std::vector<std::string> texts;
    for (int count = int16_t(buffer.readShort()); count > 0; --count)
        texts.push_back(readText(buffer));
    return texts;
}

// After the tag, which DescribeRecords takes off, the order has to match what valueOf reads: code,
// name, count, parts.
template <class Def, class Parts, class Name>
void writeRecord(ProtocolByteBuffer& buffer, RecordTag tag, const Def& def, const Parts& parts,
                 Name nameOf)
{
    buffer.writeByte(tag);
    buffer.writeShort(uint16_t(def.code));
    writeText(buffer, def.type);
    buffer.writeShort(uint16_t(parts.size()));
    for (auto& part : parts)
        writeText(buffer, std::invoke(nameOf, part));
}

template <class Key, class Map, class Value>
void addNew(Map& map, const Key& key, Value value, std::string_view what)
{
    // emplace leaves the first definition in place, so a duplicate is reported and does not
    // replace it.
    if (!map.emplace(key, value).second)
        throw FormatError(filled("the schema has two definitions for {0}", what));
}

/// A generic class stands under its plain name: Result<EquipVo> is written as the server's Result.
const Type& described(const Type& type)
{
    if (!type.name.ends_with('>'))
        return type;
    // If the plain name is unknown too, the type itself comes back, and the caller's second lookup
    // finds nothing, as the first did.
    auto plain = NetProto::Help::Get(NetProto::plainName(type));
    return plain ? *plain->type : type;
}

} // namespace

TypeDef TypeDef::valueOf(ProtocolByteBuffer& buffer)
{
    int32_t code = int16_t(buffer.readShort());
    std::string name = readText(buffer);
    return valueOf(code, std::move(name), readTexts(buffer));
}

TypeDef TypeDef::valueOf(int32_t code, std::string name, const std::vector<std::string>& fields)
{
    TypeDef def;
    def.code = code;
    for (auto& field : fields)
        def.fields.push_back({int32_t(def.fields.size()), field});
    // A definition without a counterpart of the right kind is kept with a null client; it can
    // still be found by code and name.
    def.client = NetProto::Help::GetByDef(name);
    if (def.client && def.client->type->kind != Kind::Object)
        def.client = nullptr;
    def.type = std::move(name);
    return def;
}

void TypeDef::describe(ProtocolByteBuffer& buffer) const
{
    writeRecord(buffer, TypeRecord, *this, fields, &FieldDef::name);
}

// Measures offsets on a live object, and they then serve for each object of the same class.
// castObject first moves the pointer to the part of the object that belongs to the field's owner,
// which may lie elsewhere than its start.
const FieldPlan& TypeDef::newPlan(const Type& owner, const void* object) const
{
    auto plan = std::make_unique<FieldPlan>(FieldPlan{&owner, {}});
    for (auto& def : fields) {
        FieldPlan::Place place;
        if (auto field = owner.field(def.name); field && !field->fixed)
            place = {&field->type(), static_cast<char*>(field->at(castObject(
                                         const_cast<void*>(object), owner, *field->owner))) -
                                         static_cast<const char*>(object)};
        // A missing or fixed field still gets a place, without a type, so that places and fields
        // keep the same index.
        plan->places.push_back(place);
    }
    // Each plan has its own allocation, so references handed out earlier stay valid when the
    // vector grows.
    plans_.push_back(std::move(plan));
    return *plans_.back();
}

EnumDef EnumDef::valueOf(ProtocolByteBuffer& buffer)
{
    int32_t code = int16_t(buffer.readShort());
    std::string name = readText(buffer);
    return valueOf(code, std::move(name), readTexts(buffer));
}

EnumDef EnumDef::valueOf(int32_t code, std::string name, std::vector<std::string> values)
{
    EnumDef def;
    def.code = code;
    def.names = std::move(values);
    if (name.find(".service.") == name.npos)
        def.client = NetProto::Help::GetByDef(name);
    if (def.client && def.client->type->kind != Kind::Enum)
        def.client = nullptr;
    def.type = std::move(name);
    return def;
}

void EnumDef::describe(ProtocolByteBuffer& buffer) const
{
    writeRecord(buffer, EnumRecord, *this, names, std::identity());
}

void Description::Describe(ByteView schema)
{
    HOTFIX(Describe, schema);
    // The packing is opened from the outside in, quicklz and then zlib, with the size limit given
    // to each step.
    Bytes packed = quicklz::decompress(schema, limits::inflated);
    DescribeRecords(zlib::inflate(packed, limits::inflated));
}

void Description::DescribeRecords(ByteView records)
{
    auto buffer = ProtocolByteBuffer::Wrap(records);
    while (buffer.Remaining() > 0) {
        uint8_t tag = buffer.readByte();
        if (tag == TypeRecord)
            add(TypeDef::valueOf(buffer));
        else if (tag == EnumRecord)
            add(EnumDef::valueOf(buffer));
    }
}

void Description::add(TypeDef def)
{
    auto kept = std::make_shared<const TypeDef>(std::move(def));
    // The owning table comes first, so that the bare pointers entered below have an owner.
    addNew(typeDefs, kept->type, kept, kept->type);
    addNew(typeIdxs, kept->code, kept.get(), kept->type);
    if (kept->client)
        addNew(typeTypes, kept->client->type, kept.get(), kept->type);
}

void Description::add(EnumDef def)
{
    auto kept = std::make_shared<const EnumDef>(std::move(def));
    addNew(enumDefs, kept->type, kept, kept->type);
    addNew(enumIdxs, kept->code, kept.get(), kept->type);
    // Unlike a record, a second enumeration for the same client type is only logged: the first
    // keeps the type, and the new one is found by code and name.
    if (kept->client && !enumTypes.emplace(kept->client->type, kept.get()).second)
        Log::Exception(FormatError(
            filled("{0} has a second definition: {1}", kept->client->type->name, kept->type)));
}

namespace {

template <class Map, class Key>
auto found(const Map& map, const Key& key)
{
    auto at = map.find(key);
    // Gives a bare pointer for shared and bare entries alike, so one lookup serves all tables.
    return at == map.end() ? nullptr : &*at->second;
}

} // namespace

const TypeDef* Description::getTypeDef(int32_t code) const
{
    return found(typeIdxs, code);
}

const TypeDef* Description::getTypeDef(const Type& client) const
{
    // The exact type goes first, so a generic class with a definition of its own does not fall
    // back to its plain name.
    auto def = found(typeTypes, &client);
    return def ? def : found(typeTypes, &described(client));
}

const TypeDef* Description::getTypeDef(std::string_view name) const
{
    return found(typeDefs, name);
}

const EnumDef* Description::getEnumDef(int32_t code) const
{
    return found(enumIdxs, code);
}

const EnumDef* Description::getEnumDef(const Type& client) const
{
    return found(enumTypes, &client);
}

const EnumDef* Description::getEnumDef(std::string_view name) const
{
    return found(enumDefs, name);
}

} // namespace TQ
