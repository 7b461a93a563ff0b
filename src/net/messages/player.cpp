/*
 * Holds the one DESCRIBE for each type that player.h marks DESCRIBED_ONCE.
 */
#include "net/messages/player.h"

DESCRIBE(TQ::NetProto::PlayerBaseVo);
DESCRIBE(TQ::NetProto::OtherPlayerVo);
