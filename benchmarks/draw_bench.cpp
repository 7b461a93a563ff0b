/*
 * Measures drawing 5,000 small pictures of one atlas: as an unchanged group in the engine's frame,
 * as copies by SDL's renderer, and as sprites in a scene. part and spot give all three the same
 * places on the atlas and the screen. The first two wait for the driver after each picture and are
 * compared with each other, while the sprites are held to a fixed limit.
 */
#include "engine/draw/camera.h"
#include "engine/draw/draw_group.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/window.h"
#include "engine/engine.h"
#include "engine/scene/object.h"

#include "versus.h"

#include <SDL.h>

namespace Bench {

// 5,000 pictures in 50 columns make 100 rows. At 10 pixels a column and 9 a row they cover 500 by
// 901 pixels, which fits the window of 540 by 960 that renderCopies opens.
static constexpr int32_t pictures = 5000, columns = 50, side = 10, atlasSide = 512;

static Pixels atlasPixels()
{
    // One half of the atlas comes from a colour with an alpha of 128, the other from one given
    // without alpha.
    Pixels pixels(atlasSide, atlasSide, {200, 100, 50});
    pixels.paste(Pixels(atlasSide, atlasSide / 2, {50, 100, 200, 128}), 0, 0);
    return pixels;
}

/// Where picture i stands on the atlas.
static Rect part(int32_t i)
{
    // The atlas holds 16 by 16 cells of 32 pixels, so picture 256 shows the cell of picture 0
    // again. Picture 20 stands at 128, 32.
    return {float(i % 16 * 32), float(i / 16 % 16 * 32), 32, 32};
}

/// Where it stands on the screen, in pixels.
static Rect spot(int32_t i)
{
    // Whole division picks the row before the result becomes a float: picture 120 stands at 200,
    // 18. Rows are 9 pixels apart but 10 high, so neighbours overlap by one.
    return {float(i % columns * side), float(i / columns * (side - 1)), side, side};
}

/// Both sides hand their pictures to the driver's threads; what counts is when they are done.
static void finishPicture()
{
    // The function is looked up by name at run time. A GL context must be current, so a window has
    // to exist before this is called.
    auto finish = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"));
    finish();
}

/// The driver compiles its shaders for the first picture.
template <class F>
static void afterTheFirst(benchmark::State& state, F draw)
{
    draw();
    for (auto _ : state)
        draw();
}

static void renderCopies(benchmark::State& state)
{
    // The last argument, 0, leaves a driver already named in the environment in place.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // SDL reads these hints when it creates the renderer, so they must be set before that.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1"); // naming a driver switches it off
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 540, 960, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    SDL_Texture* atlas = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888,
                                           SDL_TEXTUREACCESS_STATIC, atlasSide, atlasSide);
    if (!atlas)
        state.SkipWithError(SDL_GetError());
    Pixels pixels = atlasPixels();
    // The last argument is the length of a row: 512 pixels of 4 bytes make 2,048.
    SDL_UpdateTexture(atlas, nullptr, pixels.data.data(), atlasSide * 4);
    SDL_SetTextureBlendMode(atlas, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(atlas, SDL_ScaleModeLinear); // as ours
    afterTheFirst(state, [&] {
        SDL_RenderClear(renderer);
        for (int32_t i = 0; i < pictures; ++i) {
            Rect from = part(i), to = spot(i);
            SDL_Rect source{int(from.x), int(from.y), int(from.width), int(from.height)};
            SDL_FRect target{to.x, to.y, to.width, to.height};
            SDL_RenderCopyF(renderer, atlas, &source, &target);
        }
        SDL_RenderPresent(renderer);
        finishPicture();
    });
    // Destroying the renderer frees its textures too, so the atlas isn't destroyed on its own.
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
}

/// The pictures as a canvas keeps them.
struct Sheet : Drawable {
    DrawGroup group;

    explicit Sheet(Texture& atlas)
    {
        // One builder is refilled for each picture and gone after the constructor, so group.add
        // must take its content during the call.
        MeshBuilder quad;
        for (int32_t i = 0; i < pictures; ++i) {
            quad.clear();
            quad.addQuad(spot(i), {}, Sprite(atlas, part(i)).uv());
            group.add({.mesh = &quad, .material = &Material::ui(), .texture = &atlas});
        }
    }
    void draw(DrawPass& pass) override
    {
        // Passes of a camera are skipped, so that the sheet isn't drawn once more for each of
        // them.
        if (!pass.camera)
            group.draw(pass, {});
    }
};

static void unchangedPictures(benchmark::State& state)
{
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // Locals are destroyed in reverse, so the sheet goes before the atlas it refers to, and the
    // atlas before the window.
    Window window;
    Texture atlas(atlasPixels());
    Sheet sheet(atlas);
    afterTheFirst(state, [] {
        Engine::current().frame(1.0 / 30);
        finishPicture();
    });
}

static void sceneSprites(benchmark::State& state)
{
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window;
    Texture atlas(atlasPixels());
    auto& eye = SceneObject::create("eye");
    eye.setPosition({2.7f, 4.8f, -10});
    eye.add<Camera>().orthographicSize = 4.8f;
    // The renderers are given pointers to these sprites. Adding to the end of a deque leaves its
    // elements in place, where a growing vector would move them.
    std::deque<Sprite> sprites;
    for (int32_t i = 0; i < pictures; ++i) {
        auto& object = SceneObject::create("sprite");
        Vector2 at = spot(i).center() / Sprite::pixelsPerUnit;
        object.setPosition(at);
        // Shrinks a picture of 32 pixels to 10, the side that spot asks for.
        object.setLocalScale({side / 32.0f, side / 32.0f, 1});
        object.add<SpriteRenderer>().setSprite(&sprites.emplace_back(atlas, part(i)));
    }
    for (auto _ : state)
        Engine::current().frame(1.0 / 30);
    // Ends the engine while the sprites, the atlas and the window still exist.
    Engine::current().shutDown();
}

static bool pictureRow = versus("5,000 unchanged pictures of one atlas", unchangedPictures,
                                renderCopies, timesAsFast(1), Time::Clock);
static bool spriteRow =
    versus("5,000 sprites in the scene", sceneSprites, nullptr, below(3'000'000));

} // namespace Bench
