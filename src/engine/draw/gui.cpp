/*
 * Draws controls that exist just for the pass in which they are called. `pass` empties the draw
 * group, works out the pointer and calls the users; their calls add quads and text to the group,
 * which `draw` then shows on the overlay. What lasts between passes lies in one shared `State`,
 * above all the pointer and the content heights of scrolling areas, which are told apart by the
 * order in which they begin.
 */
#include "engine/draw/gui.h"

#include "engine/draw/draw_device.h"
#include "engine/draw/draw_group.h"
#include "engine/draw/drawing.h"
#include "engine/draw/screen.h"
#include "engine/guard.h"
#include "engine/platform/input.h"
#include "engine/scene/component.h"
#include "engine/ui/text_layout.h"

namespace {

struct Pointer {
    Vector2 position, pressed, moved; // y down
    bool held = false, released = false;
};

struct ScrollArea {
    Rect area;
    Vector2 offset;
    float next = 0; // where the next label begins, from the top of the content
};

// `beginScroll` takes this apart by position, so a field added or moved here has to be followed
// there.
struct State {
    std::vector<gui::User*> users;
    DrawGroup group;
    Color color;
    Pointer pointer;
    std::optional<ScrollArea> scroll;
    size_t scrollCount = 0;
    std::vector<float> contentHeights; // of the scrolling areas of the last pass
    TextLayout layout;
};

// Made at the first call, so a `User` can register even while static objects are being
// constructed.
State& state()
{
    static State all;
    return all;
}

} // namespace

static constexpr float fontSizeOfScreen = 1 / 54.0f, margin = 4;

static Pointer nextPointer(const Pointer& last)
{
    Pointer now;
    now.position = {input::pointerPosition().x, screen::size().y - input::pointerPosition().y};
    now.held = input::isMouseHeld(0);
    // A touch overrules the mouse button. One that has ended can still be listed, and counts as
    // let go.
    if (input::hasTouch() && !input::touches().empty()) {
        auto phase = input::touches()[0].phase;
        now.held = phase != input::Touch::Ended && phase != input::Touch::Canceled;
    }
    bool began = now.held && !last.held;
    now.released = last.held && !now.held;
    now.pressed = began ? now.position : last.pressed;
    // A new press moves nothing; otherwise a finger set down elsewhere would scroll by its
    // distance from the last position.
    now.moved = began ? Vector2() : now.position - last.position;
    return now;
}

/// From the place as it is called for to the screen, where y grows upwards.
static Rect onScreen(Rect place)
{
    if (auto& scroll = state().scroll) {
        place.x += scroll->area.x - scroll->offset.x;
        place.y += scroll->area.y - scroll->offset.y;
    }
    // On a screen 1080 high, a place at y 100 with height 50 gets its lower edge at 1080 - 100 -
    // 50 = 930.
    return {place.x, screen::size().y - place.y - place.height, place.width, place.height};
}

static std::optional<Rect> clip()
{
    auto& scroll = state().scroll;
    if (!scroll)
        return {};
    const Rect& area = scroll->area;
    return Rect{area.x, screen::size().y - area.y - area.height, area.width, area.height};
}

static void fill(const Rect& place, const Color& color)
{
    MeshBuilder quad;
    quad.addQuad(onScreen(place), color, {0, 0, 1, 1});
    state().group.add({.mesh = &quad, .material = &Material::ui(), .clip = clip()});
}

static TextSettings settingsFor(Vector2 size, TextAnchor anchor)
{
    TextSettings settings;
    settings.font = Font::any();
    // A height of 1080 gives 20; below 540 the size stays at 10.
    settings.fontSize = std::max(int32_t(screen::size().y * fontSizeOfScreen), 10);
    settings.richText = false;
    settings.truncates = false;
    settings.shrinks = anchor == TextAnchor::MiddleCenter; // to stay on its button
    settings.anchor = anchor;
    settings.size = size;
    settings.color = state().color;
    return settings;
}

