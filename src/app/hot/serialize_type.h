#pragma once
#include "app/hot/type_table.h"
#include "engine/scene/asset.h"
#include "engine/scene/object.h"

namespace qel {

/// Something of the scene or of the content that stored fields refer to.
struct EngineObject {
    Ref<SceneObject> object; // of a component, too
    Ref<Asset> asset;
    bool operator==(const EngineObject&) const = default;
    REFLECT(EngineObject, object, asset)
};

/// What the stored bytes know of a type.
struct SerializeType {
    enum Form : uint8_t { None, Number, Text, Reference, Object, Array, List };

    Form form = None; // None: such fields are not stored
    NamedType type;   // but for arrays and lists
    Shared<const SerializeType> element;

    /// "int", "string", "Image", "hot.Item", "int[]" or "list<int>".
    static SerializeType Named(std::string_view name);
    static SerializeType Of(const Type& type);
    /// The elements stand back to back, without their lengths.
    bool isPacked() const;
};

struct SerializeField {
    std::string name;
    SerializeType type;
};

namespace IL::Help {
/// The fields of an object that are stored: of a hot type its own alone, none that is static.
std::vector<SerializeField> GetSerializeField(const NamedType& type);
} // namespace IL::Help

} // namespace qel
