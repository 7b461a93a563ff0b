/*
 * Plays a finger, a keyboard and an input method against the controls and checks what they show,
 * where the caret stands and what listeners are told. The input field tests share Typing, whose
 * helpers feed in input and, except for tap, run a frame afterwards. Composed text is sent as SDL
 * events, so that its order against keys, taps and loss of focus can be set exactly. Slider,
 * toggles and dropdown are built straight on a TestScreen, with some references between components
 * written through reflection.
 */
#include "engine/draw/screen.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_test.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {

/// A field of 300 x 60 in the lower left corner.
struct Typing {
    // Must stay first: members are built in this order, and those below are made by it or from its
    // objects.
    TestScreen test;
    Image& back = test.addImage("field", {0, 0, 300, 60});
    InputField& field = back.object().add<InputField>();
    Text& text = test.addText("", {10, 0, 280, 60}, &back.object());
    Text& hint = test.addText("hint", {10, 0, 280, 60}, &back.object());

    // Sets both references by field name. The casts are unchecked, so they must match the declared
    // types exactly: the hint is a Text but is stored as a Ref<Graphic>.
    Typing()
    {
        auto& type = field.type();
        *static_cast<Ref<Text>*>(type.field("textComponent")->at(&field)) = &text;
        *static_cast<Ref<Graphic>*>(type.field("placeholder")->at(&field)) = &hint;
        test.engine.frames(2);
    }
    // Takes pixels and runs no frame, so a test can put more input before the next one.
    void tap(Vector2 point)
    {
        test.press(point);
        test.lift(point);
    }
    void type(std::string_view typed)
    {
        input::type(typed);
        test.engine.frames(1);
    }
    // Sends what an input method is still composing; an empty text ends it. The caret counts
    // characters, and with -1 the field puts it behind the composed text.
    void compose(std::string_view text, int caret = -1)
    {
        SDL_Event event{};
        event.type = SDL_TEXTEDITING_EXT;
        // Whoever handles this event frees the string with SDL_free, so it has to be a copy made
        // by SDL. The std::string adds the closing null that a string_view need not have.
        event.editExt.text = SDL_strdup(std::string(text).c_str());
        event.editExt.start = caret;
        event.editExt.length = -1;
        input::handle(event);
        test.engine.frames(1);
    }
    void commit(std::string_view text)
    {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event holds a fixed array. The copy spares its last byte, which is zero from the
        // start, so the text stays terminated; whatever is longer is cut by bytes.
        text.copy(event.text.text, sizeof event.text.text - 1);
        input::handle(event);
        test.engine.frames(1);
    }
    // The key goes down and up within one frame and must still be noticed. The modifiers are let
    // go only after the frame, so that they count as held while the key is handled.
    void key(input::Key key, bool control = false, bool shift = false)
    {
        input::setKey(input::Key::Control, control);
        input::setKey(input::Key::Shift, shift);
        input::setKey(key, true);
        input::setKey(key, false);
        test.engine.frames(1);
        input::setKey(input::Key::Control, false);
        input::setKey(input::Key::Shift, false);
    }
};

} // namespace

TEST(InputField, TakesWhatIsTypedWhileItHasTheFocus)
{
    using input::Key;
    std::vector<std::string> heard; // also of the end: the field loses the focus with its screen
    Typing f;
    f.field.onValueChanged.add([&](std::string text) { heard.push_back(text); });
    f.field.onSelected.add([&] { heard.push_back("selected"); });
    f.field.onDeselected.add([&] { heard.push_back("deselected"); });
    f.type("too early");
    EXPECT_TRUE(f.hint.isEnabled());
    f.tap({100, 30});
    f.type("你好");
    f.key(Key::Left);
    // The line break is dropped, and the rest goes in at the caret between the two characters. It
    // is told as one change.
    f.type("a\n1");
    EXPECT_EQ(f.text.text(), "你a1好");
    EXPECT_FALSE(f.hint.isEnabled());
    f.key(Key::Backspace);
    f.key(Key::Home, false, true); // selects
    // Cuts 你a and leaves 好; pasted at the end it gives 好你a.
    f.key(Key::X, true);
    f.key(Key::End);
    f.key(Key::V, true);
    EXPECT_EQ(f.field.text(), "好你a");
    f.tap({600, 600});
    f.type("too late");
    EXPECT_EQ(heard, (std::vector<std::string>{"selected", "你好", "你a1好", "你a好", "好", "好你a",
                                               "deselected"}));
    f.field.setIntegersOnly(true);
    // The x and the second minus fall out, as a minus may only lead: -123 is left.
    f.field.setText("-12x-3");
    EXPECT_EQ(f.field.text(), "-123");
    size_t told = heard.size();
    // Compared after filtering: without the letters and the space it is -123 again, so nobody is
    // told.
    f.field.setText("-123 pieces");
    EXPECT_EQ(heard.size(), told) << "nothing has changed";
    f.field.setSilently("7");
    EXPECT_EQ(heard.back(), "-123");

    f.tap({100, 30});
    f.back.object().setActive(false); // in the middle of typing
    EXPECT_EQ(heard.back(), "deselected");
    // Switching the object on again does not bring back the focus: the next 1 is lost, and 7 stays
    // until the field is tapped.
    f.back.object().setActive(true);
    f.type("1");
    EXPECT_EQ(f.field.text(), "7");
    f.tap({100, 30});
    f.type("1");
    EXPECT_EQ(f.field.text(), "71");
}

