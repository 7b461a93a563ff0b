/*
 * Checks what reaches the window: sprites, clips and masks, cameras that draw into textures, image
 * effects, and how window events act on drawing and input. Most tests put squares on a Stage and
 * read pixels back; the event tests push SDL events and run a frame of the engine, which takes
 * them in. Content without a camera goes through Overlay, whose rectangles are in window pixels.
 * Objects made later are drawn over earlier ones, which many of the expected colours rely on.
 */
#include "engine/draw/stage.h"

#include "engine/draw/draw_device.h"
#include "engine/draw/draw_group.h"
#include "engine/draw/drawing.h"
#include "engine/draw/gl_objects.h"
#include "engine/engine.h"
#include "engine/platform/input.h"
#include "log_guard.h"

#include <SDL.h>

TEST(DrawWindow, ShowsSpritesWhereTheyStand)
{
    Stage stage;
    stage.square(red, {1, 2}, 1);
    stage.square(green, {-2, 0}, 1).setColor({0, 1, 0, 0.5f});
    EXPECT_EQ(stage.at(1, 2), Color32(255, 0, 0));
    // The square reaches from 0.5 to 1.5, which is pixels 45 to 54. This reads 54, the last one
    // inside; 1.6 reads 56.
    EXPECT_EQ(stage.at(1.45f, 2.45f), Color32(255, 0, 0));
    EXPECT_EQ(stage.at(1.6f, 2), Color32(0, 0, 128));
    EXPECT_EQ(stage.at(-1, 2), Color32(0, 0, 128));
    // Half of the green lies over half of the background: 255 / 2 = 128 and 128 / 2 = 64.
    EXPECT_NEAR(stage.at(-2, 0).g, 128, 1);
    EXPECT_NEAR(stage.at(-2, 0).b, 64, 1);
}

TEST(DrawWindow, PicturesStandUpright)
{
    Stage stage;
    Pixels pixels(2, 2);
    pixels.set(0, 0, red);
    pixels.set(1, 1, green);
    Texture texture(pixels);
    texture.filter = TextureFilter::Point;
    Sprite sprite(texture);
    // A picture two pixels wide becomes 4 units wide at this scale, so each pixel covers 2 x 2
    // units and the readings at 1 and -1 hit their middles.
    auto& shown = stage.square({}, {0, 0}, 2);
    shown.setSprite(&sprite);
    // Row 0 of the pixels is the bottom one. The two pixels that were not set let the background
    // through.
    EXPECT_EQ(stage.at(-1, -1), Color32(255, 0, 0));
    EXPECT_EQ(stage.at(1, 1), Color32(0, 255, 0));
    EXPECT_EQ(stage.at(1, -1), Color32(0, 0, 128));
    shown.setFlip(true, false);
    EXPECT_EQ(stage.at(1, -1), Color32(255, 0, 0));

    uint8_t blue[] = {0, 0, 255, 255};
    // The changed pixel is the upper left one, but the sprite is still flipped and shows it on the
    // right.
    texture.setPart(0, 1, 1, 1, blue);
    EXPECT_EQ(stage.at(1, 1), Color32(0, 0, 255)) << "a changed part must reach the screen";
}

TEST(DrawWindow, GoneAssetsAreSimplyNotDrawn)
{
    Stage stage;
    auto texture = std::make_unique<Texture>(Pixels(1, 1, green));
    auto material = std::make_unique<Material>(Shader::find("Sprite"));
    Sprite sprite(*texture);
    stage.square(red, {0, 0}, 1);
    stage.square({}, {0, 0}, 1).setSprite(&sprite);
    stage.square(green, {0, 0}, 1).setSharedMaterials({material.get()});
    EXPECT_EQ(stage.at(0, 0), Color32(0, 255, 0));
    texture.reset();
    material.reset();
    // Both upper squares must be left out for the red one to appear: one has lost the texture of
    // its sprite, the other its material.
    EXPECT_EQ(stage.at(0, 0), Color32(255, 0, 0));
}

namespace {

/// Canvas content in pixels, over everything.
struct Overlay : Drawable {
    DrawGroup group;
    MeshBuilder quad;

