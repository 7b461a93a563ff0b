#pragma once
#include "engine/math.h"
#include "ui/widgets/size_scale.h"
#include "ui/widgets/ui_tweener.h"

class CanvasGroup;
class Graphic;
class Light;
class Renderer;
class SpriteRenderer;

namespace UI {

/// How a factor that may leave 0 to 1 blends two values.
template <class T>
T blend(const T& from, const T& to, float factor)
{
    return from * (1 - factor) + to * factor;
}
inline int32_t blend(int32_t from, int32_t to, float factor)
{
    return int32_t(roundEven(blend(float(from), float(to), factor)));
}

/// A tween from one value to another; its class says which value of the object that is.
template <class Self, class T>
class TweenOf : public UITweener {
public:
    /// From the present value. Without a duration it is there at once.
    static Self& Begin(SceneObject& go, float duration, T target)
    {
        Self& tween = UITweener::Begin<Self>(go, duration);
        tween.from = tween.value();
        tween.to = target;
        if (duration <= 0) {
            tween.Sample(1, true);
            tween.setEnabled(false);
        }
        return tween;
    }

    virtual T value() = 0;
    virtual void setValue(T value) = 0;

    void SetStartToCurrentValue() override { from = value(); }
    void SetEndToCurrentValue() override { to = value(); }
    void SetCurrentValueToStart() { setValue(from); }
    void SetCurrentValueToEnd() { setValue(to); }

    T from{}, to{};

protected:
    void OnUpdate(float factor, bool) override { setValue(blend(from, to, factor)); }

    REFLECT_DERIVED(TweenOf, UITweener, from, to, value, setValue, SetCurrentValueToStart,
                    SetCurrentValueToEnd, Begin)
};

/// The same for values that never go beyond the two.
template <class Self, class T>
class HeldTweenOf : public TweenOf<Self, T> {
    using Base = TweenOf<Self, T>;

protected:
    void OnUpdate(float factor, bool isFinished) override
    {
        Base::OnUpdate(std::clamp(factor, 0.0f, 1.0f), isFinished);
    }

    REFLECT_DERIVED(HeldTweenOf, Base)
};

/// Of its group of graphics, or of its own graphic.
class TweenAlpha : public HeldTweenOf<TweenAlpha, float> {
public:
    TweenAlpha() { from = to = 1; }
    float value() override;
    void setValue(float alpha) override;

private:
    void find();
    bool found_ = false;
    Ref<CanvasGroup> group_;
    Ref<Graphic> graphic_;

    REFLECT_DERIVED(TweenAlpha, HeldTweenOf)
};

/// Of its graphic, renderer or light.
class TweenColor : public HeldTweenOf<TweenColor, Color> {
public:
    Color value() override;
    void setValue(Color color) override;

private:
    void find();
    bool found_ = false;
    Ref<Graphic> graphic_;
    Ref<SpriteRenderer> sprite_;
    Ref<Renderer> renderer_;
    Ref<Light> light_;

    REFLECT_DERIVED(TweenColor, HeldTweenOf)
};

/// How much of its image is filled.
class TweenFill : public HeldTweenOf<TweenFill, float> {
public:
    TweenFill() { from = to = 1; }
    float value() override;
    void setValue(float amount) override;

    REFLECT_DERIVED(TweenFill, HeldTweenOf)
};

class TweenAnchoredPosition : public TweenOf<TweenAnchoredPosition, Vector3> {
public:
    Vector3 value() override;
    void setValue(Vector3 position) override;
    REFLECT_DERIVED(TweenAnchoredPosition, TweenOf)
};

class TweenPosition : public TweenOf<TweenPosition, Vector3> {
public:
    Vector3 value() override;
    void setValue(Vector3 position) override;
    REFLECT_DERIVED(TweenPosition, TweenOf)
};

class TweenWorldPosition : public TweenOf<TweenWorldPosition, Vector3> {
public:
    Vector3 value() override;
    void setValue(Vector3 position) override;
    REFLECT_DERIVED(TweenWorldPosition, TweenOf)
};

class TweenRotation : public TweenOf<TweenRotation, Vector3> {
public:
    bool quaternionLerp = false; // turns the shortest way

    Vector3 value() override;
    void setValue(Vector3 angles) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

    REFLECT_DERIVED(TweenRotation, TweenOf, quaternionLerp)
};

class TweenScale : public TweenOf<TweenScale, Vector3> {
public:
    TweenScale() { from = to = {1, 1, 1}; }
    Vector3 value() override;
    void setValue(Vector3 scale) override;
    REFLECT_DERIVED(TweenScale, TweenOf)
};

class TweenWidth : public TweenOf<TweenWidth, int32_t> {
public:
    TweenWidth() { from = to = 100; }
    int32_t value() override;
    void setValue(int32_t width) override;
    REFLECT_DERIVED(TweenWidth, TweenOf)
};

class TweenHeight : public TweenOf<TweenHeight, int32_t> {
public:
    TweenHeight() { from = to = 100; }
    int32_t value() override;
    void setValue(int32_t height) override;
    REFLECT_DERIVED(TweenHeight, TweenOf)
};

class TweenVolume : public TweenOf<TweenVolume, float> {
public:
    TweenVolume() { from = to = 1; }
    float value() override;
    void setValue(float volume) override;

    REFLECT_DERIVED(TweenVolume, TweenOf)
};

/// Of the SizeScale beside it.
class TweenSizeScale : public TweenOf<TweenSizeScale, float> {
public:
    TweenSizeScale() { from = to = 1; }
    float value() override;
    void setValue(float scale) override;

    REFLECT_DERIVED(TweenSizeScale, TweenOf)
};

} // namespace UI
