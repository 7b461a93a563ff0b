#include "net/types.h"

#include "net/socket_demo.h"

void registerNetTypes()
{
    registerTypes({&typeOf<SocketDemo>()});
}
