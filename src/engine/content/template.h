#pragma once
#include "engine/asset.h"
#include "engine/content/data_text.h"
#include "engine/object.h"

/// A stored tree of objects that is cloned into the scene: a panel, a list row, an effect, an
/// actor.
///
/// Templates (".object") and scenes (".scene") are written by hand:
///
///     {
///       "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
///       "TQ.UI.LoginPanel": {"title": "Head/Title"},           // a component and its fields
///       "children": {
///         "Head": {"include": "Assets/Tovu/Common/Head.object"},
///         "Start": {"Image": {"sprite": "Assets/Arts/start.png"}, "Button": {}}
///       }
///     }
///
/// Names in lower case are the object's own: active, layer, position, rotation, scale, rect,
/// include, children. All others, and those with a point, name components; a list holds several of
/// one class. References inside the tree are paths of child names from its root ("" is the root
/// itself), assets stand by their paths.
class Template final : public Asset {
public:
    explicit Template(std::unique_ptr<SceneObject> root) : root(std::move(root)) {}

    /// Active and with the template's name.
    SceneObject& instantiate(SceneObject* parent = nullptr) const;

    const std::unique_ptr<SceneObject> root;
    REFLECT_DERIVED(Template, Asset)
};

/// Something in the text that nobody understands; it was skipped.
struct ContentProblem {
    int line;
    std::string text;
};

/// Throws BadContent for what is no such text at all.
std::unique_ptr<SceneObject> readTemplate(std::string_view text, std::string_view name,
                                          std::vector<ContentProblem>& problems);
/// The same for the client: problems go to the log with the path.
std::unique_ptr<Asset> loadTemplate(ByteView file, const std::string& path);
