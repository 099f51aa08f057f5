#pragma once

#include "engine/math/color.h"
#include "engine/world/component.h"

namespace engine {

struct Atmosphere {
  // The direction in which the sun shines, as (pitch, yaw).
  Vector2 sunAngles{42, -65};
  Color sunColor{0.7f, 0.63f, 0.5f};
  // The light that reaches every face, from above and from below.
  Color ambientSky{0.56f, 0.62f, 0.72f}, ambientGround{0.46f, 0.44f, 0.42f};
  Color skyTop = Color::Rgb(0x3F7FC9), skyHorizon = Color::Rgb(0xC9DDEA);
  // Between these distances things fade into the colour of the horizon; no fog unless the end is
  // larger.
  float fogStart = 0, fogEnd = 0;
  // Shadows fall on the level ground at this height only. Their strength runs from 0, none, to 1.
  float groundHeight = 0, shadowStrength = 0.4f;

  Vector3 SunDirection() const { return Euler({sunAngles, 0}) * kForward; }
  FIELDS(sunAngles, sunColor, ambientSky, ambientGround, skyTop, skyHorizon, fogStart, fogEnd,
         groundHeight, shadowStrength)
};

// Light, sky and fog. One on a camera's object counts for that camera alone; for the others the one
// that was enabled last counts, and without any it is a clear day.
class Lighting : public Component, public Atmosphere {
 public:
  using Atmosphere::Fields;

  // Switches the fog off, and keeps its distances.
  bool fog = true;

  Atmosphere Air() const;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
