/*
 * Edits one line of UTF-8 text. Typed and pasted text passes a filter, replaces the selection and
 * is redrawn before `onValueChanged` fires. A redraw measures the whole line, input-method
 * composition included, then cuts it to the part around the caret. Places in `text_` are byte
 * offsets, while `edges_` counts the composition too, so `shownPlace` and `shownCaret` translate.
 * Marks and pointer lookups read `edges_` and `firstShown_`, so they need a redraw before them.
 */
#include "engine/ui/input_field.h"

#include "engine/time/clock.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"

using input::Key;

static constexpr float caretWidth = 2; // units

// The text

std::string InputField::accepted(std::string_view typed, size_t at) const
{
    std::string out;
    for (char c : typed) {
        if (uint8_t(c) < ' ' || c == 127)
            continue;
        // With integers only, a minus passes at place 0 alone: "-5" typed there stays "-5", at
        // place 3 it becomes "5".
        bool digit = c >= '0' && c <= '9', sign = c == '-' && at + out.size() == 0;
        if (!integersOnly_ || digit || sign)
            out += c;
    }
    return out;
}

void InputField::set(std::string_view text, bool notify)
{
    std::string taken = accepted(text, 0);
    if (taken == text_)
        return;
    // Without focus the caret decides which end is in sight: "he" grown to "hello" puts it at 5,
    // while an unrelated text starts at 0.
    bool isContinued = !text_.empty() && taken.starts_with(text_);
    text_ = std::move(taken);
    caret_ = anchor_ = focused_ || isContinued ? text_.size() : 0; // this end is shown
    show();
    if (notify)
        onValueChanged.fire(text_);
}

void InputField::insert(std::string_view typed)
{
    // The caret may lie on either side of the anchor. An empty addition still deletes a selection,
    // which cutting and the delete keys rely on.
    size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
    std::string added = accepted(typed, from);
    if (from == to && added.empty())
        return;
    text_.replace(from, to - from, added);
    caret_ = anchor_ = from + added.size();
    show();
    onValueChanged.fire(text_);
}

size_t InputField::step(size_t from, int characters) const
{
    // Continuation bytes of UTF-8 have the form 10xxxxxx, so one step from 0 over a two-byte
    // letter gives 2.
    auto inside = [&](size_t at) { return at < text_.size() && (text_[at] & 0xc0) == 0x80; };
    for (; characters > 0 && from < text_.size(); --characters)
        do
            ++from;
        while (inside(from));
    for (; characters < 0 && from > 0; ++characters)
        do
            --from;
        while (from > 0 && inside(from));
    return from;
}

// Typing

void InputField::onUpdateSelected(EventData& event)
{
    if (!focused_)
        return;
    event.used = true; // the arrow keys move the caret
    auto typed = input::typed();
    for (auto& key : typed) {
        // A listener or a key such as Return may have ended typing in the middle of the batch; the
        // rest is dropped.
        if (!focused_)
            return;
        key.key == Key::None ? insert(key.text) : press(key);
    }
    if (input::composition() != composition_) {
        if (composition_.text.empty())
            insert(""); // it stands where the selection was
        composition_ = input::composition();
        show();
    }
    showCaret();
}

void InputField::onUpdate()
{
    // Without focus and with the caret at 0 the text is shown from its start and uncut, so a new
    // width changes nothing.
    bool mayScroll = focused_ || caret_ > 0;
    if (mayScroll && textComponent_ && room() != shownRoom_)
        show();
}

void InputField::press(const input::Typed& key)
{
    // Without a selection, one character is selected first and then deleted. Where there is none
    // to remove, `step` stays put and `insert` returns without an event.
    auto remove = [&](int characters) {
        if (caret_ == anchor_)
            anchor_ = step(caret_, characters);
        insert("");
    };
    switch (key.key) {
    case Key::Left:
        return moveCaret(step(caret_, -1), key.shift);
    case Key::Right:
        return moveCaret(step(caret_, 1), key.shift);
    case Key::Home:
        return moveCaret(0, key.shift);
    case Key::End:
        return moveCaret(text_.size(), key.shift);
    case Key::Backspace:
        return remove(-1);
    case Key::Delete:
        return remove(1);
    case Key::Return:
    case Key::KeypadReturn:
    case Key::Escape:
        return endTyping();
    default:
        break;
    }
    if (!key.control)
        return;
    if (key.key == Key::A) {
        anchor_ = 0;
        caret_ = text_.size();
    } else if (key.key == Key::C) {
        copySelection();
    } else if (key.key == Key::X) {
        copySelection();
        insert("");
    } else if (key.key == Key::V) {
        insert(input::clipboard());
    }
}

