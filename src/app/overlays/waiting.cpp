/*
 * Advances a percentage every frame up to 100, beside one of two looks chosen by `_isNew`: tips
 * changed by a routine, or dots stepped by a repeating call. Progress passes from one indicator to
 * another through two values kept per world. Destruction stores the size and raises a flag, and
 * the next frame of another indicator takes both.
 */
#include "app/overlays/waiting.h"

#include "app/per_world.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"

namespace {

constexpr int kTips = 11;
constexpr float kTipSeconds = 4, kDotSeconds = 0.5f, kProgressPerSecond = 0.5f;

}  // namespace

REGISTER_COMPONENT(Waiting);

bool& App::NextWaitingInherit() { return PerWorld<NextWaitingInherit>(); }
float& App::WaitRateofProgress() { return PerWorld<WaitRateofProgress>(); }

void Waiting::Defaults() {
  for (int tip = 1; tip <= kTips; ++tip)
    RotatingKey.emplace_back(fmt::format("waiting.tip{}", tip));
}

void Waiting::OnEnabled() {
  _size = 0;
  _oldWaiting->SetActive(!_isNew);
  _newWaiting->SetActive(_isNew);
  if (_isNew)
    Start(RotateTips());
  else
    InvokeRepeating("Dots", kDotSeconds, kDotSeconds, [this] { MoveDots(); });
}

void Waiting::OnFrame() {
  // The exchange lowers the flag, so a stored value is taken once. Testing it in every frame also
  // covers an old indicator that is destroyed after the new one has started.
  if (std::exchange(App::NextWaitingInherit(), false)) _size = App::WaitRateofProgress();
  _size = std::min(_size + kProgressPerSecond * Time::DeltaTime(), 1.0f);
  // The cast cuts off the fraction: 0.999 shows as 99, and 100 appears when the cap of 1.0 is
  // reached.
  _progressText->SetText(_waitingKey.GetLocalized(static_cast<int>(_size * 100)));
}

void Waiting::OnDestroyed() {
  App::NextWaitingInherit() = true;
  App::WaitRateofProgress() = _size;
}

void Waiting::ShowTip() {
  _pointText->SetText(
      RotatingKey[Random::Shared().Range(0, static_cast<int>(RotatingKey.size()))].GetLocalized());
}

Routine Waiting::RotateTips() {
  while (true) {
    co_await RealSeconds{kTipSeconds};
    ShowTip();
  }
}

void Waiting::MoveDots() {
  _point->SetText(_spotwait[_pointNum]);
  // Four strings at half a second each make a cycle of two seconds.
  _pointNum = (_pointNum + 1) % _spotwait.size();
}
