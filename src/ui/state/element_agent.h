#pragma once
#include "ui/state/element.h"

namespace TQ::UI::State {

/// Reads and writes what the elements of one kind set. One stands for all elements of its kind.
class ElementAgent {
public:
    /// Both answer false where the element has no such target.
    using Read = std::function<bool(const Element&, ElementStateData&)>;
    using Write = std::function<bool(const Element&, const ElementStateData&)>;

    ElementAgent(Read read, Write write, bool isSmooth)
        : isSmooth(isSmooth), read_(std::move(read)), write_(std::move(write))
    {
    }
    /// Takes over what the target shows now.
    void Init(const Element& element, ElementStateData& stateData) const;
    /// Sets what the element becomes in that state: at once, or over a time.
    void Set(const StateRoot& root, Element& element, int32_t index) const;

    const bool isSmooth; // its values can be approached

private:
    bool approach(const Element& element, ElementStateData& stateData) const;

    Read read_;
    Write write_;
};

/// Knows the agent of each kind.
class Factory {
public:
    /// Null for a kind that sets nothing.
    static Ptr<const ElementAgent> GetAgent(const Element& element);
};

/// Plays the sounds that states name; through the client's sound manager if nobody sets another.
struct PlaySound {
    static std::function<void(const std::string& name)> PlaySoundAction;
    REFLECT(PlaySound, PlaySoundAction)
};

} // namespace TQ::UI::State
