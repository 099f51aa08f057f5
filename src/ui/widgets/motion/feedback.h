// Small answers to what the player does, and switches of what shows.
#pragma once

#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "ui/widget.h"

// Shows its own image for a moment.
class FlashFeedback final : public ui::Widget {
 public:
  void Flash();
  void FlashEnd();

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;

  Curve _fadeCurve = Curve::Linear(0, 1, 1, 0);
  float _time = 0.4f, _currentTime = 0;
  bool _running = false;
  Ref<Image> _image;
  FIELDS(_fadeCurve, _time)
};

// Reveals an image when it is enabled: `All` fades it in, and then fills it.
class ImageFillAnimatorEffect final : public ui::Widget {
 public:
  enum class Type { All, ImageFill, ImageAlpha };

 private:
  void OnEnabled() override;

  Ref<Image> _image;
  Type _type = Type::All;
  float doFadeDuration = 0.3f, doFillAmountDuration = 1, waitTime = 0;
  FIELDS(_image, _type, doFadeDuration, doFillAmountDuration, waitTime)
};

// Hides its object some time after it was shown.
class TemporaryActivation final : public ui::Widget {
  void OnEnabled() override;
  void OnDisabled() override { CancelAllInvokes(); }

  float _duration = 1;
  FIELDS(_duration)
};

// Swaps two buttons, and dims the label of the hidden one.
class Toogler final : public ui::Widget {
 public:
  void Toogle();

 private:
  Ref<SceneObject> _toogleButtonA, _toogleButtonB;
  Ref<Text> _labelA, _labelB;
  FIELDS(_toogleButtonA, _labelA, _toogleButtonB, _labelB)
};

class ChildrenAlphaModifier final : public ui::Widget {
 public:
  // Sets the transparency of all images and labels on this object and below it, except in the
  // skipped branches.
  void Modify(float alpha) { Modify(Object(), alpha); }

  std::vector<Link<SceneObject>> _skipObjects;

 private:
  void Modify(SceneObject& object, float alpha);
  FIELDS(_skipObjects)
};

// Each new instance shows the next of its children. When there are no more children, it shows none.
class SnowController final : public ui::Widget {
  void OnStart() override;
};
