/*
 * Implements the nodes of the scene's tree: how they enter it, move, gain and lose components, and
 * leave. A node is built asleep; entering links it to its parent or the roots and clears the sleep
 * flags, and only then do its first hooks run, through Lifecycle. Hooks may change the tree, so
 * they are called over copies of the lists. Changes in the scene raise the version of the
 * ancestors and drop the depth-first numbers, which are counted again on demand.
 */
#include "engine/scene/object.h"

#include "engine/guard.h"
#include "engine/scene/lifecycle.h"

SceneObject::SceneObject(std::string_view name) : name_(name) {}

// Frees everything below without running a component's hooks. It doesn't unlink itself from a
// parent, so whoever deletes an object must have taken it out of that list.
SceneObject::~SceneObject()
{
    for (SceneObject* child : children_)
        delete child;
    for (Component* component : components_)
        delete component;
}

// Below a sleeping parent the new object sleeps too, and its hooks wait until that tree is woken.
SceneObject& SceneObject::create(std::string_view name, SceneObject* parent)
{
    // The constructor is private, so make_unique couldn't call it.
    std::unique_ptr<SceneObject> object(new SceneObject(name));
    if (!parent || !parent->asleep_)
        return wake(std::move(object), parent);
    return parent->adopt(std::move(object));
}

SceneObject& SceneObject::adopt(std::unique_ptr<SceneObject> tree)
{
    tree->parent_ = this;
    children_.push_back(tree.get());
    if (tree->rect_)
        tree->rect_->update();
    return *tree.release();
}

std::unique_ptr<SceneObject> SceneObject::createAsleep(std::string_view name)
{
    return std::unique_ptr<SceneObject>(new SceneObject(name));
}

SceneObject& SceneObject::wake(std::unique_ptr<SceneObject> tree, SceneObject* parent)
{
    SceneObject& object = *tree.release();
    object.enter(parent);
    object.runFirstHooks();
    return object;
}

// The children are moved out first; the old root is then deleted on return with nothing but its
// own components.
std::vector<SceneObject*> SceneObject::wakeChildren(std::unique_ptr<SceneObject> tree)
{
    auto roots = std::exchange(tree->children_, {});
    for (SceneObject* root : roots)
        root->enter(nullptr);
    // A hook of an earlier root may destroy a later one, which then skips its first hooks but is
    // still in the returned list.
    for (SceneObject* root : roots)
        root->runFirstHooks();
    return roots;
}

void SceneObject::enter(SceneObject* parent)
{
    // Must come first, since siblings() and touchTree() go by parent_.
    parent_ = parent;
    siblings().push_back(this);
    touchTree();
    moved();
    if (rect_)
        rect_->update();
    Lifecycle::setAwake(*this);
    if (parent && parent->destroyed_) // goes with it, and none of its hooks runs
        Lifecycle::markDestroyed(*this);
}

void SceneObject::runFirstHooks()
{
    if (destroyed_)
        return;
    // onAfterLoad reaches inactive objects too, and all of them before refreshActive runs the
    // first onCreated.
    for (Component* component : Lifecycle::componentsOf(*this))
        if (!component->removed_)
            guarded([&] { component->onAfterLoad(); });
    // If a hook above has destroyed the object, this finds no change and does nothing.
    Lifecycle::refreshActive(*this);
    if (parent_)
        parent_->notify(&Component::onChildrenChanged);
}

static bool ordersKnown = false;

// The first call after a change numbers the whole scene, later ones just read. For the roots A and
// C with B below A, that gives A 0, B 1, C 2. Objects outside of the scene aren't counted and keep
// the number they had.
uint32_t SceneObject::order() const
{
    if (!ordersKnown) {
        ordersKnown = true;
        uint32_t next = 0;
        auto count = [&next](auto& self, SceneObject& object) -> void {
            object.order_ = next++;
            for (SceneObject* child : object.children_)
                self(self, *child);
        };
        for (SceneObject* root : Scene::current().roots())
            count(count, *root);
    }
    return order_;
}

void SceneObject::copySettings(const SceneObject& source)
{
    copyPlace(source);
    layer_ = source.layer_;
    activeSelf_ = source.activeSelf_;
}

