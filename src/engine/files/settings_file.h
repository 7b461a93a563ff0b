#pragma once
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/json.h"
#include "engine/guard.h"

/// A described value that is kept as JSON in the persistent folder. Without a readable file it is
/// as T is made.
template <class T>
class SettingsFile {
public:
    explicit SettingsFile(std::string name) : name_(std::move(name)) {}

    T& value()
    {
        std::string path = folders().persistent + "/" + name_;
        if (path == path_)
            return value_;
        path_ = path;
        value_ = {};
        if (auto text = files::readText(path))
            guarded([&] { value_ = fromJson<T>(*text); });
        return value_;
    }
    void save()
    {
        guarded([this] { files::write(path_, toJson(value(), 2)); });
    }

private:
    std::string name_, path_;
    T value_;
};
