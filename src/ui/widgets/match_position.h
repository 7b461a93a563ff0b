#pragma once
#include "engine/scene/object.h"

namespace Movra::UI {

/// Places a popup beside the point that the player touched, or beside the popup before it, and
/// keeps it on the screen. Its parent covers the whole canvas.
class MatchPosition : public Component {
public:
    /// The edges of a popup, seen from the middle of the screen.
    struct Border {
        float Left() const { return Center.x - Size.x / 2; }
        float Right() const { return Center.x + Size.x / 2; }
        float Top() const { return Center.y + Size.y / 2; }
        float Bottom() const { return Center.y - Size.y / 2; }

        Vector2 Size, Center;
        REFLECT(Border, Size, Center, Left, Right, Top, Bottom)
    };

    const Vector3& Offset() const { return m_offset; }
    /// What is placed: the component's own rectangle where the template names none.
    RectTransform& TargeTrans();
    void MatchLocalPosition();
    /// The same a frame later, when the popup has its size.
    Routine MatchLocalPositionSync();

    void onEnabled() override;
    void onRectChanged() override;

    bool basedOnLast = false;
    std::optional<Vector2> InputPos;                   // on the screen
    static inline Border LastBorder;                   // of the last popup beside a point
    static inline bool nextOneTimeBasedOnLast = false; // all stand beside the last one

private:
    Routine placeInNextFrame();
    void startPlacing();

    Vector3 m_offset; // x: the gap beside the point; y: how far the upper edge stands above it
    Ref<SceneObject> m_TargeTrans;

public:
    REFLECT_DERIVED(MatchPosition, Component, m_offset, basedOnLast, m_TargeTrans, LastBorder,
                    nextOneTimeBasedOnLast)
};

} // namespace Movra::UI