// Starts at the parent: the object's own version tells only of what happens below it.
void SceneObject::touchTree()
{
    for (auto object = parent_; object; object = object->parent_)
        ++object->treeVersion_;
}

std::vector<SceneObject*>& SceneObject::siblings()
{
    ordersKnown = false; // whoever asks may change them
    return parent_ ? parent_->children_ : Scene::current().roots_;
}

void SceneObject::setLayer(int layer, bool children)
{
    // Clamped to the range that cameras and rays can choose from, so 40 becomes 31; it also fits
    // int8_t.
    layer_ = int8_t(std::clamp(layer, 0, 31));
    for (SceneObject* child : children_)
        if (children)
            child->setLayer(layer, true);
}

void SceneObject::setActive(bool active)
{
    if (std::exchange(activeSelf_, active) == active)
        return;
    touchTree();
    Lifecycle::refreshActive(*this);
}

// Refuses a parent from its own branch, which would make a cycle. The hooks run last, when place,
// rectangle and activity are settled.
void SceneObject::setParent(SceneObject* parent, bool keepWorld)
{
    if (parent == parent_ || destroyed_)
        return;
    if (parent && parent->isBelow(*this)) {
        console::error("{0} can't be put below itself", name_);
        return;
    }
    // What is put below a destroyed object shares its fate.
    if (parent && parent->destroyed_)
        return destroy();
    // Taken before the relinking, since afterwards these would be worked out from the new parent.
    Vector3 place = position(), size = worldScale();
    Quaternion turned = rotation();
    SceneObject* old = parent_;
    // Called on both sides of the change: here for the old ancestors, below for the new ones.
    touchTree();
    std::erase(siblings(), this);
    parent_ = parent;
    siblings().push_back(this);
    touchTree();
    moved();
    if (keepWorld) {
        setRotation(turned);
        Vector3 around = parent ? parent->worldScale() : Vector3(1, 1, 1);
        // A parent scaled to 0 can't keep the size, so the result is 0 rather than infinite.
        // Otherwise a world size of 6 below a parent of scale 2 becomes a local 3.
        auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
        setLocalScale(
            {divide(size.x, around.x), divide(size.y, around.y), divide(size.z, around.z)});
        // Written straight to the field, hence the second moved() below.
        position_ = parent ? parent->toLocal(place) : place;
        if (rect_)
            rect_->takePosition();
        moved();
    }
    if (rect_)
        rect_->update();
    // The new ancestors may be inactive where the old ones were active, or the reverse.
    Lifecycle::refreshActive(*this);
    each([](SceneObject& object) { object.notify(&Component::onParentChanged); });
    for (SceneObject* one : {old, parent})
        if (one)
            one->notify(&Component::onChildrenChanged);
}

size_t SceneObject::siblingIndex() const
{
    // Read directly, because siblings() would make the next order() count the whole scene again.
    auto& all = parent_ ? parent_->children_ : Scene::current().roots_;
    return std::ranges::find(all, this) - all.begin();
}

// The index counts after the object is taken out: in A B C D, moving A to 2 gives B C A D. Larger
// values end at the last place, which is how moveToBack works.
void SceneObject::setSiblingIndex(size_t index)
{
    auto& all = siblings();
    size_t from = siblingIndex(), to = std::min(index, all.size() - 1);
    // `from` equals the size if the object isn't in the list, as after its destruction.
    if (from == to || from == all.size())
        return;
    all.erase(all.begin() + from);
    all.insert(all.begin() + to, this);
    touchTree();
    if (parent_)
        parent_->notify(&Component::onChildrenChanged);
}

std::string SceneObject::path() const
{
    return parent_ ? parent_->path() + "/" + name_ : name_;
}

Ptr<SceneObject> SceneObject::find(std::string_view path) const
{
    if (SceneObject* found = below(path))
        return found;
    missing::path(path);
    missing::lastAt<SceneObject> = instanceId_;
    return nullptr;
}