static void write(const Rect& place, std::string_view text, TextAnchor anchor)
{
    TextSettings settings = settingsFor(place.size(), anchor);
    if (!settings.font)
        return;
    MeshBuilder mesh;
    auto& layout = state().layout;
    layout.shape(text, settings);
    layout.addTo(mesh, settings, false);
    Vector2 corner = onScreen(place).min();
    state().group.add({.mesh = &mesh,
                       .place = Matrix4::placement(corner, {}, {1, 1, 1}),
                       .material = &settings.font->material(),
                       .clip = clip()});
}

void gui::setColor(const Color& color)
{
    state().color = color;
}

void gui::label(const Rect& place, std::string_view text)
{
    write(place, text, TextAnchor::UpperLeft);
}

bool gui::button(const Rect& place, std::string_view text)
{
    auto& [position, pressed, moved, held, released] = state().pointer;
    // The press has to begin on the button as well, so a pointer that slides onto it and lets go
    // triggers nothing.
    bool inside = place.contains(position) && place.contains(pressed);
    fill(place, held && inside ? Color{0.15f, 0.15f, 0.15f, 0.9f} : Color{0.3f, 0.3f, 0.3f, 0.9f});
    write(place, text, TextAnchor::MiddleCenter);
    return released && inside;
}

Vector2 gui::beginScroll(const Rect& area, Vector2 position)
{
    auto& [users, group, color, pointer, scroll, count, heights, layout] = state();
    heights.resize(std::max(heights.size(), count + 1));
    // A finger moving down lowers the offset, so the content follows it. What counts is where the
    // press began, even if the finger has since left the area.
    if (pointer.held && area.contains(pointer.pressed))
        position.y -= pointer.moved.y;
    if (area.contains(pointer.position))
        position.y -= input::mouseScroll().y * area.height / 10;
    // The height is the last pass's, as this one's labels are still to come: content of 500 in an
    // area of 300 allows 0 to 200. An area not measured yet has height 0 and stays at the top.
    position.y = std::clamp(position.y, 0.0f, std::max(heights[count] - area.height, 0.0f));
    scroll = {area, position};
    return position;
}

void gui::label(std::string_view text, float width)
{
    auto& scroll = state().scroll;
    TextSettings settings = settingsFor({width, 0}, TextAnchor::UpperLeft);
    if (!scroll || !settings.font)
        return;
    state().layout.shape(text, settings);
    float height = state().layout.preferredHeight(width);
    // With offset 100 and an area 300 high, a label from 80 to 110 shows, and one that starts at
    // 400 does not.
    bool visible = scroll->next + height > scroll->offset.y &&
                   scroll->next < scroll->offset.y + scroll->area.height;
    if (visible)
        write({margin, scroll->next, width, height}, text, TextAnchor::UpperLeft);
    // Hidden labels count too, or the content would be measured too short to be scrolled to its
    // end.
    scroll->next += height + margin;
}

void gui::endScroll()
{
    auto& all = state();
    if (!all.scroll)
        return;
    all.contentHeights[all.scrollCount++] = all.scroll->next;
    all.scroll.reset();
}

gui::User::User()
{
    state().users.push_back(this);
}

gui::User::~User()
{
    std::erase(state().users, this);
}

void gui::pass()
{
    auto& all = state();
    all.group.clear();
    all.color = {};
    all.scrollCount = 0;
    all.pointer = nextPointer(all.pointer);
    // A user may create or destroy others, so the loop runs over a copy. New ones wait for the
    // next pass, and the search compares addresses without touching an object that is gone.
    auto present = all.users;
    for (User* user : present) {
        if (std::ranges::find(all.users, user) == all.users.end())
            continue; // destroyed by one before it
        // A user that is no component can't be disabled and is called in each pass.
        auto component = dynamic_cast<Component*>(user);
        if (!component || component->isActiveAndEnabled())
            guarded([&] { user->onGui(); });
        endScroll(); // where an exception skipped it
    }
}

void gui::draw()
{
    if (state().group.batchCount() == 0)
        return;
    DrawPass pass = drawing::overlay();
    state().group.draw(pass, {});
    DrawDevice::current().draw(pass);
}
