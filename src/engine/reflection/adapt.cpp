/*
 * Turns values, chiefly those of scripts, into the types that the engine's fields and functions
 * take. convert() tries a direct copy and numbers first, then goes by the wanted type, and calls
 * itself for items, keys and what pointers hold. As it may leave its target half filled, adapt()
 * and adapted() let it work on a fresh value where the type allows, and hand that on only if all
 * of it fits. failToFit() goes through a refused table again to name the field to blame.
 */
#include "engine/reflection/adapt.h"

#include "engine/script/members.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"
#include "engine/text/utf.h"

namespace {

template <class T>
bool write(void* target, const Any& value)
{
    *static_cast<T*>(target) = value.number<T>();
    return true;
}

bool adaptNumber(const Type& wanted, void* target, const Any& value)
{
    bool numeric =
        value.type().isNumber() || value.kind() == Kind::Bool || value.kind() == Kind::Enum;
    if (!numeric)
        return false;
    switch (wanted.kind) {
    case Kind::Bool:
        return write<bool>(target, value);
    case Kind::Int8:
        return write<int8_t>(target, value);
    case Kind::UInt8:
        return write<uint8_t>(target, value);
    case Kind::Int16:
        return write<int16_t>(target, value);
    case Kind::UInt16:
        return write<uint16_t>(target, value);
    case Kind::Int32:
        return write<int32_t>(target, value);
    case Kind::UInt32:
        return write<uint32_t>(target, value);
    case Kind::Int64:
        return write<int64_t>(target, value);
    case Kind::UInt64: // whose upper half scripts know as negative numbers
        // A script's -1 becomes the largest uint64_t, and the comma then answers true.
        if (value.kind() == Kind::Int64 || value.kind() == Kind::Int32)
            return *static_cast<uint64_t*>(target) = uint64_t(value.number<int64_t>()), true;
        return write<uint64_t>(target, value);
    case Kind::Float:
        return write<float>(target, value);
    case Kind::Double:
        return write<double>(target, value);
    case Kind::Enum:
        // An enumeration is written as the integer type beneath it.
        return adaptNumber(wanted.element(), target, value);
    default:
        return false;
    }
}

/// Over a new value, which may be left half filled.
bool convert(const Type& wanted, void* target, const Any& value);

bool convertList(const Type& wanted, void* target, const Any& value)
{
    auto from = value.type().list;
    if (!from)
        return false;
    // The list's functions take a plain void*; the source is only read here.
    void* source = const_cast<void*>(value.data());
    size_t size = from->size(source);
    // Emptied first so that each item starts new, which convert() expects of its target.
    wanted.list->resize(target, 0);
    wanted.list->resize(target, size);
    for (size_t i = 0; i < size; ++i) {
        Any item = Any::copyOf(value.type().element(), from->at(source, i));
        // One item that doesn't fit fails the whole list.
        if (!convert(wanted.element(), wanted.list->at(target, i), item))
            return false;
    }
    return true;
}

bool convertBytes(void* target, const Any& value)
{
    std::vector<int32_t> numbers;
    if (!convertList(typeOf<std::vector<int32_t>>(), &numbers, value))
        return false;
    static_cast<Bytes*>(target)->assign(numbers.begin(), numbers.end());
    return true;
}

/// The table {} of a script, which is also an empty map and a record without fields.
bool isEmptyTable(const Any& value)
{
    auto list = value.get<AnyList>();
    return list && list->empty();
}

bool convertEntry(const Type& wanted, void* map, const Any& key, const Any& item)
{
    // If the map's keys are of type Any, the key handed to the map is this object itself,
    // otherwise the value inside it.
    Any ownKey = Any::make(wanted.key());
    void* keyAt = wanted.key().kind == Kind::Any ? &ownKey : ownKey.data();
    bool isNew;
    // The key is converted before insert() sees it, so an unfit key adds no entry. An unfit item
    // leaves its entry behind, which is why callers work on a fresh map.
    return convert(wanted.key(), keyAt, key) &&
           convert(wanted.element(), wanted.map->insert(map, keyAt, isNew), item);
}

bool convertMap(const Type& wanted, void* target, const Any& value)
{
    wanted.map->clear(target);
    bool fits = true;
    if (auto list = value.get<AnyList>()) { // which is a table, too
        // A list counts as a table with the keys 1, 2 and so on: its first item gets key 1.
        for (size_t i = 0; i < list->size(); ++i)
            fits = fits && convertEntry(wanted, target, int32_t(i + 1), (*list)[i]);
        return fits;
    }
    auto from = value.type().map;
    if (!from)
        return false;
    from->each(const_cast<void*>(value.data()), [&](const void* key, void* item) {
        // After the first misfit the remaining entries are passed over.
        fits = fits && convertEntry(wanted, target, Any::copyOf(value.type().key(), key),
                                    Any::copyOf(value.type().element(), item));
    });
    return fits;
}

/// A function of a script. Once the scripts are released it does nothing.
bool convertFunction(const Type& wanted, void* target, const Any& value)
{
    auto script = value.get<std::shared_ptr<ScriptFunction>>();
    // The new function holds a share of the script's function, so that one lives at least as long.
    if (script)
        wanted.function->make(
            target, [function = *script](std::span<Any> args) { return function->call(args); });
    return script;
}

/// A table of a script: the fields that it names. All of them fit before one is written, since the
/// row of a table is no copy.
bool convertObject(const Type& wanted, void* target, const Any& value)
{
    auto from = value.type().map;
    // Without a map to read or fields to fill, only the empty table fits, and the target stays as
    // it is.
    if (!from || wanted.fields.empty())
        return isEmptyTable(value);
    std::vector<std::pair<const Field*, Any>> fields;
    bool fits = true;
    from->each(const_cast<void*>(value.data()), [&](const void* key, void* item) {
        auto field = wanted.field(Any::copyOf(value.type().key(), key).text());
        // A type declared for the field comes before the field's own: the value is adapted to it
        // here and put into the field below.
        auto declared = field ? members::declaredType(*field) : nullptr;
        auto made = field ? adapted(declared ? *declared : field->type(),
                                    Any::copyOf(value.type().element(), item))
                          : std::nullopt;
        // A name that the record lacks fails the whole table.
        fits = fits && made;
        if (fits)
            fields.emplace_back(field, std::move(*made));
    });
    for (auto& [field, made] : fields)
        if (fits)
            fits = made.into(field->type(), field->at(castObject(target, wanted, *field->owner)));
    // The field may belong to a base type, so the target is first cast to the type that owns it.
    return fits;
}

using ReadText = std::function<void(std::string_view text, void* value)>;

std::unordered_map<const Type*, ReadText>& textReaders()
{
    // Made at the first call, so readers can be registered even before main().
    static std::unordered_map<const Type*, ReadText> all;
    return all;
}

/// An enumeration by the name of a value, and what tables write as one text.
bool convertText(const Type& wanted, void* target, const std::string& text)
{
    // The name becomes its number, which is then written as the enumeration's integer.
    if (auto number = wanted.enumeration ? enumValue(wanted.enumeration(), text) : std::nullopt)
        return adaptNumber(wanted.element(), target, *number);
    if (wanted.kind == Kind::Bytes)
        return static_cast<Bytes*>(target)->assign(text.begin(), text.end()), true;
    if (&wanted == &typeOf<std::u16string>())
        return *static_cast<std::u16string*>(target) = toUtf16(text), true;
    // "a" fits and an empty text gives '\0'. "ab" writes its first letter but answers false.
    if (&wanted == &typeOf<char>())
        return *static_cast<char*>(target) = text.empty() ? '\0' : text[0], text.size() < 2;
    // A registered reader can't refuse: whatever it makes of the text counts as a fit.
    if (auto reader = textReaders().find(&wanted); reader != textReaders().end())
        return reader->second(text, target), true;
    return wanted.parse && wanted.parse(text, target);
}

/// What an optional or a pointer that can make its own holds from now on.
bool convertInside(const Type& wanted, void* target, const Any& value)
{
    const Type& inside = wanted.element();
    if (!inside.construct)
        return false;
    void* made = wanted.pointer->make(target);
    // A record of the inner type is copied whole, without going through convert().
    if (const void* record = inside.assign ? value.object(inside) : nullptr) {
        inside.assign(made, record);
        return true;
    }
    if (convert(inside, made, value))
        return true;
    // Undoes make(), so a misfit leaves no half-filled inside. If the value was a text and the
    // inside can parse texts, the empty target still counts as a fit.
    wanted.pointer->reset(target);
    return value.kind() == Kind::Text && inside.parse; // which found none in the text
}

bool convert(const Type& wanted, void* target, const Any& value)
{
    // The order matters: an exact match or a number is settled before the looser rules below.
    if (value.into(wanted, target) || adaptNumber(wanted, target, value))
        return true;
    if (wanted.kind == Kind::Bool && value.isNone())
        return *static_cast<bool*>(target) = false, true;
    if (wanted.kind == Kind::Text && value.type().isNumber())
        return Any(value.text()).into(wanted, target);
    // A text that isn't understood goes on, since an optional may still take it through
    // convertInside().
    if (auto text = value.get<std::string>(); text && convertText(wanted, target, *text))
        return true;
    if (wanted.kind == Kind::Bytes)
        return convertBytes(target, value);
    if (wanted.list)
        return convertList(wanted, target, value);
    if (wanted.map)
        return convertMap(wanted, target, value);
    if (wanted.function)
        return convertFunction(wanted, target, value);
    if (wanted.kind == Kind::Object)
        return convertObject(wanted, target, value);
    // None never makes an inside.
    return wanted.pointer && wanted.pointer->make && !value.isNone() &&
           convertInside(wanted, target, value);
}

} // namespace

