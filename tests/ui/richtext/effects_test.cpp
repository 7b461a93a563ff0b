/*
 * Checks the parts of rich text that change with time and the effects that copy triangles. The
 * tests supply the time: tweens and moving parts get it as an argument, while blinking reads the
 * real time set on Clock. Mesh tests list corners in the order of the indices, which decides what
 * is drawn on top.
 */
#include "engine/text/text.h"
#include "engine/ui/ui_test.h"
#include "ui/richtext/draw_object.h"
#include "ui/richtext/mesh_effects.h"

#include <gtest/gtest.h>

using namespace QEL;

TEST(RichTextTweener, RunsByItsStyle)
{
    using enum Tweener::Style;
    struct {
        Tweener::Style style;
        float duration, time;
        std::string heard; // the last value, in hundredths
    } cases[] = {
        {Once, 1, 0.75f, "75"},    {Once, 1, 1.25f, "100 end"}, {Once, 0, 0.25f, "100 end"},
        {Loop, 1, 1.25f, "25"},    {PingPong, 1, 1.25f, "75"},  {PingPong, 1, 2.25f, "25"},
        {PingPong, 2, 2.5f, "75"},
    };
    // Steps of 0.25 reach the given time: 1.25 takes five. PingPong with a duration of 1 is then a
    // quarter into its way back, at 75; with a duration of 2 it gets there after 2.5.
    for (auto& [style, duration, time, heard] : cases) {
        Tweener tween;
        tween.style = style;
        tween.duration = duration;
        std::string last;
        tween.OnUpdate = [&](float value, bool isFinished) {
            last = filled("{0}{1}", std::round(value * 100), isFinished ? " end" : "");
        };
        for (float at = 0; at < time; at += 0.25f)
            tween.Update(0.25f);
        EXPECT_EQ(last, heard) << time;
    }
    Tweener tween;
    tween.setTweenFactor(0.5f);
    // Toggle turns the direction round, so the next quarter leads down from 0.5 to 0.25.
    tween.Toggle();
    tween.Update(0.25f);
    EXPECT_FLOAT_EQ(tween.tweenFactor(), 0.25f);
    tween.Play(true);
    tween.Update(0.5f);
    EXPECT_FLOAT_EQ(tween.tweenFactor(), 0.75f);
    for (float duration : {0.0f, 1.0f}) {
        tween.duration = duration;
        tween.setTweenFactor(0);
        tween.Play(true);
        tween.Update(0.25f);
    }
    EXPECT_FLOAT_EQ(tween.tweenFactor(), 0.25f);
}

TEST(RichTextDraw, BlinksInRealTime)
{
    TestScreen test;
    auto& draw = test.add<AlphaDraw>("draw", {});
    double now = 0;
    auto after = [&](int frames) { // of 0.06 seconds
        for (int i = 0; i < frames; ++i) {
            Clock::setRealTime(now += 0.06);
            // The step is zero, so the change can come from the real time alone: 0.06 seconds take
            // 5 hundredths, and ten such steps lead to 50.
            draw.UpdateSelf(0);
        }
        return std::round(draw.renderer().alpha() * 100);
    };
    EXPECT_EQ(after(1), 100);
    EXPECT_EQ(after(1), 95);
    EXPECT_EQ(after(9), 50);
    float least = 100;
    for (int i = 0; i < 20; ++i)
        least = std::min(least, after(1));
    EXPECT_LE(least, 5);
    for (int i = 0; i < 40 && after(1) < 100; ++i) {
    }
    EXPECT_EQ(after(8), 100) << "it rests";
    EXPECT_EQ(after(2), 90);
    draw.Release();
    EXPECT_EQ(draw.renderer().alpha(), 1);
}

TEST(RichTextDraw, MovesBetweenTwoPlaces)
{
    TestScreen test;
    SceneObject& text = test.add("text", {100, 100, 300, 200});
    auto& draw = test.add<AlphaOffsetDraw>("draw", {}, &text);
    draw.OnInit();
    EXPECT_EQ(draw.object().rect()->size(), Vector2(300, 200));
    // The rect spans both places, from (-10,0) to (10,8). One way takes a second, so after the
    // first half second the part is midway, at (0,4).
    draw.Set({-10, 0, 20, 8});
    std::string places;
    for (int i = 0; i < 4; ++i) {
        draw.UpdateSelf(0.5f);
        Vector2 at = draw.object().localPosition().xy();
        places += filled("{0},{1} ", std::round(at.x), std::round(at.y));
    }
    EXPECT_EQ(places, "0,4 10,8 0,4 -10,0 ");
}

/// Place and opacity of every corner: "x y alpha".
static std::string corners(const MeshBuilder& mesh)
{
    std::string all;
    for (uint32_t index : mesh.indices) {
        auto& corner = mesh.vertices[index];
        all += filled("{0} {1} {2}, ", corner.position.x, corner.position.y, int(corner.color.a));
    }
    return all;
}

TEST(RichTextMesh, LaysShadowsBelow)
{
    MeshBuilder mesh;
    auto add = [&](float x, uint8_t alpha) {
        auto first = uint32_t(mesh.vertexCount());
        mesh.addVertex({x, 0}, {255, 0, 0, alpha});
        // One vertex used three times makes a triangle, so the start 3 that Shadow gets below
        // counts indices; there are just two vertices.
        mesh.addTriangle(first, first, first);
    };
    add(1, 255);
    add(2, 100);
    Effect::Shadow(mesh, 3, {0, 0, 1, 0.5f}, {10, -1});
    std::string kept = "1 0 255, 1 0 255, 1 0 255, ";
    EXPECT_EQ(corners(mesh), kept + "12 -1 50, 12 -1 50, 12 -1 50, 2 0 100, 2 0 100, 2 0 100, ");
    // The shadow brings its own colour but multiplies the opacities: 100 * 0.5 = 50.
    EXPECT_EQ(mesh.vertices[mesh.indices[3]].color, Color32(0, 0, 255, 50));

    mesh.clear();
    mesh.addQuad(Rect{0, 0, 1, 1}, {}, {});
    Effect::Outline(mesh, 0, {0, 0, 0, 1}, {5, 3});
    EXPECT_EQ(mesh.vertexCount(), 30u) << "four copies and the original";
    std::string first;
    // The quad's two triangles have six corners, so steps of six visit the same corner of the four
    // copies and, last, of the original.
    for (size_t i = 0; i < 30; i += 6)
        first += filled("{0},{1} ", mesh.vertices[i].position.x, mesh.vertices[i].position.y);
    EXPECT_EQ(first, "5,3 5,-3 -5,3 -5,-3 0,0 ");
    Effect::Shadow(mesh, 30, {}, {1, 1});
    EXPECT_EQ(mesh.vertexCount(), 30u) << "there is nothing behind the end";
}
