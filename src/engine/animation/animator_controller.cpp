/*
 * Loads controllers and clips from text and answers lookups in a controller. Both loaders parse
 * the text into a tree, from which the reflected fields are filled; problems found then are logged
 * with path and line, and the asset is returned all the same.
 */
#include "engine/animation/animator_controller.h"

#include "engine/console.h"
#include "engine/content/value_reader.h"

std::vector<AnimationClip*> AnimatorController::clips() const
{
    std::vector<AnimationClip*> all;
    for (auto& state : states)
        if (state.clip && std::ranges::find(all, &*state.clip) == all.end())
            all.push_back(state.clip.get());
    return all;
}

int32_t AnimatorController::stateIndex(std::string_view name) const
{
    auto at = std::ranges::find(states, name, &AnimatorState::name);
    if (at == states.end())
        at = std::ranges::find_if(
            states, [&](auto& state) { return state.clip && state.clip->name() == name; });
    return at == states.end() ? -1 : int32_t(at - states.begin());
}

/// A single number may stand where a list of numbers is meant.
static void allowSingleValues(DataNode& node)
{
    for (auto& item : node.items)
        allowSingleValues(item);
    for (auto& [name, value] : node.members) {
        // "value": 1 becomes "value": [1], with the line kept for messages.
        if (name == "value" && (value.kind == DataNode::Number || value.kind == DataNode::Flag)) {
            DataNode list;
            list.kind = DataNode::List;
            list.line = value.line;
            list.items = {value};
            value = list;
        }
        allowSingleValues(value);
    }
}

template <class T>
static std::unique_ptr<T> read(const DataNode& node, const std::string& path)
{
    auto asset = std::make_unique<T>();
    std::vector<ContentProblem> problems;
    ValueReader(problems).readFields(node, typeOf<T>(), asset.get());
    for (auto& [line, text] : problems)
        console::error("{0}:{1}: {2}", path, line, text);
    return asset;
}

std::unique_ptr<Asset> AnimatorController::load(ByteView file, const std::string& path)
{
    // The single values stay as they are here: those of parameters and conditions are plain
    // numbers, not lists.
    return read<AnimatorController>(parseDataText(textOf(file)), path);
}

std::unique_ptr<Asset> AnimationClip::load(ByteView file, const std::string& path)
{
    DataNode node = parseDataText(textOf(file));
    allowSingleValues(node);
    auto clip = read<AnimationClip>(node, path);
    // AnimationPose finds keys by binary search, which needs them by time. Keys of the same time
    // keep their order, so a pair of them makes a jump.
    for (auto& track : clip->tracks)
        std::ranges::stable_sort(track.keys, {}, &ClipKey::time);
    return clip;
}

DESCRIBE(AnimatorController);
