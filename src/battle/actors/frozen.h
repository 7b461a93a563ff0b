/*
 * A state that stops its actor for a set time, with the effect and the duration chosen by whoever
 * enters it.
 */
#pragma once
#include "battle/actors/state_effect.h"

namespace TQ {

/// Frozen for a while, under an effect.
class Frozen : public StateBase {
public:
    struct Data {
        std::string resName = "rd_sudongyedan_006";
        float time = 1.5f;
        REFLECT(Data, resName, time)
    };

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    StateEffect effect;
    // Seconds, taken from Data on entry.
    float totalTime = 0;
    REFLECT_DERIVED(Frozen, StateBase)
};

} // namespace TQ
