#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/draw_group.h"
#include "engine/ui/graphic.h"

class CanvasGroup;
class ClipMask;

/// Shows the graphics below it. The outermost one, the root, is fitted to the screen and decides
/// about mode, camera and scale; one inside of it brings its own sorting order if it overrides.
///
/// Meshes are kept from frame to frame. What changes marks its canvas, and that alone is put
/// together anew.
class Canvas : public Component, public Drawable {
public:
    enum class Mode : int32_t {
        Overlay, // over everything, without a camera
        Camera,  // in front of its camera
        World    // where its object stands
    };

    // Of the root, wherever they are read:
    Mode mode() const { return root().mode_; }
    void setMode(Mode mode) { mode_ = mode; }
    /// None in overlay mode. In camera mode the main camera where none is set.
    Ptr<Camera> camera() const;
    void setCamera(Camera* camera) { camera_ = camera; }
    /// Pixels for each unit.
    float scaleFactor() const { return root().scale_; }

    Canvas& root() const;
    bool isRoot() const { return &root() == this; }
    /// Has a place of its own in the drawing order.
    bool isSorted() const { return overrideSorting || isRoot(); }
    bool overrideSorting = false;
    int32_t sortingOrder = 0;
    /// The order in force: that of the nearest sorted canvas.
    int32_t currentOrder() const;
    float planeDistance = 100; // from the camera

    /// All that are drawn on it, hidden ones left out, in drawing order.
    std::vector<Graphic*> graphics() const;

    void markOrder() { orderDirty_ = true; } // something came or went
    /// The same for the canvas that draws the object; it is looked for once.
    static void markOrder(const SceneObject& object, Ref<Canvas>& canvas);
    void markContent() { contentDirty_ = true; } // something looks different

    /// Sizes the root and places it in front of its camera; each frame, and when it is enabled.
    void fit();

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onDestroyed() override;
    void onRectChanged() override { markContent(); }
    void onParentChanged() override { markOrder(); }
    void onFieldChanged(std::string_view) override { markOrder(); }
    void draw(DrawPass& pass) override;

private:
    /// What ancestors decide.
    struct Around {
        float alpha = 1;
        std::optional<Rect> clip; // in the space of this canvas, as the view
        std::optional<Rect> view;
        uint8_t stencils = 0;
    };
    struct Fade {
        CanvasGroup* group;
        int outer; // the fade around it, -1: none
        float alpha;
    };
    struct Clip {
        ClipMask* mask;
        int outer; // the clip around it, -1: none
        Rect rect;
    };
    /// What groups and masks make of what is below them.
    struct Look {
        int fade = -1, clip = -1; // the innermost ones, -1: none
        Stencil stencil;
    };
    struct Item { // a renderer or a canvas
        Look look;
        SceneObject* object = nullptr;
        CanvasRenderer* renderer = nullptr;
        Graphic* graphic = nullptr;
        Canvas* nested = nullptr;
        bool inlined = false; // the nested one, when it was built in
        uint32_t version = 0;
        Matrix4 place;
    };
    struct Batch { // some neighbours, then a canvas without an order of its own
        DrawGroup group;
        Canvas* nested = nullptr;
    };

    static void layoutStep();
    static void graphicsStep();
    void setScale(float scale);
    static void prepareAll();
    bool prepare(const Around& around);
    void finish();
    void collect(SceneObject& object, Look look);
    bool refreshPlaces();
    void refreshFades();
    void refreshClips();
    float alphaOf(const Item& item) const;
    std::optional<Rect> clipOf(const Item& item) const;
    bool isInSight(const Item& item) const;
    bool refreshCulling();
    static std::vector<CanvasElement*>& appeared(); // since they were last rebuilt
    void build();
    void addToGroup(DrawGroup& group, const Item& item) const;
    void findPixels();
    void snap(Matrix4& place) const;
    Around aroundNested(const Item& item) const;
    void number(int32_t& next);
    bool isSeenBy(const DrawPass& pass) const;
    void addTo(DrawPass& pass, const DrawCommand& order);

    Mode mode_ = Mode::Overlay;
    Ref<Camera> camera_;
    float scale_ = 1;
    bool orderDirty_ = true, contentDirty_ = true;
    bool reached_ = false; // from its root, in this frame
    uint32_t treeVersion_ = 0;
    Around around_;
    float pixelScale_ = 0; // pixels for each unit; 0 where it is turned or scaled
    Vector2 pixelOrigin_;  // of the canvas on the screen
    std::vector<Item> items_;
    std::vector<Fade> fades_;
    std::vector<Clip> clips_;
    std::vector<Batch> batches_;

public:
    REFLECT_DERIVED(Canvas, Component, mode_, camera_, overrideSorting, sortingOrder, planeDistance)
};

/// Scales a root canvas so that the reference size is always visible as a whole; the canvas grows
/// along the other side.
class CanvasScaler : public Component {
public:
    Vector2 referenceResolution{750, 1334};

    virtual float scaleFor(Vector2 screen) const;

    REFLECT_DERIVED(CanvasScaler, Component, referenceResolution)
};

/// Makes everything below it more transparent.
class CanvasGroup : public Component {
public:
    float alpha() const { return alpha_; }
    void setAlpha(float alpha);

    void onEnabled() override { mark(); }
    void onDisabled() override { mark(); }
    void onFieldChanged(std::string_view) override { mark(); }

private:
    friend class Canvas;
    void mark() { Canvas::markOrder(object(), canvas_); }
    float alpha_ = 1;
    Ref<Canvas> canvas_; // that draws what is below it

public:
    REFLECT_DERIVED(CanvasGroup, Component, alpha_)
};

/// A component that hides what lies outside of its rectangle, and keeps touches from it.
class ClipMask : public Component {
public:
    void onCreated() override { object().addRect(); }
    void onEnabled() override { mark(); }
    void onDisabled() override { mark(); }
    void onRectChanged() override { mark(); }
    void onFieldChanged(std::string_view) override { mark(); }

protected:
    void mark();

    REFLECT_DERIVED(ClipMask, Component)
};

/// Clips to the rectangle.
class RectMask : public ClipMask {
    REFLECT_DERIVED(RectMask, ClipMask)
};

/// Clips to the shape of the graphic beside it.
class StencilMask : public ClipMask {
public:
    bool showGraphic = true;

    REFLECT_DERIVED(StencilMask, ClipMask, showGraphic)
};

DESCRIBED_ONCE(Canvas);
DESCRIBED_ONCE(Ref<Canvas>);
DESCRIBED_ONCE(CanvasGroup);