bool adapt(const Type& wanted, void* target, const Any& value)
{
    // These are converted in place: numbers are written in one go, equal types are copied, and a
    // type that can't be constructed or assigned allows no detour. For the others a misfit leaves
    // the target untouched.
    bool isWhole = wanted.isNumber() || &wanted == &value.type() || !wanted.construct ||
                   !wanted.assign || wanted.kind == Kind::Any;
    if (isWhole)
        return convert(wanted, target, value);
    Any made = Any::make(wanted);
    bool fits = convert(wanted, made.data(), value);
    if (fits)
        wanted.assign(target, made.data());
    return fits;
}

std::optional<Any> adapted(const Type& wanted, const Any& value)
{
    // A place for anything takes the value as it is, and so does a value already of the wanted
    // type.
    bool isPassedOn = wanted.kind == Kind::Any || wanted.kind == Kind::None;
    if (isPassedOn || &value.type() == &wanted)
        return value;
    if (!wanted.construct || !wanted.assign)
        return {};
    Any made = Any::make(wanted);
    return convert(wanted, made.data(), value) ? std::optional(std::move(made)) : std::nullopt;
}

void readTextsOf(const Type& type, ReadText read)
{
    // A second reader for the same type replaces the first.
    textReaders()[&type] = std::move(read);
}

