/*
 * Allows each callback signature that scripts and the client may exchange, result type first and
 * then the argument; the three forms of a string argument are listed one by one, being different
 * C++ types.
 */
#include "app/hot/delegates.h"

#include "engine/object.h"
#include "engine/script/script_domain.h"

namespace qel {

void registerDelegates()
{
    allowDelegate<void>();
    allowDelegate<void, bool>();
    allowDelegate<void, int32_t>();
    allowDelegate<void, int64_t>();
    allowDelegate<void, float>();
    allowDelegate<void, std::string>();
    allowDelegate<void, const std::string&>();
    allowDelegate<void, std::string_view>();
    allowDelegate<void, const Any&>();
    allowDelegate<void, Ptr<SceneObject>>();
    allowDelegate<bool>();
    allowDelegate<bool, const std::string&>();
    allowDelegate<int32_t>();
    allowDelegate<std::string>();
    allowDelegate<Any>();
}

} // namespace qel
