#pragma once
#include "engine/content/data_text.h"
#include "engine/scene/asset.h"
#include "engine/scene/object.h"

/// A stored tree of objects that is cloned into the scene: a panel, a list row, an effect, an
/// actor.
///
/// Templates (".object") and scenes (".scene") are written by hand:
///
///     {
///       "box": 0,                                              // fills its parent
///       "TQ.UI.LoginPanel": {"title": "Head/Title"},           // a component and its fields
///       "children": {
///         "Head": {"include": "Assets/Kit/Card.object", "box": {"top": 20, "height": 90}},
///         "start": {"include": "Assets/Kit/Button.object", "text": "开始"}
///       }
///     }
///
/// Names in lower case are the object's own: active, layer, position, rotation, scale, rect, box,
/// text, include, children. All others, and those with a point, name components; a list holds
/// several of one class. Assets stand by their paths.
///
/// A box tells the distances to the parent's edges (left, right, top, bottom) and the size (width,
/// height). Between two edges it stretches; without one it stands x or y off the middle. A number
/// is the distance to all four. A text goes to the first text element at or below the object.
///
/// A reference into the tree is a name or a path of names, and means the nearest object that fits:
/// below the one that refers to it, else below its parent, and so on. "" is the root, "." itself;
/// "Icon:Image" says which component. What is left out takes what bears the field's name below.
class Template final : public Asset {
public:
    /// Fields that its text sets to null. Where it is included they stay empty, too, if something
    /// below bore the field's name already: true. Else what is added under that name fills them.
    using Nulls = std::map<const Component*, std::map<std::string, bool, std::less<>>>;

    explicit Template(std::unique_ptr<SceneObject> root, Nulls nulls = {})
        : root(std::move(root)), nulls(std::move(nulls))
    {
    }

    /// Active and with the template's name.
    SceneObject& instantiate(SceneObject* parent = nullptr) const;

    const std::unique_ptr<SceneObject> root;
    const Nulls nulls;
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

DESCRIBED_ONCE(Template);
