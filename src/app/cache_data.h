#pragma once
#include "app/needs.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/files/preferences.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace TQ {

/// A described record that the device keeps as JSON, in a file named after its class.
template <class T>
class LocalCacheData {
public:
    /// What is missing or cannot be read makes a new record; the latter is logged.
    void Init()
    {
        Log::GuardNamed([this] { read(); }, "type {0} Parser error!", typeName<T>());
    }
    /// The same without the log; false for what cannot be read.
    bool TryInit()
    {
        try {
            read();
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }
    void Save() const
    {
        Log::Guard([this] { files::write(save_file(), toJson(data)); });
    }

    static std::string save_file()
    {
        return filled("{0}{1}.json", ResourcesPath::WritePath(), typeOf<T>().shortName());
    }
    /// Where earlier versions kept it among the preferences.
    static std::string key() { return "local_cache_data_" + typeName<LocalCacheData>(); }

    T data{};
    REFLECT(LocalCacheData, data, save_file, key, Init, TryInit, Save)

private:
    void read()
    {
        data = {};
        auto text = files::readText(save_file());
        std::string json = text ? *text : preferences::get(key());
        if (!json.empty())
            data = fromJson<T>(json);
    }
};

/// The same for each player of the device.
template <class T>
class PlayerCacheData {
public:
    /// Reads the record of the present player, unless it is there already.
    void Init()
    {
        std::string path = present_file();
        if (path == save_file)
            return;
        save_file = path;
        data = {};
        std::string json = files::readText(path).value_or("");
        if (!json.empty())
            Log::GuardNamed([&] { data = fromJson<T>(json); }, "type {0} Parser error!",
                            typeName<T>());
    }
    /// For the player whose record it is, even if another one has come since.
    void Save() const
    {
        Log::Guard([this] { files::write(save_file, toJson(data)); });
    }

    T data{};
    std::string save_file; // empty before `Init`
    REFLECT(PlayerCacheData, data, save_file, Init, Save)

private:
    static std::string present_file()
    {
        int64_t id = needs::player().value_or(needs::Player()).shortId;
        return filled("{0}{1}_{2}.json", ResourcesPath::WritePath(), typeOf<T>().shortName(), id);
    }
};

/// The one record of its kind that all parts of the client share.
///
///     PCD<ChallengeCacheData>::data().chapter = 5;
///     PCD<ChallengeCacheData>::Save();
template <class T>
class PCD {
public:
    static T& data()
    {
        _data.Init();
        return _data.data;
    }
    static void Save()
    {
        if (!_data.save_file.empty())
            _data.Save();
    }

private:
    static inline PlayerCacheData<T> _data;
};

} // namespace TQ
