#pragma once
#include "engine/console.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

/// What rich text needs for a moment and then again: scratch lists, pieces of text, builders.
/// Pools only grow, and belong to the main thread.
namespace QEL {

/// A stack of idle objects. It owns all that it ever made.
template <class T>
class ObjectPool {
public:
    using Action = std::function<void(T&)>;

    explicit ObjectPool(Action actionOnGet = {}, Action actionOnRelease = {})
        : m_ActionOnGet(std::move(actionOnGet)), m_ActionOnRelease(std::move(actionOnRelease))
    {
    }

    T& Get()
    {
        if (m_Stack.empty())
            m_Stack.push_back(made_.emplace_back(std::make_unique<T>()).get());
        T& element = *m_Stack.back();
        m_Stack.pop_back();
        if (m_ActionOnGet)
            m_ActionOnGet(element);
        return element;
    }
    void Release(T& element)
    {
        if (!m_Stack.empty() && m_Stack.back() == &element) {
            console::error("Internal error. Trying to destroy object that is already released to "
                           "pool.");
            return;
        }
        if (m_ActionOnRelease)
            m_ActionOnRelease(element);
        m_Stack.push_back(&element);
    }

    int32_t countAll() const { return int32_t(made_.size()); }
    int32_t countActive() const { return countAll() - countInactive(); }
    int32_t countInactive() const { return int32_t(m_Stack.size()); }

private:
    std::vector<T*> m_Stack;
    std::vector<std::unique_ptr<T>> made_;
    Action m_ActionOnGet, m_ActionOnRelease;
};

/// Scratch lists. They come back empty, with their memory.
template <class T>
class ListPool {
public:
    using List = std::vector<T>;

    static List& Get() { return s_ListPool.Get(); }
    static void Release(List& list) { s_ListPool.Release(list); }

private:
    static inline ObjectPool<List> s_ListPool{nullptr, [](List& list) { list.clear(); }};
};

/// Idle objects of one class. They come back as they were left.
template <class T>
class PoolData {
public:
    static std::unique_ptr<T> Get()
    {
        if (bufs.empty())
            return std::make_unique<T>();
        auto last = std::move(bufs.back());
        bufs.pop_back();
        return last;
    }
    static void Free(std::unique_ptr<T> instance)
    {
        if (instance)
            bufs.push_back(std::move(instance));
    }
    static void FreeList(std::vector<std::unique_ptr<T>>& list, const std::function<void(T&)>& free)
    {
        for (auto& one : list) {
            free(*one);
            Free(std::move(one));
        }
        list.clear();
    }

private:
    static inline std::vector<std::unique_ptr<T>> bufs;
};

/// Borrows such an object; `free` makes it ready for the next user.
template <class T>
class PD {
public:
    explicit PD(void (*free)(T&)) : free(free), held_(PoolData<T>::Get()) {}
    PD(PD&&) = default;
    ~PD() { Dispose(); }

    T& value() const { return *held_; }
    /// Gives it back before the end of the scope.
    void Dispose()
    {
        if (held_)
            free(*held_);
        PoolData<T>::Free(std::move(held_));
    }

private:
    void (*free)(T&);
    std::unique_ptr<T> held_;
};

namespace Pool {

/// An empty text to build in:
///
///     auto text = Pool::GetSB();
///     text.value() += "...";
inline PD<std::string> GetSB()
{
    return PD<std::string>([](std::string& text) { text.clear(); });
}

} // namespace Pool

} // namespace QEL
