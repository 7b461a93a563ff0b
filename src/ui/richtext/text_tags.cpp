/*
 * Finds the tags in angle brackets and carries them out. TextParser::tag() cuts a tag out of the
 * text and hands its name and parameter to runTag(), which looks among the tags added with Reg()
 * first and then in the table of built-in ones. Their functions either write the parser's current
 * style, which holds for what follows, or add a node and adjust that node's own style.
 */
#include "app/hot/script_listeners.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "ui/richtext/color_const.h"
#include "ui/richtext/symbol_text_init.h"
#include "ui/richtext/text_parser.h"

namespace QEL {

/// What the tags do. The run before a tag has ended.
struct TextTags {
    using Attributes = const TagAttributes&;

    // The name must match whole: "<b>" finds "b", but "<b x=1>" looks for "b " and finds nothing
    // here.
    struct Tag {
        std::string_view name; // with the blank or "=" that ends it
        void (*run)(TextParser& parser, std::string_view parameter);
    };
    static const Tag all[];

    template <void (*run)(TextParser& parser, Attributes attributes)>
    static void with(TextParser& parser, std::string_view parameter)
    {
        run(parser, TagAttributes(parameter));
    }
    // Sets or clears one bit and leaves the other: from 0, "<b><i>" makes the style 1 | 2 = 3, and
    // "</b>" then makes it 2.
    template <int32_t bits, bool on>
    static void style(TextParser& parser, std::string_view)
    {
        auto& style = parser.currentConfig.fontStyle;
        style = FontStyle(on ? int32_t(style) | bits : int32_t(style) & ~bits);
    }

