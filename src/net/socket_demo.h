#pragma once
#include "engine/scene/component.h"
#include "net/socket_client.h"

/// Tries the transport alone against a test server, on the scene object that carries it.
class SocketDemo : public Component {
public:
    void onStart() override;
    void onDestroyed() override;

    std::string address = "127.0.0.1";
    int32_t port = 11111;

private:
    Shared<Network::ISocketClient> client;

public:
    REFLECT_DERIVED(SocketDemo, Component, address, port)
};
