/*
 * Runs the lives of particles, from the start of emission to their removal. Each frame first moves
 * and ages the particles there are and then emits, so new ones are first seen where they started.
 * RunEmission advances the clock and hands spans of time to EmitBetween, which turns rates and
 * bursts into whole counts for Emit; the fractions wait in the owed fields for later frames. Emit
 * takes place and direction from Origin and picks the other values at the present progress of the
 * round.
 */
#include "engine/graphics/particle_system.h"

#include "engine/world/component_class.h"

namespace engine {
namespace {

constexpr int kUsualParticles = 32;

// A system with a duration of 0 still needs rounds of some length.
constexpr float kShortestRound = 0.01f;

// Returns how many whole particles are owed, and leaves the fraction.
int Settle(float& owed) {
  // An owed 2.7 returns 2 and leaves 0.7.
  const int count = FloorToInt(owed);
  owed -= std::floor(owed);
  return count;
}

Ray PointOnSurface(const Mesh& mesh, const Matrix4& placement, Random& random) {
  // Triangles are picked by number, not by area, so a finely divided part of the mesh emits more.
  // The caller must make sure that there is at least one.
  const size_t first = 3 * random.Range(0, static_cast<int>(mesh.Indices().size() / 3));
  const auto corner = [&](int n) -> const Vertex& {
    return mesh.Vertices()[mesh.Indices()[first + n]];
  };
  const Vector3 onEdge = Lerp(corner(1).position, corner(2).position, random.Value());
  // The triangle widens with the distance from corner 0. Without the root, points would crowd at
  // that corner.
  const Vector3 point = Lerp(corner(0).position, onEdge, std::sqrt(random.Value()));
  return {placement * Vector4(point, 1), Normalized(NormalMatrix(placement) * corner(0).normal)};
}

Ray PointInShape(const EmissionShape& shape, Random& random) {
  switch (shape.kind) {
    case EmissionShape::Kind::Cone: {
      const Vector2 spot = random.InsideUnitCircle();
      // The lean grows with the distance from the middle: at an angle of 25, a spot halfway out
      // leans 12.5 degrees.
      const float aside = glm::length(spot) * shape.angle * kDegToRad;
      return {{spot * shape.radius, 0}, {Normalized(spot) * std::sin(aside), std::cos(aside)}};
    }
    case EmissionShape::Kind::Sphere: {
      const Vector3 spot = random.InsideUnitSphere();
      return {spot * shape.radius, Normalized(spot)};
    }
    case EmissionShape::Kind::Box:
      return {(Vector3{random.Value(), random.Value(), random.Value()} - 0.5f) * shape.size};
    case EmissionShape::Kind::Ring: {
      const Vector3 outwards = AngleAxis(random.Range(0.f, 360.f), kUp) * kForward;
      return {outwards * shape.radius, outwards};
    }
    // Origin comes here when the mesh is not set or has no triangles; the particle then starts at
    // the object's own place.
    case EmissionShape::Kind::Mesh:
      break;
  }
  return {};
}

}  // namespace

REGISTER_COMPONENT(ParticleSystem);

// Without a list, since shots play their effects within a step that must not allocate.
template <class Visit>
void ParticleSystem::ForFamily(Children children, Visit visit) const {
  // The method is const for the sake of IsAlive, while Play, Stop and Clear need a system that
  // they can change.
  if (children == Children::Not) return visit(const_cast<ParticleSystem&>(*this));
  Object().Walk(Search::Active, [&](SceneObject& object) {
    for (const auto& component : object.Components()) {
      if (auto* system = CastTo<ParticleSystem>(*component)) visit(*system);
    }
    return true;
  });
}

void ParticleSystem::Play(Children children) {
  ForFamily(children, [](ParticleSystem& system) {
    if (system._emitting || !system.IsActiveAndEnabled()) return;
    system._emitting = true;
    // A negative time counts the delay down; emission begins when it passes 0.
    system._time = -system.startDelay;
    system._owed = system._owedForWay = 0;
    // Otherwise the way since an earlier emission would count as travelled in this one.
    system._lastPosition.reset();
  });
}

void ParticleSystem::Stop(Children children) {
  ForFamily(children, [](ParticleSystem& system) { system._emitting = false; });
}

void ParticleSystem::Clear(Children children) {
  ForFamily(children, [](ParticleSystem& system) { system._particles.clear(); });
}

bool ParticleSystem::IsAlive(Children children) const {
  bool alive = false;
  ForFamily(children, [&](const ParticleSystem& system) {
    alive |= system._emitting || !system._particles.empty();
  });
  return alive;
}

void ParticleSystem::OnCreated() {
  // The lower limit matters too: a negative maximum would turn into a huge unsigned size.
  _particles.reserve(Clamp(maxParticles, 0, kUsualParticles));
  _random.Reseed(Object().InstanceId());
}

void ParticleSystem::OnEnabled() {
  Renderer::OnEnabled();
  // Each child decides by its own playOnEnable.
  if (playOnEnable) Play(Children::Not);
}

void ParticleSystem::OnDisabled() {
  Renderer::OnDisabled();
  _emitting = false;
  _particles.clear();
}

void ParticleSystem::OnLateFrame() {
  const float seconds = Time::DeltaTime() * simulationSpeed;
  if (seconds <= 0) return;
  if (!_particles.empty()) Move(seconds);
  if (_emitting) RunEmission(seconds);
}

void ParticleSystem::Move(float seconds) {
  // The acceleration is given in the world, so for local particles it is turned into the object's
  // axes.
  const Vector3 push =
      (localSpace ? glm::inverse(Object().Rotation()) * acceleration : acceleration) * seconds;
  // The exponential makes the loss independent of the frame rate: two steps of half a second slow
  // a particle as much as one of a second.
  const float keptSpeed = std::exp(-drag * seconds);
  for (Particle& particle : _particles) {
    particle.age += seconds;
    particle.velocity = particle.velocity * keptSpeed + push;
    particle.position += particle.velocity * seconds;
    particle.angle += particle.spin * seconds;
  }
  std::erase_if(_particles,
                [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void ParticleSystem::RunEmission(float seconds) {
  const float round = std::max(duration, kShortestRound);
  // During the delay no position is noted, so movement in that time leaves no particles.
  if (rateOverDistance > 0 && _time >= 0) EmitAlongTheWay();
  float end = _time + seconds;
  // A step over the end of a round is split there. With a duration of 1, a step of 0.3 from 0.9
  // emits for 0.9 to 1 and then for 0 to 0.2. Whole rounds within one long step are skipped by the
  // remainder.
  if (end >= round) {
    EmitBetween(_time, round);
    _emitting = loop;
    if (!loop) return;
    _time = 0;
    end = std::fmod(end, round);
  }
  EmitBetween(_time, end);
  _time = end;
}

void ParticleSystem::EmitBetween(float from, float to) {
  if (to <= 0) return;
  for (const Burst& burst : bursts) {
    // The end is left out, so a burst at 0.5 fires in the step that starts there and not also in
    // the one that ends there.
    if (burst.time >= from && burst.time < to)
      Emit(RoundToInt(Lerp(burst.minCount, burst.maxCount, _random.Value())));
  }
  // Only time after the delay counts: a step from -0.1 to 0.2 owes for 0.2 seconds.
  _owed += rateOverTime.Evaluate(Progress(), _random.Value()) * (to - std::max(from, 0.f));
  Emit(Settle(_owed));
}

void ParticleSystem::EmitAlongTheWay() {
  const Vector3 here = Object().Position(), way = here - _lastPosition.value_or(here);
  _lastPosition = here;
  _owedForWay += glm::length(way) * rateOverDistance;
  const size_t first = _particles.size();
  // Emit may add fewer than asked because of the maximum, so the count is taken from the list
  // afterwards.
  Emit(Settle(_owedForWay));
  if (localSpace) return;
  const float count = _particles.size() - first;
  // Spreads them back along the way: four on a way of 2 lie 0, 0.5, 1 and 1.5 behind the object.
  for (int i = 0; i < count; ++i) _particles[first + i].position -= way * (i / count);
}

void ParticleSystem::Emit(int count) {
  const auto pick = [&](const auto& value) { return value.Evaluate(Progress(), _random.Value()); };
  const float scale = count > 0 ? Object().Scale().y : 1;
  // What exceeds the maximum is dropped, not owed for later.
  for (; count > 0 && std::ssize(_particles) < maxParticles; --count) {
    const Ray origin = Origin();
    // Local velocities stay unscaled because drawing sends them through the object's matrix; sizes
    // do not pass through it and are scaled here. The blend is drawn once and kept, so a particle
    // stays between the same two curves all its life.
    _particles.push_back(
        {.position = origin.origin,
         .velocity = origin.direction * pick(startSpeed) * (localSpace ? 1 : scale),
         .age = 0,
         .lifetime = pick(startLifetime),
         .size = pick(startSize) * scale,
         .angle = pick(startRotation),
         .spin = pick(rotationSpeed),
         .color = pick(startColor),
         .blend = _random.Value()});
  }
}

Ray ParticleSystem::Origin() {
  const auto mesh =
      shape.kind == EmissionShape::Kind::Mesh && shape.mesh ? shape.mesh->GetMesh() : nullptr;
  if (mesh && !mesh->Indices().empty()) {
    const Ray ray = PointOnSurface(*mesh, shape.mesh->Object().LocalToWorld(), _random);
    if (!localSpace) return ray;
    // Only the rotation is undone for the direction, since the object's scale would change its
    // length and so the speed.
    return {Object().InverseTransformPoint(ray.origin),
            glm::inverse(Object().Rotation()) * ray.direction};
  }
  const Ray ray = PointInShape(shape, _random);
  return localSpace ? ray
                    : Ray{Object().TransformPoint(ray.origin), Object().Rotation() * ray.direction};
}

}  // namespace engine
