#pragma once
#include "engine/reflection/any.h"

namespace TQ::UI {
class DialogBase;
}

/// What a dialog is asked to show. Each value goes to the control of that name.
namespace TQ::UI::Dialog {

enum class Type : int32_t { SingleBtn, DoubleBtn, InputDoubleBtn, CostDoubleBtn, PetDoubleBtn };

/// Runs at a press; false keeps the dialog open.
using Click = std::function<bool(Ptr<DialogBase> dialog)>;

struct BtnData {
    std::string text;
    bool autoInvoke = false; // presses itself at the end of the countdown
    Click click;             // without one the button only closes the dialog
    float delayTime = 0;     // seconds of the countdown; 0 and less: there is none

    static BtnData Create(const std::string& btnName, float delayTime, bool autoInvoke, Click click)
    {
        return {btnName, autoInvoke, std::move(click), delayTime};
    }
    REFLECT(BtnData, text, autoInvoke, click, delayTime, Create)
};

struct InputFieldData {
    std::string placeholderText; // empty: the template's own hint
    std::string currentText;
    std::string defaultText; // what the reset button puts back

    REFLECT(InputFieldData, placeholderText, currentText, defaultText)
};

struct Data {
    Type type = Type::SingleBtn;
    bool isModle = false; // keeps touches from everything below
    OrderedMap<std::string, Any> param;

    REFLECT(Data, type, isModle, param)
};

} // namespace TQ::UI::Dialog
