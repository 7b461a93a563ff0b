/*
 * Fills the empty references of a component with plain elements cloned from templates, and gives a
 * font to texts without one. For an empty reference, addPlainElements() builds an element, sees to
 * the wanted component on it and sets the field. The elements go below one column, which is made
 * at the first need, so a component with nothing empty gains no objects. For a ListRow the row is
 * then made high enough.
 */
#include "engine/content/plain_elements.h"

#include "engine/content/asset_archive.h"
#include "engine/content/clone.h"
#include "engine/content/references.h"
#include "engine/content/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/list_view.h"
#include "engine/ui/text.h"

namespace {

/// The plain template of the class or of its nearest base that has one.
Ptr<Template> plainTemplate(const Type& type)
{
    // Nearest class first. Component itself is left out, so a type with no template on the way
    // gives null.
    for (const Type* at = &type; at && at != &typeOf<Component>(); at = at->base())
        if (auto found = findAsset<Template>("Assets/Tovu/Plain/" + std::string(at->shortName()) +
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
    auto source = plainTemplate(type);
    auto& element =
        source ? flow.adopt(cloneAsleep(*source->root)) : SceneObject::create("", &flow);
    element.setName(name);
    element.addRect();
    // A text that the template has filled stays; an empty one shows the field's name.
    if (auto label = element.inChildren<Text>(true); label && label->text().empty())
        label->setText(name);
    return element;
}

/// Sees to a component of that class. It takes the place of one of a base class, and its settings,
/// where the plain template knows no better.
void takeComponent(SceneObject& object, const Type& type)
{
    if (object.get(type) || !type.construct)
        return;
    // Taken before add(), as the new component would also pass the test below and be removed.
    auto others = object.components();
    Component* made = object.add(type);
    for (Component* base : others) {
        auto& known = base->type();
        if (!type.is(known))
            continue;
        known.eachField([&](const Field& field) {
            // Finds the field in either component, as the part that declares it may lie elsewhere
            // in each.
            auto in = [&](Component* one) {
                return field.at(castObject(one, typeOf<Component>(), *field.owner));
            };
            if (!field.fixed && field.type().assign)
                field.type().assign(in(made), in(base));
        });
        object.remove(*base);
    }
}

/// Makes the row high enough for what was added.
void growRow(SceneObject& row, const SceneObject& flow)
{
    // The 12s match the padding and spacing in addFlow(): two elements of 40 need 12 + 52 + 52 =
    // 116. A row that is higher keeps its height.
    float height = 12;
    for (SceneObject* element : flow.children())
        height += element->rect()->size().y + 12;
    row.addRect().setHeight(std::max(height, row.rect()->size().y));
}

} // namespace

void addPlainElements(Component& component, const std::function<bool(std::string_view)>& isOpen)
{
    SceneObject* flow = nullptr;
    eachEmptyReference(component, component.plainElementsFrom(), [&](const EmptyReference& empty) {
        if (isOpen && !isOpen(empty.name))
            return;
        flow = flow ? flow : &addFlow(component);
        auto& object = addElement(*flow, empty.element, empty.name);
        if (empty.element.is(typeOf<Component>()))
            takeComponent(object, empty.element);
        // partOf() is null if the class can't be constructed and the template lacks it; set() then
        // leaves the field empty.
        empty.set(partOf(object, empty.element));
    });
    if (flow && dynamic_cast<ListRow*>(&component))
        growRow(component.object(), *flow);
}

void addPlainFonts(SceneObject& tree)
{
    Font* font = nullptr;
    for (Text* text : tree.allInChildren<Text>(true)) {
        if (text->font())
            continue;
        // Looked up at the first text that lacks a font, not before.
        if (!font)
            font = findAsset<Font>(plainFont);
        text->setFont(font);
    }
}
