#pragma once
#include "engine/scene/component.h"
#include "engine/scene/transform.h"

/// A named node of the scene with its components. The tree owns it; everybody else holds a Ref.
///
///     SceneObject& panel = SceneObject::create("Panel", parent);
///     panel.add<Image>().setColor(red);
///     if (auto* button = panel.inChildren<Button>()) ...
///     panel.destroy();
class SceneObject final : public Transform {
public:
    /// Active, the last child of `parent`, or a root of the scene.
    static SceneObject& create(std::string_view name, SceneObject* parent = nullptr);
    /// A tree that stands outside of the scene: none of its hooks run until `wake`. Templates are
    /// kept this way; delete it to drop it.
    static std::unique_ptr<SceneObject> createAsleep(std::string_view name);
    /// Brings a sleeping tree into the scene and runs the hooks of what is active.
    static SceneObject& wake(std::unique_ptr<SceneObject> tree, SceneObject* parent = nullptr);
    /// The same for all that lies below the tree's root, as roots of the scene: everything is there
    /// before the first hook runs.
    static std::vector<SceneObject*> wakeChildren(std::unique_ptr<SceneObject> tree);
    /// Puts a tree that sleeps below another one that does.
    SceneObject& adopt(std::unique_ptr<SceneObject> tree);
    /// Only for trees that sleep; those of the scene are destroyed.
    ~SceneObject();

    const std::string& name() const { return name_; }
    void setName(std::string_view name) { name_ = name; }
    int32_t instanceId() const { return instanceId_; }
    int layer() const { return layer_; }
    void setLayer(int layer, bool children = false);

    bool activeSelf() const { return activeSelf_; }
    bool activeInHierarchy() const { return active_; }
    void setActive(bool active);

    /// `keepWorld`: stays where it is in the world; else it keeps its local place. Null: a root.
    void setParent(SceneObject* parent, bool keepWorld = true);
    size_t siblingIndex() const;
    void setSiblingIndex(size_t index);
    void moveToFront() { setSiblingIndex(0); }
    void moveToBack() { setSiblingIndex(SIZE_MAX); } // drawn last
    /// Its number in the scene, counted depth first: parents before children, siblings in order.
    uint32_t order() const;

    /// Grows whenever an object below comes, goes, changes its place in the order or is switched.
    uint32_t treeVersion() const { return treeVersion_; }

    /// "Canvas/Bag/Row", from the root.
    std::string path() const;
    /// "a/b": by the names of children, inactive ones included.
    Ptr<SceneObject> find(std::string_view path) const;

    const std::vector<Component*>& components() const { return components_; }
    template <class T>
    T& add()
    {
        return static_cast<T&>(attach(std::unique_ptr<Component>(new T), typeOf<T>()));
    }
    /// Null, with an error in the log, for what is no component.
    Ptr<Component> add(const Type& type);
    void remove(Component& component);

    // By class, base class or interface:
    template <class T>
    Ptr<T> get() const;
    template <class T>
    std::vector<T*> getAll() const;
    template <class T>
    T& getOrAdd()
    {
        T* present = has<T>();
        return present ? *present : add<T>();
    }
    /// Itself first, then depth first; objects that are inactive in the hierarchy only if asked.
    template <class T>
    Ptr<T> inChildren(bool inactive = false) const;
    template <class T>
    std::vector<T*> allInChildren(bool inactive = false) const;
    /// Itself, then the nearest ancestor first.
    template <class T>
    Ptr<T> inParents() const;
    Ptr<Component> get(const Type& type) const;

    /// Calls the method of that name on every component here and below, inactive included.
    void send(std::string_view method, const Any& argument = {});
    /// Itself, then depth first. `visit` may change the tree: what has left is skipped, what came
    /// is not seen.
    void each(const std::function<void(SceneObject&)>& visit);

    /// From now on it tests as none and is found nowhere; its hooks and its memory go at the end
    /// of the frame. Destroying it again does nothing.
    void destroy();
    /// The hooks run inside the call.
    void destroyNow();
    bool isDestroyed() const { return destroyed_; }

    /// Survives the loading of another scene; for roots.
    bool isKept() const { return kept_; }
    void keep() { kept_ = true; }

    // For scripts: row:find("Icon"):get("Image").sprite
    Ptr<Component> get_(const std::string& component) const;
    static Ptr<SceneObject> of(const Component& component) { return &component.object(); }

private:
    friend class Component;
    friend class Transform;
    friend class RectTransform;
    friend class Scene;
    friend struct Lifecycle;
    friend class Cloner;

    template <class T>
    T* has() const;
    template <class T>
    T* below(bool inactive) const;
    SceneObject* below(std::string_view path) const;
    explicit SceneObject(std::string_view name);
    void enter(SceneObject* parent);
    void runFirstHooks();
    Component& attach(std::unique_ptr<Component> component, const Type& type);
    void notify(void (Component::*hook)());
    std::vector<SceneObject*>& siblings();
    void copySettings(const SceneObject& source);
    void touchTree();

    std::string name_;
    int32_t instanceId_ = nextInstanceId();
    uint32_t order_ = 0;
    int8_t layer_ = 0;
    bool activeSelf_ = true;
    bool active_ = false; // in the hierarchy, and awake
    bool asleep_ = true;  // outside of the scene
    bool destroyed_ = false;
    bool kept_ = false;
    uint32_t treeVersion_ = 0;
    std::vector<Component*> components_;
    mutable SceneObject* copy_ = nullptr; // while it is being cloned

public:
    REFLECT_DERIVED(SceneObject, Transform, name_, activeSelf, setActive, find, get_, of, destroy)
};

template <class T>
T* SceneObject::has() const
{
    for (Component* component : components_)
        if (auto seen = dynamic_cast<T*>(component))
            return seen;
    return nullptr;
}

template <class T>
T* SceneObject::below(bool inactive) const
{
    if (!inactive && !active_)
        return nullptr;
    if (T* own = has<T>())
        return own;
    for (SceneObject* child : children_)
        if (T* found = child->below<T>(inactive))
            return found;
    return nullptr;
}

template <class T>
Ptr<T> SceneObject::get() const
{
    if (T* found = has<T>())
        return found;
    missing::lastAt<T> = instanceId_;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::getAll() const
{
    std::vector<T*> all;
    for (Component* component : components_)
        if (auto seen = dynamic_cast<T*>(component))
            all.push_back(seen);
    return all;
}

template <class T>
Ptr<T> SceneObject::inChildren(bool inactive) const
{
    if (T* found = below<T>(inactive))
        return found;
    missing::lastAt<T> = instanceId_;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::allInChildren(bool inactive) const
{
    if (!inactive && !active_)
        return {};
    std::vector<T*> all = getAll<T>();
    for (SceneObject* child : children_) {
        auto below = child->allInChildren<T>(inactive);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T>
Ptr<T> SceneObject::inParents() const
{
    for (const SceneObject* object = this; object; object = object->parent_)
        if (T* found = object->has<T>())
            return found;
    missing::lastAt<T> = instanceId_;
    return nullptr;
}

template <class T>
Ptr<T> Component::get() const
{
    return object_->get<T>();
}

DESCRIBED_ONCE(SceneObject);
DESCRIBED_ONCE(SceneObject*);
DESCRIBED_ONCE(Ref<SceneObject>);
