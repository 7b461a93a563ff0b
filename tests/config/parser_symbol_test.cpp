/*
 * Tests how ParserSymbol finds keys in a text, with * standing for what lies between, and how
 * ShieldConfig uses a word list to mask banned words. Each key has a function that gives the
 * replacement, so the tests use functions that show what was matched.
 */
#include "config/packs.h"
#include "config/parser_symbol.h"
#include "config/shield_config.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

// Puts brackets around each match, so that the expected texts show where it begins and ends.
struct Keys : ParserSymbol {
    Keys(std::initializer_list<const char*> keys)
    {
        for (auto key : keys)
            AddKey(key,
                   [](std::string_view text, const Any&) { return "[" + std::string(text) + "]"; });
        // Comes once the last key is added and before the first search.
        Sorted();
    }
};

} // namespace

TEST(ParserSymbol, ReplacesKeysFromLeftToRight)
{
    // The longer key wins, so abcd becomes [abc]d although ab fits too. A key that needs two $
    // leaves a single one alone. Without regard to case, the match comes out in the letters of the
    // key: xABy gives x[ab]y.
    struct {
        Keys keys;
        const char* text;
        const char* replaced;
        bool ignoreCase = false;
    } cases[] = {
        {{"ab", "abc"}, "abcd ab", "[abc]d [ab]"},
        {{"$*$"}, "a$NAME[0]$b$c", "a[$NAME[0]$]b$c"},
        {{"a*b"}, "ab", "ab"},
        {{"a*b"}, "abc", "[ab]c"},
        {{"a*b*"}, "axb*c", "[axb*]c"},
        {{"x*"}, "axbc", "a[xbc]"},
        {{"ab"}, "AB", "AB"},
        {{"ab"}, "xABy", "x[ab]y", true}, // the key's letters
        {{"a*É"}, "Axéy", "[Axé]y", true},
        {{"Ab", "ac"}, "aB AC", "[Ab] [ac]", true},
        {{"中文", "😀"}, "说中文😀!", "说[中文][😀]!"},
        {{""}, "text", "text"},
        {{}, "", ""},
    };
    for (auto& [keys, text, replaced, ignoreCase] : cases)
        EXPECT_EQ(keys.To(text, ignoreCase), replaced) << text;
    EXPECT_TRUE(Keys({"ab"}).has("xab"));
    EXPECT_FALSE(Keys({"ab"}).has("xAB"));
    EXPECT_TRUE(Keys({"ab"}).Find("ab"));
    EXPECT_FALSE(Keys({"ab"}).Find("a"));
}

TEST(ParserSymbol, HandsOutTheTextBetweenTheKeys)
{
    std::string seen;
    ParserSymbol symbol;
    symbol.AddKey("$*$", [](std::string_view text, const Any& context) {
        *context.as<std::string>() += "<" + std::string(text) + ">";
        return "dropped";
    });
    symbol.Sorted();
    symbol.To(
        "$a$b$c$$d$ef", false,
        [&](std::string_view text) { seen += "(" + std::string(text) + ")"; }, &seen);
    // The function for plain text is also called with nothing, before the first key and between
    // two that touch, but not after the last word: ef ends the text.
    EXPECT_EQ(seen, "()<$a$>(b)<$c$>()<$d$>(ef)");
}

TEST(ShieldConfig, MasksBannedWords)
{
    Packs packs;
    // A list loaded earlier in the same process would otherwise still be in use.
    ShieldConfig::symbol = nullptr;
    expectError("ShieldConfig.csv not find!");
    ShieldConfig::LoadConfig();
    // Without a list nothing is masked, but the space and the & are dropped.
    EXPECT_EQ(ShieldConfig::Check("a b&c"), "abc");

    // The list mixes a byte order mark, both kinds of line end, an empty line and empty entries. A
    // mask has at most ten stars, which is why the word of twelve letters gets ten; A&b gets two,
    // as the & is dropped before the search.
    packs.write("ShieldConfig.csv", "\uFEFFab abcdefghijkl\r\n\r\nq r、坏、、x,y\nab 坏人");
    ShieldConfig::LoadConfig();
    struct {
        const char* text;
        const char* masked;
        bool isMatch = true;
    } cases[] = {
        {"xaby", "x**y"},      {"abcdefghijkl", "**********"},
        {"A B", "**"},         {"A&b", "**"},
        {"q r", "***"}, // found as it was typed
        {"坏人 x,Y", "*****"}, {"a clean text & more", "a clean text & more", false},
        {"", "", false},
    };
    for (auto& [text, masked, isMatch] : cases) {
        EXPECT_EQ(ShieldConfig::isMatch(text), isMatch) << text;
        EXPECT_EQ(ShieldConfig::Check(text), masked);
    }
}
