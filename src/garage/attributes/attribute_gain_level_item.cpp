/*
 * Draws the badge of a gain step and runs its celebration. `Celebrate` enters the badge in a slot
 * shared by all badges, then starts a routine that plays the burst, lets the spark fly, frees the
 * slot, starts the upgrade animation of the tank and raises `Celebrated`. `Playing` reads that
 * slot, which is how code outside the badge learns that a celebration is under way. `StopAnim`
 * breaks this off and frees the slot without raising the event.
 */
#include "garage/attributes/attribute_gain_level_item.h"

#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"

REGISTER_COMPONENT(AttributeGainLevelItem);

namespace {

// A single slot for all badges, reached through `Service`. It is empty when nothing is being
// celebrated.
struct GainCelebration {
  Ref<AttributeGainLevelItem> badge;
};

}  // namespace

bool AttributeGainLevelItem::Playing() {
  return static_cast<bool>(Service<GainCelebration>().badge);
}

void AttributeGainLevelItem::Wire(Wiring& w) {
  w.StartsHidden(_upObj, _upEffect, _effectImageGo, _moveEffect);
}

// Without this, a badge hidden in mid-flight could leave the slot taken, and `Playing` would stay
// true.
void AttributeGainLevelItem::OnDisabled() { StopAnim(); }

void AttributeGainLevelItem::StopAnim() {
  _celebration.Stop();
  _moveEffect->SetActive(false);
  _effectImageGo->SetActive(false);
  // Frees the slot only if this badge holds it, so that hiding one badge does not end the
  // celebration of another.
  if (Service<GainCelebration>().badge == this) Service<GainCelebration>().badge = nullptr;
}

void AttributeGainLevelItem::Setup(const Look& look) {
  _backgrounp->SetSprite(look.icon);
  _levelText->SetText(look.maxLevel
                          ? LocalizationKey("upgrades.gain.max").GetLocalized()
                          : LocalizationKey("upgrades.gain.level").GetLocalized(look.needLevel));
  _levelText->SetActive(!look.bare);
  _attributeText->SetActive(!look.bare);
  Paint(look.locked);
  // The mark waits while any badge is celebrating, not just this one.
  RefreshEffectInfo(look.showEffect && !Playing());
  _upEffect->SetActive(look.maxLevel && !look.locked);
}

void AttributeGainLevelItem::Paint(bool locked) {
  _backgrounp->SetMaterial(locked ? ui::Theme::Grey() : nullptr);
  _levelText->SetColor(locked ? ui::Theme::kFaint : ui::Theme::kGold);
  _attributeText->SetColor(locked ? ui::Theme::kFaint : ui::Theme::kText);
}

void AttributeGainLevelItem::SetUpgradeInfo(const std::string& effectText) {
  _attributeText->SetText(effectText);
}

void AttributeGainLevelItem::RefreshEffectInfo(bool show) { _upObj->SetActive(show); }

void AttributeGainLevelItem::Celebrate() {
  // A hidden badge starts nothing, so `Celebrated` is not raised either.
  if (!ActiveInHierarchy()) return;
  Service<GainCelebration>().badge = this;
  _celebration.Stop();
  _celebration = Start(CelebrateAndMove());
}

Routine AttributeGainLevelItem::CelebrateAndMove() {
  PlaySingleAnim();
  co_await Seconds{_burstDuration};
  // The badge keeps its locked colours during the burst and gets its full ones here.
  Paint(false);
  _effectImageGo->SetActive(false);
  // The position is read after the burst, so the spark goes to where the target is by then.
  // Without a target it rises and falls on the spot.
  co_await Move(_target ? _target->Position() : _startPos->Position());
}

// Skips the burst, but ends as a whole celebration does, including `Celebrated`.
void AttributeGainLevelItem::MoveTo(Vector3 target) {
  _celebration.Stop();
  _celebration = Start(Move(target));
}

Routine AttributeGainLevelItem::Move(Vector3 target) {
  const Vector3 start = _startPos->Position();
  _moveEffect->SetActive(true);
  // With the default values, the spark is halfway after 0.35 seconds and 60 units above the
  // straight line. A duration of zero skips the loop, and with it the division.
  for (float time = 0; time < _moveEffectDuration; time += Time::DeltaTime()) {
    const float share = time / _moveEffectDuration;
    _moveEffect->SetPosition(Lerp(start, target, share) + kUp * _moveEffectCurve.Evaluate(share));
    co_await EndOfFrame{};
  }
  _moveEffect->SetActive(false);
  // The slot is freed before the event is raised, so that a listener which refreshes the
  // attributes finds `Playing` false and shows the values with the new step.
  Service<GainCelebration>().badge = nullptr;
  if (auto* garage = App::GarageControllers())
    garage->GarageTankSelectController()->PlayUpgradeAnim(_attributeDuration);
  Celebrated.Raise();
}

// Does not take the shared slot, so `Playing` is unaffected when this is called by itself.
void AttributeGainLevelItem::PlaySingleAnim() {
  _effectImageGo->SetActive(true);
  ui::Animate(_backgrounp->Object(), "stamp");
}

// Leaves the badge as it looks after the burst of the full celebration: unlocked, with the effect
// image hidden.
void AttributeGainLevelItem::PlaySingleAnimCompleted() {
  _effectImageGo->SetActive(false);
  Paint(false);
}
