#include "engine/content/template.h"

#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/clone.h"
#include "engine/content/plain_elements.h"
#include "engine/content/value_reader.h"

namespace {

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
        for (Component* component : elementsWanted_)
            addPlainElements(*component);
        addPlainFonts(*root);
        return root;
    }

private:
    void problem(int line, std::string text) { problems_.push_back({line, std::move(text)}); }

    std::unique_ptr<SceneObject> include(const DataNode& node, std::string_view name)
    {
        auto* path = node.find("include");
        if (!path)
            return nullptr;
        auto* found = findAsset<Template>(path->text);
        if (!found) {
            problem(path->line, filled("there is no template {0}", path->text));
            return nullptr;
        }
        auto copy = cloneAsleep(*found->root);
        copy->setName(name);
        return copy;
    }

    void fill(SceneObject& object, const DataNode& node)
    {
        if (node.kind != DataNode::Map)
            return problem(node.line, filled("{0} must be an object in braces", object.name()));
        for (auto& [key, value] : node.members) {
            bool isClass = key.find('.') != key.npos; // whatever the case of its namespace
            if (!isClass && !key.empty() && key[0] >= 'a' && key[0] <= 'z')
                setting(object, key, value);
            else
                components(object, key, value);
        }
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
        else if (key == "children")
            children(object, node);
        else if (key != "include")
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

    void children(SceneObject& object, const DataNode& node)
    {
        if (node.kind != DataNode::Map)
            return problem(node.line, "children must stand in braces, by their names");
        for (auto& [name, child] : node.members) {
            SceneObject* present = object.find(name); // an included one is refined
            if (!present) {
                auto included = include(child, name);
                present = included ? &object.adopt(std::move(included))
                                   : &SceneObject::create(name, &object);
            }
            if (object.rect())
                present->addRect();
            fill(*present, child);
        }
    }

    void components(SceneObject& object, std::string_view name, const DataNode& node)
    {
        auto* type = findType(name);
        if (!type || !type->is(typeOf<Component>()))
            return problem(node.line, filled("there is no component {0}", name));
        if (node.kind == DataNode::List) {
            for (auto& one : node.items)
                component(object.add(*type), one);
            return;
        }
        Component* present = object.get(*type);
        component(present ? present : object.add(*type), node);
    }

    void component(Component* component, const DataNode& node)
    {
        if (!component)
            return problem(node.line, "this component can't be made");
        values_.readFields(node, component->type(), dynamic_cast<void*>(component));
        if (component->plainElementsFrom())
            elementsWanted_.push_back(component);
    }

    /// The "rect" of the text.
    struct Placement {
        Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
        REFLECT(Placement, anchorMin, anchorMax, pivot, position, sizeDelta)
    };

    std::vector<ContentProblem>& problems_;
    ValueReader values_;
    std::vector<Component*> elementsWanted_;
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
