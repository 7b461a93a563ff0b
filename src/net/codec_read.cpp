/*
 * Decodes tagged values into places described by reflection. Each value starts with a tag byte
 * that tells its kind, and readTagged compares it with the kind of the place, then stores the
 * value or skips it. Containers, records and pointers call back into readTagged for their parts. A
 * value that doesn't fit is still read to its end, since nothing else marks where the next one
 * starts; malformed bytes throw. The Context is shared by the whole message: it numbers the texts,
 * counts the memory spent and limits the nesting.
 */
#include "engine/files/quicklz.h"
#include "engine/text/utf.h"
#include "engine/time/calendar.h"
#include "foundation/log/log.h"
#include "net/codec_numbers.h"
#include "net/limits.h"

namespace TQ::codec {

namespace {

uint8_t kindOf(uint8_t tag)
{
    // A tag with an empty high half is its own kind, low bits included.
    return tag & 0xF0 ? tag & 0xF0 : tag;
}

uint8_t signalOf(uint8_t tag)
{
    // Leaves out bit 0x08, which is the sign of a number.
    return tag & 0x07;
}

[[noreturn]] void failSignal(std::string_view type, uint8_t tag)
{
    throw FormatError(filled("{0}, 无效的标记[{1}]无效", type, signalOf(tag)));
}

bool isInt32(uint8_t tag)
{
    // The mask drops the sign bit, so negative numbers match too.
    return (tag & 0xF7) == (NUMBER | INT32);
}

inline int32_t readInt32(ProtocolByteBuffer& buffer, uint8_t tag)
{
    // The sign is in the tag and the magnitude follows: 5 with FLAG_NEVIGATE gives -5, and 0 with
    // it gives the smallest int32.
    return signedOf<int32_t>(tag, readVarInt32(buffer));
}

int64_t readInt64(ProtocolByteBuffer& buffer, uint8_t tag)
{
    return signedOf<int64_t>(tag, readVarInt64(buffer));
}

bool readBool(uint8_t tag)
{
    if (signalOf(tag) > 1)
        failSignal("BOOLEAN 类型[Boolean]", tag);
    return signalOf(tag);
}

/// A length or count: each unit takes at least a byte.
int32_t readCount(ProtocolByteBuffer& buffer)
{
    // Checked before anyone allocates or loops, so a few bytes can't announce a huge count. The
    // check also makes the cast to int32 lossless.
    uint32_t count = readVarInt32(buffer);
    if (count > uint32_t(buffer.Remaining()))
        throw EndOfStream();
    return int32_t(count);
}

bool isAscii(std::string_view text)
{
    return std::ranges::none_of(text, [](char c) { return c & 0x80; });
}

/// Null for a reference to a text that the message has not carried yet.
const std::string_view* readText(Context& context, uint8_t tag)
{
    auto& buffer = context.buffer;
    // Signal 1 refers to an earlier text by key, 0 is a plain text and 2 a packed one.
    if (signalOf(tag) == 1)
        return context.textOf(int32_t(readVarInt32(buffer)));
    if (signalOf(tag) > 2)
        failSignal("类型[String]", tag);
    ByteView bytes = buffer.readView(readCount(buffer));
    // Each new text is kept in order of arrival, which is what gives it its key. A plain ASCII
    // text is kept as a view into the message, so the buffer's bytes must outlive the context; the
    // others are kept as strings of the context's own. Unpacking is bounded by what the message
    // may still spend.
    if (signalOf(tag) == 2)
        context.keep(cleanUtf8(textOf(quicklz::decompress(bytes, context.left()))));
    else if (isAscii(textOf(bytes)))
        context.keep(textOf(bytes));
    else
        context.keep(cleanUtf8(textOf(bytes)));
    context.spend(limits::valueWeight + context.lastText()->size());
    return context.lastText();
}

Bytes readBytes(ProtocolByteBuffer& buffer)
{
    ByteView bytes = buffer.readView(readCount(buffer));
    return Bytes(bytes.begin(), bytes.end());
}

DateTime readDate(ProtocolByteBuffer& buffer)
{
    int64_t start = calendar::localEpoch();
    uint64_t seconds = readVarInt64(buffer);
    // Compared by division, because multiplying a huge number of seconds into ticks first could
    // overflow.
    if (seconds > uint64_t(calendar::latest.ticks - start) / calendar::ticksPerSecond)
        throw std::out_of_range("a date beyond the calendar");
    return {start + int64_t(seconds) * calendar::ticksPerSecond};
}

struct EnumValue {
    const Type& type;
    int32_t value;
};

EnumValue readEnum(Context& context)
{
    // Both numbers are read before any check, so a caller that rejects the enum finds the stream
    // behind it.
    auto code = int32_t(readVarInt32(context.buffer));
    auto value = int32_t(readVarInt32(context.buffer));
    auto def = context.desc.getEnumDef(code);
    if (!def)
        throw FormatError(filled("枚举类型[{0}]不存在", code));
    def->getValue(value);
    if (!def->client)
        throw std::invalid_argument(filled("type:{0} not find!", def->type));
    return {*def->client->type, value};
}

const TypeDef& readTypeDef(Context& context, uint8_t tag)
{
    if (signalOf(tag))
        failSignal("类型[Object]", tag);
    auto code = int32_t(readVarInt32(context.buffer));
    // Code 0 names no definition, and definitions with negative codes are refused: a record must
    // be of a proper class.
    auto def = code ? context.defOf(code) : nullptr;
    if (!def || def->code < 0)
        throw FormatError(filled("类型定义[{0}]无效", code));
    return *def;
}

// Throws if the client has no class for the definition, so a caller that only wants to pass over a
// record must not come here.
const Type& clientType(const TypeDef& def)
{
    if (!def.client)
        throw FormatError(filled("type:{0} not find!", def.type));
    return *def.client->type;
}

void skip(Context& context, uint8_t tag);

void skipMany(Context& context, int64_t count)
{
    // Skipping recurses as reading does, so it counts towards the same limit on nesting.
    Context::Level level(context);
    while (count-- > 0)
        skip(context, context.buffer.readByte());
}

/// Reads past a value without building it. Its texts still take their keys.
void skip(Context& context, uint8_t tag)
{
    auto& buffer = context.buffer;
    switch (kindOf(tag)) {
    case NULL_:
    // A boolean's value sits in the tag itself, so no bytes follow.
    case BOOLEAN:
        return;
    case NUMBER:
        if (signalOf(tag) == FLOAT || signalOf(tag) == DOUBLE)
            buffer.readView(signalOf(tag) == FLOAT ? 4 : 8);
        else
            readVarInt64(buffer);
        return;
    case ENUM:
        readVarInt32(buffer);
        readVarInt32(buffer);
        return;
    case DATE_TIME:
        readVarInt64(buffer);
        return;
    case BYTE_ARRAY:
        buffer.readView(readCount(buffer));
        return;
    case STRING:
        // Not just passed over: a later reference would hit the wrong text if this one took no
        // key.
        readText(context, tag);
        return;
    case COLLECTION:
    case ARRAY:
        return skipMany(context, readCount(buffer));
    case MAP:
        // Each entry is a key and a value. Doubling in 64 bits can't overflow.
        return skipMany(context, int64_t(readCount(buffer)) * 2);
    case OBJECT:
        // The class code is dropped without a lookup, so records of unknown classes can be
        // skipped. The field count behind it is a single byte.
        readVarInt32(buffer);
        return skipMany(context, buffer.readByte());
    default:
        throw FormatError(filled("类型[{0}]无效", kindOf(tag)));
    }
}

/// A field takes any record for its own class; an item must be of the class that it names.
enum class Role { Field, Item };

Fit readTagged(Context& context, uint8_t tag, const Type& type, void* target, Role role);

/// Where none counts as a value: empty text, no record, an empty list.
bool belongs(Fit fit, const Type& type)
{
    // A misfit is never a value. None is one only for the kinds below: a null in a list of texts
    // stays as an item, while a null in a list of int32 is reported.
    if (fit != Fit::None)
        return fit == Fit::Stored;
    return type.pointer || type.list || type.map || type.kind == Kind::Any ||
           type.kind == Kind::Text || type.kind == Kind::Bytes;
}

/// The short way for what most messages consist of. False if it is something else.
inline bool readPlain(Context& context, const Type& type, void* target)
{
    // On false nothing has been consumed, as readWhole moves the position only when it succeeds.
    // The caller can then read the tag as usual.
    bool isRead = false;
    if (type.kind == Kind::Int32)
        isRead = readWhole(context.buffer, *static_cast<int32_t*>(target));
    else if (type.kind == Kind::Int64)
        isRead = readWhole(context.buffer, *static_cast<int64_t*>(target));
    if (isRead)
        context.spend(limits::valueWeight);
    return isRead;
}

/// Items of lists and keys of maps may be narrower than what is sent: the low bits count.
Fit readItem(Context& context, const Type& type, void* item)
{
    if (readPlain(context, type, item))
        return Fit::Stored;
    uint8_t tag = context.buffer.readByte();
    // 300 sent for a UInt8 is stored as 44, and -1 for an Int8 keeps its value through the
    // unsigned cast. Fields and map values don't come this way, so for them a narrower kind is a
    // misfit.
    if (isInt32(tag)) {
        switch (type.kind) {
        case Kind::Int8:
        case Kind::UInt8:
            *static_cast<uint8_t*>(item) = uint8_t(readInt32(context.buffer, tag));
            return Fit::Stored;
        case Kind::Int16:
        case Kind::UInt16:
            *static_cast<uint16_t*>(item) = uint16_t(readInt32(context.buffer, tag));
            return Fit::Stored;
        case Kind::Double:
            *static_cast<double*>(item) = readInt32(context.buffer, tag);
            return Fit::Stored;
        default:
            break;
        }
    }
    return readTagged(context, tag, type, item, Role::Item);
}

void reportMisfit(Context& context, const Type& part, const Type& whole)
{
    if (context.mayComplain())
        Log::Error("value:{0} src:{1}", part.name, whole.name);
}

Fit readList(Context& context, uint8_t tag, const Type& type, void* list)
{
    if (signalOf(tag))
        failSignal("类型[]", tag);
    int32_t count = readCount(context.buffer);
    // Leaves before the resize below, so an empty list clears not even an array.
    if (!count)
        return Fit::None;
    Context::Level level(context);
    const Type& element = type.element();
    bool isArray = type.kind == Kind::Array;
    if (isArray)
        type.list->resize(list, 0);
    // A list goes on behind the items it already has; an array starts from 0.
    size_t next = type.list->size(list), size = next;
    char* item = nullptr; // they lie side by side
    for (; count > 0; --count) {
        // 200 items grow the list by 64, 64, 64 and 8, each step being paid for before it is
        // taken.
        if (next == size) { // in steps: the count alone must not take memory
            size_t more = size_t(std::min(count, 64));
            context.spend(more * element.size);
            type.list->resize(list, size += more);
            // Fetched again after each resize, which may have moved the items.
            item = static_cast<char*>(type.list->at(list, next));
        }
        bool fits = belongs(readItem(context, element, item), element);
        if (!fits)
            reportMisfit(context, element, type);
        // In a list the next item reuses the slot of one that didn't fit, so 1, "x", 3 read as
        // int32 become two items. An array moves on and keeps three, so positions still match what
        // was sent.
        if (fits || isArray) {
            item += element.size;
            ++next;
        }
    }
    // Cuts off the slots that misfits left unused at the end.
    if (next < size)
        type.list->resize(list, next);
    return Fit::Stored;
}

/// A map while its entries are read.
struct MapTarget {
    // The members are initialised from top to bottom and the later ones use the earlier, so their
    // order matters.
    const Type& type;
    void* map;
    const Type& keyType = type.key();
    const Type& valueType = type.element();
    Any key = Any::make(keyType); // one place for all keys
    // Points to this object's own key, so a copy of a MapTarget would still write to the first
    // one's.
    void* keyAt = keyType.kind == Kind::Any ? &key : key.data();
};

/// Answers whether the entry could be added: its key is new, and both fit.
bool readEntry(Context& context, MapTarget& to)
{
    bool isNew = false;
    void* value = nullptr;
    // Gives the place for the value. If the key didn't fit, isNew stays false just as for a known
    // key.
    if (readItem(context, to.keyType, to.keyAt) == Fit::Stored)
        value = to.type.map->insert(to.map, to.keyAt, isNew);
    uint8_t tag = context.buffer.readByte();
    // The value is skipped to keep the stream in step, and a known key keeps the value that it
    // had.
    if (!isNew) {
        skip(context, tag);
        return false;
    }
    if (belongs(readTagged(context, tag, to.valueType, value, Role::Field), to.valueType))
        return true;
    // The key went in before its value was read, so it has to be taken out again.
    to.type.map->erase(to.map, to.keyAt);
    return false;
}

Fit readMap(Context& context, uint8_t tag, const Type& type, void* map)
{
    if (signalOf(tag))
        failSignal(filled("类型[{0}]", type.name), tag);
    int32_t count = readCount(context.buffer);
    if (!count)
        return Fit::None;
    // One level for the whole map, however many entries it has.
    Context::Level level(context);
    MapTarget to{type, map};
    for (; count > 0; --count)
        if (!readEntry(context, to))
            reportMisfit(context, to.valueType, type);
    return Fit::Stored;
}

void readFields(Context& context, const TypeDef& def, const Type& type, void* object)
{
    Context::Level level(context);
    // Paid by the size of the class, so many nearly empty records still use up the limit.
    context.spend(type.size);
    // The plan maps the positions of the schema's fields to places in the client's class. Fields
    // travel without names, so position is all that identifies them.
    auto& plan = def.planFor(type, object);
    size_t count = context.buffer.readByte();
    for (size_t i = 0; i < count; ++i) {
        // Throws if the message claims more fields than the plan has. Fewer are fine: the rest
        // keep their values.
        auto& [fieldType, offset] = plan.places.at(i);
        void* field = static_cast<char*>(object) + offset;
        if (fieldType && readPlain(context, *fieldType, field))
            continue;
        uint8_t tag = context.buffer.readByte();
        if (!fieldType) {
            if (context.mayComplain())
                Log::Error("type:{0} name:{1} not find field!", type.name, def.fields[i].name);
            // The client's class lacks this field, but its value must be passed over before the
            // next can be read.
            skip(context, tag);
            continue;
        }
        // None is no fault here: the field keeps what it has.
        if (readTagged(context, tag, *fieldType, field, Role::Field) == Fit::Misfit &&
            context.mayComplain())
            Log::Error("type:{0} name:{1} type:{2}", type.name, def.fields[i].name,
                       fieldType->name);
    }
}

Fit readObject(Context& context, uint8_t tag, const Type& type, void* object, Role role)
{
    auto& def = readTypeDef(context, tag);
    // Types are compared by address. The class code is already consumed, so only the fields remain
    // to be skipped.
    if (role == Role::Item && &clientType(def) != &type) {
        skipMany(context, context.buffer.readByte());
        return Fit::Misfit;
    }
    readFields(context, def, type, object);
    return Fit::Stored;
}

/// Fills the object behind a pointer or optional, or a new one.
Fit readBehind(Context& context, uint8_t tag, const Type& type, void* pointer, Role role)
{
    void* object = type.pointer->get(pointer);
    bool isNew = !object;
    // Only some pointers can make their object; an empty one that can't is a misfit.
    if (isNew && type.pointer->make)
        object = type.pointer->make(pointer);
    if (!object) {
        skip(context, tag);
        return Fit::Misfit;
    }
    Fit fit = readTagged(context, tag, type.element(), object, role);
    // An object made just for this value goes again if nothing was stored, leaving the pointer
    // empty as before. One that existed stays, perhaps partly filled.
    if (isNew && fit != Fit::Stored)
        type.pointer->reset(pointer);
    return fit;
}

template <class T>
Fit store(void* target, T value)
{
    *static_cast<T*>(target) = std::move(value);
    return Fit::Stored;
}

Fit storeText(Context& context, uint8_t tag, const Type& type, void* target)
{
    auto text = readText(context, tag);
    // A reference to an unknown key leaves the place as it is and doesn't fail the message.
    if (!text)
        return Fit::None;
    // Paid for each copy, not just once per text: a text of 1,000 bytes that is referred to 500
    // times costs 500,000 here.
    context.spend(text->size());
    if (type.parse)
        return type.parse(*text, target) ? Fit::Stored : Fit::Misfit;
    static_cast<std::string*>(target)->assign(*text);
    return Fit::Stored;
}

Any readNumber(ProtocolByteBuffer& buffer, uint8_t tag)
{
    // The type inside the Any follows the tag, so a small number sent as INT64 remains an int64.
    switch (signalOf(tag)) {
    case INT32:
        return readInt32(buffer, tag);
    case INT64:
        return readInt64(buffer, tag);
    case FLOAT:
        return buffer.readFloat();
    case DOUBLE:
        return buffer.readDouble();
    default:
        failSignal("类型[]", tag);
    }
}

template <class T>
Any readContainer(Context& context, uint8_t tag,
                  Fit (*readAll)(Context&, uint8_t, const Type&, void*))
{
    T all;
    // An empty container comes back as none, so callers can't tell it from a null.
    if (readAll(context, tag, typeOf<T>(), &all) == Fit::None)
        return {};
    return all;
}

Any readRecord(Context& context, uint8_t tag)
{
    // The class comes from the message alone, as there is no typed place to compare it with.
    auto& def = readTypeDef(context, tag);
    const Type& type = clientType(def);
    Any record = def.client->make();
    // If the record stands behind a pointer, the fields must go into the object and not over the
    // pointer.
    auto behind = record.type().pointer;
    readFields(context, def, type, behind ? behind->get(record.data()) : record.data());
    return record;
}

Any readEnumeration(Context& context)
{
    auto [type, value] = readEnum(context);
    if (type.name.starts_with("Hot.")) // scripts know them as numbers
        return value;
    Any made = Any::make(type);
    adapt(type, made.data(), value);
    return made;
}

Any readAny(Context& context, uint8_t tag)
{
    auto& buffer = context.buffer;
    switch (kindOf(tag)) {
    case NULL_:
        return {};
    case NUMBER:
        return readNumber(buffer, tag);
    case BOOLEAN:
        return readBool(tag);
    case ENUM:
        return readEnumeration(context);
    case DATE_TIME:
        return readDate(buffer);
    case BYTE_ARRAY:
        return readBytes(buffer);
    case STRING: {
        // Goes through storeText so that the copy is paid for and an unknown reference becomes
        // none.
        std::string text;
        bool isNone = storeText(context, tag, typeOf<std::string>(), &text) == Fit::None;
        return isNone ? Any() : Any(std::move(text));
    }
    case COLLECTION:
    case ARRAY:
        return readContainer<AnyList>(context, tag, readList);
    case MAP:
        return readContainer<AnyMap>(context, tag, readMap);
    case OBJECT:
        return readRecord(context, tag);
    default:
        throw FormatError(filled("类型[{0}]无效", kindOf(tag)));
    }
}

Fit storeEnum(Context& context, const Type& type, void* target)
{
    auto [own, value] = readEnum(context);
    // Only the very same enum type is taken, even if the number would suit another.
    return &own == &type && adapt(type, target, value) ? Fit::Stored : Fit::Misfit;
}

Fit storeAny(Context& context, uint8_t tag, void* target)
{
    Any value = readAny(context, tag);
    // None isn't stored, so a null can't wipe out an earlier value.
    return value.isNone() ? Fit::None : store(target, std::move(value));
}

/// The tags that a place of each kind takes: those that equal `tag` under the mask.
struct Accepted {
    uint8_t mask, tag;
};
// An Int32 place takes both signs but no INT64, however small the number. Mask 0 with tag 0 lets
// everything through, as these kinds judge the value later; mask 0 with tag 1 can't match.
constexpr Accepted accepted(Kind kind)
{
    switch (kind) {
    case Kind::Bool:
        return {0xF0, BOOLEAN};
    case Kind::Int32:
        return {0xF7, NUMBER | INT32};
    case Kind::Int64:
        return {0xF7, NUMBER | INT64};
    case Kind::Float:
        return {0xF7, NUMBER | FLOAT};
    case Kind::Double:
        return {0xF7, NUMBER | DOUBLE};
    case Kind::Enum:
        return {0xF0, ENUM};
    case Kind::Text:
        return {0xF0, STRING};
    case Kind::Date:
        return {0xF0, DATE_TIME};
    case Kind::Bytes:
        return {0xF0, BYTE_ARRAY};
    case Kind::List:
    case Kind::Array:
        return {0xB0, COLLECTION & ARRAY}; // both
    case Kind::Map:
        return {0xF0, MAP};
    case Kind::Object:
        return {0xF0, OBJECT};
    case Kind::Optional:
    case Kind::Pointer:
    case Kind::Any:
        return {0, 0};
    default:
        return {0, 1}; // none
    }
}
// Mask 0xB0 ignores bit 0x40, so one comparison serves both tags only if they agree in the other
// bits.
static_assert((COLLECTION & 0xB0) == (ARRAY & 0xB0));

Fit readTagged(Context& context, uint8_t tag, const Type& type, void* target, Role role)
{
    // Null is settled before the kinds are compared, so it is None for a place of any kind.
    if (tag == NULL_)
        return Fit::None;
    // A value behind a pointer is counted twice, once for the pointer and once when readBehind
    // comes back here.
    context.spend(limits::valueWeight);
    auto [mask, wanted] = accepted(type.kind);
    // The value is read to its end even so, which lets the caller go on with the next.
    if ((tag & mask) != wanted) {
        skip(context, tag);
        return Fit::Misfit;
    }
    auto& buffer = context.buffer;
    switch (type.kind) {
    case Kind::Bool:
        return store(target, readBool(tag));
    case Kind::Int32:
        return store(target, readInt32(buffer, tag));
    case Kind::Int64:
        return store(target, readInt64(buffer, tag));
    case Kind::Float:
        return store(target, buffer.readFloat());
    case Kind::Double:
        return store(target, buffer.readDouble());
    case Kind::Enum:
        return storeEnum(context, type, target);
    case Kind::Text:
        return storeText(context, tag, type, target);
    case Kind::Date:
        return store(target, readDate(buffer));
    case Kind::Bytes:
        return store(target, readBytes(buffer));
    case Kind::List:
    case Kind::Array:
        return readList(context, tag, type, target);
    case Kind::Map:
        return readMap(context, tag, type, target);
    case Kind::Object:
        return readObject(context, tag, type, target, role);
    case Kind::Any:
        return storeAny(context, tag, target);
    default:
        // Only pointers and optionals get here; kinds without a case of their own were turned away
        // by the mask.
        return readBehind(context, tag, type, target, role);
    }
}

} // namespace

Fit readInto(Context& context, const Type& type, void* target)
{
    // As a field, the outermost record may fill a class other than the one that it names.
    return readTagged(context, context.buffer.readByte(), type, target, Role::Field);
}

Any read(Context& context)
{
    Any value;
    // A place of kind Any accepts every tag, so the message alone decides the type. A null leaves
    // the result none.
    readInto(context, typeOf<Any>(), &value);
    return value;
}

} // namespace TQ::codec
