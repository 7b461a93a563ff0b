#pragma once
#include "battle/actors/object_base.h"

class LineRenderer;

namespace TQ {

/// A bolt of lightning that grows towards its target.
class LineMove : public Component {
public:
    /// `onend` runs when it has arrived; never if there is no such template.
    static void Move(const std::string& asset, Vector2 start, IObject* target,
                     std::function<void()> onend);

    void Init(Vector2 start, IObject* target, std::function<void()> onend);
    void onUpdate() override;

private:
    void OnEnd();

    Ref<LineRenderer> lineRenderer;
    Vector2 start;
    std::shared_ptr<IObject> target;
    std::function<void()> onend;
    float elapsed = 0;

    REFLECT_DERIVED(LineMove, Component)
};

} // namespace TQ
