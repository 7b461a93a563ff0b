#pragma once
#include "engine/ui/canvas.h"

namespace TQ::UI {

/// Lets what stands below its object stay sharp above the blur: of all that are enabled, the
/// top-most one is lifted there.
class UIBlurExcepRoot : public Component {
public:
    /// The object's own; a new one is disabled.
    template <class T = UIBlurExcepRoot>
    static T& Get(SceneObject& object)
    {
        if (T* present = object.get<T>())
            return *present;
        isIniting = true;
        T& made = object.add<T>();
        made.setEnabled(false);
        isIniting = false;
        return made;
    }
    static int32_t Count() { return int32_t(ActiveList.size()); }
    int32_t depth() const;

    void Open();
    void Close();
    /// Fills the new parent.
    void ResetParent(Ptr<SceneObject> parent);

    static inline std::vector<Ref<UIBlurExcepRoot>> ActiveList; // in the order of their enabling
    static inline bool isIniting = false;                       // `Get` adds one

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;

protected:
    virtual Ptr<SceneObject> activeParent() const;
    virtual Ptr<SceneObject> disableParent() const;
    /// Whether it goes back when it is closed.
    virtual bool resetParent() const { return object().activeInHierarchy(); }

private:
    Ref<Canvas> canvas_; // at or above it
    bool isActive_ = false;

public:
    REFLECT_DERIVED(UIBlurExcepRoot, Component, ActiveList, isIniting, Count)
};

/// The same for a dialog, which ends with the place that it was made in.
class UIBlurRoot : public UIBlurExcepRoot {
public:
    static inline int32_t total = 0; // that are enabled
    Ref<SceneObject> startParent;

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onUpdate() override;

protected:
    Ptr<SceneObject> activeParent() const override;
    Ptr<SceneObject> disableParent() const override;

    REFLECT_DERIVED(UIBlurRoot, UIBlurExcepRoot, total)
};

/// Keeps the top-most root above the blur, and the blur on while there is one.
class BlurUpdate {
public:
    void Update();

    Ref<UIBlurExcepRoot> current;
};

} // namespace TQ::UI