std::string plainName(const Type& type)
{
    // The tests before the switch win over the kind. Number types of different widths share one
    // name, so a list of int32_t is a "list of number".
    if (type.isNumber())
        return "number";
    if (type.text)
        return "text";
    if (type.lookInto)
        return plainName(type.key());
    switch (type.kind) {
    case Kind::None:
        return "nil";
    case Kind::Bool:
        return "boolean";
    case Kind::Text:
    case Kind::Bytes:
        return "text";
    case Kind::List:
    case Kind::Array:
        return "list of " + plainName(type.element());
    case Kind::Map:
        return "table of " + plainName(type.element());
    case Kind::Optional:
    case Kind::Pointer:
        return plainName(type.element());
    case Kind::Any:
        return "anything";
    default:
        bool isFunction = type.function || &type == &typeOf<ScriptFunction>();
        return std::string(isFunction ? "function" : type.shortName());
    }
}

std::string plainName(const Any& value)
{
    // A pointer that holds nothing is named like no value at all.
    bool isNull = value.type().pointer && !value.type().pointer->get(value.data());
    if (value.isNone() || isNull)
        return "nil";
    if (value.get<AnyList>() || value.get<AnyMap>())
        return "table";
    // An object of a script goes by the full name of its own class.
    auto script = value.as<ScriptObject>();
    return script ? script->type().fullName : plainName(value.type());
}

/// Names the first field of a script's table that is to blame.
static void failAtField(const Type& record, const Any& table)
{
    // Returns quietly if the value is no table, the record has no fields or all of them fit; the
    // caller then blames the whole value.
    auto map = table.type().map;
    if (!map || record.fields.empty())
        return;
    map->each(const_cast<void*>(table.data()), [&](const void* key, void* item) {
        auto name = Any::copyOf(table.type().key(), key).text();
        Any value = Any::copyOf(table.type().element(), item);
        auto field = record.field(name);
        if (!field)
            throw BadValue(filled("{0} has no {1}", record.shortName(), name));
        // Calls back into failToFit(), so in nested tables the innermost field is named.
        if (!adapted(field->type(), value))
            failToFit(name, field->type(), value);
    });
}

void failToFit(std::string_view where, const Type& wanted, const Any& value)
{
    // Throws by itself if a field is to blame. Otherwise the next line does, with a text like
    // "speed takes number, not table".
    failAtField(wanted.pointer ? wanted.element() : wanted, value);
    throw BadValue(filled("{0} takes {1}, not {2}", where, plainName(wanted), plainName(value)));
}
