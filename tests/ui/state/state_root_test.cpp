/*
 * Exercises StateRoot and the elements that write one property of a target per state. The first
 * tests record sounds and events in one string, which shows both what ran and in which order. The
 * next ones drive element types through SetState and read the target back. The last group steps
 * frames of fixed length to follow smooth moves, which go on after SetState has returned.
 * Throughout, an element's stateData is indexed by the position of the state.
 */
#include "ui/state/state_root.h"

#include "engine/content/clone.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/platform/audio.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "log_guard.h"
#include "ui/state/element_agent.h"
#include "ui/state/state_screen.h"
#include "ui/widgets/anim_sprites.h"
#include "ui/widgets/gradient.h"

using namespace TQ::UI::State;

namespace {

/// Three states whose every write is heard.
struct HeardStates : StateScreen {
    // Member initialisers run before this body, so `play` already holds the former action, and
    // `root` exists when the listeners are added.
    HeardStates()
    {
        PlaySound::PlaySoundAction = [this](auto& name) { heard += name + " "; };
        root.onStateChange.add([this] { heard += "change "; });
        root.onClick.add([this] { heard += "click "; });
    }
    // PlaySoundAction is static and the lambda captures `this`; left in place, it would write to a
    // destroyed fixture.
    ~HeardStates() { PlaySound::PlaySoundAction = play; }

    const std::function<void(const std::string&)> play = PlaySound::PlaySoundAction;
    std::string heard;
    // A state's own elements hold two values, the first played on entering and the second on
    // leaving. The root's elements hold one per state; "only 1" has a single value and so stays
    // silent for b and c.
    SceneObject& object = show(R"({
        "Button": {},
        "TQ.UI.State.StateRoot": {
            "uButton": "", "isSetStart": false, "isClickSwitchState": true,
            "States": [
                {"Name": "a", "elements": [
                    {"type": "SoundByName", "stateData": [{"strValue": "+a"}, {"strValue": "-a"}]}]},
                {"Name": "b", "elements": [
                    {"type": "SoundByName", "stateData": [{"strValue": "+b"}, {"strValue": "-b"}]}]},
                {"Name": "c"}],
            "elements": [
                {"type": "SoundByName",
                 "stateData": [{"strValue": "1"}, {"strValue": "2"}, {"strValue": "3"}]},
                {"type": "SoundByName", "stateData": [{"strValue": "only 1"}]}]}})");
    StateRoot& root = *object.get<StateRoot>();
};

// Fallback for plain values such as bool, which prints as "True". Colours and vectors go to the
// overloads below, since a non-template wins an equal match.
std::string shown(const auto& value)
{
    return filled("{0}", value);
}
std::string shown(const Color& color)
{
    return filled("{0} {1} {2} {3}", color.r, color.g, color.b, color.a);
}
std::string shown(Vector2 v)
{
    return filled("{0} {1}", v.x, v.y);
}
std::string shown(const Vector3& v)
{
    return filled("{0} {1} {2}", v.x, v.y, v.z);
}

} // namespace

TEST(StateRoot, SetsWhatTheStatesSay)
{
    HeardStates test;
    auto& root = test.root;
    // The rows share one root, each starting from the state the row before left. The first leaves
    // a ("-a"), plays the root's value ("2"), enters b ("+b") and then raises the event. Setting b
    // again repeats all but the leaving.
    struct {
        const char* what;
        std::function<bool()> change;
        bool result;
        // Setting a state by name skips the states' own elements: a to b gives just "2 change ".
        // Names are case-sensitive, so "B" fails; a failed call returns false and leaves both
        // state and record untouched.
        const char *state, *heard;
    } cases[] = {
        {"another", [&] { return root.SetState(1); }, true, "b", "-a 2 +b change "},
        {"the same again", [&] { return root.SetState(1); }, true, "b", "2 +b change "},
        {"the same", [&] { return root.CurrentState(1), true; }, true, "b", ""},
        {"silently", [&] { return root.SetCurrentState(0, false); }, true, "a", "-b 1 only 1 +a "},
        {"by name", [&] { return root.SetCurrentState("b", true); }, true, "b", "2 change "},
        {"unknown name", [&] { return root.SetCurrentState("B", true); }, false, "b", ""},
        {"none", [&] { return root.SetState(-1); }, false, "b", ""},
        {"too many", [&] { return root.SetState(3); }, false, "b", ""},
        {"next", [&] { return root.NextState(); }, true, "c", "-b 3 change "},
        {"after the last", [&] { return root.NextState(); }, false, "c", ""},
        {"round", [&] { return root.SetNextStateWithLoop(false), true; }, true, "a",
         "1 only 1 +a "},
        {"before the first", [&] { return root.FrontState(); }, false, "a", ""},
        {"back round", [&] { return root.SetFrontStateWithLoop(false), true; }, true, "c", "-a 3 "},
    };
    // NextState and FrontState stop at the ends, while the loop forms wrap: c to a gives "1 only 1
    // +a ", without "change" because false is passed.
    for (auto& [what, change, result, state, heard] : cases) {
        test.heard.clear();
        EXPECT_EQ(change(), result) << what;
        EXPECT_EQ(root.CurrentStateName(), state) << what;
        EXPECT_EQ(test.heard, heard) << what;
    }
}

