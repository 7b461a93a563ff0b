#pragma once
#include <memory>

/// What the back end keeps for a texture, a mesh or a shader. It goes with the original; a copy of
/// the original gets its own.
class GpuCopy {
public:
    struct Data {
        virtual ~Data() = default;
    };

    GpuCopy() = default;
    GpuCopy(const GpuCopy&) {}
    GpuCopy& operator=(const GpuCopy&) { return *this; }

    mutable std::unique_ptr<Data> data;
};
