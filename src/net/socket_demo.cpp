/*
 * Connects to a configured address, sends one packet once connected and passes arriving frames to
 * the NetMgr through onNetMgr.
 */
#include "net/socket_demo.h"

#include "engine/reflection/hotfix.h"
#include "net/needs.h"
#include "net/net_mgr.h"

void SocketDemo::onStart()
{
    HOTFIX(onStart);
    auto sink = std::make_shared<Network::SCEvent>();
    sink->mOnConnected = [self = Ref(this)](auto&) {
        needs::onNetMgr([self](auto&) { self->client->SendMessageSync(Network::Packet(0, 1)); });
        return true;
    };
    sink->mOnRecMessage = [](auto&, auto& stream) {
        // The bytes are taken inside the callback, because the stream moves on once it returns.
        needs::onNetMgr([frame = stream.GetBytes()](TQ::NetMgr& netMgr) {
            auto [packet, body] = Network::ReadFrame(frame);
            netMgr.OnMessage(packet, body);
        });
    };
    client = Network::SocketFactory::Create(address, port, sink);
    client->Connect();
}

void SocketDemo::onDestroyed()
{
    HOTFIX(onDestroyed);
    if (!client)
        return;
    // Replaced before closing, so the old sink hears nothing of it.
    client->setDispatcher(Network::EmptyEvent::empty);
    client->Close();
}
