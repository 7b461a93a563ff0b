#pragma once
#include "ui/richtext/draw_object.h"

namespace QEL {

/// The drawn parts of one text. Those that it doesn't need wait unseen for its next change.
class TextDraws {
public:
    explicit TextDraws(Component& text) : text_(text) {}

    /// The one in use with that type and key, or a fresh one: `isNew` tells.
    DrawObject& Get(DrawType type, int64_t key, bool& isNew);
    void Free();
    std::vector<DrawObject*> used() const;

private:
    DrawObject& take(DrawType type);

    Component& text_;
    std::vector<Ref<DrawObject>> used_, idle_;
};

} // namespace QEL
