/*
 * Turns a value into the tagged bytes of a message, choosing the form by the kind of its type.
 * Plain values go straight into the buffer; lists, maps and objects write a head and hand their
 * parts to writePart, which comes back to write for what it does not handle itself. All of this
 * runs on one Context, which gives the buffer, the keys of texts and the definitions. Enums and
 * objects without a definition throw FormatError, by which time outer parts may already be in the
 * buffer.
 */
#include "engine/files/quicklz.h"
#include "engine/time/calendar.h"
#include "net/codec_numbers.h"

namespace TQ::codec {

namespace {

template <class T>
T at(const void* value)
{
    return *static_cast<const T*>(value);
}

// The smallest number of each width travels with magnitude 0.

inline void writeInt32(ProtocolByteBuffer& buffer, int32_t value)
{
    // Negating after the cast to unsigned is defined even for the smallest number. For -5 the
    // magnitude is 5, and the sign goes into the mark.
    uint32_t magnitude = value < 0 ? -uint32_t(value) : uint32_t(value);
    putNumber(buffer, NUMBER | INT32 | (value < 0 ? FLAG_NEVIGATE : 0), magnitude & INT32_MAX);
}

inline void writeInt64(ProtocolByteBuffer& buffer, int64_t value)
{
    uint64_t magnitude = value < 0 ? -uint64_t(value) : uint64_t(value);
    putNumber(buffer, NUMBER | INT64 | (value < 0 ? FLAG_NEVIGATE : 0), magnitude & INT64_MAX);
}

/// The short way for what most messages consist of.
[[gnu::always_inline]] inline void writePart(Context& context, const Type& type, const void* value)
{
    // These three branches must give the same bytes as their cases in write, since a value may
    // take either way.
    if (type.kind == Kind::Int32)
        writeInt32(context.buffer, at<int32_t>(value));
    else if (type.kind == Kind::Int64)
        writeInt64(context.buffer, at<int64_t>(value));
    else if (type.kind == Kind::Bool)
        context.buffer.writeByte(BOOLEAN | at<bool>(value));
    else
        write(context, type, value);
}

[[gnu::noinline]] void writeText(Context& context, std::string_view text)
{
    auto& buffer = context.buffer;
    // A key of 0 means the text has none; otherwise the key alone is sent and the text is left
    // out.
    if (int32_t key = context.keyOf(text)) {
        buffer.writeByte(STRING | 1);
        return putVarInt32(buffer, key);
    }
    bool isPacked = StringProxy::autoCompress && int64_t(text.size()) > StringProxy::autoSize;
    Bytes packed = isPacked ? quicklz::compress(bytesOf(text)) : Bytes();
    // The view borrows from packed or from text, so packed has to live until the bytes are
    // written. The length sent is that of the form chosen here, not always that of the text.
    ByteView bytes = isPacked ? ByteView(packed) : bytesOf(text);
    buffer.writeByte(isPacked ? STRING | 2 : STRING);
    putVarInt32(buffer, int32_t(bytes.size()));
    buffer.writeBytes(bytes);
}

void writeBytes(ProtocolByteBuffer& buffer, const Bytes& bytes)
{
    buffer.writeByte(BYTE_ARRAY);
    putVarInt32(buffer, int32_t(bytes.size()));
    buffer.writeBytes(bytes);
}

// Sends whole seconds since the local epoch: 2.5 seconds after it becomes 2, and a date before it
// becomes 0.
void writeDate(ProtocolByteBuffer& buffer, DateTime date)
{
    int64_t ticks = date.ticks - calendar::localEpoch();
    buffer.writeByte(DATE_TIME);
    putVarInt64(buffer, std::max<int64_t>(ticks / calendar::ticksPerSecond, 0));
}

[[gnu::noinline]] void writeEnum(Context& context, const Type& type, const void* value)
{
    auto def = context.desc.getEnumDef(type);
    if (!def)
        throw FormatError(filled("无法识别的枚举类型:{0}", type.name));
    context.buffer.writeByte(ENUM);
    putVarInt32(context.buffer, def->code);
    putVarInt64(context.buffer, Any::copyOf(type.element(), value).number<int64_t>());
}

[[gnu::noinline]] void writeList(Context& context, const Type& type, const void* value)
{
    Context::Level level(context);
    void* list = const_cast<void*>(value);
    size_t size = type.list->size(list);
    context.buffer.writeByte(type.kind == Kind::Array ? ARRAY : COLLECTION);
    putVarInt64(context.buffer, int64_t(size));
    const Type& element = type.element();
    // An empty list is not asked for its first item; it ends after the tag and a count of 0.
    auto item = size ? static_cast<char*>(type.list->at(list, 0)) : nullptr; // side by side
    for (size_t i = 0; i < size; ++i, item += element.size)
        writePart(context, element, item);
}

[[gnu::noinline]] void writeMap(Context& context, const Type& type, const void* value)
{
    Context::Level level(context);
    void* map = const_cast<void*>(value);
    context.buffer.writeByte(MAP);
    // The count goes ahead of the entries, so the walk below has to visit exactly as many as size
    // reports. Each key is followed directly by its item.
    putVarInt64(context.buffer, int64_t(type.map->size(map)));
    struct {
        Context& context;
        const Type &key, &item;
    } to{context, type.key(), type.element()};
    type.map->each(map, [&to](const void* key, void* item) { // one reference: no allocation
        writePart(to.context, to.key, key);
        writePart(to.context, to.item, item);
    });
}

[[gnu::noinline]] void writeObject(Context& context, const Type& declared, const void* value)
{
    Context::Level level(context);
    void* object = const_cast<void*>(value);
    // The definition and the plan are both taken for the type that dynamic gives for this object,
    // not for the declared one.
    const Type& type = declared.dynamic(object);
    auto def = context.defOf(type);
    if (!def || def->code < 0)
        throw FormatError(filled("不存在类型:{0},的定义", type.name));
    // The field count travels in one byte, so 255 fields pass and 256 are refused.
    if (def->fields.size() > 255)
        throw FormatError(filled("类型[{0}]无效", type.name));
    putNumber(context.buffer, OBJECT, uint32_t(def->code));
    context.buffer.writeByte(uint8_t(def->fields.size()));
    auto& plan = def->planFor(type, object);
    for (size_t i = 0; i < plan.places.size(); ++i) {
        auto& place = plan.places[i];
        // Places stand in the order of def->fields, which is what ties a value to its field, as no
        // names are sent. A field that the class lacks, or that is fixed there, has no type and
        // ends the message here, after the head and earlier fields were written.
        if (!place.type)
            throw FormatError(
                filled("类型[{0}无效 not fieldName:{1}", type.name, def->fields[i].name));
        writePart(context, *place.type, static_cast<char*>(object) + place.offset);
    }
}

} // namespace

void write(Context& context, const Type& type, const void* value)
{
    auto& buffer = context.buffer;
    switch (type.kind) {
    case Kind::None:
        return buffer.writeByte(NULL_);
    case Kind::Bool:
        return buffer.writeByte(BOOLEAN | at<bool>(value));
    case Kind::UInt8:
        return writeInt32(buffer, at<uint8_t>(value));
    case Kind::Int16:
        return writeInt32(buffer, at<int16_t>(value));
    case Kind::UInt16:
        return writeInt32(buffer, at<uint16_t>(value));
    case Kind::Int32:
    case Kind::UInt32:
        // UInt32 goes by its bits as a signed number: 4294967295 travels as -1.
        return writeInt32(buffer, at<int32_t>(value));
    case Kind::Int64:
    case Kind::UInt64:
        return writeInt64(buffer, at<int64_t>(value));
    case Kind::Float:
        buffer.writeByte(NUMBER | FLOAT);
        return buffer.writeFloat(at<float>(value));
    case Kind::Double:
        buffer.writeByte(NUMBER | DOUBLE);
        return buffer.writeDouble(at<double>(value));
    case Kind::Enum:
        return writeEnum(context, type, value);
    case Kind::Text:
        return writeText(context, *static_cast<const std::string*>(value));
    case Kind::Date:
        return writeDate(buffer, at<DateTime>(value));
    case Kind::Bytes:
        return writeBytes(buffer, *static_cast<const Bytes*>(value));
    case Kind::List:
    case Kind::Array:
        return writeList(context, type, value);
    case Kind::Map:
        return writeMap(context, type, value);
    case Kind::Optional:
    case Kind::Pointer:
        // What is pointed to is written in its own form without a wrapper; null becomes a single
        // mark byte.
        value = type.pointer->get(value);
        return value ? write(context, type.element(), value) : buffer.writeByte(NULL_);
    case Kind::Any:
        return write(context, *static_cast<const Any*>(value));
    case Kind::Object:
        return writeObject(context, type, value);
    default:
        throw FormatError(filled("类型[{0}]无效", type.name));
    }
}

void write(Context& context, const Any& value)
{
    write(context, value.type(), value.data());
}

} // namespace TQ::codec
