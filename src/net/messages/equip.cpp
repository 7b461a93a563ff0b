/*
 * Holds the one DESCRIBE that pairs with EquipVo's DESCRIBED_ONCE in the header.
 */
#include "net/messages/equip.h"

DESCRIBE(TQ::NetProto::EquipVo);
