/*
 * Keeps the enabled canvases in one list and takes them through each frame in two engine steps.
 * The layout step fits the roots and then runs the layout; the graphics step rebuilds graphics,
 * prepares the canvases from their roots and finishes them. Drawing uses the batches: a sorted
 * canvas draws its own, and these lead on to nested canvases. The flag reached_ is cleared before
 * each preparing and gates both drawing and graphics().
 */
#include "engine/ui/canvas.h"

#include "engine/draw/screen.h"
#include "engine/engine.h"

static std::vector<Canvas*>& canvases() // the enabled ones
{
    static std::vector<Canvas*> all;
    return all;
}
// Counts the canvases that exist, enabled or not: the first joins the two steps to the engine, the
// last to go removes them.
static int created = 0;
// The tree of canvases

void Canvas::onCreated()
{
    object().addRect();
    if (created++)
        return;
    Engine::current().join(Engine::Phase::Layout, "canvas layout", layoutStep);
    Engine::current().join(Engine::Phase::Graphics, "canvas graphics", graphicsStep);
}

void Canvas::onDestroyed()
{
    if (--created)
        return;
    Engine::current().leave("canvas layout");
    Engine::current().leave("canvas graphics");
}

void Canvas::markOrder(const SceneObject& object, Ref<Canvas>& canvas)
{
    if (!canvas)
        canvas = object.inParents<Canvas>();
    if (canvas)
        canvas->markOrder();
}

static void markAround(SceneObject& object)
{
    if (auto around = object.parent() ? object.parent()->inParents<Canvas>() : nullptr)
        around->markOrder();
}

void Canvas::onEnabled()
{
    canvases().push_back(this);
    markOrder();
    markAround(object());
    fit();
}

void Canvas::onDisabled()
{
    std::erase(canvases(), this);
    // Until a root reaches it again, graphics() stays empty, draw() returns at once and an outer
    // canvas passes over it in addTo().
    reached_ = false;
    markAround(object());
}

Canvas& Canvas::root() const
{
    auto top = const_cast<Canvas*>(this);
    for (auto at = object().parent(); at; at = at->parent())
        if (auto canvas = at->get<Canvas>())
            top = canvas;
    return *top;
}

Ptr<Camera> Canvas::camera() const
{
    auto& top = root();
    if (top.mode_ == Mode::Overlay)
        return nullptr;
    return top.camera_ ? top.camera_.get() : Camera::main();
}

int32_t Canvas::currentOrder() const
{
    auto at = this;
    // Ends at the root at the latest, since that counts as sorted; an unsorted canvas has another
    // above it, so parent() is not null here.
    while (!at->isSorted())
        at = at->object().parent()->inParents<Canvas>();
    return at->sortingOrder;
}

std::vector<Graphic*> Canvas::graphics() const
{
    std::vector<Graphic*> all;
    if (!reached_) // nobody keeps the items up to date
        return all;
    for (auto& item : items_)
        if (item.graphic && item.graphic->isActiveAndEnabled())
            all.push_back(item.graphic);
    return all;
}

// Fitting

void Canvas::layoutStep()
{
    // A copy, because a canvas enabled during the loop is pushed onto the list, which could
    // invalidate its iterators.
    auto present = canvases();
    for (auto canvas : present)
        canvas->fit();
    rebuilding::runLayout();
}

void Canvas::fit()
{
    if (!isRoot())
        return;
    auto seenBy = camera();
    if (mode_ == Mode::World)
        return setScale(1);
    Vector2 pixels = seenBy ? seenBy->pixelRect().size() : screen::size();
    auto scaler = get<CanvasScaler>();
    float scale = scaler && scaler->isEnabled() ? scaler->scaleFor(pixels) : scale_;
    scale = std::max(scale, 1e-3f);
    Vector3 place{pixels / 2};
    float unit = scale; // in the world
    Quaternion turned;
    if (seenBy) {
        float half = seenBy->orthographic
                         ? seenBy->orthographicSize
                         : planeDistance * std::tan(seenBy->fieldOfView * degrees / 2);
        // The visible height at the plane, split among the pixels: with half 5, 1000 pixels and
        // scale 2, a unit is 0.02 in the world, and the canvas's 500 units fill all 10.
        unit = pixels.y > 0 ? 2 * half / pixels.y * scale : 1;
        turned = seenBy->transform().rotation();
        place = seenBy->transform().position() + turned * Vector3(0, 0, planeDistance);
    }
    Vector3 around = object().parent() ? object().parent()->worldScale() : Vector3(1, 1, 1);
    auto divide = [](float a, float b) { return b == 0 ? 1 : a / b; };
    object().setRotation(turned);
    object().setLocalScale(
        {divide(unit, around.x), divide(unit, around.y), divide(unit, around.z)});
    object().rect()->place({0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f},
                           object().rect()->anchoredPosition(), pixels / scale);
    object().setPosition(place);
    setScale(scale);
}

