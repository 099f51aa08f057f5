#pragma once

#include "engine/animation/curve.h"
#include "engine/graphics/renderer.h"
#include "engine/math/random.h"

namespace engine {

// Where particles start, and in which direction, in the space of the system's object.
struct EmissionShape {
  enum class Kind {
    Cone,    // From a disc of `radius`, along +z and up to `angle` aside.
    Sphere,  // From within `radius`, outwards.
    Box,     // From within `size`, along +z.
    Ring,    // From a level circle of `radius`, outwards.
    Mesh,    // From the surface that `mesh` draws, outwards.
  };

  Kind kind = Kind::Cone;
  float radius = 0.1f, angle = 25;
  Vector3 size{1};
  Link<MeshRenderer> mesh;
  FIELDS(kind, radius, angle, size, mesh)
};

// Smoke, sparks and fire: many small pictures that face the camera. Without a material they are
// soft round dots. It moves at OnLateFrame, in game time, and loses its particles when it is
// switched off. Sizes and speeds grow with the object's scale in y.
class ParticleSystem : public Renderer {
 public:
  enum class Children { Too, Not };

  struct Burst {
    float time = 0;
    int minCount = 10, maxCount = 10;
    FIELDS(time, minCount, maxCount)
  };
  struct Particle {
    Vector3 position, velocity;  // In the world, or with `localSpace` in the object's.
    float age, lifetime, size, angle, spin;
    Color color;
    float blend;  // Picks between the two curves of each range.
  };

  float duration = 1, startDelay = 0, simulationSpeed = 1;
  bool loop = true, playOnEnable = true;
  // Whether particles that are under way move with the object.
  bool localSpace = false;
  int maxParticles = 500;

  // The curves of these run over the duration, from 0 to 1.
  MinMaxCurve rateOverTime = 10, startLifetime = 1, startSpeed = 2, startSize = 1;
  MinMaxCurve startRotation = 0, rotationSpeed = 0;
  MinMaxGradient startColor;
  float rateOverDistance = 0;
  std::vector<Burst> bursts;
  EmissionShape shape;

  // The curves of these run over a particle's life, and multiply its start values.
  MinMaxCurve sizeOverLifetime = 1;
  MinMaxGradient colorOverLifetime;
  Vector3 acceleration{0};  // In the world: gravity, wind.
  float drag = 0;           // How fast the speed dies away, per second.
  float stretch = 0;        // Draws a streak as long as the way of so many seconds.
  bool additive = false;    // For a system without a material: light in place of smoke.

  // Starts from the beginning, unless it is still emitting.
  void Play(Children children = Children::Too);
  // Ends the emission; the particles live on.
  void Stop(Children children = Children::Too);
  void Clear(Children children = Children::Too);
  void Emit(int count);
  bool IsEmitting() const { return _emitting; }
  // While it emits or has particles.
  bool IsAlive(Children children = Children::Too) const;
  std::span<const Particle> Particles() const { return _particles; }

  Bounds WorldBounds() const override;
  Geometry GeometryFor(const Camera& camera) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  std::shared_ptr<Material> DefaultMaterial() const override;

 private:
  void OnLateFrame() override;

  template <class Visit>
  void ForFamily(Children children, Visit visit) const;
  void Move(float seconds);
  void RunEmission(float seconds);
  void EmitBetween(float from, float to);
  void EmitAlongTheWay();
  Ray Origin();
  float Progress() const { return duration > 0 ? Clamp01(_time / duration) : 0; }
  float SizeOf(const Particle& particle) const;

  std::vector<Particle> _particles;
  std::shared_ptr<Mesh> _quads;
  Random _random{0};
  bool _emitting = false;
  float _time = 0;                   // Within the present round; below 0 during the delay.
  float _owed = 0, _owedForWay = 0;  // The fractions of a particle that are still to come.
  std::optional<Vector3> _lastPosition;

  FIELDS_AND(Renderer, duration, startDelay, simulationSpeed, loop, playOnEnable, localSpace,
             maxParticles, rateOverTime, startLifetime, startSpeed, startSize, startRotation,
             rotationSpeed, startColor, rateOverDistance, bursts, shape, sizeOverLifetime,
             colorOverLifetime, acceleration, drag, stretch, additive)
};

}  // namespace engine
