/*
 * Turns a hand-written template text into a tree of sleeping objects, and clones such a tree into
 * the scene. An include gives a cloned tree to start from; settings, components and children of
 * the text are then laid over it. References between objects wait until the whole tree stands:
 * first the named ones are connected, then those left out are filled from the tree or with plain
 * elements. A value that doesn't fit is gathered as a problem and reading goes on, while an
 * exception ends it.
 */
#include "engine/content/template.h"

#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/box.h"
#include "engine/content/clone.h"
#include "engine/content/plain_elements.h"
#include "engine/content/references.h"
#include "engine/content/value_reader.h"
#include "engine/guard.h"
#include "engine/ui/text.h"

namespace {

// Only included objects count, each time they are included: a template of 1,000 objects can come
// in 100 times, and the next one throws.
constexpr size_t mostObjects = 100'000; // of one template, with those that it includes

class TemplateReader {
public:
    explicit TemplateReader(std::vector<ContentProblem>& problems)
        : problems_(problems), values_(problems)
    {
    }

    std::unique_ptr<SceneObject> read(const DataNode& node, std::string_view name)
    {
        auto root = SceneObject::createAsleep(name);
        if (auto included = include(node, name))
            root = std::move(included);
        fill(*root, node);
        // Not before the tree is whole, as a reference may name an object that stands further down
        // in the text.
        values_.connect(*root);
        for (auto& [component, text] : written_)
            fillOpenReferences(*component, *text);
        addPlainFonts(*root);
        return root;
    }

