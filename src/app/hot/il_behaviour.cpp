#include "app/hot/il_behaviour.h"

#include "app/hot/behaviour_serialize.h"

namespace qel {

void CustomizeData::OnAfterDeserialize(Component& parent)
{
    if (typeName.empty())
        return;
    Any component = Ref(&parent);
    refType_ = RefType(typeName, &component);
    if (!refType_.instance.isNone())
        BehaviourSerialize::MergeFrom(refType_, bytes, objs);
}

} // namespace qel
