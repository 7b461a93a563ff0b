#pragma once
#include "engine/scene/object.h"

namespace Tovu {

/// Shows texts and pictures of a template in the player's language.
class LangMono : public Component {
public:
    std::vector<Ref<SceneObject>> objs; // whose texts, images and controls follow the language
    bool isWholeTree = false;           // and those of all that its template has below it

    void Set();
    /// All that exist, after a change of language.
    static void UpdateAll();

    void onCreated() override;
    void onDestroyed() override;

private:
    static inline std::vector<Ptr<LangMono>> Activites;

public:
    REFLECT_DERIVED(LangMono, Component, objs, isWholeTree)
};

} // namespace Tovu
