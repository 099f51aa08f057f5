/*
 * Plays the announcement of one unlocked feature. `Setup` stores the feature's entry and the
 * action, and `Show` starts a routine that waits for the reading time, blinks an image over the
 * feature's button and flies the icon there. `Setup` has to come before `Show`, because the later
 * steps read what it has stored. The button is looked up afresh at each step, so one that is
 * absent or hidden costs the blink and the flight, while the action still runs and the window
 * still closes.
 */
#include "tutorial/windows/unlock_function_effects.h"

#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "tutorial/guidance/guide_tip.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(UnlockFunctionEffects);

namespace {

// The action runs about 1.3 + 0.73 = 2.03 seconds after `Show`, within the 3 seconds of
// `AnimTime`. The blink starts together with the flight and is shorter, so it ends before the
// window closes.
constexpr float kReadingSeconds = 1.3f, kFlightSeconds = 0.73f, kBlinkSeconds = 0.6f;

// The target may lie in a quite different part of the object tree, so its centre goes through
// screen coordinates to reach those of `space`.
Vector2 CentreSeenFrom(const RectTransform& space, SceneObject& target) {
  return space.ScreenToLocal(RectOf(target).ScreenRect().Center());
}

}  // namespace

void UnlockFunctionEffects::ResetInfo() {
  _iconImage->SetColor(Color::White());
  RectOf(_iconImage).SetAnchoredPosition({0, 0});
  _effects->SetActive(false);
}

void UnlockFunctionEffects::Setup(UnlockType unlockTypes, std::function<void()> action) {
  ResetInfo();
  _backAction = std::move(action);
  const auto found = std::ranges::find(_transformtypes, unlockTypes, &TransformType::type);
  // A type without an entry still gets its action and its flight: the entry made here holds just
  // the type, from which `Target` can find the button.
  _unlocks = found != _transformtypes.end() ? *found : TransformType{.type = unlockTypes};
  _nameTitle->SetText(_unlocks.key.GetLocalized());
  _iconImage->SetSprite(_unlocks.image);
  _spriteMask->SetLocalScale(_unlocks.spriteMaskSize);
  _tipsText->SetActive(unlockTypes == UnlockType::Gashapon);
  if (SceneObject* target = Target()) RectOf(_effects).SetSizeDelta(RectOf(*target).Size() + 40.f);
}

SceneObject* UnlockFunctionEffects::Target() const {
  SceneObject* target =
      _unlocks.targetTransform ? _unlocks.targetTransform.Get() : ButtonOf(_unlocks.type).Find();
  return target && target->ActiveInHierarchy() ? target : nullptr;
}

void UnlockFunctionEffects::UpdateTransformTypeValue(UnlockType type,
                                                     SceneObject* targetTransform) {
  const auto found = std::ranges::find(_transformtypes, type, &TransformType::type);
  TransformType entry = found != _transformtypes.end() ? *found : TransformType();
  entry.type = type;
  entry.targetTransform = targetTransform;
  // The entry was copied before this, because erasing makes `found` invalid. What `Setup` has
  // already copied into `_unlocks` does not change.
  std::erase_if(_transformtypes, [&](const TransformType& old) { return old.type == type; });
  _transformtypes.push_back(std::move(entry));
}

void UnlockFunctionEffects::Show() {
  Window::Show();
  _guard = App::ScreenManager()->ForbidDismiss(*this);
  if (App::UserProfile().Stats().Battles == 1) Analytics::FinsihUnlockChestPopActive();
  Start(Present());
}

Routine UnlockFunctionEffects::Present() {
  co_await Seconds{kReadingSeconds};
  TargetAppears();
  IconStartAnim();
}

void UnlockFunctionEffects::TargetAppears() {
  // Raised before the target is looked up, so listeners hear of the unlock even if there is no
  // button to blink over.
  FunctionUnlockAnimStatus::TargetAppears().Raise(_unlocks.type);
  SceneObject* target = Target();
  if (!target) return;
  RectOf(_effects).SetAnchoredPosition(CentreSeenFrom(*_parentObject, *target));
  Start(IconAlphaAnim(_effects));
}

void UnlockFunctionEffects::IconStartAnim() { Start(IconAnim(_unlocks)); }

// The entry is taken by value, so the routine keeps its own copy across the wait. `MoveTo` runs
// beside it for the same length of time, and without a target the wait alone keeps the timing.
Routine UnlockFunctionEffects::IconAnim(TransformType transformType) {
  if (SceneObject* target = Target())
    Start(MoveTo(&RectOf(_iconImage), CentreSeenFrom(*_parentObject, *target)));
  co_await Seconds{kFlightSeconds};
  // For the chest, the player must not open anything else before the action has run, since its
  // button needs the action's result.
  if (transformType.type != UnlockType::Chest) _guard.Release();
  // The field is emptied before the call, so the action runs once at most.
  if (const auto action = std::exchange(_backAction, {})) action();
  _guard.Release();
  // Another window may lie on top, so `Back` could close that.
  App::ScreenManager()->Close(this);
}

Routine UnlockFunctionEffects::MoveTo(Ref<RectTransform> icon, Vector2 end) {
  const Vector2 start = icon->AnchoredPosition();
  const Curve x = Curve::EaseInOut(0, start.x, kFlightSeconds, end.x);
  const Curve y = Curve::EaseInOut(0, start.y, kFlightSeconds, end.y);
  for (float time = 0; time < kFlightSeconds;) {
    co_await NextFrame{};
    time += Time::DeltaTime();
    icon->SetAnchoredPosition({x.Evaluate(time), y.Evaluate(time)});
  }
}

// A single blink.
Routine UnlockFunctionEffects::IconAlphaAnim(Ref<Image> image) {
  // The first curve covers 0 to 0.3 seconds and the second 0.3 to 0.6, both on the same clock: at
  // 0.45 seconds the image is halfway out again.
  const Curve in = Curve::EaseInOut(0, 0, kBlinkSeconds / 2, 1);
  const Curve out = Curve::EaseInOut(kBlinkSeconds / 2, 1, kBlinkSeconds, 0);
  image->SetActive(true);
  for (float time = 0; time < kBlinkSeconds; time += Time::DeltaTime()) {
    const float alpha = (time < kBlinkSeconds / 2 ? in : out).Evaluate(time);
    image->SetColor(Color::White().WithAlpha(alpha));
    co_await NextFrame{};
  }
  image->SetActive(false);
}
