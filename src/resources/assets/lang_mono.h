#pragma once
#include "engine/scene/object.h"

namespace Tovu {

/// Shows texts and pictures of a template in the player's language.
///
///     "Tovu.LangMono": {"objs": ["Title:Text", "Buttons/Ok:Button"]}
class LangMono : public Component {
public:
    std::vector<Ref<Component>> objs; // texts, images, controls: what follows the language
    bool isWholeTree = false;         // and all that its template has below it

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
