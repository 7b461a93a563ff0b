#pragma once
#include "engine/draw/renderer.h"
#include "engine/draw/sprite.h"

#include <random>

/// Many small pictures that fly off, change and fade. It plays while it is active.
class ParticleSystem : public Renderer {
public:
    struct Burst {
        float time = 0; // of the cycle
        int32_t count = 0;
        REFLECT(Burst, time, count)
    };

    // Ranges are {least, most}; each particle gets its own value.
    float duration = 5; // of a cycle, in seconds
    bool loops = true;
    float rate = 10; // particles a second
    std::vector<Burst> bursts;
    int32_t most = 1000; // at a time
    Vector2 lifetime{1, 1};
    Vector2 speed{1, 1}; // along the object's y axis
    float spread = 25;   // degrees to each side of it
    float radius = 0;    // of the disc that they start on
    float gravity = 0;   // grows the speed downwards, in units a second
    Vector2 size{0.2f, 0.2f};
    Vector2 angle;             // degrees
    std::vector<float> sizes;  // over its life, evenly spread: factors
    std::vector<Color> colors; // likewise
    Ref<Sprite> sprite;
    int32_t columns = 1, rows = 1; // of the sprite: pictures that follow each other over its life
    bool inWorld = true;           // else they move along with the object
    bool trails = false;           // each draws a tail
    float trailTime = 0.3f;        // how old the end of the tail is

    void play();
    void pause();
    void stop(); // everything is gone at once
    /// As it is that many seconds after its start; then it pauses.
    void simulate(float seconds);
    bool isPlaying() const { return state_ == State::Playing; }
    bool isPaused() const { return state_ == State::Paused; }
    size_t count() const { return particles_.size(); }

    void onEnabled() override;
    void onDisabled() override;

protected:
    Ptr<Mesh> mesh() override;
    Matrix4 place() const override { return {}; }
    Ptr<Texture> texture() const override { return sprite ? sprite->texture() : nullptr; }
    Ptr<Material> defaultMaterial() const override { return &Material::sprite(); }

private:
    enum class State : uint8_t { Stopped, Playing, Paused };
    struct Mark {
        Vector3 position;
        float age;
    };
    struct Particle {
        Vector3 position, velocity;
        float age = 0, life = 1, size = 1, angle = 0;
        std::vector<Mark> trail; // the newest last
    };

    static void advanceAll();
    void advance(float seconds);
    void move(float seconds);
    int32_t limit() const;
    void emit(float seconds);
    void add(int32_t count);
    void leaveMark(Particle& particle, float seconds);
    void restart();
    float between(Vector2 range);
    void addTo(MeshBuilder& mesh, const Particle& particle, const Matrix4& toWorld);
    void addTrail(MeshBuilder& mesh, const Particle& particle, const Matrix4& toWorld, float scale);
    Rect uvAt(float share) const;

    State state_ = State::Stopped;
    float time_ = 0, due_ = 0; // due: particles that the rate still owes
    bool isFresh_ = true;      // no step yet: what bursts at time 0 waits until it is in place
    std::vector<Particle> particles_;
    std::minstd_rand random_;
    Mesh mesh_;
    bool changed_ = true;

public:
    REFLECT_DERIVED(ParticleSystem, Renderer, duration, loops, rate, bursts, most, lifetime, speed,
                    spread, radius, gravity, size, angle, sizes, colors, sprite, columns, rows,
                    inWorld, trails, trailTime)
};
