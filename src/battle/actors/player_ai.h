#pragma once

namespace TQ {

class LocalPlayer;

/// Walks the hero by itself: around walls to its target, and out of a room that is done.
class PlayerAI {
public:
    explicit PlayerAI(LocalPlayer& player) : player(player) {}
    void Update();

private:
    LocalPlayer& player;
    float lastTime = 0; // battle time of the last decision
};

} // namespace TQ
