#pragma once
#include <memory>
#include <mutex>

/// One plain object of a class, made on request.
///
///     class Logger : public Singleton<Logger> {
///
/// While the constructor runs, IsHas answers true and Instance none. A constructor that fails may
/// call ReleaseInstance; its object is then not kept. Any thread may ask for the instance and
/// holds it while it uses it.
template <class T>
class Singleton {
public:
    static Shared<T> Instance()
    {
        std::lock_guard lock(mutex);
        return sInstance;
    }
    static bool IsHas()
    {
        std::lock_guard lock(mutex);
        return IsCreate;
    }
    static void CreateInstance()
    {
        {
            std::lock_guard lock(mutex);
            if (std::exchange(IsCreate, true))
                return;
        }
        auto created = std::make_shared<T>();
        std::lock_guard lock(mutex);
        if (IsCreate)
            sInstance = std::move(created);
    }
    static void ReleaseInstance()
    {
        Shared<T> released; // may be destroyed here, but not under the lock
        std::lock_guard lock(mutex);
        released.swap(sInstance);
        IsCreate = false;
    }

private:
    static inline std::mutex mutex;
    static inline Shared<T> sInstance;
    static inline bool IsCreate = false;
};
