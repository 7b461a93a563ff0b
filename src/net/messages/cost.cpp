/*
 * Holds the DESCRIBE lines that pair with the header's two DESCRIBED_ONCE lines.
 */
#include "net/messages/cost.h"

DESCRIBE(TQ::NetProto::CostItemResult);
DESCRIBE(TQ::NetProto::CostAndRewardVo);
