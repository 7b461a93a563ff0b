/*
 * Turns a string with tags into characters and runs, breaks these into lines and makes quads,
 * sizes and caret places from them. shape() must come first; it measures anew only if something
 * that counts has changed. Breaking waits until a width is known and is kept for that width, so
 * place() and preferredHeight() may each break the lines again. Glyph and line lengths are in
 * pixels of the scaled font and are divided by scale_ on the way out.
 */
#include "engine/ui/text_layout.h"

#include "engine/numbers.h"
#include "engine/text/utf.h"

#include <charconv>

namespace {

constexpr float unlimited = std::numeric_limits<float>::max();
constexpr float rounding = 0.1f; // a rectangle made to measure must hold its text in spite of it

bool isBlank(char32_t c)
{
    return c == ' ' || c == '\t' || c == '\n' || c == '\r' || c == 0x3000;
}

/// Chinese, Japanese and Korean lines may end at any character.
bool breaksAnywhere(char32_t c)
{
    return c >= 0x2e80 && c < 0xfb00;
}

/// Never begins a line.
bool endsPhrase(char32_t c)
{
    static constexpr std::u32string_view all = U"，。、；：！？）》」』】”’…";
    return all.find(c) != all.npos;
}

std::optional<Color32> parseColor(std::string_view hex)
{
    uint32_t value = 0;
    auto end = hex.data() + hex.size();
    if ((hex.size() != 6 && hex.size() != 8) ||
        std::from_chars(hex.data(), end, value, 16).ptr != end)
        return {};
    if (hex.size() == 6)
        value = value << 8 | 0xff;
    return Color32(uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
}

} // namespace

void TextLayout::shape(std::string_view text, const TextSettings& settings)
{
    // Taken before the comparison: the line spacing changes neither the characters nor where lines
    // break.
    spacing_ = settings.lineSpacing;
    // The width counts only for shrinking, so that resizing any other text doesn't measure it
    // again.
    float room = settings.shrinks ? settings.size.x : unlimited;
    if (shaped_ && text == text_ && settings.font == font_ && settings.fontSize == fontSize_ &&
        settings.style == style_ && settings.scale == scale_ && settings.richText == richText_ &&
        room == room_)
        return;
    shaped_ = true;
    text_ = text;
    font_ = settings.font;
    fontSize_ = settings.fontSize;
    room_ = room;
    style_ = settings.style;
    scale_ = settings.scale;
    richText_ = settings.richText;
    fullWidth_.reset();
    measure(fontSize_);
    if (settings.shrinks && room > 0)
        shrink();
}

void TextLayout::shrink()
{
    const float room = room_ + rounding;
    float wide = fullWidth_.emplace(width());
    // Size 40 with a width of 300 and room for 200 is tried at 26 next. Advances needn't scale
    // evenly, so each result is measured and may still be too wide; the limit of size - 1 makes
    // every step smaller, so the loop ends at 1 at the latest.
    for (int32_t size = fontSize_; size > 1 && wide > room; wide = width())
        measure(size = std::clamp(int32_t(size * room / wide), 1, size - 1));
}

void TextLayout::measure(int32_t fontSize)
{
    characters_.clear();
    runs_.clear();
    tags_.clear();
    lines_.clear();
    brokenAt_ = -1;
    if (!font_)
        return;

    runs_.push_back({saturate<int32_t>(fontSize * scale_), {}, 0, 0});
    startRun();
    characters_.reserve(text_.size());
    std::string_view rest = text_;
    while (!rest.empty())
        if (rest[0] != '<' || !richText_ || !takeTag(rest))
            addCharacter(takeCharacter(rest));
}

void TextLayout::startRun()
{
    Run& run = runs_.back();
    run.lineHeight = font_->lineHeight(run.size);
    run.ascent = font_->ascent(run.size);
}

void TextLayout::addCharacter(char32_t code)
{
    const Run& run = runs_.back();
    // Control characters get no glyph and no width, but keep their place, so that breakLines() can
    // find the '\n'.
    auto glyph = code < ' ' ? nullptr : font_->need(code, run.size, style_);
    characters_.push_back({code, glyph ? glyph->advance : int16_t(0), uint16_t(runs_.size() - 1)});
}

/// Whatever is no tag that we know stays text.
bool TextLayout::takeTag(std::string_view& rest)
{
    // A tag must close within 32 bytes, so a lone '<' costs no search through the whole text. The
    // limit of runs keeps their index within the 16 bits that a character has for it.
    size_t close = rest.substr(0, 32).find('>');
    if (close == rest.npos || runs_.size() >= 0xffff)
        return false;
    std::string_view tag = rest.substr(1, close - 1);
    if (tag.starts_with('/')) {
        // Only the innermost tag can be closed: a closing color inside an open size stays text.
        if (tags_.empty() || tags_.back().first != tag.substr(1))
            return false;
        runs_.push_back(tags_.back().second);
        tags_.pop_back();
    } else {
        // A copy: if the tag turns out to be wrong, nothing has changed yet and the caller takes
        // the '<' as a character.
        Run run = runs_.back();
        if (tag.starts_with("color=#")) {
            run.color = parseColor(tag.substr(7));
            if (!run.color)
                return false;
        } else if (tag.starts_with("size=")) {
            int32_t size = 0;
            auto digits = tag.substr(5);
            auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size);
            if (error != std::errc() || end != digits.data() + digits.size() || size <= 0)
                return false;
            // Sizes in tags shrink in proportion: if the base went from 40 to 20, a size of 30
            // becomes 15.
            bool shrinks = room_ < unlimited; // with the rest of the text
            float scale = shrinks ? float(runs_.front().size) / fontSize_ : scale_;
            run.size = saturate<int32_t>(size * scale);
        } else {
            return false;
        }
        tags_.emplace_back(tag.substr(0, tag.find('=')), runs_.back());
        runs_.push_back(run);
        startRun();
    }
    rest.remove_prefix(close + 1);
    return true;
}

