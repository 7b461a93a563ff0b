#pragma once
#include "ui/richtext/text_config.h"

namespace QEL {

class ElementSegment;

/// The element that shows a text, as the pieces of the text see it.
class Owner {
public:
    virtual int32_t minLineHeight() const = 0;
    virtual Anchor anchor() const = 0;
    virtual LineAlignment lineAlignment() const = 0;
    /// Null: any character may begin a line.
    virtual Ptr<const ElementSegment> elementSegment() const = 0;
    /// The same pieces look different now.
    virtual void SetRenderDirty() = 0;

protected:
    ~Owner() = default;
};

} // namespace QEL
