#pragma once
#include "engine/scene/object.h"

namespace TQ::UI {

/// Moves elements a little as the player tilts the device, which gives a screen depth.
class Acceleration : public Component {
public:
    struct Element {
        Ref<SceneObject> trans;
        float Speed = 1;
        Vector3 startPosition;  // at rest
        Vector2 offsetPosition; // from there, where it is going

        void Init();
        void Update(float delta);
        REFLECT(Element, trans, Speed, offsetPosition, startPosition)
    };

    std::vector<Element> elements;
    Vector2 Shaft; // how far a full tilt moves them
    float Speed = 1;

    void UpdateByPosition();
    void onStart() override;
    void onUpdate() override;

private:
    float last_update_time = -1; // real time

public:
    REFLECT_DERIVED(Acceleration, Component, elements, Shaft, Speed)
};

} // namespace TQ::UI
