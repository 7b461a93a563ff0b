/*
 * Writes parsed content values into memory that a Type describes. read() guards the target and
 * write() chooses by its kind; lists, maps, objects and owning pointers come back to read() for
 * their parts. Assets are looked up at once, but a reference into the tree is just noted with the
 * address it belongs to, and connect() fills it when the tree is whole. Those addresses must stay
 * valid until then, which is what awaited_ watches over.
 */
#include "engine/content/value_reader.h"

#include "engine/content/asset_archive.h"
#include "engine/content/references.h"
#include "engine/text/text.h"

#include <charconv>

static Any plainValue(const DataNode& node)
{
    switch (node.kind) {
    case DataNode::Flag:
        return node.number != 0;
    case DataNode::Text:
        return node.text;
    case DataNode::Number:
        // 3.0 becomes the integer 3, while 2.5 stays a double. The limit lies below 2^53, up to
        // which a double holds whole numbers exactly, and it keeps infinity from the cast.
        if (node.number == std::trunc(node.number) && std::abs(node.number) < 9e15)
            return int64_t(node.number);
        return node.number;
    default:
        return {};
    }
}

static Any dynamicValue(const DataNode& node)
{
    if (node.kind == DataNode::List) {
        AnyList list;
        for (auto& item : node.items)
            list.push_back(dynamicValue(item));
        return list;
    }
    if (node.kind == DataNode::Map) {
        AnyMap map;
        for (auto& [key, item] : node.members)
            map[key] = dynamicValue(item);
        return map;
    }
    Any value = plainValue(node);
    // 5 becomes an int32_t. 3000000000 would turn into -1294967296, so the comparison fails and it
    // stays an int64_t.
    if (auto number = value.get<int64_t>(); number && *number == int32_t(*number))
        return int32_t(*number);
    return value;
}

void ValueReader::problem(const DataNode& node, const Type& type)
{
    // Indexed by the node's kind, so the words must stand in the order of DataNode's kinds.
    static constexpr const char* kinds[] = {"null",   "a flag", "a number",
                                            "a text", "a list", "an object in braces"};
    std::string what = node.kind == DataNode::Text ? "\"" + node.text + "\"" : kinds[node.kind];
    problems_.push_back({node.line, filled("{0} does not fit {1}", what, type.name)});
}

/// Read anew, or emptied, it would take references along that still wait for their objects.
bool ValueReader::isAwaited(const Type& type, const void* target) const
{
    // The addresses are sorted, so the first one at or past the target is enough. For a target at
    // 1000 with 24 bytes, 1016 lies inside and 1024 doesn't.
    auto at = awaited_.lower_bound(target);
    return at != awaited_.end() && *at < static_cast<const char*>(target) + type.size;
}

void ValueReader::read(const DataNode& node, const Type& type, void* target)
{
    bool hasOwnMemory = type.list || type.map || (type.pointer && type.pointer->make);
    // Two keys can refine the same component, one by its class and one by a base class. The first
    // value then stays, since reading again could free or move memory that noted references point
    // into.
    if ((hasOwnMemory || node.kind == DataNode::Null) && isAwaited(type, target)) {
        problems_.push_back({node.line, filled("{0} stands here twice", type.name)});
        return;
    }
    size_t before = references_.size() + listeners_.size();
    write(node, type, target);
    // Nested reads raise the counts as well, so a list of lists is entered along with its inner
    // lists.
    if (hasOwnMemory && references_.size() + listeners_.size() > before)
        awaited_.insert(target);
}

void ValueReader::write(const DataNode& node, const Type& type, void* target)
{
    // Any and pointers come before the test for null because they deal with it themselves.
    if (type.kind == Kind::Any) {
        *static_cast<Any*>(target) = dynamicValue(node);
    } else if (type.kind == Kind::Pointer) {
        readPointer(node, type, target);
    } else if (node.kind == DataNode::Null) {
        if (type.assign && type.construct)
            type.assign(target, Any::make(type).data());
    } else if (type.kind == Kind::Optional) {
        read(node, type.element(), type.pointer->make(target));
    } else if (type.list && node.kind == DataNode::List) {
        // Sized once before the items are read: growing it item by item could move earlier items
        // away from the addresses noted for their references.
        type.list->resize(target, node.items.size());
        for (size_t i = 0; i < node.items.size(); ++i)
            read(node.items[i], type.element(), type.list->at(target, i));
    } else if (type.kind == Kind::Bytes && node.kind == DataNode::List) {
        for (auto& item : node.items)
            static_cast<Bytes*>(target)->push_back(plainValue(item).number<uint8_t>());
    } else if (type.map && node.kind == DataNode::Map) {
        for (auto& [name, item] : node.members) {
            Any key = Any::make(type.key());
            bool fresh;
            // The name is tried as a text first, then as a whole number, so "7" can also be the
            // key of a map with integer keys.
            if (adapt(type.key(), key.data(), name) ||
                adapt(type.key(), key.data(), Any(name).number<int64_t>()))
                read(item, type.element(), type.map->insert(target, key.data(), fresh));
            else
                problems_.push_back(
                    {item.line, filled("\"{0}\" is no key of {1}", name, type.name)});
        }
    } else if (type.kind == Kind::Object) {
        readObject(node, type, target);
    } else if (node.kind >= DataNode::List || !adapt(type, target, plainValue(node))) {
        problem(node, type);
    }
}

