#pragma once
#include "app/hot/ref_type.h"
#include "app/hot/serialize_type.h"

/// The field values of an object as bytes, and beside them the scene objects and assets that they
/// refer to by index. An object is a row of its fields: the name, the size of the value in bytes,
/// the value.
namespace qel::BehaviourSerialize {

/// Writes the stored values over the object's fields. Those that it no longer has are passed over;
/// after damaged ones the rest keeps its values, and that is logged.
void MergeFrom(const RefType& object, ByteView bytes, const std::vector<EngineObject>& objs);
/// What MergeFrom reads. New references join `objs`.
Bytes WriteTo(const RefType& object, std::vector<EngineObject>& objs);

} // namespace qel::BehaviourSerialize
