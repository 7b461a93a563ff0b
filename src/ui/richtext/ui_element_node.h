#pragma once
#include "engine/scene/object.h"
#include "ui/richtext/nodes.h"

namespace QEL {

/// An element of the interface that stands in a text and goes with it.
class UIElementNode final : public IExternalNode {
public:
    explicit UIElementNode(SceneObject& root);
    ~UIElementNode() override;

    float width() const override { return root ? root->rect()->size().x : 0; }
    float height() const override { return root ? root->rect()->size().y : 0; }
    void OnRender(Owner& owner, const Rect& rect) override;

private:
    Ref<SceneObject> root;
};

} // namespace QEL