void InputField::copySelection() const
{
    size_t from = std::min(caret_, anchor_), to = std::max(caret_, anchor_);
    if (from < to)
        input::setClipboard(text_.substr(from, to - from));
}

void InputField::moveCaret(size_t place, bool select)
{
    caret_ = place;
    if (!select)
        anchor_ = place;
    show();
}

// The focus

void InputField::onPointerDown(PointerEvent& event)
{
    bool hadFocus = focused_;
    Control::onPointerDown(event); // selects it
    // The press that gives the focus gets its caret placed in `onSelect`, a later one below.
    if (!hadFocus || !focused_)
        return;
    if (!input::composition().text.empty()) { // or it would go where the finger is
        keepComposed();
        input::startTyping();
    }
    moveCaret(placeUnder(event), false);
}

void InputField::onDrag(PointerEvent& event)
{
    if (focused_)
        moveCaret(placeUnder(event), true);
}

void InputField::onSelect(EventData& event)
{
    Control::onSelect(event);
    if (!isUsable() || focused_)
        return;
    show(); // its letters may have another width by now
    focused_ = true;
    auto finger = dynamic_cast<const PointerEvent*>(&event);
    moveCaret(finger ? placeUnder(*finger) : text_.size(), false);
    input::startTyping();
    onSelected.fire();
}

void InputField::onDeselect(EventData& event)
{
    Control::onDeselect(event);
    // `endTyping` may lead here twice; the second time ends here, so `onDeselected` fires once.
    if (!std::exchange(focused_, false))
        return;
    keepComposed();
    show();
    onDeselected.fire();
}

/// Input methods forget it when the window loses the focus.
void InputField::onApplicationFocus(bool hasFocus)
{
    if (focused_)
        hasFocus ? input::startTyping() : keepComposed();
}

/// What stands in the field counts.
void InputField::keepComposed()
{
    // Cleared first, or the redraw inside `insert` would show the composed text twice, in `text_`
    // and as the composition.
    composition_ = {};
    if (std::string composed = input::composition().text; !composed.empty())
        insert(composed);
    input::stopTyping();
}

void InputField::endTyping()
{
    EventData event;
    if (auto system = EventSystem::current(); system && system->selected() == &object())
        system->select(nullptr);
    onDeselect(event); // a hidden one gets no events
}

void InputField::onEnabled()
{
    Control::onEnabled();
    show();
}

void InputField::onDisabled()
{
    endTyping();
    Control::onDisabled();
}

void InputField::onFieldChanged(std::string_view name)
{
    Control::onFieldChanged(name);
    // A text written from outside may be shorter, and `show` needs the caret inside it:
    // `std::string::insert` throws for a place beyond the end.
    moveCaret(focused_ ? text_.size() : 0, false);
}

// What is seen

/// More would push the caret out of a text that is aligned to the middle or to the right.
static size_t endOfFitting(const std::vector<float>& edges, size_t first, float room)
{
    // Finds the last edge within the room, then the first byte that has this edge, so a letter
    // whose bytes share one isn't split. Edges 0, 10, 10, 20 and a room of 15 from the start give
    // 1. A room of at least 0 makes sure that an edge lies before `beyond`.
    auto beyond = std::ranges::upper_bound(edges, edges[first] + std::max(room, 0.0f));
    auto end = beyond == edges.end() ? beyond - 1 : std::ranges::lower_bound(edges, beyond[-1]);
    return std::max(size_t(end - edges.begin()), first);
}

void InputField::show()
{
    if (placeholder_)
        placeholder_->setEnabled(text_.empty() && composition_.text.empty());
    if (!textComponent_)
        return;
    auto& shown = *textComponent_;
    shown.setRichText(false);
    shown.setHorizontalOverflow(true);
    if (!shown.object().get<RectMask>())
        shown.object().add<RectMask>();
    std::string all = text_;
    all.insert(caret_, composition_.text);
    // The whole line is set to be measured, then set again after the cut, since `edges_` must
    // cover what is out of sight too.
    shown.setText(all);
    edges_ = shown.edges();
    shownRoom_ = room();
    firstShown_ = firstToShow();
    size_t end = focused_ ? endOfFitting(edges_, firstShown_, shown.rect().size().x) : all.size();
    shown.setText(std::string_view(all).substr(firstShown_, end - firstShown_));
    showCaret();
}

/// In units, and the pixels of one: letters are a bit wider or narrower on another screen.
Vector2 InputField::room() const
{
    return {textComponent_->rect().size().x, textComponent_->pixelsPerUnit()};
}

