#pragma once
#include "engine/scene/object.h"
#include "engine/text/text.h"

namespace TQ::UI {

/// An element of the interface that a tutorial may point at, by its id.
class GuideComponent final : public Component {
public:
    enum class State : int32_t { Disabled, Enabled };

    /// Takes the id over from whoever has it.
    void SetId(const std::string& id);
    template <class Arg>
    void SetId(std::string_view format, const Arg& arg)
    {
        SetId(filled(format, arg));
    }
    const std::string& currentId() const { return id_; }
    bool isVaild() const { return !id_.empty(); }

    void Enable();
    void Disable();

    void onEnabled() override { Enable(); }
    void onDisabled() override { Disable(); }

    State state = State::Disabled;

private:
    std::string id_;

public:
    REFLECT_DERIVED(GuideComponent, Component, id_, state, currentId, isVaild)
};

} // namespace TQ::UI
