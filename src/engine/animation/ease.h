#pragma once

namespace engine {

// How a movement gathers and loses speed.
enum class Ease {
  Default,
  Immediate,
  Linear,
  InQuad,
  OutQuad,
  InOutQuad,
  OutCubic,
  InOutSine,
  OutBack
};

// The share of the way that is done at the share `t` of the time. The default is `OutQuad`.
float Eased(Ease ease, float t);

}  // namespace engine
