/*
 * Holds the DESCRIBE lines for the reward record and its vector.
 */
#include "net/messages/reward.h"

DESCRIBE(TQ::NetProto::RewardResult);
DESCRIBE(std::vector<TQ::NetProto::RewardResult>);