    Template::Nulls nulls; // of what is read

private:
    void problem(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

    // Gives nullptr without an include and also when the template is missing. The callers then go
    // on with an empty object, so the rest of the text is still read.
    std::unique_ptr<SceneObject> include(const DataNode& node, std::string_view name)
    {
        auto path = node.find("include");
        if (!path)
            return nullptr;
        auto found = findAsset<Template>(path->text);
        if (!found) {
            problem(path->line, filled("there is no template {0}", path->text));
            return nullptr;
        }
        countObjects(*found->root, path->line);
        auto copy = cloneAsleep(*found->root);
        copy->setName(name);
        takeNulls(*found, *copy);
        return copy;
    }

    // The nulls are keyed by components of the source and must be carried over to those of the
    // copy. Both trees are listed the same way and matched by position, the third component to the
    // third. This needs a clone with the same components in the same order, so it runs before the
    // text adds any.
    void takeNulls(const Template& source, const SceneObject& copy)
    {
        if (source.nulls.empty())
            return;
        auto originals = source.root->allInChildren<Component>(true);
        auto copies = copy.allInChildren<Component>(true);
        for (size_t i = 0; i < copies.size(); ++i)
            if (auto at = source.nulls.find(originals[i]); at != source.nulls.end())
                nulls[copies[i]] = at->second;
    }

    /// Before they take the memory.
    void countObjects(SceneObject& more, int line)
    {
        more.each([this](SceneObject&) { ++objects_; });
        if (objects_ > mostObjects)
            throw BadContent(line, "the template has too many objects");
    }

    void fill(SceneObject& object, const DataNode& node)
    {
        if (node.kind != DataNode::Map)
            return problem(node.line, filled("{0} must be an object in braces", object.name()));
        for (auto& [key, value] : node.members) {
            // A small first letter alone doesn't decide: "box" is a setting, but a key with a
            // point or the name of a known component class goes to components().
            bool isSmall = !key.empty() && key[0] >= 'a' && key[0] <= 'z';
            if (isSmall && key.find('.') == key.npos && !componentType(key))
                setting(object, key, value);
            else
                components(object, key, value, node);
        }
        // After all members, so that a text element which this node or its children add is found
        // wherever "text" stands.
        if (auto text = node.find("text"))
            caption(object, *text);
    }

    void setting(SceneObject& object, std::string_view key, const DataNode& node)
    {
        // Starts from the value the object has now, so {"y": 5} for a position keeps x and z.
        auto read = [&](auto present) {
            values_.read(node, typeOf<decltype(present)>(), &present);
            return present;
        };
        if (key == "active")
            object.setActive(read(object.activeSelf()));
        else if (key == "layer")
            object.setLayer(read(object.layer()));
        else if (key == "position")
            object.setLocalPosition(read(object.localPosition()));
        else if (key == "rotation")
            object.setLocalEulerAngles(read(object.localEulerAngles()));
        else if (key == "scale")
            object.setLocalScale(read(object.localScale()));
        else if (key == "rect")
            rectangle(object, node);
        else if (key == "box")
            box(object, node);
        else if (key == "children")
            children(object, node);
        else if (key != "include" && key != "text")
            problem(node.line, filled("an object has no setting \"{0}\"", key));
    }

    void rectangle(SceneObject& object, const DataNode& node)
    {
        auto& rect = object.addRect();
        Placement place{rect.anchorMin(), rect.anchorMax(), rect.pivot(), rect.anchoredPosition(),
                        rect.sizeDelta()};
        values_.read(node, typeOf<Placement>(), &place);
        rect.place(place.anchorMin, place.anchorMax, place.pivot, place.position, place.sizeDelta);
    }

    void box(SceneObject& object, const DataNode& node)
    {
        Box box;
        if (node.kind == DataNode::Number)
            box.left = box.right = box.top = box.bottom = float(node.number);
        else
            values_.read(node, typeOf<Box>(), &box);
        box.place(object.addRect());
    }

    void caption(SceneObject& object, const DataNode& node)
    {
        auto text = object.inChildren<Text>(true);
        auto show = [&] { text->setText(node.text); }; // which a log refuses
        // The order of the tests counts: show() uses the element, so it runs only if there is one
        // and the node is a text.
        if (!text || node.kind != DataNode::Text || !guarded(show))
            problem(node.line, filled("{0} can't show this text", object.name()));
    }

    void children(SceneObject& object, const DataNode& node)
    {
        if (node.kind != DataNode::Map)
            return problem(node.line, "children must stand in braces, by their names");
        for (auto& [name, child] : node.members) {
            SceneObject* present = object.find(name); // an included one is refined
            if (!present)
                present = addChild(object, name, child);
            if (!present)
                continue;
            if (object.rect())
                present->addRect();
            fill(*present, child);
        }
    }

    /// "Box/Body/List" is a new child of what is there already.
    SceneObject* addChild(SceneObject& object, std::string_view path, const DataNode& node)
    {
        // For "Box/Body/List" the last slash is at 8, so the parent is "Box/Body" and the name
        // "List". Without a slash the object itself is the parent, and npos + 1 below wraps to 0,
        // which makes the whole path the name.
        auto slash = path.rfind('/');
        auto parent = slash == path.npos ? Ptr(&object) : object.find(path.substr(0, slash));
        if (!parent) {
            problem(node.line, filled("there is no object {0}", path.substr(0, slash)));
            return nullptr;
        }
        auto name = path.substr(slash + 1);
        auto included = include(node, name);
        return included ? &parent->adopt(std::move(included)) : &SceneObject::create(name, parent);
    }

    static Ptr<const Type> componentType(std::string_view name)
    {
        auto type = findType(name);
        return type && type->is(typeOf<Component>()) ? type : nullptr;
    }

    /// What the text refines, also by the name of a base class. An outline is a shadow, too, but
    /// who names both means two.
    static Ptr<Component> refined(SceneObject& object, const Type& type, const DataNode& text)
    {
        // A plain Shadow is preferred, wherever it stands among the components. If the object has
        // just an Outline, a "Shadow" key alone refines that Outline; with an "Outline" key beside
        // it, the null makes components() add a separate Shadow.
        if (&type == &typeOf<Shadow>()) {
            for (Shadow* one : object.getAll<Shadow>())
                if (&one->type() == &type)
                    return one;
            if (text.find("Outline"))
                return nullptr;
        }
        return object.get(type);
    }

    void components(SceneObject& object, std::string_view name, const DataNode& node,
                    const DataNode& text)
    {
        auto type = componentType(name);
        if (!type)
            return problem(node.line, filled("there is no component {0}", name));
        if (node.kind == DataNode::List) {
            for (auto& one : node.items)
                component(object.add(*type), one);
            return;
        }
        auto present = refined(object, *type, text);
        component(present ? present : object.add(*type), node);
    }

    void component(Component* component, const DataNode& node)
    {
        if (!component)
            return problem(node.line, "this component can't be made");
        values_.readComponent(node, *component);
        // Once read, a reference set to null looks like one left out, so it is noted here. A new
        // entry starts as false; one that came with an include keeps its flag until
        // fillOpenReferences().
        for (auto& [field, value] : node.members)
            if (value.kind == DataNode::Null)
                nulls[component][field];
        written_.emplace_back(component, &node);
    }

    /// By their names, else with plain elements. What a text sets to null stays empty.
    void fillOpenReferences(Component& component, const DataNode& text)
    {
        auto own = nulls.find(&component);
        auto nullOf = [&](std::string_view field) -> bool* {
            if (own == nulls.end())
                return nullptr;
            auto at = own->second.find(field);
            return at == own->second.end() ? nullptr : &at->second;
        };
        eachEmptyReference(component, nullptr, [&](const EmptyReference& empty) {
            void* named = findBelow(component.object(), empty.name, empty.element);
            bool* hasName = nullOf(empty.name);
            // Say a template sets "icon" to null. If something below is called "icon", the flag
            // becomes true and the field stays empty where the template is included. If not, it
            // becomes false, and an including text that names the component and adds an "icon"
            // gets the field filled.
            if (!text.find(empty.name) && !(hasName && *hasName))
                empty.set(named);
            else if (hasName)
                *hasName = named;
        });
        auto isOpen = [&](std::string_view field) { return !text.find(field) && !nullOf(field); };
        if (component.plainElementsFrom())
            addPlainElements(component, isOpen);
    }

    /// The "rect" of the text.
    struct Placement {
        Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
        REFLECT(Placement, anchorMin, anchorMax, pivot, position, sizeDelta)
    };

    std::vector<ContentProblem>& problems_;
    ValueReader values_;
    // Points into the parsed text, which must live until read() returns.
    std::vector<std::pair<Component*, const DataNode*>> written_;
    size_t objects_ = 0; // that were included
};

} // namespace

SceneObject& Template::instantiate(SceneObject* parent) const
{
    auto copy = cloneAsleep(*root);
    // Set before waking, so a root whose text says "active": false comes up active, too.
    copy->setActive(true);
    return SceneObject::wake(std::move(copy), parent);
}

std::unique_ptr<SceneObject> readTemplate(std::string_view text, std::string_view name,
                                          std::vector<ContentProblem>& problems)
{
    return TemplateReader(problems).read(parseDataText(text), name);
}

std::unique_ptr<Asset> loadTemplate(ByteView file, const std::string& path)
{
    // Paths whose loading isn't finished, outermost first. If A includes B and B includes A, the
    // list holds A and B when A comes up again, and the exception breaks the circle.
    static std::vector<std::string> loading; // main thread only
    if (std::ranges::find(loading, path) != loading.end())
        throw std::runtime_error("the template includes itself");
    loading.push_back(path);
    // Serves for its deleter, which a shared_ptr runs even for a null pointer: the path leaves the
    // list on return and on an exception alike. It stands after the check, so a refused load
    // doesn't remove another's entry.
    std::shared_ptr<void> end(nullptr, [](void*) { loading.pop_back(); });

    auto slash = path.rfind('/') + 1;
    std::vector<ContentProblem> problems;
    // "Assets/Kit/Card.object" has slash at 11 and the point at 15, which leaves the four letters
    // "Card". Without a point the length is far too big, and substr() stops at the end.
    auto name = std::string_view(path).substr(slash, path.rfind('.') - slash);
    TemplateReader reader(problems);
    auto root = reader.read(parseDataText(textOf(file)), name);
    for (auto& [line, text] : problems)
        console::error("{0}:{1}: {2}", path, line, text);
    // Moving the owner of the tree leaves the components where they are, so the keys of the nulls
    // still hold.
    return std::make_unique<Template>(std::move(root), std::move(reader.nulls));
}

DESCRIBE(Template);
