/*
 * Checks that ClassExtension::SetSprite takes the sprite which the needs::loadSprite hook answers
 * for a name, puts it on the renderer and scales the object to a wanted size.
 */
#include "engine/object.h"
#include "foundation/class_extension.h"
#include "foundation/needs.h"
#include "test_engine.h"

#include <gtest/gtest.h>

using TQ::ClassExtension;

TEST(ClassExtension, PutsSpritesOnRenderersByName)
{
    TestEngine engine;
    Texture texture(50, 20);
    Sprite sprite(texture);
    needs::loadSprite = [&](SpriteRenderer& renderer, const std::string& name, auto onend) {
        onend(&renderer, name == "hat" ? &sprite : nullptr);
    };
    SpriteRenderer& renderer = SceneObject::create("a").add<SpriteRenderer>();

    ClassExtension::SetSprite(&renderer, "hat", 100);
    EXPECT_EQ(renderer.sprite(), &sprite);
    // 100 over the texture's width of 50 gives 2 on each axis; the height of 20 would have given
    // 5.
    EXPECT_EQ(renderer.object().localScale(), Vector3(2, 2, 2));
    ClassExtension::SetSprite(&renderer, "none", 50);
    EXPECT_EQ(renderer.sprite(), nullptr);
    EXPECT_EQ(renderer.object().localScale(), Vector3(2, 2, 2));
    ClassExtension::SetSprite(&renderer, "hat");
    EXPECT_EQ(renderer.sprite(), &sprite);
    ClassExtension::SetSprite(&renderer, "");
    EXPECT_EQ(renderer.sprite(), nullptr);
    ClassExtension::SetSprite(nullptr, "hat", 100);

    int calls = 0;
    // Without a renderer the callback still runs, once, with two null pointers.
    ClassExtension::SetSprite(nullptr, "hat",
                              [&](SpriteRenderer* sr, Sprite* loaded) { calls += !sr && !loaded; });
    EXPECT_EQ(calls, 1);
}
