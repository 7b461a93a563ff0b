/*
 * Checks the conversion between UTF-8 and UTF-16 in both directions, the replacement of invalid
 * input by U+FFFD, and capital letters beyond ASCII.
 */
#include "engine/text/utf.h"

#include <gtest/gtest.h>

TEST(Utf, GoesToUtf16AndBack)
{
    // The rows sit where the encoded length changes: 7F to 80, 7FF to 800 and FFFF to 10000, then
    // on both sides of the surrogates and at the last character, 10FFFF.
    struct {
        std::string_view utf8;
        std::u16string_view utf16;
    } cases[] = {
        {"", u""},
        {"a\x7F\xC2\x80\xDF\xBF\xE0\xA0\x80", u"a\x7F\x80\x7FF\x800"},
        {"中文", u"中文"},
        {"\xED\x9F\xBF\xEE\x80\x80\xEF\xBF\xBF", u"\xD7FF\xE000\xFFFF"},
        {"\xF0\x90\x80\x80😀\xF4\x8F\xBF\xBF", u"\xD800\xDC00😀\xDBFF\xDFFF"},
    };
    for (auto& [utf8, utf16] : cases) {
        EXPECT_EQ(toUtf16(utf8), utf16) << utf8;
        EXPECT_EQ(toUtf8(utf16), utf8) << utf8;
    }
}

TEST(Utf, ReplacesWhatIsNoText)
{
    // A valid beginning that is cut short gives one U+FFFD, as F0 9F 98 does. In ED A0 80 the
    // second byte may not follow the first, so each byte gives its own.
    struct {
        const char* what;
        std::string_view bytes;
        std::u16string_view text;
    } cases[] = {
        {"a byte that only goes on", "a\x80z", u"a\xFFFDz"},
        {"a long form", "\xC0\xAF", u"\xFFFD\xFFFD"},
        {"a cut character", "中\xE4\xB8", u"中\xFFFD"},
        {"a cut character before another", "\xF0\x9F\x98中", u"\xFFFD中"},
        {"half of a pair", "\xED\xA0\x80", u"\xFFFD\xFFFD\xFFFD"},
        {"behind plain characters", "0123456789\x80", u"0123456789\xFFFD"},
        {"above the last character", "\xF4\x90\x80\x80", u"\xFFFD\xFFFD\xFFFD\xFFFD"},
    };
    for (auto& [what, bytes, text] : cases) {
        EXPECT_EQ(toUtf16(bytes), text) << what;
        EXPECT_EQ(cleanUtf8(bytes), toUtf8(text)) << what;
    }
    EXPECT_EQ(toUtf8(u"a\xD800z\xDC00\xD83D"), "a\uFFFDz\uFFFD\uFFFD");
}

TEST(Utf, KnowsCapitalLetters)
{
    std::u16string text = u"azAZ0é中ñяσ";
    std::ranges::transform(text, text.begin(), upperCase);
    EXPECT_EQ(text, u"AZAZ0É中ÑЯΣ");
}
