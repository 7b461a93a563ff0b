#pragma once
#include "app/markers/badge.h"
#include "app/markers/markers.h"
#include "engine/scene/object.h"

namespace TQ {

namespace UI {

/// Shows an object while its badge counts something.
class BadgeComponent : public Component {
public:
    /// May be replaced; without one the marker stays hidden.
    Shared<IBadge>& Badge();
    BadgeType Type() const { return type_; }
    virtual void UpdateBadge();

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;

    Ref<SceneObject> rootObj;

private:
    BadgeType type_{};
    Shared<IBadge> badge;

public:
    REFLECT_DERIVED(BadgeComponent, Component, type_, rootObj, UpdateBadge, Type)
};

} // namespace UI

/// The markers on the screen. They look again whenever the server has said something, so only what
/// the client changes by itself, such as messages that were read, calls `UpdateAllBadges`.
class BadgeManager {
public:
    static void AddBadgeComponent(UI::BadgeComponent& marker);
    static void RemoveBadgeComponent(UI::BadgeComponent& marker);
    static void UpdateBadge(BadgeType type);
    static void UpdateAllBadges();

    static inline Markers<UI::BadgeComponent> Badges;

    REFLECT(BadgeManager, UpdateBadge, UpdateAllBadges, Badges)
};

} // namespace TQ