TEST(InputField, ShowsThePartAroundItsCaret)
{
    Typing f;
    f.tap({100, 30});
    f.type(std::string(100'000, 'm') + "end");
    EXPECT_TRUE(f.text.text().ends_with("mend"));
    EXPECT_LE(f.text.preferredWidth(), 280);
    f.key(input::Key::Backspace);
    EXPECT_GT(f.text.preferredWidth(), 250) << "it uses its room";
    // Stretched over the field less 20 units: 300 - 20 = 280 as before, and 180 once the field is
    // 200 wide.
    f.text.rect().place({0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {-20, 0});
    f.back.rect().setSize({200, 60}); // as the window
    f.test.engine.frames(1);
    EXPECT_TRUE(f.text.text().ends_with("men"));
    EXPECT_LE(f.text.preferredWidth(), 180);
    f.back.rect().setSize({300, 60});
    f.test.engine.frames(1);
    f.tap({20, 30});
    f.type("!");
    // The finger lands 10 units into the text, so at most two letters may stand before the mark.
    // If it were missing, find would give npos, which fails too.
    EXPECT_LT(f.text.text().find('!'), 3u) << "where the finger was";
    f.key(input::Key::Home);
    EXPECT_TRUE(f.text.text().starts_with("mmm"));
    f.tap({600, 600});
    for (auto& command : f.test.drawn())
        if (command.texture == f.text.texture()) {
            EXPECT_EQ(command.clip ? command.clip->width : INFINITY, 280)
                << "or it runs over others";
        }
}

TEST(InputField, GoesOnShowingWhatItShowedWithoutTheFocus)
{
    Typing f;
    const std::string typed = "the quick brown fox jumps over the lazy dog";
    auto shown = [&] {
        f.test.engine.frames(1);
        return f.text.text();
    };
    f.tap({100, 30});
    f.type(typed);
    std::string end = shown();
    EXPECT_LT(end.size(), typed.size());
    f.tap({600, 600});
    EXPECT_EQ(shown(), end);
    // The new text begins with the old one, so it counts as its continuation and the end stays in
    // sight.
    f.field.setText(typed + "#12"); // as who picks an emoji
    EXPECT_TRUE(shown().ends_with("dog#12"));
    EXPECT_LE(f.text.preferredWidth(), 280);
    f.text.rect().setWidth(2000);
    EXPECT_EQ(shown(), typed + "#12");
    f.text.rect().setWidth(280);
    EXPECT_TRUE(shown().ends_with("dog#12"));
    EXPECT_LE(f.text.preferredWidth(), 280);

    f.field.setText("a" + typed); // something else
    EXPECT_TRUE(shown().starts_with("athe"));
    f.field.setText("");
    EXPECT_TRUE(f.hint.isEnabled());
}

TEST(InputField, PutsItsCaretWhereTheFingerMeetsALongText)
{
    for (auto alignment :
         {TextAnchor::MiddleLeft, TextAnchor::MiddleCenter, TextAnchor::MiddleRight}) {
        Typing f;
        f.text.setAlignment(alignment);
        f.field.setText("the quick brown fox jumps over the lazy dog");
        f.test.engine.frames(2);
        screen::setSize({400, 800}); // letters get another width
        f.test.engine.frames(2);
        auto edges = f.text.edges();
        // 10 is the left edge of the text in the field; caret(0).x adds where the first letter
        // stands, which depends on the alignment.
        float start = 10 + f.text.caret(0).x;
        size_t before = 0; // a letter that is in sight
        // Stops at the first letter that starts at 260 or beyond, short of the right edge at 290.
        // The field has not had the focus yet and shows its text from the start, so this index
        // holds for the whole text too.
        while (start + edges[before] < 260)
            ++before;
        f.tap(Vector2(start + edges[before] + 1, 30) * f.text.pixelsPerUnit());
        f.type("!");
        EXPECT_EQ(f.field.text().find('!'), before) << int(alignment);
        EXPECT_NE(f.text.text().find('!'), std::string::npos);
    }
}

TEST(InputField, KeepsItsCaretInSightWhereverItsTextStands)
{
    for (auto alignment :
         {TextAnchor::MiddleLeft, TextAnchor::MiddleCenter, TextAnchor::MiddleRight}) {
        Typing f;
        f.text.setAlignment(alignment);
        f.tap({100, 30});
        auto expectCaret = [&](float from, float to) {
            float x = f.test.pixelOf(*f.text.object().find("Caret")).x;
            EXPECT_TRUE(x > from && x < to) << x << " for alignment " << int(alignment);
        };
        f.type("1");
        expectCaret(10, 290);
        f.type(std::string(100, 'm'));
        expectCaret(250, 290);
        f.key(input::Key::Home);
        expectCaret(10, 40);
        // Leaves no room for a single letter: nothing is shown, and keys must still do no harm.
        f.text.rect().setWidth(-10); // in a field that is narrower than its edges
        f.key(input::Key::Home);
        EXPECT_EQ(f.text.text(), "");
    }
}

TEST(InputField, KeepsItsCaretAtTheTextWhenTheWindowChanges)
{
    Typing f;
    f.tap({100, 30});
    f.type("the quick brown fox jumps over the lazy dog, and so on and so forth");
    for (Vector2 size : {Vector2(200, 400), Vector2(1080, 2340)}) { // letters fill whole pixels
        screen::setSize(size);
        f.test.engine.frames(2);
        auto caret = f.text.object().find("Caret")->rect();
        // The caret's position counts from the middle of the 280 wide text, so 140 more makes it
        // the distance from the left edge. With the caret at the end, that is the width of the
        // shown text.
        EXPECT_NEAR(caret->anchoredPosition().x + 140, f.text.preferredWidth(), 2) << size.x;
    }
}

TEST(InputField, ShowsAndKeepsWhatIsComposed)
{
    Typing f;
    auto compose = [&](std::string_view text, int caret = -1) { f.compose(text, caret); };
    f.tap({100, 30});
    f.type("<>");
    f.key(input::Key::Left);
    const std::string long_ = "zhonghuarenmingongheguowansui";
    compose(long_);
    // What is composed shows in the text component alone; the field's own text waits until it is
    // taken.
    EXPECT_EQ(f.field.text(), "<>");
    EXPECT_TRUE(f.text.text().ends_with("wansui"));
    auto caret = [&] { return f.test.pixelOf(*f.text.object().find("Caret")).x; };
    EXPECT_NEAR(caret(), 289, 15) << "behind it, and in the field";
    EXPECT_EQ(input::typingArea().x, 10) << "what was composed first is out of sight";
    compose("你hao", 1);
    // Shown is <你hao>. The method counts characters but edges counts bytes: after < and the three
    // bytes of 你 the caret is at 1 + 3 = 4, and the composed part begins at 1.
    auto edges = f.text.edges();
    EXPECT_NEAR(caret(), 11 + edges[4], 1) << "where the next letter comes";
    EXPECT_NEAR(input::typingArea().x, 10 + edges[1], 1) << "where the method shows its words";
    compose("");
    EXPECT_EQ(f.text.text(), "<>");
    f.type("selected");
    f.key(input::Key::Home, false, true);
    compose("n");
    EXPECT_EQ(f.text.text(), "n>") << "as it will be";
    // Replaces the selection and the composed n, which leaves <> with the caret between.
    f.type("<");
    compose("ni hao");
    f.tap({600, 600}); // as on "send"
    EXPECT_EQ(f.field.text(), "<ni hao>");
    f.tap({100, 30});
    EXPECT_EQ(f.text.text(), "<ni hao>");
    compose(" ma");
    // Fixes " ma" at the end, where it was composed, before the caret goes to the front.
    f.tap({12, 30});
    f.type("!");
    EXPECT_EQ(f.field.text(), "!<ni hao> ma") << "each where it was written";
    compose("?");
    Engine::current().setFocus(false); // to look something up
    // Losing the window's focus has already put the ? into the text, and this empty composition
    // must not take it out again.
    compose("");
    Engine::current().setFocus(true);
    EXPECT_EQ(f.field.text(), "!?<ni hao> ma");
}

/// As Korean methods do when they are stopped.
TEST(InputField, TakesOnceWhatIsComposedAndThenSent)
{
    // A tap takes the composed text at once, yet the method may commit the same text later. That
    // echo must be dropped once and no more: 안녕 stays as it is after the late 녕, while a 녕
    // composed anew goes in at the front.
    Typing f;
    f.tap({100, 30});
    f.commit("안");
    f.compose("녕");
    f.tap({12, 30});
    f.compose("");
    f.commit("녕");
    EXPECT_EQ(f.field.text(), "안녕");
    f.compose("녕");
    f.commit("녕");
    EXPECT_EQ(f.field.text(), "녕안녕") << "this one is new";
    f.compose("하세요");
    f.tap({600, 600});
    f.tap({290, 30});
    // The echo may come in pieces: 하세 and 요 make up the 하세요 already taken and are dropped. The
    // second 요 is beyond it and goes in at the end, where the last tap put the caret.
    f.commit("하세");
    f.commit("요");
    f.commit("요");
    EXPECT_EQ(f.field.text(), "녕하세요안녕요");

    f.compose("!");
    Engine::current().setFocus(false);
    Engine::current().setFocus(true); // by a shortcut, whose keys are still held
    // This key must not end the wait for the echo, or the ! would be there twice.
    SDL_Event held{.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED}};
    held.key.keysym.scancode = SDL_SCANCODE_LGUI;
    input::handle(held);
    f.commit("!");
    EXPECT_EQ(f.field.text(), "녕하세요안녕요!");
}

/// Some methods let the key pass first.
TEST(InputField, TakesWhatIsComposedBeforeTheKeyThatEndsIt)
{
    Typing f;
    f.tap({100, 30});
    f.compose("안");
    // No frame runs until the commit. 안 has to be taken first, then Left steps before it and 1
    // goes in there; the commit is an echo and is dropped, giving 1안. Return then takes 녕 at the
    // caret in the same way.
    input::setKey(input::Key::Left, true);
    input::type("1");
    f.commit("안");
    f.compose("녕");
    input::setKey(input::Key::Return, true);
    f.commit("녕");
    EXPECT_EQ(f.field.text(), "1녕안");
}

TEST(InputField, ShowsWholeCharactersWhenTheTextBeforeThemChanges)
{
    // Replaces the letters from start to 35 by three-byte characters. A view that began at byte 8
    // would be right for start 2, with characters at 2, 5 and 8, but cut one in two for 1 and 3;
    // the three starts cover every remainder.
    for (int start : {1, 2, 3}) {
        Typing f;
        f.tap({100, 30});
        f.type(std::string(80, 'm'));
        f.key(input::Key::Home);
        for (int step = 0; step < 35; ++step)
            f.key(input::Key::Right, false, step >= start);
        f.type("天亮之前守住火光");
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so none may come first.
        EXPECT_NE(uint8_t(f.text.text()[0]) & 0xc0, 0x80) << start;
    }
}

TEST(Controls, TellTheirValueOnceAndWithinTheirBounds)
{
    TestScreen test;
    auto& slider = test.add<Slider>("slider", {0, 0, 200, 20});
    std::vector<float> heard;
    slider.onValueChanged.add([&](float value) { heard.push_back(value); });
    slider.setValue(0.5f);
    slider.setValue(0.5f);
    slider.setValue(7);
    slider.setMaxValue(0.8f);
    slider.setSilently(0.1f);
    // The silent 0.1 did count: the new minimum lifts it to 0.2, and that is told.
    slider.setMinValue(0.2f);
    // Comparisons with NaN are false, so a plain check of the bounds would not stop it. Nothing
    // may be told.
    slider.setValue(NAN);
    EXPECT_EQ(heard, (std::vector<float>{0.5f, 1, 0.8f, 0.2f}));

    auto& group = test.add<ToggleGroup>("group", {0, 0, 10, 10});
    Toggle* toggles[3];
    std::string changes;
    for (int i = 0; i < 3; ++i) {
        toggles[i] = &test.add<Toggle>("toggle", {0, 0, 10, 10});
        toggles[i]->setGroup(&group);
        toggles[i]->onValueChanged.add(
            [&changes, i](bool on) { changes += filled("{0}{1} ", on ? "+" : "-", i); });
    }
    toggles[2]->setIsOn(true);
    toggles[0]->setIsOn(true);
    toggles[0]->setIsOn(false); // one stays on
    // Turns toggle 0 off as well, without a word from either.
    toggles[1]->setSilently(true);
    EXPECT_EQ(changes, "+2 -2 +0 ");
    EXPECT_EQ(group.activeToggles(), std::vector{toggles[1]});
}

TEST(Controls, SlideWithTheFinger)
{
    TestScreen test;
    auto& back = test.addImage("slider", {100, 100, 200, 20});
    auto& slider = back.object().add<Slider>();
    auto& handle = test.addImage("handle", {0, 0, 20, 20}, &back.object());
    *static_cast<Ref<SceneObject>*>(slider.type().field("handle")->at(&slider)) = &handle.object();
    // The reference was written past the slider, so it has to be told.
    slider.onFieldChanged("handle");
    test.engine.frames(2);
    test.press({200, 110});
    EXPECT_NEAR(slider.value(), 0.5f, 0.001);
    // 3 of 200 units add 0.015. The whole width counts: without the handle's 20 it would be 3 /
    // 180, which is out of tolerance.
    test.move({203, 300});
    EXPECT_NEAR(slider.value(), 0.515f, 0.001) << "without a threshold, and beside the slider";
    test.move({900, 300});
    test.lift({900, 300});
    EXPECT_EQ(slider.value(), 1);
    slider.setInteractable(false);
    test.press({110, 110});
    EXPECT_EQ(slider.value(), 1);
}

TEST(Dropdown, ShowsItsOptionsAndTakesOne)
{
    TestScreen test;
    auto& back = test.addImage("dropdown", {0, 500, 200, 50});
    auto& dropdown = back.object().add<Dropdown>();
    auto& caption = test.addText("", {0, 0, 200, 50}, &back.object());
    // Hangs right below the dropdown, at 200 to 500 on the screen. With rows of 50 from the top,
    // the second lies at 400 to 450, where the tap at 425 goes.
    auto& window = test.addImage("list", {0, -300, 200, 300}, &back.object());
    window.object().add<ScrollView>().setContent(
        &test.add("content", {0, 0, 200, 300}, &window.object()));
    auto& list = window.object().add<OptionList>();
    auto& row = test.addText("row", {0, 0, 200, 50}, window.object().child(0));
    // Sets a reference that may be declared in a base class: castObject turns the component's
    // address into that of the field's owner before at() is applied. T comes from the pointer
    // passed and must be the field's declared type.
    auto point = [](Component& of, std::string_view field, auto to) {
        using T = std::remove_pointer_t<decltype(to)>;
        auto found = of.type().field(field);
        *static_cast<Ref<T>*>(found->at(castObject(&of, typeOf<Component>(), *found->owner))) = to;
    };
    point(list, "rowTemplate", &row.object());
    point(dropdown, "list", &list);
    point(dropdown, "captionText", &caption);
    dropdown.onEnabled();
    dropdown.setOptions({{"one"}, {"two"}, {"three"}});
    std::vector<int32_t> heard;
    dropdown.onValueChanged.add([&](int32_t value) { heard.push_back(value); });
    auto tap = [&](Vector2 at) {
        test.engine.frames(2);
        test.press(at);
        test.lift(at);
    };
    EXPECT_EQ(caption.text(), "one");
    EXPECT_FALSE(window.object().activeSelf());
    tap({100, 525});
    EXPECT_TRUE(dropdown.isOpen());
    tap({100, 425});
    EXPECT_EQ(caption.text(), "two");
    EXPECT_FALSE(dropdown.isOpen());
    tap({100, 525});
    tap({600, 1000});
    EXPECT_FALSE(dropdown.isOpen()) << "closed by a press elsewhere";
    // Option 1 was chosen and no longer exists, so the choice falls back to the first. As heard
    // shows, listeners are not told of that.
    dropdown.setOptions({{"only"}});
    EXPECT_EQ(caption.text(), "only");
    EXPECT_EQ(heard, std::vector<int32_t>{1});
}
