/*
 * Measures two jobs of the scene: cloning a template of 60 objects, beside copying a JSON value of
 * the same shape, and a frame in which 10,000 routines sleep. tree builds the template for both
 * sides of the first, and asJson turns it into the value. Each benchmark shuts the scene down at
 * its end, so that its objects don't burden the next.
 */
#include "versus.h"

#include "engine/content/clone.h"
#include "engine/engine.h"
#include "engine/scene/scene.h"

#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::json;

/// About what a label or a picture of a screen holds.
struct Element : Component {
    std::string text = "label";
    int32_t fontSize = 24, alignment = 4;
    float spacing = 1;
    Color color;
    bool hitTarget = true;
    // Points at the root in tree(), so that the elements hold a reference and not just plain
    // values.
    Ref<SceneObject> target;
    REFLECT_DERIVED(Element, Component, text, fontSize, alignment, spacing, color, hitTarget,
                    target)
};

/// 60 objects, ten on each of six levels.
SceneObject& tree()
{
    auto& root = SceneObject::create("root");
    SceneObject* parent = &root;
    for (int i = 1; i < 60; ++i) {
        auto& object = SceneObject::create("object" + std::to_string(i), parent);
        object.addRect();
        object.add<Element>().target = &root;
        // Objects 10, 20, 30, 40 and 50 become the parent of those after them: the root holds 1 to
        // 10, object 10 holds 11 to 20, and so on to 50, which holds 51 to 59.
        if (i % 10 == 0)
            parent = &object;
    }
    root.setActive(false); // the copy alone is measured, not what hooks do
    return root;
}

/// The same tree as a value of the JSON library.
Json asJson(const SceneObject& object)
{
    auto vector = [](float x, float y) { return Json::array({x, y}); };
    // Name, activity and shape come from the object. The rest are fixed values of the same kind,
    // as just the cost of copying them matters.
    Json json = {{"name", object.name()},
                 {"active", object.activeSelf()},
                 {"position", {0, 0, 0}},
                 {"rotation", {0, 0, 0, 1}},
                 {"scale", {1, 1, 1}}};
    if (object.rect())
        json["rect"] = {{"anchorMin", vector(0, 0)},
                        {"anchorMax", vector(1, 1)},
                        {"pivot", vector(0, 0)},
                        {"position", vector(0, 0)},
                        {"size", vector(0, 0)}};
    if (object.get<Element>())
        json["Element"] = {{"text", "label"}, {"fontSize", 24},        {"alignment", 4},
                           {"spacing", 1.0},  {"color", {1, 1, 1, 1}}, {"hitTarget", true},
                           {"target", ""}};
    // The key appears with the first child, so an object without children has none.
    for (auto child : object.children())
        json["children"].push_back(asJson(*child));
    return json;
}

void cloneTree(benchmark::State& state)
{
    auto& source = tree();
    for (auto _ : state)
        benchmark::DoNotOptimize(cloneAsleep(source));
    Scene::current().shutDown();
}

void copyJson(benchmark::State& state)
{
    Json source = asJson(tree());
    for (auto _ : state) {
        // The copy dies at the end of the pass, so its destruction is timed too.
        Json copy = source;
        benchmark::DoNotOptimize(copy);
    }
    Scene::current().shutDown();
}

bool cloning = versus("clone of a template of 60 objects, beside its copy as JSON", cloneTree,
                      copyJson, timesAsFast(5));

Routine sleeper()
{
    // At 0.01 seconds a frame this takes 100 million frames, so no routine wakes while it is
    // measured.
    co_await seconds(1e6f);
}

void sleepingRoutines(benchmark::State& state)
{
    auto& host = SceneObject::create("host").add<Component>();
    for (int i = 0; i < 10'000; ++i)
        host.start(sleeper());
    for (auto _ : state) {
        // The limit of 50,000 nanoseconds leaves 5 for each of the 10,000 sleepers.
        Clock::advance(0.01);
        Scene::current().runRoutines();
    }
    Scene::current().shutDown();
}

bool sleeping =
    versus("frame with 10,000 sleeping routines", sleepingRoutines, nullptr, below(50'000));

} // namespace
