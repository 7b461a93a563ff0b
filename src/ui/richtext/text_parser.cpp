/*
 * Turns marked-up text into a list of nodes. run() reads letter by letter and gathers plain
 * characters, while escape() and tag() handle what "#" and "<" begin. save() makes a node of the
 * gathered characters in the current style, so a change of style calls it first, except where the
 * run that ends shall have the new style too. Links are cut out whole and read by readLink(),
 * which leaves the parser's own style alone.
 */
#include "ui/richtext/text_parser.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/richtext/owner.h"
#include "ui/richtext/symbol_text_init.h"

namespace QEL {

void TextParser::parser(Owner& owner, std::string_view text, const Config& config, NodeList& vList,
                        const ExternalNodes& getExternalNode)
{
    HOTFIX_STATIC(parser, owner, text, config, vList, getExternalNode);
    if (text.empty())
        return;
    if (!config.font)
        return Log::Error("TextParser pFont == null");
    TextParser(owner, text, config, vList, getExternalNode).run();
}

void TextParser::run()
{
    while (!reader.isAtEnd()) {
        char letter = reader.letter();
        // A "<" that begins no tag goes on below as a plain character.
        if (letter == '<' && tag())
            continue;
        ++reader.at;
        if (letter == '\n')
            save(true);
        else if (letter != '#')
            characters += letter;
        else if (!reader.isAtEnd())
            escape();
    }
    // The last run has no line end that would save it.
    save();
}

// Styles

void TextParser::save(bool isNewLine)
{
    // Without characters only the line end is left to place. It goes to the last node, or to a
    // fresh LineNode where that one has already ended its line. So "a\n\nb" gives "a", an empty
    // line and "b".
    if (!characters.empty()) {
        auto& node = CreateNode<TextNode>();
        node.d_text = std::exchange(characters, {});
        node.setNewLine(isNewLine);
    } else if (isNewLine) {
        if (nodes.empty() || nodes.back()->isNewLine)
            CreateNode<LineNode>();
        nodes.back()->isNewLine = true;
    }
}

// Saves before the change, so the characters read so far keep the old value. An equal value
// doesn't split the run. T follows from the member alone, and the value is converted to it.
template <class T>
void TextParser::set(T Config::*member, const std::type_identity_t<T>& value)
{
    if (currentConfig.*member == value)
        return;
    save();
    currentConfig.*member = value;
}

// The choice counts from 1: 1 is `first`, 3 lies two after it, 0 changes nothing. Here save() has
// to come after the change.
template <class T>
void TextParser::setForRun(T Config::*member, int32_t choice, T first)
{
    T value = T(int32_t(first) + choice - 1);
    if (choice == 0 || currentConfig.*member == value)
        return;
    currentConfig.*member = value;
    save();
}

void TextParser::toggle(bool Config::*member)
{
    ++reader.at;
    set(member, !(currentConfig.*member));
}

void TextParser::restore()
{
    save();
    currentConfig = startConfig;
}

// Escapes

void TextParser::escape()
{
    char letter = reader.letter();
    switch (letter) {
    case 'R':
    case 'G':
    case 'B':
    case 'K':
    case 'Y':
    case 'W':
        ++reader.at;
        return set(&Config::fontColor, *fixedColor(letter));
    case '[':
        --reader.at; // as if it stood behind a "c"
        [[fallthrough]];
    case 'c':
        return set(&Config::fontColor, reader.color(currentConfig.fontColor));
    case 'b':
        return toggle(&Config::isBlink);
    case 'e':
        return toggle(&Config::isStrickout);
    case 'm':
        return toggle(&Config::isDyncStrickout);
    case 'u':
        return toggle(&Config::isUnderline);
    case 't':
        return toggle(&Config::isDyncUnderline);
    case 'd':
        if (int32_t style = reader.choice(4))
            set(&Config::fontStyle, FontStyle(style - 1));
        return;
    case 'f':
        if (Ptr<Font> font = reader.font())
            set(&Config::font, font);
        return;
    case 's':
        if (auto size = reader.decimal(2)) {
            save();
            // The fraction is cut off: 20.5 becomes 20.
            currentConfig.fontSize = int32_t(*size);
        }
        return;
    case 'l':
        if (int32_t speed = reader.number(5).value_or(0); speed > 0)
            set(&Config::dyncSpeed, speed);
        return;
    case '&':
        if (auto x = reader.number(5))
            set(&Config::nextLineX, *x);
        return;
    case 'w':
        return setForRun(&Config::anchor, reader.choice(3), Anchor::MiddleLeft);
    case 'a':
        return setForRun(&Config::lineAlignment, reader.choice(3), LineAlignment::Top);
    case 'r':
        ++reader.at;
        return save(true);
    case 'n':
        ++reader.at;
        // Only the colour is compared, while restore() resets the whole style. After "#b" alone
        // the colour is unchanged, so the blinking goes on; "#g" would end it.
        if (!isSame(currentConfig.fontColor, startConfig.fontColor))
            restore();
        return;
    case 'g':
        ++reader.at;
        if (!currentConfig.isSame(startConfig))
            restore();
        return;
    case 'h':
        return addLink();
    case 'x':
    case 'y':
    case 'z':
        return addSpaces(letter);
    default:
        if (letter >= '0' && letter <= '9')
            return addCartoon();
        // An unknown letter is shown without its "#", so "##" gives one "#".
        characters += letter;
        ++reader.at;
    }
}

void TextParser::addSpaces(char letter)
{
    float offset = reader.decimal(3).value_or(0);
    if (offset == 0)
        return;
    bool endsLine = letter == 'y';
    // A "y" space stands on a line of its own. If characters wait, their node ends the line before
    // it; if not, the last node does so below. Then save() isn't asked for a line end, as it might
    // add an empty line.
    save(endsLine && !characters.empty());
    if (letter == 'x') {
        addBare<XSpaceNode>().d_offset = offset;
        return;
    }
    if (endsLine && !nodes.empty())
        nodes.back()->isNewLine = true;
    auto& node = addBare<YSpaceNode>();
    node.d_offset = offset;
    node.isNewLine = endsLine;
}

/// Of "#123" the longest number that has a picture.
void TextParser::addCartoon()
{
    // Tries three digits, then two, then one. If 123 has no picture but 12 has, "#123" shows that
    // and then a plain "3".
    auto digits = reader.text.substr(reader.at, 3);
    digits = digits.substr(0, digits.find_first_not_of("0123456789"));
    for (; !digits.empty(); digits.remove_suffix(1)) {
        // The way through a number drops leading zeros: "007" asks for "7", while the reader still
        // passes three digits.
        auto cartoon = Tools::GetCartoon(std::to_string(std::stoi(std::string(digits))));
        if (!cartoon)
            continue;
        reader.at += digits.size();
        save();
        auto& node = CreateNode<CartoonNode>();
        node.config.fontColor = {};
        node.width = cartoon->width / 2.0f;
        node.height = cartoon->height / 2.0f;
        node.cartoon = std::move(cartoon);
        return;
    }
    // Without a picture the "#" is lost, and the digits appear as plain text.
    characters += reader.letter();
    ++reader.at;
}

// Links

void TextParser::addLink()
{
    // Without a closing "#h" only the opening one is dropped, and what follows is read as usual.
    size_t begin = ++reader.at, end = reader.text.find("#h", begin);
    if (end == reader.text.npos)
        return;
    reader.at = end + 2;
    save();
    auto text = reader.text.substr(begin, end - begin);
    if (text.empty())
        return;
    auto& node = CreateNode<HyperlinkNode>();
    // In "Shop{12}" the data are "12" and the shown text is "Shop". Inner braces in the data are
    // dropped, too.
    if (size_t data = text.find('{'); data != text.npos && text.ends_with('}')) {
        std::ranges::copy_if(text.substr(data), std::back_inserter(node.d_link),
                             [](char c) { return c != '{' && c != '}'; });
        text = text.substr(0, data);
    }
    readLink(text, node);
    // Has to follow readLink(), which may change the colour.
    node.hoveColor = node.config.fontColor;
}

/// A link has one style; the last one counts.
void TextParser::readLink(std::string_view text, HyperlinkNode& node) const
{
    Config& style = node.config;
    MarkupReader link{text};
    while (!link.isAtEnd()) {
        char letter = link.letter();
        ++link.at;
        if (letter != '#') {
            node.d_text += letter;
            continue;
        }
        if (link.isAtEnd())
            return;
        letter = link.letter();
        if (auto fixed = letter == 'P' ? Color() : fixedColor(letter)) {
            style.fontColor = *fixed;
            ++link.at;
            continue;
        }
        switch (letter) {
        case 'c':
            style.fontColor = link.color(style.fontColor);
            break;
        case 'n': {
            // The anchor outlives the reset, so a "#w" before the link still counts.
            Anchor anchor = style.anchor;
            style = startConfig;
            style.anchor = anchor;
            ++link.at;
            break;
        }
        case 's':
            if (auto size = link.decimal(3))
                style.fontSize = int32_t(*size);
            break;
        case 'f':
            if (Ptr<Font> font = link.font())
                style.font = font;
            break;
        case 'u':
            style.isUnderline = !style.isUnderline;
            ++link.at;
            break;
        case 'e':
            style.isStrickout = !style.isStrickout;
            ++link.at;
            break;
        default:
            node.d_text += letter;
            ++link.at;
        }
    }
}

} // namespace QEL
