/*
 * Feeds ConsoleSelf from several threads and reads back the texts it holds. Plain texts and key
 * texts are looked at once a frame has run after they were posted. The last test also works the
 * drawn button, through mouse input and gui::pass.
 */
#include "engine/draw/screen.h"
#include "engine/platform/input.h"
#include "foundation/log/console_self.h"
#include "test_engine.h"

#include <gtest/gtest.h>

TEST(ConsoleSelf, KeepsTheLastTextsOfEveryThread)
{
    TestEngine engine;
    ConsoleSelf::AddText("lost");
    ConsoleSelf::CreateInstance();
    EXPECT_TRUE(ConsoleSelf::GetEnabled());
    engine.frames(1);
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([] {
            for (int i = 0; i < 500; ++i)
                ConsoleSelf::AddText("early {0}", i);
        });
    // Joins the threads, so that their texts are in before the numbered ones.
    threads.clear();
    for (int i = 1; i <= 61; ++i)
        ConsoleSelf::AddText("{0}", i);
    ConsoleSelf::AddText("{0}");
    engine.frames(1);
    auto& texts = ConsoleSelf::Instance()->texts();
    EXPECT_EQ(texts.size(), 60u);
    // 61 numbers and "{0}" make 62 texts, of which the oldest two, 1 and 2, give way to the limit
    // of 60.
    EXPECT_EQ(texts.front(), "3");
    EXPECT_EQ(texts.back(), "{0}");
}

TEST(ConsoleSelf, ShowsTheCurrentTextOfAKey)
{
    TestEngine engine;
    ConsoleSelf::CreateInstance();
    engine.frames(1);
    ConsoleSelf::AddKeyText("fps", "{0}", 30);
    ConsoleSelf::AddKeyText("gone", "x");
    ConsoleSelf::RemoveKeyText("gone");
    engine.frames(1);
    auto& texts = ConsoleSelf::Instance()->keyTexts();
    EXPECT_EQ(texts.size(), 1u);
    EXPECT_EQ(texts.at("fps"), "30");
    ConsoleSelf::RemoveKeyText("fps");
    engine.frames(1);
    EXPECT_TRUE(texts.empty());
    ConsoleSelf::SetEnabled(false);
    EXPECT_FALSE(ConsoleSelf::GetEnabled());
    ConsoleSelf::ReleaseInstance();
    EXPECT_FALSE(ConsoleSelf::isCreate());
}

TEST(ConsoleSelf, ItsButtonClearsTheTexts)
{
    TestEngine engine;
    ConsoleSelf::CreateInstance();
    ConsoleSelf::AddText("old");
    engine.frames(2);
    ASSERT_EQ(ConsoleSelf::Instance()->texts().size(), 1u);
    float scale = screen::size().x / 1280;
    // The position counts in units of a screen 1280 wide: at 2560 pixels the factor is 2 and 850
    // becomes 1700.
    input::moveMouse({850 * scale, screen::size().y - 140 * scale});
    for (bool down : {true, false}) {
        input::setMouseButton(0, down);
        engine.frames(1);
        gui::pass();
    }
    EXPECT_TRUE(ConsoleSelf::Instance()->texts().empty());
}
