#pragma once
#include <cstdint>
#include <string>

namespace GUIEditor {

enum class DataType : int32_t { Null, String, Int, Float, Bool, Enum };

/// Notes for an editor of enumerations and parameters. The client reads none of them.
struct Enum2Type {
    /// Leaves a value out.
    struct EnumExpel {};
    /// Names a value and gives it a place.
    struct EnumValue {
        std::string name;
        int32_t priority = 0;
    };
    /// One parameter with its fields for the label and the value.
    struct ParamValue {
        std::string key, tx;
        DataType type = DataType::Null;
        std::string initValue;
        float text_width = 0, value_width = 0;
        std::string st;
    };
};

} // namespace GUIEditor
