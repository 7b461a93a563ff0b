#pragma once
#include "battle/actors/object_base.h"

class LineRenderer;

namespace TQ {

/// A bolt of lightning that grows towards its target.
class LineMove : public Component {
public:
    /// `onend` runs when it has arrived; never if there is no such template.
    static void Move(const std::string& asset, Vector2 start, Ptr<IObject> target,
                     std::function<void()> onend);

    void Init(Vector2 start, Ptr<IObject> target, std::function<void()> onend);

private:
    Routine grow(Vector2 start, Ref<IObject> target, std::function<void()> onend);
    void OnEnd(const std::function<void()>& onend);

    Ref<LineRenderer> lineRenderer;

    REFLECT_DERIVED(LineMove, Component)
};

} // namespace TQ
