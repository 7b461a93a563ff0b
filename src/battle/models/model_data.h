#pragma once
#include "config/records/combat/role.h"

namespace TQ {

/// How an actor's facing reaches its model.
enum class DirType : int32_t {
    Fix, // not at all: flat pictures
    Src, // as the angles of the model's root
    Tilt // as the battle camera sees it
};

/// On the root of a body that wants another kind of facing.
class IModelInfo {
public:
    virtual DirType dirType() const = 0;

protected:
    ~IModelInfo() = default;
};

/// What a model is made of.
struct ModelData {
    std::string bodyName;  // a template
    std::string titleName; // the template of what stands over its head; may be empty
    float scale = 2;
    std::vector<ModelPart> modelParts;
    Ptr<const Config::RoleSkinLO> roleSkin;
    std::string racName; // chooses the animations; empty: the first part does

    /// The skin may be null.
    static ModelData InitByRoleSkin(Ptr<const Config::RoleSkinLO> skin);

    REFLECT(ModelData, bodyName, titleName, scale, modelParts, racName, InitByRoleSkin, roleSkin)
};

} // namespace TQ