/// In units, of the longest line before any wrapping.
float TextLayout::width() const
{
    int64_t widest = 0, width = 0;
    for (auto& character : characters_) {
        width = character.code == '\n' ? 0 : width + character.advance;
        widest = std::max(widest, width);
    }
    return scale_ > 0 ? widest / scale_ : 0;
}

float TextLayout::preferredHeight(float width)
{
    breakLines(width * scale_);
    return scale_ > 0 && !characters_.empty() ? height(lines_.size()) / scale_ : 0;
}

float TextLayout::height(size_t lines) const
{
    float sum = 0;
    for (size_t i = 0; i < lines; ++i)
        sum += i ? lineStep(lines_[i]) : lines_[i].height;
    return sum;
}

void TextLayout::closeLine(uint32_t first, uint32_t end, int32_t width)
{
    Line line{first, end, width, 0, 0};
    auto include = [&](const Run& run) {
        line.height = std::max(line.height, run.lineHeight);
        line.ascent = std::max(line.ascent, run.ascent);
    };
    // A line without characters, as after a last '\n', takes its height from the last run.
    if (first < end)
        for (size_t run = characters_[first].run; run <= characters_[end - 1].run; ++run)
            include(runs_[run]);
    else
        include(runs_.back());
    lines_.push_back(line);
}

