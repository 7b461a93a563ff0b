#pragma once
#include "engine/scene/scene.h"

/// The one component of a class in the scene, kept when another scene is loaded.
///
///     class ConsoleSelf : public SingletonBehaviour<ConsoleSelf> {
///         void Init() override { ... }
///
/// It registers itself when it is created, also if the scene brings it; a second one is left alone.
template <class T>
class SingletonBehaviour : public Component {
public:
    static Ptr<T> Instance() { return sInstance.get(); }
    static bool isCreate() { return IsCreate; }

    static void CreateInstance()
    {
        if (IsCreate.exchange(true))
            return;
        auto found = Scene::current().findAll<T>(true);
        if (found.size() == 1) {
            sInstance = found[0];
            found[0]->object().setName(shortName(typeName<T>()));
        } else {
            for (T* extra : found)
                extra->object().destroy();
            sInstance = &SceneObject::create(shortName(typeName<T>())).template add<T>();
        }
        sInstance->object().keep();
    }
    static void ReleaseInstance()
    {
        if (sInstance)
            sInstance->object().destroy();
        forget();
    }

    void onCreated() override
    {
        if (sInstance)
            return;
        sInstance = static_cast<T*>(this);
        IsCreate = true;
        object().keep();
        Init();
    }
    void onDestroyed() override { forgetThis(); }
    void onApplicationQuit() override { forgetThis(); }

protected:
    virtual void Init() {}

private:
    void forgetThis()
    {
        if (!sInstance || sInstance.get() == this)
            forget();
    }
    static void forget()
    {
        sInstance = nullptr;
        IsCreate = false;
    }

    static inline Ref<T> sInstance;
    static inline std::atomic<bool> IsCreate = false; // read from every thread
};
