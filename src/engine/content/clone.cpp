/*
 * Copies a tree of objects in two passes. The first builds the objects and components of the copy
 * and assigns their fields, so references still point into the source; meanwhile each copied
 * source notes its counterpart in copy_. The second goes through the fields that can hold
 * references and moves those whose target has a copy_, wherever in the tree it lies. What to copy
 * is kept as one Plan per class, with offsets from the start of the whole object. At the end the
 * copy_ marks are cleared.
 */
#include "engine/content/clone.h"

#include "engine/scene/lifecycle.h"

namespace {

/// What it takes to copy one class of component, worked out once.
struct Plan {
    struct Copy {
        ptrdiff_t from; // in the whole object
        void (*assign)(void*, const void*);
    };
    struct Reference {
        ptrdiff_t at;
        const Type* type;
    };
    std::vector<Copy> copies;
    std::vector<Reference> references; // fields that hold references somewhere
    ptrdiff_t toComponent = 0;         // where the Component lies in the whole object
};

bool isTreePart(const Type& type)
{
    return type.is(typeOf<Component>()) || type.is(typeOf<SceneObject>()) ||
           type.is(typeOf<Transform>());
}

/// Whether a value of the type can hold a reference to an object or a component.
bool holdsReferences(const Type& type, int depth = 0)
{
    // An Any counts whatever is in it, as its content is known only when a copy is made.
    if (type.kind == Kind::Any || (type.kind == Kind::Pointer && isTreePart(type.element())))
        return true;
    // Ends the descent for types that contain themselves, such as a list of its own kind. Pointers
    // and Any are tested above, so one at depth 5 is still found.
    if (depth > 4)
        return false;
    if (type.list || type.kind == Kind::Optional || type.map)
        return holdsReferences(type.element(), depth + 1);
    bool found = false;
    if (type.kind == Kind::Object)
        type.eachField([&](const Field& field) {
            found = found || (!field.fixed && holdsReferences(field.type(), depth + 1));
        });
    return found;
}

/// Where the part of the object that `owner` describes begins.
ptrdiff_t partOffset(void* object, const Type& type, const Type& owner)
{
    return static_cast<char*>(castObject(object, type, owner)) - static_cast<char*>(object);
}

/// Worked out at the first copy of a class.
const Plan& planOf(const Component& sample)
{
    // The values of an unordered_map stay in place when it grows, so callers may keep a Plan's
    // address.
    static std::unordered_map<const Type*, Plan> plans;
    const Type& type = sample.type();
    auto [at, fresh] = plans.try_emplace(&type);
    if (!fresh)
        return at->second;
    Plan& plan = at->second;
    // dynamic_cast to void* gives the start of the most derived object, which need not be where
    // its Component part begins.
    void* object = dynamic_cast<void*>(const_cast<Component*>(&sample));
    plan.toComponent = partOffset(object, type, typeOf<Component>());
    type.eachField([&](const Field& field) {
        auto& value = field.type();
        if (field.fixed || !value.assign || value.function) // callbacks belong to the original
            return;
        // field.offset counts from the class that declares the field, so the place of that part is
        // added: a part at 16 and a field at 8 give 24.
        ptrdiff_t offset = partOffset(object, type, *field.owner) + field.offset;
        plan.copies.push_back({offset, value.assign});
        if (holdsReferences(value))
            plan.references.push_back({offset, &value});
    });
    return plan;
}

} // namespace

class Cloner {
public:
    std::unique_ptr<SceneObject> run(const SceneObject& source)
    {
        auto copy = copyObject(source);
        // Waits until the whole tree exists, since a field may point at an object that is copied
        // later than its own.
        for (auto& [component, plan] : withReferences_)
            for (auto& reference : plan->references)
                redirect(*reference.type, whole(*component, *plan) + reference.at);
        // A mark left behind would send the references of a later clone into this copy.
        for (auto object : seenObjects_)
            object->copy_ = nullptr;
        for (auto component : seenComponents_)
            component->copy_ = nullptr;
        return copy;
    }

private:
    static char* whole(Component& component, const Plan& plan)
    {
        return reinterpret_cast<char*>(&component) - plan.toComponent;
    }

