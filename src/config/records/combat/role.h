#pragma once
#include "config/rewards.h"
#include "config/table.h"
#include "engine/math.h"

namespace TQ {

/// Something that a model wears: "type|path|bone", or its path alone.
struct ModelPart {
    std::string type;
    std::string resPath;
    std::string bindBone;
    bool operator==(const ModelPart&) const = default;
    REFLECT(ModelPart, type, resPath, bindBone)

    static std::optional<ModelPart> ReaderBinary(std::string_view text);
};

} // namespace TQ

namespace Config {

/// How the camera of a portrait frames its model: "x;y|size". What is below -999 is not given.
struct RTCameraInfo {
    float x = -1000;
    float y = -1000;
    float size = -1000;
    REFLECT(RTCameraInfo, x, y, size)

    static std::optional<RTCameraInfo> Init(std::string_view text);
};

/// What an actor looks like. 1 is the male hero, 2 the female one.
struct RoleSkinLO : Table<RoleSkinLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string body;
    std::string icon;
    std::string portrait;
    std::vector<int32_t> skillids;
    int32_t hitAction = 0;
    std::string hpEffect;
    Vector3 offect;
    float scale = 0;
    REFLECT(RoleSkinLO, id, name, body, icon, portrait, skillids, hitAction, hpEffect, offect,
            scale)

    std::optional<RTCameraInfo> rtInfo; // no column fills it

    float Scale() const;
    /// A row for a model that has none in the table, the same one each time.
    static Ptr<const RoleSkinLO> GetOrCreateByModel(std::string_view body);
};

/// The default look and attributes of a hero.
struct RoleConfigLO : Table<RoleConfigLO, TQ::NetProto::Sex> {
    TQ::NetProto::Sex id{};
    int32_t skinId = 0;
    std::vector<std::optional<TQ::ModelPart>> parts;
    std::string racName;
    AttributeMap defaultAttr;
    REFLECT(RoleConfigLO, id, skinId, parts, racName, defaultAttr)
};

/// The player's level that opens a place for a pet, by the name of TQ::NetProto::PetPosition.
struct PetInBattlePositionConfigLO : Table<PetInBattlePositionConfigLO, std::string> {
    std::string id;
    int32_t level = 0;
    REFLECT(PetInBattlePositionConfigLO, id, level)
};

} // namespace Config
