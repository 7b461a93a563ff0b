/*
 * Decides which fields of a type are stored, and in what form. GetSerializeField() asks Named()
 * about the fields of a hot type, which are known by type name, and Of() about native ones, which
 * have a description. Named() resolves arrays, lists and hot types itself and leaves native types
 * to Of(). A form of None drops the field.
 */
#include "app/hot/serialize_type.h"

namespace qel {
namespace {

bool isEngineObject(const Type& type)
{
    return type.is(typeOf<Component>()) || type.is(typeOf<Asset>()) ||
           type.is(typeOf<SceneObject>()) || type.is(typeOf<EngineObject>());
}

/// Arrays and lists of each other are not stored.
SerializeType listOf(SerializeType::Form form, SerializeType element)
{
    // Only arrays and lists have an element of their own. So "int[][]" fails here: the inner
    // "int[]" has one, and the outer type becomes None.
    if (element.form == SerializeType::None || element.element)
        return {};
    return {form, {}, std::make_shared<SerializeType>(std::move(element))};
}

} // namespace

SerializeType SerializeType::Named(std::string_view name)
{
    if (name.ends_with("[]"))
        return listOf(Array, Named(name.substr(0, name.size() - 2)));
    // Takes off five characters in front and one behind: "list<int>" has nine, and the three from
    // the sixth on are "int".
    if (name.starts_with("list<") && name.ends_with('>'))
        return listOf(List, Named(name.substr(5, name.size() - 6)));
    // The table has "ushort" but no "char" among its base types, so a char is stored as that
    // number. Init() must have filled the table before; a name that it lacks ends as None.
    auto type = IL::Help::TryGetTypeByFullName(name == "char" ? "ushort" : name);
    if (type && type->hot)
        return {Object, *type, nullptr};
    return type && type->native ? Of(*type->native) : SerializeType();
}

SerializeType SerializeType::Of(const Type& type)
{
    // A pointer is judged by what it points to, so a field that points to a component counts as a
    // Reference.
    const Type& seen = type.kind == Kind::Pointer ? type.element() : type;
    NamedType named{std::string(seen.name), nullptr, nullptr, &seen};
    // Stands before the other tests, because a type of the engine that can be constructed and
    // copied would otherwise pass for an Object.
    if (isEngineObject(seen))
        return {Reference, named, nullptr};
    if (type.isNumber())
        return {Number, named, nullptr};
    if (type.kind == Kind::Text)
        return {Text, named, nullptr};
    if (type.list)
        return listOf(type.kind == Kind::Array ? Array : List, Of(type.element()));
    if (type.kind == Kind::Object && type.construct && type.copy)
        return {Object, named, nullptr};
    return {};
}

bool SerializeType::isPacked() const
{
    if (form != Array)
        return false;
    // listOf() gives every array its element, so there is one to read here. References are packed
    // only if the element is EngineObject itself; an array of a component type is not.
    return element->form == Number || element->form == Text ||
           element->type.native == &typeOf<EngineObject>();
}

std::vector<SerializeField> IL::Help::GetSerializeField(const NamedType& type)
{
    std::vector<SerializeField> fields;
    auto add = [&](std::string_view name, SerializeType seen) {
        if (seen.form != SerializeType::None)
            fields.push_back({std::string(name), std::move(seen)});
    };
    if (type.hot) {
        for (auto& field : type.hot->fields)
            if (!field.isStatic)
                add(field.name, SerializeType::Named(field.type));
    } else if (type.native) {
        type.native->eachField([&](const Field& field) {
            if (!field.fixed)
                add(field.name, SerializeType::Of(field.type()));
        });
    }
    return fields;
}

} // namespace qel
