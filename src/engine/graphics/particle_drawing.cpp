// How a particle system looks.
#include "engine/graphics/camera.h"
#include "engine/graphics/particle_system.h"

namespace engine {
namespace {

std::shared_ptr<Texture> MakeSoftDot() {
  constexpr int kSide = 64;
  auto dot = std::make_shared<Texture>(kSide, kSide, Texture::Format::Alpha);
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      // Pixels 0 to 63 map to -1 to 1, so the distance is 1 at the middle of a side and about 1.41
      // in a corner.
      const float fromMiddle = glm::length(Vector2(x, y) * (2.f / (kSide - 1)) - 1.f);
      dot->SetPixel(x, y, Color().WithAlpha(SmoothStep(1, 0, InverseLerp(0.2f, 1, fromMiddle))));
    }
  }
  return dot;
}

// A service.
struct ParticleMaterials {
  ParticleMaterials() {
    const auto dot = MakeSoftDot();
    for (const auto& material : {smoke, light}) material->SetTexture("_MainTex", dot);
    // Flames shine through their own smoke.
    light->SetRenderQueue(Material::kTransparentQueue + 1);
  }

  std::shared_ptr<Material> smoke = std::make_shared<Material>("Transparent");
  std::shared_ptr<Material> light = std::make_shared<Material>("Additive");
};

float LifeShare(const ParticleSystem::Particle& particle) {
  return InverseLerp(0, particle.lifetime, particle.age);
}

}  // namespace

std::shared_ptr<Material> ParticleSystem::DefaultMaterial() const {
  const auto& materials = Object().GetWorld().Service<ParticleMaterials>();
  return additive ? materials.light : materials.smoke;
}

float ParticleSystem::SizeOf(const Particle& particle) const {
  return particle.size * sizeOverLifetime.Evaluate(LifeShare(particle), particle.blend);
}

Bounds ParticleSystem::WorldBounds() const {
  Bounds bounds;
  for (const Particle& particle : _particles) {
    // The whole size, not half of it, leaves room for any turn: a square's corners lie at 0.71 of
    // its size from the centre. A negative size still reaches outwards, hence the absolute value.
    const float reach = std::abs(SizeOf(particle)) + glm::length(particle.velocity) * stretch;
    bounds.Encapsulate(Bounds{particle.position - reach, particle.position + reach});
  }
  return localSpace ? bounds.Transformed(Object().LocalToWorld()) : bounds;
}

Renderer::Geometry ParticleSystem::GeometryFor(const Camera& camera) {
  if (_particles.empty()) return {};
  if (!_quads) _quads = std::make_shared<Mesh>();
  // The same mesh is refilled for each camera, so what an earlier call returned changes here.
  _quads->Clear();
  // The columns of the inverse view are the camera's axes and, last, its place.
  const Matrix4 eye = glm::inverse(camera.ViewMatrix()),
                toWorld = localSpace ? Object().LocalToWorld() : Matrix4(1);
  const Vector3 right = eye[0], up = eye[1], back = eye[2];

  for (const Particle& particle : _particles) {
    // The 1 lets the centre take part in the object's shift; the 0 keeps the shift out of a mere
    // direction.
    const Vector3 center = toWorld * Vector4(particle.position, 1),
                  way = toWorld * Vector4(particle.velocity * stretch, 0);
    const float half = SizeOf(particle) / 2, angle = particle.angle * kDegToRad;
    const Vector3 sight = camera.orthographic ? -back : Normalized(center - Vector3(eye[3]));
    // A streak keeps its depth, so one that flies away from the camera narrows towards its goal.
    const Vector3 sideways = Normalized(glm::cross(way, sight));
    // There is no sideways without a way, or with one straight along the line of sight. Such a
    // particle is drawn as a picture turned by its angle.
    const bool streak = sideways != Vector3(0);
    // Half the way lies on each side of the centre, with half the size added at each end: a size
    // of 1 and a way of 3 across the view make a streak 4 long.
    const Vector3 along = streak ? glm::cross(sight, sideways) * half + way / 2.f
                                 : (up * std::cos(angle) + right * std::sin(angle)) * half;
    const Vector3 across =
        (streak ? sideways : right * std::cos(angle) - up * std::sin(angle)) * half;
    const Color32 color =
        particle.color * colorOverLifetime.Evaluate(LifeShare(particle), particle.blend);
    const auto corner = [&](float u, float v) {
      return Vertex{center + across * (2 * u - 1) + along * (2 * v - 1), back, {u, v}, color};
    };
    _quads->AddPolygon(std::array{corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
  }
  return {_quads};
}

}  // namespace engine
