#pragma once
#include "engine/scene/ref.h"

#include <utility>

namespace Tovu {

class IAsset;

/// Keeps an asset loaded as long as it exists; each copy counts as one more user.
class AssetRef {
public:
    AssetRef() = default;
    AssetRef(std::nullptr_t) {}
    explicit AssetRef(Ptr<IAsset> asset);
    AssetRef(const AssetRef& other) : AssetRef(other.get()) {}
    AssetRef(AssetRef&& other) noexcept : asset_(std::exchange(other.asset_, nullptr)) {}
    AssetRef& operator=(AssetRef other) noexcept
    {
        std::swap(asset_, other.asset_);
        return *this;
    }
    ~AssetRef();

    Ptr<IAsset> get() const { return asset_.get(); }
    Ptr<IAsset> operator->() const { return &*asset_; }
    explicit operator bool() const { return bool(asset_); }
    bool operator==(const AssetRef&) const = default;

private:
    Ref<IAsset> asset_;
};

} // namespace Tovu