    // Pictures
    static void sprite(TextParser& parser, Attributes attributes);
    static void rectSprite(TextParser& parser, Attributes attributes);
    static void face(TextParser& parser, Attributes attributes);
    static void external(TextParser& parser, Attributes attributes);
    // Links and places
    static void link(TextParser& parser, Attributes attributes);
    static void position(TextParser& parser, Attributes attributes);
    // Styles
    static void color(TextParser& parser, std::string_view parameter);
    static void endColor(TextParser& parser, std::string_view);
    static void fontSize(TextParser& parser, std::string_view parameter);
    static void endSize(TextParser& parser, std::string_view);
    template <EffectType type>
    static void effect(TextParser& parser, Attributes attributes);
    static void endEffect(TextParser& parser, std::string_view);
    static void offset(TextParser& parser, Attributes attributes);
};

const TextTags::Tag TextTags::all[] = {
    {"sprite ", with<sprite>},
    {"RectSprite ", with<rectSprite>},
    {"face ", with<face>},
    {"external ", with<external>},
    {"hy ", with<link>},
    {"pos ", with<position>},
    {"color=", color},
    {"/color", endColor},
    {"size=", fontSize},
    {"/size", endSize},
    {"b", style<1, true>},
    {"/b", style<1, false>},
    {"i", style<2, true>},
    {"/i", style<2, false>},
    {"ol ", with<effect<EffectType::Outline>>},
    {"/ol", endEffect},
    {"so ", with<effect<EffectType::Shadow>>},
    {"/so", endEffect},
    {"offset ", with<offset>},
};

bool TextParser::tag()
{
    auto rest = reader.text.substr(reader.at + 1);
    // lastTagEnd spares the search where no ">" can follow; otherwise a text full of "<" would be
    // searched to its end for each of them.
    size_t end = reader.at < lastTagEnd ? rest.find('>') : rest.npos;
    if (end == rest.npos)
        return false;
    // `end` counts from behind the "<", so 2 more pass both brackets: for "<b>x" at 0 it is 1, and
    // the reader goes on at 3, the "x".
    reader.at += end + 2;
    rest = rest.substr(0, end);
    // The name keeps the blank or "=" that ends it: "size=20" splits into "size=" and "20". If
    // there is neither, npos + 1 wraps to 0 and the whole tag is the name.
    size_t name = rest.find_first_of(" =") + 1;
    if (name == 0)
        name = rest.size();
    // The characters before the tag must become a node while the old style is still in force, as
    // the tags' functions write the style directly.
    save();
    runTag(rest.substr(0, name), rest.substr(name));
    return true;
}

static std::map<std::string, TextParser::TagFun, std::less<>>& addedTags()
{
    // Made at the first call, so a tag can be added while other statics are still being set up.
    static std::map<std::string, TextParser::TagFun, std::less<>> all;
    return all;
}

void TextParser::Reg(const std::string& tag, TagFun fun)
{
    HOTFIX_STATIC(Reg, tag, fun);
    // A later function for the same tag replaces the earlier one. Built-in tags aren't in this
    // map, so they regain their own meaning once it is cleared.
    addedTags()[tag] = std::move(fun);
    qel::endWithScripts([] { return false; }, [] { addedTags().clear(); }); // nobody else adds any
}

void TextParser::runTag(std::string_view name, std::string_view parameter)
{
    HOTFIX(runTag, name, parameter);
    // Added tags come first and can thus cover a built-in one.
    if (auto added = addedTags().find(name); added != addedTags().end())
        return added->second(*this, added->first, TagAttributes(parameter));
    auto tag = std::ranges::find(TextTags::all, name, &TextTags::Tag::name);
    // An unknown tag isn't shown as text either, because the reader has already passed it.
    if (tag == std::end(TextTags::all))
        return Log::Error("tag:{0} param:{1} not find!", name, parameter);
    tag->run(*this, parameter);
}

// Attributes that several tags have

static Color colorOf(const TagAttributes& attributes, std::string_view name, const Color& other)
{
    return ParserColorName(attributes.getValue(name).value_or(""), other);
}

/// With t=1 or t=2 one side follows from the other, in proportion.
static Vector2 sizeOf(const TagAttributes& attributes, Vector2 natural)
{
    // For a natural size of 60 by 40, t=1 with w=30 gives a height of 40 * 30 / 60 = 20, whatever
    // h says; t=2 starts from h instead. A natural side of 0 can't be divided by, so the size
    // stays as read.
    Vector2 size{attributes.getValueAsFloat("w", natural.x),
                 attributes.getValueAsFloat("h", natural.y)};
    int32_t type = attributes.getValueAsInteger("t", 0);
    if (type == 2 && natural.y > 0)
        size.x = natural.x * size.y / natural.y;
    if (type == 1 && natural.x > 0)
        size.y = natural.y * size.x / natural.x;
    return size;
}

static void setSize(RectNode& node, const TagAttributes& attributes, Vector2 natural)
{
    Vector2 size = sizeOf(attributes, natural);
    node.width = size.x;
    node.height = size.y;
}

/// Blinking, colour and movement.
static void setCommon(NodeBase& node, const TagAttributes& attributes)
{
    auto& config = node.config;
    config.isBlink = attributes.getValueAsBool("b", config.isBlink);
    config.fontColor = colorOf(attributes, "c", config.fontColor);
    // Cuts down to an even size around 0: 9 gives half = 4, so it begins at -4 and is 8 long. A
    // missing, zero or negative value leaves this axis as it was.
    auto spread = [&](std::string_view name, float& begin, float& size) {
        int32_t half = attributes.getValueAsInteger(name, -1) / 2;
        if (attributes.getValueAsInteger(name, -1) <= 0)
            return;
        config.isOffset = true;
        begin = float(-half);
        size = half * 2.0f;
    };
    spread("x", config.offsetRect.x, config.offsetRect.width);
    spread("y", config.offsetRect.y, config.offsetRect.height);
}

static ISprite::Pointer spriteOf(const TagAttributes& attributes)
{
    auto name = attributes.getValueAsString("n");
    auto sprite = Tools::GetSprite(name);
    if (!sprite)
        Log::Error("not find sprite:{0}!", name);
    return sprite;
}

template <class Picture>
static Vector2 naturalSize(const Picture& picture)
{
    if constexpr (requires { picture.width(); })
        return {float(picture.width()), float(picture.height())};
    else
        return {float(picture.width), float(picture.height)};
}

// Pictures

void TextTags::sprite(TextParser& parser, Attributes attributes)
{
    // Looked up before the node is made, so an unknown name adds nothing to the text.
    auto sprite = spriteOf(attributes);
    if (!sprite)
        return;
    auto& node = parser.CreateNode<SpriteNode>();
    node.sprite = sprite;
    setSize(node, attributes, naturalSize(*sprite));
    setCommon(node, attributes);
}

void TextTags::rectSprite(TextParser& parser, Attributes attributes)
{
    auto sprite = spriteOf(attributes);
    if (!sprite)
        return;
    auto& node = parser.CreateNode<RectSpriteNode>();
    node.sprite = sprite;
    Vector2 size = sizeOf(attributes, naturalSize(*sprite));
    node.rect = {attributes.getValueAsFloat("px", 0), attributes.getValueAsFloat("py", 0), size.x,
                 size.y};
    setCommon(node, attributes);
}

void TextTags::face(TextParser& parser, Attributes attributes)
{
    auto cartoon = Tools::GetCartoon(attributes.getValueAsString("n"));
    if (!cartoon)
        return;
    auto& node = parser.CreateNode<CartoonNode>();
    node.cartoon = cartoon;
    // The full natural size is the default here, while addCartoon() halves it.
    setSize(node, attributes, naturalSize(*cartoon));
    setCommon(node, attributes);
}

void TextTags::external(TextParser& parser, Attributes attributes)
{
    if (!parser.getExternalNode)
        return Log::Error("external node but getExternalNode is null!");
    auto make = parser.getExternalNode; // it may be replaced from inside
    // For a null element no node is added.
    if (auto element = make(attributes))
        parser.CreateNode<ExternalNode>().node = std::move(element);
}

// Links and places

void TextTags::link(TextParser& parser, Attributes attributes)
{
    auto& node = parser.CreateNode<HyperlinkNode>();
    auto& config = node.config;
    node.d_text = attributes.getValueAsString("t");
    node.d_link = attributes.getValueAsString("l");
    config.fontSize = attributes.getValueAsInteger("fs", config.fontSize);
    // Keeps the two style bits only: 7 becomes 3.
    config.fontStyle = FontStyle(attributes.getValueAsInteger("ft", int32_t(config.fontStyle)) & 3);
    if (auto name = attributes.getValue("fn"))
        if (auto font = Tools::GetFont(*name))
            config.font = font;
    config.fontColor = colorOf(attributes, "fc", config.fontColor);
    // Is given the link's colour as it was just set, so it has to come after that.
    node.hoveColor = colorOf(attributes, "fhc", config.fontColor);
    config.isUnderline = attributes.getValueAsBool("ul", config.isUnderline);
    config.isStrickout = attributes.getValueAsBool("so", config.isStrickout);
}

void TextTags::position(TextParser& parser, Attributes attributes)
{
    auto& node = parser.addBare<SetPosNode>();
    node.d_value = attributes.getValueAsFloat("v", 0);
    node.type = TypePosition(attributes.getValueAsInteger("t", 0));
}

// Styles

void TextTags::color(TextParser& parser, std::string_view parameter)
{
    parser.currentConfig.fontColor = ParserColorName(parameter, parser.currentConfig.fontColor);
}

void TextTags::endColor(TextParser& parser, std::string_view)
{
    // Goes back to the colour at the start, not to that of an enclosing tag: one "</color>" ends
    // nested ones together.
    parser.currentConfig.fontColor = parser.startConfig.fontColor;
}

void TextTags::fontSize(TextParser& parser, std::string_view parameter)
{
    if (auto size = parseNumber<float>(parameter))
        parser.currentConfig.fontSize = saturate<int32_t>(*size);
}

void TextTags::endSize(TextParser& parser, std::string_view)
{
    parser.currentConfig.fontSize = parser.startConfig.fontSize;
}

template <EffectType type>
void TextTags::effect(TextParser& parser, Attributes attributes)
{
    auto& config = parser.currentConfig;
    config.effectType = type;
    config.effectColor = colorOf(attributes, "c", {0, 0, 0, 1});
    config.effectDistance = {attributes.getValueAsFloat("x", 1),
                             attributes.getValueAsFloat("y", 1)};
}

void TextTags::endEffect(TextParser& parser, std::string_view)
{
    // Colour and distance may stay, as the next effect tag sets all three again.
    parser.currentConfig.effectType = EffectType::Null;
}

void TextTags::offset(TextParser& parser, Attributes attributes)
{
    float x = attributes.getValueAsFloat("x", 0), y = attributes.getValueAsFloat("y", 0);
    if (x <= 0 && y <= 0)
        return;
    // The table has no end tag for this, so it holds until the whole style is restored. With x=10
    // y=4 the rect begins at -5, -2 and is 10 wide and 4 high, its middle at 0.
    parser.currentConfig.isOffset = true;
    parser.currentConfig.offsetRect = {-x / 2, -y / 2, x, y};
}

} // namespace QEL
