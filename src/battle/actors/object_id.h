#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <functional>
#include <string>

namespace TQ {

class ObjectBase;
/// How the rest of a battle calls an actor.
using IObject = ObjectBase;

enum class ObjectType : int32_t { Null, Player, Monster, Pet, Armor, Treasure, Friendly };

/// Where an actor stands in its life.
enum class InitState : int32_t { Null, Initing, Inited, Destroy };

/// What an actor does.
enum class StateType : int32_t {
    Idle,
    Move,
    Skill,
    Death,
    Patrol,
    Chase,
    Repel,
    Follow,
    Frozen,
    FindPath,
    Prison
};

/// The identity of an actor within a battle.
struct ObjID {
    ObjectType type{};
    int64_t unitId = 0;

    ObjectType Type() const { return type; }
    int64_t id() const { return unitId; }
    static const ObjID Null; // nobody's

    bool operator==(const ObjID&) const = default;
    friend std::string toText(const ObjID& id); // "Monster.12"
    REFLECT(ObjID, type, unitId, Type, id, Null)
};
inline const ObjID ObjID::Null;

} // namespace TQ

template <>
struct std::hash<TQ::ObjID> {
    size_t operator()(const TQ::ObjID& id) const
    {
        return std::hash<int64_t>()(id.unitId * 8 + int64_t(id.type));
    }
};