    void add(const Rect& rect, Color color, DrawGroup::Item item = {})
    {
        // One builder serves all items, so the group has to take over the vertices in `add`,
        // before the next call clears them.
        quad.clear();
        quad.addQuad(rect, color, {});
        item.mesh = &quad;
        item.material = &Material::ui();
        group.add(item);
    }
    void draw(DrawPass& pass) override
    {
        // Passes of cameras are skipped, otherwise the pixel rectangles would be drawn in their
        // views as well.
        if (!pass.camera)
            group.draw(pass, {});
    }
};

} // namespace

TEST(DrawWindow, ClipsAndMasks)
{
    Stage stage;
    Overlay overlay;
    const Rect all{0, 0, 80, 80};
    overlay.add(all, red, {.clip = Rect{0, 0, 10, 80}});
    // The first number is the count of masks that already hold at a place. A push there raises it
    // by one and a pop with the same number lowers it again, so pushes and pops must nest.
    Stencil push{0, Stencil::Use::Push, false}, pop{0, Stencil::Use::Pop};
    overlay.add({20, 20, 40, 40}, {}, {.stencil = push});
    overlay.add({40, 0, 40, 80}, {}, {.stencil = {1, Stencil::Use::Push, false}});
    // Level 2 exists only where both masks overlap, at x and y from 40 to 60. At (70, 50) the
    // second push found level 0 instead of 1 and changed nothing.
    overlay.add(all, green, {.stencil = {2}});
    // This takes the overlap back from 2 to 1, so that the red item at level 1 fills the outer
    // mask without a gap.
    overlay.add({40, 0, 40, 80}, {}, {.stencil = {1, Stencil::Use::Pop}});
    overlay.add({20, 20, 40, 10}, red, {.stencil = {1}});
    overlay.add({20, 20, 40, 40}, {}, {.stencil = pop});
    overlay.add({0, 70, 80, 10}, green);
    struct {
        int x, y;
        Color32 color;
        const char* what;
    } cases[] = {{5, 5, red, "inside of the clip"},
                 {12, 5, {0, 0, 128}, "outside of it"},
                 {50, 50, green, "inside of both masks"},
                 {30, 50, {0, 0, 128}, "inside of one of them"},
                 {70, 50, {0, 0, 128}, "inside of the other alone"},
                 {30, 25, red, "behind the inner mask's end"},
                 {70, 25, {0, 0, 128}, "the outer one still holds"},
                 {70, 75, green, "behind both"}};
    Pixels picture = stage.window.picture();
    for (auto& [x, y, color, what] : cases)
        EXPECT_EQ(picture.at(x, y), color) << what;
}

TEST(DrawWindow, NothingIsDrawnWhileItIsMinimised)
{
    struct Counter : Drawable {
        int passes = 0;
        void draw(DrawPass&) override { ++passes; }
    };
    Stage stage;
    Counter counter;
    // The counter is cleared after the event is queued and before the frame that handles it, so it
    // counts the passes of this frame alone. SDL_WINDOWEVENT_NONE stands for a frame in which
    // nothing changes, which shows that the minimised state lasts until the window is restored.
    auto isDrawnAfter = [&](uint8_t change) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = change;
        SDL_PushEvent(&event);
        counter.passes = 0;
        Engine::current().frame(0.03);
        return counter.passes > 0;
    };
    EXPECT_TRUE(isDrawnAfter(SDL_WINDOWEVENT_NONE));
    EXPECT_FALSE(isDrawnAfter(SDL_WINDOWEVENT_MINIMIZED));
    EXPECT_FALSE(isDrawnAfter(SDL_WINDOWEVENT_NONE));
    EXPECT_TRUE(isDrawnAfter(SDL_WINDOWEVENT_RESTORED));
}

