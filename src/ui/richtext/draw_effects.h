#pragma once
#include "engine/math.h"
#include "ui/richtext/tweener.h"

namespace QEL {

class DrawObject;

/// What changes a drawn part of a text in every frame, but not its mesh.
class IEffect {
public:
    virtual ~IEffect() = default;
    virtual void UpdateEffect(DrawObject& draw, float deltaTime) = 0;
    virtual void Release() = 0;
};

/// Blinks: fades out and in again by small steps of real time, and rests while it is seen.
class AlphaEffect final : public IEffect {
public:
    void UpdateEffect(DrawObject& draw, float deltaTime) override;
    void Release() override { *this = {}; }

private:
    float last_update_time = -1; // seconds; -1: not started
    bool isFoward = false;       // fades in
    float space_timer = 0.05f;   // seconds to the next step
    float alpha = 1;
};

/// Moves to and fro between two places, a second each way.
class OffsetEffect final : public IEffect {
public:
    OffsetEffect();
    OffsetEffect(const OffsetEffect&) = delete;

    void UpdateEffect(DrawObject& draw, float deltaTime) override;
    void Release() override;

    float xMin = -5, yMin = -5, xMax = 5, yMax = 5; // the two ends
    Vector2 offset;

private:
    void UpdateOffset(float value, bool isFinished);

    Tweener tweener;
    DrawObject* current = nullptr; // while it is updated
};

} // namespace QEL
