/*
 * Swaps scenes by polling: loadScene() starts an asset load and Loading waits for it. The swap
 * happens inside the isDone() call that finds the load finished, so someone must keep calling it.
 * showScene() notes the new roots under the template's name, and unloadScene() destroys those that
 * are left.
 */
#include "engine/content/scene_load.h"

#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/clone.h"
#include "engine/content/template.h"
#include "engine/scene/scene.h"

namespace {

std::map<std::string, std::vector<Ref<SceneObject>>, std::less<>>& loadedScenes()
{
    static std::map<std::string, std::vector<Ref<SceneObject>>, std::less<>> scenes;
    return scenes;
}

class Loading final : public SceneLoad {
public:
    explicit Loading(std::shared_ptr<AssetLoad> load) : load_(std::move(load)) {}
    bool isDone() override
    {
        // No load means done: after the swap, for an unknown scene and after unloadScene().
        if (!load_ || !load_->isDone())
            return !load_;
        // A failed load gives null, and the present scene stays.
        if (auto scene = static_cast<Template*>(load_->asset()))
            showScene(*scene);
        load_ = nullptr;
        return true;
    }

private:
    std::shared_ptr<AssetLoad> load_;
};

} // namespace

void showScene(const Template& scene)
{
    Scene::current().clear();
    auto roots = SceneObject::wakeChildren(cloneAsleep(*scene.root));
    loadedScenes()[scene.name()].assign(roots.begin(), roots.end());
}

std::shared_ptr<SceneLoad> loadScene(std::string_view name)
{
    // The slash keeps "Menu" from matching "MainMenu.scene".
    auto load = loadAsset("/" + std::string(name) + ".scene", typeOf<Template>());
    if (!load)
        console::error("there is no scene {0}", name);
    return std::make_shared<Loading>(load);
}

std::shared_ptr<SceneLoad> unloadScene(std::string_view name)
{
    auto& scenes = loadedScenes();
    if (auto at = scenes.find(name); at != scenes.end()) {
        for (auto& root : at->second)
            if (root && !root->isKept())
                root->destroy();
        scenes.erase(at);
    }
    return std::make_shared<Loading>(nullptr);
}