SceneObject* SceneObject::below(std::string_view path) const
{
    auto slash = path.find('/');
    for (SceneObject* child : children_)
        if (child->name_ == path.substr(0, slash))
            if (auto found = slash == path.npos ? child : child->below(path.substr(slash + 1)))
                return found;
    return nullptr;
}

// Object, type and id are set before the first hook can ask for them. onAfterLoad isn't run here.
Component& SceneObject::attach(std::unique_ptr<Component> owned, const Type& type)
{
    Component& component = *owned.release();
    component.object_ = this;
    component.type_ = &type;
    component.instanceId_ = nextInstanceId();
    components_.push_back(&component);
    // Added to a destroyed object, the component gets no hooks: being marked makes create() and
    // refreshLive() do nothing.
    if (destroyed_)
        Lifecycle::markRemoved(component);
    if (!asleep_) {
        Lifecycle::create(component);
        Lifecycle::refreshLive(component);
    }
    return component;
}

Ptr<Component> SceneObject::add(const Type& type)
{
    if (!type.construct || !type.is(typeOf<Component>())) {
        console::error("{0} is no component", type.name);
        return nullptr;
    }
    void* made = type.create();
    // The Component part may lie at another address than the whole object if the class has several
    // bases, so a plain cast of the void pointer wouldn't do.
    auto component = static_cast<Component*>(castObject(made, type, typeOf<Component>()));
    return &attach(std::unique_ptr<Component>(component), type);
}

// Erasing first makes a second removal, or a component of another object, do nothing. The memory
// stays until the next flush, so a component can remove itself in a hook.
void SceneObject::remove(Component& component)
{
    if (!std::erase(components_, &component))
        return;
    Lifecycle::markRemoved(component);
    Lifecycle::current().dyingComponents.push_back(&component);
}

Ptr<Component> SceneObject::get(const Type& type) const
{
    auto at = std::ranges::find_if(components_, [&](Component* c) { return c->type().is(type); });
    return at == components_.end() ? nullptr : *at;
}

Ptr<Component> SceneObject::get_(const std::string& component) const
{
    auto type = findType(component);
    return type ? get(*type) : nullptr;
}

void SceneObject::each(const std::function<void(SceneObject&)>& visit)
{
    visit(*this);
    auto present = children_;
    // One that `visit` has moved away has another parent by now, and a destroyed one is marked.
    for (SceneObject* child : present)
        if (child->parent_ == this && !child->destroyed_)
            child->each(visit);
}

void SceneObject::notify(void (Component::*hook)())
{
    auto present = components_;
    for (Component* component : present)
        if (!component->removed_)
            guarded([&] { (component->*hook)(); });
}

void SceneObject::send(std::string_view name, const Any& argument)
{
    for (Component* component : Lifecycle::componentsOf(*this)) {
        auto method = component->removed_ ? nullptr : component->type().method(name);
        if (!method)
            continue;
        guarded([&] {
            // A fresh copy for each call, so no method passes its changes on to the next. A method
            // without parameters gets an empty span.
            Any one = argument;
            void* self = castObject(component, typeOf<Component>(), *method->owner);
            method->call(self, std::span(&one, method->parameters.size() ? 1 : 0));
        });
    }
}

// Unlinks and marks the tree at once, but leaves its last hooks to flush. Sleeping trees aren't in
// the scene and are deleted by their owner instead.
void SceneObject::destroy()
{
    if (destroyed_ || asleep_)
        return;
    SceneObject* parent = parent_;
    touchTree();
    std::erase(siblings(), this);
    Lifecycle::markDestroyed(*this);
    Lifecycle::current().dying.push_back(this);
    if (parent)
        parent->notify(&Component::onChildrenChanged);
}

void SceneObject::destroyNow()
{
    if (destroyed_ || asleep_)
        return;
    destroy();
    auto& lifecycle = Lifecycle::current();
    // Moved from `dying` to `dead` before the hooks run, so flush only frees the memory and
    // doesn't go through the hooks again.
    std::erase(lifecycle.dying, this);
    lifecycle.dead.push_back(this);
    Lifecycle::runLastHooks(Lifecycle::componentsOf(*this));
}

DESCRIBE(SceneObject);
DESCRIBE(SceneObject*);
DESCRIBE(Ref<SceneObject>);
