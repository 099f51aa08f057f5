/*
 * Drives one progress bar, which is either in a range or at its maximum. ShowRange and ShowMaxed
 * switch between the two, and each hides the other's label. The flag _ranged records which one
 * holds, and SetValue obeys it.
 */
#include "match/results/window/results_bar.h"

#include "engine/canvas/controls/slider.h"
#include "engine/world/component_class.h"
#include "social/ranks/rank_ladder.h"
#include "ui/kit/animate.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ResultsBar);

void ResultsBar::Wire(Wiring& w) { w.StartsHidden(_number, _value, _maxed, _effect); }

void ResultsBar::ShowStep(std::string title, Asset<Sprite> picture, std::string number) {
  _title->SetText(std::move(title));
  // Without a picture the icon keeps its former sprite.
  if (picture) _icon->SetSprite(std::move(picture));
  ui::ShowOrHide(*_number, std::move(number));
}

void ResultsBar::ShowAdded(std::string text) { _added->SetText(std::move(text)); }

void ResultsBar::ShowRange(int64_t from, int64_t to, int64_t value, int64_t shownScore) {
  // Must be set before SetValue below, which would otherwise ignore the value.
  _ranged = true;
  _slider->SetRange(static_cast<float>(from), static_cast<float>(to));
  SetValue(value);
  ui::ShowOrHide(*_value, RankLadder::ShowScore(shownScore, to));
  _maxed->SetActive(false);
}

void ResultsBar::ShowMaxed() {
  // From here on SetValue has no effect, so a late update cannot pull the full bar back.
  _ranged = false;
  _slider->SetRange(0, 1);
  _slider->SetValue(1);
  _value->SetActive(false);
  _maxed->SetActive(true);
}

void ResultsBar::SetValue(int64_t value) {
  if (_ranged) _slider->SetValue(static_cast<float>(value));
}

void ResultsBar::Celebrate() {
  _effect->SetActive(true);
  ui::Animate(_icon->Object(), "stamp");
}
