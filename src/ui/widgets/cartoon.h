#pragma once
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"

namespace TQ::UI {

/// Pictures that follow each other, as a template lists them.
class Cartoon : public Component {
public:
    std::vector<Ref<Sprite>> sprites;
    float FPS = 10;

    Ptr<Sprite> operator[](int32_t index) const { return sprites[size_t(index)].get(); }
    int32_t Count() const { return int32_t(sprites.size()); }
    float fps() const { return FPS; }

    REFLECT_DERIVED(Cartoon, Component, sprites, FPS, Count, fps)
};

} // namespace TQ::UI
