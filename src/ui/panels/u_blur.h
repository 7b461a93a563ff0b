#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/material.h"

namespace TQ::UI {

/// Blurs the picture of the camera beside it.
class uBlur : public Component, public ImageEffect {
public:
    Ref<Shader> blurShader;
    float blurSpread = 0.6f; // how fast the passes widen
    float iterations = 3;    // ten passes each; 0 keeps the last picture

    void onCameraDrawn(RenderTexture& source, RenderTexture& output) override;

    void onCreated() override;
    void onStart() override;
    void onDisabled() override { kept_ = nullptr; }

private:
    Material& material() const;
    void blur(RenderTexture& source);

    std::unique_ptr<RenderTexture> kept_;

public:
    REFLECT_DERIVED(uBlur, Component, blurShader, blurSpread, iterations)
};

} // namespace TQ::UI