    std::unique_ptr<SceneObject> copyObject(const SceneObject& source)
    {
        auto copy = SceneObject::createAsleep(source.name());
        copy->copySettings(source);
        source.copy_ = copy.get();
        seenObjects_.push_back(&source);
        copy->components_.reserve(source.components_.size());
        for (Ptr<Component> component : source.components_)
            copyComponent(*component, *copy);
        copy->children_.reserve(source.children_.size());
        for (Ptr<SceneObject> child : source.children_) {
            auto below = copyObject(*child);
            // The link is made by hand in both directions; release() leaves the child to the
            // parent's list.
            below->parent_ = copy.get();
            copy->children_.push_back(below.release());
        }
        return copy;
    }

    void copyComponent(Component& source, SceneObject& object)
    {
        const Plan& plan = planOf(source);
        Ptr<Component> copy = object.add(source.type());
        // The source then keeps a null copy_, so references to it are left as they are.
        if (!copy)
            return;
        const char* from = whole(source, plan);
        char* to = whole(*copy, plan);
        for (auto& [offset, assign] : plan.copies)
            assign(to + offset, from + offset);
        source.copy_ = copy;
        seenComponents_.push_back(&source);
        if (!plan.references.empty())
            withReferences_.emplace_back(copy, &plan);
    }

    void redirect(const Type& type, void* value)
    {
        if (type.kind == Kind::Pointer) {
            if (isTreePart(type.element()))
                redirectPointer(type, value);
        } else if (type.kind == Kind::Any) {
            if (auto& any = *static_cast<Any*>(value); !any.isNone())
                redirect(any.type(), any.data());
        } else if (type.list) {
            for (size_t i = 0; i < type.list->size(value); ++i)
                redirect(type.element(), type.list->at(value, i));
        } else if (type.map) {
            type.map->each(value, [&](auto, void* item) { redirect(type.element(), item); });
        } else if (type.kind == Kind::Optional) {
            if (void* inside = type.pointer->get(value))
                redirect(type.element(), inside);
        } else if (type.kind == Kind::Object) {
            type.eachField([&](const Field& field) {
                if (!field.fixed)
                    redirect(field.type(), field.at(castObject(value, type, *field.owner)));
            });
        }
    }

    /// The copy has the same class, so a part of it lies where it lies in the source.
    static void redirectPointer(const Type& type, void* pointer)
    {
        char* target = static_cast<char*>(type.pointer->get(pointer));
        if (!target || !type.pointer->assign)
            return;
        // Keeps the distance between the part pointed at and its owner: a pointer 16 bytes into
        // the source goes 16 bytes into the copy. A target without copy_, such as one outside the
        // cloned tree, stays.
        auto move = [&](auto source) {
            if (source && source->copy_)
                type.pointer->assign(pointer,
                                     reinterpret_cast<char*>(source->copy_) +
                                         (target - reinterpret_cast<char*>(source)),
                                     nullptr);
        };
        // A component bears its own mark; any other target is led back through its Transform to
        // the object that bears it.
        const Type& element = type.element();
        if (element.is(typeOf<Component>()))
            move(static_cast<Component*>(castObject(target, element, typeOf<Component>())));
        else
            move(&static_cast<Transform*>(castObject(target, element, typeOf<Transform>()))
                      ->object());
    }

    std::vector<Ptr<const SceneObject>> seenObjects_;
    std::vector<Ptr<const Component>> seenComponents_;
    std::vector<std::pair<Ptr<Component>, Ptr<const Plan>>> withReferences_;
};

std::unique_ptr<SceneObject> cloneAsleep(const SceneObject& source)
{
    return Cloner().run(source);
}

SceneObject& clone(const SceneObject& source, Ptr<SceneObject> parent)
{
    return SceneObject::wake(cloneAsleep(source), parent);
}
