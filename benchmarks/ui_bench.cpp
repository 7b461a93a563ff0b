/*
 * Times frames, hit tests, list scrolling and text layout, and sets a limit for each. Every
 * benchmark is registered by the initializer of a namespace-level bool, which calls versus()
 * before main runs. The scene benchmarks take one path: screen() makes the camera and canvas and
 * starts drawing, place() hangs elements below it, the loop times the work, and shutDown() ends
 * the engine. The text benchmarks need no scene and lay out the same generated string with two
 * libraries.
 */
#include "versus.h"

#include "engine/draw/drawing.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/hit_tester.h"
#include "engine/ui/text.h"

#include <pango/pangoft2.h>

namespace {

// The static reads and parses the font at the first call only. Callers fetch it before their timed
// loops, so loading stays out of the figures.
Font& font()
{
    static auto loaded = Font::load(*files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));
    return *loaded;
}

SceneObject& place(std::string_view name, const Rect& at, SceneObject& parent)
{
    auto& object = SceneObject::create(name, &parent);
    object.addRect().place({0, 1}, {0, 1}, {0, 1}, at.min(), at.size());
    return object;
}

/// A camera, a canvas and the frame loop with the null device.
SceneObject& screen()
{
    SceneObject::create("camera").add<Camera>();
    auto& canvas = SceneObject::create("canvas").add<Canvas>();
    canvas.object().add<CanvasScaler>();
    canvas.setMode(Canvas::Mode::Camera);
    drawing::start();
    return canvas.object();
}

void unchangedGraphics(benchmark::State& state)
{
    // 20 panels with 100 elements each give the 2,000 graphics, half of them images and half
    // texts. Each panel has a nested canvas of its own.
    auto& root = screen();
    for (int i = 0; i < 20; ++i) {
        auto& panel = place("panel", {0, 0, 700, 1300}, root);
        panel.add<Canvas>().overrideSorting = true;
        for (int j = 0; j < 100; ++j) {
            // The division is done in integers before the cast, which yields whole rows: j = 37 is
            // column 7 of row 3, at x 490 and y -300.
            Rect at{float(j % 10) * 70, -float(j / 10) * 100, 60, 60};
            auto& object = place("element", at, panel);
            if (j % 2) {
                object.add<Image>().setSprite(&Sprite::white());
            } else {
                object.add<Text>().setFont(&font());
                object.get<Text>()->setText("文字");
            }
        }
    }
    auto& engine = Engine::current();
    // Frames before the loop take the cost of the first build, so that the loop sees only a scene
    // in which nothing changes.
    engine.frame(0.03);
    engine.frame(0.03);
    for (auto _ : state)
        engine.frame(0.03);
    // The library calls a benchmark function several times, to find the iteration count and for
    // repetitions. Each call builds a scene of its own, so each must also end it.
    engine.shutDown();
}