// Fills each line as far as it goes and, when a character no longer fits, ends it at the last
// place where it may break. With advances of 10 and a width of 35, "ab cd" may break after the
// blank, at pen 30; c would reach 40, so the first line ends there with a width of 20 and c starts
// the next one at 0.
void TextLayout::breakLines(float width)
{
    width += rounding;
    if (!font_ || width == brokenAt_)
        return;
    brokenAt_ = width;
    lines_.clear();

    auto count = uint32_t(characters_.size());
    uint32_t first = 0, mayBreak = 0;    // the last place in the line where the next one may begin
    int32_t pen = 0, atBreak = 0;        // the pen there
    int32_t shown = 0, shownAtBreak = 0; // up to the last character that is no blank
    for (uint32_t i = 0; i < count; ++i) {
        auto& character = characters_[i];
        if (character.code == '\n') {
            // The '\n' belongs to the line that it ends. Blanks before it count in the width,
            // unlike those where a line wraps.
            closeLine(first, i + 1, pen);
            first = mayBreak = i + 1;
            pen = shown = 0;
            continue;
        }
        bool blank = isBlank(character.code);
        if (breaksAnywhere(character.code) && !endsPhrase(character.code) && i > first) {
            mayBreak = i;
            atBreak = pen;
            shownAtBreak = shown;
        }
        // Blanks don't wrap but run over the edge. A character wider than the whole line stays
        // alone on it, since i > first fails; without that test the loop would never end.
        while (!blank && i > first && float(pen + character.advance) > width) {
            if (mayBreak == first) { // one long word
                mayBreak = i;
                atBreak = pen;
                shownAtBreak = shown;
            }
            closeLine(first, mayBreak, shownAtBreak);
            first = mayBreak;
            pen -= atBreak;
        }
        pen += character.advance;
        if (!blank)
            shown = pen;
        char32_t next = i + 1 < count ? characters_[i + 1].code : 0;
        // No break is offered if the next character ends a phrase, so that 。 stays with the
        // character before it.
        if (blank || (breaksAnywhere(character.code) && !endsPhrase(next))) {
            mayBreak = i + 1;
            atBreak = pen;
            shownAtBreak = shown;
        }
    }
    closeLine(first, count, pen);
}

/// The first one always counts.
size_t TextLayout::linesWithin(float height) const
{
    float sum = 0;
    for (size_t i = 0; i < lines_.size(); ++i) {
        sum += i ? lineStep(lines_[i]) : lines_[i].height;
        // Half a pixel too much is forgiven, so that rounding doesn't cost a line.
        if (i > 0 && sum > height + 0.5f)
            return i;
    }
    return lines_.size();
}

TextLayout::Placement TextLayout::place(const TextSettings& settings)
{
    breakLines(settings.wraps ? settings.size.x * scale_ : unlimited);
    float room = settings.size.y * scale_;
    size_t shown = settings.truncates ? linesWithin(room) : lines_.size();
    int row = int(settings.anchor) / 3;
    // Anchors count three to a row from the top. With a height of 100, a pivot of 0.5 and lines of
    // 40 in all, row 2 gives 50 - 2 * 60 / 2 = -10, and the lines end at the lower edge, -50.
    return {(1 - settings.pivot.y) * room - row * (room - height(shown)) / 2, shown};
}

float TextLayout::indent(const Line& line, const TextSettings& settings) const
{
    int column = int(settings.anchor) % 3;
    float room = settings.size.x * scale_;
    return std::round(column * (room - line.width) / 2 - settings.pivot.x * room);
}

/// Moves the glyphs to where the lines would stand: their outermost edges count.
float TextLayout::geometryShift(const TextSettings& settings, const Placement& placement)
{
    if (!settings.alignByGeometry || !placement.lines)
        return 0;
    float top = -unlimited, bottom = unlimited, edge = 0;
    for (size_t i = 0; i < placement.lines; ++i) {
        auto& line = lines_[i];
        edge -= i ? lineStep(line) : line.height;
        float baseline = edge + line.height - line.ascent;
        for (uint32_t at = line.first; at < line.end; ++at) {
            auto& character = characters_[at];
            auto glyph = font_->need(character.code, runs_[character.run].size, style_);
            if (!glyph || glyph->maxY == glyph->minY)
                continue;
            top = std::max(top, baseline + glyph->maxY);
            bottom = std::min(bottom, baseline + glyph->minY);
        }
    }
    if (top < bottom)
        return 0;
    int row = int(settings.anchor) / 3;
    float full = height(placement.lines);
    // Measured from the top of the lines. With top -5, bottom -35 and full 40 the shift is 5 for
    // the upper row, 0 for the middle one and -5 for the lower.
    return row == 0 ? -top : row == 1 ? -(top + bottom + full) / 2 : -full - bottom;
}

