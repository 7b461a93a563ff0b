#include "ui/richtext/nodes.h"

#include "ui/richtext/owner.h"

namespace QEL {

void HyperlinkNode::setEnter(bool enter)
{
    isEnter = enter;
    owner.SetRenderDirty();
}

} // namespace QEL
