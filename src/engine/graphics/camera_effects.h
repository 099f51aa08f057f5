// Each works on the picture of the camera on its own object, while it is enabled.
#pragma once

#include "engine/world/component.h"

namespace engine {

class BlurEffect : public Component {
 public:
  // The number of passes. A fraction fades the last one in, so it can be animated from 0.
  float iterations = 3;
  // How much further each pass reaches than the one before.
  float blurSpread = 0.6f;
  FIELDS(iterations, blurSpread)
};

// Smears the picture away from its middle.
class RadialBlur : public Component {
 public:
  float strength = 1;  // At 1, over a tenth of the way.
  FIELDS(strength)
};

class MotionBlur : public Component {
 public:
  float blurAmount = 0;  // The share of the previous frame that stays.
  FIELDS(blurAmount)
};

// Lets the brightest parts of the picture glow into their surroundings.
class BloomEffect : public Component {
 public:
  float threshold = 0.75f;  // What is darker than this does not glow.
  float intensity = 0.5f;   // The share of the glow that is added, 0 to 1.
  FIELDS(threshold, intensity)
};

}  // namespace engine