void TextLayout::addTo(MeshBuilder& mesh, const TextSettings& settings, bool breaks)
{
    if (!font_ || scale_ <= 0)
        return;
    size_t start = mesh.vertices.size();
    uint32_t version;
    int tries = 0;
    do { // once more if the glyphs moved on their texture meanwhile
        // need() may rebuild the texture while the quads are being written, and those already
        // written would then show wrong parts of it. Each try starts over from the same place in
        // the mesh.
        version = font_->version();
        mesh.vertices.resize(start);
        Placement placement = place(settings);
        float edge = placement.top + geometryShift(settings, placement);
        size_t last = placement.lines ? lines_[placement.lines - 1].end : 0;
        mesh.vertices.resize(start + last * 4);
        Vertex* out = mesh.vertices.data() + start;
        for (size_t i = 0; i < placement.lines; ++i) {
            auto& line = lines_[i];
            edge -= i ? lineStep(line) : line.height;
            float baseline = std::round(edge + line.height - line.ascent);
            addLine(out, line, {indent(line, settings), baseline}, settings, breaks);
        }
        mesh.vertices.resize(out - mesh.vertices.data());
    } while (version != font_->version() && ++tries < 3);

    size_t quads = (mesh.vertices.size() - start) / 4, at = mesh.indices.size();
    mesh.indices.resize(at + quads * 6);
    for (auto corner = uint32_t(start); quads--; corner += 4)
        for (uint32_t offset : {0, 1, 2, 2, 3, 0})
            mesh.indices[at++] = corner + offset;
}

void TextLayout::addLine(Vertex*& out, const Line& line, Vector2 pen, const TextSettings& settings,
                         bool breaks)
{
    float unit = 1 / scale_;
    for (uint32_t i = line.first; i < line.end; ++i) {
        auto& character = characters_[i];
        // With breaks, a '\n' has its quad, too, so quads and characters keep the same index.
        if (character.code == '\n' && !breaks)
            continue;
        auto& run = runs_[character.run];
        Color32 color = settings.color;
        if (run.color) {
            color = *run.color;
            // Both alphas count: 128 in the tag and 128 in the settings give 64, so a fading text
            // takes its coloured parts along.
            color.a = uint8_t(color.a * settings.color.a / 255);
        }
        static const Glyph none;
        // Asked again instead of kept from measuring, since glyphs may have moved on the texture
        // since then.
        auto drawn = character.code < ' ' ? nullptr : font_->need(character.code, run.size, style_);
        const Glyph& glyph = drawn ? *drawn : none;
        float left = (pen.x + glyph.minX) * unit, right = (pen.x + glyph.maxX) * unit;
        float top = (pen.y + glyph.maxY) * unit, bottom = (pen.y + glyph.minY) * unit;
        *out++ = {{left, top}, color, glyph.corners[0]};
        *out++ = {{right, top}, color, glyph.corners[1]};
        *out++ = {{right, bottom}, color, glyph.corners[2]};
        *out++ = {{left, bottom}, color, glyph.corners[3]};
        pen.x += character.advance;
    }
}

Vector3 TextLayout::caret(size_t character, const TextSettings& settings)
{
    if (!font_ || scale_ <= 0)
        return {};
    Placement placement = place(settings);
    float top = placement.top;
    for (size_t i = 0; i < lines_.size(); ++i) {
        auto& line = lines_[i];
        top -= i ? lineStep(line) : line.height;
        // An index at a line's end belongs to the start of the next line; the last line takes
        // whatever lies beyond it.
        if (character >= line.end && i + 1 < lines_.size())
            continue;
        float x = indent(line, settings);
        for (size_t at = line.first; at < std::min<size_t>(character, line.end); ++at)
            x += characters_[at].advance;
        return {x / scale_, top / scale_, line.height / scale_};
    }
    return {};
}

// Gives one place for each byte of the text and one for its end, as if on a single line. At scale
// 1, "éa" with é of two bytes and advance 10 and a of advance 8 gives 0, 0, 10, 18. One character
// is taken from the text for each in characters_, so the places hold only if no tags were left
// out.
std::vector<float> TextLayout::edges() const
{
    std::vector<float> edges;
    edges.reserve(text_.size() + 1);
    const float unit = scale_ > 0 ? 1 / scale_ : 0;
    int64_t pen = 0;
    std::string_view rest = text_;
    for (auto& character : characters_) {
        takeCharacter(rest);
        edges.resize(text_.size() - rest.size(), float(pen) * unit);
        pen += character.advance;
    }
    edges.resize(text_.size() + 1, float(pen) * unit);
    return edges;
}