void Canvas::setScale(float scale)
{
    if (std::exchange(scale_, scale) == scale)
        return;
    for (auto graphic : object().allInChildren<Graphic>(true))
        graphic->markAllDirty(); // glyphs are drawn for one size in pixels
}

// The smaller ratio wins. With the reference 750 x 1334, a screen of 1500 x 1334 gives min(2, 1) =
// 1, and fit() makes the canvas 1500 x 1334 units.
float CanvasScaler::scaleFor(Vector2 screen) const
{
    if (referenceResolution.x <= 0 || referenceResolution.y <= 0)
        return 1;
    return std::min(screen.x / referenceResolution.x, screen.y / referenceResolution.y);
}
/// What comes into sight may have changed while nobody saw it: it is rebuilt before it is drawn.
void Canvas::graphicsStep()
{
    rebuilding::runGraphics();
    prepareAll();
    // Preparing can bring more into sight, which then needs rebuilding and preparing once more.
    // Three rounds are the limit; what is left goes back to rebuilding, so that the step ends.
    for (int rounds = 0; rounds < 3 && !appeared().empty(); ++rounds) {
        rebuilding::runGraphics(std::exchange(appeared(), {}));
        prepareAll();
    }
    for (auto element : std::exchange(appeared(), {}))
        rebuilding::add(*element);
    auto present = canvases();
    for (auto canvas : present)
        if (canvas->isRoot())
            canvas->finish();
}

void Canvas::prepareAll()
{
    for (auto canvas : canvases())
        canvas->reached_ = false;
    auto present = canvases();
    for (auto canvas : present) {
        if (!canvas->isRoot())
            continue;
        Around around;
        if (canvas->mode_ != Mode::World)
            around.view = canvas->object().rect()->rect();
        int32_t first = 0;
        if (canvas->prepare(around))
            canvas->number(first);
    }
}
// Drawing

bool Canvas::isSeenBy(const DrawPass& pass) const
{
    if (mode() == Mode::World)
        return pass.camera && pass.camera->sees(object().layer());
    // In overlay mode camera() is null, which matches just the pass without a camera.
    return pass.camera == camera();
}

void Canvas::draw(DrawPass& pass)
{
    // An unsorted canvas is drawn from a batch of the one around it instead, at the order in force
    // there.
    if (!reached_ || !isSorted() || !isSeenBy(pass))
        return;
    DrawCommand order = pass.at(object(), sortingOrder);
    if (mode() != Mode::World)
        order.depth = root().planeDistance; // all lie on one plane, but for rounding
    addTo(pass, order);
}

void Canvas::addTo(DrawPass& pass, const DrawCommand& order)
{
    DrawCommand here = order;
    here.place = object().localToWorld();
    for (auto& batch : batches_) {
        batch.group.draw(pass, here);
        // Passes on the order as it came in, not the local copy: the nested canvas puts in its own
        // place.
        if (batch.nested && batch.nested->reached_)
            batch.nested->addTo(pass, order);
    }
}
// Groups and masks

void CanvasGroup::setAlpha(float alpha)
{
    // Only the look changes, not the tree, so the content mark is enough. canvas_ is empty until
    // mark() has found one.
    if (std::exchange(alpha_, alpha) != alpha && canvas_)
        canvas_->markContent();
}

void ClipMask::mark()
{
    if (auto canvas = object().inParents<Canvas>())
        canvas->markOrder();
}

DESCRIBE(Canvas);
DESCRIBE(Ref<Canvas>);
DESCRIBE(CanvasGroup);