/// {"x": 1, "y": 2}, [1, 2], or "#ff8000" for a colour.
void ValueReader::readObject(const DataNode& node, const Type& type, void* target)
{
    if (node.kind == DataNode::Map)
        return readFields(node, type, target);
    if (node.kind == DataNode::Text && (&type == &typeOf<Color>() || &type == &typeOf<Color32>()))
        return readColor(node, type, target);
    if (node.kind != DataNode::List)
        return problem(node, type);
    // Items go to the fields in order, leaving out fixed ones: [1, 2] sets x and y of a vector and
    // leaves a z as it was. Surplus items are reported after those that fit have been written.
    size_t i = 0;
    type.eachField([&](const Field& field) {
        if (!field.fixed && i < node.items.size())
            read(node.items[i++], field.type(), field.at(castObject(target, type, *field.owner)));
    });
    if (i < node.items.size())
        problem(node, type);
}

void ValueReader::readColor(const DataNode& node, const Type& type, void* target)
{
    std::string digits = node.text.substr(std::min<size_t>(1, node.text.size()));
    // "#ff8000" becomes "ff8000ff": red 255, green 128, blue 0, and alpha 255.
    if (digits.size() == 6)
        digits += "ff";
    uint32_t value = 0;
    auto end = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16).ptr;
    if (node.text.find('#') != 0 || digits.size() != 8 || end != digits.data() + digits.size())
        return problem(node, type);
    Color32 color(uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
    if (&type == &typeOf<Color32>())
        *static_cast<Color32*>(target) = color;
    else
        *static_cast<Color*>(target) = color;
}

void ValueReader::readFields(const DataNode& node, const Type& type, void* object)
{
    if (node.kind == DataNode::Null)
        return;
    if (node.kind != DataNode::Map)
        return problem(node, type);
    for (auto& [name, value] : node.members) {
        auto field = type.field(name);
        if (field && !field->fixed)
            read(value, field->type(), field->at(castObject(object, type, *field->owner)));
        else
            problems_.push_back({value.line, filled("{0} has no field \"{1}\"", type.name, name)});
    }
    // Checked later, since its target may not be connected yet. Its address must stay valid like
    // that of a reference, so read() counts both.
    if (&type == &typeOf<AuthoredListener>())
        listeners_.emplace_back(node.line, static_cast<AuthoredListener*>(object));
}

void ValueReader::readPointer(const DataNode& node, const Type& type, void* target)
{
    // Emptied first, so a value that doesn't fit leaves the pointer empty and not with what an
    // include had set.
    type.pointer->reset(target);
    if (node.kind == DataNode::Null)
        return;
    const Type& element = type.element();
    if (type.pointer->make && !element.is(typeOf<Asset>()))
        return read(node, element, type.pointer->make(target));
    if (node.kind != DataNode::Text || !type.pointer->assign)
        return problem(node, type);
    if (!element.is(typeOf<Asset>())) {
        references_.push_back({node, type, target, reading_});
        return;
    }
    Asset* asset = findAsset(node.text, element);
    if (!asset)
        return problem(node, type);
    type.pointer->assign(target, castObject(asset, typeOf<Asset>(), element), nullptr);
}

void ValueReader::readComponent(const DataNode& node, Component& component)
{
    reading_ = &component.object();
    // The cast to void* gives the start of the whole object, which component.type() describes; the
    // Component part may lie at another address.
    readFields(node, component.type(), dynamic_cast<void*>(&component));
}

static void* findNearest(std::string_view path, const Type& element, SceneObject* from,
                         SceneObject& root)
{
    if (path.empty() || path == ".")
        return partOf(path.empty() ? root : *from, element);
    // A component on Root/Panel/Row that refers to "Title" gets one below Row if there is any,
    // else one below Panel, else one below Root.
    for (; from; from = from->parent())
        if (void* found = findBelow(*from, path, element))
            return found;
    return nullptr;
}

void* ValueReader::find(const Reference& reference, SceneObject& root)
{
    std::string_view path = reference.node.text;
    auto& element = reference.type.element();
    SceneObject* from = reference.from ? reference.from : &root;
    size_t colon = path.rfind(':');
    if (colon == path.npos)
        return findNearest(path, element, from, root);
    auto named = findType(path.substr(colon + 1));
    if (!named || !named->is(element))
        return nullptr;
    // For "Icon:Image" the search is for an Image, even if the field takes a base class of it; the
    // cast then gives the address that the field's class needs.
    void* found = findNearest(path.substr(0, colon), *named, from, root);
    return found ? castObject(found, *named, element) : nullptr;
}

void ValueReader::connect(SceneObject& root)
{
    for (auto& reference : references_) {
        if (void* found = find(reference, root))
            reference.type.pointer->assign(reference.target, found, nullptr);
        else
            problem(reference.node, reference.type);
    }
    // After the loop, because it follows the targets of the listeners, which may be filled there.
    checkListeners();
}

void ValueReader::checkListeners()
{
    for (auto& [line, listener] : listeners_) {
        // The method may belong to any component on the target's object, not just to the target.
        // Listeners without a target are passed over.
        auto knows = [&](Component* one) { return one->type().method(listener->method); };
        if (listener->target &&
            std::ranges::none_of(listener->target->object().components(), knows))
            problems_.push_back(
                {line, filled("{0} has no method \"{1}\"", listener->target->object().name(),
                              listener->method)});
    }
}
