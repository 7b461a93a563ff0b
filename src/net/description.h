#pragma once
#include "net/messages/help.h"
#include "net/protocol_byte_buffer.h"

namespace TQ {

struct FieldDef {
    int32_t code = 0; // its place in the definition
    std::string name;
};

/// Where the fields of a definition lie in one class of the client.
struct FieldPlan {
    struct Place {
        const Type* type = nullptr; // none: the class has no such field
        ptrdiff_t offset = 0;
    };
    const Type* owner;
    std::vector<Place> places; // in schema order
};

/// A record as the server describes it: its code and the order of its fields.
class TypeDef {
public:
    static TypeDef valueOf(ProtocolByteBuffer& buffer);
    static TypeDef valueOf(int32_t code, std::string name, const std::vector<std::string>& fields);
    /// Writes it in the layout of the schema.
    void describe(ProtocolByteBuffer& buffer) const;

    /// `object` is one of that class.
    const FieldPlan& planFor(const Type& owner, const void* object) const
    {
        for (auto& plan : plans_)
            if (plan->owner == &owner)
                return *plan;
        return newPlan(owner, object);
    }

    int32_t code = 0;
    std::string type; // the server's name for it
    std::vector<FieldDef> fields;
    const NetProto::ProtoType* client = nullptr;

private:
    const FieldPlan& newPlan(const Type& owner, const void* object) const;

    mutable std::vector<std::unique_ptr<FieldPlan>> plans_;
};

/// An enumeration as the server describes it.
class EnumDef {
public:
    static EnumDef valueOf(ProtocolByteBuffer& buffer);
    /// The server's own enumerations (".service.") have no counterpart here.
    static EnumDef valueOf(int32_t code, std::string name, std::vector<std::string> values);
    void describe(ProtocolByteBuffer& buffer) const;

    const std::string& getValue(int32_t ordinal) const { return names.at(ordinal); }

    int32_t code = 0;
    std::string type;
    std::vector<std::string> names;
    const NetProto::ProtoType* client = nullptr;
};

/// The loaded schema. Afterwards it is only read, by one thread.
class Description {
public:
    /// Loads a schema as the server packs it. What was loaded before an error stays: load into a
    /// description of its own and adopt that.
    void Describe(ByteView schema);
    /// What Describe reads, without the packing.
    void DescribeRecords(ByteView records);
    void add(TypeDef def);
    void add(EnumDef def);

    /// Null where the schema has none.
    const TypeDef* getTypeDef(int32_t code) const;
    const TypeDef* getTypeDef(const Type& client) const;
    const TypeDef* getTypeDef(std::string_view name) const;
    const EnumDef* getEnumDef(int32_t code) const;
    const EnumDef* getEnumDef(const Type& client) const;
    const EnumDef* getEnumDef(std::string_view name) const;

    OrderedMap<std::string, Shared<const EnumDef>> enumDefs;
    std::unordered_map<int32_t, const EnumDef*> enumIdxs;
    std::unordered_map<const Type*, const EnumDef*> enumTypes;
    OrderedMap<std::string, Shared<const TypeDef>> typeDefs;
    std::unordered_map<int32_t, const TypeDef*> typeIdxs;
    std::unordered_map<const Type*, const TypeDef*> typeTypes;
};

} // namespace TQ
