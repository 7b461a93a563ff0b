#pragma once
#include "ui/richtext/text_config.h"

namespace QEL {

/// The element that shows a text, as the pieces of the text see it.
class Owner {
public:
    /// The same pieces look different now.
    virtual void SetRenderDirty() = 0;

protected:
    ~Owner() = default;
};

} // namespace QEL
