#pragma once
#include <memory>
#include <string_view>

/// A change of scenes under way.
class SceneLoad {
public:
    virtual ~SceneLoad() = default;
    virtual bool isDone() = 0;
};

/// Finds "name.scene" in the open archives and puts its objects in the place of the present ones,
/// but for those that are kept. All of them exist before the load reports done.
std::shared_ptr<SceneLoad> loadScene(std::string_view name);
/// The same inside the call, with a scene that is at hand.
class Template;
void showScene(const Template& scene);
/// Destroys what is left of the scene's objects.
std::shared_ptr<SceneLoad> unloadScene(std::string_view name);
