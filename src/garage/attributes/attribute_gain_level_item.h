#pragma once

#include "engine/animation/curve.h"
#include "ui/widget.h"

// The badge of a gain step: the level that all five main parts must reach, and what that brings.
class AttributeGainLevelItem final : public ui::Widget {
 public:
  // True while any badge celebrates a step of the tank on display. The attribute panel then still
  // shows the values without it.
  static bool Playing();

  struct Look {
    int needLevel = 0;
    Asset<Sprite> icon;
    bool locked = false;
    // This is the last step of the tank.
    bool maxLevel = false;
    // Marks the badge, because there is something new to see behind it.
    bool showEffect = false;
    // Leaves out the words beside the badge.
    bool bare = false;
  };
  void Setup(const Look& look);
  void SetUpgradeInfo(const std::string& effectText);
  void RefreshEffectInfo(bool show);

  // The celebration of a step: a spark then flies to `_target`, and the attributes slide up.
  void PlayFirstAnim() { Celebrate(); }
  void PlayNormalAnim() { Celebrate(); }
  // Ends a celebration before its time; the step then counts as not celebrated.
  void StopAnim();
  void MoveTo(Vector3 target);
  // The shorter celebration for the list of steps, without a flying spark.
  void PlaySingleAnim();
  void PlaySingleAnimCompleted();

  // Raised once the spark has arrived.
  Event<> Celebrated;
  Ref<Button> button;

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void Celebrate();
  Routine CelebrateAndMove();
  Routine Move(Vector3 target);
  void Paint(bool locked);

  RoutineHandle _celebration;
  float _attributeDuration = 1.2f, _moveEffectDuration = 0.7f, _burstDuration = 0.9f;
  Curve _moveEffectCurve{{{0, 0}, {0.5f, 60}, {1, 0}}};

  Ref<Text> _levelText, _attributeText;
  Ref<Image> _backgrounp;
  Ref<SceneObject> _upObj, _upEffect, _effectImageGo, _moveEffect, _startPos;
  Optional<SceneObject> _target;
  FIELDS(button, _attributeDuration, _moveEffectDuration, _burstDuration, _levelText,
         _attributeText, _backgrounp, _upObj, _upEffect, _effectImageGo, _moveEffect, _startPos,
         _target)
};