TEST(DrawWindow, LetsGoOfTheMouseAsItLosesTheFocus)
{
    Stage stage;
    auto happens = [](SDL_Event event) { SDL_PushEvent(&event); };
    auto mouse = [](uint32_t type, uint8_t state) {
        SDL_Event event{.type = type};
        // SDL_Event is a union, so writing `button` replaces the type set above and has to name it
        // again.
        event.button = {.type = type, .button = SDL_BUTTON_LEFT, .state = state, .x = 40, .y = 40};
        return event;
    };
    SDL_Event focus{.type = SDL_WINDOWEVENT};
    focus.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    happens(mouse(SDL_MOUSEBUTTONDOWN, SDL_PRESSED));
    Engine::current().frame(0.03);
    EXPECT_TRUE(input::isMouseHeld(0));
    // Focus loss and motion arrive in the same frame. The motion after it must not bring the
    // pointer back into the window, as the negative position shows.
    happens(focus);
    happens({.type = SDL_MOUSEMOTION}); // it moves on all the same
    Engine::current().frame(0.03);
    EXPECT_FALSE(input::isMouseHeld(0));
    EXPECT_LT(input::mousePosition().x, 0) << "it clicks on what lies under it";
    // No release was ever sent, yet a new press counts as held and gives the pointer its place
    // again.
    happens(mouse(SDL_MOUSEBUTTONDOWN, SDL_PRESSED));
    Engine::current().frame(0.03);
    EXPECT_TRUE(input::isMouseHeld(0));
    EXPECT_EQ(input::mousePosition().x, 40);
}

TEST(DrawWindow, MasksHaveTheShapeOfTheirPicture)
{
    Stage stage;
    Pixels half(2, 1, {255, 255, 255});
    // The left pixel is fully transparent, the right one opaque. A mask that took the whole
    // rectangle would let green through at (-2, 0) too.
    half.set(0, 0, {255, 255, 255, 0});
    Texture texture(half);
    texture.filter = TextureFilter::Point;
    Overlay overlay;
    overlay.quad.addQuad({0, 0, 80, 80}, {}, {0, 0, 1, 1});
    for (auto use : {Stencil::Use::Push, Stencil::Use::Test}) {
        // The push expects level 0, and the item tested afterwards needs the level 1 that it
        // leaves behind.
        Stencil stencil{uint8_t(use == Stencil::Use::Test), use, false};
        overlay.group.add({.mesh = &overlay.quad,
                           .material = &Material::ui(),
                           .texture = use == Stencil::Use::Push ? &texture : nullptr,
                           .color = green,
                           .stencil = stencil});
    }
    EXPECT_EQ(stage.at(2, 0), Color32(0, 255, 0));
    EXPECT_EQ(stage.at(-2, 0), Color32(0, 0, 128));
}

TEST(DrawWindow, CamerasDrawIntoTextures)
{
    Stage stage;
    for (int32_t samples : {1, 4}) {
        gl::mostSamples = samples; // whatever draws here
        RenderTexture texture(16, 16, 24, samples);
        auto& eye = SceneObject::create("second eye");
        // At x = 100 the second scene lies far outside of the stage camera's view from -4 to 4.
        eye.setPosition({100, 0, -5});
        auto& camera = eye.add<Camera>();
        camera.target = &texture;
        camera.orthographicSize = 1;
        camera.clearColor = red;
        // The second camera sees 2 x 2 units, from 99 to 101 across, so this square fills just the
        // upper right quarter of the texture.
        auto& inside = stage.square(green, {100.5f, 0.5f}, 1);
        Sprite sprite(texture);
        auto& shown = stage.square({}, {0, 0}, 1);
        shown.setSprite(&sprite);
        shown.object().setLocalScale({25, 25, 1}); // 4 units
        EXPECT_EQ(stage.at(1, 1), Color32(0, 255, 0));
        EXPECT_EQ(stage.at(-1, 1), Color32(255, 0, 0));
        EXPECT_EQ(stage.at(-1, -1), Color32(255, 0, 0));
        // The camera and the sprite's object refer to the texture and the sprite of this turn, so
        // they have to go before those do.
        for (auto object : {&eye, &inside.object(), &shown.object()})
            object->destroyNow();
    }
}

TEST(DrawWindow, TexturesHaveSmoothEdgesUnlessTheProcessorDraws)
{
    Stage stage;
    std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    RenderTexture texture(16, 16, 24, 4);
    stage.camera.target = &texture;
    // The texture has 2 pixels for a unit. The left edge lies at -1.75, which is (4 - 1.75) * 2 =
    // 4.5, so pixel 4 is covered by half.
    stage.square({1, 1, 1}, {0.25f, 0}, 4); // half of a pixel further
    drawing::frame();
    int32_t edge = DrawDevice::current().read(&texture).at(4, 8).r;
    // With several samples the half covered pixel gets a value in between; with one it is 0 or
    // 255, both of which leave no rest here. llvmpipe is Mesa's renderer on the processor.
    EXPECT_EQ(edge % 255 == 0, renderer.starts_with("llvmpipe")) << renderer << ": " << edge;
}

