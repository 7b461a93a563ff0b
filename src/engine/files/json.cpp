/*
 * Turns values into JSON and back by walking their `Type` descriptions, with nlohmann's document
 * in between. `write` and `read` choose by kind and call themselves through the helpers for
 * objects, lists, maps and pointers. Object members keep their order. Misfits surface as BadJson,
 * with field names added on the way out, and a common limit on depth holds in both directions.
 */
#include "engine/files/json.h"

#include "engine/text/text.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::ordered_json;

constexpr int deepest = 200;

Json write(const Type& type, const void* value, int depth);

std::string keyText(const Type& type, const void* key)
{
    return Any::copyOf(type, key).text();
}

/// The double whose text is the shortest that reads back as the same float.
double shortest(float value)
{
    char text[32];
    double same = value;
    // 0.1f widened directly would be written as 0.10000000149011612; by way of its text "0.1" it
    // becomes the double 0.1.
    std::from_chars(text, std::to_chars(text, text + sizeof text, value).ptr, same);
    return same;
}

Json writeObject(const Type& type, const void* value, int depth)
{
    Json json = Json::object();
    type.eachField([&](const Field& field) {
        // Fixed fields are left out here and ignored by `readObject`.
        if (field.fixed)
            return;
        void* object = const_cast<void*>(value);
        // A field may be declared by another type than the object's own, so the pointer is first
        // turned into one to the field's owner.
        object = castObject(object, type, *field.owner);
        json[std::string(field.name)] = write(field.type(), field.at(object), depth + 1);
    });
    return json;
}

Json writeParts(const Type& type, const void* value, int depth)
{
    void* whole = const_cast<void*>(value);
    if (type.list) {
        Json json = Json::array();
        for (size_t i = 0; i < type.list->size(value); ++i)
            json.push_back(write(type.element(), type.list->at(whole, i), depth + 1));
        return json;
    }
    if (type.map) {
        Json json = Json::object();
        type.map->each(whole, [&](const void* key, void* item) {
            // Keys become text, so of two keys with the same text the later item stays.
            json[keyText(type.key(), key)] = write(type.element(), item, depth + 1);
        });
        return json;
    }
    // Only a pointer that can make its target is followed. Others, and empty ones, are written as
    // null.
    bool owned = type.pointer && type.pointer->make;
    void* target = owned ? type.pointer->get(value) : nullptr;
    return target ? write(type.element(), target, depth + 1) : Json();
}

Json write(const Type& type, const void* value, int depth)
{
    // Also ends the walk when pointers form a circle, which would otherwise go on until the stack
    // is full.
    if (depth > deepest)
        throw BadJson("JSON value is nested too deeply");
    switch (type.kind) {
    case Kind::Any: {
        auto& any = *static_cast<const Any*>(value);
        return any.isNone() ? Json() : write(any.type(), any.data(), depth + 1);
    }
    case Kind::Text:
        return *static_cast<const std::string*>(value);
    case Kind::Bool:
        return *static_cast<const bool*>(value);
    case Kind::Float:
        return shortest(*static_cast<const float*>(value));
    case Kind::Double:
        return *static_cast<const double*>(value);
    // Kept apart from the other integers, which go through int64_t and could not hold the upper
    // half of this range.
    case Kind::UInt64:
        return *static_cast<const uint64_t*>(value);
    case Kind::Date:
        return static_cast<const DateTime*>(value)->ticks;
    case Kind::Bytes:
        return *static_cast<const Bytes*>(value);
    case Kind::Object:
        return writeObject(type, value, depth);
    default:
        if (type.isNumber() || type.kind == Kind::Enum)
            return Any::copyOf(type, value).number<int64_t>();
        return writeParts(type, value, depth);
    }
}

Any toAny(const Json& json)
{
    switch (json.type()) {
    case Json::value_t::boolean:
        return json.get<bool>();
    case Json::value_t::string:
        return json.get<std::string>();
    case Json::value_t::number_float:
        return json.get<double>();
    case Json::value_t::number_unsigned:
        // Only numbers beyond the signed range stay unsigned; the rest are treated like signed
        // ones.
        if (json.get<uint64_t>() > uint64_t(INT64_MAX))
            return json.get<uint64_t>();
        [[fallthrough]];
    case Json::value_t::number_integer: {
        auto number = json.get<int64_t>();
        // Takes the narrower type if the value survives the cast: 5 becomes an int32_t, 3000000000
        // stays an int64_t.
        return number == int32_t(number) ? Any(int32_t(number)) : Any(number);
    }
    case Json::value_t::array: {
        AnyList list;
        for (auto& item : json)
            list.push_back(toAny(item));
        return list;
    }
    case Json::value_t::object: {
        AnyMap map;
        for (auto& [key, item] : json.items())
            map[key] = toAny(item);
        return map;
    }
    default:
        return {};
    }
}

