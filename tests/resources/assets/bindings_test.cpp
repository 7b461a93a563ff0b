/*
 * Covers the helpers that tie an asset to whatever uses it: images and sound sources, routines,
 * ResLoad and Factory binders, and texts that follow the language. Each holds a counted request
 * and gives it back when another asset is set, when it is reset or when its owner goes. The tests
 * watch this through the reference counts of the requests, next to what the component shows.
 * Destruction and callbacks take effect in later frames, hence the settle and frames calls before
 * the checks.
 */
#include "resources/assets/auto_release.h"

#include "engine/content/template.h"
#include "engine/platform/audio.h"
#include "engine/scene/scene.h"
#include "engine/text/text.h"
#include "engine/types.h"
#include "engine/ui/dropdown.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "resources/assets/lang_mono.h"
#include "resources/assets/res_load.h"
#include "resources/needs.h"
#include "resources/types.h"

#include <gtest/gtest.h>

using namespace Tovu;

namespace {

struct Bindings : testing::Test, TestContent {
    Bindings()
    {
        Files pictures;
        // Picture i is i by i, so shownWidth() doubles as the number of the picture on display.
        for (int i = 1; i < 5; ++i)
            pictures.emplace_back(pathOf(i), picture(i, i));
        addBundle("pictures", pictures);
        open();
    }

    static std::string pathOf(int number) { return filled("Assets/Tovu/{0}.png", number); }
    static int32_t users(int number)
    {
        AssetRef request = AssetManager::GetRequest(pathOf(number));
        // GetRequest itself returns a counted reference, which is taken off again; 0 stands for
        // both an unused and an unknown picture.
        return request ? request->RefCount() - 1 : 0;
    }
    float shownWidth() const { return image.sprite() ? image.sprite()->size().x : 0; }
    void settle()
    {
        ASSERT_TRUE(until([] { return AssetManager::LoadingCount() == 0; }));
    }

    SceneObject& object = SceneObject::create("Image");
    Image& image = object.add<Image>();
};

} // namespace

TEST_F(Bindings, TheLastCallWinsAndTheOldPictureStaysUntilThen)
{
    AutoImage::Set(&image, pathOf(1));
    EXPECT_EQ(shownWidth(), 8); // the empty sprite
    AutoImage::Set(&image, pathOf(2));
    // Replaced before it had arrived: its request is given back at once, and its late arrival must
    // not overwrite picture 2.
    EXPECT_EQ(users(1), 0);
    settle();
    EXPECT_EQ(shownWidth(), 2);

    AutoImage::Set(&image, pathOf(3), true);
    EXPECT_EQ(shownWidth(), 2);
    // With true as third argument picture 2 stays on display, and therefore in use, until 3 is
    // ready; then the two change places in the counts as well.
    EXPECT_EQ(users(2), 1);
    settle();
    EXPECT_EQ(shownWidth(), 3);
    EXPECT_EQ(users(2), 0);
    EXPECT_EQ(users(3), 1);

    AutoImage::Set(&image, pathOf(1)); // there already: at once
    EXPECT_EQ(shownWidth(), 1);
    AutoImage::Set(&image, pathOf(1));
    // Setting the same path again must not add a second user, or one release would no longer free
    // it.
    EXPECT_EQ(users(1), 1);
    // An empty path clears the image and gives the asset back.
    AutoImage::Set(&image, "");
    EXPECT_EQ(image.sprite(), nullptr);
    EXPECT_EQ(users(1), 0);
}

TEST_F(Bindings, DestroyedComponentsLetTheirAssetsGo)
{
    AutoImage::Set(&image, pathOf(1));
    settle();
    // The object is destroyed while this load is on its way, so the callback must not run: it
    // would get a dead Image. Both requests, the shown one and the pending one, end up unused.
    AutoImage::Set(&image, pathOf(2), [](Image&, Sprite*) { FAIL() << "shown on nothing"; });
    object.destroy();
    settle();
    frames(1);
    EXPECT_EQ(AssetManager::ZeroCount(), 2);
    expectError("component == null ap:Assets/Tovu/3.png");
    AutoImage::Set(nullptr, pathOf(3));
}

TEST_F(Bindings, SoundsOfOneObjectDoNotDisturbEachOther)
{
    // Lengths are given wherever a piece contains zero bytes, as a plain literal would end at the
    // first of them.
    std::string rate("\x40\x1f\0\0\x40\x1f\0\0", 8);
    std::string wav = "RIFF" + std::string("\x28\0\0\0", 4) + "WAVEfmt " +
                      std::string("\x10\0\0\0\1\0\1\0", 8) + rate + std::string("\1\0\x08\0", 4) +
                      "data" + std::string("\4\0\0\0", 4) + "\x80\x80\x80\x80";
    addBundle("sounds",
              {{"Assets/Tovu/music.wav", bytes(wav)}, {"Assets/Tovu/hit.wav", bytes(wav)}});
    IntGroup::Clear();
    open();
    // Two sources on one object: the binding has to belong to the component, because one kept per
    // object would let "hit" replace "music".
    auto &music = object.add<AudioSource>(), &effect = object.add<AudioSource>();
    AutoAudioClip::Set(&music, "music");
    AutoAudioClip::Set(&effect, "hit");
    settle();
    EXPECT_TRUE(music.clip);
    EXPECT_TRUE(effect.clip);
    EXPECT_NE(music.clip, effect.clip);

    expectError("Group:Tovu name:none.wav not find!");
    int calls = 0;
    // A missing clip still calls back, exactly once and with null, but not from within Set. The
    // second frame would catch a repeated call.
    AutoAudioClip::Set(&music, "none", [&](AudioSource&, AudioClip* clip) {
        EXPECT_EQ(clip, nullptr);
        ++calls;
    });
    EXPECT_EQ(calls, 0);
    frames(2);
    EXPECT_EQ(calls, 1);
}

