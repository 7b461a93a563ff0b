#include "engine/content/plain_elements.h"

#include "engine/content/asset_archive.h"
#include "engine/content/clone.h"
#include "engine/content/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/list_view.h"
#include "engine/ui/text.h"

namespace {

/// The plain template of the class or of its nearest base that has one.
Template* plainTemplate(const Type& type)
{
    for (const Type* at = &type; at && at != &typeOf<Component>(); at = at->base())
        if (auto* found = findAsset<Template>("Assets/Tovu/Plain/" + std::string(at->shortName()) +
                                              ".object"))
            return found;
    return nullptr;
}

/// A column over the whole rectangle. That of a screen scrolls; a row leaves this to its list.
SceneObject& addFlow(Component& owner)
{
    auto& window = SceneObject::create("Plain", &owner.object());
    window.addRect().place({0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {});
    window.add<RectMask>();
    auto& flow = SceneObject::create("Content", &window);
    flow.addRect().place({0, 1}, {1, 1}, {0.5f, 1}, {}, {});
    flow.add<SizeFitter>().vertical = SizeFitter::Fit::Preferred;
    auto& group = flow.add<VerticalGroup>();
    group.childAlignment = TextAnchor::UpperCenter;
    group.spacing = 12;
    if (dynamic_cast<ListRow*>(&owner)) {
        group.padding = {0, 0, 12, 12};
        return flow;
    }
    group.padding = {24, 24, 24, 24};
    window.add<ScrollView>().setContent(&flow);
    return flow;
}

SceneObject& addElement(SceneObject& flow, const Type& type, std::string_view name)
{
    auto* source = plainTemplate(type);
    auto& element =
        source ? flow.adopt(cloneAsleep(*source->root)) : SceneObject::create("", &flow);
    element.setName(name);
    element.addRect();
    if (auto* label = element.inChildren<Text>(true); label && label->text().empty())
        label->setText(name);
    return element;
}

/// The component of that class. It takes the place of one of a base class, and its settings, where
/// the plain template knows no better.
Component* takeComponent(SceneObject& object, const Type& type)
{
    Component* present = object.get(type);
    if (present || !type.construct)
        return present;
    auto others = object.components();
    Component* made = object.add(type);
    for (Component* base : others) {
        auto& known = base->type();
        if (!type.is(known))
            continue;
        known.eachField([&](const Field& field) {
            auto in = [&](Component* one) {
                return field.at(castObject(one, typeOf<Component>(), *field.owner));
            };
            if (!field.fixed && field.type().assign)
                field.type().assign(in(made), in(base));
        });
        object.remove(*base);
    }
    return made;
}

/// Makes the row high enough for what was added.
void growRow(SceneObject& row, const SceneObject& flow)
{
    float height = 12;
    for (SceneObject* element : flow.children())
        height += element->rect()->size().y + 12;
    row.addRect().setHeight(std::max(height, row.rect()->size().y));
}

} // namespace

void addPlainElements(Component& component)
{
    SceneObject* flow = nullptr;
    void* whole = dynamic_cast<void*>(&component);
    for (const Type* type = &component.type(); type && type != component.plainElementsFrom();
         type = type->base())
        for (auto& field : type->fields) {
            auto& value = field.type();
            if (field.fixed || value.kind != Kind::Pointer || !value.pointer->assign)
                continue;
            const Type& element = value.element();
            bool isComponent = element.is(typeOf<Component>());
            void* target = field.at(castObject(whole, component.type(), *type));
            if ((!isComponent && !element.is(typeOf<Transform>())) || value.pointer->get(target))
                continue;
            flow = flow ? flow : &addFlow(component);
            auto& object = addElement(*flow, element, field.name);
            if (!isComponent) {
                value.pointer->assign(target, castObject(&object, typeOf<SceneObject>(), element),
                                      nullptr);
                continue;
            }
            if (auto* made = takeComponent(object, element))
                value.pointer->assign(target, castObject(made, typeOf<Component>(), element),
                                      nullptr);
        }
    if (flow && dynamic_cast<ListRow*>(&component))
        growRow(component.object(), *flow);
}

void addPlainFonts(SceneObject& tree)
{
    Font* font = nullptr;
    for (Text* text : tree.allInChildren<Text>(true)) {
        if (text->font())
            continue;
        font = font ? font : findAsset<Font>(plainFont);
        text->setFont(font);
    }
}
