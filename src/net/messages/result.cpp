/*
 * Holds the one DESCRIBE that the DESCRIBED_ONCE in result.h relies on.
 */
#include "net/messages/result.h"

DESCRIBE(TQ::NetProto::IResult);