TEST(DrawWindow, TransparentTexturesShowWhatIsBehindThem)
{
    Stage stage;
    gl::mostSamples = 4;
    RenderTexture texture(16, 16, 24, 4);
    auto& eye = SceneObject::create("second eye");
    eye.setPosition({100, 0, -5});
    auto& camera = eye.add<Camera>();
    camera.target = &texture;
    camera.orthographicSize = 1;
    camera.clearColor = {0, 0, 0, 0};
    stage.square({1, 1, 1, 0.5f}, {100, 0}, 1);
    stage.square(red, {0, 0}, 4);
    Sprite sprite(texture);
    auto& shown = stage.square({}, {0, 0}, 1);
    shown.setSprite(&sprite);
    shown.object().setLocalScale({25, 25, 1});
    // Half white over red gives red 255 and green 128. If the white were weakened by its alpha a
    // second time, red would be only 0.25 + 0.5 = 0.75, or 191.
    EXPECT_NEAR(stage.at(0, 0).r, 255, 1);
    EXPECT_NEAR(stage.at(0, 0).g, 128, 2);
    // The inner square fills the middle half of the shown 4 units, so 1.8 hits the cleared border
    // of the texture, which must not cover the red.
    EXPECT_EQ(stage.at(1.8f, 0), Color32(255, 0, 0));
}

namespace {

// An image effect that inverts colours. The material points to the shader beside it, so the shader
// is declared first and outlives it.
struct Negative : Component, ImageEffect {
    Shader shader;
    Material material;

    Negative()
    {
        // The passes are copied, so the edit below leaves the shared "Copy" shader as it is.
        shader.passes = Shader::find("Copy")->passes;
        auto& text = shader.passes[0].fragment;
        // The last brace closes the fragment code's final function, so the added line runs after
        // the result has been written.
        text.insert(text.rfind('}'), "result.rgb = 1.0 - result.rgb;");
        material.setShader(&shader);
    }
    void onCameraDrawn(RenderTexture& source, RenderTexture& output) override
    {
        DrawDevice::current().blit(source, &output, &material);
    }
    REFLECT_DERIVED(Negative, Component)
};

} // namespace

TEST(DrawWindow, EffectsChangeWhatLiesBelowTheirCameraAlone)
{
    Stage stage;
    auto& upper = SceneObject::create("upper").add<Camera>();
    // The greater depth draws this camera second, and without clearing it keeps the picture that
    // the effect has already changed. Layer 5 is its alone, as the stage camera is limited to
    // layer 0.
    upper.depth = 1;
    upper.clears = false;
    upper.cullingMask = 1 << 5;
    upper.orthographicSize = 4;
    upper.object().setPosition({0, 0, -10});
    stage.camera.cullingMask = 1;
    stage.square(red, {-1, 0}, 1);
    stage.square(red, {1, 0}, 1).object().setLayer(5);
    auto& effect = stage.eye.add<Negative>();
    EXPECT_EQ(stage.at(-1, 0), Color32(0, 255, 255));
    EXPECT_EQ(stage.at(1, 0), Color32(255, 0, 0));
    // The background is inverted along with the square: 255 - 128 = 127.
    EXPECT_EQ(stage.at(0, 3), Color32(255, 255, 127));
    effect.setEnabled(false);
    EXPECT_EQ(stage.at(-1, 0), Color32(255, 0, 0));
}

TEST(DrawWindow, BrokenShadersAreReportedAndDrawNothing)
{
    Stage stage;
    Shader shader;
    shader.setName("Odd");
    shader.passes.push_back({.vertex = "void main() {}", .fragment = "no shader at all"});
    Material material(&shader);
    stage.square(green, {0, 0}, 1);
    stage.square(red, {0, 0}, 1).setSharedMaterials({&material});
    // The message is announced before the picture is taken, since drawing brings it about.
    expectError("the shader \"Odd\" can't be used");
    EXPECT_EQ(stage.at(0, 0), Color32(0, 255, 0));
    EXPECT_FALSE(shader.isSupported());
}
