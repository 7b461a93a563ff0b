#pragma once
#include <cstdint>
#include <string>
#include <thread>
#include <utility>
#include <vector>

/// Small helpers for lists, maps and bits.
namespace XTools::Utility {

/// False for an index outside of the array.
template <class T>
bool ArrayRemove(std::vector<T>& array, int32_t index)
{
    if (index < 0 || size_t(index) >= array.size())
        return false;
    array.erase(array.begin() + index);
    return true;
}

template <class T>
void Swap(T& x, T& y)
{
    std::swap(x, y);
}

/// Reports what `news` has and the old keys have not, then the reverse.
template <class Keys, class Map, class Add, class Sub>
void SetAddOrSub(const Keys& olds, const Map& news, Add onadd, Sub onsub)
{
    for (auto& [key, value] : news)
        if (!olds.contains(key))
            onadd(key, value);
    for (auto& key : olds)
        if (!news.contains(key))
            onsub(key);
}

/// Reports the entries of both maps, then those that only the newer t1 has, then those that only t2
/// has. The callbacks may change the maps.
template <class Map, class Common, class Add, class Remove>
void Compare(const Map& t1, const Map& t2, Common common, Add addnew, Remove remove)
{
    using Entry = std::pair<typename Map::key_type, typename Map::mapped_type>;
    std::vector<std::pair<Entry, Entry>> both;
    std::vector<Entry> added, removed;
    for (auto& entry : t1) {
        auto at = t2.find(entry.first);
        if (at != t2.end())
            both.emplace_back(entry, *at);
        else
            added.emplace_back(entry);
    }
    for (auto& entry : t2)
        if (!t1.contains(entry.first))
            removed.emplace_back(entry);
    for (auto& [newer, older] : both)
        common(newer, older);
    for (auto& entry : added)
        addnew(entry);
    for (auto& entry : removed)
        remove(entry);
}

/// Sorts what is short or nearly in order, and stays inside of it whatever `isBefore` answers,
/// which a script may have replaced.
template <class T, class Before>
void settle(std::vector<T>& list, Before isBefore)
{
    for (size_t i = 1; i < list.size(); ++i)
        for (size_t at = i; at > 0 && at < list.size() && isBefore(list[at], list[at - 1]); --at)
            std::swap(list[at], list[at - 1]);
}

/// The position counts modulo 32.
constexpr bool GetBitValue(int32_t value, int32_t pos)
{
    return uint32_t(value) >> (pos & 31) & 1;
}

/// Asks the thread to stop; it ends when it looks for that.
inline void AbortThread(std::jthread& t)
{
    t.request_stop();
}

} // namespace XTools::Utility
