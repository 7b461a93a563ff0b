#pragma once
#include "engine/reflection/need.h"

#include <string>

namespace Config {
struct CostSO;
}
namespace TQ::UI {

/// The hero, as the joystick steers it.
class ISteered {
public:
    virtual bool isCanMove() const = 0; // its state lets it move now
    virtual bool isDeath() const = 0;
    virtual bool isStanding() const = 0; // and does what it does there by itself
    /// Where it faces: degrees, 0 is up on the screen, 90 right. Setting it ends a turn.
    virtual float angle() const = 0;
    virtual void setAngle(float facing) = 0;
    /// Turns it as the stick points, which counts from the right.
    virtual void SetAngle(float stick) = 0;
    virtual void BeginMove() = 0;
    virtual void EndMove() = 0;

protected:
    ~ISteered() = default;
};

} // namespace TQ::UI

/// What the interface asks of the floors above.
namespace needs {

/// Null outside of battles.
inline Need<Ptr<TQ::UI::ISteered>()> localPlayer{[] { return nullptr; }};

/// What a cost is called, and the sprite that stands for it; empty where nobody knows.
struct CostLook {
    std::string icon, name;
};
inline Need<CostLook(const Config::CostSO& cost)> costLook{[](auto&) { return CostLook(); }};

} // namespace needs