void read(const Json& json, const Type& type, void* value);

void readObject(const Json& json, const Type& type, void* value)
{
    type.eachField([&](const Field& field) {
        // A member that is absent leaves the field as it was, so defaults set beforehand remain.
        auto member = field.fixed ? json.end() : json.find(std::string(field.name));
        if (member == json.end())
            return;
        void* object = castObject(value, type, *field.owner);
        try {
            read(*member, field.type(), field.at(object));
        } catch (const BadJson& error) {
            // Each level puts its name in front, so trouble in `b` inside `a` is reported
            // beginning with "a.b".
            throw BadJson(filled("{0}.{1}", field.name, error.what()));
        }
    });
}

void readMap(const Json& json, const Type& type, void* value)
{
    for (auto& [text, item] : json.items()) {
        // JSON has only text as keys. The text itself is tried first, then the number it spells,
        // so "7" can serve a key that takes numbers.
        Any key = Any::make(type.key());
        if (type.key().kind == Kind::Any)
            key = text;
        else if (!adapt(type.key(), key.data(), text) &&
                 !adapt(type.key(), key.data(), Any(text).number<int64_t>()))
            throw BadJson(filled("{0}: no key of {1}", text, type.name));
        bool fresh;
        // The map wants the address of a key of its own type: for Any that is the Any itself,
        // otherwise the value inside it.
        const void* at = type.key().kind == Kind::Any ? &key : key.data();
        read(item, type.element(), type.map->insert(value, at, fresh));
    }
}

void readBytes(const Json& json, Bytes& bytes)
{
    bytes.clear();
    for (auto& item : json) {
        // Refuses -1, 2.5 and 256 alike, where a plain conversion would silently change them.
        if (!item.is_number_unsigned() || item.get<uint64_t>() > 255)
            throw BadJson(filled(": {0} is no byte", item.type_name()));
        bytes.push_back(item.get<uint8_t>());
    }
}

bool readParts(const Json& json, const Type& type, void* value)
{
    if (type.pointer && type.pointer->make) {
        // Null does not get this far, so a target is made only when there is something to read
        // into it.
        read(json, type.element(), type.pointer->make(value));
    } else if (type.kind == Kind::Bytes && json.is_array()) {
        readBytes(json, *static_cast<Bytes*>(value));
    } else if (type.list && json.is_array()) {
        // Emptied first, so that a null item or an absent member meets a fresh element and not
        // what the list held before.
        type.list->resize(value, 0);
        type.list->resize(value, json.size());
        for (size_t i = 0; i < json.size(); ++i)
            read(json[i], type.element(), type.list->at(value, i));
    } else if (type.map && json.is_object()) {
        readMap(json, type, value);
    } else if (type.kind == Kind::Object && json.is_object()) {
        readObject(json, type, value);
    } else {
        return false;
    }
    return true;
}

void read(const Json& json, const Type& type, void* value)
{
    // Stands before the test for null, because an Any takes null as a value and gives up what it
    // held.
    if (type.kind == Kind::Any) {
        *static_cast<Any*>(value) = toAny(json);
        return;
    }
    if (json.is_null()) // keeps the default
        return;
    if (readParts(json, type, value))
        return;
    // Ticks as `write` puts them. A date in another form is left to `adapt`.
    if (type.kind == Kind::Date && json.is_number())
        static_cast<DateTime*>(value)->ticks = toAny(json).number<int64_t>();
    else if (json.is_structured())
        throw BadJson(filled(": {0} does not fit {1}", json.type_name(), type.name));
    else if (!adapt(type, value, toAny(json)))
        throw BadJson(filled(": {0} does not fit {1}", json.type_name(), type.name));
}

/// Lets the parser go on.
bool shallow(int depth, Json::parse_event_t, Json&)
{
    // Called while the text is being parsed, so deep nesting is refused before the whole document
    // is built.
    if (depth > deepest)
        throw BadJson("JSON is nested too deeply");
    return true;
}

} // namespace

std::string writeJson(const Type& type, const void* value, int indent)
{
    // Letters beyond ASCII stay as they are; bytes that are not valid UTF-8 are replaced instead
    // of making dump throw.
    return write(type, value, 0).dump(indent, ' ', false, Json::error_handler_t::replace);
}

void readJson(std::string_view text, const Type& type, void* value)
{
    Json json;
    try {
        // The whole text is parsed before `value` is touched, so bad syntax leaves it unchanged. A
        // misfit found later by `read` can leave it partly filled.
        json = Json::parse(text, shallow);
    } catch (const Json::exception& error) {
        throw BadJson(error.what());
    }
    read(json, type, value);
}
