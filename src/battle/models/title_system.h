#pragma once
#include "engine/ui/canvas.h"

namespace TQ {

/// Something that a title follows.
class ITarget {
public:
    virtual ~ITarget() = default;

    virtual bool isVisable() const = 0;
    virtual Vector3 position() const = 0;      // in the world
    virtual bool isDestroy() const = 0;        // then the title is let go
    virtual int32_t GetInstanceID() const = 0; // no two have the same
};

/// A point that is fixed to an object.
class TransformTarget : public ITarget {
public:
    explicit TransformTarget(SceneObject& trans, const Vector3& offset = {}, int32_t id = 0)
        : trans(&trans), offset(offset), id(id ? id : trans.instanceId())
    {
    }

    bool isVisable() const override { return trans && trans->activeSelf(); }
    Vector3 position() const override { return trans->toWorld(offset); }
    bool isDestroy() const override { return !trans; }
    int32_t GetInstanceID() const override { return id; }

protected:
    const Ref<SceneObject> trans;
    const Vector3 offset; // in the object's space
    const int32_t id;
};

/// Where titles stand: on the screen, or in the world.
enum class BindType : int32_t { Two, Three };

/// Keeps titles where their targets are, from frame to frame.
///
///     IBindSys::Get(BindType::Two)->Bind(std::make_unique<HurmTarget>(where, label), label);
class IBindSys : public Component {
public:
    /// Of the interface; null without one.
    static Ptr<IBindSys> Get(BindType type);

    /// Takes the title, an element of the interface, out of its parent.
    void Bind(std::unique_ptr<ITarget> target, SceneObject& title);
    void Bind(SceneObject& target, SceneObject& title, const Vector3& offset);
    /// False if nothing is bound to the object.
    bool Remove(SceneObject& target);

    int updateOrder() const override { return 100; } // what they follow has moved by then
    void onCreated() override;
    void onLateUpdate() override;

    Ref<Canvas> canvas;

protected:
    /// False: there is nothing to see them with.
    virtual bool prepare() = 0;
    virtual void place(const ITarget& target, SceneObject& title) = 0;

private:
    struct Data {
        int32_t id; // of the target
        std::unique_ptr<ITarget> target;
        Ref<SceneObject> title;
    };
    bool update(const Data& bound);

    std::vector<Data> mList;

    REFLECT_DERIVED(IBindSys, Component, canvas)
};

/// On the screen, as the battle's camera sees the targets.
class Title2DSystem : public IBindSys {
public:
    Ref<Camera> mainCamera; // none: the battle's

protected:
    bool prepare() override;
    void place(const ITarget& target, SceneObject& title) override;

private:
    Vector3 eye;
    float unitsOfPixel = 1;

    REFLECT_DERIVED(Title2DSystem, IBindSys, mainCamera)
};

/// In the world.
class Title3DSystem : public IBindSys {
public:
    void onStart() override;

protected:
    bool prepare() override { return true; }
    void place(const ITarget& target, SceneObject& title) override;

    REFLECT_DERIVED(Title3DSystem, IBindSys)
};

} // namespace TQ
