/*
 * Loads the gallery from the content folder, puts it on a test screen and tries it as a whole:
 * where its parts lie on several screens, how its controls answer a finger, how a long list
 * scrolls and which colours are drawn. Gallery finds parts by their path below the root, so
 * renaming or moving an object in the content breaks these tests. Its places are in canvas units,
 * while taps go through pixelOf to pixels.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/platform/input.h"
#include "engine/text/text.h"
#include "engine/types.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_test.h"
#include "test_files.h"

#include <gtest/gtest.h>

namespace {

/// The gallery of content/ on a screen of that size.
struct Gallery {
    // The types are registered before the template is loaded, as its components are made from
    // them. The archive is a member and thus open by the time this body runs.
    explicit Gallery(Vector2 size = {750, 1334}) : test(size)
    {
        registerEngineTypes();
        auto stored = archive->loadNow<Template>("Assets/Tovu/UI/Gallery/Gallery.object");
        root = &stored->instantiate(&test.canvas.object());
        test.engine.frames(3);
    }
    SceneObject& find(std::string_view path) { return *root->find(path); }
    /// In canvas units, from the lower left corner of the screen.
    Rect placeOf(std::string_view path)
    {
        auto corners = find(path).rect()->worldCorners();
        auto& canvas = test.canvas.object();
        Vector2 low = canvas.toLocal(corners[0]).xy(), high = canvas.toLocal(corners[2]).xy();
        // Local coordinates count from the pivot, so the canvas's own lower left corner is taken
        // off. With the pivot in the middle of 750 x 1334, that corner is -375,-667, and a point
        // at -345,567 becomes 30,1234.
        Vector2 origin = canvas.rect()->rect().min();
        return {low.x - origin.x, low.y - origin.y, high.x - low.x, high.y - low.y};
    }
    void tap(std::string_view path)
    {
        Vector2 point = test.pixelOf(find(path));
        test.press(point);
        test.lift(point);
    }

    TestScreen test;
    Shared<AssetArchive> archive = AssetArchive::openFolder(testFile("../content").string());
    // Belongs to the canvas it was put under; this is only a way to reach it.
    SceneObject* root;
};

} // namespace

// The canvas keeps at least 750 x 1334 units and grows along the side that has room. 1080 x 2400
// has a scale of 1080 / 750 = 1.44 and is 1666.67 high, so the title rises by 332.67 and the list
// grows by as much. 1536 x 2048 is 1000.5 wide: the title gets 250.5 more, each tab a third of
// that, and the button stays in the middle at (1000.5 - 320) / 2 = 340.25.
TEST(Gallery, FitsEveryPhone)
{
    struct {
        Vector2 screen;
        std::vector<std::pair<const char*, Rect>> places;
    } cases[] = {
        {{750, 1334},
         {{"Title", {30, 1234, 690, 70}},
          {"Tabs/Second", {265, 1147, 220, 72}},
          {"Picture", {30, 924, 320, 200}},
          {"Controls/Input", {370, 1004, 350, 64}},
          {"Controls/Slider/Way/Handle", {558.4f, 1088, 36, 36}},
          {"List", {30, 140, 690, 764}},
          {"Open", {215, 33, 320, 84}}}},
        {{1080, 2400},
         {{"Title", {30, 1566.67f, 690, 70}},
          {"Tabs/Second", {265, 1479.67f, 220, 72}},
          {"Picture", {30, 1256.67f, 320, 200}},
          {"Controls/Input", {370, 1336.67f, 350, 64}},
          {"List", {30, 140, 690, 1096.67f}},
          {"Open", {215, 33, 320, 84}}}},
        {{1536, 2048},
         {{"Title", {30, 1234, 940.5f, 70}},
          {"Tabs/Second", {348.5f, 1147, 303.5f, 72}},
          {"Picture", {30, 924, 320, 200}},
          {"Controls/Input", {370, 1004, 600.5f, 64}},
          {"List", {30, 140, 940.5f, 764}},
          {"Open", {340.25f, 33, 320, 84}}}},
    };
    for (auto& [screen, places] : cases) {
        Gallery gallery(screen);
        for (auto& [path, expected] : places) {
            Rect found = gallery.placeOf(path);
            EXPECT_NEAR(found.x, expected.x, 0.1) << path << " " << screen.x;
            EXPECT_NEAR(found.y, expected.y, 0.1) << path << " " << screen.x;
            EXPECT_NEAR(found.width, expected.width, 0.1) << path << " " << screen.x;
            EXPECT_NEAR(found.height, expected.height, 0.1) << path << " " << screen.x;
        }
    }
}

TEST(Gallery, WorksUnderTheFinger)
{
    Gallery gallery;
    auto isOn = [&](const char* tab) { return gallery.find(tab).get<Toggle>()->isOn(); };
    EXPECT_TRUE(isOn("Tabs/First"));
    gallery.tap("Tabs/Third");
    EXPECT_TRUE(isOn("Tabs/Third"));
    EXPECT_FALSE(isOn("Tabs/First"));

    gallery.tap("Controls/Input");
    input::type("你好");
    gallery.test.engine.frames(1);
    EXPECT_EQ(gallery.find("Controls/Input/Text").get<Text>()->text(), "你好");

    gallery.tap("Controls/Dropdown");
    gallery.test.engine.frames(1);
    auto& options = *gallery.find("Controls/Dropdown/List").get<OptionList>();
    // Has to stop the test here, since the next line follows the pointer.
    ASSERT_NE(options.row(2), nullptr);
    Vector2 rare = gallery.test.pixelOf(options.row(2)->object());
    gallery.test.press(rare);
    gallery.test.lift(rare);
    EXPECT_EQ(gallery.find("Controls/Dropdown").get<Dropdown>()->value(), 2);

    auto& dialog = gallery.find("Popup/Dialog");
    gallery.tap("Open");
    EXPECT_TRUE(dialog.activeSelf());
    // Read before a frame has run: the dialog is active at once but only fades in over the next
    // ones.
    EXPECT_LT(dialog.get<CanvasGroup>()->alpha(), 1) << "still opening";
    gallery.test.engine.frames(10);
    EXPECT_EQ(dialog.get<CanvasGroup>()->alpha(), 1);
    EXPECT_EQ(gallery.find("Popup/Dialog/Window").localScale(), Vector3(1, 1, 1));
    // The dialog must catch this tap, though the tab can still be seen as an object and found by
    // its path.
    gallery.tap("Tabs/First");
    EXPECT_FALSE(isOn("Tabs/First")) << "lies below the dialog";
    gallery.tap("Popup/Dialog/Window/Close");
    // Closing takes its time as well, and the object is switched off only at the end of it.
    gallery.test.engine.frames(10);
    EXPECT_FALSE(dialog.activeSelf());
}

TEST(Gallery, ScrollsAThousandRows)
{
    Gallery gallery;
    auto& list = *gallery.find("List").get<OptionList>();
    ItemList::Items items;
    for (int i = 0; i < 1000; ++i)
        items.push_back(filled("第{0}行", i));
    list.items().replace(std::move(items));
    Vector2 middle = gallery.test.pixelOf(gallery.find("List"));
    // Each fling pulls 320 pixels in four moves and then glides for 20 frames.
    for (int fling = 0; fling < 20; ++fling) {
        gallery.test.press(middle);
        for (int step = 1; step <= 4; ++step)
            gallery.test.move(middle + Vector2{0, step * 80.0f});
        gallery.test.lift(middle + Vector2{0, 320});
        gallery.test.engine.frames(20);
    }
    int32_t reached = list.nearestRow(0);
    EXPECT_GT(reached, 100);
    // Row objects are used again for other rows. The text proves that the one now standing for
    // this row was filled anew.
    EXPECT_EQ(list.row(reached)->object().inChildren<Text>()->text(), filled("第{0}行", reached));
    EXPECT_EQ(list.selectedIndex(), -1) << "a drag is no click";
    // The bound is on objects, not rows: a thousand items must not make a thousand of them.
    EXPECT_LE(list.rowObjectCount(), 13u);
    EXPECT_LT(gallery.find("List/Bar").get<Scrollbar>()->value(), 0.9f);
}

TEST(DrawGallery, ShowsWhatItHolds)
{
    Gallery gallery;
    Window window;
    Pixels picture = window.picture();
    // Set PICTURES to a folder to look at the picture when a colour is off.
    if (const char* folder = std::getenv("PICTURES"))
        files::write(std::string(folder) + "/gallery.png", encodePng(picture));
    // Points are in pixels from the lower left corner, and at 750 x 1334 one pixel is one unit, so
    // they can be checked against the places above: the handle at 558.4,1088 is 36 wide and has
    // its middle near 576,1106. The corner at 216,34 lies inside the button's rectangle from
    // 215,33, yet must show the background, as the corner is round.
    struct {
        const char* what;
        int x, y;
        Color32 color;
    } cases[] = {
        {"the background", 5, 5, {24, 28, 44}},
        {"the chosen tab", 45, 1183, {224, 160, 48}},
        {"a rounded corner", 216, 34, {24, 28, 44}},
        {"the button", 230, 75, {58, 144, 96}},
        {"the sun in the picture", 250, 1055, {255, 237, 178}},
        {"the slider's handle", 576, 1106, {255, 255, 255}},
        {"a row of the list", 600, 856, {45, 53, 80}},
        {"its picture", 90, 856, {224, 160, 48}},
        {"below the list's edge", 600, 152, {32, 38, 60}},
    };
    for (auto& [what, x, y, color] : cases)
        EXPECT_EQ(picture.at(x, y), color) << what;
}
