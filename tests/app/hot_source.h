#pragma once
#include "app/hot/hot_mgr.h"

inline Bytes bytesIn(std::string_view text)
{
    return Bytes(text.begin(), text.end());
}

/// Hands out one text as the hot-fix assembly.
struct HotSource : qel::IResLoad {
    explicit HotSource(std::string text) : text(std::move(text)) {}
    std::unique_ptr<Stream> GetStream(const std::string& name) override
    {
        asked += name;
        return std::make_unique<MemoryStream>(bytesIn(text));
    }

    /// Loads these types and the application object, in place of what was loaded.
    static void load(const std::string& types)
    {
        qel::hotMgr::ReleaseAll();
        qel::hotMgr::Init(
            std::make_shared<HotSource>("return {{name = 'hot.hotApp'}, " + types + "}"));
    }

    std::string text, asked;
};
