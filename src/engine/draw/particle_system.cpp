/*
 * Moves particles step by step and builds the mesh that shows them. Enabled systems stand in one
 * shared list, and a single engine callback advances those that are playing. Each step first moves
 * and expires the old particles, then emits new ones from the rate and the bursts. The mesh is put
 * together later, when it is asked for, from the particles as they are then. Positions are kept in
 * world space or in the object's own space, depending on inWorld, and both add and mesh have to
 * agree on that.
 */
#include "engine/draw/particle_system.h"

#include "engine/engine.h"
#include "engine/numbers.h"
#include "engine/scene/object.h"
#include "engine/time/clock.h"

static constexpr float longestStep = 1 / 20.0f;
static constexpr float longestSimulation = 60;
static constexpr int32_t mostParticles = 100'000;
static constexpr size_t mostMarks = 200; // of one particle's trail

static std::vector<ParticleSystem*>& active()
{
    static std::vector<ParticleSystem*> all;
    return all;
}

void ParticleSystem::advanceAll()
{
    for (ParticleSystem* system : active())
        if (system->isPlaying())
            system->advance(Clock::deltaTime());
}

void ParticleSystem::onEnabled()
{
    // The first system registers the callback for all of them, and the last one to leave removes
    // it. The test has to come before push_back, after which the list is not empty.
    if (active().empty())
        Engine::current().join(Engine::Phase::Particles, "particles", advanceAll);
    active().push_back(this);
    play();
}

void ParticleSystem::onDisabled()
{
    stop();
    std::erase(active(), this);
    if (active().empty())
        Engine::current().leave("particles");
}

// Playing

void ParticleSystem::restart()
{
    particles_.clear();
    time_ = due_ = 0;
    isFresh_ = changed_ = true;
    // Seeding again at each restart makes a system repeat the same random draws, while others with
    // another id get their own.
    random_.seed(uint32_t(instanceId()) * 2654435761u);
}

void ParticleSystem::play()
{
    // Only a stopped system begins anew; a paused one goes on with the particles it has.
    if (state_ == State::Stopped)
        restart();
    state_ = State::Playing;
}

void ParticleSystem::pause()
{
    if (state_ == State::Playing)
        state_ = State::Paused;
}

void ParticleSystem::stop()
{
    restart();
    state_ = State::Stopped;
}

void ParticleSystem::simulate(float seconds)
{
    restart();
    // Lets bursts at time 0 happen before the first move, so that their particles travel for the
    // whole time.
    emit(0);
    advance(std::min(seconds, longestSimulation));
    state_ = State::Paused;
}

void ParticleSystem::advance(float seconds)
{
    // A long frame is cut up, so that motion and emission stay fine enough: 0.12 seconds become
    // steps of 0.05, 0.05 and 0.02.
    while (seconds > 0) {
        float step = std::min(seconds, longestStep);
        move(step);
        emit(step);
        seconds -= step;
    }
    changed_ = true;
    // The end of the cycle is not enough: the last particles may live out their time first.
    if (!loops && time_ >= duration && particles_.empty())
        state_ = State::Stopped;
}

