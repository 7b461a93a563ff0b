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
        values_.connect(*root);
        for (auto& [component, text] : written_)
            fillOpenReferences(*component, *text);
        addPlainFonts(*root);
        return root;
    }

private:
    void problem(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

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
        included_[copy.get()] = found->root.get();
        return copy;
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
            bool isSmall = !key.empty() && key[0] >= 'a' && key[0] <= 'z';
            if (isSmall && key.find('.') == key.npos && !componentType(key))
                setting(object, key, value);
            else
                components(object, key, value, node);
        }
        if (auto text = node.find("text"))
            caption(object, *text);
    }

    void setting(SceneObject& object, std::string_view key, const DataNode& node)
    {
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
        written_.emplace_back(component, &node);
    }

    /// What an included object was copied from; null for one that only this text has.
    Ptr<SceneObject> sourceOf(const SceneObject& object) const
    {
        if (auto at = included_.find(&object); at != included_.end())
            return at->second;
        auto parent = object.parent();
        auto source = parent ? sourceOf(*parent) : nullptr;
        size_t index = source ? object.siblingIndex() : 0; // the text adds its own at the end
        return source && index < source->children().size() ? source->child(index) : nullptr;
    }

    /// By their names, else with plain elements. What the text sets to null stays empty, and so
    /// does what an included component has left empty although its template has the name.
    void fillOpenReferences(Component& component, const DataNode& text) const
    {
        auto& object = component.object();
        auto& all = object.components();
        auto source = sourceOf(object);
        size_t index = std::ranges::find(all, &component) - all.begin();
        bool isIncluded = source && index < source->components().size();
        auto isOpen = [&](std::string_view field) { return !text.find(field); };
        eachEmptyReference(component, nullptr, [&](const EmptyReference& empty) {
            bool isNull = isIncluded && findBelow(*source, empty.name, empty.element);
            if (isOpen(empty.name) && !isNull)
                empty.set(findBelow(object, empty.name, empty.element));
        });
        if (!isIncluded && component.plainElementsFrom())
            addPlainElements(component, isOpen);
    }

    /// The "rect" of the text.
    struct Placement {
        Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
        REFLECT(Placement, anchorMin, anchorMax, pivot, position, sizeDelta)
    };

    std::vector<ContentProblem>& problems_;
    ValueReader values_;
    std::vector<std::pair<Component*, const DataNode*>> written_;
    std::map<const SceneObject*, SceneObject*> included_; // with what they were copied from
    size_t objects_ = 0;                                  // that were included
};

} // namespace

SceneObject& Template::instantiate(SceneObject* parent) const
{
    auto copy = cloneAsleep(*root);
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
    static std::vector<std::string> loading; // main thread only
    if (std::ranges::find(loading, path) != loading.end())
        throw std::runtime_error("the template includes itself");
    loading.push_back(path);
    std::shared_ptr<void> end(nullptr, [](void*) { loading.pop_back(); });

    auto slash = path.rfind('/') + 1;
    std::vector<ContentProblem> problems;
    auto name = std::string_view(path).substr(slash, path.rfind('.') - slash);
    auto root = readTemplate(textOf(file), name, problems);
    for (auto& [line, text] : problems)
        console::error("{0}:{1}: {2}", path, line, text);
    return std::make_unique<Template>(std::move(root));
}

DESCRIBE(Template);
