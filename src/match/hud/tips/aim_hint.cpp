#include "battle/input/touch_drag.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace {

constexpr std::string_view kLearnt = "AimsWithTheMouse";

// On the words that tell how to aim with the mouse. They go for good once the player has aimed for
// a while.
class AimHint final : public Component {
  void OnEnabled() override {
    if (Service<Settings>().HasKey(kLearnt)) SetActive(false);
  }
  void OnFrame() override {
    constexpr float kSecondsToLearn = 1.5f;
    if (!_drag) _drag = World::Current().FindFirst<TouchDrag>();
    if (!_drag || !_drag->IsDragging() || _drag->Fingers().front().InputDelta.x == 0) return;
    if ((_aimedFor += Time::UnscaledDeltaTime()) < kSecondsToLearn) return;
    Service<Settings>().SetInt(kLearnt, 1);
    SetActive(false);
  }

  Ref<TouchDrag> _drag;
  float _aimedFor = 0;
};

}  // namespace

REGISTER_COMPONENT(AimHint);