TEST(StateRoot, AClickLeadsRoundAllStates)
{
    HeardStates test;
    auto& button = *test.object.get<Button>();
    // The state changes before onClick is raised, so a click listener already finds the new state.
    // The third click wraps from c to a.
    for (const char* heard :
         {"-a 2 +b change click ", "-b 3 change click ", "1 only 1 +a change click "}) {
        test.heard.clear();
        button.click();
        EXPECT_EQ(test.heard, heard);
    }
    auto& other = SceneObject::create("other").add<Button>();
    // The root listens to one button at a time, so the two clicks below give a single "click ".
    // With isClickSwitchState off, the event still comes but the state stays.
    test.root.uCurrentButton(&other);
    test.root.isClickSwitchState = false;
    test.heard.clear();
    button.click();
    other.click();
    EXPECT_EQ(test.heard, "click ");
}

TEST(StateRoot, ShowsItsStateBeforeTheFirstFrame)
{
    StateScreen test;
    // StateIndex 1 selects the second entry, whose isEnable activates Mark although the test never
    // calls SetState.
    auto& object = test.show(R"({
        "TQ.UI.State.StateRoot": {
            "States": [{}, {}], "StateIndex": 1,
            "elements": [{"target": "Mark", "stateData": [{}, {"isEnable": true}]}]},
        "children": {"Mark": {"active": false}}})");
    test.frames(1);
    EXPECT_TRUE(object.find("Mark")->activeSelf());
    StateRoot& empty = SceneObject::create("empty").add<StateRoot>();
    EXPECT_FALSE(empty.SetState(0));
    EXPECT_EQ(empty.CurrentStateName(), "");
}

