/*
 * Plays an effect, a set of curves read from a file, on one scene object. `UITween_Action` keeps
 * the delay, the time and the seed; `UITween_ActionExecution` keeps the object's resting state and
 * writes the animated values. `NewRestTransform` has to come first, then `Play`, then an update in
 * each frame. Each channel starts from the resting state and not from the last frame, so nothing
 * adds up over time.
 */
#include "ui/widgets/tweens/tween_action.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/fields/mapping.h"
#include "engine/graphics/screen.h"
#include "engine/math/random.h"

// Passes a read error on to the caller; on success the pointer is not null.
Expected<std::shared_ptr<UITween_Effect>> UITween_Effect::Decode(std::string_view bytes,
                                                                 std::string_view file) {
  auto effect = std::make_shared<UITween_Effect>();
  if (const Expected<> read = ReadOwnFile(*effect, bytes, file); !read)
    return std::unexpected(read.error());
  return effect;
}

void UITween_Action::Play(int seed) {
  // The sum is made unsigned, so a large seed wraps around instead of overflowing.
  NewSeed(static_cast<int>(static_cast<uint32_t>(seed) + 10));
  time = 0;
  OnStart.Raise();
  isPlaying = true;
  if (actionTime >= 1) actionTime = 0;
  setDelay();
}

void UITween_Action::setDelay() {
  // Without a delay its end is reported at once, and `Update` counts time from its first call.
  delayed = Delay == 0;
  delaytime = 0;
  if (delayed) OnDelay.Raise();
}

void UITween_Action::Stop() {
  isPlaying = false;
  time = 0;
  OnStop.Raise();
  if (Reset) setDelay();
}

void UITween_Action::Update() {
  if (!isPlaying) return;
  if (delayed) {
    time += Time::DeltaTime();
    // A duration of zero counts as finished right away.
    actionTime = Duration > 0 ? time / Duration : 1;
  } else if ((delaytime += Time::DeltaTime()) > Delay) {
    delayed = true;
    OnDelay.Raise();
  }
  if (actionTime < 1) return;
  OnClipFinish.Raise();
  // A new round starts without the delay, because `delayed` stays true.
  if (Loop) time = 0;
  isPlaying = isPlaying && Loop;
  // Without `Reset`, `actionTime` keeps its end value, so the object rests in the effect's last
  // state.
  if (Reset) time = actionTime = 0;
}

void UITween_Action::NewSeed(int variation) {
  Seed = static_cast<int>(static_cast<uint32_t>(variation) * Time::FrameCount());
}

float UITween_Action::getNormalizedRandom() const {
  // The seed changes with `NewSeed`, so all frames between two calls get the same value and a
  // curve with a range doesn't flicker.
  Random::Shared().Reseed(Seed);
  return Random::Shared().Value();
}

// Call it while the object is at rest: a pose caught in the middle of an effect would become the
// new base.
void UITween_ActionExecution::NewRestTransform(SceneObject& target) {
  TargetObject = &target;
  Position = target.Position();
  LocalPosition = target.LocalPosition();
  Rotation = target.EulerAngles();
  Scale = target.LocalScale();
  graphic = target.GetComponent<Graphic>();
  if (graphic) color = graphic->GetColor();
}

void UITween_ActionExecution::UpdateAction(UITween_Action& action) {
  // An action without an effect or a duration is left out entirely, so its time stands still and
  // its hooks aren't raised.
  if (!action.isPlaying || !action.Effect || action.Duration <= 0) return;
  action.Update();
  SetFirstFrame(action);
}

// Doesn't ask whether the action is playing, so it can also show a state before the start.
void UITween_ActionExecution::SetFirstFrame(const UITween_Action& action) {
  if (action.Effect && action.Duration > 0)
    Apply(action, {action.GetActionTime(), action.getNormalizedRandom(), false});
}

// Unlike `UpdateAction`, this runs the clock without an effect or a duration too. It uses a fixed
// blend of 1 instead of the random value, and has `Swipe` work in world positions.
void UITween_ActionExecution::UpdateButtonAction(UITween_Action& action) {
  if (!action.isPlaying) return;
  action.Update();
  Apply(action, {action.actionTime, 1, true});
}

