#pragma once
#include "engine/reflection/any.h"

/// Something that content holds: a texture, a sprite, a font, a sound, a template. One owner has
/// it, mostly the archive that it came from; whoever shows it holds a Ref and shows nothing once
/// it is gone.
class Asset : public Referable {
public:
    virtual ~Asset() = default;

    int32_t instanceId() const { return instanceId_; }
    const std::string& name() const { return name_; }
    void setName(std::string_view name) { name_ = name; }

private:
    std::string name_; // of the file, without folder and extension
    int32_t instanceId_ = nextInstanceId();

public:
    REFLECT(Asset, name_)
};

/// How the files of one extension become assets. Registered in one list,
/// engine/scene/asset_kinds.cpp.
struct AssetKind {
    std::string_view extension; // ".png"
    const Type& (*type)();
    /// Throws for what it can't read.
    std::unique_ptr<Asset> (*load)(ByteView file, const std::string& path);
    bool anyThread = true; // false: only on the main thread
};
std::span<const AssetKind> assetKinds();

DESCRIBED_ONCE(Asset);
