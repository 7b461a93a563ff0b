#include "net/messages/reward.h"

DESCRIBE(TQ::NetProto::RewardResult);
