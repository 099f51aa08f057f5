#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// One of the three bars of a battle's results: the way to the next rank, level or league.
class ResultsBar final : public ui::Widget {
 public:
  // The level has a number in place of a picture.
  void ShowStep(std::string title, Asset<Sprite> picture, std::string number = {});
  void ShowAdded(std::string text);
  // The label reads "`shownScore`/`to`", wherever the bar stands.
  void ShowRange(int64_t from, int64_t to, int64_t value, int64_t shownScore);
  // There is no further step.
  void ShowMaxed();
  // Does nothing before a range has been shown.
  void SetValue(int64_t value);
  void Celebrate();

 private:
  void Wire(Wiring& w) override;

  bool _ranged = false;
  Ref<Image> _icon;
  Ref<Text> _title, _number, _value, _added, _maxed;
  Ref<Slider> _slider;
  Ref<SceneObject> _effect;
  FIELDS(_icon, _title, _number, _value, _added, _maxed, _slider, _effect)
};