TEST(StateElements, SetAndReadTheirProperties)
{
    StateScreen test;
    using O = SceneObject&;
    // Types for a single axis take their number from the first component: PosY with [2] turns 7 8
    // 9 into 7 2 9. Rect maps x, y, z, w to offsetMin (x, w) and offsetMax (-y, -z), so [1, 2, 3,
    // 4] reads "1 4 -2 -3". Rotate takes degrees but is read as a quaternion, whose z at 180
    // degrees is sin 90 = 1.
    struct {
        std::string type, data;
        std::string (*look)(O);
        const char* expected;
    } cases[] = {
        {"Go", R"("isEnable": true)", [](O o) { return shown(o.activeSelf()); }, "True"},
        {"UText", R"("strValue": "hi")", [](O o) { return o.get<Text>()->text(); }, "hi"},
        {"UAlpha", R"("vector3": [0.5])", [](O o) { return shown(o.get<Text>()->color()); },
         "1 1 1 0.5"},
        {"UColor", R"("color32": "#ff000000")", [](O o) { return shown(o.get<Text>()->color()); },
         "1 0 0 0"},
        {"UWidth", R"("vector3": [30])", [](O o) { return shown(o.rect()->size()); }, "30 100"},
        {"UHeight", R"("vector3": [30])", [](O o) { return shown(o.rect()->size()); }, "100 30"},
        {"UGradient", R"("topColor": "#ff0000", "bottomColor": "#000000")",
         [](O o) { return shown(Color(o.get<Gradient>()->gradientTop)); }, "1 0 0 1"},
        {"PlayCartoon", R"("obj": "Target")",
         [](O o) { return shown(o.get<TQ::UI::AnimSprites>()->GetCurrent() != nullptr); }, "True"},
        {"GroupAlpha", R"("vector3": [0.5])",
         [](O o) { return shown(o.get<CanvasGroup>()->alpha()); }, "0.5"},
        {"Behaviour", R"("isEnable": false)",
         [](O o) { return shown(o.get<CanvasGroup>()->isEnabled()); }, "False"},
        {"Graphic", R"("isEnable": false)", [](O o) { return shown(o.get<Text>()->isHitTarget()); },
         "False"},
        {"Pos", R"("vector3": [1, 2, 3])", [](O o) { return shown(o.localPosition()); }, "1 2 3"},
        {"PosY", R"("vector3": [2])", [](O o) { return shown(o.localPosition()); }, "7 2 9"},
        {"AnchoredPos", R"("vector3": [1, 2])",
         [](O o) { return shown(o.rect()->anchoredPosition()); }, "1 2"},
        {"AnchoredPosY", R"("vector3": [2])",
         [](O o) { return shown(o.rect()->anchoredPosition()); }, "7 2"},
        {"Rect", R"("vector4": [1, 2, 3, 4])",
         [](O o) { return shown(o.rect()->offsetMin()) + " " + shown(o.rect()->offsetMax()); },
         "1 4 -2 -3"},
        {"Rotate", R"("vector3": [0, 0, 180])", [](O o) { return shown(o.localRotation().z); },
         "1"},
        {"Scale", R"("vector3": [1, 2, 3])", [](O o) { return shown(o.localScale()); }, "1 2 3"},
        {"StateRoot", R"("intValue": 1)",
         [](O o) { return shown(o.get<StateRoot>()->CurrentState()); }, "1"},
    };
    for (auto& [type, data, look, expected] : cases) {
        std::string component = type == "Behaviour" ? "CanvasGroup" : "";
        auto& object = test.show(R"({
            "TQ.UI.State.StateRoot": {"States": [{}], "elements": [
                {"target": "Target", "type": ")" +
                                 type + R"(", "component": ")" + component +
                                 R"(", "stateData": [{)" + data + R"(}]}]},
            "children": {"Target": {
                "active": false, "rect": {"position": [7, 8]}, "position": [7, 8, 9],
                "Text": {}, "CanvasGroup": {}, "Gradient": {}, "TQ.UI.Cartoon": {}, "TQ.UI.AnimSprites": {}, "TQ.UI.State.StateRoot": {"States": [{}, {}]}}}})");
        auto& target = *object.find("Target");
        auto& root = *object.get<StateRoot>();
        auto& element = root.elements[0];
        ElementStateData before;
        // Init goes the opposite way to SetState: it reads the target's present property into
        // `before`. Used as the element's data below, `before` must bring back the first reading,
        // which shows that reading and writing agree.
        element.Agent()->Init(element, before);
        std::string at = look(target);
        root.SetState(0);
        EXPECT_EQ(look(target), expected) << type;
        element.stateData[0] = before;
        root.SetState(0);
        EXPECT_EQ(look(target), at) << type << " as it was";
        object.destroy();
    }
}

TEST(StateElements, SetPicturesFontsAndSounds)
{
    StateScreen test;
    Sprite sprite;
    AudioClip clip;
    Material material;
    auto& object = SceneObject::create("all");
    auto& image = object.add<Image>();
    auto& drawn = object.add<SpriteRenderer>();
    auto& source = object.add<AudioSource>();
    auto& root = object.add<StateRoot>();
    root.States.resize(2);
    const std::pair<const char*, Any> shown[] = {{"UImage", Ref(&sprite)},
                                                 {"uMaterial", Ref(&material)},
                                                 {"SoundByRes", Ref(&clip)},
                                                 {"sprite2d", Ref(&sprite)}};
    for (auto& [type, what] : shown) {
        // `wrong` holds a scene object where an asset belongs. State 1 must then clear sprite,
        // material and clip to null instead of keeping those of state 0.
        ElementStateData data, wrong;
        data.obj = what;
        wrong.obj = Ref(&object);
        root.elements.push_back({type, &object, "", {data, wrong}});
    }
    root.SetState(0);
    EXPECT_EQ(image.sprite(), &sprite);
    EXPECT_EQ(image.material(), &material);
    EXPECT_EQ(source.clip, &clip);
    EXPECT_EQ(drawn.sprite(), &sprite);
    root.SetState(1);
    EXPECT_EQ(image.sprite(), nullptr);
    EXPECT_EQ(image.material(), nullptr);
    EXPECT_EQ(source.clip, nullptr);
    EXPECT_FALSE(source.isPlaying());
}

