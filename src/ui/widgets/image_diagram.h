#pragma once
#include "engine/ui/graphic.h"

namespace TQ::UI {

/// A filled regular polygon, one corner up. It keeps the size that its rectangle had at the start.
class ImageDiagram : public Graphic {
public:
    int32_t vertexCount = 30;

    void Init();

    void onStart() override { Init(); }
    void buildMesh(MeshBuilder& mesh) override;

private:
    std::vector<Vector3> cornerPos;

    REFLECT_DERIVED(ImageDiagram, Graphic, vertexCount, Init)
};

} // namespace TQ::UI
