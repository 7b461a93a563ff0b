#pragma once
#include "engine/ui/text.h"
#include "ui/state/state_root.h"

namespace TQ {

/// A number that floats up from a hit or a heal, shown for a while of real time. Its template draws
/// it: state 0 is hidden, 1 shown, 2 fading out.
class HurmNum : public Component {
public:
    void Begin(int32_t value, float time, const std::string& colorcode);
    static std::string AppendColor(const Any& value, const std::string& color);
    void onLateUpdate() override;

    Ref<UI::StateRoot> sr;
    Ref<Text> value;
    float startHidePercent = 0.7f; // of the time, after which it fades

protected:
    virtual std::string label(int32_t value, const std::string& colorcode) const;

private:
    float startTime = 0;
    float totalTime = 0;

    REFLECT_DERIVED(HurmNum, Component, sr, value, startHidePercent)
};

class HurmNum_Crit : public HurmNum {
    std::string label(int32_t value, const std::string& colorcode) const override;
    REFLECT_DERIVED(HurmNum_Crit, HurmNum)
};

class HurmNum_Eva : public HurmNum {
    std::string label(int32_t value, const std::string& colorcode) const override;
    REFLECT_DERIVED(HurmNum_Eva, HurmNum)
};

class HurmNum_Kill : public HurmNum {
    std::string label(int32_t value, const std::string& colorcode) const override;
    REFLECT_DERIVED(HurmNum_Kill, HurmNum)
};

class HurmNum_Property : public HurmNum {
    std::string label(int32_t value, const std::string& colorcode) const override;
    REFLECT_DERIVED(HurmNum_Property, HurmNum)
};

} // namespace TQ
