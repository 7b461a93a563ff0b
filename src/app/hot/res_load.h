#pragma once
#include "engine/files/stream.h"

namespace qel {

/// Where the loader takes the hot-fix assembly from.
class IResLoad {
public:
    virtual ~IResLoad() = default;
    /// Null without such a file.
    virtual std::unique_ptr<Stream> GetStream(const std::string& name) = 0;
};

/// The packs.
class ABResLoad : public IResLoad {
public:
    std::unique_ptr<Stream> GetStream(const std::string& name) override;
};

/// The copy that the start-up downloaded. One that does not have the digest that the operators
/// published is refused.
class UpdateHotResLoad : public IResLoad {
public:
    std::unique_ptr<Stream> GetStream(const std::string& name) override;
};

class ResLoad {
public:
    static std::unique_ptr<Stream> GetStream(const std::string& name)
    {
        return current ? current->GetStream(name) : nullptr;
    }
    static void Set(Shared<IResLoad> loader) { current = std::move(loader); }

private:
    static inline Shared<IResLoad> current;
};

} // namespace qel
