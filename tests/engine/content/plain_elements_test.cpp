/*
 * Builds a screen from its class and a template that describes just its title, and checks that the
 * other referenced elements are made and work. The test instantiates the template under a canvas,
 * fills the list, taps elements at their pixels, and lastly looks at colours in the drawn picture.
 * The taps come before the picture, since the toggle's mark is drawn because of one of them.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/types.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_test.h"
#include "test_files.h"

#include <gtest/gtest.h>

namespace {

/// What all screens share.
struct Screen : Component {
    Ref<Button> closeButton;
    // Plain elements are made for fields declared in classes below the returned one. So
    // closeButton, declared here, stays empty when a template lacks it, while the fields of
    // MailScreen are filled.
    const Type* plainElementsFrom() const override { return &typeOf<Screen>(); }
    REFLECT_DERIVED(Screen, Component, closeButton)
};

struct MailList : ListView {
    // Needs a Text somewhere below the row to write into.
    void SetData(ListRow& row, const Any& item) override
    {
        row.object().inChildren<Text>()->setText(item.text());
    }
    REFLECT_DERIVED(MailList, ListView)
};

// A type derived from a stock element: what is made for such a reference must carry this type.
struct CountingToggle : Toggle {
    REFLECT_DERIVED(CountingToggle, Toggle)
};

struct MailScreen : Screen {
    Ref<Text> title;
    Ref<Image> icon;
    Ref<InputField> receiver;
    Ref<Dropdown> kind;
    Ref<CountingToggle> onlyUnread;
    Ref<Slider> size;
    Ref<MailList> mails;
    Ref<ScrollView> content;
    Ref<SceneObject> rewards;
    Ref<Button> send, deleteAll;
    REFLECT_DERIVED(MailScreen, Screen, title, icon, receiver, kind, onlyUnread, size, mails,
                    content, rewards, send, deleteAll)
};

} // namespace

TEST(DrawPlainElements, MakeAScreenWorkFromItsClassAlone)
{
    TestScreen test;
    registerEngineTypes();
    registerTypes({&typeOf<MailScreen>()});
    auto archive = AssetArchive::openFolder(testFile("../content").string());
    std::vector<ContentProblem> problems;
    // The component's title names the child that holds a Text, so no plain one takes its place.
    // The other fields are not mentioned at all.
    Template stored(readTemplate(R"({
        "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
        "MailScreen": {"title": "Title"},
        "children": {"Title": {"Text": {"text": "Mail"}}}})",
                                 "MailScreen", problems));
    auto& screen = *stored.instantiate(&test.canvas.object()).get<MailScreen>();
    EXPECT_EQ(screen.title->text(), "Mail") << "the template's own";
    EXPECT_FALSE(screen.closeButton) << "belongs to the base";
    ASSERT_TRUE(screen.icon && screen.receiver && screen.kind && screen.onlyUnread && screen.size &&
                screen.mails && screen.content && screen.rewards && screen.send);
    screen.mails->items().replace({"one", "two", "three"});
    int sent = 0;
    screen.send->onClick.add([&] { ++sent; });
    // The list has to make its rows, and the layout has to settle, before positions on the screen
    // are asked for.
    test.engine.frames(3);
    // Presses and lifts at the same pixel, which makes a click and not a drag.
    auto tap = [&](SceneObject& object) {
        Vector2 point = test.pixelOf(object);
        test.press(point);
        test.lift(point);
    };
    tap(screen.send->object());
    EXPECT_EQ(sent, 1);
    // A single toggle, the derived one; a second beside it would react to the same tap.
    EXPECT_EQ(screen.onlyUnread->object().getAll<Toggle>().size(), 1u);
    tap(screen.onlyUnread->object());
    EXPECT_TRUE(screen.onlyUnread->isOn());
    tap(screen.mails->row(1)->object());
    EXPECT_EQ(screen.mails->selectedIndex(), 1);

    Window window;
    Pixels picture = window.picture();
    // Saves the picture for a person to look at if the variable is set. The checks below do not
    // depend on it.
    if (const char* folder = std::getenv("PICTURES"))
        files::write(std::string(folder) + "/plain.png", encodePng(picture));
    // Reads the pixel at a distance from the object's own point, for instance 100 pixels to the
    // left, to get past a label or to reach the mark.
    auto colorAt = [&](SceneObject& object, Vector2 beside) {
        Vector2 point = test.pixelOf(object) + beside;
        return picture.at(int(point.x), int(point.y));
    };
    EXPECT_EQ(colorAt(screen.send->object(), {-100, 0}), Color32(61, 111, 165));
    EXPECT_EQ(colorAt(screen.onlyUnread->object(), {-136, 0}), Color32(242, 182, 50)) << "its mark";
    // Row 2 was not tapped, so this is the colour of an unselected row.
    EXPECT_EQ(colorAt(screen.mails->row(2)->object(), {200, 0}), Color32(51, 72, 90));
}
