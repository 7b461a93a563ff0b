/*
 * Holds the one DESCRIBE that pairs with LoginInfoVo's DESCRIBED_ONCE in the header.
 */
#include "net/messages/account.h"

DESCRIBE(TQ::NetProto::LoginInfoVo);
