#pragma once
#include "engine/scene/object.h"
#include "engine/ui/rebuild.h"
#include "engine/ui/text_layout.h"

/// What an object asks for on one axis, 0 being the horizontal one. Negative: nothing.
struct LayoutSize {
    float min = -1, preferred = -1, flexible = -1;
};

/// A component that knows how large its object wants to be: a text, a picture, a group.
class LayoutSource {
public:
    virtual LayoutSize layoutSize(int axis) = 0;
    /// The greater one is asked first; of equal ones the larger size counts.
    virtual int layoutPriority() const { return 0; }

protected:
    ~LayoutSource() = default;
};

/// A component that sets sizes and places: its own or those of its children.
class LayoutController {
public:
    virtual void layOut(int axis) = 0;

protected:
    ~LayoutController() = default;
};

LayoutSize layoutSizeOf(SceneObject& object, int axis); // nothing negative
bool isLaidOut(SceneObject& object);                    // by a controller of its own
/// Lays out the object and all below it on one axis; the horizontal one comes first.
void layOutTree(SceneObject& object, int axis);

/// Tells a group what to make of its object. Negative sizes are left to its other components.
class LayoutElement : public Component, public LayoutSource {
public:
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
    bool ignoreLayout = false;

    LayoutSize layoutSize(int axis) override;
    int layoutPriority() const override { return 1; }
    void onEnabled() override { mark(); }
    void onDisabled() override { mark(); }
    void onFieldChanged(std::string_view) override { mark(); }

private:
    void mark();

public:
    REFLECT_DERIVED(LayoutElement, Component, minWidth, minHeight, preferredWidth, preferredHeight,
                    flexibleWidth, flexibleHeight, ignoreLayout)
};

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    REFLECT(Padding, left, right, top, bottom)
};

/// Places its children one after another. Write its fields, then call `mark`.
class LayoutGroup : public Component, public LayoutSource, public LayoutController {
public:
    Padding padding;
    TextAnchor childAlignment = TextAnchor::UpperLeft;

    /// Lays out anew in this frame.
    void mark();

    void onCreated() override { object().addRect(); }
    void onEnabled() override;
    void onDisabled() override;
    void onRectChanged() override;
    void onFieldChanged(std::string_view) override { mark(); }

    /// Marks the groups whose children came, went or were switched.
    static void findChanges();

protected:
    std::vector<SceneObject*> laidOutChildren() const;
    float paddingOf(int axis) const;
    /// What the padding leaves.
    float room(int axis) const;
    /// 0 to 1, from the left or the top.
    float alignment(int axis) const;
    /// `start`: from the left or the top edge, padding included.
    void placeChild(SceneObject& child, int axis, float start, float size) const;

private:
    uint32_t seen_ = 0; // version of the tree below

public:
    REFLECT_DERIVED(LayoutGroup, Component, padding, childAlignment)
};

/// One row or one column.
class LinearGroup : public LayoutGroup {
public:
    float spacing = 0;
    bool controlWidth = true, controlHeight = true; // sets the children's sizes
    bool expandWidth = false, expandHeight = false; // shares out what is left

    LayoutSize layoutSize(int axis) override;
    void layOut(int axis) override;

protected:
    explicit LinearGroup(int axis) : axis_(axis) {}

private:
    LayoutSize childSize(SceneObject& child, int axis) const;
    void layOutAlong(const std::vector<SceneObject*>& children);
    void layOutAcross(const std::vector<SceneObject*>& children);

    int axis_;

public:
    REFLECT_DERIVED(LinearGroup, LayoutGroup, spacing, controlWidth, controlHeight, expandWidth,
                    expandHeight)
};

class HorizontalGroup : public LinearGroup {
public:
    HorizontalGroup() : LinearGroup(0) {}
    REFLECT_DERIVED(HorizontalGroup, LinearGroup)
};

class VerticalGroup : public LinearGroup {
public:
    VerticalGroup() : LinearGroup(1) {}
    REFLECT_DERIVED(VerticalGroup, LinearGroup)
};

/// Equal cells, row by row.
class GridGroup : public LayoutGroup {
public:
    Vector2 cellSize{100, 100}, spacing;
    int32_t columns = 0; // 0: as many as fit

    LayoutSize layoutSize(int axis) override;
    void layOut(int axis) override;

private:
    int32_t columnCount() const;

public:
    REFLECT_DERIVED(GridGroup, LayoutGroup, cellSize, spacing, columns)
};

/// Makes its object as large as its content asks for.
class SizeFitter : public Component, public LayoutController {
public:
    enum class Fit : int32_t { Free, Min, Preferred };
    Fit horizontal = Fit::Free, vertical = Fit::Free;

    void layOut(int axis) override;
    void onEnabled() override { rebuilding::addLayout(object()); }
    void onFieldChanged(std::string_view) override { rebuilding::addLayout(object()); }
    void onRectChanged() override;

    REFLECT_DERIVED(SizeFitter, Component, horizontal, vertical)
};