TEST(StateElements, AWrongTargetChangesNothing)
{
    StateScreen test;
    auto& object = test.show(R"({
        "TQ.UI.State.StateRoot": {"States": [{}], "elements": [
            {"type": "UColor", "target": "", "stateData": [{}]},
            {"type": "UText", "target": "", "stateData": [{}]},
            {"type": "Scale", "stateData": [{}]},
            {"type": "ImageModel", "target": "", "stateData": [{}]},
            {"type": "Nothing", "target": "", "stateData": [{"isEnable": true}]}]}})");
    // The expected errors are announced before SetState raises them. Elements that cannot be
    // applied are passed over, and the state still counts as set.
    expectError("element:UColor index:0 target = null!");
    expectError("Nothing not to ");
    EXPECT_TRUE(object.get<StateRoot>()->SetState(0));
}

namespace {

/// Moves between 0 and 100 within a second.
struct SmoothStates : StateScreen {
    // PosY reads the first component of vector3. The first entry gives none and leads to 0, the
    // second leads to 100.
    SceneObject& object = show(R"({
        "TQ.UI.State.StateRoot": {"isSetStart": false, "States": [{}, {}], "elements": [
            {"type": "PosY", "target": "Ball", "stateData": [
                {"isSmooth": true}, {"isSmooth": true, "vector3": [100]}]}]},
        "children": {"Ball": {"position": [5, 0]}}})");
    StateRoot& root = *object.get<StateRoot>();
    Ref<SceneObject> ball = object.find("Ball");

    float after(int frames, double seconds)
    {
        this->frames(frames, seconds);
        return ball->localPosition().y;
    }
};

} // namespace

TEST(SmoothStates, ApproachTheirValues)
{
    SmoothStates test;
    test.frames(1);
    test.root.SetState(1);
    EXPECT_EQ(test.ball->localPosition().y, 0);
    EXPECT_FLOAT_EQ(test.after(1, 0.25), 25);
    // Puts y back to 0 midway. The next frame still gives 50, because the height follows from
    // start, end and elapsed time, not from the present position. The new x must survive, as the
    // move owns y alone.
    test.ball->setLocalPosition({6, 0, 0});
    EXPECT_FLOAT_EQ(test.after(1, 0.25), 50);
    EXPECT_EQ(test.ball->localPosition().x, 6) << "belongs to others";

    test.root.SetState(1); // begins anew from here
    // The new move takes a full second from 50 to 100, so half a second gives 50 + 50 * 0.5 = 75.
    EXPECT_FLOAT_EQ(test.after(2, 0.25), 75);
    EXPECT_EQ(test.after(2, 0.25), 100);
    test.ball->setLocalPosition({0, 1, 0});
    EXPECT_EQ(test.after(1, 0.25), 1) << "the way has ended";

    // Smoothing needs the root's flag as well as the entry's: entry 0 is smooth, yet the value now
    // lands at once.
    test.root.isSmooth = false;
    test.root.SetState(0);
    EXPECT_EQ(test.ball->localPosition().y, 0);
}

TEST(SmoothStates, EndWhereAnotherStateIsSetAtOnce)
{
    SmoothStates test;
    test.root.elements[0].stateData[0].isSmooth = false;
    test.frames(1);
    test.root.SetState(1);
    EXPECT_FLOAT_EQ(test.after(1, 0.25), 25);
    // The immediate write has to cancel the move under way; otherwise the following second would
    // carry the ball on to 100.
    test.root.SetState(0);
    EXPECT_EQ(test.after(4, 0.25), 0);
}

TEST(SmoothStates, EndWithTheirTargetAndOutliveTheirRoot)
{
    SmoothStates test;
    test.frames(1);
    test.root.SetState(1);
    test.frames(1, 0.25);
    auto& copy = clone(test.object); // has no part in the way of the first
    copy.get<StateRoot>()->SetState(1);
    EXPECT_FLOAT_EQ(test.after(1, 0.25), 50);

    // The move does not depend on the root that began it: with the component removed at 50, the
    // ball still reaches 75.
    test.object.remove(test.root);
    EXPECT_FLOAT_EQ(test.after(1, 0.25), 75);
    // Both moves are unfinished here, the first at three quarters and the copy's at half. They
    // must end with their targets, or the last two frames would write to destroyed objects.
    test.object.destroy();
    copy.destroy();
    test.frames(2, 0.25);
}
