#include "content_generator/models/mode_models.h"

#include "content_generator/maps/layout.h"
#include "content_generator/models/model.h"

namespace ContentGenerator {
namespace {

// The height of flat things on the ground, so that they lie above the shadows.
constexpr float kFloor = 0.06f;

// A band on the ground, and a fence of light on it that fades upwards.
Model Halo(float radius, float band, float height) {
  constexpr int kSides = 36, kCourses = 4;
  const float side = 2 * radius * std::tan(glm::pi<float>() / kSides), course = height / kCourses;
  Model halo;
  for (float yaw = 0; yaw < 360; yaw += 360 / kSides) {
    const Vector3 out = Euler({0, yaw, 0}) * kForward;
    halo.push_back(Sheet(out * (radius - band / 2) + kUp * kFloor, side, band, Color::White())
                       .Turn(0, yaw, 0));
    for (float level = 0; level < kCourses; ++level) {
      halo.push_back(Sheet(out * radius + kUp * course * (level + 0.5f), side, course,
                           Color::White().WithAlpha(0.55f * (1 - level / kCourses)))
                         .Turn(90, yaw, 0));
    }
  }
  return halo;
}

// A light that is visible over the roofs, and marks a place from afar.
Model Beacon(float foot, float across) {
  constexpr float kLength = 5, kLengths = 6;
  Model beacon;
  for (float level = 0; level < kLengths; ++level) {
    for (const float yaw : {0, 60, 120}) {
      beacon.push_back(Sheet({0, foot + kLength * (level + 0.5f), 0}, across, kLength,
                             Color::White().WithAlpha(0.42f * (1 - level / kLengths)))
                           .Turn(90, yaw, 0));
    }
  }
  return beacon;
}

// It ripples, so that it shows from the side too.
Model Cloth() {
  Model cloth;
  for (float fold = 0; fold < 5; ++fold) {
    const bool odd = std::fmod(fold, 2.f) > 0;
    cloth.push_back(Box({0.45f + 0.7f * fold, 5.6f - 0.05f * fold, 0},
                        {0.84f, 2.4f - 0.12f * fold, 0.08f},
                        odd ? Darker(Color::White(), 0.15f) : Color::White())
                        .Turn(0, odd ? 32 : -32, 0));
  }
  return cloth;
}

Model Pole() {
  return {Post({0, 3.5f, 0}, 0.22f, 7, Rgb(0xD8DCE2)).Sides(8),
          Cone({0, 0.3f, 0}, 1.4f, 0.6f, Rgb(0x3A4350)).Sides(8),
          Ball({0, 7.15f, 0}, Vector3(0.5f), Rgb(0xF2B632)).Sides(8)};
}

}  // namespace

void AddModeModels(Output& output) {
  AddMesh(output, "modes/pole_mesh", Pole());
  AddMesh(output, "modes/cloth_mesh", Cloth());
  AddMesh(output, "modes/beacon_mesh", Beacon(7.4f, 0.9f));
  AddMesh(output, "modes/base_mesh", Halo(kFlagRadius, 0.6f, 1));
  // The area is one metre wide here. The battle scales it to its real size.
  Model area = Halo(0.5f, 0.04f, 1.6f);
  Append(area, Beacon(5, 0.07f));
  AddMesh(output, "modes/area_mesh", area);
}

}  // namespace ContentGenerator