TEST_F(Bindings, ARoutineWaitsForTheAsset)
{
    auto routine = AutoImage::SetAsync(&image, pathOf(4));
    // step() returns true as long as there is something to wait for, and false once the picture is
    // set.
    EXPECT_TRUE(routine.step());
    settle();
    EXPECT_FALSE(routine.step());
    EXPECT_EQ(shownWidth(), 4);
}

TEST_F(Bindings, ABinderGivesBackWhatItTook)
{
    {
        ResLoad res;
        for (int i = 0; i < 3; ++i)
            res.LoadAsset<Sprite>(pathOf(1));
        Factory::GetOrCreate(object).LoadAsset<Sprite>(pathOf(1));
        EXPECT_EQ(&Factory::GetOrCreate(object), &Factory::GetOrCreate(object));
        settle();
        // Three from res, which counts each load of the same path, and one from the object's
        // Factory. Release gives back a single one, Reset the two that res still has.
        EXPECT_EQ(users(1), 4);
        res.Release(pathOf(1));
        EXPECT_EQ(users(1), 3);
        res.Reset();
        EXPECT_EQ(users(1), 1);
        // Still found because the Factory keeps it loaded. Asking this way takes no reference, so
        // the Release below has nothing to give back and reports that.
        EXPECT_TRUE(res.GetAsset<Sprite>(pathOf(1)));
        expectError("Release assetPath:Assets/Tovu/1.png not find!");
        res.Release(pathOf(1));
        res.GetAddRef(pathOf(1));
        EXPECT_EQ(users(1), 2);
    }
    // At the end of its scope res gave back the reference from GetAddRef; the Factory's own lasts
    // until the object is destroyed.
    EXPECT_EQ(users(1), 1);
    object.destroy();
    frames(1);
    EXPECT_EQ(users(1), 0);
}

TEST_F(Bindings, TemplatesFollowTheLanguage)
{
    needs::translate = [](auto& text) { return text == "确定" ? "OK" : text; };
    auto& text = SceneObject::create("Text").add<Text>();
    text.setText("确定");
    auto& dropdown = SceneObject::create("Dropdown").add<Dropdown>();
    dropdown.setOptions({{"确定", {}}, {"1", {}}});
    auto& mono = SceneObject::create("Panel").add<LangMono>();
    auto& states = SceneObject::create("States").add<Component>();
    text.object().add<Component>(); // not listed
    // The list may have gaps, so null is skipped. Text and Dropdown are translated directly, and a
    // component of another type goes to needs::localize.
    mono.objs = {&text, nullptr, &dropdown, &states};
    std::vector<Component*> localized;
    needs::localize = [&](Component& component) { localized.push_back(&component); };
    LangMono::UpdateAll();
    EXPECT_EQ(text.text(), "OK");
    EXPECT_EQ(dropdown.options()[0].text, "OK");
    EXPECT_EQ(dropdown.options()[1].text, "1");
    EXPECT_EQ(localized, std::vector<Component*>{&states});
    // A destroyed LangMono must drop out of UpdateAll; otherwise its list would be walked again
    // and a second component noted.
    mono.object().destroyNow();
    LangMono::UpdateAll();
    EXPECT_EQ(localized.size(), 1u);

    registerEngineTypes();
    registerResourceTypes();
    // The same tree twice: with objs just the listed B changes, with isWholeTree A does too.
    // Nobody calls UpdateAll here, so making the instance is enough to translate it.
    std::pair<const char*, const char*> cases[] = {{R"({"objs": ["B:Text"]})", "确定 OK"},
                                                   {R"({"isWholeTree": true})", "OK OK"}};
    for (auto [fields, shown] : cases) {
        std::vector<ContentProblem> problems;
        auto root = readTemplate(R"({"Tovu.LangMono": )" + std::string(fields) + R"(, "children": {
            "A": {"Button": {}, "Text": {"text": "确定"}},
            "B": {"Button": {}, "Text": {"text": "确定"}}}})",
                                 "Panel", problems);
        // The message is built only if the check fails, and then there is at least one problem to
        // read.
        EXPECT_TRUE(problems.empty()) << problems[0].text;
        auto& panel = Template(std::move(root)).instantiate();
        EXPECT_EQ(panel.find("A")->get<Text>()->text() + " " + panel.find("B")->get<Text>()->text(),
                  shown);
    }
}
