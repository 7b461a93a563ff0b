/*
 * Walks a value by its reflected type and swaps some of its parts for odd ones. change picks the
 * branch for a type, and the branches for containers, pointers and objects call change again for
 * what they hold, down to single numbers and texts. Each draw comes from one generator, so the
 * same seed and the same data give the same oddities.
 */
#include "standin/odd_data.h"

#include "net/messages/result.h"

namespace StandIn {

void OddData::change(const Type& type, void* value)
{
    static const std::string longText(3000, 'W');
    static const Any texts[] = {"", " ", longText, "<size=9999>#R#n{0}%s", "0"};
    constexpr int64_t least = std::numeric_limits<int64_t>::min();
    constexpr int64_t most = std::numeric_limits<int64_t>::max();
    static const Any numbers[] = {int64_t{0}, int64_t{-1}, int64_t{987'654}, least, most};

    // Containers are tested before the single kinds, so that their entries are walked. isDue
    // stands last in its conditions: only a value that could be replaced there uses up a draw.
    if (type.kind == Kind::Any)
        changeAny(*static_cast<Any*>(value));
    else if (type.list && type.kind != Kind::Bytes)
        changeList(type, value);
    else if (type.map)
        changeMap(type, value);
    else if (type.pointer)
        changePointer(type, value);
    else if (type.kind == Kind::Object)
        changeObject(type, value);
    else if (type.kind == Kind::Enum && isDue())
        adapt(type, value, type.enumeration()[size_t(below(type.enumeration().size()))].value);
    else if (type.isNumber() && isDue())
        adapt(type, value, numbers[below(std::size(numbers))]);
    else if (type.kind == Kind::Text && isDue())
        adapt(type, value, texts[below(std::size(texts))]);
}

void OddData::changeAny(Any& value)
{
    static const Any others[] = {Any(), "text", 0, -1, AnyList{Any()}};
    if (value.isNone())
        return;
    if (isDue())
        value = others[below(std::size(others))];
    else
        change(value.type(), value.data());
}

void OddData::changeList(const Type& type, void* list)
{
    // An emptied list leaves the loop below nothing to visit, since it asks for the size
    // afterwards.
    if (isDue())
        type.list->resize(list, 0);
    for (size_t i = 0; i < type.list->size(list); ++i)
        change(type.element(), type.list->at(list, i));
}

void OddData::changeMap(const Type& type, void* map)
{
    if (isDue())
        type.map->clear(map);
    type.map->each(map, [&](const void*, void* item) { change(type.element(), item); });
}

void OddData::changePointer(const Type& type, void* pointer)
{
    void* object = type.pointer->get(pointer);
    if (!object || !type.pointer->make) // or it belongs to somebody else
        return;
    if (isDue())
        return type.pointer->reset(pointer);
    // The object may be of a derived type, whose own fields the declared type would miss.
    auto& real = type.element().dynamic(object);
    change(real, object);
}

/// But not whether a request has succeeded.
void OddData::changeObject(const Type& type, void* object)
{
    type.eachField([&](const Field& field) {
        if (!field.fixed && field.owner != &typeOf<TQ::NetProto::IResult>())
            change(field.type(), field.at(object));
    });
}

} // namespace StandIn