/// Scrolls no further than the caret needs, and leaves no room unused.
size_t InputField::firstToShow() const
{
    float room = textComponent_->rect().size().x - caretWidth;
    // Gives the earliest start from which a place still fits. With edges 0, 10, 20, 30, 40, 50 and
    // 30 units of room, a caret at 5 moves the start from 0 to 2; going back to 1 then pulls it to
    // 1.
    auto toShow = [&](size_t end) {
        return size_t(std::ranges::lower_bound(edges_, edges_[end] - room) - edges_.begin());
    };
    size_t caret = shownCaret();
    // The second term pulls the start back when the text got shorter. The last one keeps it from
    // passing the caret and the index valid even if there is no room.
    size_t first =
        std::min({std::max(firstShown_, toShow(caret)), toShow(edges_.size() - 1), caret});
    return size_t(std::ranges::lower_bound(edges_, edges_[first]) - edges_.begin());
}

size_t InputField::shownPlace(size_t place) const
{
    // Places from the caret on move behind the composition: with the caret at 2 and 3 composed
    // bytes, 1 stays 1 and 2 becomes 5.
    return std::min(place + (place < caret_ ? 0 : composition_.text.size()), edges_.size() - 1);
}

size_t InputField::shownCaret() const
{
    return std::min(caret_ + composition_.caret, edges_.size() - 1);
}

/// From the pivot of the text.
float InputField::xOf(size_t shown) const
{
    // `caret(0)` belongs to the cut text, which begins at `firstShown_`, so the edge is taken
    // relative to that one.
    return textComponent_->caret(0).x + edges_[shown] - edges_[firstShown_];
}

/// From where the composition begins.
void InputField::showTypingArea() const
{
    // The composition may begin left of what is shown; the area then starts at the first letter in
    // sight.
    float start = xOf(std::clamp(caret_, firstShown_, edges_.size() - 1));
    Rect field = object().rect()->rect();
    Vector2 low = screenPoint::of(object(), field.min()),
            high = screenPoint::of(object(), field.max());
    low.x = screenPoint::of(textComponent_->object(), {start, 0}).x;
    input::setTypingArea({low.x, low.y, std::max(high.x - low.x, 1.0f), high.y - low.y});
}

size_t InputField::placeUnder(const PointerEvent& event) const
{
    if (!textComponent_)
        return text_.size();
    auto local =
        screenPoint::toLocal(textComponent_->object(), event.position, event.pressCamera());
    if (!local)
        return caret_;
    float wanted = local->x - textComponent_->caret(0).x + edges_[firstShown_];
    auto distance = [&](size_t place) { return std::abs(edges_[shownPlace(place)] - wanted); };
    size_t best = 0;
    // Of equally near places the first wins, which is a letter's first byte when its bytes share
    // an edge.
    for (size_t at = 1; at <= text_.size(); ++at)
        if (distance(at) < distance(best))
            best = at;
    return best;
}

Image& InputField::mark(Ref<Image>& image, std::string_view name, const Color& color)
{
    if (!image) {
        auto& object = SceneObject::create(name, &textComponent_->object());
        image = &object.add<Image>();
        image->setSprite(&Sprite::white());
        image->setHitTarget(false);
    }
    image->setColor(color);
    return *image;
}

void InputField::showCaret()
{
    if (!textComponent_ || !isActiveAndEnabled())
        return;
    auto place = [&](Image& image, float from, float width, bool seen) {
        auto& text = *textComponent_;
        Vector3 line = text.caret(0);
        Vector2 middle = text.rect().rect().center();
        // The marks are anchored at the middle of the text's rectangle, so their centre is
        // measured from there: left edge 10, width 2 and middle 50 give -39.
        Vector2 at{from + width / 2 - middle.x, line.y + line.z / 2 - middle.y};
        image.rect().place({0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, at, {width, line.z});
        image.renderer().setAlpha(seen ? 1 : 0);
    };
    bool blink = std::fmod(Clock::time(), 1.0) < 0.5;
    float edge = textComponent_->rect().rect().max().x - caretWidth;
    // No mark is made before the first focus, but an existing one is still placed afterwards, to
    // turn it transparent.
    if (focused_ || caretMark_)
        place(mark(caretMark_, "Caret", textComponent_->color()), std::min(xOf(shownCaret()), edge),
              caretWidth, focused_ && blink);
    if (focused_)
        showTypingArea();
    if (caret_ == anchor_ && !selectionMark_)
        return;
    auto [first, last] = std::minmax(caret_, anchor_);
    float from = xOf(shownPlace(first)), to = xOf(shownPlace(last));
    place(mark(selectionMark_, "Selection", selectionColor_), from, to - from,
          focused_ && caret_ != anchor_);
}

DESCRIBE(InputField);
DESCRIBE(Ref<InputField>);
