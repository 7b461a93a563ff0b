#include "app/hot/hot_records.h"

#include "app/hot/l.h"
#include "app/hot/ref_type.h"
#include "engine/reflection/adapt.h"
#include "engine/script/members.h"
#include "foundation/log/log.h"

namespace qel {
namespace {

constexpr size_t mostFields = 255;

/// The memory of a record: the messages fill its fields with what they carry.
template <size_t count>
struct Slots {
    std::array<Any, count> fields;
};

const Type& memoryFor(size_t fields)
{
    return fields <= 8    ? typeOf<Slots<8>>()
           : fields <= 32 ? typeOf<Slots<32>>()
                          : typeOf<Slots<mostFields>>();
}

size_t countFields(const ScriptType& script)
{
    size_t count = 0;
    for (const ScriptType* at = &script; at; at = at->base)
        count += size_t(std::ranges::count(at->fields, false, &ScriptField::isStatic));
    return count;
}

/// Null for what is no number.
const Type* numberNamed(std::string_view name)
{
    auto declared = IL::Help::TryGetTypeByFullName(name);
    auto native = declared ? declared->native : nullptr;
    return native && native->isNumber() ? native : nullptr;
}

/// Null for signed bytes, which can't be sent: a list of them stays one of any numbers.
const Type* listOf(const Type& number)
{
    if (&number == &typeOf<uint8_t>())
        return &typeOf<Bytes>();
    for (auto list : {&typeOf<std::vector<int16_t>>(), &typeOf<std::vector<uint16_t>>(),
                      &typeOf<std::vector<int32_t>>(), &typeOf<std::vector<uint32_t>>(),
                      &typeOf<std::vector<int64_t>>(), &typeOf<std::vector<uint64_t>>(),
                      &typeOf<std::vector<float>>(), &typeOf<std::vector<double>>()})
        if (&list->element() == &number)
            return list;
    return nullptr;
}

/// Of a field that the class declares as a number or a list of them; null for all else, which tells
/// by itself what it is.
const Type* numbersOf(const ScriptType& script, const std::string& field)
{
    std::string_view name = script.field(field)->type;
    bool isList = name.starts_with("list<") && name.ends_with('>');
    if (!isList && !name.ends_with("[]"))
        return numberNamed(name);
    auto number =
        numberNamed(isList ? name.substr(5, name.size() - 6) : name.substr(0, name.size() - 2));
    return number ? listOf(*number) : nullptr;
}

const Type* describe(ScriptType& script)
{
    struct Described {
        std::string name;
        std::vector<std::string> fields;
        Type type;
    };
    // For the whole run, as the descriptions of all classes: values outlive the scripts.
    static auto& all = *new std::deque<Described>;
    auto& made = all.emplace_back(Described{script.fullName, {}, {}});
    for (const ScriptType* at = &script; at; at = at->base)
        for (auto& field : at->fields)
            if (!field.isStatic)
                made.fields.push_back(field.name);
    bool isEnum = script.baseName == "System.Enum";
    made.type = isEnum ? typeOf<int32_t>() : memoryFor(made.fields.size());
    made.type.name = made.name;
    made.type.kind = isEnum ? Kind::Enum : Kind::Object;
    made.type.id = nullptr; // the memory is no class of its own
    if (isEnum)
        made.type.enumeration = [] { return std::span<const EnumEntry>(); }; // not known here
    for (size_t i = 0; i < made.fields.size(); ++i)
        made.type.fields.push_back(
            {made.fields[i], &typeOf<Any>, ptrdiff_t(i * sizeof(Any)), nullptr, &made.type});
    for (auto& field : made.type.fields)
        if (auto numbers = numbersOf(script, std::string(field.name)))
            members::declare(field, *numbers);
    auto known = TQ::NetProto::Help::Get(made.type.shortName()); // from a load before
    if (!isEnum)
        script.record = known && known->type->name == made.name ? known->type : &made.type;
    return &made.type;
}

} // namespace

TQ::NetProto::HotRecords HotRecords()
{
    TQ::NetProto::HotRecords records;
    std::map<std::string, const Type*, std::less<>> byName;
    IL::Help::ForEach([&](const NamedType& type) {
        if (!type.hot || !type.fullName.starts_with("Hot.NetProto."))
            return;
        if (countFields(*type.hot) > mostFields)
            return L::LogErrorFormat("{0} has more than {1} fields", type.fullName, mostFields);
        records.all.push_back(byName[type.fullName] = describe(*type.hot));
    });
    auto list = IL::Help::TryGetTypeByFullName("Hot.NetProto.ProtoType");
    Any replaces = list ? RefType(*list).TryGetField("Replaces") : Any();
    if (!replaces.isNone() && !replaces.get<AnyList>())
        L::LogError("Hot.NetProto.ProtoType.Replaces is no list");
    for (auto& name : fit<AnyList>(replaces).value_or(AnyList()))
        if (auto known = byName.find(name.text()); known != byName.end())
            records.replaces.push_back(known->second);
        else
            Log::Error("Hot.NetProto.ProtoType.Replaces: {0} is no hot record", name);
    return records;
}

} // namespace qel
