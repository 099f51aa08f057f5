// Motion that a template describes: an effect says what changes, an action puts it on a timeline,
// and an execution applies it to an object.
#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/canvas/graphics/graphic.h"
#include "engine/storage/asset.h"
#include "engine/world/hook.h"

// Every curve runs over the action's share of time, 0 to 1. Without its XY switch, a channel's x
// curve serves all axes.
struct UITween_Effect : Resource {
  enum class SwipeFrom { Top, Botton, Right, Left };
  enum class BlendMode { Switch, Mix, Add, Multiply, AlphaOnly };

  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<UITween_Effect>> Decode(std::string_view bytes,
                                                          std::string_view file);

  bool Swipe = false;
  SwipeFrom swipeFrom = SwipeFrom::Top;
  MinMaxCurve SwipeCurve;

  bool Move = false, XYMove = false;
  Vector3 OffSetPosition{0};
  MinMaxCurve MoveCurve_X, MoveCurve_Y;

  bool Scale = false, XYScale = false;
  float ScaleMultiplier = 1;
  MinMaxCurve ScaleCurve_X, ScaleCurve_Y;

  bool Rotate = false, XYZRotation = false;
  Vector3 EulerAngles{0};
  MinMaxCurve RotationCurve_X, RotationCurve_Y, RotationCurve_Z;

  bool MoveTowards = false, XYMoveTowards = false;
  MinMaxCurve OffsetMoveTowardsCurve_X, OffsetMoveTowardsCurve_Y, MoveTowardsCurve_X,
      MoveTowardsCurve_Y;

  bool Recolor = false;
  MinMaxGradient RecolorGradient;
  BlendMode RecolorBlend = BlendMode::Switch;

  FIELDS(Swipe, swipeFrom, SwipeCurve, Move, OffSetPosition, XYMove, MoveCurve_X, MoveCurve_Y,
         Scale, ScaleMultiplier, XYScale, ScaleCurve_X, ScaleCurve_Y, Rotate, EulerAngles,
         XYZRotation, RotationCurve_X, RotationCurve_Y, RotationCurve_Z, MoveTowards,
         OffsetMoveTowardsCurve_X, OffsetMoveTowardsCurve_Y, XYMoveTowards, MoveTowardsCurve_X,
         MoveTowardsCurve_Y, Recolor, RecolorGradient, RecolorBlend)
};

struct UITween_Action {
  // Both start from the beginning, with a new seed.
  void Play() { Play(static_cast<int>(Name.size())); }
  void Play(int seed);
  void Stop();
  void Pause() { isPlaying = false; }
  void Update();

  void setDelay();
  float GetActionTime() const { return Revert ? 1 - actionTime : actionTime; }
  void NewSeed(int variation);
  // A random value that stays the same during one play.
  float getNormalizedRandom() const;

  std::string Name;
  float Delay = 0, Duration = 0;
  // `Reset` goes back to the first state at the end; `Revert` plays backwards.
  bool Loop = false, Reset = false, Revert = false;
  Asset<UITween_Effect> Effect;
  // Before each play, the object's present state becomes the one from which the channels start.
  bool NewRestTranform = false;
  Link<SceneObject> targetTransform;
  Hook<> OnStart, OnDelay, OnStop, OnClipFinish;

  float time = 0, delaytime = 0, actionTime = 0;
  bool isPlaying = false, delayed = false;  // `delayed`: the delay is over.
  int Seed = 0;
  FIELDS(Name, Delay, Duration, Loop, Reset, Revert, Effect, NewRestTranform, targetTransform,
         OnStart, OnDelay, OnStop, OnClipFinish)
};

// Remembers the state of an object at rest, from which all channels start.
class UITween_ActionExecution {
 public:
  explicit UITween_ActionExecution(SceneObject& target) { NewRestTransform(target); }

  void NewRestTransform(SceneObject& target);
  // Both ignore an action without an effect or a duration.
  void UpdateAction(UITween_Action& action);
  void SetFirstFrame(const UITween_Action& action);

  // A button's actions also run without a duration, forwards only and without chance; they swipe in
  // over the world and tint an image only.
  void UpdateButtonAction(UITween_Action& action);

 private:
  struct Sample {
    float t, blend;
    bool ofButton;
    float operator()(const MinMaxCurve& curve) const { return curve.Evaluate(t, blend); }
  };

  void Apply(const UITween_Action& action, Sample at);
  void MoveTowards(const UITween_Effect& effect, Vector3 goal, Sample at);
  void Swipe(const UITween_Effect& effect, Sample at);
  void Recolor(const UITween_Effect& effect, Sample at);

  Ref<SceneObject> TargetObject;
  Vector3 Position, LocalPosition, Rotation, Scale;
  Ref<Graphic> graphic;
  Color color;
};
