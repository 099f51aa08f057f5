#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/canvas/fwd.h"
#include "engine/world/component.h"

namespace engine {
class Renderer;
}

// Fades its object in, lets its transparency swing, and fades it out: through a colour of its
// renderers' materials, or through its picture on a canvas.
class AlphaAnimator final : public Component {
 public:
  struct State {
    bool enable = false;
    Curve curve = Curve::Linear(0, 0, 1, 1);
    float speed = 1;  // Phases per second. A loop may run backwards.
    float alpha1 = 0, alpha2 = 1;
    FIELDS(enable, curve, speed, alpha1, alpha2)

    float Alpha(float time) const { return Lerp(alpha1, alpha2, curve.Evaluate(Clamp01(time))); }
  };

  // Both fade out first. Then the first hides the object, and the second destroys it.
  void Disable() { FadeOut(false); }
  void Destroy() { FadeOut(true); }
  void SetAlpha(float alpha);

 private:
  enum Phase { kIdle = -1, kEnable, kLoop, kDisable };

  void OnEnabled() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisabled() override;
  void GetRenderers();
  void FadeOut(bool destroy);
  void End();
  float Step();

  Phase _currentState = kIdle;
  float _time = 0;
  bool toDestroy = false, _collected = false;
  std::vector<Ref<Renderer>> renderers;
  std::vector<float> alphaBkps;
  Ref<Image> image;

  State _onEnable{.enable = true}, _onLoop, _onDisable;
  bool noRenderer = false;
  std::string shaderColorParamName = "_Color";
  FIELDS(_onEnable, _onLoop, _onDisable, noRenderer, shaderColorParamName)
};