// Later channels overwrite what earlier ones wrote.
void UITween_ActionExecution::Apply(const UITween_Action& action, Sample at) {
  const auto loaded = action.Effect.Get();
  if (!loaded || !TargetObject) return;
  const UITween_Effect& effect = *loaded;
  // Unless the axes are apart, the x curve drives all three, and `z` is ignored.
  auto perAxis = [&](bool apart, const MinMaxCurve& x, const MinMaxCurve& y, float z) {
    return apart ? Vector3(at(x), at(y), z) : Vector3(at(x));
  };

  if (effect.Scale) {
    TargetObject->SetLocalScale(
        Scale * perAxis(effect.XYScale, effect.ScaleCurve_X, effect.ScaleCurve_Y, 1) *
        effect.ScaleMultiplier);
  }
  if (effect.Move) {
    TargetObject->SetLocalPosition(
        LocalPosition +
        effect.OffSetPosition * perAxis(effect.XYMove, effect.MoveCurve_X, effect.MoveCurve_Y, 0));
  }
  // Works on the world position, while `Move` above sets the local one.
  if (effect.MoveTowards && action.targetTransform)
    MoveTowards(effect, action.targetTransform->Position(), at);
  if (effect.Rotate) {
    const Vector3 share = perAxis(effect.XYZRotation, effect.RotationCurve_X,
                                  effect.RotationCurve_Y, at(effect.RotationCurve_Z));
    // From a resting 30 to a goal of 90, a share of 0.5 gives 60.
    TargetObject->SetLocalEulerAngles(Rotation + (effect.EulerAngles - Rotation) * share);
  }
  if (effect.Swipe) Swipe(effect, at);
  if (effect.Recolor) Recolor(effect, at);
}

void UITween_ActionExecution::MoveTowards(const UITween_Effect& effect, Vector3 goal, Sample at) {
  const bool apart = effect.XYMoveTowards;
  const Vector3 share =
      apart ? Vector3(at(effect.MoveTowardsCurve_X), at(effect.MoveTowardsCurve_Y), 0)
            : Vector3(at(effect.MoveTowardsCurve_X));
  // Comes after the share is read, so it affects the offset curves alone. `at` is a copy, so the
  // other channels keep their blend.
  if (!apart) at.blend = 1;
  const Vector3 offset(at(effect.OffsetMoveTowardsCurve_X), at(effect.OffsetMoveTowardsCurve_Y), 0);
  // With the axes apart the share of z is 0 and the depth stays; otherwise z moves to the goal as
  // well.
  TargetObject->SetPosition(Position + (goal - Position) * share + offset);
}

void UITween_ActionExecution::Swipe(const UITween_Effect& effect, Sample at) {
  using enum UITween_Effect::SwipeFrom;
  const int axis =
      effect.swipeFrom == Top || effect.swipeFrom == Botton ? Axis::Vertical : Axis::Horizontal;
  const float side = effect.swipeFrom == Top || effect.swipeFrom == Right ? 1 : -1;
  const float screen = Service<Screen>().Size()[axis], own = RectOf(TargetObject).Size()[axis];

  const Vector3 rest = at.ofButton ? Position : LocalPosition;
  Vector3 start = rest;
  // From the top, on a screen 1080 high, an object of 100 starts at 540 + 200 = 740. For a button
  // it is 1280 times the root's scale, as that start is a world position. The other axes keep
  // their resting values.
  start[axis] = side * (at.ofButton ? (screen + 2 * own) * TargetObject->Root().LocalScale()[axis]
                                    : screen / 2 + 2 * own);
  const Vector3 position = LerpUnclamped(start, rest, at(effect.SwipeCurve));
  at.ofButton ? TargetObject->SetPosition(position) : TargetObject->SetLocalPosition(position);
}

void UITween_ActionExecution::Recolor(const UITween_Effect& effect, Sample at) {
  using enum UITween_Effect::BlendMode;
  // On a button, graphics other than an `Image` keep their colour.
  if (!graphic || (at.ofButton && !dynamic_cast<Image*>(graphic.Get()))) return;
  const Color g = effect.RecolorGradient.Evaluate(at.t, at.blend);
  switch (effect.RecolorBlend) {
    case Switch:
      return graphic->SetColor(g);
    case Mix:
      // `t` picks the gradient's colour and also weighs it: at 0 the resting colour shows, at 1
      // the gradient's end.
      return graphic->SetColor(Lerp(color, g, at.t));
    case Add:
      return graphic->SetColor({color.r + g.r, color.g + g.g, color.b + g.b, color.a + g.a});
    case Multiply:
      return graphic->SetColor(color * g);
    case AlphaOnly:
      return graphic->SetColor(color.WithAlpha(g.a));
  }
}