void ParticleSystem::move(float seconds)
{
    for (Particle& particle : particles_) {
        // The mark has to be left before the particle moves. addTrail takes the ribbon's direction
        // from the newest mark to the particle, and there would be no distance between them
        // otherwise.
        if (trails)
            leaveMark(particle, seconds);
        particle.age += seconds;
        // Velocity and position share the space of the particle, so without inWorld this pulls
        // along the object's own y axis.
        particle.velocity.y -= gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(particles_, [](auto& particle) { return particle.age >= particle.life; });
}

void ParticleSystem::leaveMark(Particle& particle, float seconds)
{
    for (Mark& mark : particle.trail)
        mark.age += seconds;
    std::erase_if(particle.trail, [this](auto& mark) { return mark.age > trailTime; });
    // At the limit new marks are left out until old ones have expired.
    if (particle.trail.size() < mostMarks)
        particle.trail.push_back({particle.position, 0});
}

// New particles

int32_t ParticleSystem::limit() const
{
    return std::clamp(most, 0, mostParticles);
}

float ParticleSystem::between(Vector2 range)
{
    return std::uniform_real_distribution<float>(0, 1)(random_) * (range.y - range.x) + range.x;
}

void ParticleSystem::emit(float seconds)
{
    float cycle = std::max(duration, 0.01f);
    if (!loops && time_ >= cycle)
        return;
    // A burst belongs to the step whose span, without its start but with its end, holds its time:
    // one at 0.12 goes off in the step from 0.10 to 0.15. The first step has no lower end,
    // otherwise a burst at 0 would be missed.
    float before = std::exchange(isFresh_, false) ? -INFINITY : time_;
    time_ += seconds;
    due_ = std::min(due_ + rate * seconds, float(limit()));
    add(saturate<int32_t>(due_));
    // Keeps the fraction for the next step. At a rate of 30, a step of 0.05 owes 1.5: one particle
    // now, and two in the next step. The whole part goes even if add had no room, so nothing is
    // made up for later.
    due_ -= std::floor(due_);
    for (const Burst& burst : bursts)
        if (burst.time > before && burst.time <= time_)
            add(burst.count);
    // The new cycle has already begun within this step. With a cycle of 5, a time of 5.02 becomes
    // 0.02, and bursts up to there go off now, since the next step only looks at later ones.
    if (loops && time_ >= cycle) {
        time_ = std::fmod(time_, cycle);
        for (const Burst& burst : bursts)
            if (burst.time <= time_)
                add(burst.count);
    }
}

void ParticleSystem::add(int32_t count)
{
    const Matrix4 toWorld = inWorld ? object().localToWorld() : Matrix4();
    // Takes what still fits: with 990 of 1000 alive, a burst of 30 gives 10. Negative counts, and
    // a limit lowered below the number alive, give none.
    count = std::clamp(limit() - int32_t(particles_.size()), 0, std::max(count, 0));
    for (int32_t i = 0; i < count; ++i) {
        // The root spreads particles evenly over the disc; without it they would crowd at the
        // center.
        float around = between({0, 360}) * degrees, away = std::sqrt(between({0, 1})) * radius;
        float tilt = between({-spread, spread}) * degrees;
        Particle particle;
        particle.position = toWorld.point({std::cos(around) * away, std::sin(around) * away, 0});
        particle.velocity =
            toWorld.direction(Vector3(std::sin(tilt), std::cos(tilt)) * between(speed));
        // Never zero, because the age is divided by it when the particle is drawn.
        particle.life = std::max(between(lifetime), 0.001f);
        particle.size = between(size);
        particle.angle = between(angle);
        particles_.push_back(std::move(particle));
    }
}

// What is shown

template <class T>
static T along(const std::vector<T>& values, float share, T fallback)
{
    if (values.empty())
        return fallback;
    // Blends between the two nearest values: for 1, 3, 2 and a share of 0.25 this is 0.5, which
    // gives 2.
    float at = std::clamp(share, 0.0f, 1.0f) * float(values.size() - 1);
    size_t index = size_t(at), next = std::min(index + 1, values.size() - 1);
    return values[index] + (values[next] - values[index]) * (at - float(index));
}

Rect ParticleSystem::uvAt(float share) const
{
    if (!sprite)
        return {0, 0, 1, 1};
    Rect all = sprite->uv();
    int32_t across = std::max(columns, 1), down = std::max(rows, 1);
    int32_t picture = std::clamp(int32_t(share * float(across * down)), 0, across * down - 1);
    float width = all.width / float(across), height = all.height / float(down);
    // Pictures count from the top left while v grows upwards. With 4 columns and 2 rows, a share
    // of 0.7 is picture 5: second column, lower row.
    return {all.x + width * float(picture % across),
            all.y + all.height - height * float(picture / across + 1), width, height};
}

void ParticleSystem::addTo(MeshBuilder& mesh, const Particle& particle, const Matrix4& toWorld)
{
    float share = particle.age / particle.life;
    float half = particle.size * along(sizes, share, 1.0f) * object().worldScale().x / 2;
    float turned = particle.angle * degrees;
    if (trails)
        addTrail(mesh, particle, toWorld, half);
    Vector3 center = toWorld.point(particle.position);
    // y is x after a quarter turn, so the corners below stay a square at any angle.
    Vector3 x(std::cos(turned) * half, std::sin(turned) * half), y(-x.y, x.x);
    Color32 color = along(colors, share, Color());
    Rect uv = uvAt(share);
    Vector2 low = uv.min(), high = uv.max();
    mesh.addQuad(
        {Vertex{center - x - y, color, low}, Vertex{center - x + y, color, {low.x, high.y}},
         Vertex{center + x + y, color, high}, Vertex{center + x - y, color, {high.x, low.y}}});
}

/// A ribbon that gets narrower and fainter towards its end.
void ParticleSystem::addTrail(MeshBuilder& mesh, const Particle& particle, const Matrix4& toWorld,
                              float width)
{
    const auto& trail = particle.trail;
    Color color = along(colors, particle.age / particle.life, Color());
    // One spot of the first picture colors the whole ribbon.
    Vector2 middle = uvAt(0).center();
    Vector3 next = toWorld.point(particle.position);
    auto first = uint32_t(mesh.vertexCount());
    for (size_t i = trail.size(); i-- > 0;) {
        Vector3 at = toWorld.point(trail[i].position);
        Vector2 way = normalized((next - at).xy());
        // Falls from 1 to 0 as the mark ages, and scales width and opacity alike: at 0.15 of 0.3
        // seconds both are half.
        float left = std::max(1 - trail[i].age / std::max(trailTime, 0.001f), 0.0f);
        Vector3 across(-way.y * width * left, way.x * width * left);
        Color32 faint = Color{color.r, color.g, color.b, color.a * left};
        mesh.addVertex(at + across, faint, middle);
        mesh.addVertex(at - across, faint, middle);
        next = at;
    }
    // Each mark gave two vertices, and two neighbouring pairs make a quad. A single mark gives no
    // triangle.
    for (uint32_t v = first; v + 3 < mesh.vertexCount(); v += 2) {
        mesh.addTriangle(v, v + 1, v + 3);
        mesh.addTriangle(v + 3, v + 2, v);
    }
}

Ptr<Mesh> ParticleSystem::mesh()
{
    // In the object's space the mesh depends on where the object is now, so it is rebuilt at each
    // call. World-space particles need that only after a change.
    if (!inWorld || std::exchange(changed_, false)) {
        const Matrix4 toWorld = inWorld ? Matrix4() : object().localToWorld();
        MeshBuilder builder;
        for (const Particle& particle : particles_)
            addTo(builder, particle, toWorld);
        mesh_.set(std::move(builder));
    }
    return &mesh_;
}
