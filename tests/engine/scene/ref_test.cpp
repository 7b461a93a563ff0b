/*
 * Checks what happens when a reference or pointer has nothing behind it: a Ref goes empty with its
 * object, and a call through an empty pointer throws Gone with a text that helps to find the
 * cause. The last test makes sure that Ptr and Shared look like plain pointers to reflection and
 * to Any.
 */
#include "engine/guard.h"
#include "engine/scene/scene.h"
#include "engine/ui/image.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace {

struct Thing : Referable {
    int value = 7;
    using Referable::endLife;
};

} // namespace

TEST(Ref, TestsAsNoneFromTheMomentOfDestruction)
{
    Ref<Thing> ref;
    {
        Thing thing;
        ref = &thing;
        EXPECT_EQ(ref->value, 7);
        Thing copy = thing; // a life of its own
        EXPECT_FALSE(ref == Ref(&copy));
    }
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->value++, Gone);
    Thing next; // takes the slot again
    EXPECT_TRUE(Ref(&next));
    // The slot is in use again, but by another life, so the old ref stays empty.
    EXPECT_FALSE(ref);
    next.endLife();
    EXPECT_FALSE(Ref(&next));
}

TEST(Ref, LateCallbacksEndWithOneWarningAPlace)
{
    int warnings = 0;
    auto ear =
        console::listen([&](auto& entry) { warnings += entry.level == console::Level::Warning; });
    Ref<Thing> gone;
    bool ended = true;
    volatile int times = 3; // or the compiler may write the place out for each
    for (int i = 0; i < times; ++i)
        ended &= guarded([&] { gone->value++; });
    EXPECT_FALSE(ended);
    EXPECT_EQ(warnings, 1);
}

TEST(Ptr, SaysWhatIsMissingAndWhere)
{
    TestEngine engine;
    auto& panel = SceneObject::create("Panel");
    auto& row = SceneObject::create("Row", &panel);
    // After a failed get, inChildren or find the message also tells the path where the search
    // missed. For find this includes the name sought, as in Panel/Row/Icon. The other uses name
    // only the type.
    struct {
        const char* message;
        std::function<void()> use;
    } cases[] = {
        {"no Image; last missed at Panel/Row", [&] { row.get<Image>()->setSprite(nullptr); }},
        {"no Image; last missed at Panel", [&] { panel.inChildren<Image>()->setSprite(nullptr); }},
        {"no SceneObject; last missed at Panel/Row/Icon",
         [&] { panel.find("Row/Icon")->destroy(); }},
        {"no RectTransform", [&] { row.rect()->size(); }},
        {"no std.basic_string<char>", [] { Any(5).as<std::string>()->clear(); }},
        {"no std.basic_string<char>", [] { Shared<std::string>()->clear(); }},
    };
    for (auto& [message, use] : cases)
        try {
            use();
            // Reached only if the use went through without throwing.
            ADD_FAILURE() << message;
        } catch (const Gone& gone) {
            EXPECT_STREQ(gone.what(), message);
        }
}

/// Files, messages and scripts know no difference.
TEST(Ptr, IsAPlainPointerToOthers)
{
    // Compares addresses: both must share one description, not have two equal ones.
    EXPECT_EQ(&typeOf<Ptr<Thing>>(), &typeOf<Thing*>());
    EXPECT_EQ(&typeOf<Shared<std::string>>(), &typeOf<std::shared_ptr<std::string>>());
    Any held = Shared(std::make_shared<std::string>("text"));
    EXPECT_EQ(*held.to<std::shared_ptr<std::string>>(), "text");
    // Adding const on the way out is allowed.
    EXPECT_EQ(*held.to<Shared<const std::string>>(), "text");
    // An empty Ptr is kept as None, without its type.
    EXPECT_TRUE(Any(Ptr<std::string>()).isNone());
}