bool graphics = versus("frame with 2,000 unchanged graphics in 20 canvases", unchangedGraphics,
                       nullptr, below(500'000));

void hitTests(benchmark::State& state)
{
    // 25 columns and 40 rows, 30 apart across and 33 down. With elements of 28 by 30 that leaves
    // narrow gaps between neighbours.
    auto& root = screen();
    root.add<CanvasHitTester>();
    for (int j = 0; j < 1000; ++j) {
        Rect at{float(j % 25) * 30, -float(j / 25) * 33, 28, 30};
        place("element", at, root).add<Image>().setSprite(&Sprite::white());
    }
    auto& events = SceneObject::create("events").add<EventSystem>();
    auto& engine = Engine::current();
    engine.frame(0.03);
    PointerEvent pointer;
    pointer.position = {100, 100};
    // No frame runs inside the loop, so the figure is that of the query alone.
    for (auto _ : state)
        benchmark::DoNotOptimize(events.hitTest(pointer));
    engine.shutDown();
}

bool hits =
    versus("what is under a finger, among 1,000 graphics", hitTests, nullptr, below(300'000));

/// An element of one canvas with 100 is switched in each frame.
void switchedElement(benchmark::State& state)
{
    auto& root = screen();
    SceneObject* last = nullptr;
    for (int j = 0; j < 100; ++j) {
        last = &place("element", {float(j % 10) * 70, -float(j / 10) * 100, 60, 60}, root);
        last->add<Image>().setSprite(&Sprite::white());
    }
    auto& engine = Engine::current();
    for (auto _ : state) {
        // Iterations alternate between hiding and showing the element, so the figure is the mean
        // of both kinds of frame.
        last->setActive(!last->activeSelf());
        engine.frame(0.03);
    }
    engine.shutDown();
}

bool switching = versus("frame in which one of 100 graphics is switched", switchedElement, nullptr,
                        below(50'000));

void scrolledList(benchmark::State& state)
{
    auto& root = screen();
    auto& window = place("list", {0, 0, 600, 1000}, root);
    auto& content = place("content", {0, 0, 600, 0}, window);
    auto& scroll = window.add<ScrollView>();
    scroll.setContent(&content);
    auto& row = place("row", {0, 0, 600, 80}, content);
    row.add<Image>().setSprite(&Sprite::white());
    row.add<ListRow>();
    auto& label = place("label", {0, 0, 600, 80}, row).add<Text>();
    label.setFont(&font());
    auto& list = window.add<OptionList>();
    list.setRowTemplate(&row);
    ItemList::Items items;
    for (int i = 0; i < 100'000; ++i)
        items.push_back("第" + std::to_string(i) + "行的文字");
    list.items().replace(std::move(items));
    auto& engine = Engine::current();
    engine.frame(0.03);
    float y = 0;
    for (auto _ : state) {
        // 100,000 rows of 80 are 8,000,000 high, so the jump back to 0 comes before the end of the
        // list, after 87,500 steps. A float holds whole numbers of this size exactly, so the steps
        // don't drift.
        y = y < 7'000'000 ? y + 80 : 0;
        scroll.setContentPosition({0, y});
        engine.frame(0.03);
    }
    engine.shutDown();
}

bool scrolling =
    versus("list scrolled by one row, with its frame", scrolledList, nullptr, below(100'000));

/// 10,000 characters, 600 different ones.
std::string chinese()
{
    // 7919 shares no factor with 600, so any 600 successive values of i give 600 different
    // characters. For i = 1 the remainder is 119, the character 0x4e77 and its three UTF-8 bytes
    // e4 b9 b7. The largest product, about 79 million, fits an int.
    std::string text;
    for (int i = 0; i < 10'000; ++i) {
        int character = 0x4e00 + i * 7919 % 600;
        text += char(0xe0 | character >> 12);
        text += char(0x80 | (character >> 6 & 0x3f));
        text += char(0x80 | (character & 0x3f));
    }
    return text;
}

void layOutText(benchmark::State& state)
{
    std::string text = chinese();
    TextSettings settings{.font = &font(), .fontSize = 24, .truncates = false, .size = {600, 0}};
    for (auto _ : state) {
        // Layout and mesh are new in each iteration, so nothing is carried over from the one
        // before.
        TextLayout layout;
        MeshBuilder mesh;
        layout.shape(text, settings);
        layout.addTo(mesh, settings, true);
        benchmark::DoNotOptimize(mesh.vertices.data());
    }
}

void pangoLayout(benchmark::State& state)
{
    std::string text = chinese();
    PangoFontMap* fonts = pango_ft2_font_map_new();
    PangoContext* context = pango_font_map_create_context(fonts);
    PangoFontDescription* description =
        pango_font_description_from_string("WenQuanYi Micro Hei 18");
    PangoLayout* layout = pango_layout_new(context);
    pango_layout_set_font_description(layout, description);
    pango_layout_set_width(layout, 600 * PANGO_SCALE);
    for (auto _ : state) {
        // Setting the text discards the previous layout. Pango lays out lazily, so it is the size
        // query below that makes it do the work.
        pango_layout_set_text(layout, text.data(), int(text.size()));
        int width, height;
        pango_layout_get_pixel_size(layout, &width, &height);
        benchmark::DoNotOptimize(height);
    }
    g_object_unref(layout);
    pango_font_description_free(description);
    g_object_unref(context);
    g_object_unref(fonts);
}

// Ours includes building the mesh, Pango's side only the layout. If Pango takes 8 ms, ours may
// take 1 ms at most.
bool texts = versus("layout and mesh of 10,000 Chinese characters, beside Pango's layout",
                    layOutText, pangoLayout, timesAsFast(8));

} // namespace
