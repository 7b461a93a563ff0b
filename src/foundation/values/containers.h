#pragma once
#include "engine/reflection/any.h"
#include "foundation/log/log.h"

#include <deque>
#include <map>
#include <mutex>
#include <typeindex>
#include <unordered_map>

/// Two values without a name of their own.
template <class T1, class T2>
using Part = std::pair<T1, T2>;

namespace XTools {

/// "(null)" for what is absent.
template <class T>
std::string memberText(const T& value)
{
    if constexpr (reflection::PointerLike<T>)
        if (value == nullptr)
            return "(null)";
    return Any(value).text();
}

template <class T1, class T2>
struct Pair {
    T1 first{};
    T2 second{};

    bool operator==(const Pair&) const = default;
    friend std::string toText(const Pair& pair)
    {
        return filled("f:{0} s:{1}", memberText(pair.first), memberText(pair.second));
    }
};

template <class T1, class T2, class T3>
struct Pair3 {
    T1 first{};
    T2 second{};
    T3 third{};

    bool operator==(const Pair3&) const = default;
    friend std::string toText(const Pair3& all)
    {
        return filled("f:{0} s:{1} t:{2}", memberText(all.first), memberText(all.second),
                      memberText(all.third));
    }
};

/// `map[key]` puts an empty value there when it has none.
template <class K, class V>
using Map = std::unordered_map<K, V>;
template <class K, class V, class Compare = std::less<K>>
using SortedMap = std::map<K, V, Compare>;

template <class K, class V>
class Multimap : public std::unordered_map<K, std::vector<V>> {
public:
    /// Answers how many values the key has now.
    int32_t Add(const K& key, V value)
    {
        auto& values = (*this)[key];
        values.push_back(std::move(value));
        return int32_t(values.size());
    }
};

/// A map of its own for each type of key.
template <class T>
class MultKeyMap {
public:
    /// Null if there is none and none is to be made.
    template <class K>
    Shared<Map<K, T>> Get(bool iscreate)
    {
        auto at = maps_.find(typeid(K));
        if (at == maps_.end() && iscreate)
            at = maps_.emplace(typeid(K), std::make_shared<Map<K, T>>()).first;
        return at == maps_.end() ? nullptr : std::static_pointer_cast<Map<K, T>>(at->second);
    }
    template <class K>
    void Add(const K& key, T value)
    {
        if (!Get<K>(true)->emplace(key, std::move(value)).second)
            throw std::invalid_argument("the key is already there");
    }
    template <class K>
    bool TryGetValue(Shared<Map<K, T>>& map)
    {
        return (map = Get<K>(false)) != nullptr;
    }
    void RemoveAll() { maps_.clear(); }

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> maps_;
};

/// Used objects of a type for any thread, the oldest first. `Init` says once how one is made and
/// how it is cleaned for its next use.
template <class T>
class Pool {
public:
    static void Init(std::function<T()> create, std::function<void(T&)> free)
    {
        keepFirst(Pool::create, std::move(create), "Pool<{0}>.create 已有值了!");
        keepFirst(Pool::free, std::move(free), "Pool<{0}>.free 已有值了!");
    }
    static T GetOrCreate()
    {
        {
            std::lock_guard lock(mutex);
            if (!bufs.empty()) {
                T oldest = std::move(bufs.front());
                bufs.pop_front();
                return oldest;
            }
        }
        return create();
    }
    static void Free(T t)
    {
        free(t);
        std::lock_guard lock(mutex);
        bufs.push_back(std::move(t));
    }

private:
    template <class F>
    static void keepFirst(F& kept, F given, std::string_view complaint)
    {
        if (kept)
            Log::Error(complaint, shortName(typeName<T>()));
        else
            kept = std::move(given);
    }

    static inline std::function<T()> create;
    static inline std::function<void(T&)> free;
    static inline std::mutex mutex;
    static inline std::deque<T> bufs;
};

/// Used objects of a type for the main thread, the latest first and as they were left.
template <class T>
class Buff {
public:
    using Object = std::unique_ptr<T>;

    static Object Get()
    {
        if (!exists)
            Reset(8);
        if (bufs.empty())
            return std::make_unique<T>();
        Object latest = std::move(bufs.back());
        bufs.pop_back();
        return latest;
    }
    static void Free(Object t)
    {
        if (exists)
            bufs.push_back(std::move(t));
    }
    static void Release() { bufs.clear(); }
    /// Brings the pool to exactly `num` objects.
    static void Reset(int32_t num)
    {
        exists = true;
        size_t old = bufs.size();
        bufs.resize(size_t(std::max(num, 0)));
        for (size_t i = old; i < bufs.size(); ++i)
            bufs[i] = std::make_unique<T>();
    }
    static size_t Count() { return bufs.size(); }

private:
    static inline bool exists = false;
    static inline std::vector<Object> bufs;
};

} // namespace XTools

namespace TQ {

/// The one empty array of an element type.
template <class T>
struct ArrayEmpty {
    static const Array<T>& Get()
    {
        static const Array<T> empty;
        return empty;
    }
};

} // namespace TQ
